/*
 * Describes the kinds of entry that an event can hold, and judges what the player has filled in.
 * The table Forms gives each kind its texts and fields, and a field may name the Choices from
 * which its value is picked. CellsOf joins an entry's data members to those fields by their order,
 * and the checks work on the cells that it returns. CheckEntry refuses an entry that is incomplete
 * or sets a power against or beside itself, while DoubtAbout only words a warning about its year.
 */
#include "events/editor/rules/EntryForms.h"

#include "config/GlobalConfig.h"
#include "config/ItemKind.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "court/rules/ItemTexts.h"
#include "court/rules/Shops.h"
#include "engine/Strings.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"
#include "world/World.h"
#include "world/events/HistoricalEventsManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace HistoricalEventsDefine {

namespace {

constexpr int MostAwardCost = 19; // the form of 获得物品 tells it
constexpr int LongCampaignYears = 300;

Names AllGenerals(const ConditionData&) {
    return DataManager::Instance().GetGeneralList();
}

// For a king the player can be meant as well, whoever he plays; Choices::For then moves this name
// to the top.
Names GeneralsAndPlayer(const ConditionData& entry) {
    Names names = AllGenerals(entry);
    names.push_back(GlobalConfig::PlayerName);
    return names;
}

Names SelectableGenerals(const ConditionData&) {
    return DataManager::Instance().GetCheakerGeneralList();
}

Names AllCities(const ConditionData&) {
    return DataManager::Instance().GetNormalCityList();
}

// Only a field of an AllianceData entry may use this, since the result of Get is followed without
// a test. An enemy not yet chosen, or no longer a king, leaves the list empty.
Names CitiesOfEnemy(const ConditionData& entry) {
    const KingPtr enemy = DataManager::Instance().GetKingInfo(entry.Get<AllianceData>()->EnemyKing.Value);
    return enemy ? enemy->Citys : Names();
}

Names AllEvents(const ConditionData&) {
    Names names;
    // Other entries refer to an event by its name, so one without a name cannot be chosen.
    for (const EventPtr& event : HistoricalEventsManager::Instance().m_listEvent)
        if (!event->Name.empty()) names.push_back(event->Name);
    return names;
}

Names AllItems(const ConditionData&) {
    return LuaDataManager::Item.Keys();
}

Names AllEquipment(const ConditionData&) {
    Names names;
    for (const auto& [name, item] : LuaDataManager::Item)
        if (item->TYPE == ItemKind::Weapon || item->TYPE == ItemKind::Horse || item->TYPE == ItemKind::Thing)
            names.push_back(name);
    return names;
}

Names ModestEquipment(const ConditionData& entry) {
    Names names = AllEquipment(entry);
    // The limit itself is still allowed: a cost of 19 stays, 20 goes.
    std::erase_if(names, [](const std::string& item) { return CoinShop::GetCost(item) > MostAwardCost; });
    return names;
}

// Explains a search that ModestEquipment left empty, by looking through all items again. It speaks
// of the first one whose name contains the search: a Misc item is ruled out by its kind, another
// by its cost. If no name matches, there is no such item at all.
std::string WhyNoAward(std::string_view wanted) {
    for (const auto& [name, item] : LuaDataManager::Item) {
        if (name.find(wanted) == name.npos) continue;
        if (item->TYPE == ItemKind::Misc) return fmt::format("「{}」是用品，不能作为奖励", name);
        return fmt::format("「{}」合计 {}，超过了 {}，不能作为奖励；可先在「物品」里减弱它", name,
                           CoinShop::GetCost(name), MostAwardCost);
    }
    return "没有这样的物品";
}

template<int First, int Last> Names Numbers(const ConditionData&) {
    Names names;
    // At least two digits: 1 becomes "01", while 101 stays "101". The cell stores this very text,
    // so with another width the values already stored would match no row.
    for (int number = First; number <= Last; ++number) names.push_back(fmt::format("{:02}", number));
    return names;
}

std::string Owner(const std::string& name) {
    const CityPtr city = DataManager::Instance().Citys.ValueOr(name);
    // A name that is no city and a city without a king get the same remark.
    return !city || city->King().empty() ? "无主" : city->King();
}

std::string Effects(const std::string& item) {
    // A remark has room for one line, so only the first effect line is taken. The name must be a
    // key of the item table, as those from the item lists above are.
    return Split(EffectsOf(LuaDataManager::Item.At(item)), '\n')[0];
}

// These hold functions, not lists: the names are gathered anew at each call of For, so they follow
// the present state of the world.
constexpr Choices Generals{AllGenerals, Utility::GetStanding}, Kings{GeneralsAndPlayer, Utility::GetStanding};
constexpr Choices Selectable{SelectableGenerals, Utility::GetStanding};
constexpr Choices Cities{AllCities, Owner}, EnemyCities{CitiesOfEnemy, Owner};
constexpr Choices Items{AllItems, Effects}, Equipment{AllEquipment, Effects};
constexpr Choices Awards{.names = ModestEquipment, .remark = Effects, .whyNone = WhyNoAward};
constexpr Choices Events{AllEvents}, Percents{Numbers<1, 99>};
constexpr Choices Flags{.names = Numbers<101, 116>, .areFlags = true};

// Names for the bare flags in the rows below. In a row the fields must stand in the order of the
// record's data members, for CellsOf pairs them by position; two swapped fields would still
// compile, but each caption would stand at the other's cell. A name field with nullptr for its
// choices is a free text.
constexpr bool Required = true, Label = true;
constexpr char NotEmpty[] = "不能为空!", NotAllEmpty[] = "不能同时为空!";

// clang-format off
constexpr EntryForm Forms[] = {
    {ConditionType::HistoryTime, "年份与月份", "calendar", "到了某一年、某个月",
     "至少填一项。公元前写作「前299」或负数，现在是 {year} 年。事件多在每年内政开始时检查，那时的月份是 0。", NotAllEmpty,
     {{"年份"}, {"月份"}}},
    {ConditionType::Random, "随机概率", "perspective-dice-six-faces-random", "看运气",
     "每次检查事件时，有这么大的机会成立。", NotEmpty,
     {{"百分比", &Percents, Required}}},
    {ConditionType::King, "君主状况", "throne-king", "某个势力的强弱存亡",
     "这位君主在位，并且符合所填的每一项；写着“无”的不作要求。“是否覆灭”只在他刚刚灭亡的那一刻为“是”。",
     "请设置君主的名字!",
     {{"君主", &Kings, Required}, {"城市数"}, {"武将数"}, {"俘虏数"}, {"是否覆灭"}, {"是否是玩家"}, {"物品数量"},
      {"拥有物品", &Items}}},
    {ConditionType::City, "城市状况", "pagoda", "某座城的归属与实力",
     "这座城符合所填的每一项；写着“无”的不作要求。", "请设置城市的名字!",
     {{"城市", &Cities, Required}, {"君主", &Generals}, {"武将数"}, {"士兵数"}, {"太守", &Generals},
      {"军师", &Generals}, {"人口"}, {"防御"}, {"金钱"}, {"俘虏数"}}},
    {ConditionType::General, "武将状况", "swordman", "某位武将的处境与能力",
     "这位武将符合所填的每一项；写着“无”的不作要求。", "请设置武将的名字!",
     {{"武将", &Generals, Required}, {"君主", &Generals}, {"城市", &Cities}, {"是否登庸"}, {"是否俘虏"}, {"忠诚度"},
      {"等级"}, {"武力"}, {"智力"}, {"士兵"}, {"物品", &Equipment}, {"婚否"}}},
    {ConditionType::HappenEvent, "前置事件", "scroll-unfurled", "另一件事已经发生",
     "所选的事件已经发生过。", NotEmpty,
     {{"事件", &Events, Required}}},
    {ConditionType::GameFinish, "游戏成功", "laurels", "玩家一统天下之时"},
    {ConditionType::GameOver, "游戏失败", "broken-tablet", "玩家的势力灭亡之时"},

    {ConditionType::Dialogue, "人物对话", "talk", "一位武将说一句话",
     "事件的画面出现之后，各句对话依次说出。", NotEmpty,
     {{"武将", &Generals, Required}, {"内容", nullptr, Required}}},
    {ConditionType::ThingAward, "获得物品", "open-treasure-chest", "玩家得到一件物品",
     "玩家的势力得到一件武器、坐骑或宝物。太强的不能作为奖励：武力、智力、体力上限、技力上限与十倍的速度，加起来不能超过十九。", NotAllEmpty,
     {{"物品", &Awards, Required}}},
    {ConditionType::Solo, "武将单挑", "crossed-swords", "两位武将当场对决",
     "事件结束后两人单挑。玩家一方胜了或败了，可以各接一个事件，不论它的条件是否成立。要接的事件须先新建。", NotAllEmpty,
     {{"武将", &Selectable, Required}, {"对手", &Selectable, Required}, {"胜利事件", &Events}, {"失败事件", &Events}}},
    {ConditionType::Choice, "玩家定夺", "scales", "问玩家一件事，由他决定",
     "事件讲完之后问玩家。两个回答各有一个按钮，各接一个事件，不论它的条件是否成立；没有选事件的，便什么也不发生。要接的事件须先新建。", NotEmpty,
     {{"问题", nullptr, Required}, {"应允的按钮", nullptr, Required, Label},
      {"回绝的按钮", nullptr, Required, Label}, {"应允后的事件", &Events}, {"回绝后的事件", &Events}}},
    {ConditionType::GeneralStatus, "武将加入", "meeple-group", "一位武将投奔某个势力",
     "君主为“无”时，武将加入玩家的势力。事件发生之前，他不会自行登场，也搜索不到。", NotAllEmpty,
     {{"所属君主", &Selectable}, {"武将", &Selectable, Required}}},
    {ConditionType::GeneralMove, "武将移动", "walking-boot", "一位武将向某城进军",
     "武将率部出发，前往这座城。", NotEmpty,
     {{"武将", &Selectable, Required}, {"移动到", &Cities, Required}}},
    {ConditionType::GeneralDead, "武将死亡", "tombstone", "一位武将离世",
     "只对已经登庸的武将有效。他若是君主，势力另传他人。", NotEmpty,
     {{"武将", &Selectable, Required}}},
    {ConditionType::KingStatus, "新势力", "flying-flag", "一位武将据城自立",
     "这位武将成为新的君主，城池与城中的武将都归他所有。", NotEmpty,
     {{"君主", &Selectable, Required}, {"所属城市", &Cities, Required}, {"旗帜", &Flags, Required}}},
    {ConditionType::KingUp, "君位更替", "coronation", "一个势力换了君主",
     "新君主接过旧君主的城池、武将与军队。他若已有自己的势力，两家并为一家。", NotAllEmpty,
     {{"旧君主", &Selectable, Required}, {"新君主", &Selectable, Required}}},
    {ConditionType::Alliance, "讨伐敌国", "pointy-sword", "一个势力与另一个为敌",
     "两方都须是在位的君主。选了敌方势力，才能从它的城池里选进攻的目标；他一两年内便会进兵，只要两国接壤，又有胜算。", NotAllEmpty,
     {{"势力", &Selectable, Required}, {"敌方势力", &Selectable, Required}, {"进攻城市", &EnemyCities}}},
    {ConditionType::League, "缔结盟约", "league", "两个势力结为同盟",
     "两方都须是在位的君主。盟约期内互不相攻，也更亲近。要他们一同对付谁，另加「讨伐敌国」。", NotAllEmpty,
     {{"势力", &Selectable, Required}, {"盟友", &Selectable, Required}, {"年数", nullptr, Required}}},
    {ConditionType::CityNature, "自然灾害", "lightning-branches", "一座城遭了灾",
     "人口、驻军与士气损失三成到七成，预备兵全部散去。", NotAllEmpty,
     {{"城市", &Cities, Required}}},
    {ConditionType::CityMorale, "士气高涨", "rally-the-troops", "一座城兵精粮足",
     "预备兵补满；城中武将的兵力、士气与忠诚全满。", NotAllEmpty,
     {{"城市", &Cities, Required}}},
    {ConditionType::CityShow, "城市显示隐藏", "hidden", "一座城在地图上出没",
     "选“是”，这座城出现在地图上；选“否”，它从地图上隐去。", NotAllEmpty,
     {{"城市", &Cities, Required}, {"是否显示", nullptr, Required}}},
    {ConditionType::GeneralMarry, "武将结婚", "linked-rings", "记下一桩婚事",
     "只是故事里的一笔，不改变两人的婚姻状况。", NotAllEmpty,
     {{"一方", &Selectable, Required}, {"另一方", &Selectable, Required}}},
};
// clang-format on

constexpr const EntryForm* FindForm(ConditionType type) {
    // Usable at compile time, so that CellsOf can stop the build over a kind without a row. At run
    // time such a kind gives null.
    const EntryForm* form = std::ranges::find(Forms, type, &EntryForm::type);
    return form == std::end(Forms) ? nullptr : form;
}

template<class Record> constexpr size_t CountCells() {
    size_t cells = 0;
    // The members' names and pointers are ignored; only the number of calls matters, which CellsOf
    // compares with the number of fields.
    ForEachDataMember<Record>([&](auto...) { ++cells; });
    return cells;
}

// These conditions look their subject up by its name, whatever the type of its cell.
bool LacksSubject(const ConditionData& entry, const FormCell& first) {
    using enum ConditionType;
    const bool hasSubject = entry.Type == King || entry.Type == City || entry.Type == General;
    // std::get throws if the first cell holds no name, so in these three records the subject must
    // remain the first member. For other kinds the && keeps it from being reached.
    return hasSubject && std::get<NameData*>(first.cell)->Value.empty();
}

} // namespace

