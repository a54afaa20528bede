/*
 * Holds one record of a table while it is edited, and checks it before it goes back. The
 * constructor lays out Data and the shown fields from the record and the column descriptions, the
 * Objection methods answer with the first reason to refuse, and Commit writes Data into the shared
 * table. Commit checks nothing itself, so Objection has to be asked before it. The free functions
 * decide which fields are folded away and what a copied record must not take over.
 */
#include "editors/mod/rules/RecordForm.h"

#include "config/GlobalConfig.h"
#include "config/LuaDataManager.h"
#include "world/GeneralInfo.h"
#include "world/GeneralNames.h"
#include "world/KingInfo.h"

#include <cmath>
#include <fmt/format.h>
#include <map>
#include <set>

namespace {

constexpr size_t FewestSlots = 3; // of a list that may grow; as many as a combination casts
constexpr size_t LongestNameCharacters = 40;

// The items come in the record's own order, and a plain field with the list's name is not among
// them. PlaceOf and DropEmptyTails rely on that order.
Names ItemsOf(const TableRecord& record, const std::string& list) {
    Names items;
    for (const auto& [field, value] : record)
        if (IsListItem(field) && ListNameOf(field) == list) items.push_back(field);
    return items;
}

bool IsKeptForTheGame(const std::string& name) {
    return name == KingInfo::Bandits() || name == GlobalConfig::PlayerName || Utility::IsNamedAsGuard(name);
}

using Fields = std::map<std::string_view, std::set<std::string_view>>; // by table

// An empty description matches no table here, so a field without a description counts as unlisted.
bool Lists(const Fields& fields, const FieldDescription& description) {
    const auto table = fields.find(description.Config);
    return table != fields.end() && table->second.contains(description.Property);
}

// What belongs to one person alone.
const Fields Personal{{"General", {"FACE", "POS", "LoyalKing", "BLOOD", "Description", "ThroneName"}}};

// The names of what other fields hold, for readers of the file alone.
const Fields Remarks{
    {"GeneralHiddenAttributes", {"WiseName"}},
    {"ObjectHiddenAttributes", {"WiseName"}},
    {"GeneralMagicExtend", {"MagicName"}},
    {"ObjectMagicExtend", {"MagicName"}},
    {"MagicGroup", {"Name"}},
    {"GeneralPromotion", {"WiseName", "MagicExtendName"}},
};

// What the game doesn't use either, or what only a MOD with figures of its own needs.
const Fields Seldom{
    {"King", {"Type"}},
    {"City", {"POS", "FLAGPOS"}},
    {"General", {"Loyal"}},
    {"Item", {"SearchType"}},
    {"Magic", {"POWER", "ATTRIB", "TITLE"}},
    {"Wise", {"ATTRIB", "Level"}},
    {"Battle", {"ID", "Battle"}},
    {"Things_Flags", {"Directory"}},
    {"GeneralType", {"Boss", "Idle", "Run", "AttackFront", "AttackBack", "Hit", "Spell", "SpellArrow", "Dead"}},
    {"Force",
     {"ID", "Index", "Idle", "Run", "Attack", "Dead", "Sprite", "BlueID", "RedID", "BlueCavalryID", "RedCavalryID",
      "BlueDeadHorseID", "RedDeadHorseID"}},
};

// Only where it stands alone: 3 is not in 36.
std::string ReplaceNumber(const std::string& text, const std::string& from, const std::string& to) {
    static constexpr const char* Digits = "0123456789";
    std::string replaced;
    // Each turn copies the text up to the next run of digits, then the run itself, exchanged if
    // the whole of it equals `from`. With 3 becoming 5, "3 of 36" turns into "5 of 36". After the
    // last digits the number is empty, so an empty `from` would add `to` at the end;
    // NoteWithNewPower rules that out.
    for (size_t at = 0; at < text.size();) {
        const size_t begin = std::min(text.find_first_of(Digits, at), text.size());
        const size_t end = std::min(text.find_first_not_of(Digits, begin), text.size());
        const std::string number = text.substr(begin, end - begin);
        replaced += text.substr(at, begin - at) + (number == from ? to : number);
        at = end;
    }
    return replaced;
}

// Slots that have stayed empty are no items.
void DropEmptyTails(TableRecord& record, const FieldDescriptions& descriptions) {
    // Works from the back and stops at the first filled item, so a gap inside keeps its place: A,
    // empty, B, empty becomes A, empty, B. A list with nothing in it loses all its items.
    for (const auto& [property, description] : descriptions)
        for (Names items = ItemsOf(record, property); !items.empty() && record[items.back()].empty(); items.pop_back())
            record.Remove(items.back());
}

// The game has it once.
bool IsUniqueItem(const FieldDescription& description, const std::string& value) {
    const EditType type = TypeOf(description);
    if (type != EditType::Weapon && type != EditType::Horse && type != EditType::Thing) return false;
    const auto item = LuaDataManager::Item.Get(value);
    return item && item->Attrib == "ONLYONE";
}

} // namespace

