-- options: --allow-errors
-- A whole book gets into an event, a king or a general by a wrong paste: the workshop says so, and all that was typed
-- stays open to be mended.
local workshop, events = play.run("helpers/workshop.lua"), play.run("helpers/events.lua")
local tables = play.run("helpers/tables.lua")
local book = ("史记曰：秦王政二十六年，初并天下。"):rep(175000)
local function paste(where) play.element(where):GetComponent("Field"):SetText(book) end
local function refused() workshop.confirm("以「史记曰：秦王政二十六年，」开头") end

workshop.open()
workshop.press("King", 1)
play.tap("新建君主")
tables.write("NAME", "书王")
paste(tables.field("Description", "InputField"))
tables.ok()
workshop.tap("仍然新建")
refused()
assert(play.text(tables.field("NAME", "InputField")) == "书王")
assert(not tables.stored("dm02/Times1_King", "书王"), "a king without a general")
tables.drop()
play.key("Escape")

workshop.press("General")
tables.open("白起")
paste(tables.field("Description", "InputField"))
tables.enter("NAME", "白启")
workshop.confirm("改名会立即保存")
refused()
assert(tables.shown("NAME") == "白起")
tables.drop()
tables.cancel()
assert(play.text("ModEditorPanel/m_textState") == "", "nothing waits to be saved")

workshop.press("ShortName")
tables.add()
tables.write("Name", "白起")
paste(tables.field("ShortName", "InputField"))
tables.ok()
tables.save()
workshop.confirm("文本超过 2 MB")
tables.cancel()

workshop.press("HistoryEvents")
play.wait(0.6)
for _, text in ipairs { book, "王归政。" } do
  events.tap("武灵王归政")
  play.element("HistoricalEvents/m_inputEventDescript"):GetComponent("Field"):SetText(text)
  events.tap("确定")
  if text == book then
    events.tap("m_uiList/m_buttonSave")
    refused()
    assert(play.sees("修改尚未保存"))
  end
end
events.save()
