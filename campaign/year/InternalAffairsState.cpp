#include "campaign/year/InternalAffairsState.h"

#include "core/SoundController.h"
#include "core/pack/ResourcesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "court/people/InternalAffairsPanel_New.h"
#include "records/RecordController.h"
#include "world/GamePublic.h"

void InternalAffairsState::Prepare() {
    InternalAffairsPanel_New::Prefetch();
}

void InternalAffairsState::OnEnter() {
    const GamePublic& game = GamePublic::Instance();
    if (game.IsAutoSave && !game.IsLoadRecord)
        RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX);
    LuaFunctionHelper::CallFunction("InternalAffairsState.OnEnter");
    InternalAffairsPanel_New::Show();
    SoundController::Instance().PlayBackgroundMusic("14");
}

void InternalAffairsState::OnExit() {
    InternalAffairsPanel_New::DestroyView();
    ResourcesManager::Instance().UnloadUnusedAssets();
}
