/*
 * Checks the rules for editing a game in progress: founding forces and generals, deleting them,
 * handing values from one general to another and keeping templates. Tests start from the small
 * realm that FoundRealm sets up, make edits, and compare outcomes, which pair a success flag with
 * a message, or the short sentences of Facts. The fixture examines the world's invariants after
 * each test, so an edit that gives the right answer but leaves the world inconsistent still fails.
 * The last test applies random edits to real eras and sends the result through saving and loading.
 */
#include "editors/record/rules/Founding.h"
#include "editors/record/rules/GeneralEdits.h"
#include "editors/record/rules/GeneralTemplates.h"
#include "editors/record/rules/GeneralValue.h"
#include "engine/Files.h"
#include "tests/rules/world/Realm.h"
#include "world/EraInPlay.h"
#include "world/Invariants.h"
#include "world/OwnFaces.h"
#include "world/events/HistoricalEventsManager.h"

using testing::AllOf;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::FieldsAre;
using testing::Gt;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;
using testing::Pair;
using testing::SizeIs;

namespace {

// Song is the realm's one empty city, so a force can be founded there, while the second plan adds
// a man to Wei's existing force.
const Founding::Plan InSong{.city = "Song", .flag = 3, .type = 2};
const Founding::Plan InLiang{.king = "Wei", .city = "Liang", .type = 2};

struct RecordEditor : testing::Test {
    void SetUp() override { FoundRealm(); }
    void TearDown() override { EXPECT_THAT(CheckInvariants(), IsEmpty()); }
};

// One of all that the editor offers, on whomever it falls.
class RandomEditor {
public:
    // The seed settles the sequence of choices, so the seed and edit number in a failure message
    // are enough to replay it.
    explicit RandomEditor(int seed) : m_random(seed) {}

    void Edit() {
        const DataManager& registry = Game().DataManager;
        const std::string name = Any(GeneralEdits::Search("")), king = Any(registry.GetKingList());
        // One character and up to three digits stay within the allowed length of 2 to 6. Numbers
        // can repeat, so names already taken get tried as well.
        const std::string newName = "新" + std::to_string(m_random.Range(0, 500));
        const Founding::Plan force{.city = Any(Founding::EmptyCities()), .flag = 5, .type = 1};
        // Braces evaluate their values from left to right, so the city is drawn before the roll
        // for hiding. Passing these as ordinary function arguments would leave the order open and
        // could change what a seed replays.
        const Founding::Plan service{king, Any(King(king).Citys), 0, 3, m_random.Range(0, 4) == 0};
        // Rolls above 8 all go to the default, which makes deleting a general more frequent than
        // any other single edit.
        switch (m_random.Range(0, 12)) {
        case 0: return Founding::ChangeSides(king);
        case 1: Count("forces", Founding::CreateKing(force, newName)); break;
        case 2: Count("generals", Founding::CreateGeneral(service, newName)); break;
        case 3: Count("templates", GeneralTemplates::Toggle(m_templates, registry.Generals.ValueOr(name))); break;
        case 4: return UseTemplate(Founding::CreateKingFromTemplate, force);
        case 5: return UseTemplate(Founding::CreateGeneralFromTemplate, service);
        case 6: return GeneralEdits::TakeAfterOneOf(General(name), GeneralEdits::FamousGenerals());
        case 7: return SetValue(General(name));
        case 8: Count("rulers deleted", GeneralEdits::Delete(king)); break;
        default: Count("deleted", GeneralEdits::Delete(name));
        }
    }

    // Successes by kind of edit. A refused edit still creates its entry, with 0, so a kind that
    // was tried but never worked can be told from one that was never tried.
    std::map<std::string, int> done;

private:
    std::string Any(const Names& names) { return names.empty() ? "" : m_random.Pick(names); }
    void Count(const char* what, const Outcome& outcome) { done[what] += outcome.done; }

    // Both template creators have the same signature, so ruler and general share this path and
    // differ only in the function and plan handed in.
    void UseTemplate(Outcome (*create)(const Founding::Plan&, const GeneralInfo&), const Founding::Plan& plan) {
        if (GeneralTemplates::Load(m_templates))
            Count("from templates", create(plan, *m_templates.ValueOr(Any(m_templates.Keys()))));
    }

