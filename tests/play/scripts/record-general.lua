-- Finds a general in a saved game, and changes everything about him.
local road, record = play.run("helpers/road.lua"), play.run("helpers/record.lua")
local game = GamePublic.Instance
local data, expect = game.DataManager, road.expect
local PANEL, DATA, SEARCH = "GeneralPanel_Cheatmaker/", "GeneralDataCheatMaker/", "CheatMaker/m_generalViewInputField"
local function general(name) return data:GetGeneralInfo(name or "白起") end

record.seed(1)
record.open()
record.tap("CheatMaker/m_buttonGeneral")
record.pictures("generals")
record.fill(SEARCH, "公")
assert(play.sees("公孙衍") and not play.sees("白起"))
play.type("输")
play.key("Return")
record.message("没有搜索到该武将")
record.tap("所有武将")
assert(play.sees("白起"))
record.back()

record.general("白起")
record.pictures("general")
record.fill(PANEL .. "m_intputDescription", "人屠。")

record.tap(PANEL .. "m_face", "上一页")
assert(not play.can_tap("选定"))
record.tap("下一页", "下一页", "FacePicker/m_faceImage")
record.pictures("faces")
record.tap("选定")
expect(general().Face, "Face/general-013")

record.tap("全部数据")
play.key("Escape")
record.tap(PANEL .. "Figures")
expect(play.text(DATA .. "m_buttonStrength"), tostring(general().Strength))
record.pictures("data")
for _, cell in ipairs({ "Level", "Weapon", "Force" }) do
  record.tap(DATA .. "m_button" .. cell)
  record.pictures("data-" .. cell)
  play.key("Escape")
end
for cell, value in pairs({ Weapon = "柳叶剑", Horse = "邑马", Thing = "司南", BattleArray = "圆阵", Force = "骑射" }) do
  record.pick(DATA .. "m_button" .. cell, value)
  expect(play.text(DATA .. "m_button" .. cell), value)
end
for _, cell in ipairs({ "Skill", "Wise" }) do
  local before = play.text(DATA .. "m_button" .. cell)
  record.tap(DATA .. "m_button" .. cell, "SetGeneralSkillPanel/ButtonName", "ScrollViewPanel/m_buttonExample")
  record.tap("SetGeneralSkillPanel/m_buttonOK")
  expect(play.text(DATA .. "m_button" .. cell), before:match("、(.*)"))
end
local numbers = { { "Level", 50 }, { "Loyal", 7 }, { "Strength", 150 }, { "Intellect", 31 }, { "Morale", 44 },
  { "MP", 55 }, { "HP", 66 }, { "SoldierNum", 77 } }
for _, number in ipairs(numbers) do
  record.pick(DATA .. "m_button" .. number[1], number[2])
  expect(play.text(DATA .. "m_button" .. number[1]), tostring(number[2]))
end

record.tap(DATA .. "m_buttonHeadIcon")
expect(play.text("FacePicker/m_textPage"):match("%d+"), "2")
play.key("Escape")
record.tap("保存武将数据")
record.message("保存成功")
record.tap("删除武将数据")
record.message("确定要删除武将模板", "取消")
record.tap("删除武将数据")
record.message("确定要删除武将模板")
record.message("删除成功")
play.key("Escape")
expect(play.text(PANEL .. "m_textStrength"), "150")
play.key("Escape")
play.wait(0.4)
expect(play.text("CheatMaker/Row1/m_textStrength"), "150")

record.fill(SEARCH, "屈原")
record.tap("CheatMaker/Row1", "随机名将")
assert(general("屈原").Strength > 100 or general("屈原").Intellect > 100)
record.tap("随机武将")
assert(general("屈原").Strength <= 100 and general("屈原").Intellect <= 100)
-- The editor's Save lies where this button does.
play.resize(1440, 1080)
play.wait(0.1)
play.tap_at(1200, 1000)
play.tap_at(1200, 1000)
play.wait(0.5)
assert(play.can_tap("所有武将"))
play.resize(1920, 1080)

record.fill(SEARCH, "楚怀王")
record.tap("CheatMaker/Row1", "删除武将")
record.message("确定要删除该武将吗?")
assert(play.sees("查无此人") and not data:GetKingInfo("楚怀王"))
record.back()

local edited = road.world()
for _ = 1, 2 do
  play.close_window()
  record.message("存档的修改尚未保存，\n退出将会丢失。\n要退出游戏吗？", "留下")
end
record.save()
record.leave()
record.open()
expect(road.world(), edited)
expect(general().Description, "人屠。")
expect(general().Face, "Face/general-013")

-- The slot has been saved meanwhile, as another window would.
local isSaved
RecordController.Instance:SaveRecord(1, function(done) isSaved = done end)
play.wait_for(function() return isSaved end)
record.tap("CheatMaker/m_buttonSave")
record.message("打开以后，这个存档又在别处保存过", "取消")
record.tap("CheatMaker/m_buttonSave")
record.message("打开以后，这个存档又在别处保存过")
record.message("保存成功!")

-- What has been saved holds nobody up.
record.general("白起")
record.fill(PANEL .. "m_intputDescription", "武安君。")
record.tap("完成")
record.save()
play.close_window()
assert(play.has_quit())
