/*
 * Lists the player's generals who may be punished, and carries out exile or death.
 */
#include "court/rules/Punishment.h"

#include "court/rules/Player.h"
#include "world/DataManager.h"

Names PunishableGenerals() {
    Names names = PlayerForce().Generals;
    std::erase_if(names, [](const std::string& name) {
        // An empty city must be ruled out before City looks it up.
        const std::string& city = General(name).City();
        return name == PlayerKing() || city.empty() || City(city).Major == name || City(city).Wise == name;
    });
    return names;
}

void Punish(const std::string& name, Punishment punishment) {
    GeneralInfo& general = General(name);
    // A captive ruler's force must pass on.
    if (general.IsRuler()) general.ChangeTheKing("");
    general.GoFree();
    general.SetCity("");
    // Both punishments free him and clear his city; only the status differs.
    general.Status = punishment == Punishment::Death ? GeneralStatus::Executed : GeneralStatus::Absent;
}
