/*
 * Compares the loaded tables with each other and with the resource files, and reports what doesn't
 * fit. CheckTables covers the common tables and CheckEra a single era. Both first gather the
 * existing keys in KnownKeys, then run CheckNames over the columns whose types name a target,
 * along with checks made for particular rows. The key sets are filled from the tables as they
 * stand, so the common tables must be loaded before either call.
 */
#include "config/TableChecks.h"

#include "config/GlobalConfig.h"
#include "config/ItemKind.h"
#include "config/LuaDataManager.h"
#include "config/XmlAttributes.h"
#include "config/XmlFile.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/figure/Figure.h"

#include <fmt/format.h>
#include <set>

namespace {

using Tables = LuaDataManager;
using Check = const RowCheck&;

// In a list of names, an entry 未 is passed over without a lookup. Columns that hold a single name
// have no such exception.
constexpr const char *OwnFigures = "Figures/", *Nowhere = "未";

template<class Row> std::vector<int> IdsOf(const Table<Row>& table) {
    std::vector<int> ids;
    for (const auto& [key, row] : table) ids.push_back(row->ID);
    return ids;
}

// Whom its columns name, as their types say.
template<class Row> void CheckNames(std::string_view table, Row& row, Check check, const KnownKeys& known) {
    ForEachDataMember<Row>([&]<class Field, class Owner>(const char*, Field Owner::*member) {
        if constexpr (requires { Field::Names; }) {
            // Null for the targets of an era, such as its cities, while the common tables are
            // checked; those columns are then skipped.
            const KeySet* keys = known.For(TargetIn(table, Field::Names));
            // Must stay a reference: the address passed on below is what tells the check which
            // column is at fault.
            const auto& column = (row.*member).Plain();
            if (!keys) return;
            if constexpr (Field::Separator == '\0')
                check.In(column, *keys);
            else
                for (const std::string& name : Split(column, Field::Separator))
                    if (name != Nowhere) check.PartIn(&column, name, *keys);
        }
    });
}

// Each as "Figures/infantry/spear": the game's soldiers, and all of the file that this path names.
std::vector<std::string> FiguresLike(const std::string& path) {
    // A set, so that a path within infantry or rider doesn't list the same file twice.
    std::set<std::string> files{"infantry", "rider"};
    // For "Figures/infantry/spear" own is "infantry". Index 1 relies on the caller, who has tested
    // for the prefix with its slash.
    const std::string own = Split(path, '/')[1], text = "figures/" + own;
    if (Resources::For(text)->Has(text)) files.insert(own);
    std::vector<std::string> paths;
    // The try stands inside the loop, so a file that can't be read is logged and the skins of the
    // others still count.
    for (const std::string& file : files) try {
            for (const auto& [skin, parts] : Figure::Read(file).skins) paths.push_back(OwnFigures + file + "/" + skin);
        } catch (const std::exception& fault) {
            Log::Error(fault.what());
        }
    return paths;
}

// By the workshop's form. Reading the figures takes long.
std::vector<std::string> OfferedFigures() {
    // The first row that matches decides. Without one the list is empty, and CheckTroops then
    // compares each path under Figures/ with the files themselves.
    for (const auto& [id, row] : Tables::ConfigPropertyDescription)
        if (row->Config == "Force" && row->Property == "Spine") return Split(row->Param1, ',');
    return {};
}

void CheckTroops(ContentReport& report) {
    const std::vector<std::string> offered = OfferedFigures();
    // A path on the offered list passes at once. Only the others pay for reading figure files, and
    // they do so once for each such row.
    CheckRows(report, Tables::Force, [&](DataForce& row, Check check) {
        // MODs of other editions have other paths.
        if (row.Spine.starts_with(OwnFigures) && !std::ranges::count(offered, row.Spine))
            check.In(row.Spine, KeySet("已有的形象", FiguresLike(row.Spine)));
    });
}

void CheckItems(ContentReport& report, const KnownKeys& known) {
    const KeySet types("武器、马匹、宝物或用品（JEWEL_WEAPON、JEWEL_HORSE、JEWEL_THING、JEWEL_MISC）",
                       {ItemKind::Weapon, ItemKind::Horse, ItemKind::Thing, ItemKind::Misc});
    const KeySet weapons("有形象的武器", Tables::WeaponSpine), horses("有形象的马匹", Tables::HorseSpine);
    CheckRows(report, Tables::Item, [&](DataItem& row, Check check) {
        check.In(row.TYPE, types);
        check.Numbers(row.Level, row.Rate, row.STR, row.INT, row.MaxHP, row.MaxMP, row.Force, row.Battle, row.Skill,
                      row.Speed, row.HP, row.MP, row.Spirit, row.Loyal, row.Tire);
        // Skill holds a number from one of two tables. FirstMagic + 3 gives magic 3 and is looked
        // up among Magic; a plain 3 gives magic 0 and is looked up among Wise. FirstMagic itself
        // also leaves 0 and so goes to Wise whole. Text that is no number counts as 0.
        const int skill = ParseNumber<int>(row.Skill).value_or(0), magic = std::max(skill - DataItem::FirstMagic, 0);
        // The dereference relies on the constructor of KnownKeys, which puts in both targets.
        check.PartIn(&row.Skill, magic ? magic : skill, *known.For(magic ? Targets::Magic : Targets::Wise));
        if (row.TYPE == ItemKind::Weapon) check.In(row.Name, weapons);
        if (row.TYPE == ItemKind::Horse) check.In(row.Name, horses);
    });
}

void CheckSkills(ContentReport& report) {
    CheckRows(report, Tables::Magic, [](auto& row, Check check) { check.Numbers(row.Sequence, row.MP, row.ATTACK); });
    CheckRows(report, Tables::Wise, [](auto& row, Check check) { check.Numbers(row.Sequence, row.WiseLevel); });
    for (auto* table : {&Tables::GeneralHiddenAttributes, &Tables::ObjectHiddenAttributes})
        CheckRows(report, *table, [&](auto& row, Check check) {
            // Reported before the resize, which would hide the difference.
            if (row.Chance.size() < row.Wise.size()) check.SayOf(&row.Chance, "比军师技少，没有机会的军师技不会触发");
            // From here on both lists have the same length. Three skills with one chance get two
            // default chances more, while surplus chances are cut without a report.
            row.Chance.resize(row.Wise.size());
        });
}

// {0}, {1} and so on, for which the game puts in names and numbers.
std::set<std::string> BlanksIn(const std::string& text) {
    std::set<std::string> blanks;
    // Goes on just one character after each brace, so in "{{0}" the second brace is still tried
    // and gives {0}. "{}" and "{a}" are no blanks, since at least one digit must stand before the
    // closing brace.
    for (size_t start = text.find('{'); start != text.npos; start = text.find('{', start + 1)) {
        const size_t end = text.find_first_not_of("0123456789", start + 1);
        if (end != text.npos && end > start + 1 && text[end] == '}') blanks.insert(text.substr(start, end + 1 - start));
    }
    return blanks;
}

// The game fills what its own sentence of that name has.
void CheckMessages(ContentReport& report) {
    constexpr const char* Path = "Config/dm02/Message";
    // If the messages in use are the game's own there is nothing to compare, and the empty
    // optional ends the check below.
    const auto text =
        Resources::For(Path) == Resources::BuiltIn() ? std::nullopt : Resources::BuiltIn()->ReadText(Path);
    pugi::xml_document builtIn;
    if (!text || !builtIn.load_string(text->c_str())) return;
    CheckRows(report, Tables::Message, [&](DataMessage& row, Check check) {
        // A message that the built-in file doesn't have is passed over, as there is no sentence to
        // measure it by.
        const pugi::xml_node sentence = builtIn.document_element().child(row.Name.c_str());
        if (!sentence) return;
        const std::set<std::string> filled = BlanksIn(InnerText(sentence));
        // Only surplus blanks are reported. If the game's sentence has {0} and the row has {0} and
        // {1}, the fault is {1}; a row that leaves out {0} passes.
        for (const std::string& blank : BlanksIn(row.Value))
            if (!filled.contains(blank)) check.Say("里的 " + blank + " 会原样显示，游戏不填它");
    });
}

void CheckCalendar(ContentReport& report) {
    const auto hasEra = [](auto& row, Check check) {
        const std::string header = Tables::EraFile(row.Index, "System");
        if (!Resources::For(header)->Has(header)) check.Say("没有剧本文件 " + header);
    };
    CheckRows(report, Tables::TimesInfo, hasEra);
    CheckRows(report, Tables::Fuben, hasEra);
    CheckRows(report, Tables::TimesYear, [](auto& row, Check check) {
        // A span of a single year, with From equal to To, is valid.
        if (row.From > row.To) check.SayOf(&row.From, fmt::format(" {} 晚于结束年 {}", row.From, row.To));
    });
    CheckRows(report, Tables::GeneralFace, [](auto& row, Check check) {
        if (row.Year.size() != row.Face.size()) check.SayOf(&row.Year, "须与头像一样多");
    });
}

// Has one overload for each kind of row in an era, so the generic loop in CheckEra can pass it any
// of them and the row's type picks the check. A new table in EraTables needs an overload here to
// compile. It keeps references, so the era and the known keys must outlive it.
class EraCheck {
public:
    EraCheck(const EraTables& era, const KnownKeys& known) : m_era(era), m_known(known) {}

