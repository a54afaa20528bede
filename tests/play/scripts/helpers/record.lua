-- In the editor of saved games, by taps:   local record = play.run("helpers/record.lua")
local atThreeWidths = play.run("widths.lua")
local road = play.run("road.lua")
local record = { expect = road.expect, tap = road.tap }
local game = GamePublic.Instance

function record.message(text, answer)
  play.wait_for("MessageBox")
  local shown = play.text("MessageBox/m_message")
  assert(shown:sub(1, #text) == text, shown)
  record.tap(answer or "MessageBox/m_buttonOK")
end

function record.fill(field, text)
  record.tap(field)
  play.key("Ctrl+A")
  if text == "" then play.key("Backspace") else play.type(text) end
end

-- Scrolls the pick list to the value, and taps it.
function record.pick(button, value)
  record.tap(button)
  road.reach("CheatMakerList/m_buttonClose")
  play.wait(0.55)
  local text = tostring(value)
  local function row()
    for _, shown in ipairs({ text, Utility.AlignText(text) }) do
      if play.can_tap(shown) then return shown end
    end
  end
  local scroll = play.element("CheatMakerList/m_scrollViewContentRoot").Parent:GetComponent("Scroll")
  for offset = 0, 20000, 648 do
    if row() then break end
    scroll.Offset = offset
    play.wait(0.1)
  end
  play.tap(row() or error(text .. " is not offered", 2))
  play.wait_for(function() return not play.element("CheatMakerList") end)
end

function record.pictures(name)
  play.wait(0.6)
  atThreeWidths("record-" .. name)
end

-- On the start menu: puts a fresh campaign of the era into slot 1, after `prepare` has had its way with it.
function record.seed(era, prepare)
  road.menu()
  assert(game:LoadTimesInfo(era or 1))
  game.TournamentTime, game.SoloYear = game.CurrentYear, game.CurrentYear
  if prepare then prepare(game) end
  local saved
  RecordController.Instance:SaveRecord(1, function(done) saved = done end)
  play.wait_for(function() return saved end)
end

-- From the start menu to the editor's menu, on slot 1.
function record.open()
  road.records()
  record.tap("RecordPanel/m_buttonEditor")
  road.reach("CheatMaker/m_buttonKing")
end

function record.events()
  record.tap("CheatMaker/m_buttonEvents")
end

-- From the editor's menu to the general's panel.
function record.general(name)
  record.tap("CheatMaker/m_buttonGeneral")
  record.fill("CheatMaker/m_generalViewInputField", name)
  record.tap("CheatMaker/Row1")
  road.expect(play.text("GeneralPanel_Cheatmaker/m_textName"), name)
end

function record.back()
  record.tap("CheatMaker/m_buttonBack")
end

function record.save()
  record.tap("CheatMaker/m_buttonSave")
  record.message("保存成功!")
end

-- From the editor's menu to the screen that it was entered from.
function record.leave()
  record.back()
  record.message("退出前请确认保存, 是否返回主菜单？")
  play.wait_for(function() return play.screen() ~= "CheatMakerState" end)
end

-- From the start menu into the campaign of slot 1.
function record.resume()
  road.records()
  record.tap("RecordPanel/m_buttonFight")
  play.wait_for(function() return play.screen() ~= "StartMenuState" end)
end

return record
