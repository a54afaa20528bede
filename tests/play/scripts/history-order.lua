-- options: --allow-errors
-- What is due at one time comes one after the other; and events that an author has got wrong.
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
local war = play.run("helpers/war.lua")
local game, expect = GamePublic.Instance, road.expect
local data, me = game.DataManager, "秦昭襄王"

local function onlyShown(view, text)
  play.wait_for(text)
  play.wait(1)
  for _, other in ipairs({ "MessageBox", "DialoguePanel", "HistoricalEventsHappen" }) do
    expect(play.element(other) ~= nil, other == view)
  end
end

road.throne(1, me)
map.calm()
game.ListGod:Add("周赧王")
function OnWorldMapSceneExit.OnWorldMapSceneExit()
  News.Begin()
  News.Add("Harvest", "咸阳")
end

-- In a year of fifteen: an event with its duel and sequel, the news, and the tournament. The gods come in other years.
story.add({ Name = "凯旋", Descript = "魏冉献捷。", { "ThingAward", Name = "玉璜" }, { "Dialogue", GeneralName = "魏冉", Message = "幸不辱命。" } })
story.add({ Name = "挑战", { "HistoryTime", YearNum = -315 }, { "Solo", Name1 = "魏冉", Name2 = "匡章", Success = "凯旋" } })
story.leapTo(-315)
onlyShown("HistoricalEventsHappen", "挑战")
story.hear("挑战")
story.fight(true)
onlyShown("HistoricalEventsHappen", "凯旋")
expect(play.text("HistoricalEventsHappen/m_gains"), "得到「玉璜」，已收入库房")
play.shot("history-gains")
story.hear("凯旋")
onlyShown("DialoguePanel", "去岁大熟")
map.listen()
onlyShown("MessageBox", "比武大赛")
war.tap("参赛")
play.wait(1)
assert(not play.element("MessageBox"))
war.tap("不参加")
play.wait(1)
assert(not play.element("MessageBox"), "one question a year")
local year = -318
repeat
  story.leapTo(year)
  onlyShown("DialoguePanel", "去岁大熟")
  map.listen()
  play.wait(1)
  year = year - (year % 5 == 3 and 6 or 3) -- past those of a tournament
until play.sees("神仙下凡")
war.tap("取消")

-- One that is its own sequel is told, and asks, anew.
story.add({ Name = "三问", { "HistoryTime" }, { "Choice", Message = "可否？", Yes = "可", No = "否", NoEvent = "三问" } })
game:CheckHistoricalEvent()
for _ = 1, 3 do
  story.hear("三问")
  play.wait_for(function() return play.can_tap("HistoricalEventsHappen/m_buttonYes") end)
  play.wait(0.8)
  play.key("Return") -- for another page
  play.wait(0.5)
  story.answer(false)
end
play.wait(1)
play.tap("近闻")
play.wait(0.6)
assert(play.sees("凯旋：魏冉献捷。得到「玉璜」") and play.sees("三问"), "what was told can be read again")
assert(not play.sees("三问："), "a story that begins with its title needs no other")
play.key("Escape")
play.wait(0.6)

-- It names what there is not, and it always holds; two quick taps skip nothing.
story.add({ Name = "错漏", Picture = "SCENE/NONE", IsRepeat = true, Descript = ("说来话长。"):rep(60),
  { "HistoryTime" }, { "GeneralDead", Name = "无名" },
  { "CityShow", Name = "洛邑", IsShow = false }, { "Dialogue", GeneralName = "无名", Message = "一" },
  { "Dialogue", GeneralName = "乐毅", Message = "二" } })
story.add({ Name = "又一桩", { "HistoryTime" } })
expect(#play.errors(), 0)
game:CheckHistoricalEvent()
play.wait_for(story.isShown)
play.wait(0.6)
play.shot("history/no-picture")
play.tap_at(900, 900)
play.key("Escape")
play.tap_at(900, 900)
play.wait(1)
expect(play.text("DialoguePanel/m_text"), "一")
play.key("Escape")
expect(play.text("DialoguePanel/m_textName"), "乐毅")
play.shot("history/speech")
play.key("Escape")
play.key("Escape") -- meant for the line, too
play.wait(1)
story.hear("又一桩")
road.settle()
local errors = table.concat(play.values(play.errors()), "\n")
assert(errors:find("无名") and errors:find("SCENE/NONE") and data:GetCityInfo("洛邑").IsHide, errors)

-- A script may have any event told, which changes nothing.
HistoricalEventsHappenControl.Show({ "沙丘之变" })
play.wait(0.6)
war.pictures("event")
story.hear("沙丘之变")
expect(war.general("肥义").Status, "登")

-- On the map: a duel of two strangers, one of them dead, and back to the same month.
road.leave()
road.throne(1, me)
game.IsFirstEnter = false
map.enter()
story.add({ Name = "过招", { "HistoryTime" }, { "GeneralDead", Name = "匡章" },
  { "Solo", Name1 = "暴鸢", Name2 = "匡章", Fail = "易主" } })
story.add({ Name = "易主", { "KingUp", OldKingName = me, NewKingName = "魏冉" } })
game.CurrentMonth = 7
game:CheckHistoricalEvent()
story.hear("过招", "history/on-the-map")
story.fight(false)
story.hear("易主")
assert(map.isRunning() and game.CurrentMonth == 7 and game.CurrentKing == "魏冉")

-- The player's king dies in the capital. The last words wait for the event of his end.
story.add({ Name = "驾崩", { "HistoryTime", YearNum = -400 }, { "GeneralDead", Name = "魏冉" } })
story.add({ Name = "落幕", { "GameOver" }, { "Dialogue", GeneralName = "司马错", Message = "大势已去。" } })
story.leapTo(-400)
story.hear("驾崩")
war.listenUntil(story.isShown)
onlyShown("HistoricalEventsHappen", "落幕")
expect(story.hear("落幕"), "大势已去。")
assert(map.playUntil(function() return play.screen() == "EndState" end):find("宗庙倾覆"))
expect(#play.errors(), 0)
