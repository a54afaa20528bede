/*
 * Carries an army from its campaign into a war of another era and back. EnterChallenge copies the
 * generals as Travellers before the world is replaced, then registers them there and founds a
 * force under their commander. LeaveChallenge copies them out again, loads the saved campaign over
 * that world and writes growth and prizes into the campaign's own generals. Their names at home,
 * kept in FuBenGenerals, tie both ends together, and whatever is needed after a load must be taken
 * before it.
 */
#include "campaign/rules/Challenge.h"

#include "battle/rules/GodDuel.h"
#include "campaign/rules/Marches.h"
#include "config/LuaDataManager.h"
#include "engine/Strings.h"
#include "records/RecordController.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/OwnFaces.h"

namespace {

constexpr int ChallengersFlag = 27;
constexpr std::string_view NamesakeMark = "01";

// A general between the two worlds. His figures include what his gear's enchantments add, so those go with him.
struct Traveller {
    GeneralInfo general;
    OrderedMap<std::string, int> enchantments;
    // Depends on `general`, so it must stay declared after it. Taken at construction, while the
    // old world's year still counts.
    std::string face = Utility::PresentFace(general);

    // Build it while the general's own world is current: the enchantments are looked up there by
    // his name.
    explicit Traveller(const GeneralInfo& record)
        : general(record), enchantments(World::Current().DicEnchant.ValueOr(record.Name)) {}

    void GiveEnchantmentsTo(const std::string& name) const {
        if (!enchantments.empty()) World::Current().DicEnchant.Set(name, enchantments);
    }
};

// Under a name that nobody there has, in the order of the army.
Names Register(const std::vector<Traveller>& party) {
    DataManager& registry = DataManager::Instance();
    Names names;
    for (const Traveller& traveller : party) {
        const auto general = std::make_shared<GeneralInfo>(traveller.general);
        general->ThroneName = general->FormerName = ""; // no throne of this world is his
        while (registry.Generals.Contains(general->Name)) general->Name += NamesakeMark;
        // A taken name grows by the mark until it is free: X, X01, X0101. What follows must use
        // this final name, because enchantments and faces are kept by name.
        registry.SetGeneralInfo(general->Name, general);
        traveller.GiveEnchantmentsTo(general->Name);
        if (Utility::PresentFace(*general) != traveller.face) { // by that year's count he would be young again
            general->Face = traveller.face;
            OwnFaces::Instance().Generals.push_back(general->Name);
        }
        names.push_back(general->Name);
    }
    return names;
}

void FoundForce(const std::string& ruler, const Names& generals, CityInfo& seat) {
    DataManager& registry = DataManager::Instance();
    // Counted before the force is added, so it becomes the index of the new one: 8 forces there,
    // index 8 for this.
    const int last = registry.Kings.size();
    registry.AddForce(ruler, ChallengersFlag).Index = last;

    // Has to come before the city changes hands and the party moves in, or they would be driven
    // out as well.
    FleeFrom(seat); // a MOD may have given it a garrison
    seat.SetKing(ruler);
    seat.Major = seat.Wise = ruler;
    for (const std::string& name : generals) {
        General(name).SetKing(ruler);
        General(name).SetCity(seat.Name);
    }
}

// Strips one mark at a time and compares after each, so that a home name which itself ends in the
// mark is still found: X0101 matches both X01 and X.
bool IsNameOrMarked(std::string_view registered, std::string_view name) {
    while (registered != name && registered.ends_with(NamesakeMark)) registered.remove_suffix(NamesakeMark.size());
    return registered == name;
}

// By their names at home. They were registered last, so from the end they are met before their namesakes.
OrderedMap<std::string, Traveller> FindParty(const Names& homeNames) {
    OrderedMap<std::string, Traveller> party;
    Names registered = DataManager::Instance().Generals.Keys();
    std::ranges::reverse(registered);
    // Runs backwards like the registry. If A and A01 became A01 and A0101, then A01 takes A0101
    // first and A is left with A01; forwards, A would take A0101.
    for (auto name = homeNames.rbegin(); name != homeNames.rend(); ++name) {
        const auto found = std::ranges::find_if(registered, [&](auto& other) { return IsNameOrMarked(other, *name); });
        if (found == registered.end()) continue;
        party.Add(*name, Traveller(General(*found)));
        // Each record serves one name only. Names that find none are missing from the result,
        // which the caller must allow for.
        registered.erase(found);
    }
    return party;
}

// Replaces the figures instead of adding to them. What is not named here, such as his king and
// city, stays as the campaign has it.
void TakeGrowth(GeneralInfo& general, const Traveller& traveller) {
    using G = GeneralInfo;
    const GeneralInfo& grown = traveller.general;
    for (int G::*figure : {&G::Level, &G::Experience, &G::Strength, &G::Intellect, &G::BaseHP, &G::BaseMP,
                           &G::SoldierMax, &G::KnightMax, &G::DPWin, &G::DPLose})
        general.*figure = grown.*figure;
    general.SetCurHP(grown.CurHP());
    general.SetCurMP(grown.CurMP());
    general.SetSoldierCur(grown.SoldierCur());
    general.SetKnightCur(grown.KnightCur());
    // Assigned directly, because the figures copied above already contain what the gear adds.
    for (std::string G::*gear : {&G::Weapon, &G::Horse, &G::Thing}) general.*gear = grown.*gear;
    // What taking his gear off will subtract from those figures.
    general.UseTime = grown.UseTime;
    traveller.GiveEnchantmentsTo(general.Name);
}

XMLDataFuben RowOfEra(int era) {
    for (const auto& [gate, row] : LuaDataManager::Fuben)
        if (row->Index == era) return *row;
    return {}; // the MOD has changed since the game was saved
}

// The slots are used again and again, so that of a challenge which was saved long ago may hold another campaign.
bool IsCampaignOf(const Names& party) {
    // Meant for the world just loaded: each of the party must exist there and serve its current
    // king.
    const World& world = World::Current();
    return std::ranges::all_of(party, [&](const std::string& name) {
        const GeneralPtr general = world.DataManager.Generals.ValueOr(name);
        return general && general->King() == world.CurrentKing;
    });
}

} // namespace

