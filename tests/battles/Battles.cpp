// Fights battles by themselves, without a window, and prints what came of them.
#include "app/Ports.h"
#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "core/pack/Pack.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Frame.h"
#include "engine/Strings.h"
#include "engine/Workers.h"
#include "tests/play/Battlefield.h"
#include "world/GamePublic.h"

#include <fmt/core.h>
#include <map>

namespace {

constexpr const char* Usage = R"(dunmere_battles COUNT [KIND]

  (no kind)     random pairs of the first era, with random formations, places and difficulties
  plain         the same without magics, special attacks and strategists
  duels         the same without soldiers
  magic [ID...] COUNT for each line: a general with 80 MP and this magic alone against a silent twin
                who is 0, 10 and 20 points stronger; without an ID, every magic
  troops        COUNT for each pair of troop kinds: how often the row's beats the column's, under twins

Fails when a battle does not end, logs an error, or leaves a record changed that it must not.
)";

Random g_lots(1); // apart from the battles' own draws
int g_faults = 0;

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
    if (const Outcome begun = GamePublic::Instance().LoadTimesInfo(1); !begun) throw std::runtime_error(begun.text);
    GamePublic::Instance().IsAutoFight = true;
    SoundController::Instance().isEffectMute = SoundController::Instance().isMusicMute = true;

    ConnectPorts();
    BattlePorts& ports = BattlePorts::Instance();
    ports.prefetchMagics = ports.prefetchDisplay = ports.showDisplay = ports.destroyDisplay = nullptr;
    ports.showCutIn = nullptr;
    ports.say = nullptr;
}

void CheckUnchanged(const GeneralInfo& before, const GeneralInfo& after, const Names& mayChange) {
    ForEachDataMember<GeneralInfo>([&](const char* field, auto member) {
        if constexpr (requires { ReadMember(before, member) == ReadMember(after, member); })
            if (!(ReadMember(before, member) == ReadMember(after, member)) && !Holds(mayChange, field))
                Fault(fmt::format("{} of {} has changed", field, after.Name));
    });
}

// Puts the records of the two back as they were.
class Borrowed {
public:
    explicit Borrowed(const BattleSetUp& pair) : m_before{General(pair.left), General(pair.right)} {}
    ~Borrowed() {
        for (const GeneralInfo& general : m_before) General(general.Name) = general;
    }

private:
    GeneralInfo m_before[2];
};

// Answers its seconds. watch: called after each step.
float Fight(const BattleSetUp& setUp, const std::function<void()>& watch = {}) {
    constexpr float LimitSeconds = 600;
    const GeneralInfo before[] = {General(setUp.left), General(setUp.right)};
    const WarControl& war = WarControl::Instance();
    BeginBattle(setUp);
    SkipOpening();
    for (int steps = 0; watch && war.IsFighting() && steps * Frame::StepSeconds < LimitSeconds; ++steps) {
        StepBattle();
        watch();
    }
    const std::optional<float> seconds = FightToTheEnd(LimitSeconds);
    if (!seconds) Fault("it does not end, in " + war.state());
    WarControl::Instance().UnInitialize();
    for (const GeneralInfo& general : before)
        CheckUnchanged(general, General(general.Name),
                       {"CurHP", "CurMP", "SoldierCur", "KnightCur", "Morale", "Spirit", "Loyal", "Tired", "IsActive"});
    return seconds.value_or(LimitSeconds);
}

Names Fighters() {
    Names names;
    for (const auto& [name, general] : DataManager::Instance().Generals)
        if (general->IsServing() && general->Strength >= 55 && !GamePublic::Instance().IsGod(general->King()))
            names.push_back(name);
    return names;
}

void PrintLengths(std::vector<float> seconds) {
    std::ranges::sort(seconds);
    const auto at = [&](int percent) { return seconds[(seconds.size() - 1) * percent / 100]; };
    const auto usual = std::ranges::count_if(seconds, [](float one) { return one >= 40 && one <= 90; });
    fmt::print("{} battles: median {:.0f} s, four in five between {:.0f} and {:.0f} s, {} % between 40 and 90 s, the "
               "longest {:.0f} s\n",
               seconds.size(), at(50), at(10), at(90), 100 * usual / seconds.size(), at(100));
}

void RandomPairs(int count, bool areDuels) {
    const Names fighters = Fighters(), formations = DataManager::GetBattleList();
    std::vector<float> lengths;
    std::map<int, std::array<int, 2>> byGap; // from this gap in strength on: battles, and those that the stronger won
    while (std::ssize(lengths) < count) {
        const BattleSetUp setUp{
            .left = g_lots.Pick(fighters), .right = g_lots.Pick(fighters), .isInFront = g_lots.Range(0, 4) != 0};
        if (setUp.left == setUp.right) continue;
        const Borrowed borrowed(setUp);
        GamePublic::Instance().SetDifficulty(g_lots.Range(0, 3));
        for (GeneralInfo* general : {&General(setUp.left), &General(setUp.right)}) {
            general->UseBattleArray = g_lots.Pick(formations);
            if (areDuels) general->SetSoldierCur(0), general->SetKnightCur(0);
        }
        const int lead = General(setUp.right).Strength - General(setUp.left).Strength, gap = std::abs(lead);
        lengths.push_back(Fight(setUp));
        if (gap == 0) continue;
        auto& [battles, won] = byGap[gap >= 20 ? 20 : gap >= 10 ? 10 : gap >= 5 ? 5 : 1];
        ++battles;
        won += (WarControl::Instance().WarResult == WarControl::Win) == (lead > 0);
    }
    PrintLengths(lengths);
    for (const auto& [gap, tally] : byGap)
        fmt::print("gap in strength from {:2}: the stronger wins {:3} % of {}\n", gap, 100 * tally[1] / tally[0],
                   tally[0]);
}

