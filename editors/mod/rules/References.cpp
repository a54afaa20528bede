/*
 * Carries the renaming and deletion of records into the other tables, lists and events that name
 * them. StoreWithReferences compares the stored table with the edited one and the noted renames,
 * makes Fates of the difference, lets Cascade apply them, and then stores the edited table and
 * stages the others. What a deletion empties in an era's rows is noted in a table of losses, from
 * which GiveBackWith restores it when the record returns. The rows pass through one Touched for
 * each operation, so a later step sees the changes of an earlier one.
 */
#include "editors/mod/rules/References.h"

#include "config/TablePaths.h"
#include "editors/mod/rules/EventFiles.h"
#include "editors/mod/rules/ModLists.h"
#include "editors/mod/rules/TableFiles.h"
#include "world/GeneralInfo.h"
#include "world/ItemValue.h"

#include <fmt/format.h>
#include <map>

namespace {

constexpr const char *Kings = "Config/dm02/Times{0}_King", *Cities = "Config/dm02/Times{0}_City",
                     *Generals = "Config/dm02/Times{0}_General", *WeaponFigures = "Config/Extend/WeaponSpine",
                     *HorseFigures = "Config/Extend/HorseSpine", *Challenges = "Config/Extend/Fuben";

// What becomes of a record when the one that it names is deleted.
enum class Loss {
    Keeps, // and the author is told after the save
    // The row has no meaning without that record: Follow answers false and FollowAll removes it.
    RemovesRow,
    // From here on the values clear a field but leave the row. IsGivenBack compares by this order,
    // so a new value has to be put on the right side of RemovesRow.
    Empties,
    // Clears the field, and sets the general's Status to free.
    FreesGeneral,
    // Clears the king and with him the posts MAJOR and WISE.
    DisbandsCity,
};

struct Reference {
    std::string target; // the table whose key it holds
    std::string path, field;
    char separator = 0; // of a field that holds several names
    Loss loss = Loss::Keeps;
    std::string owner; // the table with whose record a loss comes back: a city's king with the king, not his general

    // Then the same name may stand for somebody else in another era.
    bool IsSharedByEras() const { return path.find("{0}") == path.npos && EditedTable::Named(target).IsOfEra(); }
    // What a deletion empties there comes back with the record.
    bool IsGivenBack() const { return !separator && loss > Loss::RemovesRow && path.find("{0}") != path.npos; }
};

// Chooses by the table whose record is named and by the place of the name; the path is compared
// with its {0} still in it. A city deleted from a general's CITY sets him free, while elsewhere
// its name stays. A deleted general takes a row of the King table with him, but is just emptied
// out of other tables.
Loss LossOf(std::string_view target, std::string_view path, std::string_view field) {
    if (target == "King") return Loss::DisbandsCity;
    if (target == "City") return path == Generals && field == "CITY" ? Loss::FreesGeneral : Loss::Keeps;
    if (target == "General") return path == Kings ? Loss::RemovesRow : Loss::Empties;
    if (target != "Item") return Loss::Keeps;
    // No editor opens these, so nobody could mend them.
    if (path == WeaponFigures || path == HorseFigures) return Loss::RemovesRow;
    return path == Challenges ? Loss::Empties : Loss::Keeps;
}

// By the types of the columns. Who names a king names a general too.
const std::vector<Reference>& References() {
    // Filled at the first call and kept. The paths keep their {0}, so one entry serves every era.
    static std::vector<Reference> references;
    if (!references.empty()) return references;
    TablePaths::ForEachTable([&](const std::string& path, const Columns& columns) {
        for (const Column& column : columns) {
            if (!column.names || !path.starts_with("Config/")) continue;
            const auto add = [&](const std::string& target) {
                references.push_back({target, path, column.name, column.separator, LossOf(target, path, column.name),
                                      column.names->table});
            };
            if (EditedTable::Find(column.names->table)) add(column.names->table);
            // Such a column is entered a second time, under General, with the loss of a general.
            // Its owner is still the table that the column itself names, so what it loses is given
            // back with that one.
            if (column.names == &Targets::King) add("General");
        }
    });
    return references;
}

// The present key of each record that no longer has its stored one; empty for one that is deleted.
using Fates = OrderedMap<std::string, std::string>;

// The tables that one change touches. One that cannot be read is empty, and stays as it is.
class Touched {
public:
    Touched() = default;
    // The edited table stays in the caller's hands. Open hands out that very table for its path,
    // so references inside it are changed in the rows that are about to be stored, and not in a
    // second copy.
    Touched(const std::string& path, TableMap& edited) : m_editedPath(InEditedEra(path)), m_edited(&edited) {}

