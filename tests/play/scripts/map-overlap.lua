-- An army stands before a town. Their names open what they name; only where the pictures overlap is the player asked.
local map = play.run("helpers/map.lua")
local game = GamePublic.Instance
map.begin("秦昭襄王")
play.tap("暂停")

local town, name = game.DataManager:GetCityInfo("武关"), "白起"
game.DataManager:GetGeneralInfo(name).City = ""
ArmyControl(game.CurrentKing, "咸阳", name, name, 0, town.Pos + Vector3(0, 25, 0), { name }, {})
play.wait(0.3)
local at = map.place(town.Pos)
for _, case in ipairs({ { -34, "ScrollViewPanel" }, { 40, "CityCommandPanel" }, { 98, "ArmyCommandPanel" } }) do
  local below, menu = unpack(case)
  play.tap_at(at.x, at.y + below)
  play.wait(0.6)
  assert(play.element(menu), menu)
  play.shot("map-overlap")
  play.key("Escape")
  play.wait(0.6)
end
