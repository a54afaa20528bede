/*
 * Gives the world its item view and its choice of a general, and the battle its callback for a
 * courtship duel; it must run before these are used.
 */
#include "court/CourtPorts.h"

#include "battle/BattlePorts.h"
#include "court/family/RelationshipControl.h"
#include "court/items/ItemInfoViewControl.h"
#include "court/people/GeneralSelectPanel_New.h"
#include "world/WorldScreens.h"

void ConnectCourt() {
    auto& world = WorldScreens::Instance();
    world.showItem = &ItemInfoViewControl::Show;
    world.chooseGeneral = [](const Names& generals, Handler<const std::string&> onChosen) {
        GeneralSelectPanel_New::Show(generals, [onChosen](std::string name) { onChosen(name); });
    };
    BattlePorts::Instance().courtshipDuelOver = &RelationshipControl::OnDuelOver;
}
