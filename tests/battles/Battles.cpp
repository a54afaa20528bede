// Fights battles by themselves, without a window, and prints what came of them.
#include "app/Ports.h"
#include "battle/Advice.h"
#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "campaign/rules/BattleResults.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/War.h"
#include "campaign/rules/WarPreparation.h"
#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "core/pack/Pack.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/Strings.h"
#include "engine/Workers.h"
#include "tests/play/Battlefield.h"
#include "world/GamePublic.h"

#include <fmt/core.h>
#include <map>

namespace {

constexpr const char* Usage = R"(dunmere_battles COUNT [KIND]

  (no kind)     random pairs of the first era, with random formations and difficulties, every other one in a siege
  plain         the same without magics, special attacks and strategists
  duels         the same without soldiers
  magic [ID...] COUNT for each line: a general with 80 MP, 60 of 100 men and this magic alone against a
                silent twin who is 0, 5 and 10 points stronger; without an ID, every magic
  wars          whole wars of up to six generals a side, half of them with worn men, left to the generals: what came
                of them, by what the player was told of skipping them, and of fighting
  odds          COUNT for each line and difficulty: how often a general beats one who is like him but for what the
                line names, and how often if the war is skipped
  prices        COUNT for each line: what its winner loses, fought and skipped
  troops [LEVEL] [KIND...]      COUNT for each pair of troop kinds: how often the row's beats the column's, under twins;
                                with a KIND, only its rows; LEVEL is 易, 中 (if none is given) or 难
  formations [LEVEL] [NAME...]  the same for formations
  orders [LEVEL] [KIND...]      twice COUNT for each line: how often the player beats his twin with these troops when
                                the battle fights itself, and with each simple order of his own instead
  charges [LEVEL]               COUNT for each line: how often the player wins with each order, by whom he leads and meets;
                                he casts what he can
  hands         as many random pairs, each skipped, left to the generals, and led in several ways up to following all
                that the hints in battle say: how many are won, and what a victory costs
  advice        COUNT for each advice that a player reads in battle: what comes of following and of ignoring it

Fails when a battle does not end, logs an error, or leaves a record changed that it must not, and when wars end
otherwise than the player was told.
)";

Random g_lots(1); // apart from the battles' own draws
// Raised by Fault and read at the end of main, where anything above 0 makes the exit code 1.
int g_faults = 0;

// Reports and goes on, so one run can show several faults. The names and the seed are those that
// WarControl holds at that moment; a fault found after a battle is therefore printed under the
// latest pair.
void Fault(const std::string& what) {
    const WarControl& war = WarControl::Instance();
    fmt::print("FAULT {} against {}, seed {}: {}\n", war.m_generalNameLeft, war.m_generalNameRight, war.Seed, what);
    ++g_faults;
}

void OpenCampaign() {
    Workers::SetWaitEachFrame(true);
    Pack::OpenBuiltIn();
    LuaScriptsLoader::Load();
    LogAndTell(LuaDataManager::LoadConfigs());
    GamePublic::Instance().InitFromTables();
    // Without the era there are no generals to fight with, so a failure throws here instead of
    // being counted as a fault.
    if (const Outcome begun = GamePublic::Instance().LoadTimesInfo(1); !begun) throw std::runtime_error(begun.text);
    GamePublic::Instance().IsAutoFight = true;
    SoundController::Instance().isEffectMute = SoundController::Instance().isMusicMute = true;

    ConnectPorts();
    BattlePorts& ports = BattlePorts::Instance();
    // Emptied after ConnectPorts, so that the battle finds nothing to call where it would show,
    // say or prefetch something. Before that call the order would be wrong, as connecting is what
    // fills the ports.
    ports.prefetchMagics = ports.prefetchDisplay = ports.showDisplay = ports.destroyDisplay = nullptr;
    ports.showCutIn = nullptr;
    ports.battleOver = nullptr;
    ports.say = nullptr;
}

// Compares two states of one general field by field and reports each difference whose field is not
// named in mayChange. With an empty list, as Run passes it, no comparable field may differ.
void CheckUnchanged(const GeneralInfo& before, const GeneralInfo& after, const Names& mayChange) {
    ForEachDataMember<GeneralInfo>([&](const char* field, auto member) {
        // Decided while compiling: a field whose type has no == is passed over, so a change in it
        // goes unnoticed here.
        if constexpr (requires { ReadMember(before, member) == ReadMember(after, member); })
            if (!(ReadMember(before, member) == ReadMember(after, member)) && !Holds(mayChange, field))
                Fault(fmt::format("{} of {} has changed", field, after.Name));
    });
}

// Puts the records of the two back as they were.
class Borrowed {
public:
    // Copies the whole records, so it has to be made before a test alters the generals. What a
    // test wants to know of them afterwards must be read while this object still lives.
    explicit Borrowed(const Names& generals) {
        for (const std::string& name : generals) m_before.push_back(General(name));
    }
    explicit Borrowed(const BattleSetUp& pair) : Borrowed(Names{pair.left, pair.right}) {}
    ~Borrowed() {
        constexpr float CountingSeconds = 1.1f; // a magic's price may still be running down
        // Lets the battle's clock run for 1.1 seconds before the records go back. Otherwise a
        // price that is still being paid would be taken from the restored values.
        StepBattle(int(CountingSeconds / Frame::StepSeconds));
        for (const GeneralInfo& general : m_before) {
            General(general.Name).SetPrisoner("");
            General(general.Name) = general;
        }
    }

private:
    std::vector<GeneralInfo> m_before;
};

// Answers its seconds. watch: called after each step.
float Fight(const BattleSetUp& setUp, const std::function<void()>& watch = {}) {
    constexpr float LimitSeconds = 600;
    // Copies, not references: they are compared below with what the battle has made of the
    // records.
    const GeneralInfo before[] = {General(setUp.left), General(setUp.right)};
    const WarControl& war = WarControl::Instance();
    BeginBattle(setUp);
    SkipOpening();
    const double start = Time::Now(Clock::Game);
    for (int steps = 0; watch && war.IsFighting() && steps * Frame::StepSeconds < LimitSeconds; ++steps) {
        StepBattle();
        watch();
    }
    const float watched = Time::Now(Clock::Game) - start;
    // The limit starts anew here, so a watched battle that never ends gets up to 600 seconds in
    // the loop and as many again before it counts as a fault.
    const std::optional<float> seconds = FightToTheEnd(LimitSeconds);
    if (!seconds) Fault("it does not end, in " + war.state());
    WarControl::Instance().UnInitialize();
    // A battle may wear a general out but must leave the rest of his record alone, such as his
    // Strength, his troop kind or his formation.
    for (const GeneralInfo& general : before)
        CheckUnchanged(general, General(general.Name),
                       {"CurHP", "CurMP", "SoldierCur", "KnightCur", "Morale", "Spirit", "Loyal", "Tired", "IsActive"});
    // A battle without an end counts with the full limit, so it shows up among the longest instead
    // of vanishing from the lengths.
    return watched + seconds.value_or(LimitSeconds);
}