void MakeMagician(GeneralInfo& general, int strength, int magic) {
    MakeTwin(general, strength, DataManager::GetForceList().front());
    if (magic) general.Skill = {magic}, general.SkillLevel = {1};
}

// The caster changes sides from battle to battle.
void TryMagic(const DataMagic& magic, int count) {
    const Names fighters = Fighters();
    const BattleSetUp setUp{fighters[0], fighters[1]};
    WarControl& war = WarControl::Instance();
    std::string wins;
    int faced = 0, fallen = 0; // during the first cast
    for (int gap : {0, 10, 20}) {
        int won = 0;
        for (int battle = 0; battle < count; ++battle) {
            const Borrowed borrowed(setUp);
            const Side caster = BothSides[battle % 2];
            GeneralInfo& victim = General(caster == Side::Left ? setUp.right : setUp.left);
            MakeMagician(General(caster == Side::Left ? setUp.left : setUp.right), 85,
                         ParseNumber<int>(magic.Sequence).value_or(0));
            MakeMagician(victim, 85 + gap, 0);
            int phasesSeen = 0, men = victim.Men();
            Fight(setUp, [&] {
                const bool isCasting = war.Phase() == WarPhase::Magic;
                if (phasesSeen == 0 && isCasting) faced += men, ++phasesSeen;
                if (phasesSeen == 1) fallen += men - victim.Men(), phasesSeen += !isCasting;
                men = victim.Men();
            });
            won += (war.WarResult == WarControl::Win) == (caster == Side::Right);
        }
        wins += fmt::format(" {:3}", 100 * won / count);
    }
    fmt::print("{:>4} grade {} wins{} %, army lost {:3} %  {}\n", magic.Sequence, magic.Level, wins,
               100 * fallen / std::max(faced, 1), magic.NAME);
}

void TryMagics(Names ids, int count) {
    if (ids.empty()) {
        ids = LuaDataManager::Magic.Keys();
        TryMagic({.NAME = "without magic"}, count);
    }
    for (const std::string& id : ids) TryMagic(LuaDataManager::Magic.At(id), count);
}

void TryTroops(int count) {
    const Names fighters = Fighters(), kinds = DataManager::GetForceList();
    const BattleSetUp setUp{fighters[0], fighters[1]};
    const std::string names[] = {setUp.left, setUp.right};
    for (const std::string& own : kinds) {
        fmt::print("{}", own);
        for (const std::string& other : kinds) {
            int won = 0;
            for (int battle = 0; battle < count; ++battle) {
                const Borrowed borrowed(setUp);
                for (int i : {0, 1}) MakeTwin(General(names[i]), 85, i == battle % 2 ? own : other);
                Fight(setUp);
                won += (WarControl::Instance().WarResult == WarControl::Win) == (battle % 2 == 1);
            }
            fmt::print(" {:3}", 100 * won / count);
        }
        fmt::print(" %\n");
    }
}

void Run(int count, const std::string& kind, const Names& ids) {
    OpenCampaign();
    std::vector<GeneralInfo> everybody;
    for (const auto& [name, general] : DataManager::Instance().Generals) everybody.push_back(*general);

    BattlePorts& ports = BattlePorts::Instance();
    if (kind == "plain" || kind == "magic" || kind == "troops") {
        ports.beginSkills = ports.updateSkills = ports.endSkills = nullptr;
        ports.trySpecialAttack = nullptr;
    }
    if (kind == "plain") ports.castMagic = nullptr;
    if (kind == "magic")
        TryMagics(ids, count);
    else if (kind == "troops")
        TryTroops(count);
    else
        RandomPairs(count, kind == "duels");
    for (const GeneralInfo& general : everybody) CheckUnchanged(general, General(general.Name), {});
}

} // namespace

int main(int argc, char** argv) {
    const int count = argc > 1 ? ParseNumber<int>(argv[1]).value_or(0) : 0;
    const std::string kind = argc > 2 ? argv[2] : "";
    if (count < 1 || !Holds(Names{"", "plain", "duels", "magic", "troops"}, kind)) return std::fputs(Usage, stderr), 2;
    setenv("SDL_AUDIODRIVER", "dummy", true);
    const Log::Listener listener([](Log::Level level, std::string_view text) {
        if (level == Log::Level::Error) Fault(std::string(text));
    });
    Guarded("battles", [&] { Run(count, kind, {argv + std::min(argc, 3), argv + argc}); });
    Frame::Reset();
    ResetSingletons();
    return g_faults > 0;
}
