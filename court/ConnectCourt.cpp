/*
 * Hands the court's screens to the world, the doors and the battle as callbacks, so that those
 * reach them through their ports. It has to run before one of them asks for a court screen.
 */
#include "court/ConnectCourt.h"

#include "battle/BattlePorts.h"
#include "court/diplomacy/AllianceUIPanel.h"
#include "court/diplomacy/GiftUIPanel.h"
#include "court/family/RelationshipControl.h"
#include "court/items/ItemInfoViewControl.h"
#include "court/people/GeneralSelectPanel_New.h"
#include "ui/Doors.h"
#include "world/WorldScreens.h"

namespace {

// The forces' map may answer after the panel has closed.
template<class Panel> Handler<std::string> ToOpen(void (Panel::*take)(const std::string&)) {
    return [take](std::string kingName) {
        // The panel is looked up when the answer comes, not when the door is connected; without
        // one the name is dropped.
        if (const Ref<Panel> panel = Panel::Instance()) ((*panel).*take)(kingName);
    };
}

} // namespace

void ConnectCourt() {
    auto& world = WorldScreens::Instance();
    world.showItem = &ItemInfoViewControl::Show;
    world.chooseGeneral = [](const Names& generals, Handler<const std::string&> onChosen) {
        GeneralSelectPanel_New::Show(generals, [onChosen](std::string name) { onChosen(name); });
    };

    auto& doors = Doors::Instance();
    doors.SetAlliance = ToOpen(&AllianceUIPanel::SetAlliance);
    doors.SetAllianceEnemy = ToOpen(&AllianceUIPanel::SetEnemy);
    doors.SetGiftTarget = ToOpen(&GiftUIPanel::SetTarget);

    BattlePorts::Instance().courtshipDuelOver = &RelationshipControl::OnDuelOver;
}
