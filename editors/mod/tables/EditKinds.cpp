/*
 * Decides what a chooser offers for a table's field, and what the field holds after the choice.
 * EditKind::Of finds the row of Kinds for the field's EditType, and that row's function builds the
 * choices anew from the stored tables or from a picture folder. The dialog hands back only what
 * was shown, so ValueAfter has to find the stored value from that text or picture key. Choices
 * that look alike are therefore told apart by the LastWins trait alone, unless their list makes
 * the shown texts differ.
 */
#include "editors/mod/tables/EditKinds.h"

#include "config/BaseRows.h"
#include "config/GlobalConfig.h"
#include "config/LuaDataManager.h"
#include "core/FileTools.h"
#include "editors/mod/ModPictures.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/Legend.h"
#include "world/GeneralInfo.h"
#include "world/GeneralNames.h"
#include "world/ItemValue.h"

#include <fmt/format.h>

namespace {

// The first key above this ends the list in MagicsForGroup.
constexpr int LastMagicOfGroups = 110;
constexpr int FirstWomansType = 5; // of GeneralType

// A table that is missing or malformed counts as an empty one, so its chooser has nothing to offer
// but does not fail. An empty key makes each record's first field its key.
TableMap Load(const std::string& path, const std::string& key) {
    return ModEditorHelper::LoadConfig(InEditedEra(path), key).value_or(TableMap{});
}

// Takes a table's short name, such as "Item", where the one above takes a path and the name of the
// key field.
TableMap Load(const std::string& table) {
    return EditedTable::Named(table).Load().value_or(TableMap{});
}

// Shows NoValue but stores an empty text, so that a field can be emptied by an ordinary choice.
Choices EmptyFirst(Choices choices) {
    choices.insert(choices.begin(), {NoValue, ""});
    return choices;
}

// Whose the city is, or where the general serves.
std::string NoteAbout(const TableRecord& row) {
    // A row with the field KING is taken for a city and one with Status for a general; a row with
    // neither gets no note. KING is looked for first.
    if (const std::string* king = row.Find("KING")) return king->empty() ? "无主" : *king;
    const std::string* status = row.Find("Status");
    return !status ? "" : *status == GeneralStatus::Serving ? row.ValueOr("CITY") : "不在任";
}

// A number alone tells nothing, so the row's name follows it.
Choices Keys(const TableMap& table) {
    Choices choices;
    for (const auto& [key, row] : table) {
        // "12" with the name "Li" is shown as "12 Li", while a key that is no number stands alone.
        // ParseNumber's result is tested for being there, not for its value, so "0" counts as a
        // number too.
        std::string name = ParseNumber<int>(key) ? row.ValueOr("NAME", row.ValueOr("Name")) : "";
        // Rows with a SCRIPT but no name so far borrow the name of the first magic that has this
        // key as its SCRIPT.
        if (row.Contains("SCRIPT") && name.empty()) name = MagicWithEffect(key);
        choices.push_back({name.empty() || name == key ? key : key + " " + name, key, NoteAbout(row)});
    }
    return choices;
}

// Of the rows that have that field. Stores the key, unless another field is named.
Choices Named(const TableMap& table, const std::string& shown, const std::string& stored = {}) {
    // Rows without the shown field are left out. One that lacks only the stored field is still
    // offered, and stores an empty text.
    Choices choices;
    for (const auto& [key, row] : table)
        if (const std::string* name = row.Find(shown))
            choices.push_back({*name, stored.empty() ? key : row.ValueOr(stored)});
    return choices;
}

// Compares what is stored, not what is shown, so the names to leave out must be of the same sort
// as the stored values: here, keys.
Choices Without(Choices choices, const Names& stored) {
    std::erase_if(choices, [&](const Choice& choice) { return Holds(stored, choice.stored); });
    return choices;
}

// The first stays in its place, and stores what the last did.
Choices EachOnce(const Choices& choices) {
    // A/1, B/2, A/3 become A/3, B/2. The notes are lost on the way, as the map holds only what is
    // shown and stored.
    TextMap stored;
    for (const Choice& choice : choices) stored.Set(choice.shown, choice.stored);
    Choices once;
    for (const auto& [shown, value] : stored) once.push_back({shown, value});
    return once;
}

// Param1 is the table's path and Param2 its key field. Without a table there is no choice at all,
// not even the empty one.
Choices KeysOfTable(const EditedField& field) {
    const FieldDescription& about = field.Description();
    return about.Param1.empty() ? Choices{} : EmptyFirst(Keys(Load(about.Param1, about.Param2)));
}

// As KeysOfTable, but Param1 names a script table and Param2 the field that its records begin
// with.
Choices KeysOfScriptTable(const EditedField& field) {
    const FieldDescription& about = field.Description();
    if (about.Param1.empty()) return {};
    return EmptyFirst(Keys(ModEditorHelper::LoadConfigLua(about.Param1, about.Param2).value_or(TableMap{})));
}

Choices Options(const EditedField& field) {
    const FieldDescription& about = field.Description();
    if (about.Param1.empty()) return {};
    Choices choices;
    // With "0,1" in Param1 and "No,Yes" in Param2, "Yes" is shown and "1" stored. If Param2 were
    // just "No", the second option would be shown as "1". An empty option is shown as NoValue,
    // since a blank line could not be recognized.
    for (const std::string& option : Split(about.Param1, ',')) {
        const std::string meaning = MeaningOf(about, option);
        choices.push_back({option.empty() ? NoValue : meaning.empty() ? option : meaning, option});
    }
    return choices;
}

// Param1 and Param2 name the table of generals and its key. Whoever is already a key in the table
// that the form belongs to is not offered, so a choice cannot make a second record for him.
Choices GeneralsWithoutThrone(const EditedField& field) {
    const FieldDescription& about = field.Description();
    return Without(Keys(Load(about.Param1, about.Param2)), field.form.Table().Keys());
}

Choices ItemsOf(std::string_view type) {
    Choices choices;
    for (const auto& [name, item] : Load("Item"))
        if (item.ValueOr("TYPE") == type) choices.push_back({name, name});
    return choices;
}

// The field is a list of keys between blanks. Those in it are left out because a choice is
// appended, and the same key would otherwise get in twice.
Choices NotYetKnown(const std::string& table, const EditedField& field) {
    return Without(Named(Load(table), "Name"), Split(field.Value(), ' '));
}

Choices StrategistSkills(const EditedField&) {
    const TableMap skills = Load("Wise");
    Choices choices = Named(skills, "NAME");
    // The grade is added to the name, so that skills of one name but different grades can be told
    // apart. Find cannot fail here: what is stored is a key of this same table.
    for (Choice& choice : choices)
        choice.shown += Utility::GetWiseGrade({.WiseLevel = skills.Find(choice.stored)->ValueOr("WiseLevel")});
    return choices;
}

// Leaves out the magics in all three slots of the group, the edited one's present value included.
// Only the third slot may be emptied by a choice.
Choices MagicsForGroup(const EditedField& field) {
    Names members;
    for (const char* slot : {"Group_Item0", "Group_Item1", "Group_Item2"})
        members.push_back(field.form.Data.ValueOr(slot));
    Choices choices;
    // The order of the table counts: the first key above the limit ends the loop, whatever follows
    // it. A key that is no number does not end it, since an empty optional compares as less than
    // any number.
    for (const auto& [key, magic] : Load("Magic")) {
        if (Holds(members, key)) continue;
        if (ParseNumber<int>(key) > LastMagicOfGroups) break;
        if (magic.Contains("NAME")) choices.push_back({magic.ValueOr("NAME"), key});
    }
    return field.name == "Group_Item2" ? EmptyFirst(choices) : choices;
}

// Items keep magics and strategist skills in one field, so a magic's number is raised by
// FirstMagic: magic 5 is stored as FirstMagic + 5. LegendOf and UseOf subtract it again. Of magics
// with one name, the last one's number is stored.
Choices MagicsForItem(const EditedField&) {
    Choices choices = EachOnce(Named(Load("Magic"), "NAME"));
    for (Choice& choice : choices)
        choice.stored = std::to_string(DataItem::FirstMagic + ParseNumber<int>(choice.stored).value_or(0));
    return choices;
}

// Adds nothing for a model that is null or lacks either field, so a caller cannot rely on the list
// having grown.
void AddModel(Choices& choices, const TableRecord* model, const std::string& stored) {
    if (model && model->Contains("Wait") && model->Contains("Directory"))
        choices.push_back({GetAnimPath(model->ValueOr("Wait"), model->ValueOr("Directory")), stored});
}

Choices Models(const std::string& sheet) {
    Choices choices;
    for (const auto& [key, model] : Load("Config/dm02/Things_" + sheet, "Sequence")) AddModel(choices, &model, key);
    return choices;
}

// Only weapons and horses have models. For other items the list is empty, and the kind's title
// says why.
Choices ModelsOfItem(const EditedField& field) {
    const std::string type = field.form.Data.ValueOr("TYPE");
    return type == ItemKind::Weapon ? Models("Weapon") : type == ItemKind::Horse ? Models("Horse") : Choices{};
}

// Some look alike, and a new one has no picture yet, so each has its number and sex beneath.
Choices Bodies(const EditedField&) {
    const TableMap models = Load("Config/dm02/Things_General", "Sequence");
    Choices choices;
    for (const auto& [key, body] : Load("Config/Extend/GeneralType", "Type")) {
        const bool isWoman = NumberIn(body, "Woman") == 1;
        // The model to show for a type that has none of its own: that of type 5 for a woman, of
        // type 1 for a man.
        const int type = NumberIn(body, "Type"), stranger = isWoman ? FirstWomansType : 1;
        const TableRecord* own = models.Find(ModelOfGeneralType(type));
        // What is stored is the type's own number even when the stranger's model is shown.
        AddModel(choices, own ? own : models.Find(ModelOfGeneralType(stranger)), std::to_string(type));
        // AddModel may have added nothing, and then the last choice belongs to an earlier type and
        // must not get this label. The label also keeps types that share a picture distinct for
        // ValueAfter.
        if (!choices.empty() && choices.back().stored == std::to_string(type))
            choices.back().shown += fmt::format("\t{} {}", type, isWoman ? "女" : "男");
    }
    return choices;
}

// What these store comes from the picture's name, which an import may add.
Choices InFolder(const EditedField& field) {
    const FieldDescription& about = field.Description();
    Choices choices;
    // Of cannot give null here, because this runs only for fields whose type has a row in Kinds.
    // The choices store nothing, as ValueAfter does not look at that for a Folder.
    for (const std::string& key : ModEditorHelper::GetPictureList("SHAPE/" + EditKind::Of(about)->FolderOf(about)))
        choices.push_back({key});
    return choices;
}

// Only when the folder lists no picture at all are those offered that the table's rows name. They
// get "SHAPE/" in front, to look like the keys from a folder.
Choices InFolderOrTable(const EditedField& field, const std::string& table, const std::string& column) {
    Choices choices = InFolder(field);
    if (!choices.empty()) return choices;
    for (const Choice& used : Named(Load(table), column)) choices.push_back({"SHAPE/" + used.shown});
    return choices;
}

Choices Faces(const EditedField& field) {
    return InFolderOrTable(field, "General", "FACE");
}

// The folder of the city icons also holds other pictures of the map, which are no icons and are
// taken out by name.
Choices CityIcons(const EditedField& field) {
    Choices choices = InFolder(field);
    std::erase_if(choices, [](const Choice& choice) {
        const std::string name = Utility::FileNameOf(choice.shown);
        return name.starts_with("CHINAMAP") || name == "POINT";
    });
    return choices;
}

using Type = EditType;
using Kind = EditKind;
using Field = const EditedField&;

// clang-format off
const EditKind Kinds[] = {
    {Type::Config,           Kind::Names,    "",             KeysOfTable},
    {Type::Lua,              Kind::Names,    "",             KeysOfScriptTable},
    {Type::Selection,        Kind::Names,    "",             Options},
    {Type::KingName,         Kind::Names,    "",             GeneralsWithoutThrone},
    {Type::Weapon,           Kind::Names,    "选择武器",     [](Field) { return ItemsOf(ItemKind::Weapon); }},
    {Type::Horse,            Kind::Names,    "选择马匹",     [](Field) { return ItemsOf(ItemKind::Horse); }},
    {Type::Thing,            Kind::Names,    "选择物品",     [](Field) { return ItemsOf(ItemKind::Thing); }, Kind::Clears},
    {Type::BattleArray,      Kind::Names,    "添加可用阵型", [](Field f) { return NotYetKnown("Battle", f); }, Kind::Appends | Kind::Clears},
    {Type::Force,            Kind::Names,    "添加可用兵种", [](Field f) { return NotYetKnown("Force", f); }, Kind::Appends | Kind::Clears},
    {Type::UseBattleArray,   Kind::Names,    "选择当前阵型", [](Field) { return Named(Load("Battle"), "Name"); }},
    {Type::UseForce,         Kind::Names,    "选择当前兵种", [](Field) { return Named(Load("Force"), "Name"); }},
    {Type::ObjectBattleID,   Kind::Names,    "选择阵型",     [](Field) { return Named(Load("Battle"), "Name", "ID"); }, Kind::LastWins | Kind::Clears},
    {Type::ObjectForceID,    Kind::Names,    "选择兵种",     [](Field) { return Named(Load("Force"), "Name", "ID"); }, Kind::LastWins | Kind::Clears},
    {Type::MagicExtendName,  Kind::Names,    "选择必杀技",   [](Field) { return Named(Load("MagicExtend"), "Name"); }, Kind::LastWins | Kind::Clears},
    {Type::WiseName,         Kind::Names,    "选择军师技",   StrategistSkills, Kind::LastWins | Kind::Clears},
    {Type::MagicGroup,       Kind::Names,    "选择武将技",   MagicsForGroup, Kind::LastWins},
    {Type::ObjectMagicID,    Kind::Names,    "选择武将技",   MagicsForItem, Kind::Clears},

    {Type::KingFlag,         Kind::Pictures, "",                [](Field) { return Models("Flags"); }, Kind::LastWins},
    {Type::GeneralType,      Kind::Pictures, "没有可选模型!",   Bodies},
    {Type::ObjectModelID,    Kind::Pictures, "该物品没有模型!", ModelsOfItem, Kind::LastWins | Kind::Clears},

    {Type::GeneralFace,      Kind::Folder,   "", Faces, 0, "FACE"},
    {Type::ObjectIcon,       Kind::Folder,   "", [](Field f) { return EachOnce(InFolderOrTable(f, "Item", "Sprite")); }, 0, "JEWEL"},
    {Type::AssaultCG,        Kind::Folder,   "", InFolder, 0, "CG"},
    {Type::CityIcon,         Kind::Folder,   "", CityIcons, Kind::Clears, "MAP"},

    {Type::CityName,         Kind::Typed,    "请输入城市名称"},
    {Type::GeneralName,      Kind::Typed,    "请输入武将名称"},
    {Type::Num,              Kind::Number,   "数字编辑"},
    {Type::GeneralSkill,     Kind::Skills},
    {Type::GeneralWiseSkill, Kind::Skills},
    {Type::Anination,        Kind::Animation},
};
// clang-format on

} // namespace