    void SetValue(GeneralInfo& general) {
        using V = GeneralValue;
        const std::vector values = {&V::Level, &V::Loyal,      &V::Strength,   &V::Intellect, &V::Morale,
                                    &V::MP,    &V::HP,         &V::Weapon,     &V::Horse,     &V::Thing,
                                    &V::Force, &V::SoldierNum, &V::BattleArray};
        // The value is picked from what the general is offered at this moment, and nothing is set
        // when the offer is empty. The random run therefore makes only choices that the editor
        // itself would present.
        const GeneralValue& value = *m_random.Pick(values);
        if (const Names offered = value.offered(general); !offered.empty()) value.set(general, Any(offered));
    }

    Random m_random;
    RecordController::Templates m_templates;
};

} // namespace

TEST_F(RecordEditor, RefusesNamesThatASavedGameCannotHold) {
    const std::string length = "名字长度为2到6个字之间！", taken = "存档里面已经存在该武将的名字, 请重新创建！";
    const std::string separator = "名字里不能有逗号或竖线！";
    // Length is counted in characters, not bytes: one is too short and seven too many, while the
    // two and six at the end of the test pass. The bandits' name counts as taken, and a line break
    // is refused with the message about separators.
    const std::pair<std::string, std::string> cases[] = {
        {"", length},         {"孟", length},       {"一二三四五六七", length},
        {"Bai", taken},       {"老禁卫军", taken},  {KingInfo::Bandits(), taken},
        {"孟,胜", separator}, {"孟|胜", separator}, {"孟\n胜", separator}};
    // Taken before the refusals, so the comparison after the loop shows that none of them left a
    // trace anywhere in the game's fields.
    const Names before = AllFields();
    for (const auto& [name, why] : cases) {
        EXPECT_THAT(Founding::CreateKing(InSong, name), FieldsAre(false, why)) << name;
        EXPECT_THAT(Founding::CreateGeneral(InLiang, name), FieldsAre(false, why)) << name;
    }
    EXPECT_THAT(Differences(AllFields(), before), IsEmpty());
    EXPECT_TRUE(Founding::CreateGeneral(InLiang, "孟胜"));
    EXPECT_TRUE(Founding::CreateGeneral(InLiang, "一二三四五六"));
}

TEST_F(RecordEditor, FoundsAForceOnlyInAnEmptyTownOnTheMap) {
    EXPECT_FALSE(Founding::CreateKing({.city = "Liang", .flag = 3, .type = 2}, "Mo"));
    // Each pair rules Song out for one reason alone: a Rate of 2 while visible, or being hidden
    // with a Rate of 3. The last round leaves the Rate at 3, so showing the city again is enough
    // to make it available.
    for (const auto& [rate, isHidden] : {std::pair{2, false}, {3, true}}) {
        std::tie(City("Song").Rate, City("Song").IsHide) = std::pair(rate, isHidden);
        EXPECT_THAT(Founding::EmptyCities(), IsEmpty());
    }
    City("Song").IsHide = false;
    ASSERT_TRUE(Founding::CreateKing(InSong, "Mo"));
    EXPECT_THAT(Facts(), IsSupersetOf({"force Mo: Mo", "Song of Mo: Mo"}));
    EXPECT_EQ(Game().CurrentKing, "Mo");
    EXPECT_EQ(King("Mo").FlagNum, 3);
    EXPECT_EQ(General("Mo").Type, 2);
}

