-- options: --allow-errors
-- A whole book gets into an event by a wrong paste: the workshop says so, and keeps the list open to mend it.
local workshop, events = play.run("helpers/workshop.lua"), play.run("helpers/events.lua")
local book = ("史记曰：秦王政二十六年，初并天下。"):rep(175000)

workshop.open()
workshop.press("HistoryEvents", 1)
play.wait(0.6)
for _, text in ipairs { book, "王归政。" } do
  events.tap("武灵王归政")
  play.element("HistoricalEvents/m_inputEventDescript"):GetComponent("Field"):SetText(text)
  events.tap("确定")
  if text == book then
    events.tap("m_uiList/m_buttonSave")
    workshop.confirm("以「史记曰：秦王政二十六年，」开头")
    assert(play.sees("修改尚未保存"))
  end
end
events.save()