// Null for a type without a row in Kinds. Otherwise the pointer is into that constant table, so
// nobody has to free it.
const EditKind* EditKind::Of(const FieldDescription& description) {
    const auto kind = std::ranges::find(Kinds, TypeOf(description), &EditKind::type);
    return kind == std::end(Kinds) ? nullptr : kind;
}

// Only item icons heed Param1. It is put in capitals, as the other folders and the keys from
// GetAnimPath are.
std::string EditKind::FolderOf(const FieldDescription& description) const {
    return type == EditType::ObjectIcon && !description.Param1.empty() ? ToUpper(description.Param1) : folder;
}

std::optional<std::string> EditKind::ValueAfter(const EditedField& field, const Choices& offered,
                                                const std::string& shown) const {
    if (dialog == Folder) {
        // Whatever follows a tab is a label beneath the picture and no part of its key. The face
        // "SHAPE/FACE/A" is stored as "FACE/A", but a city icon as its bare name, to which
        // LegendOf adds the folder.
        const std::string name = Utility::FileNameOf(shown.substr(0, shown.find('\t')));
        if (name.empty()) return std::nullopt;
        return type == EditType::CityIcon ? name : FolderOf(field.Description()) + "/" + name;
    }
    std::optional<std::string> stored;
    // With LastWins each match replaces the one before; without it the first match stays.
    for (const Choice& choice : offered)
        if (choice.shown == shown && (!stored || Has(LastWins))) stored = choice.stored;
    // "A B" in the field and "C" chosen give "A B C".
    return stored && Has(Appends) ? field.Value() + " " + *stored : stored;
}

