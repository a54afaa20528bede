/*
 * Turns conditions into text for a reader, and gives each new entry the record that belongs to its
 * type. ConditionData::ToString visits the record and RecordText fills in the template of its
 * kind, where a member's name in braces stands for the text of that cell. Each cell words itself
 * in its own ToString, by its Type.
 */
#include "world/events/HistoricalEventsDefine.h"

#include <string_view>

namespace HistoricalEventsDefine {

namespace {

constexpr char Nothing[] = "无";

const char* LabelOf(Role role) {
    switch (role) {
    case Role::Condition: return "【条件】";
    case Role::Result: return "【结果】";
    case Role::Dialogue: return "【对话】";
    }
    return "";
}

struct Marks {
    std::string before, after;
};

// Members cannot be fetched by a name known only at run time, so all are visited and compared. A
// name that fits none gives an empty text.
template<class Record> std::string CellText(const Record& record, std::string_view cell, const Marks& marks) {
    std::string text;
    ForEachDataMember<Record>([&]<class Cell>(const char* name, Cell Record::*member) {
        if (cell != name) return;
        text = (record.*member).ToString();
        // The marks go around real values only; "无" stays bare.
        if ((record.*member).Type != decltype(Cell::Type)::None) text = marks.before + text + marks.after;
    });
    return text;
}

// In one pass, so that braces in a line of dialogue stay as they are.
template<class Record> std::string RecordText(const Record& record, const Marks& marks) {
    // With the marks "[" and "]", a template "年份{YearNum}" and a cell Equal to 5 give the label
    // and then "年份[等于 5]".
    std::string text = LabelOf(Record::Kind.role);
    std::string_view rest = Record::Kind.text;
    for (size_t open; (open = rest.find('{')) != rest.npos;) {
        // The search starts at the front of the rest, so a template must close each brace after
        // opening it and have no stray closing one before.
        const size_t close = rest.find('}');
        text.append(rest.substr(0, open)).append(CellText(record, rest.substr(open + 1, close - open - 1), marks));
        // Cuts off what is done, so text that came out of a cell is never searched for braces.
        rest.remove_prefix(close + 1);
    }
    return text.append(rest);
}

} // namespace

std::string NameData::ToString() const {
    switch (Type) {
    case DataNameType::None: return Nothing;
    case DataNameType::Particular: return Value;
    case DataNameType::MyKing: return "我方势力";
    case DataNameType::Enemy: return "敌方势力";
    default: return "";
    }
}

std::string NumData::ToString() const {
    switch (Type) {
    case DataNumType::None: return Nothing;
    case DataNumType::Equal: return "等于 " + std::to_string(Value);
    // The wording says "or equal" because CheckNum counts the value itself.
    case DataNumType::Greater: return "大于等于 " + std::to_string(Value);
    case DataNumType::Lesser: return "小于等于 " + std::to_string(Value);
    default: return "";
    }
}

std::string BoolData::ToString() const {
    switch (Type) {
    case DataBoolType::None: return Nothing;
    case DataBoolType::True: return "是";
    case DataBoolType::False: return "否";
    default: return "";
    }
}

ConditionData::ConditionData(ConditionType type) : Type(type) {
    // Puts in the kind's record with its default cells, to be filled later. A type that no kind
    // has leaves Record as it was built.
    ForEachKind([&]<class Known>() {
        if (Known::Kind.type == type) Record = Known();
    });
}

std::string ConditionData::ToString(const std::string& before, const std::string& after) const {
    std::string text;
    VisitRecord(*this, [&](const auto& record) { text = RecordText(record, {before, after}); });
    return text;
}

} // namespace HistoricalEventsDefine
