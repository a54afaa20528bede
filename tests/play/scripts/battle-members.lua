-- All that a script may touch in a battle answers; what the battle never sets is nil.
play.wait_for("StartMenu")
assert(GamePublic.LoadTimesInfo(1))
play.battle("白起", "廉颇", "Grass", 40)
local war, magic, wise = WarControl.Instance, MagicControl.Instance, WiseControl.Instance
play.wait_for(function() return war.state == "WarStatesRunning" end, 20)

-- A * follows what may be nil, a - what can only be read. Everything else is written back as it was read.
local function fields(object, names)
    for name, mark in names:gmatch("([%w_]+)([*-]?)") do
        local value = object[name]
        assert(value ~= nil or mark == "*", name .. " is nil")
        if mark ~= "-" then object[name] = value end
    end
end

fields(war, [[m_generalNameLeft m_generalNameRight m_spawnPointLeft m_spawnPointRight m_statesManager- leftGeneral
    rightGeneral m_aideNameLeft m_aideNameRight m_aideLeft* m_aideRight* leftSoliders rightSoliders m_warScene
    m_cameraPosCur m_isCameraMoving soliderMinPosLeft soliderMaxPosRight WarResult WarType LeftArmy RightArmy LeftCity
    RightCity IsEscape Terrain m_camearFollow IsPause IsSolo state-]])
fields(WarControl, [[CAMERA_POS_MAX_X- CAMERA_POS_MAX_Z- MAN_POS_MAX_X- MAN_POS_MAX_Z- LOCATION_STEP_X-
    LOCATION_STEP_Z- GENERAL_POINT_FRONT- GENERAL_POINT_BACK- SCALE_LEFT- SCALE_RIGHT-]])
local general, soldier = war.rightGeneral, war.rightSoliders[0]
local man = "side manType isEscape isRunning locationX locationY transform- EntityObject- state- "
fields(general, man .. [[m_generalName m_generalInfo m_weapon* m_horse* m_animGeneralData* m_animWeaponData*
    m_animHorseData* m_animWeapon* m_animHorse* m_spriteWeapon* m_spriteHorse* isStopped isFighting isHitFront
    armyAssaultFlag m_isHitByMagic m_isRunBack m_isCheck m_isMagicCheck m_isEscape RUN_SPEED- HIT_DISTANCE- POINT_BACK-
    POINT_FRONT-]])
fields(soldier, man .. [[ID m_forceName m_isCavalry m_animData- m_forceData isFighting isParrying hadCheckAttack
    isOnFightPosition isOnRandomRun isRangeFight runState randomRunPos dieBodyStep timeCoolDown timeTick timeRangeWeapon
    targetEnemy* isEnemyGeneral targetPosition targetLocationX targetLocationY hitDistance hitDistance1 deadBodyOffset
    checkTargetDistance1 randomRunRange life m_isMagicLock]])
local _ = soldier.m_animWeaponData, soldier.m_animHorseData -- only some have them
fields(magic, "m_side m_script m_magicInfo* m_isCheckGeneral m_maxSoldier m_hitSoldier")
for flag in ([[IsWiseSkillSuccess IsHuajieSuccess IsArmyChaos ReduceSword RetainSword AddSword AddSoldierStrong
    AddSoldierStrength IsSealMagic IsAddExp ExpLevel IsEasyEscape IsSurrender IsReborn IsFeignDefeat HeZhuDiJun
    IsBiJinDiJun IsBaoWeiDiJun IsBaoHuZhuJiang IsTaiGongZhen]]):gmatch("%S+") do
    fields(wise, flag .. "Left " .. flag .. "Right")
end
fields(wise, "m_HiddenAttributesGeneralName m_HiddenAttributesWords IsHouXuanChuZhen")

