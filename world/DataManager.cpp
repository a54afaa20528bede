/*
 * Builds a campaign's registry from the era's tables, makes its records agree with one another,
 * and answers questions about them. Kings, cities and generals are loaded first, because CheckData
 * compares all three when it drops forces, staffs cities and frees generals; only then are forces
 * handed on whose ruler serves another. City and general lists are filtered in the order of their
 * map, while king lists are sorted by Index. Look-ups hand out the shared records themselves, so a
 * change made through one is seen by everyone.
 */
#include "world/DataManager.h"

#include "config/GlobalConfig.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "world/EraInPlay.h"
#include "world/ExchangeSort.h"
#include "world/GamePublic.h"
#include "world/Succession.h"
#include "world/events/HistoricalEventsManager.h"

namespace {

template<class Record, class Row>
void Build(OrderedMap<std::string, Shared<Record>>& records, const Table<Row>& table) {
    // Only the name reaches the new record, not the row. Clearing first means that a second call
    // starts afresh instead of mixing old records with new ones.
    records.Clear();
    for (const auto& [name, row] : table) records.Add(name, std::make_shared<Record>(name));
}

template<class Record> void Store(OrderedMap<std::string, Record>& records, const std::string& name, Record record) {
    // NamesWhere and the other loops over these maps dereference each record unchecked, so a null
    // must be stopped here.
    if (!record) throw std::invalid_argument("no record to store under \"" + name + "\"");
    records.Set(name, std::move(record));
}

template<class Record, class Test> Names NamesWhere(const OrderedMap<std::string, Record>& records, Test test) {
    Names names;
    for (const auto& [name, record] : records)
        if (test(*record)) names.push_back(name);
    return names;
}

template<class Test> Names KingsByIndex(const DataManager& registry, Test test) {
    std::vector<const KingInfo*> kings;
    for (const auto& [name, king] : registry.Kings)
        if (king->Active && name != KingInfo::Bandits() && !GamePublic::Instance().IsGod(name) && test(name))
            kings.push_back(king.get());
    // Swaps only for a strictly smaller Index, yet equals can still change places: A with 2, B
    // with 2 and C with 1 become C, B, A, because C trades places with A.
    ExchangeSort(kings, [](const KingInfo* first, const KingInfo* later) { return later->Index < first->Index; });
    Names names;
    for (const KingInfo* king : kings) names.push_back(king->Name);
    return names;
}

bool IsMortal(const GeneralInfo& general) {
    return !GamePublic::Instance().IsGod(general.King());
}

bool IsChoosable(const GeneralInfo& general) {
    return IsMortal(general) && !general.RowIn(LuaDataManager::NoSelectGeneral);
}

// An event that is still to happen will bring him in.
bool IsReserved(const GeneralInfo& general) {
    return HistoricalEventsManager::Instance().IsReserved(general.Name);
}

void DropForcesWithoutRuler(DataManager& registry) {
    // The names are gathered first and removed afterwards, so that the map does not change while
    // it is being walked.
    const Names lost = NamesWhere(registry.Kings, [&](const KingInfo& king) {
        const GeneralPtr ruler = registry.Generals.ValueOr(king.Name);
        // The bandits stay whatever their state. A captive still counts as serving, as GetPrisons
        // shows, so imprisonment alone does not cost a ruler his force here.
        return king.Name != KingInfo::Bandits() && (king.Generals.empty() || !ruler || !ruler->IsServing());
    });
    for (const std::string& name : lost) registry.Kings.Remove(name);
}

bool IsDeserted(const DataManager& registry, const CityInfo& city) {
    return !registry.Kings.Contains(city.King()) || city.Generals.empty();
}

// An era's table may name a commander whose own row puts him elsewhere, or out of play: the city's row wins,
// except over the ruler of another force.
void Staff(DataManager& registry, CityInfo& city) {
    // Must be settled before the posts are: below this line the city's king is known to exist and
    // there is at least one general to choose from.
    if (IsDeserted(registry, city)) return city.SetKing("");
    // The table's choice stands as long as both names have a record; if either has none, both
    // posts are chosen anew.
    if (!registry.Generals.Contains(city.Major) || !registry.Generals.Contains(city.Wise)) city.FindMajorWise();
    // The list holds copies of the two names, so they stay the same even if moving an officer
    // alters the city's posts.
    for (const std::string& name : {city.Major, city.Wise}) {
        const GeneralPtr officer = registry.GetGeneralInfo(name);
        // A ruler passes only in a city of his own; as the commander named for somebody else's
        // city he is left where he is.
        if (!officer || (officer->IsRuler() && name != city.King())) continue;
        officer->Status = GeneralStatus::Serving;
        officer->SetKing(city.King());
        officer->SetPrisoner("");
        officer->SetCity(city.Name);
    }
}

bool HasLostHisPlace(const DataManager& registry, const GeneralInfo& general) {
    if (!general.King().empty() && !registry.Kings.Contains(general.King())) return true;
    // A general without a city and a prisoner are judged by their force alone, which the line
    // above has done. For the rest, an unknown city or one without an owner means that the place
    // is lost.
    if (general.City().empty() || !general.Prisoner().empty()) return false;
    const CityPtr city = registry.Citys.ValueOr(general.City());
    return !city || city->King().empty();
}

// The city in which he would take service in this period of years; none when nobody calls him.
CityPtr CityThatCalls(const DataManager& registry, const GeneralInfo& general, size_t period) {
    // The period is an index into Pos, and a list too short for it gives no home. Without a home
    // nobody calls him, not even his kin, although they may then lead him to quite another city.
    const CityPtr home = period < general.Pos.size() ? registry.Citys.ValueOr(general.Pos[period]) : nullptr;
    if (!home) return nullptr;
    if (!general.LoyalKing.empty() && home->King() == general.LoyalKing) return home;

    const GeneralPtr parent = registry.Generals.ValueOr(general.Blood);
    const KingPtr king = parent && parent->IsServing() ? registry.GetKingInfo(parent->King()) : nullptr;
    // Reached only if the home city is not his LoyalKing's. The parent has to serve a known king
    // who holds at least one city, because the random pick below needs something to pick from.
    if (!king || king->Citys.empty()) return nullptr;
    const bool isAtHome = Holds(king->Citys, parent->City()); // neither on the march nor in a foreign prison
    return registry.GetCityInfo(isAtHome ? parent->City() : Random::Rules().Pick(king->Citys));
}

} // namespace

