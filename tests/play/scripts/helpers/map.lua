-- On the world map, by taps:   local map = play.run("helpers/map.lua")
local road = play.run("road.lua")
local map = {}
local game = GamePublic.Instance

function map.isRunning()
  return play.screen() == "WorldMapState" and not WorldMapControl.Instance.IsPause
end

-- Taps through every line that is being said.
function map.listen()
  while play.element("DialoguePanel") do
    play.tap("DialoguePanel/m_buttonMask")
    play.wait(0.1)
  end
end

-- From the capital. In a reign's first year the menu of the king's city is open afterwards.
function map.enter()
  map.listen()
  play.tap("InternalAffairsPanel/m_buttonEnd")
  play.wait(0.5)
  play.tap("确定")
  play.wait_for(function() return play.screen() == "WorldMapState" end)
  play.wait(0.6)
end

-- From the start menu, in a calm world, to a map without the menu that opens by itself.
function map.begin(king)
  road.throne(1, king)
  map.calm()
  map.enter()
  road.reach("城情")
  play.key("Escape")
  play.wait(0.5)
end

-- Where a point of the map is on the screen.
function map.place(point)
  return game.SceneCamera:WorldToCanvas(Utility.GetMapPosition(point))
end

-- Drags the map until the point is well inside the window, or the map goes no further, and taps a little above it.
function map.tap(point)
  local at, before = map.place(point), nil
  while at ~= before and not (at.x > 100 and at.x < 1340 and at.y > 220 and at.y < 1000) do
    local function step(off) return math.max(-400, math.min(400, off)) end
    play.drag(720, 600, 720 + step(720 - at.x), 600 + step(600 - at.y), 0.15)
    at, before = map.place(point), at
  end
  play.tap_at(at.x, at.y - 24)
end

function map.tapCity(name)
  map.tap(game.DataManager:GetCityInfo(name).Pos)
end

-- Opens the menu of an own city by the list of cities.
function map.openCity(name)
  road.reach("寻城")
  play.wait(0.6)
  play.tap("寻城")
  play.wait(0.6)
  if play.can_tap("ScrollViewPanel/m_inputSearch") then -- a short list has none
    play.tap("ScrollViewPanel/m_inputSearch")
    play.type(name)
    play.key("Return") -- picks the only one
    if play.can_tap("ScrollViewPanel/m_buttonExample") then play.tap("ScrollViewPanel/m_buttonExample") end
  else
    play.tap(name)
  end
  road.reach("CityCommandPanel/m_butttonBattle")
end

-- Into the army that is being formed, or out of it; scrolls to him. By name, or by row.
function map.tick(general)
  play.hover_at(720, 500)
  for notch = 0, 60 do
    for row = 1, 99 do
      local view = "CityBattlePanel/Row" .. row
      local isHe = row == general or play.element(view) and play.text(view .. "/m_textName") == general
      if isHe and play.can_tap(view .. "/m_buttonBG") then return play.tap(view .. "/m_buttonBG") end
    end
    play.wheel(notch == 0 and 99 or -2)
    play.wait(0.3)
  end
  error(general .. " is not in the list", 2)
end

-- With the city's menu open: these generals, up to the choice of the target.
function map.muster(generals)
  play.tap("CityCommandPanel/m_butttonBattle")
  for _, general in ipairs(generals) do map.tick(general) end
  play.tap("CityBattlePanel/m_buttonBattle")
  play.tap("发兵")
  if play.can_tap("仍要发兵") then play.tap("仍要发兵") end
end

-- Whatever speaks against the way that has just been picked.
function map.goStraight()
  if play.can_tap("直往") then play.tap("直往") elseif play.sees("仍要前往吗") then play.tap("确定") end
end

-- Answers the army. It goes even where another place lies in its way.
function map.send(generals, target)
  map.muster(generals)
  map.tapCity(target)
  map.goStraight()
  assert(map.isRunning() or play.sees("告急")) -- somebody may come for a place at the same moment
  local armies = game.DataManager.Armys
  return armies[armies.Count - 1]
end

-- What the page after a skipped war tells, or nil.
function map.outcome()
  if not play.can_tap("WarOutcome/m_buttonGoOn") then return nil end
  return play.text("WarReport/m_textOutcome") .. "\n" .. play.text("WarOutcome/m_textWords") .. "\n" .. play.text("WarOutcome/m_textSpoils")
end

-- Lets time pass, hearing every line, skipping every war, until `done` answers true. Answers all that was said.
function map.playUntil(done, seconds)
  local said = {}
  for _ = 1, (seconds or 30) * 5 do
    if done() then return table.concat(said, "\n") end
    if play.element("DialoguePanel") then
      said[#said + 1] = play.element("DialoguePanel/m_text"):GetComponent("Text"):GetText()
      play.tap("DialoguePanel/m_buttonMask")
    elseif play.can_tap("略过此战") then
      said[#said + 1] = play.text("SkipBattlePanel/m_speech/m_text")
      play.tap("略过此战")
    elseif map.outcome() then
      said[#said + 1] = map.outcome()
      play.tap("WarOutcome/m_buttonGoOn")
    elseif play.can_tap("CityCommandPanel/m_buttonInfo") then -- a new reign's first menu
      play.key("Escape")
    end
    play.wait(0.2)
  end
  error("it never came to that; said: " .. table.concat(said, " / "), 2)
end

-- The computer's kings keep still, so that a script knows what will happen.
function map.calm()
  OnMonthPassed.OnMonthPassed = function() end
  OnInternamAffairsExit.OnInternamAffairsExit = function() end
end

return map
