/*
 * Puts stored table values into words and pictures that a reader understands. LegendOf chooses a
 * lookup by the field's edit type and gives a name, a picture or both; UseOf does the same for
 * what a value is good for. OutlineOf runs LegendOf over a record's described fields to sum it up
 * in a title, one picture and a few details. Names and pictures come from the tables in
 * LuaDataManager, not from the texts that the editors load and stage. A key without a row there is
 * no error.
 */
#include "editors/mod/tables/Legend.h"

#include "config/LuaDataManager.h"
#include "court/rules/ItemTexts.h"
#include "editors/mod/tables/EditKinds.h"
#include "engine/Files.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"
#include "world/ItemValue.h"

namespace {

using Tables = LuaDataManager;

constexpr size_t MostDetails = 8; // more than a row has room for

// No path must stay an empty text and not become the bare folder, since OutlineOf takes the first
// picture that is not empty.
std::string Sprite(const std::string& path) {
    return path.empty() ? "" : Files::Join("Shape", path);
}

// Shows the first picture of the model's Wait animation.
template<class Row> Legend OfModel(const Table<Row>& models, const std::string& key) {
    const auto row = models.Get(key);
    return {.picture = row ? GetAnimPath(row->Wait, row->Directory) : ""};
}

Legend OfItem(const std::string& name) {
    const auto item = Tables::Item.Get(name);
    return {.picture = item ? Sprite(item->Sprite) : ""};
}

Legend OfMagic(const std::string& id) {
    const auto row = Tables::Magic.Get(id);
    return row ? Legend{row->NAME, Sprite(row->Icon)} : Legend{};
}

// The grade follows the name, as it does in the chooser for these skills.
Legend OfWise(const std::string& id) {
    const auto row = Tables::Wise.Get(id);
    return row ? Legend{row->NAME + Utility::GetWiseGrade(*row), Sprite(row->Icon)} : Legend{};
}

Legend OfSkills(const std::string& text, Legend (*ofSkill)(const std::string&)) {
    const Names numbers = SplitTrimmed(text, ',');
    Names skills;
    // The numbers come in pairs, of which the second is the skill: "1,12,3,15" names the skills 12
    // and 15. Those without a name are left out.
    for (size_t i = 1; i < numbers.size(); i += 2)
        if (const std::string name = ofSkill(numbers[i]).text; !name.empty()) skills.push_back(name);
    return {Join(skills, "、")};
}

// Of troop kinds or formations.
template<class Row> Legend OfShortNames(const Table<Row>& table, const std::string& text) {
    // The text holds keys between blanks. Unknown ones are left out, so there may be fewer names
    // than keys.
    Names names;
    for (const std::string& key : SplitTrimmed(text, ' '))
        if (const auto row = table.Get(key)) names.push_back(row->Name);
    return {Join(names, "、")};
}

// The ID is not the table's key, so the rows are searched for it, and the first with that ID
// counts.
template<class Row> Legend OfID(const Table<Row>& table, int id) {
    for (const auto& [key, row] : table)
        if (row->ID == id) return {row->Name, Sprite(row->Icon)};
    return {};
}

// Takes the key both as text and as number, because the tables differ in which they are looked up
// by. Paths are compared without regard to case.
Legend OfKey(const std::string& table, const std::string& key, int number) {
    if (SameIgnoringCase(table, "Config/dm02/Item")) return OfItem(key);
    if (SameIgnoringCase(table, "Config/dm02/Magic")) return OfMagic(key);
    if (SameIgnoringCase(table, "Config/Extend/MagicEffects")) return {MagicWithEffect(key)};
    const bool isAnimation = SameIgnoringCase(table, "Config/Extend/MagicExtendAnimConfig");
    const auto animation = isAnimation ? Tables::MagicExtendAnimConfig.Get(number) : nullptr;
    // In the table of animations 0 means none and is shown as NoValue. Another number without a
    // row gives an empty text, as does a table not named here.
    return {animation ? animation->Name : isAnimation && !number ? NoValue : ""};
}

// Only the first line of the item's effects.
std::string UseOfItem(const std::string& name) {
    const auto item = Tables::Item.Get(name);
    return item ? Split(EffectsOf(*item), '\n')[0] : "";
}

// The first one: an effect has no name of its own.
Shared<DataMagic> WithEffect(const std::string& script) {
    for (const auto& [id, magic] : Tables::Magic)
        if (magic->SCRIPT == script) return magic;
    return nullptr;
}

std::string UseOfEffect(const std::string& script) {
    const auto magic = WithEffect(script);
    return magic ? magic->NOTE : "";
}

// What the attribute means, then the attack's strength, such as "Force 50". When the table's
// descriptions have no Attrib, the number stands alone.
std::string UseOfAttack(int id) {
    const auto attack = Tables::MagicExtend.Get(id);
    if (!attack) return "";
    const FieldDescriptions descriptions = DescriptionsOf("MagicExtend");
    const FieldDescription* effect = descriptions.Find("Attrib");
    return (effect ? MeaningOf(*effect, std::to_string(attack->Attrib)) + " " : "") + std::to_string(attack->Attack);
}

// The free text that is described right after a key which tells little.
std::string NameFieldOf(const FieldDescriptions& descriptions, const std::string& key) {
    if (descriptions.size() < 2) return "";
    const FieldDescription &first = descriptions.begin()->second, &second = std::next(descriptions.begin())->second;
    // A key tells little when it is a number or when its field cannot be edited. The second field
    // then counts as the name, but only if it is free text. Otherwise the result is empty, and
    // TitleOf shows the key alone.
    const bool isCode = ParseNumber<int>(key) || TypeOf(first) == EditType::NoEdit;
    return isCode && TypeOf(second) == EditType::None ? second.Property : "";
}

} // namespace