DataManager& DataManager::Instance() {
    return World::Current().DataManager;
}

void DataManager::InitDataManager() {
    InitKingsInfo();
    InitCitysInfo();
    InitGeneralsInfo();
    InitArmysInfo();
    // Has to precede the loop below, which dereferences each ruler unchecked: by then every force
    // but the bandits has a ruler with a record.
    CheckData();
    // An era's table may put a ruler into a foreign city, whose owner he then serves.
    for (const std::string& name : Kings.Keys())
        if (const GeneralPtr ruler = Generals.ValueOr(name); name != KingInfo::Bandits() && !ruler->IsRuler())
            TransferForce(name, FindHeir(name), Inheritance::Feuds);
}

void DataManager::InitKingsInfo() {
    Build(Kings, EraInPlay::Tables().King);
    AddBandits();
}

void DataManager::InitCitysInfo() {
    Build(Citys, EraInPlay::Tables().City);
}

void DataManager::InitGeneralsInfo() {
    Build(Generals, EraInPlay::Tables().General);
    // Comes after the kings have been built as well, because LinkKing also adds aliases to Kings.
    LinkNames();
}

void DataManager::LinkNames() {
    for (const auto& [name, general] : Generals) {
        for (const std::string& other : {general->ThroneName, general->FormerName})
            if (!other.empty()) Generals.AddAlias(name, other);
        LinkKing(*general);
    }
}

// Among kings only the former name becomes an alias, not the ThroneName. AddForce calls this too,
// so that a force founded later can be found in the same way.
void DataManager::LinkKing(const GeneralInfo& ruler) {
    if (!ruler.FormerName.empty()) Kings.AddAlias(ruler.Name, ruler.FormerName);
}

std::string DataManager::NameOfKing(std::string name) const {
    const KingPtr king = Kings.ValueOr(name);
    return king ? king->Name : name;
}

void DataManager::AddBandits() {
    if (Kings.Contains(KingInfo::Bandits())) return;
    // Counted before the bandits join, so with five kings in the table they get Index 5.
    const int kings = static_cast<int>(Kings.size());
    AddForce(KingInfo::Bandits(), Utility::GetDataInt(GlobalConfig::Data.TroopFlag)).Index = kings;
}

void DataManager::CheckData() {
    // The order of the passes matters. Staff judges a city by whether its king is still
    // registered, so lost forces go first; the generals come last, because HasLostHisPlace relies
    // on the final owners of the cities.
    DropForcesWithoutRuler(*this);
    for (const auto& [name, city] : Citys) Staff(*this, *city);
    // A later city may have taken an earlier one's commander.
    for (const auto& [name, city] : Citys) {
        // Example: two cities name the same man. The later one takes him away, and if he was the
        // only general of the earlier one, that city now loses its king.
        if (IsDeserted(*this, *city)) city->SetKing("");
        city->FindMajorWise();
    }
    for (const auto& [name, general] : Generals) {
        if (!general->IsServing() || !HasLostHisPlace(*this, *general)) continue;
        general->GoFree();
        general->SetCity("");
    }
}

CityPtr DataManager::GetCityInfo(const std::string& name) const {
    CityPtr city = Citys.ValueOr(name);
    if (!city) Log::Error("GetCityInfo:" + name);
    return city;
}

GeneralPtr DataManager::GetGeneralInfo(const std::string& name) const {
    GeneralPtr general = Generals.ValueOr(name);
    if (!general) Log::Error(name.empty() ? "武将不存在:" : "武将不存在, name=" + name);
    return general;
}

void DataManager::SetKingInfo(const std::string& name, KingPtr info) {
    Store(Kings, name, std::move(info));
}

