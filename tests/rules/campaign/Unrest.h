/*
 * Keeps a campaign busy by sending armies out at random and computing the wars they run into. Play
 * tops up the armies, sends standing ones on and halts one, then moves them step by step and drops
 * those that are gone.
 */
#pragma once
#include "campaign/rules/Marches.h"
#include "campaign/rules/War.h"
#include "tests/rules/world/Verbs.h"
#include "world/Invariants.h"
#include "world/MyPathfinding.h"

// Kings without scripts: they send armies to any neighbour. Also for the benchmarks.
class Unrest {
public:
    // Until so many are under way, as far as garrisons can spare a man.
    void SendArmies(size_t count) {
        const Names cities = Game().DataManager.GetCityList();
        // The count of tries ends the search when no garrison can send anyone.
        for (int tries = 0; Game().DataManager.Armys.size() < count && tries < 500; ++tries) {
            CityInfo& city = City(m_random.Pick(cities));
            if (city.Generals.size() < 2 || city.King() == Game().CurrentKing) continue;
            const Names targets = MyPathfinding::Instance().GetNearbyCitys(city.Name);
            const std::string& target = m_random.Pick(targets);
            if (City(target).King() == Game().CurrentKing) continue;
            RestoreFully({city.Generals.back()});
            std::ignore = SendArmy(*MarchOut(city, {city.Generals.back()}), target);
        }
    }

    void Play(int steps, size_t armies) {
        SendArmies(armies);
        for (const ArmyPtr& army : Game().DataManager.Armys)
            if (army->State == ArmyInfo::Standing && !army->CityTo.empty()) std::ignore = SendArmy(*army, army->CityTo);
        if (!Game().DataManager.Armys.empty()) StandBy(*m_random.Pick(Game().DataManager.Armys));
        while (steps--) {
            // Goes through a copy, since a war may add armies to the list or take some out. One
            // that an earlier war has ended is still in the copy, hence IsInPlay.
            for (const ArmyPtr& army : std::vector(Game().DataManager.Armys)) {
                const Meeting meeting = army->IsInPlay() ? StepArmy(*army, 1 / 30.0f) : Meeting{};
                if (!meeting.city && !meeting.army) continue;
                WarHandover war = meeting.city ? Between(army, *meeting.city) : Between(army, meeting.army);
                Attack(war, true);
            }
            std::erase_if(Game().DataManager.Armys, [](const ArmyPtr& army) { return !army->IsInPlay(); });
        }
    }

private:
    // A fixed seed, so that the picks repeat from run to run.
    Random m_random{7};
};
