-- options: --size 640x360
-- seeds: 2 3
-- Keys and gamepad at random, on every road through the menus and the court. Something must always be left for the ring
-- or the back key, and a way home. Other seeds take other ways: --seed N.
local road, keys = play.run("helpers/road.lua"), play.run("helpers/keys.lua")
local presses = { "Left", "Right", "Up", "Down", "Left", "Right", "Up", "Down", "Return", "Return", "Return", "J", "Space",
  "Escape", "Tab", "PageDown", "PageUp", "L", "O", "U", "I", "1", "2", "F", "C", "M", "G", "P" }
local buttons = { "a", "a", "b", "x", "y", "dpup", "dpdown", "dpleft", "dpright", "leftshoulder", "rightshoulder", "start", "back" }
local function any(list) return list[math.random(#list)] end

local function isHome() return play.screen() == "StartMenuState" and play.can_tap("开始征程") end

local function stepHome()
  if play.sees("退出游戏") then return play.key("Escape") end
  if play.can_tap("MessageBox/m_buttonOK") then return keys.tap("MessageBox/m_buttonOK") end
  if play.can_tap("HistoricalEventsHappen/m_buttonYes") then return play.key("Return") end
  for _, what in ipairs({ "离开战局", "撤军", "退出", "不参加" }) do
    if play.can_tap(what) then return keys.tap(what) end
  end
  play.key(play.can_tap("恢复") and "P" or "Escape")
end

local function goHome()
  for _ = 1, 400 do
    if isHome() then return end
    stepHome()
    play.wait(0.6)
  end
  error("no key leads home")
end

road.menu()
for trip = 1, 6 do
  for _ = 1, 400 do
    local move = math.random(20)
    if play.sees("退出游戏") then play.key("Escape")
    elseif move == 1 then play.stick(math.random() * 2 - 1, math.random() * 2 - 1, 0.5)
    elseif move == 2 then play.unplug_pad()
    elseif move == 3 then play.wait(math.random())
    elseif move < 8 then play.pad(any(buttons))
    else play.key(any(presses), math.random(5) == 1 and 0.5 or 0) end
  end
  goHome()
end