// Names of serving generals whose king is no god. Several tests take the first two as their fixed
// pair, so at least two must be left.
Names Fighters(int leastStrength = 60) {
    Names names;
    for (const auto& [name, general] : DataManager::Instance().Generals)
        if (general->IsServing() && general->Strength >= leastStrength &&
            !GamePublic::Instance().IsGod(general->King()))
            names.push_back(name);
    return names;
}

// Wars by what the player was told of them.
class Foretellings {
public:
    explicit Foretellings(const char* way) : m_way(way) {}

    void Note(const Forecast& told, bool hasWon, int fallen) {
        // Rounds the percentage to the nearest tenth: 64 gives 6, 65 gives 7. Forecasts that share
        // a tenth are judged together.
        Tally& tally = m_byTenths[(told.chance + 5) / 10];
        // A defeat never counts as asDear, however few men fell, so that number is a part of won.
        ++tally.count, tally.won += hasWon, tally.asDear += hasWon && fallen <= told.fallen;
    }
    void Print() const {
        // A tally exists only once Note has counted a war in it, so count is at least 1. There may
        // be no victory among them, hence the max for the second share.
        for (const auto& [tenths, tally] : m_byTenths)
            fmt::print("{} {}: {:3} % of {} won, {:3} % of these for the men foretold or fewer\n", m_way,
                       WordOnChance(10 * tenths), 100 * tally.won / tally.count, tally.count,
                       100 * tally.asDear / std::max(tally.won, 1));
    }
    // Whether each word is kept, as far as so few wars can tell.
    void Check() const {
        constexpr double MayErr = 0.08, Deviations = 3;
        // Allows 8 % of the count and three standard deviations of a binomial draw. For a share of
        // 0.5 and 100 wars that is 8 + 3 * 5 = 23, so 27 to 73 victories pass.
        const auto isKept = [&](int kept, int count, double share) {
            return std::abs(kept - share * count) <=
                   MayErr * count + Deviations * std::sqrt(share * (1 - share) * count);
        };
        for (const auto& [tenths, tally] : m_byTenths) {
            // Held off 0 and 1, where the deviation would vanish and leave only the 8 %. For ten
            // tenths and 20 wars, 19.4 victories are expected and about 3.9 may be missing, so 16
            // pass and 15 do not.
            if (!isKept(tally.won, tally.count, std::clamp(tenths / 10.0, 0.03, 0.97)))
                Fault(fmt::format("{} came to {} victories in {}", WordOnChance(10 * tenths), tally.won, tally.count));
            // The foretold losses are taken as a median: about half of the victories should cost
            // as much or less. Without any victory both sides of the comparison are 0 and it
            // passes.
            if (!isKept(tally.asDear, tally.won, 0.5))
                Fault(fmt::format("{}: {} of {} victories cost what was foretold", WordOnChance(10 * tenths),
                                  tally.asDear, tally.won));
        }
    }

private:
    struct Tally {
        int count = 0, won = 0, asDear = 0;
    };
    const char* m_way;
    std::map<int, Tally> m_byTenths;
};

void PrintLengths(std::vector<float> seconds) {
    std::ranges::sort(seconds);
    // Rounds down to an existing entry: of 20 battles, the median is entry 19 * 50 / 100 = 9, the
    // tenth shortest. There must be at least one battle, as size() - 1 would wrap around at 0.
    const auto at = [&](int percent) { return seconds[(seconds.size() - 1) * percent / 100]; };
    const auto usual = std::ranges::count_if(seconds, [](float one) { return one >= 40 && one <= 90; });
    fmt::print("{} battles: median {:.0f} s, four in five between {:.0f} and {:.0f} s, {} % between 40 and 90 s, the "
               "longest {:.0f} s\n",
               seconds.size(), at(50), at(10), at(90), 100 * usual / seconds.size(), at(100));
}

// Seconds from the fall of one side's last man to the end, while the other still has some.
class LoneGenerals {
public:
    // Called after each step. Only the first moment counts, so men who are called up later don't
    // restart the time. Where neither side has men, as in duels, nothing is ever noted.
    void Watch() {
        const WarControl& war = WarControl::Instance();
        m_now = Time::Now(Clock::Game);
        if (!m_since && war.leftSoliders.empty() != war.rightSoliders.empty()) m_since = m_now;
    }
    void EndBattle() {
        // Uses the time of the last watched step, since the game clock may have moved on by the
        // time Fight returns.
        if (m_since) m_seconds.push_back(float(m_now - *m_since));
        // Without this the next battle would count from the moment noted in this one.
        m_since.reset();
    }
    void Print() {
        if (m_seconds.empty()) return;
        std::ranges::sort(m_seconds);
        const auto at = [&](int percent) { return m_seconds[(m_seconds.size() - 1) * percent / 100]; };
        fmt::print(
            "{} generals stood alone: median {:.0f} s to the end, nine in ten within {:.0f} s, the longest {:.0f} s\n",
            m_seconds.size(), at(50), at(90), at(100));
    }

private:
    std::optional<double> m_since;
    double m_now = 0;
    std::vector<float> m_seconds;
};

