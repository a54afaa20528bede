-- A governor is on his way to a place without owner when another king takes it, or one on the way there: the player is
-- asked before there is war.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local game = GamePublic.Instance
local data = game.DataManager
local Goal, Qin = "肤施", "秦昭襄王"
map.begin("赵武灵王")
local goal = data:GetCityInfo(Goal)

local function empty()
  for _, name in ipairs(goal.Generals:ToTable()) do data:GetGeneralInfo(name).City = "咸阳" end
  goal.King = ""
end

-- To one man of Qin's, while the governor marches.
local function lose(place)
  empty()
  play.wait(0.3)
  map.tapCity(Goal)
  play.tap("遣将接管")
  local governor = data.Armys[data.Armys.Count - 1]
  assert(governor.CityTo == Goal and map.isRunning())
  local victor = data:GetCityInfo("咸阳").Generals:ToTable()[2]
  data:GetGeneralInfo(victor).City = ""
  data:GetCityInfo("咸阳"):FindMajorWise()
  ArmyControl.WarResult(ArmyControl(Qin, "咸阳", victor, "", 0, nil, { victor }, {}).ArmyInfo, place, true)
  play.wait_for(place .. "已归秦")
  assert(play.sees("而" .. governor.Major .. "尚在途中，到则开战"))
  assert(not map.isRunning())
  play.wait(0.6)
  return governor
end

for _, place in ipairs({ Goal, "雁门" }) do
  local governor = lose(place)
  play.shot("overtaken")
  play.tap("扎营")
  assert(map.isRunning() and governor.State == 0 and data:GetCityInfo(place).King == Qin)
end

data:GetGeneralInfo("楼缓").City = "晋阳" -- who can be spared
lose(Goal)
RecordController.Instance:SaveRecord(1) -- as if he closed the window on the question
play.tap("扎营")
assert(RecordController.LoadRecord(1))
GameStatesManager.ChangeState("WorldMapState")
road.tap("往攻")
map.playUntil(function() return play.can_tap("略过此战") end)
assert(play.sees("攻" .. Goal))
