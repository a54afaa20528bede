/*
 * Tests what happens to things in a king's stock: they are worn, burnt in the stove, used for
 * enchanting, consumed or bought. Most tests call Stock first, which founds a realm with a small
 * table of items whose figures are chosen to tie or to differ narrowly. They then act through the
 * rules and count pieces, gold and the general's figures. Anything prepared in the realm has to
 * come after Stock, or it is lost with the old one. Outcomes left to chance are repeated and held
 * against a tolerance.
 */
#include "court/rules/Enchanting.h"
#include "court/rules/Equipment.h"
#include "court/rules/ItemTexts.h"
#include "court/rules/Shops.h"
#include "court/rules/Stove.h"
#include "tests/rules/world/Realm.h"
#include "world/ItemValue.h"
#include "world/UserInfoControl.h"

#include <regex>
#include <set>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Key;
using namespace ItemKind;

namespace {

// The realm, where everyone wears a stick and a nag that give nothing, and this in Qin's stock.
void Stock(const Names& items) {
    FoundRealm();
    for (const DataItem& item : std::initializer_list<DataItem>{
             {.Name = "sword", .TYPE = Weapon, .STR = "10"},
             {.Name = "wand", .TYPE = Weapon, .INT = "20"}, // as good as the sword
             {.Name = "axe", .TYPE = Weapon, .Level = "2", .STR = "11"},
             {.Name = "relic", .Attrib = "ONLYONE", .TYPE = Weapon, .Level = "3", .STR = "30"},
             {.Name = "mare", .TYPE = Horse, .MaxHP = "10", .Speed = "1"},
             {.Name = "mule", .TYPE = Horse, .MaxMP = "19"},
             {.Name = "jade", .TYPE = Thing, .INT = "1"},
             {.Name = "curse", .TYPE = Thing, .STR = "-1", .INT = "2"},
             {.Name = "pill", .TYPE = Misc, .STR = "5", .HP = "30"},
             {.Name = "book", .TYPE = Misc, .Skill = "11"},
         })
        LuaDataManager::Item.Put(item);
    for (const std::string& item : items) King("Qin").ObjectsAdd(item);
}

void Wear(const std::string& general, const std::string& item) {
    // TryUseItem takes the piece from the king's stock, so it must be there first. A failed
    // assertion leaves only this helper, and the calling test goes on.
    King("Qin").ObjectsAdd(item);
    ASSERT_TRUE(General(general).TryUseItem(item));
}

int Held(const std::string& item) {
    return King("Qin").GetObjectsNum(item);
}

// Counts pieces, not kinds, so that a test can show that nothing was lost or doubled.
int Pieces() {
    int pieces = 0;
    for (const auto& [item, count] : King("Qin").ObjectsDic) pieces += count;
    return pieces;
}

// The stove only refers to pieces that stay in Qin's stock until they burn, so it is of use only
// in the realm where it was filled.
Stove FullStove() {
    King("Qin").ObjectsAdd("pill", Stove::Size);
    Stove stove;
    // A refused piece ends the loop as well, which would otherwise never finish.
    while (stove.Items().size() < Stove::Size && stove.Put("pill")) {
    }
    return stove;
}

// Bai wears a sword of that level, and Qin has one piece of such an ore.
Enchanting PrepareEnchanting(std::optional<int> level, XMLDataEnchantMaterials ore) {
    Stock({});
    ore.Name = "ore";
    LuaDataManager::EnchantMaterials.Put(ore);
    Game().SetEnchantMaterialNum("ore", 1);
    // No level leaves the sword without an entry, which is not the same as level 0. The entry
    // precedes the wearing, so that Bai's strength holds the sword's 10 plus the level from the
    // start.
    if (level) Game().SetEnchantNum("Bai", "sword", *level);
    Wear("Bai", "sword");
    return {"Bai", "sword", "ore"};
}

} // namespace