// Draws pairs, gives them random formations and difficulties, and sorts the field battles by the
// gap in strength. For duels both sides lose their men first and the place has no defence.
void RandomPairs(int count, bool areDuels) {
    const Names fighters = Fighters(), formations = DataManager::GetBattleList();
    CityInfo& place = *DataManager::Instance().Citys.begin()->second;
    std::vector<float> lengths;
    LoneGenerals alone;
    using Tally = std::array<int, 2>; // battles, and those won
    std::map<int, Tally> byGap;       // in the field, by the stronger, from this gap in strength on
    // Counts battles fought, not draws: a general drawn against himself is drawn again.
    while (std::ssize(lengths) < count) {
        const bool areInFront = g_lots.Range(0, 10) == 0;
        // The upper bound is not drawn, so six of the twelve values from -5 to 6 end as 0, a
        // battle in the field. The other six give 10000 to 60000, a siege.
        place.Defense = areDuels ? 0 : 10000 * std::max(0, g_lots.Range(-5, 7));
        const BattleSetUp setUp{.left = g_lots.Pick(fighters),
                                .right = g_lots.Pick(fighters),
                                .isInFront = {areInFront, areInFront},
                                .city = place.Defense ? place.Name : ""};
        if (setUp.left == setUp.right) continue;
        // Has to stand before the loop that changes formation, position and men, or the changed
        // values would be put back as if they were the old ones.
        const Borrowed borrowed(setUp);
        GamePublic::Instance().SetDifficulty(g_lots.Range(0, 3));
        for (GeneralInfo* general : {&General(setUp.left), &General(setUp.right)}) {
            general->UseBattleArray = g_lots.Pick(formations);
            general->BattlePosition = areInFront;
            if (areDuels) general->SetSoldierCur(0), general->SetKnightCur(0);
        }
        const int lead = General(setUp.right).Strength - General(setUp.left).Strength, gap = std::abs(lead);
        lengths.push_back(Fight(setUp, [&] { alone.Watch(); }));
        alone.EndBattle();
        // Win means that the right side has won. Any other result is counted for the left.
        const bool hasWon = WarControl::Instance().WarResult == WarControl::Win;
        // Equal generals have no stronger one, and in a siege the walls would blur what strength
        // does.
        if (gap == 0 || !setUp.city.empty()) continue;
        // Each gap goes into the highest class that it reaches: 4 into 1, 12 into 10, 35 into 20.
        Tally& tally = byGap[gap >= 20 ? 20 : gap >= 10 ? 10 : gap >= 5 ? 5 : 1];
        // Right when the right side is stronger and wins, or weaker and doesn't: with a lead of -8
        // and no victory, false == false counts for the stronger left.
        ++tally[0], tally[1] += hasWon == (lead > 0);
    }
    PrintLengths(lengths);
    alone.Print();
    for (const auto& [gap, tally] : byGap)
        fmt::print("gap in strength from {:2}: the stronger wins {:3} % of {}\n", gap, 100 * tally[1] / tally[0],
                   tally[0]);
}

// As a man may be who has fought before in this year.
void Wear(GeneralInfo& general) {
    // Leaves 5 to 100 % of the most he can have, rounded down: 62 HP at 50 % become 31, and ten
    // men at 5 % become none.
    const auto share = [](int most) { return most * g_lots.Range(5, 101) / 100; };
    general.SetCurHP(share(general.BaseHP));
    general.SetCurMP(share(general.BaseMP));
    general.SetSoldierCur(share(general.SoldierMax));
    general.SetKnightCur(share(general.KnightMax));
    general.SetMorale(g_lots.Range(30, 101));
    general.SetTired(g_lots.Range(0, 80));
}

// Leaves a general who still takes part in the war but has no men and next to no HP. Wars calls
// this after Wear, which would otherwise give him men again.
void Beat(GeneralInfo& general) {
    general.SetSoldierCur(0), general.SetKnightCur(0);
    general.SetCurHP(2), general.SetCurMP(2);
}

// The names must not be empty, as the first one leads the army. Of several with the highest
// Intellect the first becomes Wise.
ArmyPtr ArmyOf(const Names& generals) {
    const ArmyPtr army = LoneArmy(generals.front());
    army->Generals = generals;
    army->Wise = *std::ranges::max_element(generals, {}, [](const auto& name) { return General(name).Intellect; });
    return army;
}

// On the road, or for the place.
void BeginWar(CityInfo& place, const PerSide<Names>& sides) {
    // The enemy is on the left and the player on the right, here as in all other tests.
    const ArmyPtr enemy = ArmyOf(sides.left), own = ArmyOf(sides.right);
    const bool isOurs = g_lots.Range(0, 2);
    const ArmyPtr& holder = isOurs ? own : enemy;
    // The holder is entered even if the two meet on the road. The place therefore no longer has
    // its own garrison after this call, and Wars puts it back at the end.
    place.Generals = holder->Generals, place.Major = holder->Major, place.Wise = holder->Wise;
    WarHandover begun;
    const int terrain = g_lots.Range(0, 12);
    // Without defence it is an encounter. Otherwise whoever holds the place is besieged: the
    // player if isOurs, else the enemy.
    if (place.Defense == 0)
        begun.BeginEncounter(enemy, own, terrain);
    else
        isOurs ? begun.BeginDefence(enemy, place.Name, terrain) : begun.BeginAttack(place.Name, own, terrain);
    // Makes the right side the player's, whichever king its first general serves. Wars remembers
    // the real one and sets it again.
    World::Current().CurrentKing = begun.KingOf(Side::Right);
    Prepare(WarControl::Instance(), begun, terrain);
}

// Whom the page between two battles offers.
void FightNext(WarControl& war) {
    PerSide<std::string> next = NextPair(war);
    // After a battle the player's man is chosen anew to suit the enemy who comes next; the first
    // battle takes the pair as NextPair gives it.
    if (war.LastBattle) next.right = WhoShouldMeet(war, General(next.right), General(next.left));
    const GeneralInfo &enemy = General(next.left), &own = General(next.right);
    war.SetGeneralName(enemy.Name, own.Name, enemy.BattlePosition, own.BattlePosition);
    war.EnterWarScene();
    SkipOpening();
    if (!FightToTheEnd()) Fault("it does not end, in " + war.state());
    war.UnInitialize();
}

