/*
 * Brings the game's own tables into line with the items, magics and skills of an import, so that
 * they stop naming what the catalogue lacks. FitToCatalogue acts only if one of those three tables
 * was imported; Fitting then reads the catalogue once and passes one table after another through
 * Fit. Fit starts from the built-in rows, lets the caller trim or drop them, adds rows for new
 * items and stages the result under a seal. CompleteSheets is a separate step that fills up Things
 * sheets with built-in rows.
 */
#include "editors/import/BuiltInTables.h"

#include "config/LuaDataManager.h"
#include "config/TableReader.h"
#include "core/pack/Pack.h"
#include "editors/mod/rules/TableFiles.h"
#include "world/ItemValue.h"

#include <fmt/format.h>
#include <set>

namespace {

using namespace ModEditorHelper;

constexpr const char *Items = "Config/dm02/Item", *Magics = "Config/dm02/Magic", *Skills = "Config/dm02/Wise";

constexpr const char* SealStart = "<!-- fitted ";

// A fitted table is sealed, so that the next import fits it anew. Any change breaks the seal, a move to another era
// too.
std::string Sealed(const std::string& path, const std::string& xml) {
    return fmt::format("{}{}{:x} -->\n", xml, SealStart, std::hash<std::string>()(path + xml));
}

bool IsUntouched(const std::string& path) {
    const auto text = LoadText(path);
    // Either the text is the built-in one, or sealing what stands before its last seal yields the
    // same text again. Without a seal, rfind gives npos and the whole text is sealed, which makes
    // it longer and therefore unequal. A table that cannot be loaded does not count as untouched.
    return text && (text == Resources::BuiltIn()->ReadText(path) ||
                    text == Sealed(path, text->substr(0, text->rfind(SealStart))));
}

template<class Row> Table<Row> AsTheGameReads(const std::string& path) {
    ContentErrors unheard; // they are told after the import
    ContentReport report(unheard);
    Table<Row> table;
    TableReader::Read(path, table, report);
    return table;
}

// The MOD's. An empty or unreadable table is a mistake that he will mend, and nothing is forgotten for it.
template<class Row> bool Lacks(const Table<Row>& table, std::string_view key) {
    // A blank key or "0" means that nothing is named, so it is never reported as lacking. Blanks
    // around a key are ignored.
    return !table.empty() && !Trim(key).empty() && Trim(key) != "0" && !table.Contains(std::string(Trim(key)));
}

// With the same places of the record's other lists, which hold their names and chances.
template<class Row> void ForgetInList(TableRecord& record, const std::string& list, const Table<Row>& known) {
    // A place is what follows the list's name in a field's name. It is collected from the list
    // that holds the keys, and then each field with the same place is removed, whatever its list.
    // The others keep their places and are not moved up.
    std::set<std::string> places;
    for (const auto& [field, value] : record)
        if (IsListItem(field) && ListNameOf(field) == list && Lacks(known, value))
            places.insert(field.substr(list.size()));
    // Goes over the keys, as removing fields while walking the record itself would disturb the
    // walk.
    for (const std::string& field : record.Keys())
        if (places.contains(field.substr(ListNameOf(field).size()))) record.Remove(field);
}

// Between commas, in groups of `width` of which the last is the key.
template<class Row> void ForgetInText(std::string* text, size_t width, const Table<Row>& known) {
    const Names parts = Split(text ? *text : "", ',');
    Names kept;
    // With a width of 2, "5,12,3,40" has the keys 12 and 40; if 12 is unknown, "3,40" remains.
    // Parts at the end that do not fill a group are dropped.
    for (size_t end = width; end <= parts.size(); end += width)
        if (!Lacks(known, parts[end - 1])) kept.insert(kept.end(), parts.begin() + end - width, parts.begin() + end);
    // A null pointer stands for a field that the row does not have, and then nothing is written.
    if (text) *text = Join(kept, ",");
}

// One run of fitting. The catalogue is read as the object is built, so it must be built after the
// imported tables are in place, and later changes to them go unseen.
class Fitting {
public:
    void FitItemTables();
    void FitSkillTables();
    void FitEras();

    // Counts the tables that were staged, not the rows.
    int Changed = 0;

private:
    // `keep` may change a row, and says whether it stays.
    void Fit(const std::string& path, const std::function<bool(TableRecord&)>& keep,
             const std::vector<TableRecord>& more = {});
    std::vector<TableRecord> Prices() const;
    std::vector<TableRecord> Figures(const std::string& path, const char* kind) const;

