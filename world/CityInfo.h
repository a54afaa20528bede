#pragma once
#include "engine/Describe.h"
#include "engine/Geometry.h"
#include "world/Pointers.h"

// One place on the world map: a pass, a town or a city.
class CityInfo {
public:
    CityInfo() = default;
    // From the era's table. Its owner must be in the registry.
    explicit CityInfo(const std::string& name);

    std::string Name;
    int Rate = 0;            // 0 and 1: a pass; above 2: a town or city
    std::string Major, Wise; // commander and strategist
    int Population = 0, Defense = 0;
    Vec3 Pos, FlagPos; // map units, y downwards
    int GeneralMax = 0, Reservist = 0, ReservistMax = 0;
    int Flags = 0, AutonomyType = 0; // for scripts
    std::string SHAPE;               // its own picture, if any
    bool IsHide = false;
    Names Generals; // the garrison, no prisoners; kept by GeneralInfo

    const std::string& King() const { return m_king; }
    // Keeps the kings' lists of cities in step. An unknown king leaves it without owner.
    void SetKing(std::string kingName);
    int Money() const { return m_money; }
    void SetMoney(int money) { m_money = money < 0 ? 0 : money; }

    // Who is held here. They pass to the city's owner.
    Names Prisons() const;
    int TotalSoldier() const;

    bool IsPass() const { return Rate == 0 || Rate == 1; }
    bool IsCapital() const; // its realm's king had his seat here when the era began

    // 0 to 4.
    int GetCityLevel() const;
    // After a change of its population.
    void CheckGeneralMax();
    void CheckReservistMax();
    // Replaces a commander or strategist who is not in the garrison.
    void FindMajorWise();

private:
    std::string m_king;
    int m_money = 0;
};
DESCRIBE(CityInfo, Name, King, Rate, Major, Wise, Population, Money, Pos, FlagPos, GeneralMax, Reservist, ReservistMax,
         Defense, AutonomyType, SHAPE, IsHide, Flags, Generals, SetKing, GetCityLevel, IsPass, IsCapital,
         CheckGeneralMax, CheckReservistMax, FindMajorWise)
COMPUTED(CityInfo, Prisons, TotalSoldier)
