-- The way through the workshop, by taps:   local workshop = play.run("helpers/workshop.lua")
local workshop = {}
local OK, CLOSE = "MessageBox/m_buttonOK", "ModEditorPanel/m_buttonClose"

function workshop.reach(what)
  play.wait_for(function() return play.can_tap(what) end)
end

function workshop.tap(what)
  workshop.reach(what)
  play.tap(what)
end

-- Waits for a message with this in its text, and answers OK.
function workshop.confirm(text)
  play.wait_for(text)
  play.wait(0.4) -- or the tap might pass for the second half of a double one
  play.tap(OK)
end

-- Replaces what a field holds.
function workshop.fill(field, text)
  workshop.tap(field)
  play.key("Ctrl+A")
  if text == "" then play.key("Backspace") else play.type(text) end
end

-- In the list that is opening; returns when it has gone. A name further down is searched for.
function workshop.pick(name)
  play.wait_for("Prefabs/UI/ScrollViewPanel")
  play.wait(0.6)
  if not play.can_tap(name) then
    workshop.fill("ScrollViewPanel/m_inputSearch", name)
    play.key("Return") -- picks the only one
  end
  if play.can_tap(name) then play.tap(name) end
  play.wait(0.6)
end

-- In the dialog that asks for one line.
function workshop.enter(text)
  workshop.reach("TextInputPanel/m_buttonOK")
  workshop.fill("TextInputPanel/m_inputField", text)
  play.tap("TextInputPanel/m_buttonOK")
end

-- Until a save, a backup or an import that has begun is over.
function workshop.saved()
  play.wait(0.1)
  play.wait_for(function() return not play.element("Progress") end, 120)
end

-- From the start, or the start menu, to the workshop's menu.
function workshop.menu()
  play.wait_for(function() return play.can_tap("模组工坊") or play.can_tap("启动游戏") end)
  if play.screen() ~= "MODEditorState" then play.tap("模组工坊") end
  workshop.reach("启动游戏")
end

-- From there on to the main panel of a MOD. Without a name: of "Trial", made here unless it has been, whose pack holds
-- only `texts` (by path) and so is saved in no time; all else comes from the built-in content.
local made = false
function workshop.open(mod, texts)
  workshop.menu()
  if not mod and not made then
    play.install_mod("Trial", texts or { ["Config/Extend/UpdateInfo"] = "Trial" })
    made = true
  end
  play.tap("MainMenuPanel_mod/m_buttonMODEditor")
  play.wait(0.1)
  if play.element("ScrollViewPanel") then workshop.pick(mod or "Trial") end
  workshop.opened()
end

-- Until the main panel that is opening can be used.
function workshop.opened()
  play.wait_for(CLOSE)
  if play.sees("就是游戏本身") then
    workshop.reach(OK)
    play.wait(0.4)
    play.tap("仍要编辑")
  end
  workshop.saved()
  if play.sees("已自动备份原始资源") then workshop.confirm("已自动备份原始资源") end
  play.wait(0.6) -- the curtain lifts
end

-- A button of the main panel, "Item" for m_buttonItem, after a change to that era, from 1.
function workshop.press(button, era)
  local name = era and play.values(GamePublic.Instance.TimesList)[era]
  workshop.reach("ModEditorPanel/m_button" .. button)
  if era and play.text("ModEditorPanel/m_buttonEra") ~= name then
    play.tap("ModEditorPanel/m_buttonEra")
    workshop.pick(name)
  end
  workshop.tap("ModEditorPanel/m_button" .. button)
end

-- With which campaigns begin.
function workshop.gold(gold)
  workshop.press("Money")
  workshop.enter(gold)
  workshop.saved()
end

-- From the main panel back to the workshop's menu.
function workshop.close()
  workshop.tap(CLOSE)
  workshop.reach("启动游戏")
end

workshop.pictures = play.run("widths.lua")

return workshop
