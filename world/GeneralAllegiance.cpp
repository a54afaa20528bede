// Whom a general serves, where he is and who holds him: each stands both in his record and in somebody's list.
#include "core/Random.h"
#include "world/DataManager.h"
#include "world/Succession.h"

namespace {

constexpr int LoyaltyOnJoining = 80;

DataManager& Registry() {
    return DataManager::Instance();
}

// The leader stands first in his list, others at the end, and nobody twice. SecondOf and the
// choice of a successor lean on this order.
void Enlist(Names& list, const std::string& name, const std::string& leader) {
    if (!Holds(list, name)) list.insert(name == leader ? list.begin() : list.end(), name);
}

void SetFree(const Names& prisoners) {
    for (const std::string& name : prisoners)
        if (const GeneralPtr prisoner = Registry().GetGeneralInfo(name)) prisoner->GoFree();
}

// Runs once a general is off the city's list. If others remain, the posts are filled anew. An
// emptied city loses its king, and its prisoners go free.
void AfterLeaving(CityInfo& city) {
    if (!city.Generals.empty()) return city.FindMajorWise();
    city.Major = city.Wise = "";
    if (city.King().empty()) return;
    city.SetKing("");
    SetFree(city.Prisons());
}

void AfterLeaving(const ArmyPtr& army) {
    if (!army->Generals.empty()) return army->FindMajorWise();
    army->State = ArmyInfo::Removed;
    // The army leaves the registry before its prisoners are freed. GoFree runs LeavePost, which
    // erases the name from the Prisons of the army it finds, and SetFree is still walking that
    // very list.
    std::erase(Registry().Armys, army);
    SetFree(army->Prisons);
}

// Who takes over when this general leaves the force that he rules; empty when it has nobody else, or he rules none.
std::string SecondOf(const GeneralInfo& general) {
    // Heirs follow the order of the force's list: the first name in it that is not his own.
    if (const KingPtr force = Registry().GetKingInfo(general.Name); force && general.IsRuler())
        for (const std::string& name : force->Generals)
            if (name != general.Name) return name;
    return "";
}

void Abdicate(const GeneralInfo& general) {
    // Must run while he still rules. The bandits' force is not handed on.
    if (general.IsRuler() && general.Name != KingInfo::Bandits())
        TransferForce(general.Name, SecondOf(general), Inheritance::Alliances);
}

// The ruler's city, unless he is on the march or a captive abroad.
std::string SeatOf(const KingInfo& force) {
    const GeneralPtr ruler = Registry().Generals.ValueOr(force.Name);
    return ruler && Holds(force.Citys, ruler->City()) ? ruler->City() : "";
}

// The ruler's army, else the force's first.
ArmyPtr MainArmyOf(const KingInfo& force) {
    if (ArmyPtr army = Registry().FindArmyOf(force.Name); army && army->King == force.Name) return army;
    for (const ArmyPtr& army : Registry().Armys)
        if (army->IsInPlay() && army->King == force.Name) return army;
    return nullptr;
}

} // namespace

// Moves him from one force's list to the other's. Only a serving general stands in such lists, so
// for others the call does nothing.
void GeneralInfo::SetKing(std::string kingName) {
    if (!IsServing()) return;
    kingName = Registry().NameOfKing(std::move(kingName));
    if (const KingPtr former = Registry().GetKingInfo(m_king)) std::erase(former->Generals, Name);
    // A title belongs to the force that gave it: it goes when he changes sides, but stays when the
    // same king is set again.
    if (!m_king.empty() && m_king != kingName) Title.clear();
    m_king = std::move(kingName);
    // A captive keeps the name of his own king but stands in no force's list until he is released.
    if (!m_prisoner.empty()) return;
    if (const KingPtr king = Registry().GetKingInfo(m_king))
        Enlist(king->Generals, Name, king->Name);
    else
        m_king.clear();
}

// Puts him in the city's list, or makes him a captive if the city belongs to another king. So the
// king has to be set before the city.
void GeneralInfo::SetCity(std::string cityName) {
    const CityPtr city = Registry().Citys.ValueOr(cityName);
    if (IsServing() && !city && !cityName.empty()) {
        // A serving general cannot stand in a city that does not exist. GoFree has already taken
        // him off every list, and the steps below then only blank his city.
        GoFree();
        cityName.clear();
    }
    if (const CityPtr former = Registry().Citys.ValueOr(m_city); former && IsServing())
        std::erase(former->Generals, Name);
    m_city = std::move(cityName);
    if (!IsServing() || !city) return;
    if (city->King() != m_king || !m_prisoner.empty())
        SetPrisoner(city->King());
    else
        Enlist(city->Generals, Name, city->Major);
}