Legend LegendOf(const FieldDescription& description, const TableRecord& record, const std::string& field) {
    const std::string value = record.ValueOr(field);
    if (value.empty()) return {};
    const int number = NumberIn(record, field);
    const std::string column = description.Config + "." + description.Property;
    // This column and the next are known by table and field, and come before the switch, so their
    // edit type does not matter.
    if (column == "GeneralType.Type") return OfModel(Tables::ThingsGeneral, ModelOfGeneralType(number));
    if (column == "Wise.Execute") {
        // The description is found by the record's Sequence, not by the value of the field itself.
        const auto effect = Tables::WiseDescription.Get(record.ValueOr("Sequence"));
        return {effect ? effect->Description : ""};
    }
    switch (TypeOf(description)) {
        using enum EditType;
    case Config: return OfKey(description.Param1, value, number);
    case None:
    // Empty when Param2 has no meaning for the value; OutlineOf then shows the value as it is.
    case Selection: return {MeaningOf(description, value)};
    case KingFlag: return OfModel(Tables::ThingsFlags, value);
    case GeneralType: return OfModel(Tables::ThingsGeneral, ModelOfGeneralType(number));
    case ObjectModelID:
        // Every TYPE other than a horse is looked up among the weapons.
        return record.ValueOr("TYPE") == ItemKind::Horse ? OfModel(Tables::ThingsHorse, value)
                                                         : OfModel(Tables::ThingsWeapon, value);
    case GeneralFace:
    case AssaultCG:
    case ObjectIcon: return {.picture = Sprite(value)};
    // The field holds only the icon's name, as EditKind::ValueAfter stores it, so the folder is
    // added here.
    case CityIcon: return {.picture = Sprite("Map/" + value)};
    case Anination: return {.picture = GetAnimPath(value, record.ValueOr("Directory"))};
    case Weapon:
    case Horse:
    case Thing: return OfItem(value);
    case BattleArray:
    case UseBattleArray: return OfShortNames(Tables::Battle, value);
    case Force:
    case UseForce: return OfShortNames(Tables::Force, value);
    case ObjectBattleID: return OfID(Tables::Battle, number);
    case ObjectForceID: return OfID(Tables::Force, number);
    case GeneralSkill: return OfSkills(value, OfMagic);
    case GeneralWiseSkill: return OfSkills(value, OfWise);
    case WiseName: return OfWise(value);
    case MagicGroup: return OfMagic(value);
    case ObjectMagicID:
        // Undoes what MagicsForItem did: FirstMagic + 5 is magic 5. Numbers up to and including
        // FirstMagic are strategist skills, under their own keys.
        return number > DataItem::FirstMagic ? OfMagic(std::to_string(number - DataItem::FirstMagic)) : OfWise(value);
    case MagicExtendName: {
        const auto attack = Tables::MagicExtend.Get(number);
        return {attack ? attack->Name : ""};
    }
    default: return {};
    }
}

