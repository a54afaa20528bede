-- What the player meets of the rules in scripts: his plots, a plot against him, the year's news, and a league's offer.
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
local game = GamePublic.Instance
local data = game.DataManager
local me = "齐湣王"

local function general(name) return data:GetGeneralInfo(name) end

local function tap(what)
  road.reach(what)
  play.wait(0.6)
  play.tap(what)
end

local function hear(part, picture)
  play.wait_for("DialoguePanel")
  play.wait(0.1)
  if not play.element("DialoguePanel/m_more").ActiveInTree then play.key("Escape") end -- it is being typed
  local line = play.text("DialoguePanel/m_text")
  assert(line:find(part, 1, true), line)
  if picture then play.shot(picture) end
  play.key("Escape")
  return line
end

local closeness -- of 秦 to him

local function chooseRealm()
  tap("秦昭襄王 友好度" .. closeness .. " 把握至多100%")
  play.wait_for("把握越大")
  play.wait(0.6)
end

local function plot(word)
  DASControl.Initialize(word)
  play.wait_for("遣谁为使？费国库")
  tap("ScrollViewPanel/m_buttonExample")
  play.wait_for("择一国用计")
  chooseRealm()
end

road.throne(1, me)
assert(not play.element("DialoguePanel"), "the first year has no news")
closeness = data:GetKingInfo("秦昭襄王"):GetCloseness(me)
local envoy, mark = general(me), general("魏冉")
local seat = data:GetCityInfo(envoy.City)
for _, name in pairs(data:GetKingInfo(me).Generals) do general(name).Intellect = 50 end
DASControl.Initialize("Divide")
hear("无人可遣")

envoy.Intellect, envoy.IsActive, seat.Money, mark.Loyal, mark.Constancy = 200, true, 5000, 10, 0
Rules.Lure.Chance.to = 100
plot("Surrender")
play.shot("rivals-marks")
play.key("Escape")
play.wait(0.6)
assert(seat.Money == 5000 and envoy.IsActive, "closing a list costs nothing")
play.wait_for("择一国用计")
play.shot("rivals-realms")
chooseRealm()
tap("魏冉 忠诚10 把握100%")
hear("魏冉连夜出关", "rivals-plot")
assert(mark.King == me and mark.Loyal == 70 and seat.Money == 3000 and not envoy.IsActive)
road.expect(data:GetKingInfo("秦昭襄王"):GetCloseness(me), closeness - Rules.Plot.Offence)

-- The next plot is the player's own choice: he whom the first has won over may go.
play.wait_for("UsePlotPanel")
play.wait(0.6)
tap("离间")
play.wait_for("遣谁为使？费国库")
play.wait(0.6)
play.shot("rivals-next")
road.expect(play.text("ScrollViewPanel/m_buttonExample"), "魏冉 智力" .. mark.Intellect)
play.key("Escape")
play.wait_for("UsePlotPanel")
play.wait(0.6)
play.key("Escape")
play.wait(0.6)

-- Every neighbour plots, and he is the softest mark.
mark.Loyal, mark.City = 1, "东阿"
game.Difficulty, Rules.Plot.Suspicion = 1, 0
Rules.Plot.Computer, Rules.Plot.Intellect, Rules.Divide.Cost, Rules.Lure.Cost = 100, 0, 0, 0
function OnMonthPassed.OnMonthPassed() end
map.enter()
play.key("Escape") -- the city's menu
play.wait_for("魏冉受人游说", 30)
play.wait(0.6)
play.shot("rivals-tip")
story.add({ Name = "郊祀", { "HistoryTime" } })
GamePublic.CheckHistoricalEvent()
play.wait_for(story.isShown)
assert(not play.element("FloatTips"), "it lies over the title")
story.hear("郊祀")
play.wait_for("魏冉受人游说")
play.wait_for(function() return not play.element("FloatTips") end, 30)

-- What could be read before the settings opened isn't told again.
News.ShowTips({ "赵攻取高唐" })
play.wait_for("赵攻取高唐")
play.wait(3)
play.key("Escape")
play.wait(2)
assert(not play.sees("赵攻取高唐"))
play.key("Escape")
play.wait(1.5)
assert(not play.sees("赵攻取高唐"))

-- What others took from each other two months ago is told no more, as his own news still is.
play.key("Escape")
play.wait(1)
game.CurrentMonth = 3
News.GatherTip("PlaceTaken", "高唐", "赵")
News.ShowTips({ "国中有事" })
play.wait(0.1)
game.CurrentMonth = 5
play.key("Escape")
play.wait_for(function()
  assert(not play.sees("攻取高唐"))
  return play.sees("3月，国中有事")
end)

-- The largest realm is feared, and only the player will hear of a league. The news waits for an open question.
Rules.League.Parts, Rules.League.Chance = 100, 100
Rules.Seasons[1].Chance = 100
game.IsShowScene = false
for _, name in pairs(data:GetKingList()) do
  for _, other in pairs(data:GetKingList()) do
    data:GetKingInfo(name):AddCloseness(other, (other == me or name == me) and 500 or -500)
  end
end
function InternalAffairsState.OnEnter() game:ShowSoloDialogue() end -- one that is closed to scripts
game.CurrentMonth = 12
map.playUntil(function() return play.screen() == "InternalAffairsState" end)
play.wait(1)
assert(not play.element("DialoguePanel"))
tap("取消")
hear("今年", "rivals-news")
play.wait_for("遣使来聘")
play.wait(0.6)
play.shot("rivals-offer")
assert(play.sees("盟成减100"))
play.key("Down")
assert(play.has_ring("谢绝"), "the offer to turn on a friend recommends itself")
tap("结盟")
hear("唇亡齿寒")
tap("近闻")
play.wait_for("等去岁大熟")
local ally = data:GetKingInfo(data:GetKingInfo(me).Alliance[0])
assert(ally.Enemy.Count == 1 and data:GetKingInfo(me).Enemy.Count == 0)