    void operator()(DataKing& row, Check check) const { check.Numbers(row.SELECT, row.Type); }

    void operator()(DataCity& row, Check check) const {
        check.Numbers(row.POPULATION, row.DEFENSE, row.MONEY, row.RATE, row.FLAGS);
        Point(row.POS, check);
        Point(row.FLAGPOS, check);
    }

    void operator()(DataGeneral& row, Check check) const {
        check.Numbers(row.STR, row.INT, row.BaseHP, row.BaseMP, row.Spirit, row.BaseEXP, row.CONSTANCY, row.TYPE);
        check.In(row.Status, m_statuses);
        if (!row.ThroneName.empty() && m_era.General.Contains(row.ThroneName))
            check.SayOf(&row.ThroneName, "「" + row.ThroneName + "」是另一武将的名字");
        Skills(row.SKILL, Targets::Magic, check);
        Skills(row.WISESKILL, Targets::Wise, check);
    }

    void operator()(DataPath& row, Check check) const {
        if (row.Start.empty() || row.End.empty()) check.Say("缺少起点或终点");
        // Each point is tried by itself, so the report names the very one that can't be read.
        for (const std::string& point : SplitTrimmed(row.Point, ' '))
            if (!ParseRoadPoint(point)) check.SayOf(&row.Point, NotOfKind(point, KindOfPoint));
    }

private:
    // The row keeps its position as text, so the text is tried on a scratch vector. What can't be
    // read is reported and then emptied, which changes the row itself.
    static void Point(std::string& column, Check check) {
        Vec3 point;
        const std::string what = Column{"", &point}.Take(column);
        if (what.empty()) return;
        check.SayOf(&column, what);
        column.clear();
    }