std::string UseOfMagic(int id) {
    const auto magic = Tables::Magic.Get(std::to_string(id));
    return magic ? magic->NOTE : "";
}

std::string UseOf(const FieldDescription& description, const std::string& stored) {
    // A text that is no number becomes 0. The kinds that are looked up by name use the text
    // instead.
    const int number = ParseNumber<int>(stored).value_or(0);
    switch (TypeOf(description)) {
        using enum EditType;
    case Config:
        if (SameIgnoringCase(description.Param1, "Config/Extend/MagicEffects")) return UseOfEffect(stored);
        return SameIgnoringCase(description.Param1, "Config/dm02/Item") ? UseOfItem(stored) : "";
    case Weapon:
    case Horse:
    case Thing: return UseOfItem(stored);
    case WiseName: return DataManager::GetWiseDescription(number);
    case MagicGroup: return UseOfMagic(number);
    case ObjectMagicID: return UseOfMagic(number - DataItem::FirstMagic);
    case MagicExtendName: return UseOfAttack(number);
    default: return "";
    }
}

std::string MagicWithEffect(const std::string& script) {
    const auto magic = WithEffect(script);
    return magic ? magic->NAME : "";
}

std::string OpponentAt(const FieldDescription& description, int place) {
    // Only the field that bears its table's own name, such as Force in Force, is a list with one
    // place for each opponent.
    if (description.Config != description.Property) return "";
    // Places count from 1. A formation's ID is a single bit, so place 1 has the ID 1, place 3 has
    // 4 and place 6 has 32. Place 31 is the last whose bit fits a positive int.
    if (description.Config == "Battle" && place < 32) return OfID(Tables::Battle, 1 << (place - 1)).text;
    // Troop kinds are found by their Index, which is the place itself.
    if (description.Config == "Force")
        for (const auto& [key, row] : Tables::Force)
            if (row->Index == place) return row->Name;
    return "";
}

std::string TitleOf(const FieldDescriptions& descriptions, const std::string& key, const TableRecord& record) {
    const std::string name = record.ValueOr(NameFieldOf(descriptions, key));
    return name.empty() ? key : key + " " + name;
}

Outline OutlineOf(const FieldDescriptions& descriptions, const std::string& key, const TableRecord& record) {
    Outline outline{TitleOf(descriptions, key, record)};
    Names details;
    for (const auto& [property, description] : descriptions) {
        // What the title already says is not repeated among the details. These fields are still
        // gone through below, because one of them may give the picture.
        const bool isInTitle = property == descriptions.begin()->first || property == NameFieldOf(descriptions, key);
        Names values;
        for (const auto& [field, value] : record) {
            // A list's fields "Point_Item0" and "Point_Item1" both belong to the description of
            // "Point", and become one detail.
            if (value.empty() || ListNameOf(field) != property) continue;
            const Legend legend = LegendOf(description, record, field);
            if (outline.picture.empty()) outline.picture = legend.picture;
            // The bare value is shown only when the legend has neither text nor picture and the
            // field can be edited. Thus the path of a picture, or a code that nobody may change,
            // does not get among the details.
            if (!legend.text.empty() || (legend.picture.empty() && TypeOf(description) != EditType::NoEdit))
                values.push_back(legend.text.empty() ? value : legend.text);
        }
        if (isInTitle || values.empty() || IsRare(description)) continue;
        details.push_back(description.Name + " " + Join(values, "、"));
        // This also ends the search for a picture, so one in a later field is not found.
        if (details.size() == MostDetails) break;
    }
    outline.details = Join(details, "　");
    return outline;
}
