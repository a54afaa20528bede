-- Plays without a mouse:   local keys = play.run("helpers/keys.lua")
local keys = {}

local keyboard = { Left = "Left", Right = "Right", Up = "Up", Down = "Down", Tap = "Return", Back = "Escape", Next = "O" }
local gamepad = { Left = "dpleft", Right = "dpright", Up = "dpup", Down = "dpdown", Tap = "a", Back = "b", Next = "rightshoulder" }
local ways = { { "Left", -1, 0 }, { "Right", 1, 0 }, { "Up", 0, -1 }, { "Down", 0, 1 } }

keys.onGamepad = false

function keys.press(what, seconds)
  if keys.onGamepad then play.pad(gamepad[what], seconds) else play.key(keyboard[what], seconds) end
end

-- The way that leads closest, or else one that has not been tried from that place.
local function bestWay(tried, here, right, down)
  tried[here] = tried[here] or {}
  local best, least
  for _, way in ipairs(ways) do
    local cost = (tried[here][way[1]] or 0) * 3000 - right * way[2] - down * way[3]
    if not best or cost < least then best, least = way[1], cost end
  end
  tried[here][best] = (tried[here][best] or 0) + 1
  return best
end

-- Moves the ring there.
function keys.to(what)
  play.wait_for(function() return play.can_tap(what) end)
  if not play.ring() then keys.press("Down") end
  local tried = {}
  for _ = 1, 100 do
    if play.has_ring(what) then return end
    local at, goal = play.ring(), play.place(what)
    local here = at and at.x .. " " .. at.y or "nowhere"
    at = at or goal
    keys.press(bestWay(tried, here, goal.x - at.x, goal.y - at.y))
  end
  error("no key leads to " .. what, 2)
end

-- One after the other, each as soon as it can be tapped.
function keys.tap(...)
  for _, what in ipairs({ ... }) do
    keys.to(what)
    keys.press("Tap")
    play.wait(0.6)
  end
end

function keys.isAtCourt() return play.can_tap("InternalAffairsPanel/m_buttonSetting") end

-- What the capital has to tell and to ask.
function keys.hearCourt()
  local quiet = 0
  for _ = 1, 300 do
    quiet = keys.isAtCourt() and quiet + 1 or 0
    if quiet == 3 then return end
    if quiet == 0 then keys.press(play.element("MessageBox") and "Back" or "Tap") end
    play.wait(0.4)
  end
  error("the capital does not come to rest", 2)
end

-- From the start menu to the first king's court.
function keys.begin()
  play.wait_for("开始征程")
  keys.tap("开始征程", "RecordPanel/m_buttonNewGame", "入此时代", "即位")
  play.wait_for("InternalAffairsPanel")
  keys.hearCourt()
end

-- On the map: the hand jumps from place to place, and taps the city.
function keys.point(city)
  local game = GamePublic.Instance
  if not play.element("HandCursor") then keys.press("Right") end
  local tried = {}
  for _ = 1, 30 do
    local hand = play.element("HandCursor/Hand").Position
    local place = Utility.GetMapPosition(game.DataManager:GetCityInfo(city).Pos)
    local goal = game.SceneCamera:WorldToCanvas(place)
    local right, down = goal.x - 960 - hand.x, goal.y - 540 + hand.y
    if math.abs(right) < 20 and down > 0 and down < 80 then
      keys.press("Tap")
      return play.wait(0.2)
    end
    keys.press(bestWay(tried, math.floor(right / 10) .. " " .. math.floor(down / 10), right, down))
    play.wait(0.1)
  end
  error("the hand does not come to " .. city, 2)
end

return keys
