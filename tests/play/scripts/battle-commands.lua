-- The battle's display, and each of the player's commands.
local road, war = play.run("helpers/road.lua"), play.run("helpers/war.lua")
local game, control, wise, expect = GamePublic.Instance, WarControl.Instance, WiseControl.Instance, road.expect
local function hud(element) return "BattleFightPanel/" .. element end
road.menu()
assert(game:LoadTimesInfo(1))
local own, enemy = war.general("白起"), war.general("司马错")
own:SetLevel(30)
own.UseWiseSkill, enemy.UseWiseSkill = 37, 78
own.BaseHP, enemy.BaseHP = 900, 900
own.CurHP, enemy.CurHP = 900, 700

local function begin()
  play.battle("司马错", "白起", "Grass", 60)
  play.wait(0.1)
  assert(not play.can_tap("军令") and not play.can_tap("加速"), "no orders during the opening")
  play.key("1")
  assert(play.sees("尚未开战") and not control.rightGeneral.armyAssaultFlag)
  play.wait(0.1)
  assert(play.element("DialoguePanel"), "a press passes the camera's sweep")
  local switch = play.element(hud("m_buttonAuto"))
  local place = switch.Position.x
  play.key("H")
  play.wait(0.1)
  assert(not game.IsAutoFight and switch.Position.x == place, "a switch says nothing, and does nothing yet")
  war.listenUntil(war.isRunning)
  play.wait(0.3)
end
local function resume() war.listenUntil(war.isRunning) end

begin()
expect(wise.AddSwordRight, 2)
expect(play.text(hud("m_right/m_textHP")), "900/900")
expect(play.text(hud("m_left/m_soldierNum")), "60")
assert(play.can_tap("全军突击") and play.can_tap("武将突击") and not play.can_tap("技能"))
assert(play.sees("先列阵以待") and play.sees("宜待敌近"), "his first battle")
play.hover(hud("m_right/Wise37"))
play.wait(0.1)
assert(play.sees("主将蓄势加快"))
play.hover_at(960, 540)
play.wait(0.1)
assert(not play.sees("主将蓄势加快"))
play.tap(hud("m_right/Wise37"))
assert(play.sees("主将蓄势加快"))
play.tap(hud("m_left/Wise78"))
play.shot("war-strategists")
play.tap(hud("m_right/Wise37"))
play.tap(hud("m_left/Wise78"))
assert(not play.sees("主将蓄势加快"))
play.pad("a")
assert(play.sees("主将蓄势加快"))
DialoguePanel.Show("白起", "Silence!")
play.wait(0.1)
assert(not play.sees("主将蓄势加快"), "it would cover who speaks")
play.pad("a")
play.pad("a") -- the line is over
play.pad("a")
assert(not play.sees("主将蓄势加快"), "a press too many was meant for the line")

-- The camera: a face, the minimap, a drag.
resume()
play.tap(hud("m_left/m_face"))
expect(control.m_camearFollow, 1)
local middle = play.place(hud("m_MinimapButton"))
play.tap_at(middle.x + 158, middle.y - 30)
assert(control.m_camearFollow == 0 and control.CameraPosition.x == 1000 and math.abs(control.CameraPosition.z - 21.5) < 0.1)
play.drag(middle.x + 100, middle.y, middle.x - 73, middle.y, 0.2)
assert(math.abs(control.CameraPosition.x + 550) < 10)
play.drag(1200, 600, 600, 600, 0.3)
assert(control.CameraPosition.x > -450)

-- Going back closes the menu, then folds all away.
resume()
play.key("Escape")
play.wait(0.3)
assert(not play.can_tap("撤退"))
play.key("Escape")
assert(not play.sees("军令"))
play.key("3")
play.wait(0.1)
assert(play.sees("是否确定要撤退"), "the numbers work all the same")
play.key("1")
assert(not control.rightGeneral.armyAssaultFlag, "not under a question")
play.key("Escape")
war.tap("展开", "军令", "全军突击")
play.wait(0.5)
assert(play.element("AssaultCG") and control.IsPause)
war.pictures("cut-in")
play.tap("加速") -- while he speaks, which ends his line
play.wait(0.1)
assert(game.IsSpeedUp and play.sees("减速") and war.isRunning())
play.wait(0.3) -- the band closes
assert(not play.element("AssaultCG") and not play.can_tap("全军突击") and play.sees("已经冲锋"))
assert(not play.sees("待命") and not play.sees("先列阵以待"))
play.tap("减速")

