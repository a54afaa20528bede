-- What is told above the running map leaves free what it speaks of.
local map = play.run("helpers/map.lua")
map.begin("秦昭襄王")
local capital = GamePublic.Instance.DataManager:GetCityInfo("咸阳").Pos
local at = map.place(capital)
play.drag(at.x, at.y + 60, 720, 250, 0.5) -- to where tips hang
play.wait(1)
FloatTipsControl.DestroyView()
FloatTipsControl.Show("咸阳告急，速归")
play.wait(1)
play.shot("map-notices")
local place = map.place(capital)
assert(math.abs(place.x - 720) < 150 and math.abs(place.y - 200) < 80, "the capital isn't where tips hang")
assert(math.abs(play.element("FloatTips").Position.x) > 50, "the tip hides the capital")

-- A great deed comes again if the map stops before anybody can have read of it, and only then.
assert(WorldMapControl.ShowCapital("新郑", "魏襄王", "韩襄王"))
for _, seconds in ipairs({ 0.5, 3 }) do
  play.wait_for("Prefabs/UI/Deed")
  play.wait(seconds)
  map.tapCity("咸阳")
  play.wait(0.6)
  assert(not play.element("Deed") and not map.isRunning())
  play.key("Escape")
end
play.wait(1)
assert(map.isRunning() and not play.element("Deed"))

-- What a game that he gives up for a saved one had still to tell is no news there.
local road = play.run("helpers/road.lua")
local settings = "HistoryTimePanel/m_buttonSetting"
road.tap(settings, "保存进度", "保存", "RecordPanel/m_buttonReturn")
play.wait_for(function() return map.isRunning() and not play.element("FloatTips") end) -- that it has been saved
News.ShowTips({ "新郑失守", "郢失守" })
play.wait_for("新郑失守")
road.tap(settings, "载入进度", "开始", "载入")
play.wait_for(map.isRunning)
for _ = 1, 20 do
  play.wait(0.5)
  assert(not play.sees("失守"), "he hears what has not happened")
end
