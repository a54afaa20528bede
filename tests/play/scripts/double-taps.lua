-- Two quick taps on the same spot do what one does, wherever the second one lands.
local road = play.run("helpers/road.lua")
local function twice(what, leadsTo)
  local place = play.place(what)
  play.tap_at(place.x, place.y)
  play.wait(0.1)
  play.tap_at(place.x, place.y)
  play.wait(2)
  assert(play.can_tap(leadsTo), what .. " should lead to " .. leadsTo)
  assert(leadsTo == "确定" or not play.element("MessageBox"), what .. " left a message")
end
local settings = "InternalAffairsPanel/m_buttonSetting"

road.menu()
twice("选择模组", "SelectTimesCS/m_buttonReturn")
twice("返回", "开始征程")
twice("模组工坊", "启动游戏")
twice("启动游戏", "开始征程")
twice("开始征程", "RecordPanel/m_buttonNewGame")
twice("返回", "开始征程")
twice("开始征程", "RecordPanel/m_buttonNewGame")
twice("RecordPanel/m_buttonNewGame", "入此时代")
twice("返回", "RecordPanel/m_buttonNewGame")
twice("开始", "入此时代")
twice("入此时代", "即位")
twice("返回", "入此时代")
twice("入此时代", "即位")
twice("楚怀王", "即位")
twice("即位", "DialoguePanel/m_buttonMask") -- his first words
road.settle()
road.expect(GamePublic.Instance.CurrentKing, "楚怀王")

twice(settings, "继续")
for label, muted in pairs({ ["音乐"] = "isMusicMute", ["音效"] = "isEffectMute" }) do
  play.tap(label .. "：开")
  twice(label .. "：关", label .. "：关") -- a switch is the exception: on, and off again
  road.expect(SoundController.Instance[muted], true)
end
twice("继续", settings)
road.settings()
twice("保存进度", "保存")
twice("保存", "确定") -- the second tap finds the slot taken, and asks
twice("确定", "保存")
twice("RecordPanel/Row1/m_buttonDelete", "确定")
twice("取消", "保存")
twice("返回", settings)
road.settings()
twice("载入进度", "返回")
play.tap("RecordPanel/Row2/m_buttonBG")
twice("开始", settings)
road.settings()
twice("离开战局", "确定")
twice("确定", "开始征程")
road.expect(play.screen(), "StartMenuState")