    TableMap& Open(const std::string& pathOfAnyEra) {
        const std::string path = InEditedEra(pathOfAnyEra);
        if (path == m_editedPath) return *m_edited;
        // A table is loaded the first time it is asked for; after that the same rows come back
        // with their changes. The nodes of a std::map do not move, so a table that a caller holds
        // stays valid while others are opened.
        const auto [other, isNew] = m_others.try_emplace(path);
        if (isNew) other->second.now = other->second.stored = ModEditorHelper::LoadRows(path).value_or(TableMap{});
        return other->second.now;
    }

    void StageOthers() const {
        // The edited table is not among these: the caller stores it.
        for (const auto& [path, table] : m_others)
            if (table.now != table.stored) ModEditorHelper::StageConfig(path, table.now);
    }

private:
    struct Other {
        TableMap stored, now;
    };
    std::string m_editedPath;
    TableMap* m_edited = nullptr;
    std::map<std::string, Other> m_others;
};

// Searches by a field because a row's key need not be the name. The result points into the table,
// so writing through it changes the row; it is null when no row matches.
TableRecord* FindBy(TableMap& table, const std::string& field, const std::string& value) {
    for (auto& [key, record] : table)
        if (record.ValueOr(field) == value) return &record;
    return nullptr;
}

int HighestID(const TableMap& table) {
    int highest = 0;
    for (const auto& [key, record] : table) highest = std::max(highest, NumberIn(record, "ID"));
    return highest;
}

// Does not add a column to a row that lacks it.
void SetIfThere(TableRecord& record, const std::string& field, const std::string& value) {
    if (std::string* held = record.Find(field)) *held = value;
}

std::string FollowInList(const Reference& reference, const std::string& list, const Fates& fates) {
    Names kept;
    // Names are compared without the blanks around them, but one that has no fate is kept as it
    // was written. With A renamed to X and B deleted, "A,B,C" becomes "X,C", or "X,B,C" where the
    // loss is Keeps.
    for (const std::string& name : Split(list, reference.separator)) {
        const std::string* fate = fates.Find(std::string(Trim(name)));
        if (fate && fate->empty() && reference.loss != Loss::Keeps) continue;
        kept.push_back(fate && !fate->empty() ? *fate : name);
    }
    return Join(kept, {&reference.separator, 1});
}

// False when the record has to go.
bool Follow(const Reference& reference, TableRecord& record, const Fates& fates) {
    std::string* value = record.Find(reference.field);
    // A list is settled here and does not cost the row, even when it ends up empty. What follows
    // is for fields with a single name.
    if (value && reference.separator) *value = FollowInList(reference, *value, fates);
    const std::string* fate = value && !reference.separator ? fates.Find(*value) : nullptr;
    if (!fate) return true;
    if (!fate->empty()) {
        *value = *fate;
        return true;
    }
    if (reference.loss == Loss::RemovesRow) return false;
    // Freeing a general and disbanding a city also begin with clearing the name; the two steps
    // below add what else has to change with it.
    if (reference.loss != Loss::Keeps) value->clear();
    if (reference.loss == Loss::FreesGeneral) SetIfThere(record, "Status", GeneralStatus::Free);
    if (reference.loss == Loss::DisbandsCity)
        for (const char* post : {"MAJOR", "WISE"}) SetIfThere(record, post, "");
    return true;
}

// What deletions have taken from other rows of the era: the fields as they were, and with whom they come back.
constexpr const char* Losses = "Deleted/Times{0}_Losses";

// Compares the row before and after Follow and keeps the fields that changed. For a deleted king
// who held a city these are KING and whichever of MAJOR and WISE were filled. The key is made of
// owner, name, table, row and field, so the same loss noted again takes the place of the former
// one.
void NoteLoss(TableMap& losses, const Reference& reference, const TableRecord& whole, const TableRecord& left) {
    const std::string name = whole.ValueOr(reference.field), row = whole.ValueOr("NAME");
    TableRecord loss{{"Of", reference.owner}, {"Deleted", name}, {"Table", reference.path}, {"NAME", row}};
    for (const auto& [field, value] : whole)
        if (left.ValueOr(field) != value) loss.Set(field, value);
    losses.Set(Join({reference.owner, name, reference.path, row, reference.field}, " "), std::move(loss));
}

// Unless the author has put something else there since.
void GiveBack(TableRecord& row, const TableRecord& loss) {
    // Works on a copy, so the row gets either everything back or nothing: a single field that has
    // been filled since leaves it untouched. Fields of the loss that the row lacks, such as those
    // that describe the loss itself, are skipped.
    TableRecord whole = row;
    for (const auto& [field, value] : loss) {
        std::string* held = whole.Find(field);
        if (!held || field == "NAME") continue;
        if (!held->empty() && *held != GeneralStatus::Free) return;
        *held = value;
    }
    row = std::move(whole);
}

void GiveBackWith(const Names& returned, const std::string& table, Touched& tables) {
    TableMap& losses = tables.Open(Losses);
    Names keys = losses.Keys();
    std::ranges::reverse(keys); // the latest counts
    for (const std::string& key : keys) {
        // A copy, because the entry is removed before its values are used. It goes even if its row
        // no longer exists or has been filled otherwise, so a loss is offered once.
        const TableRecord loss = losses[key];
        if (loss.ValueOr("Of") != table || !Holds(returned, loss.ValueOr("Deleted"))) continue;
        losses.Remove(key);
        if (TableRecord* row = FindBy(tables.Open(loss.ValueOr("Table")), "NAME", loss.ValueOr("NAME")))
            GiveBack(*row, loss);
    }
}

// A challenge is an era too.
std::set<int> AllEras() {
    // A set, so an era that comes up in more than one of these sources is still visited once.
    std::set<int> eras{EditedEra::Instance().TimesIndex};
    for (int era = 1; era <= std::ssize(LuaDataManager::DunmereSystem.Times); ++era) eras.insert(era);
    for (const auto& [gate, challenge] : LuaDataManager::Fuben) eras.insert(challenge->Index);
    return eras;
}

// Names in an era's table mean nothing to the other eras.
std::set<int> ErasThatName(const EditedTable& target) {
    return target.IsOfEra() ? std::set{EditedEra::Instance().TimesIndex} : AllEras();
}

void FollowAll(const EditedTable& target, const Fates& fates, Touched& tables) {
    for (const Reference& reference : References()) {
        // A table shared by the eras is left out here, since the name may mean somebody else in
        // another era. RenameInSharedTables deals with those.
        if (reference.target != target.name || reference.IsSharedByEras()) continue;
        std::set<std::string> paths; // each once, or two names that were swapped would swap back
        for (int era : ErasThatName(target)) paths.insert(InEra(reference.path, era));
        for (const std::string& path : paths) {
            TableMap& table = tables.Open(path);
            // Goes over a copy of the keys, as rows may be removed on the way.
            for (const std::string& key : table.Keys()) {
                TableRecord& record = table[key];
                // Empty when nothing would be given back. Fates from FatesOf have no entry for the
                // empty name, so no copy is made then.
                const std::string named = reference.IsGivenBack() ? record.ValueOr(reference.field) : "";
                // Has to be taken before Follow changes the row. A rename leaves the field filled,
                // so it is not noted as a loss below.
                const TableRecord whole = fates.Contains(named) ? record : TableRecord();
                if (!Follow(reference, record, fates))
                    table.Remove(key);
                else if (record.ValueOr(reference.field).empty() && !whole.empty())
                    NoteLoss(tables.Open(Losses), reference, whole, record);
            }
        }
    }
}

bool IsInOtherEra(const std::string& path, const std::string& name, Touched& tables) {
    return std::ranges::any_of(AllEras(), [&](int era) {
        return era != EditedEra::Instance().TimesIndex && FindBy(tables.Open(InEra(path, era)), "NAME", name);
    });
}

// Gods and hidden cities are listed once for all eras. So the old name stays while another era has it, and a new one
// that means somebody else there stays out.
void RenameInSharedLists(const EditedTable& target, const std::string& from, const std::string& to, Touched& tables) {
    const bool isCity = target.name == "City";
    // Gods are looked for among the kings, also when the renamed record is a general.
    const char *path = isCity ? Cities : Kings, *list = isCity ? ModLists::HiddenCities : ModLists::Gods;
    const Names listed = ModLists::LoadNames(list);
    if (Holds(listed, from) && !Holds(listed, to) && !IsInOtherEra(path, to, tables))
        ModLists::StageName(list, IsInOtherEra(path, from, tables) ? ModLists::NoName : from, to);
}

// The same for tables that say more of somebody: a row is copied while another era has the old name.
void RenameInSharedTables(const EditedTable& target, const std::string& from, const std::string& to, Touched& tables) {
    if (IsInOtherEra(target.path, to, tables)) return;
    const bool stays = IsInOtherEra(target.path, from, tables);
    for (const Reference& reference : References()) {
        TableMap* table =
            reference.target == target.name && reference.IsSharedByEras() ? &tables.Open(reference.path) : nullptr;
        // A row for the new name is there already, and a second one would contradict it.
        if (!table || FindBy(*table, reference.field, to)) continue;
        // The keys are copied beforehand, so rows that are added in the loop are not visited
        // themselves.
        for (const std::string& key : table->Keys()) {
            if ((*table)[key].ValueOr(reference.field) != from) continue;
            TableRecord renamed = (*table)[key];
            renamed.Set(reference.field, to);
            // A copy needs an ID of its own: if the highest is 40, it gets 41. A row that is
            // merely renamed keeps its ID.
            if (stays && renamed.Contains("ID")) renamed.Set("ID", std::to_string(HighestID(*table) + 1));
            // For a copy the key "7" becomes "7 of X", which leaves the old row in place;
            // otherwise the row is replaced under its own key.
            table->Set(stays ? fmt::format("{} of {}", key, to) : key, std::move(renamed));
        }
    }
}

// The game leaves out a force whose ruler is in none of its cities.
void SeatNewRuler(const std::string& king, Touched& tables) {
    TableMap& cities = tables.Open(Cities);
    TableRecord* ruler = FindBy(tables.Open(Generals), "NAME", king);
    if (!ruler) return;
    const TableRecord* seat = FindBy(cities, "NAME", ruler->ValueOr("CITY"));
    // He stays where he is if that city is his, and otherwise moves to the first one that is. A
    // king without a city is left alone.
    if (!seat || seat->ValueOr("KING") != king) seat = FindBy(cities, "KING", king);
    if (!seat) return;
    ruler->Set("CITY", seat->ValueOr("NAME"));
    ruler->Set("Status", GeneralStatus::Serving);
    // He gives up his posts in cities of other kings, since he now serves in his own.
    for (auto& [key, city] : cities)
        for (const char* post : {"MAJOR", "WISE"})
            if (city.ValueOr(post) == king && city.ValueOr("KING") != king) city[post] = "";
}

void Cascade(const EditedTable& target, const Fates& fates, Touched& tables) {
    if (fates.empty()) return;
    // Goes first, because the steps below look for rows by their new names.
    FollowAll(target, fates, tables);
    for (int era : ErasThatName(target)) ModEditorHelper::RenameInEvents(era, target.name, fates);
    // Deletions are left out, so the lists and tables that eras share keep a deleted name.
    for (const auto& [from, to] : fates)
        if (target.IsOfEra() && !to.empty()) {
            RenameInSharedLists(target, from, to, tables);
            RenameInSharedTables(target, from, to, tables);
        }
    // Comes last: it finds the cities of a king by the name that FollowAll has just written into
    // them.
    if (target.name == "King")
        for (const auto& [former, king] : fates)
            if (!king.empty()) SeatNewRuler(king, tables);
}

// If B was deleted and A then renamed to B, the stored A gets the fate B and the stored B an empty
// one, although the key B still exists. Two names that were swapped get each other's. The second
// loop relies on Add leaving a fate from the first loop as it is.
Fates FatesOf(const TableMap& stored, const TableMap& edited, const Renames& renames) {
    Fates fates;
    for (const auto& [from, to] : renames)
        if (from != to) fates.Add(from, edited.Contains(to) ? to : "");
    for (const auto& [key, record] : stored) {
        const bool isTakenOver = std::ranges::any_of(
            renames, [&key = key](const auto& rename) { return rename.second == key && rename.first != key; });
        if (isTakenOver || !edited.Contains(key)) fates.Add(key, "");
    }
    fates.Remove(""); // which names nobody
    return fates;
}

// A battle finds the figure of a weapon or horse by the item's name, in a table that no editor opens. An item that is
// new or has another model gets the figure of one that had this model.
void GiveFigures(const char* type, TableMap& figures, const TableMap& stored, const TableMap& items,
                 const Fates& fates) {
    TextMap formerModels; // by present name
    TableMap figuresByModel;
    // The figures already carry the present names, since Cascade has run before. A deleted item
    // has an empty present name and an item without a figure is skipped, so the latter counts as
    // new in the next loop.
    for (const auto& [name, item] : stored) {
        const std::string present = fates.ValueOr(name, name), model = item.ValueOr("WeaponObject");
        const TableRecord* figure = item.ValueOr("TYPE") == type ? FindBy(figures, "Name", present) : nullptr;
        if (!figure) continue;
        formerModels.Add(present, model);
        figuresByModel.Add(model, *figure);
    }
    for (const auto& [name, item] : items) {
        const std::string model = item.ValueOr("WeaponObject"), *former = formerModels.Find(name);
        // An item with its former model keeps its figure. Without any figures there is nothing to
        // copy, and the fallback below needs a first row.
        if (item.ValueOr("TYPE") != type || (former && *former == model) || figures.empty()) continue;
        TableRecord* own = FindBy(figures, "Name", name);
        // Prefers a figure that belonged to this model, then the item's own, then the first of the
        // table. A sword changed to the model of another stored sword so gets that one's figure
        // under its own name.
        TableRecord figure = figuresByModel.ValueOr(model, own ? *own : figures.begin()->second);
        figure.Set("Name", name);
        (own ? *own : figures["of " + name]) = std::move(figure);
    }
}

} // namespace

