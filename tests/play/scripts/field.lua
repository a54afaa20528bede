-- The field under the pointer, in a window that changes, and as a MOD's scripts reach it.
play.wait_for("StartMenu")
local war = WarControl.Instance
assert(not pcall(war.SetCameraPosition, war, Vector3(0, 0, 0)), "there is no battle yet")
war:SetArmyAssault(1)
war:OnWarResult(1, false)

assert(GamePublic.LoadTimesInfo(1))
play.battle("孟尝君", "任鄙", "Desert", 20)
play.resize(1440, 1080)
play.wait_for(function() return war.state == "WarStatesRunning" end, 20)
play.resize(1920, 1080)
assert(not war.IsPause)
war:SetCameraPosition(Vector3(600, 0, 0)) -- else it seeks the fight

-- The field follows the pointer, but not from the rim or from the commands.
for _, from in ipairs { { 60, 500 }, { 900, 900 }, { 200, 100 } } do
    play.drag(from[1], from[2], from[1] + 300, from[2])
    assert(war.m_cameraPosCur.x == 600)
end
play.drag(800, 500, 1400, 400)
assert(war.m_cameraPosCur.x < 450 and war.m_cameraPosCur.z < 0 and war.m_camearFollow == 0)

local arrived = {}
war:SetCameraMoveToLua(Vector3(-5000, 0, 0), function(word) arrived[word] = true end, { "far" })
war:SetCameraMoveToCS(Vector3(0, 0, 0), function() arrived.quick = true end)
war:SetCameraMoveToCS(Vector3(-600, 0, -30), 0.5, function() arrived.timed = true end)
play.wait(1.3)
assert(arrived.far and arrived.quick and arrived.timed and war.m_cameraPosCur.x == -600)

local enemy, soldier = war.leftGeneral, war.leftSoliders[0]
assert(enemy.m_generalInfo.Name == "孟尝君" and enemy.state == "StatesIdle" and enemy.transform.Name == "孟尝君")
assert(war:GetLocationSide(war:GetLocationPositionX(enemy.Position.x), war:GetLocationPositionY(0)) == 1)
for _, man in ipairs({ enemy, soldier }) do
    man:PlayAnimationWin()
    assert(man:GetCurrentAnimationName() ~= "")
    man:Update()
end
war:Update()
war.m_leftGeneralSword, enemy.m_generalInfo.CurMP = 100, 999
war.rightGeneral:CheckLeftGeneralMagicRelease()
assert(war.state == "WarStatesRunning")
enemy:CheckLeftGeneralMagicRelease()
assert(war.state == "WarStatesMagic")
play.wait_for(function() return war.state == "WarStatesRunning" end, 40)
assert(soldier:GetLocationX() == soldier.locationX and not soldier.isEnemyGeneral and enemy.POINT_BACK == 600)
soldier:SetPosition(Vector3(0, 0, 150))
soldier.life = 1
assert(not war:OnMagicHitChecking(2, 0, Vector3(0, 0, 0), 100, false))
assert(war:OnMagicHitChecking(2, 0, Vector3(0, 0, 0), 100, true, 400))
soldier:ChangeState("StatesRun")
assert(soldier:GetStateName() == "StatesDie" and not war.leftSoliders:Contains(soldier))
war:OnMagicHitChecking(1, 0, Vector3(1e30, 0, -1e30), 1e9, false)
war:OnGenenralHitChecking(7, 1, 9, 2e9, -2e9, 2e9)

war.m_statesManager:ChangeState("WarStatesMenu")
assert(war.state == "WarStatesRunning")
enemy:OnDamage(9999, 2)
play.wait_for(function() return war.state == "WarStatesEnd" end)
assert(war.WarResult == 1 and not war.IsEscape)
