/*
 * Moves generals, armies and forces about through the world's own methods, so that tests get
 * states a campaign could reach. The free functions do single deeds on the current world. Turmoil
 * strings them together at random from a seed: a change picks a general and a deed, then replaces
 * rulers who are gone, and a year adds a full settlement, children and a new current king. Deeds
 * that don't fit the general picked simply do nothing.
 */
#pragma once
// What happens in a campaign, done with the world's own rules. Also for the benchmarks.
#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "world/GamePublic.h"
#include "world/Succession.h"

inline GamePublic& Game() {
    return GamePublic::Instance();
}

// They must be of one force.
inline ArmyPtr March(const Names& generals) {
    // King and city are read from the first general before anyone leaves his post, so the list
    // must not be empty. The route is a fixed pair of points, whatever CityTo is set to
    // afterwards.
    auto army = std::make_shared<ArmyInfo>();
    army->King = General(generals.front()).King();
    army->CityFrom = General(generals.front()).City();
    army->State = ArmyInfo::Marching;
    army->Route = {{10, 20, 0}, {30.5f, 40, 0}};
    for (const std::string& name : generals) General(name).LeavePost();
    army->Generals = generals;
    army->FindMajorWise();
    Game().DataManager.AddArmy(army);
    return army;
}

// Into the city or the army of the victor, who is of another force.
inline void Capture(const std::string& loser, const std::string& victor) {
    General(loser).LeavePost();
    General(loser).SetPrisoner(General(victor).King());
    General(loser).SetCity(General(victor).City());
    // A victor on the march has to carry the prisoner in his army's list, from which Arrive later
    // brings him into a city.
    if (const ArmyPtr army = Game().DataManager.FindArmyOf(victor)) army->Prisons.push_back(loser);
}

// As after a war: a force whose ruler is gone, or taken, passes to his heir or to the bandits.
inline void SettleSuccessions(bool alsoOfCaptives = true) {
    for (const std::string& king : Game().DataManager.GetKingList()) {
        // With alsoOfCaptives false a captive ruler keeps his force, and only kings who no longer
        // count as rulers are replaced.
        if (General(king).IsRuler() && (General(king).Prisoner().empty() || !alsoOfCaptives)) continue;
        const std::string heir = FindHeir(king);
        TransferForce(king, heir.empty() ? KingInfo::Bandits() : heir, Inheritance::Feuds);
    }
}

// Random changes that never run dry: the dead are born again, and free men found forces in empty cities.
class Turmoil {
public:
    explicit Turmoil(int seed) : m_random(seed) {}

    void Change() {
        ChangeOne();
        SettleSuccessions(false);
    }

    void Year(int changes) {
        for (int i = 0; i < changes; ++i) Change();
        // Settled before the draw, so that the current king is picked from the forces that remain.
        SettleSuccessions();
        Game().CurrentKing = Any(Game().DataManager.GetKingList());
        Game().DataManager.CheckGeneralGrowUp();
        Game().CheakNewChild();
        ++Game().CurrentYear;
    }

private:
    void ChangeOne() {
        GeneralInfo& general = General(Any(Game().DataManager.GetAllGeneralList()));
        if (general.IsRuler() && Game().IsGod(general.Name)) return; // no war unseats him
        const std::string king = Any(Game().DataManager.Kings.Keys());
        // Repeated cases weigh the choice: three numbers lead to a defeat, one to setting out. A
        // king without generals becomes an empty name, which makes case 0 the same call as case 4.
        switch (m_random.Range(0, 16)) {
        case 0:
        case 1: return general.ChangeTheKing(HasPlace(king) ? king : "");
        case 2:
        case 3: return general.JoinToTheKing(HasPlace(king) ? king : "");
        case 4: return general.ChangeTheKing("");
        case 5:
        case 6:
        case 7: return Defeat(general);
        case 8: return SetOut(general);
        case 9: return Arrive(general);
        case 10: return SettleSuccessions();
        case 11: return Rise(general);
        case 12: return Ally(king);
        default: return Thrive(general);
        }
    }

