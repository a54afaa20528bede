-- The record list and the form, by taps:   local tables = play.run("helpers/tables.lua")
local workshop = play.run("workshop.lua")
local tables = {}
local LIST, FORM = "ModConfigEditPanel/", "ModConfigEditPropertyPanel/"

-- Turns the wheel over the middle of the screen until that can be tapped.
local function scroll_to(view, what)
  workshop.reach(view .. "m_buttonOK")
  local corner = play.place(view .. "m_buttonCancel")
  play.hover_at(corner.x, 540)
  for turn = 0, 40 do
    if play.can_tap(what) then return what end
    play.wheel(turn == 0 and 100 or -4)
    play.wait(0.6)
  end
  error("there is no " .. what, 3)
end

-- In the list: a part of a record's row, which is searched for.
function tables.row(key, part)
  local what = LIST .. "Row_" .. key .. "/" .. part
  workshop.reach(LIST .. "m_buttonOK")
  if not play.can_tap(what) then workshop.fill(LIST .. "m_inputSearch", tostring(key)) end
  return scroll_to(LIST, what)
end

function tables.open(key) play.tap(tables.row(key, "Name")) end
function tables.delete(key)
  local button = tables.row(key, "ButtonDelete")
  play.wait(0.4) -- or the tap might pass for the second half of a double one
  play.tap(button)
end
function tables.add() workshop.tap(LIST .. "m_buttonAdd") end

-- Leaves without keeping anything, whether that is asked or not.
local function leave(view)
  workshop.tap(view .. "m_buttonCancel")
  if play.element("MessageBox") then
    play.wait(0.4) -- or the tap might pass for the second half of a double one
    play.tap(view == LIST and "不保存" or "放弃修改")
  end
  play.wait(0.4) -- it swallows taps while it fades
end

function tables.cancel() leave(LIST) end

function tables.save()
  workshop.tap(LIST .. "m_buttonOK")
  workshop.saved()
end

-- After a save: the game asks for the price of this new item, and gets the one that it proposes.
function tables.price(item)
  workshop.confirm("「" .. item .. "」还没有定价")
  tables.ok()
  workshop.saved()
end

-- In the form: a part of a field's row, scrolled into view.
function tables.field(field, part)
  return scroll_to(FORM, FORM .. "Row_" .. field .. "/" .. part)
end

-- Opens the field's chooser.
function tables.edit(field) play.tap(tables.field(field, "ButtonEdit")) end
-- What its button says.
function tables.shown(field) return play.text(tables.field(field, "ButtonEdit") .. "/m_value") end
-- For a field of free text.
function tables.write(field, text) workshop.fill(tables.field(field, "InputField"), text) end

-- For a number, and for the name of a city or general.
function tables.enter(field, text)
  tables.edit(field)
  workshop.enter(tostring(text))
end

function tables.choose(field, name)
  tables.edit(field)
  workshop.pick(name)
end

function tables.drop() leave(FORM) end

function tables.ok()
  workshop.tap(FORM .. "m_buttonOK")
  play.wait(0.4)
end

-- A record as the MOD's XML file holds it, "dm02/Item": its fields, with a list's items between blanks.
function tables.stored(file, key)
  local text = ResourcesManager.Instance:LoadText("Config/" .. file):gsub("<RECORD", "\1") .. "\1"
  for row in text:gmatch("[^\1]+") do
    if row:match('^ %w+="(.-)"') == tostring(key) then
      local record = {}
      for field, value in row:gmatch('(%w+)="(.-)"') do record[field] = value end
      for list, item in row:gmatch("<(%w+)>(.-)</") do record[list] = record[list] and record[list] .. " " .. item or item end
      return record
    end
  end
end

return tables