Outcome EnterChallenge(const ArmyInfo& army, const XMLDataFuben& challenge, int backupSlot) {
    const std::string failure = "无法进入" + challenge.City + "副本：";
    // These checks stand before the load, while refusing still costs nothing.
    if (challenge.Index == 0 || !LuaDataManager::ReadEraCities(challenge.Index).Contains(challenge.ToCity))
        return Outcome::Refused(failure + "剧本" + std::to_string(challenge.Index) + "中没有" + challenge.ToCity);
    const Names homeNames = army.Generals;
    // Kept as a position, since his name may change on the way; Register returns the names in the
    // same order.
    const size_t commander = std::ranges::find(homeNames, army.Major) - homeNames.begin();
    if (commander == homeNames.size()) return Outcome::Refused(failure + "军中没有主将");
    std::vector<Traveller> party;
    for (const std::string& name : homeNames) party.emplace_back(General(name));

    GamePublic& game = GamePublic::Instance();
    // Read before LoadTimesInfo replaces the world, and written back afterwards along with the
    // years played.
    const std::string lastSave = game.AutomaticSave;
    const int years = EraInPlay::YearsPlayed();
    if (const Outcome begun = game.LoadTimesInfo(challenge.Index); !begun)
        return Outcome::Refused(failure + begun.text);
    game.FuBenID = challenge.Index;
    game.FuBenBackupIndex = backupSlot;
    game.FuBenYears = years;
    game.AutomaticSave = lastSave;
    game.FuBenGenerals = homeNames;
    game.IsFirstEnter = true;
    const Names names = Register(party);
    game.CurrentKing = names[commander];
    FoundForce(game.CurrentKing, names, City(challenge.ToCity));
    return {};
}

bool OpensGate(const GeneralInfo& commander, const XMLDataFuben& challenge) {
    return challenge.Thing.empty() || commander.Thing == challenge.Thing;
}

std::string WordOnGate(const XMLDataFuben& challenge) {
    return "古战场之门，主将携" + challenge.Thing + "可入";
}

std::string WordOnKey(const XMLDataFuben& challenge) {
    return challenge.Thing == GodDuelPrize ? "神仙下凡时独斗得胜，可得此物。" : "";
}

Outcome LeaveChallenge(bool hasWon) {
    World& world = World::Current();
    // Names, party, force and prizes are all collected here, because LoadRecord below discards the
    // world they come from.
    const Names names = world.FuBenGenerals;
    const std::string lastSave = world.AutomaticSave;
    const OrderedMap<std::string, Traveller> party = FindParty(names);
    const KingPtr force = world.DataManager.GetKingInfo(world.CurrentKing);
    const XMLDataFuben challenge = RowOfEra(world.FuBenID);

    const std::string failure = "进入副本前的备份（SAVE" + std::to_string(world.FuBenBackupIndex) +
                                ".bin）已无法使用，回不到原来的战局，请载入其他存档。\n";
    if (const Outcome loaded = RecordController::Instance().LoadRecord(world.FuBenBackupIndex); !loaded)
        return Outcome::Refused(failure + loaded.text);
    // Can only be asked once the slot is loaded, so on refusal the other campaign is already in
    // place.
    if (!IsCampaignOf(names)) return Outcome::Refused(failure + "它已被另一场战局的备份覆盖。");
    world.AutomaticSave = lastSave;
    // Losers get the campaign as it was saved, without growth or stock.
    if (!hasWon) return {};

    for (const std::string& name : names) {
        world.FuBenCompleteGenerals.push_back(name);
        if (const Traveller* traveller = party.Find(name)) TakeGrowth(General(name), *traveller);
        // Must follow TakeGrowth, which overwrites Strength: grown from 80 to 84 with a prize of 2
        // makes 86. Generals who were not found get the prize too.
        General(name).Strength += challenge.Strength;
    }
    KingInfo& king = King(world.CurrentKing);
    // A list parted by commas; items that the table does not know are left out.
    for (const std::string& item : SplitTrimmed(challenge.Award, ','))
        if (LuaDataManager::Item.Contains(item)) king.ObjectsAdd(item);
    if (force)
        for (const auto& [item, count] : force->ObjectsDic) king.ObjectsAdd(item, count);
    return {};
}