TEST(Equipment, BestIsTakenOnlyWhereItIsBetter) {
    // The figures decide narrowly: the axe's 11 beats the sword's 10, but enchantment 2 makes the
    // sword 12. The relic needs level 3, which Bai has not reached. Practice can turn a choice in
    // the same way, both for a thing in stock and for the one he wears.
    const struct {
        const char* what;
        Names stock, used;
        void (*prepare)() = [] {};
    } cases[] = {
        {"one for each slot", {"jade", "mule", "mare", "sword"}, {"sword", "mare", "jade"}},
        {"the first of equals", {"wand", "sword"}, {"wand"}},
        {"the first of equals, turned round", {"sword", "wand"}, {"sword"}},
        {"his own is as good", {"wand"}, {}, [] { Wear("Bai", "sword"); }},
        {"up to his level", {"sword", "relic", "axe"}, {"axe"}},
        {"nothing worthless, used up or unknown", {"curse", "pill", "book", "lost"}, {}},
        {"his enchantment counts", {"axe", "sword"}, {"sword"}, [] { Game().SetEnchantNum("Bai", "sword", 2); }},
        {"another's does not", {"axe", "sword"}, {"axe"}, [] { Game().SetEnchantNum("Li", "sword", 2); }},
        {"his practice counts", {"mare", "mule"}, {"mule"}, [] { General("Bai").UseTime.Set("mule", 10); }},
        {"also with what he wears", {"axe"}, {}, [] { General("Bai").UseTime.Set("sword", 10), Wear("Bai", "sword"); }},
        {"the MOD lacks what he wears", {"sword"}, {"sword"}, [] { General("Bai").Weapon = "lost"; }},
    };
    for (const auto& [what, stock, used, prepare] : cases) {
        SCOPED_TRACE(what);
        Stock(stock);
        // After Stock, because that founds the realm which this changes.
        prepare();
        // The result follows the slots, weapon, horse and thing, whatever the order of the stock.
        EXPECT_EQ(Equipment::EquipBest(General("Bai")), used);
        for (const std::string& item : used) EXPECT_EQ(Held(item), 0);
    }
}

TEST(Equipment, StrongestChooseFirstAndHandDownWhatTheyWore) {
    Stock({"axe"});
    General("Li").Strength = 90;
    General("Meng").Strength = 80;
    Wear("Li", "sword");
    // The axe leaves the stock, Li's sword enters it and goes on to Meng, and Meng's old weapon
    // enters: the count stays the same.
    const int pieces = Pieces();
    const auto equipped = Equipment::EquipAll();
    EXPECT_THAT(equipped.Keys(), ElementsAre("Li", "Meng"));
    EXPECT_EQ(std::pair(equipped.ValueOr("Li"), equipped.ValueOr("Meng")), std::pair(Names{"axe"}, Names{"sword"}));
    EXPECT_EQ(Pieces(), pieces);
    // A second round finds nothing better, so pieces do not wander back and forth.
    EXPECT_TRUE(Equipment::EquipAll().empty());
}

TEST(Equipment, PreviewShowsWhatWouldChange) {
    using Equipment::Preview;
    const struct {
        const char* item;
        int hp;
        std::string Preview::*figure;
        std::string text;
    } cases[] = {
        {"", 80, &Preview::hp, "80/115"},
        {"axe", 80, &Preview::level, "<color=#00cd00>2</color>"},
        {"relic", 80, &Preview::level, "<color=#ff0000>2</color>"},
        {"axe", 80, &Preview::strength, "60<color=#00cd00>+1</color>"},
        {"wand", 80, &Preview::strength, "60<color=#ff0000>-10</color>"},
        {"pill", 80, &Preview::strength, "60<color=#00cd00>+5</color>"},
        {"mule", 80, &Preview::hp, "80/115<color=#ff0000>-15</color>"}, // with his practice on the mare
        {"mule", 110, &Preview::hp, "110<color=#ff0000>-10</color>/115<color=#ff0000>-15</color>"},
        {"pill", 80, &Preview::hp, "80<color=#00cd00>+30</color>/115"},
        {"pill", 115, &Preview::hp, "115<color=#00cd00>+0</color>/115"},
    };
    Stock({});
    GeneralInfo& bai = General("Bai");
    // With the sword's 10 his strength is 60, so the axe shows +1 and the wand -10. The mare gives
    // 10 and the practice of 50 another 5, hence 115. The mule would take these 15 away: current
    // 80 still fits under 100, but 110 has to fall by 10.
    bai.Strength = 50, bai.BaseHP = 100;
    bai.UseTime.Set("mare", 50);
    Wear("Bai", "sword"), Wear("Bai", "mare");
    for (const auto& [item, hp, figure, text] : cases) {
        bai.SetCurHP(hp);
        EXPECT_EQ(Preview::Of(bai, LuaDataManager::Item.Get(item).get()).*figure, text) << item;
    }
}

