-- A MOD's script builds a menu and a list out of the toolkit.
local road = play.run("helpers/road.lua")
road.menu()
local dialog = play.run("helpers/dialog.lua")
local note, heard = dialog.note, dialog.heard
local input, views = InputManager.Instance, UIManager.Instance

local menu = Utility.AddChild(play.element("StartMenu"))
local button = Utility.AddChildButton(menu, "犒赏三军")
input:AddOnClickEvent(button, function(go) note("click")(go.Name) end)
Utility.DoTweenMove(button, Vector3.New(-300, 0, 0), note("moved"), { "there" })
play.wait(0.6)
road.expect(button.Position.x, -300)
Utility.DoTweenMove(button, 0.2, true, Vector3.zero, Vector3.New(0, 200, 0), 1, note("moved"), nil)
play.wait(0.3)
play.tap("犒赏三军")
heard("moved:there moved click:犒赏三军")
button:GetComponent("UIButton"):SetEnable(false)
assert(not play.can_tap("犒赏三军"))
Utility.RemoveButton(button)

local back = note("back")
input:PushOnEscapeEvent(back)
play.key("Escape")
input:PopOnEscapeEvent(back)
play.key("Escape")
heard("back screen")

local view = views:ShowView(ScrollViewPanel.PrefabPath)
local panel = view:GetComponent("ScrollViewPanel")
local root, row = panel.m_scrollViewContentRoot, panel.m_buttonExample
Utility.ShowList(root, row, 75, { "甲", "乙" }, Utility.SetText)
assert(play.sees("甲") and play.sees("乙"))
Utility.ShowScrowView(root, row, -40, 75, 500, nil, function(go, index) Utility.SetText(go, "第" .. index .. "行") end)
Utility.SetScrollToItem(root, 300, 75)
assert(play.can_tap("第300行"))
views:DestroyView(view)
assert(not views:GetView(ScrollViewPanel.PrefabPath))
