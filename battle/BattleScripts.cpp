// What scripts see of a battle.
#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Pace.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "config/ScriptRows.h"
#include "core/script/Bind.h"
#include "engine/draw/Picture.h"
#include "engine/draw/SpriteRenderer.h"
#include "world/DataManager.h"

DESCRIBE(WarStatesManager, ChangeState)
DESCRIBE(WarSceneView, m_cameraFloor, m_cameraBackgroud, m_foreground, m_midground, m_background, m_manRoot)
DESCRIBE(WarControl, m_spawnPointLeft, m_spawnPointRight, m_statesManager, SetGeneralName, PreLoadResource,
         EnterWarScene, Initialize, UnInitialize, Update, IsPause, m_leftGeneralSword, m_rightGeneralSword,
         GetAideGroupSkill, leftGeneral, rightGeneral, m_aideLeft, m_aideRight, leftSoliders, rightSoliders,
         soliderMinPosLeft, soliderMaxPosRight, AddSolider, AddFrontSolider, AddBackSolider, RemoveSolider,
         GetRandomSolider, GetArmyCentrePoint, GetSoldierPoints, SetSoldierMagicLock, CheckArmyMorale,
         OnGenenralHitChecking, OnSoliderHitChecking, m_warScene, m_cameraPosCur, m_isCameraMoving, m_camearFollow,
         SetCameraPosition, SetCameraMoveTo, SetCameraMoveToLua, SetArmyIdle, SetFrontArmyRun, SetFrontArmyBack,
         SetArmyDisperse, SetArmyFallIn, SetArmyProtectGeneral, SetGeneralAssault, SetArmyAssault, SetArmyEscape,
         SetHeZhuDiJunRun, OnGeneralDead, OnWarResult, WarOverResult, IsSolo, IsEventSolo, SetEventSolo)
COMPUTED(WarControl, state, CameraPosition)
DESCRIBE(HumanEntity, side, manType, isEscape, isRunning, locationX, locationY, Position, SetPosition, GetStateName,
         IsDead, Update, CheckLocationState, CheckCanFight, SetIdle, SetRun, SetEscape, SetOnFire, OnDefenseFinish,
         OnPainFinish, OnAttackFinish, PlayAnimationWait, PlayAnimationWalk, PlayAnimationAttack, PlayAnimationDeath,
         BackAnimation, GetCurrentAnimationName)
DESCRIBE(GeneralControl, m_generalName, isStopped, isFighting, isHitFront, armyAssaultFlag, m_isRunBack, m_isHitByMagic,
         m_isCheck, m_isMagicCheck, m_weapon, m_horse, m_animWeapon, m_animHorse, m_spriteWeapon, m_spriteHorse,
         m_animGeneralData, m_animWeaponData, m_animHorseData, GetArmyAssaultFlag, SetArmyAssault, OnDamage, OnSecKill,
         PlayAnimationSpell1, PlayAnimationPain, PlayAnimationShot1)
DESCRIBE(SoldierControl, ID, m_forceName, m_isCavalry, life, m_isMagicLock, runState, targetPosition, randomRunPos,
         isOnRandomRun, randomRunRange, targetEnemy, timeCoolDown, hitDistance, hitDistance1, checkTargetDistance1,
         timeRangeWeapon, isRangeFight, isParrying, isFighting, hadCheckAttack, isOnFightPosition, dieBodyStep,
         targetLocationX, targetLocationY, timeTick, deadBodyOffset, RangeSolidersFightCheck, SetFight, SetMovingBack,
         SetRandomRun, SetOnMagicLock, SetTargetEnemy, GetTargetEnemy, OnDamage)

SCRIPT_CLASS(WarStatesManager)
SCRIPT_CLASS(WarSceneView)
SCRIPT_CLASS(WarHandover)