    Table<DataItem> m_items = AsTheGameReads<DataItem>(Items);
    Table<DataMagic> m_magics = AsTheGameReads<DataMagic>(Magics);
    Table<DataWise> m_skills = AsTheGameReads<DataWise>(Skills);
};

void Fitting::Fit(const std::string& path, const std::function<bool(TableRecord&)>& keep,
                  const std::vector<TableRecord>& more) {
    // A table changed by hand is left alone, with its references as they are.
    if (!IsUntouched(path)) return;
    // Starting from the built-in rows, not from the last fitted ones, brings back a row dropped
    // earlier once its item exists again.
    TableMap table = BuiltInRows(path);
    for (const std::string& key : table.Keys())
        if (!keep(table[key])) table.Remove(key);
    // The prefix keeps the keys of added rows apart from the built-in ones, and one name makes one
    // key.
    for (const TableRecord& row : more) table.Add("of " + row.ValueOr("Name"), row);
    const std::string fitted = ToXml(table);
    // Compared with the rows now in force, without the seal, so an unchanged result is neither
    // staged nor counted.
    if (fitted == ToXml(LoadRows(path).value_or(TableMap()))) return;
    StageText(path, Sealed(path, fitted));
    ++Changed;
}

std::set<std::string> BuiltInNames(const std::string& path) {
    std::set<std::string> names;
    for (const auto& [key, row] : BuiltInRows(path)) names.insert(row.ValueOr("Name"));
    return names;
}

// The market sells only what has one.
std::vector<TableRecord> Fitting::Prices() const {
    // Names in the built-in table are passed over, so that a new price does not stand beside an
    // old one.
    const auto known = BuiltInNames(Items);
    std::vector<TableRecord> prices;
    for (const auto& [name, item] : m_items)
        if (const int price = PriceByFigures(*item); price > 0 && item->Attrib != "ONLYONE" && !known.contains(name))
            prices.push_back({{"Name", name}, {"Price", std::to_string(price)}});
    return prices;
}

// The plainest, which comes first.
std::vector<TableRecord> Fitting::Figures(const std::string& path, const char* kind) const {
    const auto known = BuiltInNames(path);
    // The row with key "0" is the pattern: each new item gets a copy in which only Name differs.
    const TableRecord plainest = BuiltInRows(path).ValueOr("0");
    std::vector<TableRecord> figures;
    for (const auto& [name, item] : m_items)
        if (item->TYPE == kind && !known.contains(name)) figures.emplace_back(plainest).Set("Name", name);
    return figures;
}

void Fitting::FitItemTables() {
    // Rows without a name stay, since Lacks ignores blank keys.
    const auto isItem = [this](TableRecord& row) { return !Lacks(m_items, row.ValueOr("Name")); };
    Fit("Config/Extend/ItemPrice", isItem, Prices());
    for (const auto& [path, kind] : {std::pair{"Config/Extend/WeaponSpine", +ItemKind::Weapon},
                                     std::pair{"Config/Extend/HorseSpine", +ItemKind::Horse}})
        Fit(path, isItem, Figures(path, kind));
    Fit("Config/Extend/TournamentAward", isItem);
    Fit("Config/Extend/ObjectMagicExtend", isItem);
    Fit("Config/Extend/ObjectHiddenAttributes", [&](TableRecord& row) {
        // Trimming comes first, but the row's fate depends on its item alone: it stays even when
        // all its skills are gone.
        ForgetInList(row, "Wise", m_skills);
        return isItem(row);
    });
    for (const char* path : {"Config/Extend/AwardConfig", "Config/Extend/Fuben"})
        Fit(path, [this](TableRecord& row) {
            // Unknown rewards are taken out of the text and the row goes on with the rest; only an
            // unknown Thing drops it.
            ForgetInText(row.Find("Award"), 1, m_items);
            return !Lacks(m_items, row.ValueOr("Thing")); // the token that opens a challenge
        });
}

void Fitting::FitSkillTables() {
    Fit("Config/Extend/WiseDescription",
        [this](TableRecord& row) { return !Lacks(m_skills, row.ValueOr("Sequence")); });
    for (const char* path : {"Config/Extend/GeneralHiddenAttributes", "Config/Extend/GeneralPromotion"})
        Fit(path, [this](TableRecord& row) {
            ForgetInList(row, "Wise", m_skills);
            return true;
        });
    Fit("Config/Extend/AideGroup", [this](TableRecord& row) {
        ForgetInList(row, "Skill", m_magics);
        return true;
    });
    // A row here would turn whatever magic now has its number into a combination.
    Fit("Config/Extend/MagicGroup", [this](TableRecord& row) {
        const auto magic = m_magics.Get(row.ValueOr("Sequence"));
        ForgetInList(row, "Group", m_magics);
        // The row stays only if its number still belongs to a magic whose script is "MagicGroup".
        // With an empty magic table nothing can be judged, and every row stays.
        return m_magics.empty() || (magic && magic->SCRIPT == "MagicGroup");
    });
}

void Fitting::FitEras() {
    ContentErrors unheard;
    ContentReport report(unheard);
    DataDunmereSystem eras;
    TableReader::Read("Config/dm02/Dunmar_System", eras, report);
    // Eras are numbered from 1, and each has its own file of generals.
    for (int era = 1; era <= std::ssize(eras.Times); ++era)
        Fit(LuaDataManager::EraFile(era, "General"), [this](TableRecord& general) {
            for (const char* gear : {"Weapon", "Horse", "Thing"}) ForgetInText(general.Find(gear), 1, m_items);
            // Magics and skills are stored in pairs with the key second, hence the width of 2;
            // gear is a plain list of keys.
            ForgetInText(general.Find("SKILL"), 2, m_magics);
            ForgetInText(general.Find("WISESKILL"), 2, m_skills);
            return true;
        });
}

} // namespace

void BuiltInTables::CompleteSheets(const Names& tables) {
    for (const std::string& path : tables) {
        // Other tables, and sheets that cannot be loaded, are passed over.
        auto sheet = path.starts_with("Config/dm02/Things_") ? LoadConfig(path, "Sequence") : std::nullopt;
        if (!sheet) continue;
        // The sheet is keyed by Sequence, so the built-in rows are added under that field and not
        // under their own key.
        for (const auto& [key, row] : BuiltInRows(path)) sheet->Add(row.ValueOr("Sequence"), row);
        StageConfig(path, *sheet);
    }
}

int BuiltInTables::FitToCatalogue(const Names& imported) {
    // Both sides go through Pack::Key, so paths are compared in the same form.
    const auto isImported = [&](const char* path) { return std::ranges::count(imported, Pack::Key(path), Pack::Key); };
    if (std::ranges::none_of(std::array{Items, Magics, Skills}, isImported)) return 0;
    Fitting fitting;
    fitting.FitItemTables();
    fitting.FitSkillTables();
    fitting.FitEras();
    return fitting.Changed;
}