// Of hosts that are near enough to each other for the end to be open; every other time among worn men.
void Wars(int count) {
    // Sets up each war, takes both forecasts, fights it out and notes the result under each
    // forecast. At the end only the forecast of fighting is checked, while that of skipping is
    // just printed, because these wars are all fought.
    CityInfo& place = *DataManager::Instance().Citys.begin()->second;
    // Kept because every BeginWar overwrites the place's generals and the current king.
    const CityInfo garrison = place;
    const std::string player = World::Current().CurrentKing;
    WarControl& war = WarControl::Instance();
    AddBattleScreens();
    Foretellings skipping("skipping"), fighting("fighting");
    for (int number = 0; number < count; ++number) {
        PerSide<Names> sides;
        // Every third war, beginning with the first, takes only generals of 60 Strength or more;
        // the others take anybody who serves.
        Names fighters = Fighters(number % 3 ? 0 : 60); // officers of all kinds guard a place
        const int most = g_lots.Range(1, 7);
        for (Side side : BothSides)
            for (int left = g_lots.Range((most + 1) / 2, most + 1); left > 0; --left) {
                sides[side].push_back(g_lots.Pick(fighters));
                // Whoever is picked leaves the pool, so nobody stands on both sides or twice on
                // one.
                std::erase(fighters, sides[side].back());
            }
        const Borrowed enemies(sides.left), own(sides.right);
        const int grown = g_lots.Range(1, 3); // late in a campaign
        for (const Names& side : {sides.left, sides.right})
            for (const std::string& name : side) {
                GeneralInfo& general = General(name);
                general.IsActive = true;
                // The higher limits come before the counts, which are then filled up to them.
                // Borrowed above takes both back after the war.
                general.SoldierMax *= grown, general.KnightMax *= grown;
                general.SetSoldierCur(general.SoldierMax), general.SetKnightCur(general.KnightMax);
                if (number % 2) Wear(general);
                // In wars with worn men, about one general in six comes in already beaten.
                if (number % 2 && g_lots.Range(0, 6) == 0) Beat(general);
            }
        GamePublic::Instance().SetDifficulty(g_lots.Range(0, 3));
        place.Defense = 10000 * std::max(0, g_lots.Range(-5, 7));
        BeginWar(place, sides);
        // Taken before the first battle, while the war is as the player would see it when he
        // decides. Fighting changes the very men that the forecasts rest on.
        const Forecast skipped = ForecastWar(war), fought = ForecastBattles(war);
        do {
            FightNext(war);
            EndBattle(war);
        } while (!IsWarOver(war));
        // Starts from the men that the forecast counted and takes off those whom the player's
        // generals have left.
        int fallen = fought.men;
        for (const GeneralPtr& general : GeneralsOf(war, Side::Right)) fallen -= general->Men();
        for (auto [told, forecast] : {std::pair(&skipping, &skipped), {&fighting, &fought}})
            told->Note(*forecast, war.WarResult == WarControl::Win, fallen);
    }
    place.Generals = garrison.Generals, place.Major = garrison.Major, place.Wise = garrison.Wise;
    World::Current().CurrentKing = player;
    for (const Foretellings* told : {&skipping, &fighting}) told->Print();
    fighting.Check();
}

// As many men as an officer has; they leave room for those whom magics call up.
void MakeOfficer(GeneralInfo& general, int strength, const std::string& force) {
    MakeTwin(general, strength, force);
    general.SetSoldierCur(60);
}

void MakeMagician(GeneralInfo& general, int strength, int magic) {
    MakeOfficer(general, strength, DataManager::GetForceList().front());
    // With magic 0 the skills stay as MakeOfficer leaves them, which serves both the silent twin
    // and the line without magic.
    if (magic) general.Skill = {magic}, general.SkillLevel = {1};
}

// The caster changes sides from battle to battle.
void TryMagic(const DataMagic& magic, int count) {
    // Fights the magic's owner against a twin who is 0, 5 and 10 points stronger. Besides the
    // victories it measures which part of the victim's men fell during the first cast, over all
    // three gaps together.
    const Names fighters = Fighters();
    const BattleSetUp setUp{fighters[0], fighters[1]};
    WarControl& war = WarControl::Instance();
    std::string wins;
    int faced = 0, fallen = 0; // during the first cast
    for (int gap : {0, 5, 10}) {
        int won = 0;
        for (int battle = 0; battle < count; ++battle) {
            const Borrowed borrowed(setUp);
            // An odd count would give the left side one battle more, so an even one compares best.
            const Side caster = BothSides[battle % 2];
            GeneralInfo& victim = General(caster == Side::Left ? setUp.right : setUp.left);
            MakeMagician(General(caster == Side::Left ? setUp.left : setUp.right), 64,
                         ParseNumber<int>(magic.Sequence).value_or(0));
            MakeMagician(victim, 64 + gap, 0);
            // phasesSeen is 0 before the first cast, 1 during it and 2 afterwards, so later casts
            // don't count.
            int phasesSeen = 0, men = victim.Men();
            Fight(setUp, [&] {
                const bool isCasting = war.Phase() == WarPhase::Magic;
                // men still holds the number from the step before, so losses in the very first
                // step of the cast are included: from 60 men down to 45, faced grows by 60 and
                // fallen by 15, which prints as 25 %.
                if (phasesSeen == 0 && isCasting) faced += men, ++phasesSeen;
                // Adds the losses of this step before it looks whether the cast is over, so the
                // last step counts too.
                if (phasesSeen == 1) fallen += men - victim.Men(), phasesSeen += !isCasting;
                men = victim.Men();
            });
            // True if the caster's side has won: either he is on the right and the result is Win,
            // or he is on the left and it is not.
            won += (war.WarResult == WarControl::Win) == (caster == Side::Right);
        }
        wins += fmt::format(" {:3}", 100 * won / count);
    }
    fmt::print("{:>4} grade {} wins{} %, army lost {:3} %  {}\n", magic.Sequence, magic.Level, wins,
               100 * fallen / std::max(faced, 1), magic.NAME);
}

void TryMagics(Names ids, int count) {
    if (ids.empty()) {
        // Without names every magic is tried, after a line without any as the measure for the
        // others.
        ids = LuaDataManager::Magic.Keys();
        TryMagic({.NAME = "without magic"}, count);
    }
    for (const std::string& id : ids) TryMagic(LuaDataManager::Magic.At(id), count);
}

// Gives the two of a pairing what they differ in. The first should win.
using Prepare = std::function<void(GeneralInfo& first, GeneralInfo& second)>;

// A battle between the two, or a war that is skipped: whether the player's general, on the right, has won.
using Decide = std::function<bool(const BattleSetUp&)>;

// Percent of `count` that the first wins. He changes sides each time.
int ShareWon(int count, const Prepare& prepare, const Decide& hasWon) {
    const Names fighters = Fighters();
    const BattleSetUp setUp{fighters[0], fighters[1]};
    int won = 0;
    for (int battle = 0; battle < count; ++battle) {
        // Made anew for each battle, so prepare always starts from the untouched records and
        // nothing adds up, such as a bonus in Strength.
        const Borrowed borrowed(setUp);
        const bool isFirstRight = battle % 2 == 0;
        prepare(General(isFirstRight ? setUp.right : setUp.left), General(isFirstRight ? setUp.left : setUp.right));
        // hasWon speaks for the right side. In battle 1 the first is on the left, so false ==
        // false counts as his victory.
        won += hasWon(setUp) == isFirstRight;
    }
    return 100 * won / count;
}