-- Without the calls that end the battle.
war:GetGenerals(1) war:GetWiseName(1) war:GetMajorName(1) war:GetSoldierNum(1) war:GetCityDefense(1)
war:GetLocationPositionX(0) war:GetLocationPositionY(0) war:GetLocationFlag(0, 0) war:GetLocationSide(0, 0)
war:GetLocationIsEnemy(1, 0, 0) war:GetRandomSolider(1) war:GetArmyCentrePoint(1) war:GetSoldierPoints(1)
war:AddFrontSolider(2, soldier) war:AddBackSolider(2, soldier) war:CheckArmyMorale(1) war:GetAideGroupSkill(1)
war:OnGenenralHitChecking(1, 1, 1, 1, 0, 0) war:OnSoliderHitChecking(1, "戈", 1, 1, 0, 0)
war:OnMagicHitChecking(1, 1, Vector3(0, 0, 0), 10, false) war:OnMagicHitChecking(1, 1, Rect(0, 0, 10, 20), true)
war:SetArmyIdle() war:SetFrontArmyRun(2) war:SetFrontArmyBack(2) war:SetArmyDisperse() war:SetArmyFallIn()
war:SetArmyProtectGeneral() war:SetHeZhuDiJunRun() war:SetSoldierMagicLock(2) war:WaitforMagicMoveToGeneral()
war:SetCameraPosition(Vector3(0, 0, 0)) war:SetCameraMoveTo(Vector3(9, 0, 0)) war:SetCameraMoveToCS(Vector3(0, 0, 0), nil)
war:SetCameraMoveToCS(Vector3(9, 0, 0), 0.1, nil) war:SetCameraMoveToLua(Vector3(0, 0, 0), print, {})
war:LoadResource("Soldier", "1,2") war:IsEventSolo()
general:Update() general:SetPosition(general.Position) general:CheckLeftGeneralMagicRelease()
general:CheckLocationState() general:CheckCanFight() general:SetRun() general:SetIdle() general:SetArmyAssault()
general:GetArmyAssaultFlag() general:OnDamage(1, 0, false) general:OnDamage(1, 0) general:OnSecKill() general:IsDead()
general:BackAnimation() general:SetFight() general:GetStateName() general:SetOnFire() general:OnDefenseFinish()
general:OnPainFinish() general:OnAttackFinish() general:GetCurrentAnimationName() general:PlayAnimationWait()
general:PlayAnimationWalk() general:PlayAnimationAttack() general:PlayAnimationSpell1() general:PlayAnimationSpell2()
general:PlayAnimationDefense() general:PlayAnimationPain() general:PlayAnimationWin() general:PlayAnimationShot1()
general:PlayAnimationShot2() general:PlayAnimationShot3() general:ChangeState("StatesIdle")
soldier:Update() soldier:SetIdle() soldier:SetRun() soldier:SetMovingBack() soldier:SetRandomRun(Vector3(0, 0, 0), true)
soldier:SetOnMagicLock() soldier:CheckCanFight() soldier:SetFight() soldier:RangeSolidersFightCheck()
soldier:SetTargetEnemy(war.leftGeneral, true) soldier:GetTargetEnemy() soldier:GetLocationX() soldier:GetLocationY()
soldier:BackAnimation() soldier:PlayAnimationWait() soldier:PlayAnimationWalk() soldier:PlayAnimationAttack()
soldier:PlayAnimationDefense() soldier:PlayAnimationPain() soldier:PlayAnimationWin() soldier:PlayAnimationSpell1()
soldier:GetAnimationTime("x") soldier:OnDamage("戈", 1) soldier:OnDamage("戈", 1, true) soldier:SetEscape()
war:RemoveSolider(soldier) war:AddSolider(2, soldier)
magic:LoadConfig() magic:GetEnemySide(1) magic:ReduceGeneralSword(1) magic:GetThingsMagicInfo("36004")
wise:LoadConfig() wise:CheckHouXuanChuZhen() wise:GetWiseSkill(1) wise:GetObjectHiddenAttributes("none") wise:Update()
Wise021(1, 2):Update()
