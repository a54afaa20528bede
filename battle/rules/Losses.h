#pragma once
#include <map>
#include <string>

// What a side has lost in a battle, by who or what has taken it: the enemy's general, one of his troop kinds, a magic
// in 「」, or flight; where nobody has watched, the whole of an enemy's army.
struct Losses {
    static constexpr const char* Flight = "逃散";

    std::map<std::string, int> men;
    std::string felledBy;               // the general, in the end
    bool wasFelledAtOnce = false;       // by an instant kill
    std::map<std::string, int> loyalty; // what it was, of each general on whom the enemy has sown doubt

    // Those of a later battle.
    void Add(const Losses& more) {
        for (const auto& [cause, count] : more.men) men[cause] += count;
        felledBy = more.felledBy;
        wasFelledAtOnce = more.wasFelledAtOnce;
        loyalty.insert(more.loyalty.begin(), more.loyalty.end());
    }
};