SCRIPT_CLASS(WarControl, WarHandover)
SCRIPT_MORE(WarControl) {
    script.Constant("CAMERA_POS_MAX_X", CAMERA_POS_MAX_X);
    script.Constant("CAMERA_POS_MAX_Z", CAMERA_POS_MAX_Z);
    script.Constant("MAN_POS_MAX_X", MAN_POS_MAX_X);
    script.Constant("MAN_POS_MAX_Z", MAN_POS_MAX_Z);
    script.Constant("LOCATION_STEP_X", LOCATION_STEP_X);
    script.Constant("LOCATION_STEP_Z", LOCATION_STEP_Z);
    script.Constant("GENERAL_POINT_FRONT", GENERAL_POINT_FRONT);
    script.Constant("GENERAL_POINT_BACK", GENERAL_POINT_BACK);
    // Both scales are read through a function whenever a script asks, while the constants above
    // are handed over as values here.
    script.Field("SCALE_LEFT", [] { return SCALE_LEFT; });
    script.Field("SCALE_RIGHT", [] { return SCALE_RIGHT; });

    script.Add("GetLocationPositionX", &Grid::ColumnOf);
    script.Add("GetLocationPositionY", &Grid::RowOf);
    script.Method("GetLocationFlag", [](WarControl& war, int x, int y) { return war.Cells().At({x, y}); });
    script.Method("GetLocationSide", [](WarControl& war, int x, int y) { return war.Cells().SideAt({x, y}); });
    // The span begins and ends at column x, so it asks about the single cell in row y.
    script.Method("GetLocationIsEnemy", [](WarControl& war, Side side, int x, int y) {
        return war.Cells().HoldsEnemyOf(side, {x, x, y});
    });
    // All three names lead to the same EndDuel, so it makes no difference which of them a script
    // calls for which kind of duel.
    for (const char* name : {"EndEventSolo", "EndInternalAffairsSolo", "EndMarrySolo"})
        script.Add(name, &WarControl::EndDuel);
    // (side, damage, middle, width, isFire), and then a depth if it is no square; or (side, damage, Rect, isFire),
    // whose y and height lie along z
    script.Method("OnMagicHitChecking", [](WarControl& war, Side side, int damage, Value where, Value fourth,
                                           Value isFire, std::optional<int> depth) {
        // Anything but a Vec3 in third place is read as a Rect. Then the fourth argument is the
        // fire flag, and whatever follows it is ignored.
        if (!where.If<Vec3>())
            return war.OnMagicHitChecking(side, damage, FromValue<Rect>(where), FromValue<bool>(fourth));
        // From here on the fourth argument is the width and the fifth the fire flag. The middle's
        // height, its y, is not used.
        const Vec3 middle = where.Vector();
        // Without a depth the region is as deep as it is wide.
        const int width = FromValue<int>(fourth), deep = depth.value_or(width);
        // The halves are whole numbers, so an odd width reaches one unit further to the right: a
        // middle.x of 100 and a width of 5 give a region from 98 to 103. The depth does the same
        // along z, which the Rect holds as its y.
        const Rect region{middle.x - width / 2, middle.z - deep / 2, float(width), float(deep)};
        return war.OnMagicHitChecking(side, damage, region, FromValue<bool>(isFire));
    });
    // (general, general), or ({ Name1 = { Value = general }, Name2 = ... }) as an event has it
    script.Method("SetEventSolo", [](WarControl& war, Value first, std::string second) {
        // A table in first place brings both names itself, and `second` is then ignored. Otherwise
        // the first value is taken as the name of a general.
        if (!first.IsTable()) return war.SetEventSolo(first.Text(), second);
        war.SetEventSolo(first["Name1"]["Value"].Text(), first["Name2"]["Value"].Text());
    });
    // Has the pictures of an animation decoded before it is shown.
    script.Add("LoadResource", [](std::string directory, std::string animation) {
        // Only the decoding is asked for here; nothing is shown and nothing is handed back to the
        // script.
        for (const PicturePtr& picture : AnimationComponent::PicturesOf(directory, animation)) picture->Prefetch();
    });
    // Kept as an empty method so that a script which calls it can go on.
    script.Method("WaitforMagicMoveToGeneral", [](WarControl&) {}); // the wait leads to nothing
    // (position, function) or (position, seconds, function)
    script.Method("SetCameraMoveToCS", [](WarControl& war, Vec3 position, Value second, Callback third) {
        // The second argument decides. With (position, 2, f) it is a number of seconds, and f
        // follows the move; with (position, f) it is the function itself, and a third argument is
        // ignored. Nil takes the second way too, so a script may leave out the function.
        if (!second.IsNil() && !second.IsFunction())
            war.SetCameraMoveIn(position, FromValue<float>(second), third);
        else
            war.SetCameraMoveTo(position, FromValue<Callback>(second));
    });
}

SCRIPT_CLASS(HumanEntity)
SCRIPT_MORE(HumanEntity) {
    // Scripts give the state by its name, and read it back as a name from `state` below; that
    // field has no setter, so a change has to go through this call.
    script.Add("ChangeState", &HumanEntity::ChangeStateNamed);
    script.Field("state", &HumanEntity::GetStateName);
    // A script gets a Ref to the owner of the man, not the man himself.
    script.Field("EntityObject", [](HumanEntity& man) -> Ref<Object> { return man.Owner(); });
    // Both names answer the same object, so what a script does through one shows through the
    // other.
    script.Alias("transform", "EntityObject");
    // Gestures that only generals have, and what not every man can do.
    for (const char* name : {"PlayAnimationSpell1", "PlayAnimationSpell2", "PlayAnimationPain", "PlayAnimationDefense",
                             "PlayAnimationWin", "SetFight"})
        script.Method(name, [](HumanEntity&) {});
}

