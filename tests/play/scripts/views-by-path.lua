-- options: --allow-errors
-- slow
-- A script opens each view by its path alone, as no screen of the game would, and the player taps each control in it.
-- What the view lacks may make a tap fail, but never the program.
local road = play.run("helpers/road.lua")
local views = UIManager.Instance
road.menu()

local function clear()
  for _ = 1, 9 do -- some ask twice
    local box = play.element("MessageBox")
    if not box then break end
    box:Destroy()
    play.wait(0.1)
  end
  if play.screen() ~= "StartMenuState" then
    GameStatesManager.Instance:ChangeState("StartMenuState")
    play.wait(0.1)
  end
  while play.element("DialoguePanel") do -- the next line opens it again
    DialoguePanel.DestroyView()
    play.wait(0.1)
  end
  views:DestroyAllView()
end

-- One that has not been tapped yet; of a list's rows, or a view's tabs, two serve for all.
local function nextControl(view, tapped)
  for _, control in ipairs(play.controls()) do
    local kind = control.name:gsub("%d+", "")
    local place = kind .. control.place.x .. " " .. control.place.y
    if control.view == view and not tapped[place] and (tapped[kind] or 0) < 2 then
      tapped[place], tapped[kind] = true, (tapped[kind] or 0) + 1
      return control
    end
  end
end

local taps = 0
assert(GamePublic.LoadTimesInfo(1))
for _, path in ipairs(play.values(play.templates())) do
  local view, tapped = path:match("[^/]+$"), {}
  while true do
    clear()
    views:ShowView(path)
    play.wait(0.4)
    local control = nextControl(view, tapped)
    if not control then break end
    Debugging.Log(path .. " " .. control.name) -- a failure shows the last lines
    play.tap_at(control.place.x, control.place.y)
    play.wait(0.1)
    taps = taps + 1
  end
end
assert(taps > 300, taps)