TEST_F(RecordEditor, TakesAfterAnybodyWhenNobodyIsOrdinaryAndFoundsNothingWithoutAModel) {
    // With everybody at 110 nobody passes for ordinary, and the new general has to be modelled on
    // one of them all the same, which his own 110 proves.
    for (const auto& [name, general] : Game().DataManager.Generals) general->Strength = 110;
    ASSERT_TRUE(Founding::CreateGeneral(InLiang, "Mo"));
    EXPECT_EQ(General("Mo").Strength, 110);
    GeneralEdits::TakeAfterOneOf(General("Mo"), Game().DataManager.GetCheakerGeneralRandomList());

    // Puts everyone on the list of those who may not serve as a model. Founding must then fail as
    // a whole, without leaving a ruler behind in Kings.
    for (const std::string& name : Game().DataManager.GetAllGeneralList())
        LuaDataManager::NoSelectGeneral.Put({.Name = name});
    EXPECT_FALSE(Founding::CreateKing(InSong, "Xu"));
    EXPECT_FALSE(Game().DataManager.Kings.Contains("Xu"));
}

TEST_F(RecordEditor, AHiddenGeneralWaitsInHisCity) {
    ASSERT_TRUE(Founding::CreateGeneral({.king = "Wei", .city = "Liang", .type = 1, .isHidden = true}, "Mo"));
    // The force's own list still names Wei alone, so a hidden man is tied to the city and not yet
    // enrolled.
    EXPECT_THAT(Facts(), IsSupersetOf({"Mo is 未 in Liang", "force Wei: Wei"}));
}

TEST_F(RecordEditor, ATemplateStaysAsItWasKeptAndBringsNoTiesAlong) {
    RecordController::Templates templates;
    ASSERT_THAT(GeneralTemplates::Toggle(templates, Game().DataManager.GetGeneralInfo("Pang")),
                FieldsAre(true, HasSubstr("保存成功")));
    // Changed after the template was kept. The 50 expected further down shows that the template is
    // a copy and not a view of the living general.
    General("Pang").Strength = 99;
    ASSERT_TRUE(GeneralTemplates::Toggle(templates, Game().DataManager.GetGeneralInfo("Bai")));
    const GeneralPtr kept = templates.ValueOr("Pang");
    const GeneralInfo& pattern = *kept;

    // Refused while Pang is still in the game, since his name is taken. Once he is deleted the
    // same template and plan succeed, and he appears as his own ruler in Song with no trace of his
    // former master.
    EXPECT_FALSE(Founding::CreateKingFromTemplate(InSong, pattern));
    ASSERT_TRUE(GeneralEdits::Delete("Pang"));
    ASSERT_TRUE(Founding::CreateKingFromTemplate(InSong, pattern));
    EXPECT_THAT(Facts(), Contains("Pang serves Pang in Song"));
    EXPECT_EQ(General("Pang").Strength, 50);

    // Toggling a general who already has a template removes it. The last two checks look at the
    // list in memory and at the one loaded afresh, which must agree.
    EXPECT_THAT(GeneralTemplates::Toggle(templates, Game().DataManager.GetGeneralInfo("Pang")),
                FieldsAre(true, HasSubstr("删除成功")));
    EXPECT_THAT(templates.Keys(), ElementsAre("Bai"));
    EXPECT_THAT(RecordController::LoadGeneralDataTemplate().Keys(), ElementsAre("Bai"));
}

TEST_F(RecordEditor, ADamagedTemplateFileIsNamedAndLeftAlone) {
    const std::string path = RecordController::TemplatePath();
    // Content that cannot be read as templates. Toggle has to give up before writing, or keeping
    // one new template would replace whatever the player's file still held.
    Files::Replace(path, "scribble");
    RecordController::Templates templates;
    EXPECT_THAT(GeneralTemplates::Load(templates), FieldsAre(false, HasSubstr(path)));
    EXPECT_FALSE(GeneralTemplates::Toggle(templates, Game().DataManager.GetGeneralInfo("Bai")));
    EXPECT_EQ(Files::Read(path), "scribble");
}

