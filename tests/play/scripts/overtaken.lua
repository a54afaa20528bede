-- A governor is on his way to a place without owner when another king takes it: the player is asked before there is war.
local map = play.run("helpers/map.lua")
local game = GamePublic.Instance
local data = game.DataManager
local Goal, Qin = "肤施", "秦昭襄王"
map.begin("赵武灵王")
local goal = data:GetCityInfo(Goal)

local function empty()
  for _, name in ipairs(goal.Generals:ToTable()) do data:GetGeneralInfo(name).City = "离石" end
  goal.King = ""
end

-- With one man of Qin's, while the governor marches.
local function lose()
  empty()
  play.wait(0.3)
  map.tapCity(Goal)
  play.tap("遣将接管")
  local governor = data.Armys[data.Armys.Count - 1]
  assert(governor.CityTo == Goal and map.isRunning())
  local victor = data:GetCityInfo("咸阳").Generals:ToTable()[2]
  data:GetGeneralInfo(victor).City = ""
  data:GetCityInfo("咸阳"):FindMajorWise()
  ArmyControl.WarResult(ArmyControl(Qin, "咸阳", victor, "", 0, nil, { victor }, {}).ArmyInfo, Goal, true)
  play.wait_for("而" .. governor.Major .. "尚在途中，到则开战")
  assert(not map.isRunning())
  play.wait(0.6)
  return governor
end

local governor = lose()
play.shot("overtaken")
play.tap("扎营")
assert(map.isRunning() and governor.State == 0 and goal.King == Qin)

lose()
play.tap("往攻")
map.playUntil(function() return play.can_tap("略过此战") end)
assert(play.sees("攻" .. Goal))