// The result keeps a reference to lengths, so the vector must outlive it.
Decide FightAndNote(std::vector<float>& lengths) {
    return [&lengths](const BattleSetUp& setUp) {
        lengths.push_back(Fight(setUp));
        return WarControl::Instance().WarResult == WarControl::Win;
    };
}

// Rows and columns are what `choice` may hold; all rows, or those named.
void TryPairs(int count, const Names& choices, const Names& rows, std::string GeneralInfo::*choice) {
    std::vector<float> lengths;
    for (const std::string& own : rows.empty() ? choices : rows) {
        fmt::print("{}", own);
        int sum = 0;
        for (const std::string& other : choices) {
            const auto prepare = [&](GeneralInfo& first, GeneralInfo& second) {
                for (GeneralInfo* twin : {&first, &second}) MakeOfficer(*twin, 64, DataManager::GetForceList().front());
                // Comes after MakeOfficer, which sets the troop kind itself and would overwrite
                // the choice.
                first.*choice = own, second.*choice = other;
            };
            const int won = ShareWon(count, prepare, FightAndNote(lengths));
            // A choice against itself is printed but left out of the mean, since it says only how
            // even the two sides are.
            if (own != other) sum += won;
            fmt::print(" {:3}", won);
        }
        fmt::print(" %, the others {} %\n", sum / (std::ssize(choices) - 1));
        // A row can take long, so it is shown as soon as it is complete.
        std::fflush(stdout);
    }
    PrintLengths(lengths);
}

// What a player would do who doesn't let the battle fight itself; called after each step.
struct SimpleOrder {
    const char* name;
    void (*give)();
};

WarControl& War() {
    return WarControl::Instance();
}

void Charge() {
    // Orders are called after every step, so the flag keeps the assault from being ordered again
    // while it runs.
    if (!War().rightGeneral->armyAssaultFlag) War().SetArmyAssault(Side::Right);
}

void RideOut() {
    if (!War().rightGeneral->isRunning) War().SetGeneralAssault(Side::Right);
}

void ChargeWithGeneral() {
    Charge();
    RideOut();
}

void ChargeLate() {
    constexpr float CloseUnits = 300;
    const auto ahead = [](Side side) { return War().GetArmyCentrePoint(side).x; };
    // The right side stands at the greater x, so the difference is the distance between the two
    // armies' centres. It shrinks as they approach, and below 300 the charge is given.
    if (ahead(Side::Right) - ahead(Side::Left) < CloseUnits) Charge();
}

// The best order of a pairing is chosen by one half of its battles and judged by the other, or luck would choose it.
using Halves = std::array<int, 2>;

void TryOrders(int count, const Names& rows) {
    constexpr SimpleOrder Orders[] = {
        {"hold", [] {}}, {"charge", Charge}, {"with the general", ChargeWithGeneral}, {"late", ChargeLate}};
    const Names fighters = Fighters(), kinds = DataManager::GetForceList();
    const BattleSetUp setUp{fighters[0], fighters[1]};
    // Fights each pairing 2 * count times, the even battles into won[0] and the odd ones into
    // won[1]. An empty order leaves the battle to itself; "hold" is an order that does nothing, so
    // the player is in charge but keeps still.
    const auto fight = [&](const std::string& own, const std::string& enemy, const std::function<void()>& order) {
        Halves won{};
        for (int battle = 0; battle < 2 * count; ++battle) {
            const Borrowed borrowed(setUp);
            MakeOfficer(General(setUp.right), 64, own), MakeOfficer(General(setUp.left), 64, enemy);
            GamePublic::Instance().IsAutoFight = !order;
            Fight(setUp, order);
            won[battle % 2] += War().WarResult == WarControl::Win;
        }
        return won;
    };
    // 50 stands for 100 / 2, as there were twice count battles: with a count of 10 and 6 + 5
    // victories it gives 55.
    const auto percent = [&](const Halves& won) { return 50 * (won[0] + won[1]) / count; };
    int pairs = 0, byThemselves = 0, byBest = 0;
    for (const std::string& own : rows.empty() ? kinds : rows)
        for (const std::string& enemy : kinds) {
            const int byItself = percent(fight(own, enemy, {}));
            fmt::print("{} against {}: by itself {:3} %;", own, enemy, byItself);
            // The -1 lies below every possible number of victories, so the first order always
            // takes its place.
            Halves best{-1};
            for (const SimpleOrder& order : Orders) {
                const Halves won = fight(own, enemy, order.give);
                fmt::print(" {} {:3}", order.name, percent(won));
                // Chosen by the even battles alone; on a tie the earlier order stays. Its odd
                // battles are what enters the mean below.
                if (won[0] > best[0]) best = won;
            }
            fmt::print("\n");
            std::fflush(stdout);
            ++pairs, byThemselves += byItself, byBest += 100 * best[1] / count;
        }
    fmt::print("mean: by itself {} %, with the best order of each line {} %\n", byThemselves / pairs, byBest / pairs);
}

void ChargeInTime() {
    if (AdviseNow(War()) == Advice::Charge) Charge();
}

void CastWhenReady() {
    if (const auto magic = MagicToCast(War())) BattlePorts::Instance().castMagic(magic->Sequence, Side::Right);
}