FieldDescriptions DescriptionsOf(const std::string& configName) {
    FieldDescriptions descriptions;
    // The order of the description rows is kept, and the form adds the fields that a record lacks
    // in that order.
    for (const auto& [id, row] : LuaDataManager::ConfigPropertyDescription)
        if (row->Config == configName) descriptions.Set(row->Property, *row);
    return descriptions;
}

bool IsRare(const FieldDescription& description) {
    return Lists(Seldom, description) || Lists(Remarks, description);
}

TableRecord WithoutPersonal(const TableRecord& record, const FieldDescriptions& descriptions) {
    TableRecord bare = record;
    // The values are cleared but the fields stay, so the new record has the same columns in the
    // same order.
    for (auto& [field, value] : bare) {
        const FieldDescription description = descriptions.ValueOr(ListNameOf(field));
        if (Lists(Personal, description) || Lists(Remarks, description) || IsUniqueItem(description, value))
            value.clear();
    }
    return bare;
}

Names LifeCopiedFrom(const TableRecord& model, const TableRecord& copy, const FieldDescriptions& descriptions) {
    Names fields;
    // An empty value tells nothing about the model, and one that was changed in the copy is no
    // longer his.
    for (const auto& [field, value] : model)
        if (!value.empty() && copy.ValueOr(field) == value && field != "FACE" &&
            Lists(Personal, descriptions.ValueOr(field)))
            fields.push_back(field);
    return fields;
}

RecordForm::RecordForm(const std::string& configName, std::string keyName, TableRecord record, TableMapPtr table)
    : m_configName(configName), m_keyName(std::move(keyName)), m_about(EditedTable::Find(configName)),
      m_table(std::move(table)), m_descriptions(DescriptionsOf(configName)) {
    // A script's record has no order of its own.
    if (!m_about || !m_about->isLua)
        for (const auto& [field, value] : record) AddField(ListNameOf(field), record);
    // Adds what the record lacks, with empty values. For a script's record this pass alone sets
    // the order of the shown fields.
    for (const auto& [property, description] : m_descriptions) AddField(property, record);
    // Fields without a description that no pass has added yet, as in a script's record, go into
    // Data without being shown, so that Commit doesn't lose them.
    for (const auto& [field, value] : record) Data.Add(field, value);

    // Has to come before the rare fields are moved back, since the key is the first field in the
    // order of the table.
    if (m_keyName.empty() && !m_fields.empty()) m_keyName = m_fields.front();
    m_oldKey = record.ValueOr(m_keyName);
    if (m_configName == "Magic") m_formerPower = record.ValueOr("ATTACK");
    // Stable, so that the fields within both groups keep their order.
    std::ranges::stable_partition(m_fields, [this](const std::string& field) { return !IsRare(DescriptionOf(field)); });
}

size_t RecordForm::CountRare() const {
    return std::ranges::count_if(m_fields, [this](const std::string& field) { return IsRare(DescriptionOf(field)); });
}

// A list is added whole, with room to grow.
void RecordForm::AddField(const std::string& property, const TableRecord& record) {
    Names fields = ItemsOf(record, property);
    const bool isDescribed = m_descriptions.Contains(property);
    if (isDescribed && IsSlot(property)) {
        const bool isGroup = TypeOf(DescriptionOf(property)) == EditType::MagicGroup;
        // Five items get a sixth slot, but a magic group stays at five; fewer than three are
        // filled up to three in both cases.
        for (const size_t slots = std::max(fields.size() + !isGroup, FewestSlots); fields.size() < slots;)
            fields.push_back(fmt::format("{}_Item{}", property, fields.size()));
    }
    if (fields.empty()) fields = {property};
    // Each item of a list in the record leads here again with the same property. Add refuses a
    // field that is there already, so none is shown twice.
    for (const std::string& field : fields)
        if (Data.Add(field, record.ValueOr(field)) && isDescribed) m_fields.push_back(field);
}

const EditedColumn* RecordForm::ColumnOf(const std::string& field) const {
    if (!m_about) return nullptr;
    const auto column = std::ranges::find(m_about->columns, ListNameOf(field), &EditedColumn::name);
    return column == m_about->columns.end() ? nullptr : &*column;
}

const FieldDescription& RecordForm::DescriptionOf(const std::string& field) const {
    // Throws for a field without a description, which is why LabelOf looks for one first and falls
    // back on the field's own name.
    const FieldDescription* description = m_descriptions.Find(ListNameOf(field));
    if (!description) ThrowUnknown("description of", field);
    return *description;
}

bool RecordForm::IsSlot(const std::string& field) const {
    const EditedColumn* column = ColumnOf(field);
    return column && column->isList && !m_about->isLua;
}

int RecordForm::PlaceOf(const std::string& field) const {
    // Counts positions in Data and not the number in the field's name, so an item ending in
    // "_Item0" at the head of its list is 1.
    const Names items = ItemsOf(Data, ListNameOf(field));
    return int(std::ranges::find(items, field) - items.begin()) + 1;
}