TEST_F(RecordEditor, DeletingLeavesNoGap) {
    // Each row deletes its people in order in a fresh realm. Without Meng, Yong has no holder and
    // the captive Pang goes free. Li takes over Wang's army, which disappears only when Li goes
    // too. Without Zhao his force carries on under Lian's name, and Pang, still held by Qin,
    // becomes Lian's man. Wei has no successor, so his force ends and Liang is left without a
    // holder.
    const std::pair<Names, Names> cases[] = {
        {{"Meng"}, {"nobody holds Yong", "Pang is 野 in Yong"}},
        {{"Wang"}, {"army of Qin: Li"}},
        {{"Wang", "Li"}, {"0 armies", "Yue is 野"}},
        {{"Yue", "Pang", "Fan"}, {"force Zhao: Zhao Lian"}},
        {{"Zhao"}, {"force Lian: Lian", "Handan of Lian: Lian", "Pang of Lian is held by Qin in Yong"}},
        {{"Wei"}, {"forces: Qin Zhao", "nobody holds Liang"}},
    };
    for (const auto& [deleted, facts] : cases) {
        FoundRealm();
        for (const std::string& name : deleted) {
            ASSERT_TRUE(GeneralEdits::Delete(name));
            EXPECT_FALSE(Game().DataManager.Generals.Contains(name));
        }
        EXPECT_THAT(Facts(), IsSupersetOf(facts));
        EXPECT_THAT(CheckInvariants(), IsEmpty()) << deleted.front();
    }
}

TEST_F(RecordEditor, DeletingForgetsWhatWasHis) {
    Game().SetEnchantNum("Bai", "stick", 3);
    Game().GeneralMustKillMagic.Set("Bai", 1);
    Game().ListRelation.Add("Bai", std::make_shared<RelationshipInfo>(RelationshipInfo{"Bai", "Qin"}));
    Game().FuBenCompleteGenerals = {"Bai"};
    GeneralEdits::SetFace(General("Bai"), "mine");
    ASSERT_TRUE(GeneralEdits::Delete("Bai"));
    // Searches all fields for the name instead of asking the lists filled above one by one, so a
    // leftover in any other field fails as well, even inside a longer text.
    EXPECT_THAT(AllFields(), Not(Contains(HasSubstr("Bai"))));
}

TEST_F(RecordEditor, ACaptiveRulersForceEndsWithHisLastManOrKeeperUnlessItIsThePlayers) {
    // Zhao is held by Meng, with Lian as his last man at liberty. Without Lian the force is gone;
    // without Meng it goes on as Lian's. Either way Zhao's own force ends, so both deletions are
    // refused while he is the player's ruler and allowed once Qin is.
    for (const auto& [last, forces] : {std::pair{"Lian", "forces: Qin Wei"}, {"Meng", "forces: Qin Lian Wei"}}) {
        FoundRealm();
        Capture("Zhao", "Meng");
        Game().CurrentKing = "Zhao";
        EXPECT_THAT(GeneralEdits::Delete("Zhao"), FieldsAre(false, "当前选择的君主不能删除!"));
        EXPECT_FALSE(GeneralEdits::Delete(last));
        Game().CurrentKing = "Qin";
        EXPECT_TRUE(GeneralEdits::Delete(last));
        EXPECT_THAT(Facts(), Contains(forces));
        EXPECT_THAT(CheckInvariants(), IsEmpty());
    }
}

TEST_F(RecordEditor, APrisonerWhoTakesAfterAnotherStaysAPrisoner) {
    General("Bai").Strength = 125;
    General("Lian").Strength = 110;
    General("Pang").UseSkill = {23, 40, 52};
    // The bar depends on who is there: beside Bai's 125, Lian's 110 is not enough, but when Bai
    // drops to 50 below, both men with 110 are listed.
    ASSERT_THAT(GeneralEdits::FamousGenerals(), ElementsAre("Bai"));
    // Strength and the skills in use are taken over, captivity is not. Turning back restores the
    // three skills.
    GeneralEdits::TakeAfterOneOf(General("Pang"), {"Lian"});
    EXPECT_EQ(General("Pang").Strength, 110);
    EXPECT_EQ(General("Pang").Prisoner(), "Qin");
    EXPECT_THAT(General("Pang").UseSkill, IsEmpty());

    General("Bai").Strength = 50;
    EXPECT_THAT(GeneralEdits::FamousGenerals(), ElementsAre("Lian", "Pang"));
    GeneralEdits::TurnBack(General("Pang"));
    EXPECT_THAT(General("Pang").UseSkill, ElementsAre(23, 40, 52));
}