// The same pairs, as a campaign brings them, skipped and fought in several ways: how many the player wins, and what a
// victory costs.
void TryHands(int count) {
    struct Way {
        const char* name;
        void (*order)();
        bool casts;
    };
    // The first two have no order to call, so their places must agree with Skipped and ByItself
    // below, which keep them from reaching that call.
    constexpr Way Ways[] = {{"skipped", nullptr, false},  {"left to the generals", nullptr, false},
                            {"no order", [] {}, false},   {"charge at once, magic", Charge, true},
                            {"wait, magic", [] {}, true}, {"wait, magic, charge in time", ChargeInTime, true}};
    constexpr int Skipped = 0, ByItself = 1;
    struct Tally {
        int battles = 0, won = 0, fallen = 0;
    };
    constexpr const char* Bands[] = {"weaker", "even", "stronger"};
    std::array<std::array<Tally, std::size(Ways)>, std::size(Bands)> tallies;
    const Names fighters = Fighters();
    for (int number = 0; number < count;) {
        BattleSetUp setUp{.left = g_lots.Pick(fighters), .right = g_lots.Pick(fighters)};
        if (setUp.left == setUp.right) continue;
        // Unlike in the other tests the generals keep their own position, formation and troops.
        setUp.isInFront = {General(setUp.left).BattlePosition == 1, General(setUp.right).BattlePosition == 1};
        const GeneralInfo &own = General(setUp.right), &enemy = General(setUp.left);
        // Taken once, before any way is fought. With powers of 45 and 55 the share is 45, which is
        // "weaker"; 47 to 52 count as even.
        const int men = own.Men(), share = 100 * DuelPower(own) / (DuelPower(own) + DuelPower(enemy));
        ++number;
        GamePublic::Instance().SetDifficulty(g_lots.Range(0, 3));
        for (int way = 0; way < std::ssize(Ways); ++way) {
            const Borrowed borrowed(setUp);
            bool hasWon = false;
            if (way == Skipped)
                hasWon = FightDuels({setUp.right}, {setUp.left});
            else {
                Options::Current().IsAutoFight = way == ByItself;
                Fight(setUp, [&] {
                    // Orders and magics are given only while the battle runs, not during a cast or
                    // another phase.
                    if (way == ByItself || War().Phase() != WarPhase::Running) return;
                    Ways[way].order();
                    if (Ways[way].casts) CastWhenReady();
                });
                hasWon = War().WarResult == WarControl::Win;
            }
            Tally& tally = tallies[share < 47 ? 0 : share < 53 ? 1 : 2][way];
            ++tally.battles;
            if (!hasWon) continue;
            // Read while borrowed still holds the old record back. Magics can call up men, so a
            // winner may end with more than he had; that counts as no loss.
            ++tally.won, tally.fallen += std::max(men - own.Men(), 0);
        }
    }
    for (int way = 0; way < std::ssize(Ways); ++way) {
        fmt::print("{:30}", Ways[way].name);
        for (int band = 0; band < std::ssize(Bands); ++band) {
            const Tally& tally = tallies[band][way];
            fmt::print(" | {} {:3} % of {}, {:2} men", Bands[band], 100 * tally.won / std::max(tally.battles, 1),
                       tally.battles, tally.fallen / std::max(tally.won, 1));
        }
        fmt::print("\n");
    }
}

// Among worn men and in sieges too: what each advice is worth from the moment when it comes, while all others are
// followed.
void TryAdvices(int count) {
    constexpr std::pair<const char*, Advice> Advices[] = {
        {"wait", Advice::Await}, {"cast", Advice::Cast}, {"charge", Advice::Charge}, {"ride out", Advice::RideOut}};
    struct Tally {
        int battles = 0, won = 0, hp = 0, men = 0;
    };
    const Names fighters = Fighters();
    CityInfo& place = *DataManager::Instance().Citys.begin()->second;
    Options::Current().IsAutoFight = false;
    for (const auto& [name, tried] : Advices) {
        Tally tallies[2]; // ignored, followed
        // number grows further down, after the check for a general against himself, so such draws
        // cost nothing.
        for (int number = 0; number < count;) {
            place.Defense = 10000 * std::max(0, g_lots.Range(-5, 7));
            const BattleSetUp setUp{
                .left = g_lots.Pick(fighters), .right = g_lots.Pick(fighters), .city = place.Defense ? place.Name : ""};
            if (setUp.left == setUp.right) continue;
            const Borrowed borrowed(setUp);
            GeneralInfo& own = General(setUp.right);
            const bool isFollowed = ++number % 2;
            // Of four battles, 1 is worn and followed, 2 fresh and ignored, 3 fresh and followed,
            // 4 worn and ignored. So both groups get as many worn pairs.
            if (number % 4 < 2) Wear(own), Wear(General(setUp.left));
            GamePublic::Instance().SetDifficulty(g_lots.Range(0, 3));
            std::optional<GeneralInfo> before;
            Fight(setUp, [&, tried = tried] {
                if (War().Phase() != WarPhase::Running) return;
                const Advice advice = AdviseNow(War());
                // Only the first time is kept, as the same advice comes back step after step.
                if (advice == tried && !before) before = own;
                const bool isIgnored = advice == tried && !isFollowed;
                // To ignore "wait" is to charge while it is given; to ignore any other advice is
                // to leave its order out. So an ignored "charge" gives no order at all.
                if (isIgnored ? tried == Advice::Await : advice == Advice::Charge) Charge();
                if (advice == Advice::RideOut && !isIgnored) RideOut();
                // Magics are cast in every battle but those that test ignoring "cast".
                if (tried != Advice::Cast || isFollowed) CastWhenReady();
            });
            // The advice never came, so the battle says nothing about it. It still counts toward
            // count, which is why the numbers of battles in the two groups can differ and be
            // smaller.
            if (!before) continue;
            Tally& tally = tallies[isFollowed];
            ++tally.battles, tally.won += War().WarResult == WarControl::Win;
            // Lost battles count too, unlike in TryHands. Men called up since the advice lower the
            // sum.
            tally.hp += before->CurHP() - own.CurHP(), tally.men += before->Men() - own.Men();
        }
        fmt::print("{:8}", name);
        for (const Tally& tally : tallies) {
            const int battles = std::max(tally.battles, 1);
            fmt::print(" | {} {:3} % of {:4} won, {:2} HP and {:2} men lost",
                       &tally == tallies ? "ignored" : "followed", 100 * tally.won / battles, tally.battles,
                       tally.hp / battles, tally.men / battles);
        }
        fmt::print("\n");
        std::fflush(stdout);
    }
}

// With sixty men on foot.
void MakeLike(GeneralInfo& general, const GeneralInfo& model) {
    // The model may be one of the two fighters himself, and then there is nothing to clone.
    if (general.Name != model.Name) general.Clone(model.Name);
    // HP and MP come from the model's copy, which stays the same even if the record of that name
    // has been altered for this battle.
    general.BaseHP = model.BaseHP, general.BaseMP = model.BaseMP;
    general.SetCurHP(model.BaseHP), general.SetCurMP(model.BaseMP);
    general.SoldierMax = 100, general.KnightMax = 0;
    general.SetSoldierCur(60);
    general.SetMorale(100);
}

