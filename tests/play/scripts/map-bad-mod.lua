-- options: --allow-errors
-- What a MOD may lack or break costs a line in the log, and the year goes on.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local game = GamePublic.Instance
local data = game.DataManager

local function expectLogged(part)
  local log = table.concat(play.values(play.errors()), "\n")
  assert(log:find(part, 1, true), "expected " .. part .. " in: " .. log)
end

road.throne(1, "秦昭襄王")
map.calm()
data:GetKingInfo("周赧王").FlagNum = 9999
data:GetCityInfo("雍").SHAPE = "NoSuchPicture"
local island = CityInfo()
island.Name, island.Pos, island.Rate = "孤城", Vector3(600, 700, 0), 3
data:SetCityInfo("孤城", island)
map.enter()
road.reach("城情")
expectLogged("旗帜ID不存在")
assert(data:GetKingInfo("周赧王").FlagNum == 26)

map.muster({ 2 })
map.tapCity("孤城")
play.wait(0.5)
assert(play.sees("没有道路通往孤城"))
expectLogged("孤城")
play.tap("确定")
map.tapCity("洛邑")
map.goStraight()
assert(map.isRunning() and data.Armys.Count == 1)

-- An army with a general whom nobody knows.
local ghost = ArmyControl.New("韩襄王", "新郑", "", "", 0, data:GetCityInfo("新郑").Pos, { "韩襄王" }, {})
data:GetGeneralInfo("韩襄王").City = ""
data:GetCityInfo("新郑"):FindMajorWise()
ghost.ArmyInfo.Generals:Add("无此人")
assert(ghost:MoveToCity("宛"))
ghost:SetRoute(ghost.ArmyInfo.Route, 100)
assert(data.Armys[1].ArmyCtrl.m_runSpeed == 50, "the speed is that route's")

for _, hook in ipairs({ { OnMonthPassed, "OnMonthPassed" }, { WorldMapState, "OnUpdate" }, { WorldMapState, "OnExit" },
                        { OnWorldMapSceneExit, "OnWorldMapSceneExit" }, { OnInternamAffairsEnter, "OnInternamAffairsEnter" } }) do
  hook[1][hook[2]] = function() error("broken " .. hook[2]) end
end
map.playUntil(function() return play.screen() == "InternalAffairsState" end, 80)
expectLogged("无此人")
assert(game.CurrentYear == -299)
road.settle()