void NoteRename(Renames& renames, const std::string& from, const std::string& to) {
    // The stored key stays on the left through several renames: A to B and then B to C leaves A
    // with C, which is what other tables need to know.
    for (auto& [stored, present] : renames)
        if (present == from) return void(present = to);
    renames.Add(from, to);
}

void NoteDelete(Renames& renames, const std::string& key) {
    // Forgetting the rename is enough: the stored key is then missing from the edited table, and
    // FatesOf counts it as deleted.
    for (const std::string& stored : renames.Keys())
        if (renames[stored] == key) renames.Remove(stored);
}

bool IsNew(const std::string& key, const TableMap& stored, const Renames& renames) {
    return !stored.Contains(key) &&
           std::ranges::none_of(renames, [&](const auto& rename) { return rename.second == key; });
}

Names StoreWithReferences(const EditedTable& table, TableMap& edited, const Renames& renames) {
    // Read before anything is stored, as the fates, the kept rows and the answers at the end all
    // compare with the former state.
    const TableMap stored = table.Load().value_or(TableMap{});
    const Fates fates = FatesOf(stored, edited, renames);
    Names deleted;
    for (const auto& [key, present] : fates)
        if (present.empty()) deleted.push_back(key);
    table.KeepDeleted(stored, deleted);
    if (table.name == "General") { // a king goes with his general
        // The Cascade below removes the rows of these kings, so they are kept before that is
        // staged.
        const EditedTable& kings = EditedTable::Named("King");
        kings.KeepDeleted(kings.Load().value_or(TableMap()), deleted);
    }
    Names returned;
    // Every new key is taken for one that may have returned; GiveBackWith finds losses just for
    // names that were deleted before.
    for (const std::string& key : edited.Keys())
        if (IsNew(key, stored, renames)) returned.push_back(key);
    Touched tables(table.path, edited);
    Cascade(table, fates, tables);
    if (table.IsOfEra()) GiveBackWith(returned, table.name, tables);
    if (table.name == "Item") {
        GiveFigures(ItemKind::Weapon, tables.Open(WeaponFigures), stored, edited, fates);
        GiveFigures(ItemKind::Horse, tables.Open(HorseFigures), stored, edited, fates);
    }
    // Stored after the steps above, because they also change rows of this table, where its records
    // name each other or get something back.
    table.Store(edited);
    tables.StageOthers();
    if (table.name == "City") return CitiesWithoutGenerals(stored, edited);
    return table.name == "General" ? DesertedCities(stored, edited) : Names();
}

