-- An army is sent, watched and turned back on the map without a mouse: by keyboard, then by gamepad.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local keys = play.run("helpers/keys.lua")
local game = GamePublic.Instance

-- Between two cities, on the screen.
local function apart()
  local data = game.DataManager
  return map.place(data:GetCityInfo("咸阳").Pos).x - map.place(data:GetCityInfo("雍").Pos).x
end

for _, onGamepad in ipairs({ false, true }) do
  road.crown(1, "秦昭襄王")
  road.settle()
  map.enter()
  map.calm()
  road.reach("城情")
  keys.onGamepad = onGamepad

  keys.tap("出征", "CityBattlePanel/Row2/m_buttonBG", "CityBattlePanel/m_buttonBattle", "发兵")
  keys.point("南郑")
  assert(map.isRunning())
  local army = game.DataManager.Armys[0]
  assert(army.CityTo == "南郑")

  if not onGamepad then
    local before = apart()
    play.key("U")
    play.wait(0.2)
    assert(apart() > before, "U comes nearer")
    play.key("I")
    play.key("P")
    assert(play.sees("恢复"))
    play.key("P")
    play.key("G")
    assert(play.sees("减速"))
    -- The hand stands where a list has led, and the next place is one push away.
    play.key("C")
    play.wait(0.6)
    play.key("Tab")
    play.type("咸阳")
    play.key("Return")
    road.reach("城情")
    play.key("Escape")
    play.key("Right")
    play.wait(0.1)
    local hand, pass = play.element("HandCursor/Hand").Position, map.place(game.DataManager:GetCityInfo("函谷关").Pos)
    assert(math.abs(hand.x + 960 - pass.x) < 30 and math.abs(540 - hand.y - pass.y) < 80)
  end

  keys.point("咸阳")
  keys.press("Back")
  play.wait(0.6)
  keys.press("Back") -- the settings
  play.wait(0.6)
  keys.tap("离开战局", "MessageBox/m_buttonOK")
  road.menu()
end
