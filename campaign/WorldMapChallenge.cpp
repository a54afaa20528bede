// From the gate of a challenge into it, and back to the campaign. The map stands still from the first question on, and
// the world is replaced in the same step as the screen.
#include "campaign/WorldMapControl.h"
#include "campaign/rules/Challenge.h"
#include "campaign/rules/Marches.h"
#include "config/LuaDataManager.h"
#include "core/GameStatesManager.h"
#include "engine/draw/Picture.h"
#include "records/RecordController.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "world/Invariants.h"
#include "world/Options.h"
#include "world/World.h"
#include "world/WorldMapPicture.h"

namespace {

constexpr const char* WordOnChallenge = "门后另起一局，灭尽群雄方胜，或须数年；\n半途而归，其间所得皆带不回。";

GameStatesManager& Screens() {
    return GameStatesManager::Instance();
}

// Not so when another game has been loaded meanwhile.
bool IsOnTheMap(const ArmyPtr& army) {
    return Screens().CurrentName() == "WorldMapState" && army->IsInPlay() && Holds(DataManager::Instance().Armys, army);
}

// A war holds on to its world until it is over.
bool MayLeaveChallenge() {
    const std::string screen = Screens().CurrentName();
    return World::Current().FuBenID != 0 && (screen == "WorldMapState" || screen == "InternalAffairsState");
}

void ReturnToCampaign(bool hasWon) {
    // A script may give up while something is being told.
    DialoguePanel::DestroyView();
    UIManager::Instance().DestroyAllView();
    const Outcome left = LeaveChallenge(hasWon);
    World& world = World::Current();
    Screens().ChangeState(!left                     ? "StartMenuState"
                          : world.CurrentMonth != 0 ? "WorldMapState"
                                                    : "InternalAffairsState");
    if (!left) return MessageBox::Show(left.text);
    WorldInspector::Instance().Inspect("after a challenge");
    if (Options::Current().IsAutoSave) RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX);
}

} // namespace

void WorldMapControl::OfferChallenge(ArmyPtr army, const std::string& gate) {
    if (IsUnattended) return;
    SetIsPause(true);
    SetCameraMoveToCity(gate, {});
    const XMLDataFuben row = LuaDataManager::Fuben.At(gate);
    const Callback resume{this, [this] { SetIsPause(false); }};
    if (!OpensGate(General(army->Major), row))
        return MessageBox::Show("主将需要携带" + row.Thing + "才可以进入" + row.City + "副本！\n" + WordOnKey(row),
                                resume);
    MessageBox::Show((row.Thing.empty() ? "是否" : "是否消耗一个" + row.Thing) + "进入" + row.City + "副本？\n" +
                         WordOnChallenge,
                     {this, [=, this] { OnFubenEnterOK(army, row); }}, resume);
}

// Nobody enters before the campaign is safe on the disk.
void WorldMapControl::OnFubenEnterOK(ArmyPtr army, const XMLDataFuben& challenge) {
    const GeneralPtr commander = DataManager::Instance().Generals.ValueOr(army->Major);
    if (!IsOnTheMap(army) || !commander || !OpensGate(*commander, challenge)) return SetIsPause(false);
    const auto spendKey = [commander, challenge] {
        if (!challenge.Thing.empty()) commander->RemoveGeneralThingProperty(std::exchange(commander->Thing, ""));
    };
    const auto stay = [this, commander, withKey = *commander] {
        *commander = withKey;
        SetIsPause(false);
    };
    const int slot = RecordController::Instance().GetFubenBackIndex();
    const auto enter = [=, this] {
        if (!IsOnTheMap(army)) return;
        spendKey();
        if (const Outcome entered = EnterChallenge(*army, challenge, slot); !entered)
            return MessageBox::Show(entered.text, {this, stay});
        Screens().ChangeState("InternalAffairsState");
        WorldInspector::Instance().Inspect("in a challenge");
    };
    const auto onSaved = [=, this](const Outcome& saved) {
        if (!IsOnTheMap(army)) return;
        if (!saved) return stay();
        SetIsPause(true);
        Screens().Prepare("InternalAffairsState");
        BehindCurtain(enter);
    };
    const GeneralInfo withKey = *commander;
    spendKey(); // in the campaign to which he returns
    RecordController::Instance().SaveRecord(slot, {this, onSaved});
    *commander = withKey; // who closes the window before the gate has opened still has it
}

void WorldMapControl::OnFubenOverHandle(const std::string& state) {
    if (state != "End" && state != "GameOver") return;
    SetIsPause(true);
    if (state == "End")
        MessageBox::Show("恭喜您成功挑战副本!", {this, [this] { EndChallenge(true); }});
    else
        MessageBox::Show("副本挑战失败! 胜败乃兵家常事,请大侠重新再来!", {this, &WorldMapControl::OnQuitFuben});
}

void WorldMapControl::OnQuitFuben() {
    EndChallenge(false);
}

void WorldMapControl::EndChallenge(bool hasWon) {
    if (!MayLeaveChallenge()) return;
    SetIsPause(m_isShown);
    Prefetch();
    // Only the backup knows its era; most have the common map.
    if (const PicturePtr map = Picture::Find(WorldMapPicture::OwnName(0))) map->Prefetch();
    BehindCurtain([hasWon, challenge = World::Current().RecordID] {
        if (MayLeaveChallenge() && World::Current().RecordID == challenge) ReturnToCampaign(hasWon);
    });
}