// Sets or, with an empty name, ends his captivity.
void GeneralInfo::SetPrisoner(std::string kingName) {
    if (!IsServing()) return;
    m_prisoner = Registry().NameOfKing(std::move(kingName));
    // His own king is set again for the sake of the list: SetKing strikes him off while he is held
    // and enlists him once he is not.
    SetKing(m_king);
}

// Takes him out of the place where he is, city or army, and leaves his king alone.
void GeneralInfo::LeavePost() {
    if (!IsServing()) return;
    if (const CityPtr city = Registry().Citys.ValueOr(m_city)) {
        m_city.clear();
        // A captive is not among the city's Generals, so his going erases nothing and does not
        // upset the city's posts.
        if (std::erase(city->Generals, Name)) AfterLeaving(*city);
    } else if (const ArmyPtr army = Registry().FindArmyOf(Name)) {
        std::erase(army->Prisons, Name);
        if (std::erase(army->Generals, Name)) AfterLeaving(army);
    }
}

// The order matters: LeavePost and SetKing do nothing for a man who is not serving, so the status
// changes last.
void GeneralInfo::GoFree() {
    // LeavePost blanks the city. It is put back directly, without SetCity, so the free man stays
    // there without being enlisted.
    std::string city = m_city;
    LeavePost();
    SetKing("");
    m_king = m_prisoner = "";
    m_city = std::move(city);
    Status = GeneralStatus::Free;
}

void GeneralInfo::JoinToTheKing(std::string kingName) {
    const KingPtr force = Registry().GetKingInfo(kingName);
    if (!force || kingName == KingInfo::Bandits()) return GoFree();
    SetLoyal(LoyaltyOnJoining);
    // One who has a post in that force already leaves it only for the ruler's city.
    const bool hasPost = Holds(force->Generals, Name) && (!m_city.empty() || Registry().FindArmyOf(Name));
    // Without a seat to go to, or when he is in it already, he stays at his post and only his
    // loyalty has changed.
    if (const std::string seat = SeatOf(*force); hasPost && (seat.empty() || seat == m_city)) return;
    TakeService(kingName, Posting::AnyCity);
}

// Changing to no king, or to the bandits, is how a general dies. A name that is neither a king nor
// his own successor has no effect.
void GeneralInfo::ChangeTheKing(std::string kingName) {
    kingName = Registry().NameOfKing(std::move(kingName));
    if (kingName == m_king) return;
    if (kingName.empty() || kingName == KingInfo::Bandits()) {
        // His force passes to the next in line first, because GoFree takes away the standing by
        // which he rules.
        Abdicate(*this);
        GoFree();
        m_city.clear();
        Status = GeneralStatus::Executed;
    } else if (Registry().Kings.Contains(kingName) || kingName == SecondOf(*this)) {
        // If the new lord is his own second, this step is what makes that man a king, and the
        // former ruler then serves him.
        if (kingName != Name) Abdicate(*this);
        if (const GeneralPtr lord = Registry().Generals.ValueOr(kingName))
            kingName = lord->Name; // he may rule only now
        TakeService(kingName, Posting::FirstCity);
    }
}

void GeneralInfo::TakeService(const std::string& kingName, Posting posting) {
    // He leaves first, since this may empty a city and take its king away. The force and its
    // places are looked up only after that.
    LeavePost();
    const KingPtr force = Registry().GetKingInfo(kingName);
    if (!force) return GoFree();

    std::string place = SeatOf(*force);
    if (place.empty() && !force->Citys.empty())
        place = posting == Posting::AnyCity ? Random::Rules().Pick(force->Citys) : force->Citys.front();
    // Status and captivity are settled before SetKing and SetCity, which would otherwise ignore
    // him or leave him off the lists.
    Status = GeneralStatus::Serving;
    m_prisoner.clear();
    SetKing(kingName);
    SetCity(place);
    if (!place.empty()) return;
    // A force without a city takes him into its army. With no army either, he serves without a
    // post.
    if (const ArmyPtr army = MainArmyOf(*force)) army->Generals.push_back(Name);
}