    std::string Any(const Names& names) { return names.empty() ? "" : m_random.Pick(names); }
    static bool HasPlace(const std::string& king) { return !King(king).Generals.empty(); }
    static bool IsAtLiberty(const GeneralInfo& general) { return general.IsServing() && general.Prisoner().empty(); }

    void Defeat(GeneralInfo& loser) {
        if (!IsAtLiberty(loser)) return;
        const GeneralInfo& victor = General(Any(Game().DataManager.GetAllGeneralList()));
        // Freeing a captive ruler may end forces in the middle of the capture; wars settle successions first.
        SettleSuccessions();
        // Compared only after settling, which may have given either man a new king. The test also
        // rules out a general capturing himself, as he shares his own king.
        if (IsAtLiberty(victor) && victor.King() != loser.King()) Capture(loser.Name, victor.Name);
    }

    void SetOut(GeneralInfo& general) {
        if (!IsAtLiberty(general) || general.City().empty()) return;
        SettleSuccessions();
        Names party = City(general.City()).Generals;
        // Cuts down a copy, so the city's own list stays whole until March takes the men from
        // their posts.
        party.resize(std::min<size_t>(party.size(), m_random.Range(1, 6)));
        March(party)->CityTo = Any(Game().DataManager.GetCityList());
    }

    void Arrive(GeneralInfo& general) {
        const ArmyPtr army = Game().DataManager.FindArmyOf(general.Name);
        CityInfo& city = City(Any(Game().DataManager.GetCityList()));
        if (!army || (!city.King().empty() && city.King() != army->King)) return;
        city.SetKing(army->King);
        // The braces copy both lists, so SetCity can't disturb the loop by changing the army.
        for (const Names& names : {army->Generals, army->Prisons})
            for (const std::string& name : names) General(name).SetCity(city.Name);
        city.FindMajorWise();
        Game().DataManager.RemoveArmy(army);
    }

    void Rise(GeneralInfo& founder) {
        CityInfo& city = City(Any(Game().DataManager.GetCityList()));
        if (founder.IsServing() || !city.King().empty()) return;
        // The force has to exist before the city and the founder are handed to it.
        Game().DataManager.AddForce(founder.Name, 0).Index = m_random.Range(0, 20);
        city.SetKing(founder.Name);
        founder.ChangeTheKing(founder.Name);
        city.FindMajorWise();
    }

    void Ally(const std::string& king) {
        const Names kings = Game().DataManager.Kings.Keys();
        const std::string partner = Any(kings), enemy = Any(kings);
        King(king).CheckAllianceTime();
        if (partner != king) King(king).AddAlliance(3, partner, enemy, Any(Game().DataManager.GetCityList()));
    }

    void Thrive(GeneralInfo& general) {
        if (!IsAtLiberty(general)) return;
        const std::string item = Any(LuaDataManager::Item.Keys());
        King(general.King()).ObjectsAdd(item, 2);
        std::ignore = general.TryUseItem(item);
        // The weapon's effect is taken off before its enchantment changes and put back after, so
        // that what is removed matches what was once added.
        general.RemoveGeneralThingProperty(general.Weapon);
        Game().SetEnchantNum(general.Name, general.Weapon, m_random.Range(0, 5));
        general.AddGeneralThingProperty(general.Weapon);
        for (int battle = 0; battle < 6; ++battle) {
            general.AddExperience();
            general.AddUseTime(general.Horse, 2);
        }
        general.GetTitle();
        general.SetTired(m_random.Range(0, 100));
        if (!Game().ListRelation.Contains(general.Name))
            Game().ListRelation.Add(general.Name, std::make_shared<RelationshipInfo>(RelationshipInfo{
                                                      general.Name, general.King(), Game().CurrentKing, 100}));
    }

    // Shared by all draws: one draw more or less shifts everything that follows for the same seed.
    Random m_random;
};
