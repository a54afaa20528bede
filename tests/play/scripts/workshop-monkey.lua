-- options: --allow-errors
-- slow
-- Edits a MOD at random among whatever can be tapped, and types what a careless hand might. Only rows that the game
-- cannot use may be logged, something must be left to tap, and a campaign must begin in what comes of it.
-- Other seeds take other ways: --seed N.
local workshop = play.run("helpers/workshop.lua")
local function any(list) return list[math.random(#list)] end
local words = { "", " ", "白起", "咸阳", "新名", "某甲", "a,b", "a|b", "../x", "<&\"]]", "0", "7", "-5", "150", "99999999999" }

local function tapOneOf(controls)
  if #controls == 0 then return end
  local control = any(controls)
  play.tap_at(control.place.x, control.place.y)
  if control.name:lower():find("inp") or play.element("TextInputPanel") then
    play.key("Ctrl+A")
    play.key("Backspace")
    play.type(any(words))
  end
end

local function tapNamed(pattern)
  return function()
    local found = {}
    for _, control in ipairs(play.controls()) do
      if control.name:find(pattern) then found[#found + 1] = control end
    end
    tapOneOf(found)
  end
end

local function x() return math.random(300, 1600) end
local function y() return math.random(100, 1000) end
local moves = {
  tapNamed(""), tapNamed(""), tapNamed(""), tapNamed(""), tapNamed(""), tapNamed("OK"), tapNamed("OK"), tapNamed("Save"),
  function() play.drag(x(), y(), x(), y(), 0.1) end,
  function() play.wheel(math.random(-8, 4)) end,
  function() play.key("Escape") end,
  function() play.wait(0.6) end,
  function() play.wait_for(function() return #play.controls() > 0 end, 5) end,
}

-- The game may complain of what the monkey has written: tables, and generals whose city is lost or nobody's.
local Complaints = { "^[%w_]+%.xml", "^Data%w+%.lua", "^generalInfo: ", "^City not found: " }
local function checkLog()
  for _, line in ipairs(play.values(play.errors())) do
    local isExpected = false
    for _, start in ipairs(Complaints) do isExpected = isExpected or line:find(start) end
    assert(isExpected, line)
  end
end

local function isInMenu() return not play.element("ModEditorPanel") end
local function backToMenu()
  for _ = 1, 100 do
    play.wait(0.6)
    if play.can_tap("启动游戏") then return end
    if play.can_tap("MessageBox/m_buttonOK") then
      play.tap("MessageBox/m_buttonOK")
    elseif play.can_tap("模组工坊") then -- it has started the MOD
      play.tap("模组工坊")
    elseif play.can_tap("ModCityPathEditor/m_buttonQuit") then -- there the back key only opens the menu
      play.tap("ModCityPathEditor/m_buttonQuit")
    else
      play.key("Escape")
    end
  end
  error("the back key does not lead out")
end

local hasEdited = false
play.resize(640, 360)
workshop.open()
for _ = 1, 4000 do
  if isInMenu() then
    backToMenu()
    workshop.open()
  end
  any(moves)()
  hasEdited = hasEdited or play.element("ModConfigEditPropertyPanel") ~= nil
  checkLog()
end
backToMenu()
assert(hasEdited, "this seed never opened a record")

workshop.tap("启动游戏")
play.wait_for(function() -- the start tells what Trial has wrong, if it was chosen
  if play.can_tap("MessageBox/m_buttonOK") then play.tap("MessageBox/m_buttonOK") end
  return play.can_tap("选择模组")
end)
if GamePublic.Mod ~= "Trial" then
  play.tap("选择模组")
  workshop.tap("Trial")
  play.wait(1)
end
play.wait_for("开始征程")
assert(GamePublic.Instance:LoadTimesInfo(1))
