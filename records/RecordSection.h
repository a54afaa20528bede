#pragma once
#include <functional>
#include <vector>

namespace pugi {
class xml_node;
}

// One owner's part of a saved game. `write` and `read` are given the root of the body and work on the current world:
// while loading that is the new one, which is dropped if `read` throws. So `read` must change nothing outside it.
//   const RecordSection::Registration section({.order = 1200, .write = WriteOmens, .read = ReadOmens});
struct RecordSection {
    using Writing = std::function<void(pugi::xml_node body)>;

    int order = 0; // in the file and in reading; those of records/ lie between 100 and 1100
    void (*write)(pugi::xml_node body) = nullptr;
    void (*read)(pugi::xml_node body) = nullptr;
    // In place of `write`, where that would hold up the game: copies the records, and answers how a worker writes them.
    Writing (*copy)() = nullptr;
    // Throws for a body that `read` must not be given. It runs before any `read`, and in the worker before a save
    // replaces the old file, so it looks at nothing but the body. A `read` refuses nothing that `write` can bring
    // about.
    void (*check)(pugi::xml_node body) = nullptr;
    // An element that is no progress of the player's: the capital tells or asks it again after a load, or scripts note
    // it there.
    const char* comesAgain = nullptr;

    // In order.
    static const std::vector<RecordSection>& All();

    // The section is part of every saved game while this lives.
    class Registration {
    public:
        Registration(RecordSection section);
        Registration(const Registration&) = delete;
        ~Registration();

    private:
        int m_order;
    };
};