std::string MeaningOf(const FieldDescription& description, const std::string& option) {
    const Names options = Split(description.Param1, ','), meanings = Split(description.Param2, ',');
    // An option that is not found gets the place options.size(), which the check below turns away,
    // as it does an option beyond the last meaning.
    const size_t place = std::ranges::find(options, option) - options.begin();
    return place < std::min(options.size(), meanings.size()) ? meanings[place] : "";
}

// Pieces that begin with # or @ name no picture and are passed over: "#10,sign-3" gives the
// picture "sign-3". An empty piece ends the search, even if names follow it. The result is in
// capitals with forward slashes, so that it can serve as a picture's key.
std::string GetAnimPath(const std::string& animation, const std::string& directory) {
    for (const std::string& piece : Split(animation, ',')) {
        if (piece.starts_with('#') || piece.starts_with('@')) continue;
        if (Trim(piece).empty()) break;
        return ToUpper(Join(SplitTrimmed(ReplaceAll("SHAPE/" + directory + "/" + piece, "\\", "/"), '/'), "/"));
    }
    return "";
}

// Types count from 1, which has the row at GeneralTypeGreenStart itself. Were that 100 and the
// step 10, type 3 would have row 120.
std::string ModelOfGeneralType(int type) {
    return std::to_string(GlobalConfig::Data.GeneralTypeGreenStart + GlobalConfig::Data.GeneralTypeStep * (type - 1));
}
