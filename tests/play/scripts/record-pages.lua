-- The record editor's menu, its king and city pages, and what reaches the slot.
local road, record = play.run("helpers/road.lua"), play.run("helpers/record.lua")
local game = GamePublic.Instance
local data, expect = game.DataManager, road.expect
local function state() return CheatMakerContorl.Instance.State end

record.seed(1)
local untouched = road.world()
assert(game:LoadTimesInfo(2))
local running = road.world()

record.open()
expect(road.world(), untouched)
record.pictures("menu")
play.key("Escape")
record.message("退出前请确认保存, 是否返回主菜单？", "取消")

-- Back waits for a slide, and closes a list before its page.
record.tap("CheatMaker/m_buttonKing")
play.key("Escape")
expect(state(), 2)
record.pictures("king")
record.tap("CheatMaker/m_kingViewButtonGeneral", "CheatMakerList/Row2")
record.pictures("king-generals")
assert(play.sees("查看武将列表"))
play.key("Escape")
record.tap("CheatMaker/m_kingViewButtonChange")
record.pictures("kings")
play.key("Escape")
expect(state(), 2)
record.pick("CheatMaker/m_kingViewButtonChange", "赵武灵王")
expect(play.text("CheatMaker/m_kingViewName"), "赵武灵王")
expect(play.text("CheatMaker/m_kingViewCityNum"), tostring(data:GetKingInfo("赵武灵王").Citys.Count))
play.key("Escape")
expect(state(), 1)

-- Leaving without saving changes neither the slot nor the campaign that was current.
record.leave()
expect(play.screen(), "StartMenuState")
expect(road.world(), running)
record.open()
expect(road.world(), untouched)

record.tap("CheatMaker/m_buttonKing")
record.pick("CheatMaker/m_kingViewButtonChange", "赵武灵王")
record.back()
record.tap("CheatMaker/m_buttonCity")
expect(play.text("CheatMaker/m_cityViewCityName"), "---")
local editor = CheatMakerContorl.Instance
editor.m_currentCity = "邯郸"
expect(play.text("CheatMaker/m_cityViewCityName"), "邯郸")
assert(not pcall(function() editor.m_currentCity = "无此城" end))
expect(editor.m_currentCity, "邯郸")
expect(editor.m_cityViewCityName:GetText(), "邯郸")
assert(editor.m_cityViewButtonMoney.Active and editor.m_cityViewButtonMoney1.Active and not editor.m_modelSelectPanel)
editor.m_currentCity = ""
for _, line in ipairs({ "Money", "Defense", "Generals" }) do
  record.tap("CheatMaker/m_cityViewButton" .. line)
  record.message("请选择城市！！！")
end
record.tap("CheatMaker/m_cityViewButtonCity")
record.pictures("cities")
record.tap("关闭")
record.tap("CheatMaker/咸阳")
expect(play.text("CheatMaker/m_cityViewCityName"), "咸阳")
record.pick("CheatMaker/m_cityViewButtonCity", "邯郸")
record.pick("CheatMaker/m_cityViewButtonMoney", 10000)
record.tap("CheatMaker/m_cityViewButtonDefense")
record.pictures("defence")
record.tap("关闭")
record.pick("CheatMaker/m_cityViewButtonDefense", 1000)
record.pictures("city")
record.back()
record.tap("CheatMaker/m_buttonCity")
road.reach("CheatMaker/m_cityViewButtonCity")
expect(play.text("CheatMaker/m_cityViewMoneyNum"), "10000")
record.back()

data:GetCityInfo("番阳").Rate = 1 -- the only empty town
record.tap("CheatMaker/m_buttonNewInfluence", "CheatMaker/m_buttonSeat")
record.message("没有空城市可以容纳新势力了！")
record.back()

-- The menu is still there after the event editor, and so is its slot.
record.events()
play.wait_for("HistoricalEvents")
play.wait(0.6)
play.key("Escape")
road.reach("CheatMaker/m_buttonKing")
record.save()
record.leave()
expect(road.world(), running)

-- The workshop asks for the slot, and gets the player back.
road.menu()
record.tap("模组工坊", "修改存档", "RecordPanel/m_buttonReturn", "修改存档")
road.reach("RecordPanel/m_buttonFight")
record.pictures("slots")
record.tap("RecordPanel/Row2/m_buttonBG", "RecordPanel/m_buttonFight")
record.message("不能选择空存档!")
record.tap("RecordPanel/Row1/m_buttonBG", "RecordPanel/m_buttonFight")
road.reach("CheatMaker/m_buttonKing")
expect(game.CurrentKing, "赵武灵王")
record.leave()
record.tap("启动游戏")

record.resume()
expect(game.CurrentKing, "赵武灵王")
expect(data:GetCityInfo("邯郸").Money, 10000)
expect(data:GetCityInfo("邯郸").Defense, 1000)
