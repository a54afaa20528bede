-- From the start menu through two sieges without a mouse: the first by keyboard, the second by gamepad.
local road, map, war = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/war.lua")
local keys = play.run("helpers/keys.lua")
local control, expect = WarControl.Instance, road.expect
local cityOf = function(name) return GamePublic.Instance.DataManager:GetCityInfo(name) end

local keyboard = { charge = "1", rideOut = "2", magic = "Q", speed = "G", pause = "P", notes = "M", menu = "F" }
local gamepad = { charge = "x", rideOut = "y", magic = "dpleft", speed = "leftshoulder", pause = "start", menu = "back" }
local function order(what)
  if keys.onGamepad then play.pad(gamepad[what]) else play.key(keyboard[what]) end
  play.wait(0.3)
end

-- Hears what is said, and closes what is told, until `done` answers true.
local function hear(done, seconds)
  for _ = 1, (seconds or 30) * 5 do
    if done() then return play.wait(0.6) end
    if play.element("DialoguePanel") or play.element("MessageBox") then keys.press("Tap") end
    play.wait(0.2)
  end
  error("it never came to that", 2)
end

-- The first press shows the ring, on what the screen is for.
local function goOn(button)
  hear(function() return play.can_tap(button) end, 60)
  if not play.ring() then keys.press("Tap") end
  assert(play.has_ring(button), "the keys begin on " .. button)
  keys.press("Tap")
end

-- With the menu of a city open.
local function march(rows, target)
  local city = cityOf(target)
  while city.Generals.Count > 1 do war.general(city.Generals[1]):ChangeTheKing("") end
  war.general(city.Generals[0]).Escape = 9 -- he does not get away
  keys.tap("出征")
  for _, row in ipairs(rows) do keys.tap("CityBattlePanel/Row" .. row .. "/m_buttonBG") end
  keys.tap("CityBattlePanel/m_buttonBattle", "发兵")
  if play.can_tap("仍要发兵") then keys.tap("仍要发兵") end
  keys.point(target)
  if play.sees("仍要前往吗") then keys.press("Tap") end
  hear(map.isRunning)
  local armies = GamePublic.Instance.DataManager.Armys
  local army = armies[armies.Count - 1]
  local champion = war.general(army.Generals[1])
  champion:SetLevel(30)
  champion.Strength, champion.BaseHP, champion.BaseMP = 250, 9000, 900
  champion.CurHP, champion.CurMP, champion.UseWiseSkill = 9000, 900, 37
  war.general(army.Wise).UseWiseSkill = 37
  return champion
end

local function fight(champion)
  hear(war.isRunning)
  play.wait(3) -- until a press no longer keeps the menu open
  assert(not play.ring(), "the arrows pan, so the ring rests")
  local x = control.CameraPosition.x
  if keys.onGamepad then play.stick(-1, 0, 0.3) else play.key("Left", 0.3) end
  assert(control.CameraPosition.x < x - 200)

  order("pause")
  assert(control.IsPause and play.sees("继续"))
  order("pause")
  assert(not control.IsPause)
  order("speed")
  assert(play.sees("减速"))
  order("speed")
  order("menu")
  assert(not play.can_tap("全军突击"))
  if keys.onGamepad then
    order("rideOut")
    assert(not control.IsPause and not control.rightGeneral.isRunning, "a closed menu's button does nothing else")
    order("menu")
  end

  order("charge") -- the numbers work while it is closed
  assert(control.rightGeneral.armyAssaultFlag)
  hear(war.isRunning)
  local before = champion.CurMP
  control.m_rightGeneralSword = 100
  play.wait(0.5)
  play.shot("keys-battle-" .. (keys.onGamepad and "gamepad" or "keyboard"))
  order("magic")
  assert(war.phase() == "Magic" and play.sees("技力:"))
  hear(war.isRunning)
  assert(champion.CurMP < before)
  order("rideOut")
  assert(control.rightGeneral.isRunning)
end

local function besiege(champion, target)
  local captive = cityOf(target).Generals[0]
  goOn("SkipBattlePanel/m_buttonFight")
  hear(function() return play.can_tap("撤军") end)
  keys.press("Next")
  expect(play.text("BattleSelectPanel/m_right/m_textGeneralName"), champion.Name)
  keys.tap("站位", "BattleSelectPanel/m_toggleFront")
  keys.press("Back")
  expect(champion.BattlePosition, 1)
  keys.tap("出战")
  fight(champion)
  hear(function() return play.sees("处置俘虏") end, 300)
  keys.tap("BattleSelectPrisonPanel/Row1/m_toggleRelease", "BattleSelectPrisonPanel/m_buttonPrisonOK")
  hear(map.isRunning)
  expect(war.general(captive).Prisoner, "")
  expect(cityOf(target).King, champion.King)
end

keys.begin()
map.calm()
keys.tap("InternalAffairsPanel/m_buttonEnd", "MessageBox/m_buttonOK")
road.reach("城情")
besiege(march({ 2, 3 }, "洛邑"), "洛邑")
keys.onGamepad = true
keys.point("洛邑")
besiege(march({ 1, 2 }, "新郑"), "新郑")
