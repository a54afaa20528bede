-- options: --allow-errors
-- A MOD's scripts change what the game is just using. Nothing may end the program.
local road, war = play.run("helpers/road.lua"), play.run("helpers/war.lua")
local game = GamePublic.Instance

local function each(object, visit)
  visit(object)
  for _, child in pairs(object.Children) do each(child, visit) end
end

-- A list keeps more rows than it has names, because it could not be shown anew.
road.menu()
assert(game:LoadTimesInfo(1))
local names = {}
for i = 1, 30 do names[i] = "名" .. i end
ScrollViewPanel.Show("", names, print, print)
play.wait(1)
play.element("ScrollViewPanel/m_empty"):Destroy()
play.element("ScrollViewPanel/m_inputSearch"):GetComponent("Field"):SetText("无此名")
play.hover_at(700, 500)
for _ = 1, 5 do
  play.wheel(-3)
  play.wait(0.2)
end
UIManager.DestroyAllView()

-- A question about each place, whose answer takes the places away.
GameStatesManager.ChangeState("InternalAffairsState")
road.settle()
function DoDevelop.DoDevelop() end
local find = LuaFunctionHelper.GetLuaTable
function LuaFunctionHelper.GetLuaTable(...)
  local places = game.DataManager.Kings[game.CurrentKing].Citys
  for i = 1, 50 do places:Add(("某地"):rep(20) .. i) end
  places:Clear()
  return find(...)
end
play.tap("内政")
play.wait(1)
play.tap("InternalAffairsPanel/m_buttonDeveloper")
play.wait(1)
LuaFunctionHelper.GetLuaTable = find

-- A map without pictures in winter, and a month that no year has.
assert(game:LoadTimesInfo(1))
game.CurrentMonth = 12
GameStatesManager.ChangeState("WorldMapState")
each(game.SceneRoot, function(object)
  local renderer = object:GetComponent("SpriteRenderer")
  if renderer then renderer.Sprite = nil end
end)
play.wait(1)
game.CurrentMonth = -1e8
play.wait(1)
assert(play.screen() == "WorldMapState")

-- A tip looks for room beside views that lie out of sight.
UIManager.UIRoot.Position = Vector3(1e30, 0, 0)
FloatTipsControl.Show("天下大势")
play.wait(0.1)
UIManager.UIRoot.Position = Vector3.zero

-- Banners without a width wave on, and a charge across a view without an end is drawn.
local function widen(object, units)
  each(object, function(part)
    local box = part:GetComponent("Box")
    if box then box.Width = units end
  end)
end
GameStatesManager.ChangeState("StartMenuState")
road.menu()
widen(play.element("StartMenu"), 0)
play.tap_at(700, 500)
assert(game:LoadTimesInfo(1))
play.battle("廉颇", "白起", "Grass", 10)
war.tap("军令", "全军突击")
play.wait(0.5)
widen(play.element("AssaultCG/m_band"), 1e30)
play.tap_at(700, 500)