std::string RecordForm::LabelOf(const std::string& field) const {
    if (!m_descriptions.Contains(ListNameOf(field))) return field;
    const std::string& name = DescriptionOf(field).Name;
    return IsListItem(field) ? fmt::format("{} {}", name, PlaceOf(field)) : name;
}

std::string RecordForm::FreeNumber() const {
    // Gaps are filled: with 1, 2 and 4 taken the answer is 3.
    int number = 1;
    while (m_table->Contains(std::to_string(number))) ++number;
    return std::to_string(number);
}

std::string RecordForm::ObjectionToName(const std::string& name) const {
    const std::string label = LabelOf(m_keyName);
    if (Trim(name).empty()) return label + " 不能为空!";
    // A name that has not been changed passes before the remaining rules, so a record that breaks
    // one of them can still be edited. It also has to precede the next test, because the table
    // still contains the record under its old key.
    if (name == m_oldKey) return "";
    if (m_table->Contains(name)) return label + " 配置不能重复!";
    // Counts characters and not bytes, since a Chinese character takes several bytes in UTF-8.
    if (ToCharacters(name).size() > LongestNameCharacters)
        return fmt::format("{} 最多 {} 个字，请改短。", label, LongestNameCharacters);
    if (!Utility::IsFreeOfSeparators(name)) return label + " 不能含有“,”或“|”，请去掉这些符号。";
    const bool isCity = m_configName == "City"; // a general's places are cities between blanks
    if (Trim(name) != name || (isCity && name.find(' ') != name.npos)) return label + " 带有空格，请去掉空格。";
    const bool isPerson = m_configName == "General" || m_configName == "NewKing";
    if (name == NoValue || (isCity && name == GeneralStatus::Absent) || (isPerson && IsKeptForTheGame(name)))
        return fmt::format("“{}”在表中另有含义，请换一个名称。", name);
    return "";
}

std::string RecordForm::ObjectionToNumber(const std::string& field, const std::string& text) const {
    const std::optional<int> value = ParseNumber<int>(text);
    if (!value) return LabelOf(field) + " 须是九位以内的整数，请重新输入。";
    const FieldDescription& description = DescriptionOf(field);
    // A bound that is missing or no number becomes 0 as well. With the bounds 1 and 100, both 0
    // and 101 are refused.
    const int least = ParseNumber<int>(description.Param1).value_or(0); // 0 is no bound
    const int most = ParseNumber<int>(description.Param2).value_or(0);
    if (least != 0 && *value < least) return fmt::format("数值不能小于 {}!", least);
    if (most != 0 && *value > most) return fmt::format("数值不能大于 {}!", most);
    return "";
}

std::string RecordForm::ObjectionToField(const std::string& field, const std::string& value) const {
    const FieldDescription& description = DescriptionOf(field);
    if (value.empty()) {
        // A leading comma in Param1 marks a selection that may stay empty. Items of a list may do
        // so in any case, for Commit drops the empty ones at its end.
        const bool needsChoice = TypeOf(description) == EditType::Selection && !description.Param1.starts_with(',');
        return needsChoice && !IsListItem(field) ? description.Name + " 不能为空!" : "";
    }
    const EditedColumn* column = ColumnOf(field);
    const EditedColumn::Holds holds = column ? column->holds : EditedColumn::Text;
    if (holds == EditedColumn::Whole && !ParseNumber<int>(value)) return LabelOf(field) + " 须是整数，请只填数字。";
    // NAN stands in for text that is no number, so this one test refuses it together with
    // infinity.
    if (holds == EditedColumn::Decimal && !std::isfinite(ParseNumber<float>(value).value_or(NAN)))
        return LabelOf(field) + " 须是数字，例如 1.5。";
    return "";
}

std::string RecordForm::Objection() const {
    // The name goes first; after that the first field with an objection decides, and the later
    // ones are not looked at.
    std::string objection = ObjectionToName(Data.ValueOr(m_keyName));
    for (const std::string& field : m_fields)
        if (objection.empty()) objection = ObjectionToField(field, Data.ValueOr(field));
    return objection;
}

std::string RecordForm::NoteWithNewPower() const {
    const std::string power = Data.ValueOr("ATTACK"), note = Data.ValueOr("NOTE");
    // The former power is remembered for the Magic table alone, so forms of other tables leave
    // here.
    if (m_formerPower.empty() || power.empty() || power == m_formerPower) return "";
    const std::string changed = ReplaceNumber(note, m_formerPower, power);
    return changed == note ? "" : changed;
}

std::string RecordForm::Commit() {
    const std::string key = Data.ValueOr(m_keyName);
    // Moves the row to its new key first. Writing under the new key alone would leave the record
    // in the table twice.
    m_table->Rename(m_oldKey, key);
    // The table's copy loses its empty slots, while Data keeps them for the form.
    DropEmptyTails((*m_table)[key] = Data, m_descriptions);
    return key;
}