    void Skills(const std::string& column, const NameTarget& target, Check check) const {
        std::vector<int> pairs;
        // A list with an odd count can't be split into pairs, so it is reported as a whole and
        // none of its numbers is looked up.
        if (!FromText(column, pairs) || pairs.size() % 2)
            return check.SayOf(&column, NotOfKind(column, "成对的等级与编号"));
        // Levels and numbers alternate: in 10, 3, 20, 5 the numbers are 3 and 5, at the odd
        // indexes 1 and 3.
        for (size_t id = 1; id < pairs.size(); id += 2) check.PartIn(&column, pairs[id], *m_known.For(target));
    }

    const EraTables& m_era;
    const KnownKeys& m_known;
    KeySet m_statuses{"登、未、野、斩之一", {"登", "未", "野", "斩"}};
};

// A city's row fetches its officers from wherever their own rows put them, but nobody can be in two places.
void CheckPosts(const EraTables& era, ContentReport& report) {
    OrderedMap<std::string, std::string> posts; // by officer
    CheckRows(report, era.City, [&](DataCity& city, Check check) {
        for (const std::string* officer : {&city.MAJOR, &city.WISE}) {
            if (officer->empty()) continue;
            const auto say = [&](const std::string& what) {
                check.SayOf(officer, fmt::format("「{}」{}", *officer, what));
            };
            // A king of another realm is reported but not entered in posts, so the pass over the
            // kings below doesn't take him for placed. For others the first city visited holds the
            // post. One person in both posts of the same city passes.
            if (era.King.Contains(*officer) && *officer != city.KING)
                say("是另一势力的君主");
            else if (!posts.Add(*officer, city.NAME) && posts[*officer] != city.NAME)
                say("已在「" + posts[*officer] + "」任职");
        }
    });
    // Must follow the pass over the cities, which fills posts. A king is in place if he holds a
    // post there or if the city in his own row belongs to him. One without a row in General is
    // passed over.
    CheckRows(report, era.King, [&](DataKing& king, Check check) {
        const auto ruler = era.General.Get(king.NAME);
        if (!ruler || posts.Contains(king.NAME)) return;
        const auto seat = era.City.Get(ruler->CITY);
        if (seat && seat->KING == king.NAME) return;
        // Only chooses the wording: he has cities but stands outside them, or he has none.
        const bool hasCity = std::ranges::any_of(era.City, [&](auto& city) { return city.second->KING == king.NAME; });
        check.Say(hasCity ? "不在自己的城中，这个势力不会出现" : "没有城市，这个势力不会出现");
    });
}

// One line for them all: whoever deletes a king leaves his whole realm so.
void CheckDesertedCities(const EraTables& era, ContentReport& report) {
    std::vector<std::string> cities, people;
    for (const auto& [name, city] : era.City) {
        const size_t before = people.size();
        for (const auto& [officer, general] : era.General)
            if (city->KING.empty() && general->CITY == name && general->Status == "登") people.push_back(officer);
        // A city without a king is listed only if somebody in office lives there; empty ones stay
        // unmentioned.
        if (people.size() > before) cities.push_back(name);
    }
    CheckRows(report, era.City, [&](DataCity& city, Check check) {
        // Hangs the single report on the row of the first city found, which gives it a place in
        // the file.
        if (cities.empty() || city.NAME != cities.front()) return;
        // With three cities the text goes on with "等3城"; with one nothing is added, as the row
        // reported on is that city.
        const std::string where = cities.size() > 1 ? fmt::format("等{}城", cities.size()) : "";
        check.Say(where + "没有君主，在此任职的人开局时都将在野：" + Join(people, "、"));
    });
}

} // namespace

