// What a script needs to cast a magic, or to be one.
#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "core/script/Bind.h"
#include "magic/MagicControl.h"
#include "magic/Piece.h"
#include "ui/toolkit/Tweens.h"

DESCRIBE(MagicControl, m_side, m_script, m_isCheckGeneral, SetMagic, OnMagicOver, GetIsNoCameraFollow,
         GetMagicGroupInfo, GetMagicAnimSeq)

SCRIPT_CLASS(MagicControl)
SCRIPT_MORE(MagicControl) {
    // A script may assign nil here, which arrives as an empty optional and is stored as a null
    // row: the same state as when all magics have ended.
    script.Field(
        "m_magicInfo", [] { return MagicControl::Instance().m_magicInfo; },
        [](std::optional<Shared<DataMagic>> row) { MagicControl::Instance().m_magicInfo = row.value_or(nullptr); });
    // This count and the next live in WarControl. Scripts reach them through MagicControl, but
    // there is no second copy to keep in step.
    script.Field(
        "m_maxSoldier", [] { return WarControl::Instance().m_maxSoldier; },
        [](int men) { WarControl::Instance().m_maxSoldier = men; });
    script.Field(
        "m_hitSoldier", [] { return WarControl::Instance().m_hitSoldier; },
        [](int men) { WarControl::Instance().m_hitSoldier = men; });
    // Does nothing, but a script that calls it still finds a function.
    script.Add("LoadConfig", [] {});
    // In mid-battle too, so it gives the battle back.
    script.Method("UnInitialize", [](MagicControl& magics) {
        magics.UnInitialize();
        magics.OnMagicOver("");
    });
    script.Add("GetEnemySide", &Other);
    script.Add("GetThingsMagicInfo",
               [](std::string sequence) { return LuaDataManager::ThingsMagic.GetInfoByName(sequence); });
    script.Add("ReduceGeneralSword", [](Side side) { WarControl::Instance().ReduceGeneralSword(side); });
}

SCRIPT_MORE(Utility) {
    // (sequence, position, isLoop) or (parent, directory, animation, isLoop)
    script.Add(
        "AddMagicAnimationObject", [](Value first, Value second, Value third, bool isLoop) -> Ref<AnimationComponent> {
            // The first argument tells the two forms apart: a string or a number is a sequence,
            // anything else must be the parent object.
            if (!first.If<std::string>() && first.GetKind() != Value::Kind::Number)
                return Utility::AddAnimationObject(FromValue<Ref<Object>>(first), second.Text(), third.Text(), isLoop);
            Object& field = *WarControl::Instance().m_warScene->m_manRoot;
            // In this form the loop flag is the third argument and the fourth is ignored. The
            // script gets the animation and not the piece, so both forms return the same type.
            return Piece::Make(field, Clip::OfModel(first.Text()), second.Vector(), FromValue<bool>(third)).Animation;
        });
}
