-- A battle that is left to itself can be passed over, and comes to the same end.
local road, war = play.run("helpers/road.lua"), play.run("helpers/war.lua")
local game, control, expect = GamePublic.Instance, WarControl.Instance, road.expect
road.menu()
assert(game:LoadTimesInfo(1))
local own, enemy = war.general("白起"), war.general("司马错")
local changing = { "CurHP", "CurMP", "SoldierCur", "KnightCur", "Morale", "Spirit", "Tired", "IsActive", "Escape", "DPWin", "DPLose",
  "Strength", "Level", "Experience" }

local function facts()
  local all = { WarResult = control.WarResult }
  for _, general in ipairs({ own, enemy }) do
    for _, field in ipairs(changing) do all[general.Name .. "." .. field] = general[field] end
  end
  return all
end
local function restore(before)
  for _, general in ipairs({ own, enemy }) do
    for _, field in ipairs(changing) do general[field] = before[general.Name .. "." .. field] end
  end
end
local function isOver() return play.screen() == "BattleSelectState" end
local function fight(before)
  restore(before)
  play.fight_again("司马错", "白起", 7)
  war.listenUntil(function() return play.screen() == "WarState" end)
end

own.UseWiseSkill, enemy.UseWiseSkill = 0, 0
play.battle("司马错", "白起", "Grass", 60)
local before = facts()
game.IsAutoFight = true
war.listenUntil(isOver, 300)
for _ = 1, 2 do -- what the first has taught them stays
  fight(before)
  war.listenUntil(isOver, 300)
end
local watched = facts()

fight(before)
local function mayPass()
  play.wait(0.1)
  return play.can_tap("直看战果") -- which needs no opening
end
assert(mayPass())
game.IsBattleSkip = false
assert(not mayPass())
game.IsBattleSkip, game.IsTournament = true, true
assert(not mayPass())
game.IsTournament = false
assert(mayPass())
play.tap("直看战果")
play.wait(0.3)
play.shot("hurry")
play.wait_for(isOver, 8)
for field, value in pairs(facts()) do expect(value, watched[field]) end

fight(before) -- and so will the next one be, if nobody has anything against it
play.wait_for(function() return play.sees("胜负将分") and play.can_tap("自动作战中，点此亲自指挥") end)
play.tap("自动作战中，点此亲自指挥")
play.wait(1)
assert(play.screen() == "WarState" and not play.sees("胜负将分"), "who takes over stops it")
