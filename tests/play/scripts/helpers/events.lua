-- The event editor, by taps:   local events = play.run("helpers/events.lua")
local events = {}

-- A text, or an element of the editor; returns when the page that it leads to has come to rest.
function events.tap(what)
  if what:find("^m_") then what = "HistoricalEvents/" .. what end
  play.wait_for(function() return play.can_tap(what) end)
  play.tap(what)
  play.wait(0.9)
end

function events.type(field, text)
  events.tap(field)
  play.key("Ctrl+A")
  play.type(text)
end

-- Each of these fills one cell of the open panel.
function events.name(cell, name)
  events.tap("m_cellsRoot/" .. cell)
  play.type(name)
  events.tap(name)
end

function events.number(cell, comparison, number)
  events.tap("m_cellsRoot/" .. cell)
  events.tap(comparison)
  events.type("m_numEditor/m_inputValue", tostring(number))
  play.key("Return")
end

function events.text(cell, text)
  events.tap("m_cellsRoot/" .. cell)
  play.type(text)
  events.tap("m_textEditor/m_buttonOK")
end

-- From the list back to the list: in that year the general joins the player, and says so.
function events.write(title, year, general)
  events.tap("新建事件")
  events.type("m_inputEventTitle", title)
  events.type("m_inputEventDescript", general .. "远道而来。")
  events.tap("新增条件")
  events.tap("年份与月份")
  events.number("YearNum", "大于等于", year)
  events.tap("确定")
  events.tap("新增结果")
  events.tap("武将加入")
  events.name("Name", general)
  events.tap("确定")
  events.tap("新增结果")
  events.tap("人物对话")
  events.name("GeneralName", general)
  events.text("Message", "愿为大王效力。")
  events.tap("确定")
  events.tap("确定")
end

function events.save()
  events.tap("m_uiList/m_buttonSave")
  play.wait_for("保存成功!", 120)
  play.wait(0.4)
  events.tap("确定")
end

return events