-- A full sword opens the magics; one that he cannot pay for stays shut.
local skills = play.values(own:GetSkills())
local function cost(i) return tonumber(LuaDataManager.Magic[tostring(skills[i])].MP) end
own.CurMP, enemy.CurMP = cost(1), 0
play.wait_for(function() return play.can_tap(hud("Skill1")) end, 20)
play.wait(0.3)
for i = 2, #skills do expect(play.can_tap(hud("Skill" .. i)), cost(i) <= cost(1)) end
war.pictures("display")
local first = play.place(hud("Skill1"))
play.wait(3)
play.tap("技能")
play.wait(0.3)
play.tap("技能")
play.tap_at(first.x, first.y) -- while the menu is still growing
play.wait(0.5)
assert(play.sees("技力:") and war.phase() == "Magic" and control.m_rightGeneralSword < 10)
assert(play.can_tap("撤退") and not play.can_tap("武将突击") and not play.can_tap("技能") and play.sees("施法中"))
play.shot("war-magic")
play.key("2")
play.wait(0.1)
resume()
play.wait(1.5)
assert(play.sees("现可再按") and not control.rightGeneral.isRunning, "who was not heard is told when he would be")
play.shot("war-due")
play.wait_for(function() return own.CurMP == 0 end)
wise.IsSealMagicRight = true
control.m_rightGeneralSword = 100
play.wait(0.3)
assert(play.sees("封") and not play.can_tap("技能") and not play.can_tap(hud("Skill1")))

play.tap("自动")
assert(game.IsAutoFight and control.m_camearFollow == 2 and not play.can_tap("军令"))
play.wait(0.1)
play.tap("自动作战中，点此亲自指挥")
assert(not game.IsAutoFight)

play.tap(hud("m_right/Wise37"))
play.hover_at(960, 540)
play.wait(9)
assert(not play.sees("主将蓄势加快"), "it has been read")

-- Going back from the question is a no.
war.tap("撤退")
assert(control.IsPause)
play.key("Escape")
assert(not control.IsPause and not control.rightGeneral.isEscape)
war.tap("撤退", "确定")
resume()
assert(not play.can_tap("军令") and not play.can_tap("撤退"))
war.listenUntil(function() return war.phase() == "End" end, 60)
play.wait_for("我军落败") -- once the camera has come to the victor
play.shot("war-lost")
war.listenUntil(function() return play.screen() == "BattleSelectState" end, 60)
assert(control.WarResult == 2 and control.IsEscape and not play.element("BattleFightPanel"))
local defeats = own.DPLose
GameStatesManager.ChangeState("BattleSelectState") -- which only tells of the battle again
expect(own.DPLose, defeats)

-- A general rides out once.
play.battle("司马错", "白起", "Grass", 60)
war.listenUntil(war.isRunning)
play.tap("武将突击")
assert(control.rightGeneral.isRunning)
play.wait(0.1)
assert(not play.can_tap("武将突击") and play.sees("已经出马") and play.can_tap("全军突击"))

-- A magic's key waits for the full gauge.
own.CurMP, control.m_rightGeneralSword = own.BaseMP, 80
play.key("Q") -- which ends his line
play.wait(0.1)
assert(war.phase() == "Running")
control.m_rightGeneralSword = 100
play.key("Q")
assert(war.phase() == "Magic")
control:OnWarResult(1, false)
war.listenUntil(function() return play.screen() == "BattleSelectState" end, 60)

-- The player is told that the enemy's general comes for his own.
play.battle("白起", "司马错", "Grass", 60)
war.listenUntil(war.isRunning)
war.tap("全军突击")
war.listenUntil(war.isRunning)
assert(not play.sees("主将危") and not play.can_tap("全军突击"))
control.leftGeneral.Position = control.rightGeneral.Position - Vector3(400, 0, 0)
control.leftGeneral:SetRun()
play.wait(0.1)
assert(play.sees("主将危！白起直取司马错"))
war.pictures("alarm")
own.SoldierCur, own.KnightCur, own.CurHP = 0, 0, 90
play.wait(3.2)
assert(not play.sees("主将危"), "alone against sixty who have been sent at him")
assert(play.sees("敌军尽失"))
control:OnWarResult(1, false)
play.wait(0.3)
play.key("Q") -- which ends the last line, and with it the battle
play.wait_for(function() return play.screen() == "BattleSelectState" end, 5)

-- What the enemy's sword fills for is told in time.
play.battle("司马错", "白起", "Grass", 60)
war.listenUntil(war.isRunning)
enemy.CurMP = enemy.BaseMP
assert(not play.sees("将施「"))
control.m_leftGeneralSword = 70
play.wait(0.1)
assert(play.sees("将施「"))

-- A battle that fights itself will send his general alone at another.
enemy.SoldierCur, enemy.KnightCur, own.CurHP = 0, 0, 50
play.tap("自动")
play.wait(0.1)
play.tap("主将将单挑，点此亲自指挥")
own.CurHP = 900
play.tap("自动")
play.wait(0.1)
play.tap("自动作战中，点此亲自指挥")
control:OnWarResult(1, false)
war.listenUntil(function() return play.screen() == "BattleSelectState" end, 60)

-- What else scripts may do with the strategists.
assert(Wise021(2, 3).IsSuccess and wise.IsAddExpRight and wise.ExpLevelRight == 3)
enemy.UseWiseSkill = 3
wise:CheckHouXuanChuZhen()
assert(wise.IsHouXuanChuZhen and wise:GetWiseSkill(2) == 37 and not wise:GetObjectHiddenAttributes("无"))
wise:ShowHiddenAttributesWord()
expect(play.screen(), "BattleSelectState")
