// Goes when the first source of this folder comes.