Names Choices::For(const ConditionData& entry) const {
    Names sorted = Utility::SortByChines(names(entry));
    // Stable, so that the other names keep their sorted order: A, player, B becomes player, A, B.
    std::ranges::stable_partition(sorted, [](const std::string& name) { return name == GlobalConfig::PlayerName; });
    return sorted;
}

std::span<const EntryForm> EntryForms() {
    return Forms;
}

const EntryForm* FormOf(ConditionType type) {
    return FindForm(type);
}

bool FormCell::IsSet() const {
    // The type decides, not the value: a number 0 with Equal is set, a 5 with None is not. Every
    // cell type therefore needs a None in its own enum.
    return std::visit([](const auto* value) { return value->Type != decltype(value->Type)::None; }, cell);
}

bool FormCell::IsTyped() const {
    // Numbers and free texts are typed. A name with choices is picked from a list, and a yes or no
    // by toggles.
    return std::holds_alternative<NumData*>(cell) || (std::holds_alternative<NameData*>(cell) && !field->choices);
}

std::string FormCell::ToString() const {
    return std::visit([](const auto* value) { return value->ToString(); }, cell);
}

// The cells point into the entry, so they hold only as long as it lives and keeps its kind.
// Writing through them changes the entry itself. A kind without a panel gives no cells.
std::vector<FormCell> CellsOf(ConditionData& entry) {
    std::vector<FormCell> cells;
    VisitRecord(entry, [&]<class Record>(Record& record) {
        constexpr const EntryForm* form = FindForm(Record::Kind.type);
        static_assert(
            form,
            "the editor cannot offer this kind of entry: add its row to Forms in events/editor/rules/EntryForms.cpp");
        if constexpr (form && form->HasPanel()) {
            // The loop below moves one field on with each member, so a member without a field
            // would take it past the end of the row. Only the count is checked here, not the
            // order.
            static_assert(form->fields.size() == CountCells<Record>(),
                          "its row in Forms must have a field for each cell");
            const FormField* field = form->fields.begin();
            ForEachDataMember<Record>([&](const char* name, auto member) {
                cells.push_back({name, field++, &(record.*member)});
            });
        }
    });
    return cells;
}

