/*
 * Fills a city from the era's table, ties it to its king and derives its level and limits. The
 * registry is the shared state: SetKing edits the kings' own city lists, and prisoners are found
 * by walking all generals.
 */
#include "world/CityInfo.h"

#include "core/Numbers.h"
#include "world/Commanders.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"

using Utility::GetDataInt;

CityInfo::CityInfo(const std::string& name) : Name(name) {
    const auto row = EraInPlay::Tables().City.GetInfoByName(name);
    if (!row) return;
    SetKing(row->KING);
    Major = row->MAJOR;
    Wise = row->WISE;
    Population = GetDataInt(row->POPULATION);
    Defense = GetDataInt(row->DEFENSE);
    SetMoney(GetDataInt(row->MONEY));
    Pos = Utility::GetPoint(row->POS);
    FlagPos = Utility::GetPoint(row->FLAGPOS);
    SHAPE = row->SHAPE;
    Rate = GetDataInt(row->RATE);
    Flags = GetDataInt(row->FLAGS);
    IsHide = Holds(GamePublic::Instance().ListHideCitys, name);
    // Both limits depend on fields set above, Rate and Population, so they come last.
    CheckGeneralMax();
    CheckReservistMax();
}

bool CityInfo::IsCapital() const {
    const KingPtr holder = DataManager::Instance().GetKingInfo(m_king);
    return holder && EraInPlay::CapitalOf(Name) == holder->FlagNum; // a king's heirs keep his flag
}

void CityInfo::SetKing(std::string kingName) {
    const DataManager& registry = DataManager::Instance();
    // The former king loses the city first, so it never stands in two lists through this call.
    if (const KingPtr former = registry.GetKingInfo(m_king)) std::erase(former->Citys, Name);
    const KingPtr king = registry.GetKingInfo(kingName);
    m_king = king ? king->Name : "";
    if (king && !Holds(king->Citys, Name)) king->Citys.push_back(Name);
}

Names CityInfo::Prisons() const {
    Names held;
    for (const auto& [name, general] : DataManager::Instance().Generals) {
        if (general->Prisoner().empty() || general->City() != Name) continue;
        // Asking for the list also hands prisoners of a former owner to the present one.
        if (!m_king.empty() && general->Prisoner() != m_king) general->SetPrisoner(m_king);
        held.push_back(name);
    }
    return held;
}

int CityInfo::TotalSoldier() const {
    return DataManager::Instance().CountMen(Generals);
}

int CityInfo::GetCityLevel() const {
    if (Rate == 0) return 0;
    if (Population <= 30000) return 1;
    if (Population < 240000) return 2;
    return Population < 520000 ? 3 : 4;
}

void CityInfo::CheckGeneralMax() {
    constexpr int RoomByLevel[] = {20, 20, 30, 40, 50};
    GeneralMax = RoomByLevel[GetCityLevel()];
}

void CityInfo::CheckReservistMax() {
    // 200000 people allow 200 reservists; 50000 would give 50 and are raised to 150.
    ReservistMax = Population <= 10000 ? 100 : std::clamp(Population / 1000, 150, 500);
}

void CityInfo::FindMajorWise() {
    // A city without owner or garrison keeps the names it has.
    if (Generals.empty() || m_king.empty()) return;
    Major = ChooseCommander(Generals, Major, m_king);
    Wise = ChooseStrategist(Generals, Wise);
}