TEST(Stove, TakesThreeSparePiecesAndKeepsNoneUnburnt) {
    Stock({"pill", "pill", "pill", "mare", "sword", "lost"});
    Stove stove;
    // The unknown "lost" is not offered, and three pills appear as one entry.
    EXPECT_THAT(stove.Offered(), ElementsAre("sword", "mare", "pill"));
    EXPECT_TRUE(stove.Put("sword"));
    // Only one sword is in stock, and it is already in the stove.
    EXPECT_FALSE(stove.Put("sword"));
    EXPECT_THAT(stove.Offered(), ElementsAre("mare", "pill"));
    EXPECT_TRUE(stove.Put("pill"));
    EXPECT_FALSE(stove.CheckFull());
    EXPECT_TRUE(stove.Put("pill"));
    EXPECT_TRUE(stove.CheckFull());
    // A third pill is still spare, so this refusal comes from the stove being full.
    EXPECT_FALSE(stove.Put("pill"));
    // Putting a piece in takes nothing from the stock.
    EXPECT_EQ(Pieces(), 6);

    // CheckFull compares its pieces with the stock again, so one that has gone in the meantime
    // counts no longer.
    King("Qin").ObjectsRemove("sword");
    EXPECT_FALSE(stove.CheckFull()) << "it would forge with a piece that is gone";
}

TEST(Stove, ForgesByItsOddsAndReportsWhatCameOfIt) {
    constexpr int Tries = 2000;
    Stock({});
    UserInfoControl& wallet = UserInfoControl::Instance();
    int failures = 0, purses = 0;
    std::set<int> sums;
    std::set<std::string> forged;
    // The report adds its regret when the gain is worth less than the three pills burnt.
    const int spent = 3 * DataManager::GetItemPrice("pill");
    const auto success = [&](const std::string& gain, int worth) {
        return "炼造成功, 获得" + gain + (worth < spent ? "\n可惜得不偿失。" : "");
    };
    for (int i = 0; i < Tries; ++i) {
        // Stock and purse are emptied for each try, so whatever is there afterwards came from this
        // one.
        King("Qin").ObjectsDic.Clear();
        wallet.SetMoney(0);
        const std::string report = FullStove().Forge();
        const int gold = wallet.Money();
        // A try yields one piece, or gold, or nothing, and the three pills are gone in each case.
        ASSERT_LE(Pieces() + (gold > 0), 1);
        if (Pieces()) {
            const std::string item = *forged.insert(King("Qin").GetObjects()[0]).first;
            ASSERT_EQ(report, success("物品 " + item, DataManager::GetItemPrice(item)));
        } else if (gold) {
            ++purses, sums.insert(gold);
            ASSERT_EQ(report, success(" " + std::to_string(gold) + "金币!", gold));
        } else {
            ++failures;
            ASSERT_EQ(report, "炼造失败...");
        }
    }
    // 600 failures are expected, and the margin of 60 is about three standard deviations. The same
    // margin serves for the gold; the remaining 49% yield a piece.
    EXPECT_NEAR(failures, 0.30 * Tries, 0.03 * Tries);
    EXPECT_NEAR(purses, 0.21 * Tries, 0.03 * Tries);
    EXPECT_THAT(sums, ElementsAre(2, 3, 4, 5, 6, 7, 8, 9));
    // This is the whole table without the relic, which is ONLYONE, and the book, which teaches a
    // skill. There are enough tries for each of the ten to turn up.
    EXPECT_THAT(forged, ElementsAre("axe", "curse", "jade", "mare", "mule", "nag", "pill", "stick", "sword", "wand"));
}

TEST(Stove, ForgingAllIsOneTryForEveryThreeAndSparesTheExcluded) {
    // Books are never forged, so what is left of them was not burnt.
    const auto forge = [](int books, auto how) {
        Stock({"relic", "relic"});
        King("Qin").ObjectsAdd("book", books);
        Game().ListHeChengException = {"relic", "lost"};
        // Both ways start from the same seed. The number drawn at the end agrees only if they also
        // used up equally many random numbers, so a surplus or missing try shows even when the
        // gains are alike.
        Random::SeedAll(5);
        Stove stove;
        how(stove);
        return std::tuple(Pieces() - Held("book"), UserInfoControl::Instance().Money(), Random::Rules().Range(0, 9999));
    };
    for (int books : {2, 3, 7, 62}) {
        const auto oneByOne = forge(books, [](Stove& stove) {
            while (stove.Put("book"))
                if (stove.CheckFull()) stove.Forge();
        });
        // ForgeAll also clears away books that do not make up three: of 7 books, six give two
        // tries and the last goes without one. Going one by one leaves it in stock, which is why
        // the books are subtracted before comparing.
        EXPECT_EQ(forge(books, [](Stove& stove) { stove.Put("book"), stove.ForgeAll(); }), oneByOne) << books;
        EXPECT_EQ(Held("book"), 0);
        // The relic cannot be forged, so these are the two that the exception list spared.
        EXPECT_EQ(Held("relic"), 2);
    }
}