ConditionData NewEntry(ConditionType type) {
    // The rows of these two kinds have no fields in which the player could set the cell, so it
    // starts as True.
    if (type == ConditionType::GameFinish) return GameFinishData{{DataBoolType::True}};
    if (type == ConditionType::GameOver) return GameOverData{{DataBoolType::True}};
    return ConditionData(type);
}

// Takes a copy, because CellsOf wants an entry that can be changed and its cells point into it.
// The checks run from the broadest to the narrowest, and the first that fails gives the message.
Outcome CheckEntry(ConditionData entry) {
    const std::vector<FormCell> cells = CellsOf(entry);
    if (cells.empty()) return {};
    const auto isMissing = [](const FormCell& cell) { return cell.field->isRequired && !cell.IsSet(); };
    // Where no field is required, as in the row for year and month, this is the whole demand: one
    // cell set is enough. The subject is tested by its value, so a name cell that is set but blank
    // is refused too.
    if (LacksSubject(entry, cells[0]) || std::ranges::none_of(cells, &FormCell::IsSet))
        return Outcome::Refused(FormOf(entry.Type)->complaint);
    // Names the first gap in the order of the form. A general told to move with no city chosen
    // gets 不能为空! and, on a second line, that 移动到 is missing.
    if (const auto missing = std::ranges::find_if(cells, isMissing); missing != cells.end())
        return Outcome::Refused(std::string(FormOf(entry.Type)->complaint) + "\n还缺「" + missing->field->caption +
                                "」。");
    // Get gives null for the other kinds, so only a war and a league are compared. This comes
    // after the search for gaps, so that two powers left unset are reported as missing and not as
    // the same.
    const auto* war = entry.Get<AllianceData>();
    const auto* oath = entry.Get<LeagueData>();
    if ((war && war->King.Value == war->EnemyKing.Value) || (oath && oath->King.Value == oath->Ally.Value))
        return Outcome::Refused("势力相同!");
    return {};
}

std::string DoubtAbout(const ConditionData& entry) {
    const auto* time = entry.Get<HistoryTimeData>();
    // An empty text means no doubt; other kinds of entry never raise one.
    if (!time) return "";
    const auto [type, year] = time->YearNum;
    const int now = World::Current().CurrentYear;
    const std::string name = Utility::YearText(year);
    const bool isEqual = type == DataNumType::Equal;
    // In the year 200, "equal to 190" and "less than 190" can no longer come true, but "greater
    // than 190" already does. A year cell of type None passes both tests.
    if (year < now && (isEqual || type == DataNumType::Lesser)) return name + "已经过去，这个事件不会发生。";
    // In the year 200 the year 500 still passes and 501 is doubted. This also catches a forgotten
    // 前: if it is 230 BC, counted as -230, a plain 299 lies 529 years ahead.
    if (year > now + LongCampaignYears && (isEqual || type == DataNumType::Greater))
        return fmt::format("{}还在 {} 年之后，这个事件多半不会发生。\n公元前的年份前面要写「前」，例如「前299」。",
                           name, year - now);
    return "";
}

} // namespace HistoricalEventsDefine
