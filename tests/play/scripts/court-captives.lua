-- At the new year, whom the player has beaten off sues for peace, but not who holds men of his: of those one comes home
-- for a captive, one for coin. All of this also when the year's own save is loaded.
local road = play.run("helpers/road.lua")
local map = play.run("helpers/map.lua")
local king, foe, beaten = "燕昭王", "齐湣王", "中山王尚"
road.throne(1, king)
map.calm()
GamePublic.Instance.IsShowScene = false -- history would speak first
Rules.Ransom.Offers = 2
function SurrenderPrisoners.BreakOut() return false end
local data = GamePublic.Instance.DataManager

local function capture(man, captor)
  local home = data.Citys[man.City]
  man.City = data.Generals[captor].City
  home:FindMajorWise()
  return man
end
local own = play.values(data.Kings[king].Generals)
local first, second = capture(data.Generals[own[3]], foe), capture(data.Generals[own[4]], foe)
local theirs = capture(data.Generals["匡章"], king)
first.Level = second.Level + 1
capture(data.Generals[own[6]], foe).Level = second.Level - 1 -- beyond the year's offers

-- The only guard of a third dies at the new year, as in an event, before the news is told.
local guard = data.Generals["冯谖"]
local third = capture(data.Generals[own[5]], guard.Name)
local endYear = OnWorldMapSceneExit.OnWorldMapSceneExit
function OnWorldMapSceneExit.OnWorldMapSceneExit()
  endYear()
  guard:ChangeTheKing("")
end

-- A captive speaks under his realm's flag; once that is gone, he is no bandit.
for _, served in ipairs({ GlobalConfig.Data.Thief, foe }) do
  theirs.King = served
  DialoguePanel.Show(theirs.Name, "何事？")
  play.wait(0.5)
  assert(not play.sees("盗") and play.sees("齐") == (served == foe))
  map.listen()
end

for _, other in ipairs({ beaten, foe }) do Leagues.SiegeFails(data.Generals[king].City, other) end
map.enter()
map.playUntil(function() return play.screen() == "InternalAffairsState" end, 200)
local function ministersWord()
  play.wait_for(function() return play.element("DialoguePanel") end, 20)
  return play.text("DialoguePanel/m_text")
end
local word = ministersWord()
play.shot("minister")
road.settle() -- he declines all
local isQuiet = false -- as after a load
Terms.Ask(function() Captives.Ask(function() isQuiet = true end) end)
assert(isQuiet, "whom he has answered asks again")
play.tap("近闻")
play.wait(0.6)
play.shot("captives-news")
assert(play.sees(first.Name .. "在齐之" .. first.City) and play.sees(third.Name .. "已走脱"))
assert(not play.sees(third.Name .. "在齐"))
play.key("Escape")
play.wait(0.6)
road.settings("载入进度")
play.tap("RecordPanel/Row1/m_buttonBG")
play.tap("开始")
play.wait_for(function() return play.screen() == "InternalAffairsState" end, 20)
road.expect(ministersWord(), word)
first, second, theirs = data.Generals[first.Name], data.Generals[second.Name], data.Generals[theirs.Name]
local function answer(word)
  for _ = 1, 100 do
    if play.can_tap(word) then return play.tap(word) end
    road.read()
    play.wait(0.2)
  end
  error("nobody asks: " .. word)
end
answer("许和")
play.wait(1)
play.shot("peace-made")
assert(data.Kings[beaten]:GetCloseness(king) >= KingInfo.FriendsCloseness)
answer("交换")
road.expect(first.Prisoner .. theirs.Prisoner, "")
assert(data.Kings[king].Citys:Contains(first.City) and data.Kings[foe].Citys:Contains(theirs.City))
local treasury = data.Kings[king].TotalMoney
answer("赎回")
road.expect(second.Prisoner, "")
road.expect(treasury - data.Kings[king].TotalMoney, Rules.Ransom.ForLevel * second.Level)
play.inspect()
