// Keeps the room's library from being empty.