TEST(Stove, PaysGoldInAModWithNothingToForge) {
    Stock({});
    // Nothing may be forged now, which leaves gold as the only gain. The 60 pills make twenty
    // tries, and with three in ten failing it is next to impossible that none pays.
    for (const auto& [name, item] : LuaDataManager::Item) item->Attrib = "ONLYONE";
    King("Qin").ObjectsAdd("pill", 60);
    Stove().ForgeAll();
    EXPECT_EQ(Pieces(), 0);
    EXPECT_GT(UserInfoControl::Instance().Money(), 0);
}

// At level 3, 100 is halved to 12 in whole numbers, and a bonus of 50% makes it 18. At level 4 the
// halved 6 is under the least value of 10, which then stands without the bonus. A sword with no
// entry has a plain 100, while an entry of 0 already earns the bonus and gives 120.
TEST(Enchanting, ChanceHalvesWithEachLevel) {
    const struct {
        std::optional<int> level;
        int least, bonus, percent;
    } cases[] = {{{}, 0, 20, 100}, {0, 0, 20, 120}, {1, 10, 20, 60}, {3, 12, 50, 18},
                 {4, 10, 90, 10},  {6, 0, 100, 2},  {7, 0, 100, 0},  {40, 5, 0, 5}};
    for (const auto& [level, least, bonus, percent] : cases)
        EXPECT_EQ(PrepareEnchanting(level, {.Min = least, .Chance = bonus}).Probability(), percent)
            << level.value_or(-1);
}

TEST(Enchanting, NamesTheFirstThingMissing) {
    // This must precede FullStove, as it founds the realm that the stove's pills lie in.
    const Enchanting ready = PrepareEnchanting({}, {});
    const Stove stove = FullStove();
    EXPECT_TRUE(ready.Check(stove));
    // Everything is missing here and the stove is named first; then come the general, the item and
    // the material. An axe that he does not wear counts as no item.
    EXPECT_EQ(Enchanting().Check(Stove()).text, "请选择3个物品！");
    const std::pair<Enchanting, const char*> cases[] = {{{"Nobody", "", ""}, "请选择一个武将！"},
                                                        {{"Bai", "", ""}, "请选择加持的物品！"},
                                                        {{"Bai", "axe", "ore"}, "请选择加持的物品！"},
                                                        {{"Bai", "sword", "sand"}, "请选择加持的材料！"}};
    for (const auto& [choice, text] : cases) EXPECT_EQ(choice.Check(stove).text, text);

    // Level 20 is the end: at 19 the sword can still be chosen, at 20 only the horse is left.
    Game().SetEnchantNum("Bai", "sword", 19);
    EXPECT_THAT(ready.Items(), ElementsAre("sword", "nag"));
    Game().SetEnchantNum("Bai", "sword", 20);
    EXPECT_THAT(ready.Items(), ElementsAre("nag"));
}

TEST(Enchanting, RaisesTheItemOrDestroysIt) {
    std::map<std::string, int> outcomes;
    for (int i = 0; i < 400; ++i) {
        Enchanting enchanting = PrepareEnchanting(2, {.Add = 3});
        Stove stove = FullStove();
        const GeneralInfo& bai = General("Bai");
        // The 12 is the sword's 10 plus its level 2, which leaves his strength without a weapon.
        // The pieces are counted once the pills are in stock.
        const int bare = bai.Strength - 12, pieces = Pieces();
        ++outcomes[enchanting.Attempt(stove)];

        const int level = Game().GetEnchantNum("Bai", "sword");
        // A level above 2 means success. After a failure the sword is gone, he is back to the
        // stick, and the choice of item is cleared.
        ASSERT_EQ(bai.Weapon, level > 2 ? "sword" : "stick");
        ASSERT_EQ(bai.Strength, level > 2 ? bare + 10 + level : bare);
        ASSERT_EQ(enchanting.item, level > 2 ? "sword" : "");
        // Only the pills leave the stock, since the sword was worn and not stored.
        ASSERT_EQ(Pieces(), pieces - 3);
        // The single ore is used up by success and failure alike, and its entry goes with it.
        ASSERT_THAT(Game().DicEnchantMaterials, IsEmpty());
    }
    const std::string failure = "加持失败, 装备被销毁！！！";
    EXPECT_THAT(outcomes,
                ElementsAre(Key(failure), Key("加持成功, 装备加持数 +1, 2 --> 3"),
                            Key("加持成功, 装备加持数 +2, 2 --> 4"), Key("加持成功, 装备加持数 +3, 2 --> 5")));
    // 296 failures are expected; one standard deviation is about 9, so 25 is just under three.
    EXPECT_NEAR(outcomes[failure], 0.74 * 400, 25);
}

