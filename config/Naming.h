#pragma once
#include <string>
#include <string_view>
#include <utility>

// Whom a column of a table, or a cell of an event, names.
struct NameTarget {
    const char* table; // by whose keys, as the workshop calls it
    const char* what = table;
};

namespace Targets {
inline constexpr NameTarget Animation{"MagicExtendAnimConfig"}, Attack{"MagicExtend"}, Body{"GeneralType"},
    City{"City", "city"}, DeadHorse{"Things_DeadHorse"}, Effect{"MagicEffects"}, Event{"HistoryEvents", "event"},
    Flag{"Things_Flags", "flag"}, Formation{"Battle"}, General{"General", "general"}, Item{"Item", "item"},
    King{"King"}, Magic{"Magic"}, Missile{"Things_ThrownWeapon"}, Soldier{"Things_Soldier"}, Text{"LanguageUIText"},
    Troop{"Force"}, Wise{"Wise"};
// By its ID instead of its key.
inline constexpr NameTarget FormationID{"Battle.ID"}, TroopID{"Force.ID"};
// Any general may come to rule. The bandits and, in events, the player's force are named too.
inline constexpr NameTarget Ruler{"General", "king"};
// A general or, in the tables "Object...", an item.
inline constexpr NameTarget Owner{""};
// A cell with free text.
inline constexpr NameTarget Nobody{"", "text"};
} // namespace Targets

inline const NameTarget& TargetIn(std::string_view table, const NameTarget& target) {
    if (&target != &Targets::Owner) return target;
    return table.starts_with("Object") ? Targets::Item : Targets::General;
}

// A column whose type says whom it names. All but the checks, the workshop's renames and the scripts in content/tools
// take it for the plain text, number or list that it holds.
//   Naming<Targets::City> CITY;   Naming<Targets::Magic, std::vector<int>> Skill;
// Between: what stands between several names in one text.
template<const NameTarget& Named, class Value = std::string, char Between = '\0'> struct Naming : Value {
    static constexpr const NameTarget& Names = Named;
    static constexpr char Separator = Between;

    using Value::Value;
    Naming(Value value = {}) : Value(std::move(value)) {}
    Value& Plain() { return *this; }
    const Value& Plain() const { return *this; }
};

template<const NameTarget& Named> struct Naming<Named, int> {
    static constexpr const NameTarget& Names = Named;
    static constexpr char Separator = '\0';

    Naming(int value = 0) : m_value(value) {}
    operator int() const { return m_value; }
    int& Plain() { return m_value; }
    const int& Plain() const { return m_value; }

private:
    int m_value;
};