Names CitiesWithoutGenerals(const TableMap& formerly, const TableMap& now) {
    const auto held = CitiesWithGenerals(EditedTable::Named("General").Load().value_or(TableMap()));
    Names without;
    for (const auto& [name, city] : now) {
        // Looks at cities that had no king before this edit, so one that has long been without
        // generals is not reported again.
        const bool wasGiven = !formerly.ValueOr(name).ValueOr("KING").empty();
        if (!wasGiven && !city.ValueOr("KING").empty() && !held.contains(name)) without.push_back(name);
    }
    return without;
}

Names DesertedCities(const TableMap& formerly, const TableMap& now) {
    const auto before = CitiesWithGenerals(formerly), after = CitiesWithGenerals(now);
    Names deserted;
    for (const auto& [key, city] : EditedTable::Named("City").Load().value_or(TableMap())) {
        const std::string name = city.ValueOr("NAME");
        // A city counts if it has a king, somebody served there before and nobody does now. One
        // that was empty already is not reported.
        if (!city.ValueOr("KING").empty() && before.contains(name) && !after.contains(name)) deserted.push_back(name);
    }
    return deserted;
}

std::set<std::string> CitiesWithGenerals(const TableMap& generals) {
    std::set<std::string> cities;
    for (const auto& [name, general] : generals)
        if (general.ValueOr("Status") == GeneralStatus::Serving) cities.insert(general.ValueOr("CITY"));
    return cities;
}