TEST_F(RecordEditor, WhoTookAfterOthersCanTurnBackStepByStepWhileHeKeepsHisPlace) {
    GeneralInfo& bai = General("Bai");
    bai.Face = "own";
    bai.Strength = 99;
    EXPECT_FALSE(GeneralEdits::CanTurnBack(bai));
    // Two steps are recorded. The first turn back leads from Meng's values to Lian's, the second
    // to Bai's own face and 99. The description written in between survives, as it is not among
    // the things restored.
    for (const char* source : {"Lian", "Meng"}) GeneralEdits::TakeAfterOneOf(bai, {source});
    bai.Description = "written since";
    GeneralEdits::TurnBack(bai);
    EXPECT_EQ(bai.Strength, General("Lian").Strength);
    GeneralEdits::TurnBack(bai);
    EXPECT_THAT(std::tuple(bai.Face, bai.Strength, bai.Description), FieldsAre("own", 99, "written since"));
    EXPECT_THAT(OwnFaces::Instance().Generals, Not(Contains("Bai")));
    EXPECT_FALSE(GeneralEdits::CanTurnBack(bai));

    GeneralEdits::TakeAfterOneOf(bai, {"Lian"});
    // A change of place makes the recorded step unusable, because restoring it would also bring
    // back the old whereabouts.
    bai.GoFree();
    EXPECT_FALSE(GeneralEdits::CanTurnBack(bai)) << "or a city would have him on its list no more";
}

TEST_F(RecordEditor, AValueBringsAlongWhatDependsOnIt) {
    GeneralInfo& bai = General("Bai");
    GeneralValue::Level.set(bai, "50");
    EXPECT_EQ(bai.Experience, 166992);

    bai.KnightMax = 20;
    bai.SetKnightCur(20);
    // Setting the number fills both the maximum and the current soldiers, and clears the 20
    // knights.
    GeneralValue::SoldierNum.set(bai, "100");
    EXPECT_THAT(std::tuple(bai.SoldierMax, bai.SoldierCur(), bai.KnightMax, bai.KnightCur()),
                FieldsAre(100, 100, 0, 0));

    LuaDataManager::Item.Put({.Name = "axe", .TYPE = "JEWEL_WEAPON", .STR = "9"});
    LuaDataManager::Item.Put({.Name = "relic", .Attrib = "ONLYONE", .TYPE = "JEWEL_WEAPON"});
    // The relic is left out because it is marked ONLYONE. The axe adds its 9 to 50, and going back
    // to the stick must take that bonus off again, or strength would grow with each exchange.
    EXPECT_THAT(GeneralValue::Weapon.offered(bai), ElementsAre("stick", "axe"));
    GeneralValue::Weapon.set(bai, "axe");
    EXPECT_EQ(bai.Strength, 59);
    GeneralValue::Weapon.set(bai, "stick");
    EXPECT_EQ(bai.Strength, 50);

    // Every number from 10 to 100 makes 91 choices.
    EXPECT_THAT(GeneralValue::SoldierNum.offered(bai), AllOf(SizeIs(91), Contains("10"), Contains("100")));
    // The spear he already has is not offered. Setting the bow both adds it to his list and puts
    // it to use.
    EXPECT_THAT(GeneralValue::Force.offered(bai), ElementsAre("bow"));
    GeneralValue::Force.set(bai, "bow");
    EXPECT_EQ(bai.UseForce, "bow");
    EXPECT_THAT(bai.Force, ElementsAre("spear", "bow"));

    GeneralEdits::SetWiseSkills(bai, {23, 40}, {1, 5});
    EXPECT_EQ(bai.UseWiseSkill, 23);
    // The first skill given becomes the one in use, and an empty list leaves that choice as it
    // was.
    GeneralEdits::SetWiseSkills(bai, {}, {});
    EXPECT_EQ(bai.UseWiseSkill, 23);
}

