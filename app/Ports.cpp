#include "app/Ports.h"

#include "app/Configs.h"
#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "config/Language.h"
#include "court/CourtPorts.h"
#include "engine/view/Template.h"
#include "records/RecordController.h"
#include "ui/mods/Mods.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "ui/toolkit/MessageBox.h"
#include "world/WorldScreens.h"

namespace {

using Words = const std::string&;

void ShowMessage(Words text) {
    MessageBox::Show(text);
}

void ConnectBattle() {
    BattlePorts::Instance().say = &DialoguePanel::Show;
    WorldScreens::Instance().startDuel = [](Words opponent, Words own) {
        WarControl::Instance().SetEventSolo(opponent, own);
    };
}

} // namespace

void ConnectPorts() {
    Template::SetLanguageTexts([](int id) { return Utility::GetLanguageText(id); });
    ModPorts::Instance().ReloadConfigs = LoadConfigs;

    auto& records = RecordScreens::Instance();
    records.showTip = [](Words text) { FloatTipsControl::Show(text); };
    records.hideTip = &FloatTipsControl::Hide;
    records.showMessage = &ShowMessage;

    auto& world = WorldScreens::Instance();
    world.showMessage = &ShowMessage;
    world.ask = [](Words question, Callback onOK) { MessageBox::Show(question, onOK, {}); };
    world.say = [](Words general, Words line) { Say(general, line); };

    ConnectBattle();
    ConnectCourt();
}
