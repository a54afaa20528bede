#pragma once
#include "campaign/rules/Marches.h"
#include "world/ArmyInfo.h"

// An army that is being formed in a city. Only the moving of soldiers changes anything before it is sent.
class DispatchPlan {
public:
    explicit DispatchPlan(CityPtr city);

    CityPtr City;
    Names Listed;         // the garrison, in the order in which it is shown and served; at first the ruler is last
    Names Going, Staying; // in the order in which they were put there
    std::string ArmyMajor, ArmyWise, CityMajor, CityWise;
    bool TakesPrisoners = false;

    // Into the army or out of it. False for a sixth, who stays.
    bool Toggle(const std::string& name);
    // The strongest who are fit, have men and can be spared, with full ranks, under the ablest. False when there is
    // nobody.
    bool MusterBest();
    // For the player to read; empty when the army is full or nobody stays.
    std::string WhyOthersStay() const;
    // For the player to read, where nobody is nearly as strong as the realm's best man, or empty.
    std::string WhereTheBestIs() const;
    // Between those who go and the city's reservists, horsemen first.
    void FillUp();
    void HandBack();
    // Whoever holds an office holds it where he will be.
    void ProposeOfficers();
    // Who goes with the army and is abler than the city's own officer, who leads it; or empty.
    std::string AblerCommander() const;
    std::string AblerStrategist() const;
    // The army as it would set out, and to where it may go.
    ArmyInfo Prospect() const;
    Ways WaysOut() const;
    // When it is refused nothing has changed.
    Outcome Send(const std::string& target, const Names& detour = {});

private:
    std::string AblerThan(const std::string& named, const std::string& holder, int GeneralInfo::*figure) const;
};
