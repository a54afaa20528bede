-- An event that is written in the workshop happens in the era's next campaign; one that is not saved leaves no trace.
local road, workshop = play.run("helpers/road.lua"), play.run("helpers/workshop.lua")
local events, story = play.run("helpers/events.lua"), play.run("helpers/story.lua")

local function open(era)
  workshop.press("HistoryEvents", era)
  play.wait(0.6)
end

workshop.open()
open(1)
events.tap("m_uiList/Row1/ButtonDelete")
events.tap("MessageBox/m_buttonOK")
assert(play.sees("共 82 个事件") and play.sees("修改尚未保存"))
for _ = 1, 2 do
  play.close_window()
  play.wait_for("要退出游戏吗")
  play.key("Escape")
end
assert(not play.has_quit())
events.tap("返回")
events.tap("MessageBox/m_buttonBack")
events.tap("返回")
events.tap("不保存")

open(1)
assert(play.sees("共 83 个事件") and not play.sees("修改尚未保存"))

-- Whoever only looked at an event, and typed there by mistake, can take that back.
events.tap("武灵王归政")
events.type("m_inputEventTitle", "乱")
play.key("Escape")
play.wait(0.9)
assert(play.sees("修改尚未保存"))
events.tap("改回「乱」")
assert(play.sees("武灵王归政") and not play.sees("修改尚未保存") and not play.sees("改回"))

events.tap("新建事件")
events.type("m_inputEventTitle", "千里")
for _, answer in ipairs { "Cancel", "OK" } do -- a draft is not dropped without a word
  play.key("Escape")
  play.wait_for("放弃它吗")
  play.wait(0.4)
  assert(play.text("HistoricalEvents/m_inputEventTitle") == "千里")
  play.tap("MessageBox/m_button" .. answer)
end
play.wait(0.9)
events.write("千里来投", -300, "廉颇")
events.save()
events.tap("返回")
open(2)
assert(play.sees("千金反间") and not play.sees("千里来投"), "another era has its own")
events.tap("返回")
workshop.close()

play.run("helpers/creation.lua").launch("Trial")
road.crown(1, "齐湣王")
road.expect(story.hear("千里来投"), "愿为大王效力。")
road.expect(GamePublic.Instance.DataManager:GetGeneralInfo("廉颇").King, "齐湣王")
