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