// Replaces whatever force is stored under that ruler's name. The returned reference outlives this
// call because Kings shares ownership of the record.
KingInfo& DataManager::AddForce(const std::string& ruler, int flag) {
    const auto force = std::make_shared<KingInfo>();
    force->Active = true;
    force->Name = ruler;
    force->FlagNum = flag;
    SetKingInfo(ruler, force);
    if (const GeneralPtr general = Generals.ValueOr(ruler)) LinkKing(*general);
    return *force;
}

void DataManager::SetCityInfo(const std::string& name, CityPtr info) {
    Store(Citys, name, std::move(info));
}

void DataManager::SetGeneralInfo(const std::string& name, GeneralPtr info) {
    Store(Generals, name, std::move(info));
}

void DataManager::AddArmy(ArmyPtr army) {
    // No army and an army already listed are both passed over, so a repeated call does no harm.
    if (army && !Holds(Armys, army)) Armys.push_back(std::move(army));
}

void DataManager::RemoveArmy(ArmyPtr army) {
    // The entry stays in Armys, so the list keeps its size and order while others walk it. Whoever
    // reads the list has to ask IsInPlay, as FindArmyOf does.
    if (army) army->State = ArmyInfo::Removed;
}

ArmyPtr DataManager::FindArmyOf(const std::string& generalName) const {
    for (const ArmyPtr& army : Armys)
        if (army->IsInPlay() && (Holds(army->Generals, generalName) || Holds(army->Prisons, generalName))) return army;
    return nullptr;
}

void DataManager::ResetGeneralActive() {
    for (const auto& [name, general] : Generals) general->IsActive = true;
}

int DataManager::GetMaxLevel() const {
    // Remains the answer when the player has no king's record or no generals.
    int highest = 0;
    if (const KingPtr king = GetKingInfo(World::Current().CurrentKing))
        for (const std::string& name : king->Generals)
            if (const GeneralPtr general = GetGeneralInfo(name)) highest = std::max(highest, general->Level);
    return highest;
}

int DataManager::CountMen(const Names& generals) const {
    int men = 0;
    // A name without a record adds nothing to the sum, but is logged.
    for (const std::string& name : generals)
        if (const GeneralPtr general = GetGeneralInfo(name)) men += general->Men();
    return men;
}

Names DataManager::GetKingList() const {
    return KingsByIndex(*this, [](const std::string&) { return true; });
}

Names DataManager::GetCheakerKingList() const {
    return KingsByIndex(*this, [](const std::string& name) { return !LuaDataManager::NoSelectKing.Contains(name); });
}

Names DataManager::GetNormalCityList() const {
    return NamesWhere(Citys, [](const CityInfo& city) { return !GamePublic::Instance().IsGod(city.King()); });
}

Names DataManager::GetGeneralList() const {
    return NamesWhere(Generals, IsMortal);
}

Names DataManager::GetCheakerGeneralList() const {
    return NamesWhere(Generals, IsChoosable);
}

Names DataManager::GetCheakerGeneralRandomList() const {
    return NamesWhere(Generals, [](const GeneralInfo& general) {
        // Both figures count here, but only Strength in the _AD list, which begins above 120. A
        // man with Strength 110 is therefore in neither, and so is one with Strength 90 and
        // Intellect 105.
        return IsChoosable(general) && general.Strength <= 100 && general.Intellect <= 100;
    });
}

Names DataManager::GetCheakerGeneralRandomList_AD() const {
    return NamesWhere(Generals,
                      [](const GeneralInfo& general) { return IsChoosable(general) && general.Strength > 120; });
}

Names DataManager::GetSearchGeneralList() const {
    return NamesWhere(Generals, [](const GeneralInfo& general) {
        return !general.IsServing() && IsMortal(general) && !IsReserved(general);
    });
}

Names DataManager::GetPrisons() const {
    return NamesWhere(Generals,
                      [](const GeneralInfo& general) { return general.IsServing() && !general.Prisoner().empty(); });
}

Names DataManager::CheckGeneralGrowUp() {
    const std::vector<size_t> periods = GamePublic::Instance().CurrentPeriods();
    // Guards the call of front() below; of several current periods only the first decides where
    // somebody is called.
    if (periods.empty()) return {};
    Names joinedPlayer;
    // Changes take effect at once: a parent who enters service in this loop can already call a
    // child further down the list.
    for (const auto& [name, general] : Generals) {
        const bool isWaiting = general->Status == GeneralStatus::Absent || general->Status == GeneralStatus::Free;
        if (!isWaiting || !IsMortal(*general) || IsReserved(*general)) continue;
        const CityPtr city = CityThatCalls(*this, *general, periods.front());
        // The draw is made only for those who have a city to go to, so the others use up no such
        // number. A 49 lets him join, a 50 keeps him waiting for a later call.
        if (!city || DrawPercent() >= 50) continue;
        general->Status = GeneralStatus::Serving;
        general->SetPrisoner("");
        general->SetKing(city->King());
        general->SetCity(city->Name);
        if (city->King() == World::Current().CurrentKing) joinedPlayer.push_back(name);
    }
    return joinedPlayer;
}