// Whether anything beats a general who rides out at once.
void TryCharges(int count) {
    struct Leader {
        int strength, hp, men;
    };
    constexpr std::pair<Leader, Leader> Pairings[] = {
        {{64, 62, 60}, {64, 62, 60}}, {{64, 62, 60}, {64, 62, 20}}, {{76, 73, 60}, {62, 61, 60}},
        {{76, 73, 22}, {62, 61, 99}}, {{76, 73, 5}, {64, 62, 50}},  {{82, 105, 22}, {66, 80, 99}},
    };
    constexpr SimpleOrder Orders[] = {{"by itself", nullptr},
                                      {"army at once", Charge},
                                      {"both at once", ChargeWithGeneral},
                                      {"general at once", RideOut},
                                      {"as the hints say", ChargeInTime}};
    // The player is always on the right here, since only he gets the orders; the sides are not
    // exchanged.
    const Names fighters = Fighters();
    const BattleSetUp setUp{fighters[0], fighters[1]};
    const auto make = [](GeneralInfo& general, const GeneralInfo& model, const Leader& leader) {
        MakeLike(general, model);
        // Comes after MakeLike, which would otherwise replace these values with the model's HP and
        // its sixty men.
        general.Strength = leader.strength, general.BaseHP = leader.hp;
        general.SetCurHP(leader.hp), general.SetSoldierCur(leader.men);
    };
    for (const auto& [own, enemy] : Pairings) {
        for (const SimpleOrder& order : Orders) {
            // Only the line "by itself" has no order, and only there may the battle lead the
            // player's side.
            GamePublic::Instance().IsAutoFight = !order.give;
            int won = 0;
            for (int battle = 0; battle < count; ++battle) {
                const Borrowed borrowed(setUp);
                // Both get the same random model, so skills and troops differ from battle to
                // battle but never between the two.
                const GeneralInfo model = General(g_lots.Pick(fighters));
                make(General(setUp.right), model, own), make(General(setUp.left), model, enemy);
                Fight(setUp, [&] {
                    if (!order.give || War().Phase() != WarPhase::Running) return;
                    order.give();
                    CastWhenReady();
                });
                won += War().WarResult == WarControl::Win;
            }
            fmt::print("{} {:3} %, ", order.name, 100 * won / count);
        }
        fmt::print("{} with {} men against {} with {}\n", own.strength, own.men, enemy.strength, enemy.men);
        std::fflush(stdout);
    }
}

void TryOdds(int count) {
    // men is the difference between the sides, split around 60: 40 gives 80 against 40, and -20
    // gives 50 against 70.
    const auto lead = [](int strength, int men) {
        return [=](GeneralInfo& first, GeneralInfo& second) {
            first.Strength += strength;
            first.SetSoldierCur(60 + men / 2), second.SetSoldierCur(60 - men / 2);
        };
    };
    // The returned function copies its values, as it is called long after this one has returned.
    const auto troops = [](std::string own, std::string other, int men = 60, int others = 60) {
        return [=](GeneralInfo& first, GeneralInfo& second) {
            first.UseForce = own, second.UseForce = other;
            first.SetSoldierCur(men), second.SetSoldierCur(others);
        };
    };
    const auto againstHero = [](int men) {
        return [=](GeneralInfo& first, GeneralInfo& second) {
            first.Strength = 60, second.Strength = 76;
            first.SetSoldierCur(men), second.SetSoldierCur(0);
        };
    };
    const std::pair<const char*, Prepare> pairings[] = {
        {"80 men against 40", lead(0, 40)},
        {"70 men against 50", lead(0, 20)},
        {"锐 against 戈", troops("锐", "戈")},
        {"戈 against 骑", troops("戈", "骑")},
        {"戈 against 骑, 40 men against 80", troops("戈", "骑", 40, 80)},
        {"5 more Strength", lead(5, 0)},
        {"5 more Strength, 50 men against 70", lead(5, -20)},
        {"10 more Strength, 40 men against 80", lead(10, -40)},
        {"60 Strength and 12 men against 76 alone", againstHero(12)},
        {"60 Strength and 50 men against 76 alone", againstHero(50)},
    };
    const Names fighters = Fighters();
    std::vector<float> lengths;
    const Decide fight = FightAndNote(lengths);
    // Settles the pair without a battle and notes no length, so the lengths printed at the end are
    // those of fought battles alone.
    const Decide skip = [](const BattleSetUp& setUp) { return FightDuels(Names{setUp.right}, Names{setUp.left}); };
    for (const auto& [name, differ] : pairings) {
        const Prepare prepare = [&, &differ = differ](GeneralInfo& first, GeneralInfo& second) {
            const GeneralInfo model = General(g_lots.Pick(fighters));
            for (GeneralInfo* general : {&first, &second}) MakeLike(*general, model);
            // Last, because MakeLike would overwrite the difference.
            differ(first, second);
        };
        for (int difficulty : {Options::Easy, Options::Medium, Options::Hard}) {
            GamePublic::Instance().SetDifficulty(difficulty);
            fmt::print("{:3} ", ShareWon(count, prepare, fight));
        }
        fmt::print("%, skipped {:3} %  {}\n", ShareWon(count, prepare, skip), name);
        std::fflush(stdout);
    }
    PrintLengths(lengths);
}

// What one side has lost in the battles that it won.
struct Price {
    int won = 0, men = 0, hp = 0;

    // Call it for the winner only, with his state before and after; men on foot and knights are
    // added together.
    void Add(const Duelist& before, const Duelist& after) {
        ++won;
        men += before.soldiers + before.knights - after.soldiers - after.knights;
        hp += before.hp - after.hp;
    }
    void Print() const { fmt::print("{:4}{:4} men{:4} HP |", won, won ? men / won : 0, won ? hp / won : 0); }
};