// Each figure and each lesson that the player reads is what using the thing gives, and nothing is kept from him.
TEST(Things, DoWhatTheirTextsSay) {
    BeginRealEra(1);
    GeneralInfo& general = General("白起");
    // The keys are the very words of the item texts, so that a gain can be added under the name it
    // is read by.
    const auto figures = [&] {
        return std::map<std::string, int>{
            {"武力", general.Strength},   {"智力", general.Intellect}, {"最大体力", general.BaseHP},
            {"最大技力", general.BaseMP}, {"体力", general.CurHP()},   {"技力", general.CurMP()},
            {"忠诚", general.Loyal()},    {"士气", general.Morale()},  {"疲劳", general.Tired()}};
    };
    const auto lessons = [&] {
        return general.Force.size() + general.BattleArray.size() + general.Skill.size() + general.WiseSkill.size();
    };
    for (const auto& [name, item] : LuaDataManager::Item) {
        SCOPED_TRACE(name);
        // What the previous item gave or taught is removed, so that each one is judged alone.
        general.Weapon = general.Horse = general.Thing = "";
        general.Force = general.BattleArray = {};
        general.Skill = general.WiseSkill = {};
        // The level is high enough for the items, and the figures lie well inside their ranges. A
        // gain or loss cut off at a limit would differ from its text.
        general.Level = 150, general.BaseHP = general.BaseMP = 2000;
        general.SetCurHP(100), general.SetCurMP(100), general.SetLoyal(50), general.SetMorale(50), general.SetTired(60);
        King(general.King()).ObjectsAdd(name);
        const auto before = figures();
        ASSERT_TRUE(general.TryUseItem(name));

        // The level an item demands follows its gains and is no gain itself. If no level is
        // mentioned, find gives npos and the whole text is kept.
        const std::string text = EffectsOf(*item), gains = text.substr(0, text.find(" 使用等级"));
        std::map<std::string, int> told = before;
        // A word up to the sign, then a signed number. Speed is skipped because figures has no
        // such entry; another unknown word would add a key to told and fail the comparison.
        const std::regex gain("([^-+,0-9]+)([-+][0-9]+)");
        for (std::sregex_iterator one(gains.begin(), gains.end(), gain); one != std::sregex_iterator(); ++one)
            if ((*one)[1] != "速度") told[(*one)[1]] += std::stoi((*one)[2]);
        EXPECT_EQ(figures(), told) << text;
        // A text that speaks of learning must bring exactly one lesson, and any other text none.
        EXPECT_EQ(lessons(), text.find("习得") == text.npos ? 0u : 1u) << text;
    }
}

// The mare costs 40 in one shop, and 50 of them cost 1000 in the other. The huge counts are chosen
// so that price times pieces is a multiple of 2^32, so a 32-bit product would come out as free. A
// count of -1 must neither sell nor pay out. Only the second shop adds to Cost.
TEST(Shops, SellOnlyWhatTheGoldCovers) {
    const struct {
        bool (*buy)(const std::string&, int);
        int gold, pieces, bought, goldLeft, spent;
    } cases[] = {
        {ItemShop::Buy, 120, 3, 3, 0, 0},       {ItemShop::Buy, 119, 3, 0, 119, 0},
        {ItemShop::Buy, 120, -1, 0, 120, 0},    {ItemShop::Buy, 120, 1 << 29, 0, 120, 0}, // 0 gold in 32 bits
        {CoinShop::Buy, 1000, 50, 50, 0, 1000}, {CoinShop::Buy, 999, 50, 0, 999, 0},
        {CoinShop::Buy, 120, -1, 0, 120, 0},    {CoinShop::Buy, 120, 1 << 30, 0, 120, 0},
    };
    UserInfoControl& wallet = UserInfoControl::Instance();
    for (const auto& [buy, gold, pieces, bought, goldLeft, spent] : cases) {
        Stock({});
        LuaDataManager::ItemPriceNew.Set("mare", 40);
        wallet.SetMoney(gold);
        wallet.Cost = 0;
        EXPECT_EQ(buy("mare", pieces), bought > 0);
        EXPECT_EQ(std::tuple(Held("mare"), wallet.Money(), wallet.Cost), std::tuple(bought, goldLeft, spent));
    }
    // This reads the realm left by the last round, where the mare has its price of 40. The wand's
    // 20 is just enough, the mule's 19 is not.
    EXPECT_THAT(CoinShop::Goods(), ElementsAre("wand", "relic", "mare")); // the mule is worth 19
}