TEST_F(RecordEditor, TheMapOpensOnThePlayersNewRuler) {
    FoundMap();
    const auto opensOn = [](Vec3 place) { return Game().CameraOffset == Utility::GetMapPosition(place); };
    Founding::ChangeSides("Wei");
    EXPECT_TRUE(opensOn(City("Liang").Pos));
    ASSERT_TRUE(Founding::CreateKing(InSong, "Mo"));
    EXPECT_TRUE(opensOn(City("Song").Pos));

    Capture("Zhao", "Meng");
    // The map opens on Handan, the city of Zhao's force, and not where Meng holds him captive.
    Founding::ChangeSides("Zhao");
    EXPECT_TRUE(opensOn(City("Handan").Pos));

    // Makes Wang the heir when Qin is deleted. He is out with an army, so the map has to open on
    // the army's position and not on a city.
    General("Wang").Blood = "Qin";
    ASSERT_TRUE(GeneralEdits::Delete("Qin"));
    Founding::ChangeSides("Wang");
    EXPECT_TRUE(opensOn(Game().DataManager.FindArmyOf("Wang")->Position));
}

TEST_F(RecordEditor, ADuelThatWaitsToBeToldEndsWithEitherMan) {
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    events.IsSoloMode = true;
    events.m_soloData.Name1.Value = "Bai";
    events.m_soloData.Name2.Value = "Lian";
    // Fan has no part in the duel, so his deletion must leave it waiting. Only the loss of a named
    // duellist ends it.
    ASSERT_TRUE(GeneralEdits::Delete("Fan"));
    EXPECT_TRUE(events.IsSoloMode);
    ASSERT_TRUE(GeneralEdits::Delete("Lian"));
    EXPECT_FALSE(events.IsSoloMode);
}

TEST_F(RecordEditor, EachEraBeginsWithRoomForANewForce) {
    for (int era : {1, 2}) {
        BeginRealEra(era);
        EXPECT_THAT(Founding::EmptyCities(), Not(IsEmpty())) << era;
    }
}

TEST_F(RecordEditor, SearchesByPinyin) {
    for (const char* name : {"赵公", "公孙", "白公"}) ASSERT_TRUE(Founding::CreateGeneral(InLiang, name));
    // In pinyin the order is bai, gong, zhao. Sorting by character code would put 公孙 first, so
    // this order cannot come about by plain string comparison.
    EXPECT_THAT(GeneralEdits::Search("公"), ElementsAre("白公", "公孙", "赵公"));
}

TEST_F(RecordEditor, HundredsOfRandomEditsLeaveAWorldThatSavesAndLoads) {
    for (int seed : {1, 2, 3, 4}) {
        // The four seeds cover each pairing of era and turmoil: 1 and 3 play era 2, 2 and 4 era 1,
        // and only 3 and 4 go through the 300 of turmoil first.
        BeginRealEra(1 + seed % 2);
        Turmoil(seed).Year(seed > 2 ? 300 : 0); // prisoners, armies, empty cities
        std::erase_if(Game().DataManager.Armys, [](const ArmyPtr& army) { return !army->IsInPlay(); });
        RandomEditor editor(seed);
        for (int edit = 1; edit <= 300; ++edit) {
            editor.Edit();
            ASSERT_THAT(CheckInvariants(), IsEmpty()) << "seed " << seed << ", edit " << edit;
            // Invariants are checked after each edit, but the save and load follow only at edits
            // 75, 150, 225 and 300.
            if (edit % 75) continue;
            const Names edited = AllFields();
            RecordController::Instance().SaveRecord(1);
            RunFrames(1);
            ASSERT_THAT(RecordController::Instance().LoadRecord(1), FieldsAre(true, ""));
            // Cleared before the comparison. The next edits continue in the loaded world, so a
            // loss in loading would also show up later on.
            Game().IsLoadRecord = false;
            ASSERT_THAT(Differences(AllFields(), edited), IsEmpty()) << "seed " << seed << ", edit " << edit;
        }
        // The six kinds are forces, generals, templates, creations from templates, deleted rulers
        // and other deletions. Each has to have worked at least once, or the run would prove
        // nothing about it.
        EXPECT_THAT(editor.done, AllOf(SizeIs(6), Each(Pair(testing::_, Gt(0)))));
    }
}
