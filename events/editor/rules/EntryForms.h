#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"
#include "world/events/HistoricalEventsDefine.h"

#include <span>

// What the editor adds to the description of each kind of entry: its words, the names it offers, and what it needs.
namespace HistoricalEventsDefine {

// The names that a cell may hold.
struct Choices {
    Names (*names)(const ConditionData& entry);
    std::string (*remark)(const std::string& name) = nullptr; // shown beside it
    bool areFlags = false;
    std::string (*whyNone)(std::string_view wanted) = nullptr; // why a search finds nothing, if there is a rule

    std::string WhyNone(std::string_view wanted) const { return whyNone ? whyNone(wanted) : "没有这样的名字"; }

    // As they are offered: the player's force first, then by their spelling.
    Names For(const ConditionData& entry) const;
};

struct FormField {
    const char* caption;
    const Choices* choices = nullptr; // a name cell without them holds a free text
    bool isRequired = false;
    bool isLabel = false; // a text of one line
};

struct EntryForm {
    ConditionType type;
    const char *title, *icon;
    const char* summary;                     // in the list of kinds
    const char* help;                        // on its panel
    const char* complaint;                   // of a required cell that is empty
    std::initializer_list<FormField> fields; // one for each described cell; none for a kind that needs no panel

    constexpr bool HasPanel() const { return fields.size() > 0; }
};

// Conditions and results, in the order in which they are offered.
std::span<const EntryForm> EntryForms();
// None for a type that is no kind of entry.
const EntryForm* FormOf(ConditionType type);

// A field of a form, with the cell that it stands for in one entry.
struct FormCell {
    const char* name;
    const FormField* field;
    std::variant<NameData*, NumData*, BoolData*> cell;

    bool IsSet() const;
    bool IsTyped() const; // else it is chosen from a list
    std::string ToString() const;
};
std::vector<FormCell> CellsOf(ConditionData& entry);

ConditionData NewEntry(ConditionType type);
Outcome CheckEntry(ConditionData entry);
// Why a sound one will hardly ever hold; mostly empty.
std::string DoubtAbout(const ConditionData& entry);

} // namespace HistoricalEventsDefine