SCRIPT_CLASS(GeneralControl, HumanEntity)
SCRIPT_MORE(GeneralControl) {
    // With a setter beside the getter, a script can put another record in place of the general's
    // own. Code that keeps a reference to the old record across a script call would miss that.
    script.Field(
        "m_generalInfo", [](GeneralControl& general) { return general.m_generalInfo; },
        [](GeneralControl& general, GeneralPtr record) { general.m_generalInfo = record; });
    // A second name for the flag that HumanEntity already offers as isEscape; both reach the same
    // member, so they cannot disagree.
    script.Add("m_isEscape", &HumanEntity::isEscape);
    // Called on the right general it does nothing, so a script may call it on either without
    // asking for the side first.
    script.Method("CheckLeftGeneralMagicRelease", [](GeneralControl& general) {
        if (general.side == Side::Left) general.CheckMagicRelease();
    });
    // For generals these names replace the empty gestures given to every HumanEntity. Spell2 plays
    // the same as Spell1, the three shots are one, and a winner merely stands as if he waited.
    // SetFight and PlayAnimationDefense are not named again and stay empty for him.
    script.Alias("PlayAnimationSpell2", "PlayAnimationSpell1");
    script.Alias("PlayAnimationShot2", "PlayAnimationShot1");
    script.Alias("PlayAnimationShot3", "PlayAnimationShot1");
    script.Alias("PlayAnimationWin", "PlayAnimationWait");
    script.Constant("RUN_SPEED", RUN_SPEED);
    script.Constant("HIT_DISTANCE", 48);
    script.Constant("POINT_FRONT", GENERAL_POINT_FRONT);
    script.Constant("POINT_BACK", GENERAL_POINT_BACK);
}

namespace {

// The picture rows of a soldier, which his figure has no use for.
template<auto Blue, auto Red, class Rows> auto ModelOf(const SoldierControl& soldier, const Rows& rows) {
    // The soldier must have his m_forceData by now, since it is read without a test.
    const DataForce& kind = *soldier.m_forceData;
    // The right side is blue and any other red. Rows are found by the number written as text: a
    // soldier on the right whose kind has 12 in the Blue column gets the row "12".
    return rows.Get(std::to_string(soldier.side == Side::Right ? kind.*Blue : kind.*Red));
}

} // namespace

SCRIPT_CLASS(SoldierControl, HumanEntity)
SCRIPT_MORE(SoldierControl) {
    // Nothing is stored: the row is looked up at each reading, so it follows a change of
    // m_forceData or m_isCavalry at once.
    script.Field("m_animData", [](SoldierControl& soldier) {
        const auto& rows = LuaDataManager::ThingsSoldier;
        // Riders have ID columns of their own, but their rows stand in the same table as those of
        // the men on foot.
        return soldier.m_isCavalry ? ModelOf<&DataForce::BlueCavalryID, &DataForce::RedCavalryID>(soldier, rows)
                                   : ModelOf<&DataForce::BlueID, &DataForce::RedID>(soldier, rows);
    });
    // m_isCavalry is not asked here, so a man on foot gets an answer by the same columns.
    script.Field("m_animHorseData", [](SoldierControl& soldier) {
        return ModelOf<&DataForce::BlueDeadHorseID, &DataForce::RedDeadHorseID>(soldier,
                                                                                LuaDataManager::ThingsDeadHorse);
    });
    // ModelOf wants a column for each side. A thrown weapon looks the same on both, so the one
    // column is given twice.
    script.Field("m_animWeaponData", [](SoldierControl& soldier) {
        return ModelOf<&DataForce::ThrownWeaponID, &DataForce::ThrownWeaponID>(soldier,
                                                                               LuaDataManager::ThingsThrownWeapon);
    });
    // A kind set here also changes what the three picture fields above answer, because they start
    // from it.
    script.Field(
        "m_forceData", [](SoldierControl& soldier) { return soldier.m_forceData; },
        [](SoldierControl& soldier, Shared<DataForce> kind) { soldier.m_forceData = kind; });
    // The target is tested before its manType, so a soldier without one answers false. What a
    // script writes here is dropped without an error.
    script.Field(
        "isEnemyGeneral",
        [](SoldierControl& soldier) { return soldier.targetEnemy && soldier.targetEnemy->manType == ManType::General; },
        [](SoldierControl&, bool) {}); // it follows from the target
    // Scripts may ask for the place by these methods or by the fields locationX and locationY;
    // both give the same numbers.
    script.Method("GetLocationX", [](SoldierControl& soldier) { return soldier.locationX; });
    script.Method("GetLocationY", [](SoldierControl& soldier) { return soldier.locationY; });
    script.Method("GetAnimationTime", [](SoldierControl&, std::string) { return 0; }); // his blow keeps its own time
}
