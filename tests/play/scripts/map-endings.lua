-- In a world cut down to three kings: a lost war, an heir, a campaign won, and one lost by a king without land.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local game = GamePublic.Instance
local data = game.DataManager

local function general(name) return data:GetGeneralInfo(name) end

local function begin(king, rivals)
  road.throne(1, king)
  map.calm()
  for _, other in ipairs(data:GetKingList():ToTable()) do
    if other ~= king and not rivals[other] then
      for _, name in ipairs(data:GetKingInfo(other).Generals:ToTable()) do
        if name ~= other then general(name):ChangeTheKing("") end
      end
      general(other):ChangeTheKing("")
    end
  end
  map.enter()
  road.reach("城情")
end

-- Who has fled too often is taken for certain.
local function doom(name)
  local man = general(name)
  man.Strength, man.CurHP, man.SoldierCur, man.KnightCur, man.Escape = 1, 5, 0, 0, 20
end

local function steel(name)
  local man = general(name)
  man.Strength, man.Escape = 900, -20
end

local function garrison(city) return data:GetCityInfo(city).Generals:ToTable() end

begin("秦昭襄王", { ["周赧王"] = true })
local luoyi = data:GetCityInfo("洛邑")
local heir = data:GetKingInfo("周赧王").Generals[1]
for _, name in ipairs(garrison("洛邑")) do steel(name) end
local army = map.send({ 2 }, "洛邑")
local beaten = army.Major
general(beaten).Escape = -20
map.playUntil(function() return army.State == 3 end)
assert(luoyi.King == "周赧王" and army.CityTo == "咸阳" and general(beaten).CurHP == 2)
map.playUntil(function() return general(beaten).City == "咸阳" end)

for _, name in ipairs(garrison("洛邑")) do doom(name) end
general(heir).Escape = -20
map.openCity("咸阳")
for _, name in ipairs(garrison("咸阳")) do steel(name) end
map.send({ 2, 3 }, "洛邑")
local said = map.playUntil(function() return luoyi.King == "秦昭襄王" and general(heir).City ~= "" end)
assert(said:find("周赧王已失国柄，" .. heir) and general("周赧王").Prisoner == "秦昭襄王", said)
local refuge = general(heir).City -- which nobody held
assert(data:GetCityInfo(refuge).King == heir)
doom(heir)
map.openCity("洛邑")
map.send({ 1 }, refuge)
said = map.playUntil(function() return play.screen() ~= "WorldMapState" end)
assert(said:find("四海归一") and not data:GetKingInfo(heir), said)
play.wait(1)
while play.screen() == "EndState" do
  play.key("Escape")
  play.wait(0.6)
end

road.records()
assert(play.sees("秦昭襄王一统天下"), "the victory is remembered")
play.wait(0.6)
play.shot("front/after-a-victory")
play.tap("返回")

-- Without land a king plays on, in his capital too, as long as he has an army. He takes his seat back, and loses all.
begin("周赧王", { ["秦昭襄王"] = true })
army = map.send({ "周赧王" }, "宜阳")
local besieger = garrison("咸阳")[2]
general(besieger).City = ""
data:GetCityInfo("咸阳"):FindMajorWise()
ArmyControl.WarResult(ArmyControl("秦昭襄王", "咸阳", besieger, "", 0, nil, { besieger }, {}).ArmyInfo, "洛邑", true)
for _, homeless in ipairs(play.values(data.Armys)) do homeless.ArmyCtrl:Standby() end
function OnMonthPassed.OnMonthPassed()
  News.WatchLand()
  News.WatchArmies(Survey.New().columns)
end
game.CurrentMonth = 11
for _, told in ipairs({ "已无寸土", "一带待命" }) do
  map.playUntil(function() return play.sees(told) end)
end
map.playUntil(function() return play.screen() == "InternalAffairsState" end)
road.settle()
for _, place in ipairs({ "武将", "联姻", "库房", "市肆", "权谋", "牢狱", "冶坊", "舆图", "赏罚" }) do
  road.tap(place)
  play.wait(0.6)
  play.key("Escape")
end
road.tap("内政", "开发")
road.settle()

map.enter()
for _, name in ipairs(garrison("洛邑")) do doom(name) end
map.tap(army.Position)
road.tap("周赧王 部队", "改道")
map.tapCity("洛邑")
map.playUntil(function() return data:GetCityInfo("洛邑").King == "周赧王" and map.isRunning() end)

map.openCity("洛邑")
for _, man in ipairs(play.values(data:GetKingInfo("周赧王").Generals)) do doom(man) end
map.send({ "周赧王" }, "宜阳")
said = map.playUntil(function() return play.screen() == "EndState" end)
assert(said:find("宗庙倾覆"), said)
assert(play.text("Ending/m_textBook"):find("王虏于秦，国亡"), play.text("Ending/m_textBook"))
play.wait(1)
play.shot("lost")
for _ = 1, 2 do
  play.tap("Ending/Leave")
  play.wait(0.6)
end
play.wait_for(function() return play.screen() == "StartMenuState" end)
road.menu()

-- A MOD may end a reign in the capital. The next map is not paused by it.
road.throne(1, "周赧王")
WorldMapControl.SetKingOver("周赧王")
assert(WorldMapControl.Instance:CheckIsGameOver())
assert(map.playUntil(function() return play.screen() == "StartMenuState" end):find("宗庙倾覆"))
assert(not WorldMapControl.Instance.IsPause)
