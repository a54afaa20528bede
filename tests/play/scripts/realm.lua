-- Much land, few taps: a place without owner takes two, and time runs on; the list of cities finds where men stand.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local game = GamePublic.Instance
local data, expect = game.DataManager, road.expect
road.throne(1, "秦昭襄王")
map.calm()
function OnMonthPassed.OnMonthPassed()
  local survey = Survey.New()
  News.WatchPlaces(survey)
end
data.Generals["庶长封"].City = "雍"
data.Citys["萧关"].King = ""
map.enter()
road.reach("城情")
play.key("Escape")
play.wait(1.5)

map.tapCity("萧关")
road.reach("遣将接管")
assert(play.sees("雍的庶长封可往镇守"))
play.wait(0.5)
play.shot("realm-takeover")
play.tap("遣将接管")
play.wait(0.5)
map.tapCity("萧关")
assert(play.sees("庶长封部已在途中") and not play.can_tap("遣将接管"))
play.key("Escape")
play.wait_for("萧关无人把守", 20)
expect(data.Citys["萧关"].King, "秦昭襄王")
assert(map.isRunning())

-- Once its only general has left, others may take it without a war. He hears of that at once.
data.Generals["庶长封"].City, data.Citys["萧关"].King = "雍", ""
play.wait_for("萧关已无将镇守", 15)
data.Citys["萧关"].King = "周赧王"
play.wait_for("萧关无人把守，已为周所取", 3)
play.wait(0.6)
play.shot("realm-seized")
data.Citys["萧关"].King = ""

-- Whoever can be spared behind the borders comes to one place by two taps.
map.openCity("函谷关")
play.tap("调兵")
road.reach("调来")
play.wait(0.5)
play.shot("realm-levy")
play.tap("调来")
assert(map.isRunning())
for _, army in ipairs(play.values(data.Armys)) do
  if army.King == game.CurrentKing then expect(army.CityTo, "函谷关") end
end

data.Citys["散关"].Reservist = 499
road.tap("寻城", "预备")
play.wait(0.3)
play.shot("realm-cities")
play.tap("ScrollViewPanel/m_buttonExample")
road.reach("出征")
expect(play.text("CityCommandPanel/m_textName"), "散关")
play.key("Escape")
road.tap("天下")
assert(play.sees("我国"))