std::string WordOnNewGenerals(const TableMap& formerly, const TableMap& now, const Renames& renames) {
    const TableMap cities = EditedTable::Named("City").Load().value_or(TableMap());
    OrderedMap<std::string, Names> servants;
    for (const auto& [name, general] : now) {
        // An unknown city gives an empty king, and such a general is left out.
        const std::string king = cities.ValueOr(general.ValueOr("CITY")).ValueOr("KING");
        const bool serves = general.ValueOr("Status") == GeneralStatus::Serving && !king.empty();
        if (serves && IsNew(name, formerly, renames)) servants[king].push_back(name);
    }
    Names lines;
    for (const auto& [king, names] : servants)
        lines.push_back("「" + Join(names, "」「") + "」将为「" + king + "」效力。");
    return Join(lines, "\n");
}

void OnCityDelete(const Names& cities) {
    Fates fates;
    for (const std::string& city : cities) fates.Add(city, "");
    // Without an edited table every changed table belongs to the others, so StageOthers stages
    // them all.
    Touched tables;
    Cascade(EditedTable::Named("City"), fates, tables);
    tables.StageOthers();
}

void OnCityReturn(const Names& cities) {
    Touched tables;
    // The noted losses go first; the built-in places below then reach just those who are still
    // free and without a city.
    GiveBackWith(cities, "City", tables);
    // Who came with a copy of the MOD has no list of losses, but the game's own people know their places.
    const EditedTable& table = EditedTable::Named("City");
    const int era = table.BuiltInEraFor(table.Load().value_or(TableMap()));
    TableMap& generals = tables.Open(Generals);
    for (const auto& [name, own] : ModEditorHelper::BuiltInConfig(InEra(Generals, era), "NAME")) {
        TableRecord* general = Holds(cities, own.ValueOr("CITY")) ? FindBy(generals, "NAME", name) : nullptr;
        // Somebody who serves, or has been given a city since, stays there.
        if (!general || general->ValueOr("Status") != GeneralStatus::Free || !general->ValueOr("CITY").empty())
            continue;
        // Both fields come from the built-in row, so a general who is free there as well gets his
        // city back but stays free.
        for (const char* field : {"CITY", "Status"}) general->Set(field, own.ValueOr(field));
    }
    tables.StageOthers();
}