// Pairs the address of each target with the keys that exist now; a row added later isn't known.
// Formations and troop kinds appear twice, by key and by ID, because columns may name them either
// way.
KnownKeys::KnownKeys()
    : m_sets{{&Targets::Animation, {"已有的必杀技动画", Tables::MagicExtendAnimConfig.Keys()}},
             {&Targets::Attack, {"已有的必杀技", Tables::MagicExtend.Keys()}},
             {&Targets::Body, {"已有的体型", Tables::GeneralType.Keys()}},
             {&Targets::DeadHorse, {"已有的战马模型", Tables::ThingsDeadHorse}},
             {&Targets::Flag, {"已有的旗帜", Tables::ThingsFlags}},
             {&Targets::Formation, {"已有的阵型", Tables::Battle}},
             {&Targets::FormationID, {"已有阵型的编号", IdsOf(Tables::Battle)}},
             {&Targets::Item, {"已有的物品", Tables::Item}},
             {&Targets::Magic, {"已有的武将技", Tables::Magic}},
             {&Targets::Missile, {"已有的箭矢模型", Tables::ThingsThrownWeapon}},
             {&Targets::Soldier, {"已有的士兵模型", Tables::ThingsSoldier}},
             {&Targets::Text, {"已有的界面文字", Tables::LanguageUIText.Keys()}},
             {&Targets::Troop, {"已有的兵种", Tables::Force}},
             {&Targets::TroopID, {"已有兵种的编号", IdsOf(Tables::Force)}},
             {&Targets::Wise, {"已有的军师技", Tables::Wise}}} {}

// Starts from the common sets, so rows of an era can be checked against both.
KnownKeys::KnownKeys(const EraTables& era) : KnownKeys() {
    // These two names are accepted as kings and rulers although they need no row in the era's
    // tables.
    const std::vector<std::string> others = {GlobalConfig::Data.Thief, GlobalConfig::PlayerName};
    Add(Targets::City, {"本时代的城市", era.City});
    Add(Targets::General, {"本时代的武将", era.General});
    Add(Targets::King, {"本时代的君主", era.King, others});
    // Wider than King: any general of the era will do, not only those with a row among the kings.
    Add(Targets::Ruler, {"本时代的武将", era.General, others});
}

const KeySet* KnownKeys::For(const NameTarget& target) const {
    // Targets are told apart by their address, not their content, so a copy of one finds nothing.
    // If a target was added twice, the earlier set is found.
    const auto found = std::ranges::find(m_sets, &target, [](const auto& set) { return set.first; });
    return found == m_sets.end() ? nullptr : &found->second;
}

void CheckTables(ContentReport& report) {
    const KnownKeys known;
    ForEachMember<LuaDataManager>([&]<class T>(const char* table, T* rows) {
        // Members without a RowType, such as single records, are left out at compile time.
        if constexpr (requires { typename T::RowType; })
            CheckRows(report, *rows, [&](auto& row, Check check) { CheckNames(table, row, check, known); });
    });
    CheckTroops(report);
    CheckItems(report, known);
    CheckSkills(report);
    CheckMessages(report);
    CheckCalendar(report);
}

// The era isn't const because a check may mend a row, as EraCheck does with positions.
void CheckEra(EraTables& era, ContentReport& report) {
    const KnownKeys known(era);
    const EraCheck checkMore(era, known);
    ForEachDataMember<EraTables>([&](const char* name, auto table) {
        CheckRows(report, era.*table, [&](auto& row, Check check) {
            CheckNames(name, row, check, known);
            checkMore(row, check);
        });
    });
    // These two look across several tables and so stand outside the loop over single rows.
    CheckPosts(era, report);
    CheckDesertedCities(era, report);
}
