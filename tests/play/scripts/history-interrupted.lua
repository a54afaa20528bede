-- Events that come between other things, and other things that come between an event and its duel.
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
local war = play.run("helpers/war.lua")
local game, expect = GamePublic.Instance, road.expect
local data, me = game.DataManager, "秦昭襄王"

local function happen(title, result)
  story.add({ Name = title, { "HistoryTime" }, result })
  game:CheckHistoricalEvent()
end

local function duel(left)
  war.listenUntil(function() return play.screen() == "WarState" end)
  expect(WarControl.Instance.m_generalNameLeft, left)
  story.fight(true)
end

road.throne(1, me)
map.calm()

-- Two duels in one year, and the program ends during the first.
story.add({ Name = "凯旋", { "Dialogue", GeneralName = "魏冉", Message = "幸不辱命。" } })
story.add({ Name = "初战", { "HistoryTime", YearNum = -301 }, { "Solo", Name1 = "魏冉", Name2 = "匡章", Success = "凯旋" } })
story.add({ Name = "再战", { "HistoryTime", YearNum = -301 }, { "Solo", Name1 = "白起", Name2 = "暴鸢" } })
story.leapTo(-301)
story.hear("初战")
story.loadAutoSave()
story.hear("初战")
duel("匡章")
story.hear("凯旋")
story.hear("再战")
duel("暴鸢")
road.settle()

-- A god's duel is not taken for that of an event which has still to be told.
local strength = war.general("白起").Strength
happen("约战", { "Solo", Name1 = "魏冉", Name2 = "匡章" })
game:OnSoloGeneralSelect("白起")
story.fight(true)
expect(war.general("白起").Strength, strength + 1)
map.listen()
story.hear("约战")
duel("匡章")
road.settle()

-- On the map, where the program ends during the duel: no order of that year is lost.
map.enter()
game.Memory.Order = "Water the horses"
happen("路遇", { "Solo", Name1 = "魏冉", Name2 = "匡章" })
story.hear("路遇")
war.listenUntil(function() return play.screen() == "WarState" end)
assert(RecordController.Instance:LoadRecord(1001))
GameStatesManager.ChangeState("WorldMapState")
road.expect(game.Memory.Order, "Water the horses")
story.hear("路遇")
duel("匡章")
story.leapTo(-300)
road.settle()

-- While a war is announced: it is announced again if both sides are still there, and else forgotten. The guards whom
-- the hardest level has given the city go with it.
game.Difficulty, game.IsAddGeneral = 2, true
war.general("白起").City = "宜阳"
for _, name in pairs(data.Kings[me].Citys) do data:GetCityInfo(name):FindMajorWise() end
map.enter()
map.openCity("宜阳")
map.send({ "白起" }, "新郑")
for _, result in ipairs({ { "KingUp", OldKingName = me, NewKingName = "魏冉" }, { "GeneralDead", Name = "白起" } }) do
  war.listenUntil(function() return play.can_tap("略过此战") end, 40)
  assert(war.general("禁卫军"))
  happen("生变", result)
  war.tap("SkipBattlePanel/m_buttonFight")
  assert(not play.element("SkipBattlePanel"))
  story.hear("生变")
end
play.wait(1)
assert(map.isRunning() and game.CurrentKing == "魏冉" and data.Armys.Count == 0)
expect(play.text("HistoryTimePanel/m_kingName"), "魏冉")
assert(not data.Generals:ContainsKey("禁卫军"))
play.inspect()

-- The player's king dies in the capital, and the duel of that event is still fought.
story.add({ Name = "弑君", { "HistoryTime", YearNum = -400 }, { "GeneralDead", Name = "魏冉" },
  { "Solo", Name1 = "匡章", Name2 = "司马错" } })
story.leapTo(-400)
story.hear("弑君")
duel("匡章")
war.listenUntil(function() return play.screen() == "EndState" end)
