-- A king hands his throne on: the question names the price, and the result comes before other news. He then loses faith, is
-- named while gifts can still keep him, and leaves with a word of his own; so does nobody lesser.
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
local game, data = GamePublic.Instance, GamePublic.Instance.DataManager
local father, son = "主父", "赵惠文王"

road.throne(1, "赵武灵王")
map.calm()
function OnMonthPassed.OnMonthPassed() News.WatchLoyalty() end
story.leapTo(-299)
story.hear("主父之议")
local question = story.answer(true, "loyalty-question")
assert(question:find("旧交、库藏与诸将的爵位皆不传", 1, true), question)
story.hear("主父出塞", "loyalty-result")
road.settle()
road.expect(game.CurrentKing, son)

game.IsShowScene = false
map.enter()
local lesser = data.Generals["李兑"]
data.Kings[son]:ObjectsAdd("束帛", 1)
lesser.Loyal, data.Generals[father].Loyal = 20, 10
play.wait_for("已有去意")
play.wait(0.5)
play.shot("loyalty-warning")

-- Gifts reach him on the map.
map.openCity(data.Generals[father].City)
play.tap("武将")
play.wait(0.6)
play.shot("loyalty-general")
play.tap("装备")
play.wait(0.6)
play.shot("loyalty-gift")
play.key("Escape")
play.wait(0.5)
play.key("Escape")
play.wait(0.5)
play.key("Escape")

local chance = Realm.Chance
function Realm.Chance(percent) return percent > 40 end -- so that only these two leave
data.Generals["肥义"].Loyal = 33
map.playUntil(function() return play.screen() == "InternalAffairsState" end, 200)
Realm.Chance = chance
play.wait_for("王位是我自己放下的")
play.wait(1.5)
play.shot("loyalty-farewell")
assert(play.sees(father .. "、" .. lesser.Name .. "心灰意冷"))
while play.sees("王位是我自己放下的") do
  play.tap("DialoguePanel/m_buttonMask")
  play.wait(0.2)
end
play.wait_for("肥义已有去意")
play.wait(1)
play.shot("loyalty-minister")
assert(not play.sees(father))