// Settles the same pair twice, once by computing and once in a battle, and gives each winner his
// own price. The two ways may name different winners, so their averages can rest on different
// numbers of battles.
void TryPrices(int count) {
    struct Half {
        int strength, soldiers, knights = 0;
    };
    const std::pair<Half, Half> pairings[] = {
        {{64, 10}, {64, 10}},    {{64, 30}, {64, 30}},    {{64, 60}, {64, 60}},       {{64, 85}, {64, 35}},
        {{64, 60}, {64, 30}},    {{64, 35}, {64, 1}},     {{64, 85}, {64, 10}},       {{64, 35}, {64, 0}},
        {{64, 85}, {64, 0}},     {{60, 50}, {74, 0}},     {{74, 60}, {64, 60}},       {{74, 40}, {64, 60}},
        {{74, 85}, {64, 35}},    {{64, 85}, {74, 35}},    {{64, 0, 60}, {64, 0, 60}}, {{64, 0, 60}, {64, 60}},
        {{64, 0, 60}, {64, 30}}, {{64, 60}, {64, 0, 30}}, {{64, 0, 60}, {64, 0, 30}}, {{64, 50, 30}, {64, 30, 20}},
    };
    const Names fighters = Fighters();
    const BattleSetUp setUp{fighters[0], fighters[1]};
    fmt::print("won, and what it cost: the first fought | computed | the second fought | computed\n");
    for (const auto& [first, second] : pairings) {
        // The first index is the winner, the second the way, which gives the order that the
        // heading promises when both are run through in turn.
        Price prices[2][2]; // of the first and the second; fought, computed
        for (int battle = 0; battle < count; ++battle) {
            const Borrowed borrowed(setUp);
            const GeneralInfo model = General(g_lots.Pick(fighters));
            const bool isFirstRight = battle % 2 == 0;
            GeneralInfo* pair[] = {&General(isFirstRight ? setUp.right : setUp.left),
                                   &General(isFirstRight ? setUp.left : setUp.right)};
            std::vector<Duelist> before[2];
            for (int i : {0, 1}) {
                const Half& half = i == 0 ? first : second;
                MakeLike(*pair[i], model);
                pair[i]->Strength = half.strength;
                // Has to come before the counts, as MakeLike leaves no room for knights.
                pair[i]->SoldierMax = pair[i]->KnightMax = 100;
                pair[i]->SetSoldierCur(half.soldiers), pair[i]->SetKnightCur(half.knights);
                before[i].emplace_back(*pair[i]);
            }
            // FightDuels works on these copies, so before keeps the starting state and the records
            // themselves are still fresh for the battle that follows.
            std::vector<Duelist> after[] = {before[0], before[1]};
            const int computed = FightDuels(after[0], after[1], g_lots) ? 0 : 1;
            prices[computed][1].Add(before[computed][0], after[computed][0]);
            Fight(setUp);
            // 0 if the first has won, 1 if the second has, the same meaning as computed above.
            const int fought = (WarControl::Instance().WarResult == WarControl::Win) == isFirstRight ? 0 : 1;
            prices[fought][0].Add(before[fought][0], Duelist(*pair[fought]));
        }
        for (const auto& half : prices)
            for (const Price& price : half) price.Print();
        fmt::print(" {} with {} + {} against {} with {} + {}\n", first.strength, first.soldiers, first.knights,
                   second.strength, second.soldiers, second.knights);
        std::fflush(stdout);
    }
}

// Takes it from the head of the names, if it is there.
int TakeLevel(Names& names) {
    // The place in this list is the number of the difficulty, so the order must be that of
    // Options: 易 gives 0, 难 gives 2.
    const Names levels{"易", "中", "难"};
    // A first name that is no level stays in the list, where it is read as a troop kind or a
    // formation.
    if (names.empty() || !Holds(levels, names.front())) return Options::Medium;
    const auto level = std::ranges::find(levels, names.front()) - levels.begin();
    names.erase(names.begin());
    return int(level);
}

void Run(int count, const std::string& kind, Names names) {
    OpenCampaign();
    // The state of all generals before any test, compared at the end. A test that fails to return
    // a record is caught there, even if each single battle was in order.
    std::vector<GeneralInfo> everybody;
    for (const auto& [name, general] : DataManager::Instance().Generals) everybody.push_back(*general);

    BattlePorts& ports = BattlePorts::Instance();
    const bool areTwins = Holds(Names{"troops", "formations", "orders"}, kind);
    // Strategists and special attacks would hide what is being compared. Only "plain" goes without
    // magics as well; the others keep them. This must follow OpenCampaign, which connects the
    // ports.
    if (areTwins || kind == "plain" || kind == "magic") {
        ports.beginSkills = ports.updateSkills = ports.endSkills = nullptr;
        ports.trySpecialAttack = nullptr;
    }
    if (kind == "plain") ports.castMagic = nullptr;
    // Takes the level off the names before they are used as rows below.
    if (areTwins || kind == "charges") GamePublic::Instance().SetDifficulty(TakeLevel(names));
    if (kind == "magic")
        TryMagics(names, count);
    else if (kind == "troops")
        TryPairs(count, DataManager::GetForceList(), names, &GeneralInfo::UseForce);
    else if (kind == "formations")
        TryPairs(count, DataManager::GetBattleList(), names, &GeneralInfo::UseBattleArray);
    else if (kind == "orders")
        TryOrders(count, names);
    else if (kind == "hands")
        TryHands(count);
    else if (kind == "advice")
        TryAdvices(count);
    else if (kind == "charges")
        TryCharges(count);
    else if (kind == "odds")
        TryOdds(count);
    else if (kind == "wars")
        Wars(count);
    else if (kind == "prices")
        TryPrices(count);
    else
        RandomPairs(count, kind == "duels");
    for (const GeneralInfo& general : everybody) CheckUnchanged(general, General(general.Name), {});
}

} // namespace

int main(int argc, char** argv) {
    // A missing count or one that is no number becomes 0 and ends in the usage text with exit code
    // 2.
    const int count = argc > 1 ? ParseNumber<int>(argv[1]).value_or(0) : 0;
    const std::string kind = argc > 2 ? argv[2] : "";
    // A new kind has to be entered here and in Run: without this list it is refused, and without a
    // branch there it would run as random pairs.
    const Names kinds{"",       "plain",      "duels",  "odds",    "wars",  "prices", "magic",
                      "troops", "formations", "orders", "charges", "hands", "advice"};
    if (count < 1 || !Holds(kinds, kind)) return std::fputs(Usage, stderr), 2;
    // Set before anything opens the sound, so that SDL needs no audio device.
    setenv("SDL_AUDIODRIVER", "dummy", true);
    // Lives until main returns, so each error logged during the run makes it fail.
    const Log::Listener listener([](Log::Level level, std::string_view text) {
        if (level == Log::Level::Error) Fault(std::string(text));
    });
    // The names start at the third argument. The min keeps the start from passing the end when
    // fewer are given, which leaves an empty list.
    Guarded("battles", [&] { Run(count, kind, {argv + std::min(argc, 3), argv + argc}); });
    Frame::Reset();
    ResetSingletons();
    // Read after everything is reset, so an error logged on the way down still counts.
    return g_faults > 0;
}
