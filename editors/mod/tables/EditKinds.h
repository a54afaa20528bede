#pragma once
#include "editors/mod/rules/RecordForm.h"

// The field of a form that a chooser is opened for.
struct EditedField {
    const RecordForm& form;
    std::string name;

    const FieldDescription& Description() const { return form.DescriptionOf(name); }
    std::string Value() const { return form.Data.ValueOr(name); }
};

struct Choice {
    std::string shown; // a text, or a picture's key
    std::string stored;
    std::string note; // beside the text
};
using Choices = std::vector<Choice>;

// How the fields of one EditType are edited.
struct EditKind {
    enum Dialog { Names, Pictures, Folder, Typed, Number, Skills, Animation };
    enum Trait {
        Clears = 1,   // its dialog offers no empty choice, but the field may be empty
        Appends = 2,  // to a list between blanks
        LastWins = 4, // of choices that look alike; else the first
    };

    EditType type;
    Dialog dialog;
    const char* title = ""; // none: "编辑" and the field's name; of Pictures, why there are none
    Choices (*choices)(const EditedField&) = nullptr; // from the tables as they are stored
    int traits = 0;
    const char* folder = ""; // below "SHAPE/", where a Folder's pictures lie and are imported

    // None for free text and for what cannot be edited.
    static const EditKind* Of(const FieldDescription& description);

    bool Has(Trait trait) const { return traits & trait; }
    bool ShowsPictures() const { return dialog == Pictures || dialog == Folder || dialog == Animation; }
    // A MOD may name another in Param1.
    std::string FolderOf(const FieldDescription& description) const;
    // What the field holds after that choice. None for one that is not among them.
    std::optional<std::string> ValueAfter(const EditedField& field, const Choices& offered,
                                          const std::string& shown) const;
};

// What a Selection's Param2 says that an option means; may be empty.
std::string MeaningOf(const FieldDescription& description, const std::string& option);
// The key of an animation's first picture; empty when it has none.
std::string GetAnimPath(const std::string& animation, const std::string& directory);
// The row of Things_General that shows a type of body.
std::string ModelOfGeneralType(int type);
