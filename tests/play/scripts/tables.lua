-- The record list: search, add, delete, rename, save and cancel, and what the game makes of it.
local workshop, tables = play.run("helpers/workshop.lua"), play.run("helpers/tables.lua")
local LIST, FORM = "ModConfigEditPanel/", "ModConfigEditPropertyPanel/"
local data = LuaDataManager
local function listed(key) return play.can_tap(LIST .. "Row_" .. key .. "/Name") end
local function is_open(view) return play.element(view .. "m_buttonOK") ~= nil end
local function era()
  GamePublic.Instance:LoadTimesInfo(1)
  return GamePublic.Instance.DataManager
end

workshop.open(nil, { ["Config/Extend/LovePoem"] = '<root><RECORD ID="1" Up="上" Down="下" From=""/></root>' })

-- Searching finds keys anywhere, and the names of rows that have only a number.
workshop.press("Magic")
workshop.fill(LIST .. "m_inputSearch", "3")
assert(listed(13) and listed(31) and not listed(1))
workshop.fill(LIST .. "m_inputSearch", "国殇")
assert(listed(110) and listed("空") and not listed(13))
assert(not play.can_tap(LIST .. "Row_110/ButtonDelete"))

-- The note follows a magic's power. What the player has added he can delete again.
play.tap(tables.row(1, "ButtonCopy"))
tables.ok()
workshop.confirm("编号 不能为空!")
workshop.tap("TextInputPanel/m_buttonOK") -- which proposes a free one
tables.write("NAME", "试技")
tables.enter("ATTACK", 444)
workshop.tap(FORM .. "m_buttonOK")
play.wait_for("恢复自身体力444点。")
play.wait(0.4)
play.tap("一起改")
play.wait(0.4)
tables.save()
assert(tables.stored("dm02/Magic", 112).NOTE == "恢复自身体力444点。")
workshop.press("Magic")
workshop.tap(LIST .. "m_buttonRestore")
workshop.pick("112 试技")
tables.save()
assert(not tables.stored("dm02/Magic", 112))

workshop.press("Wise")
tables.add()
workshop.confirm("该配置不能新增项!")
tables.open(1)
tables.edit("Sequence")
workshop.confirm("不可编辑!")
tables.drop()
tables.cancel()

workshop.press("LovePoem")
tables.delete(1)
workshop.confirm("不能全部删除数据!")
tables.cancel()

-- A double tap does what one does: it opens the list, and takes one row out of it.
local function tap_twice(what)
  local place = play.place(what)
  for _ = 1, 2 do
    play.tap_at(place.x, place.y)
    play.wait(0.1)
  end
  play.wait(0.4)
end
tap_twice("ModEditorPanel/m_buttonItem")
assert(is_open(LIST) and not is_open(FORM) and not play.sees("尚未保存"))
tap_twice(LIST .. "Row_青铜剑/ButtonDelete")
assert(play.sees("找回「青铜剑」"))
play.tap(LIST .. "m_buttonUndo")
assert(not play.sees("尚未保存"), "no other row is gone")

-- A long text that was changed is not dropped without a question.
tables.open("青铜剑")
play.tap(tables.field("Description", "m_buttonWrite"))
play.key("Escape")
assert(not play.element("MessageBox") and not play.element("TextInputPanel/m_buttonOK"))
play.wait(0.4)
play.tap(tables.field("Description", "m_buttonWrite"))
play.type("新铸")
play.close_window()
play.wait_for("写下的文字尚未保存")
play.key("Escape")
play.wait(0.4)
play.key("Escape")
play.wait_for("放弃对这段文字的修改吗")
play.key("Escape")
assert(play.text("TextInputPanel/m_inputField") == "新铸")
play.key("Escape")
workshop.confirm("放弃对这段文字的修改吗")
assert(is_open(FORM))
tables.drop()
tables.cancel()

-- A new item begins as a copy of the first. Bad names are refused, and the form stays.
workshop.press("Item")
workshop.pictures("tables-items")
tables.add()
assert(tables.shown("STR") == "2")
for _, case in ipairs({ { "", "名称 不能为空!" }, { "柳叶剑", "名称 配置不能重复!" }, { "剑,盾", "请去掉这些符号" } }) do
  tables.write("Name", case[1])
  tables.ok()
  workshop.confirm(case[2])
end
-- Scrolling takes the keys from a field, and writes nothing into those that come into view.
tables.write("Name", "试剑")
tables.field("Description", "InputField")
play.type("乱")
tables.ok()
assert(listed("试剑") and play.sees("尚未保存"))
tables.open("青铜剑")
tables.write("Name", "铜剑")
tables.ok()
tables.save()
tables.price("试剑") -- 铜剑 has kept its own
assert(DataManager.GetItemPrice("试剑") == DataManager.GetItemPrice("铜剑"))
assert(data.Item["试剑"].Description == data.Item["铜剑"].Description)
assert(era().Generals["秦昭襄王"].Weapon == "铜剑")

-- Neither Cancel keeps anything; the back key and the window's close button ask first.
workshop.press("Item")
tables.open("试剑")
tables.enter("STR", 50)
play.close_window()
play.wait_for("要退出游戏吗")
play.key("Escape")
tables.drop()
tables.open("试剑")
assert(tables.shown("STR") == "2")
play.key("Escape")
local function order() return play.place(LIST .. "Row_柳叶剑/Name").y - play.place(LIST .. "Row_铜剑/Name").y end
workshop.fill(LIST .. "m_inputSearch", "")
local before = order()
for _, item in ipairs { "铜剑", "柳叶剑" } do tables.delete(item) end
for _ = 1, 2 do play.tap(LIST .. "m_buttonUndo") end
assert(order() == before and not play.sees("尚未保存"))
tables.delete("试剑")
workshop.tap(LIST .. "m_buttonCancel")
play.wait_for("修改尚未保存。")
play.key("Escape")
tables.open("铜剑")
tap_twice(FORM .. "m_buttonCancel") -- the list's lies on the same spot
assert(is_open(LIST) and play.sees("尚未保存") and not play.element("MessageBox"))
play.close_window()
play.wait_for("要退出游戏吗")
play.wait(0.4)
play.tap("MessageBox/m_buttonCancel")
tables.cancel()
assert(not is_open(LIST))
workshop.press("Item")
tables.row("试剑", "Name")
tables.cancel()

-- Any row can be the model of a new one. What is added leaves a deletion in reach.
workshop.press("General", 1)
tables.delete("宣太后")
play.tap(tables.row("白起", "ButtonCopy"))
assert(play.sees("抄自「白起」"))
tables.enter("NAME", "白小起")
tables.enter("STR", 77)
tables.ok()
assert(play.sees("找回「宣太后」"))
play.tap(LIST .. "m_buttonUndo")
tap_twice(LIST .. "m_buttonOK") -- the main panel has a button behind it
workshop.saved()
assert(tables.stored("dm02/Times1_General", "宣太后") and not play.element("ModBackup"))
workshop.confirm("「白小起」将为「秦昭襄王」效力")

-- His own work, too, can be had back after a save has deleted it.
local own = tables.stored("dm02/Times1_General", "白小起")
workshop.press("General", 1)
tables.delete("白小起")
tables.save()
workshop.press("General", 1)
play.tap(LIST .. "m_buttonRestore")
play.wait(0.6)
play.shot("tables-restore")
workshop.pick("白小起")
tables.save()
workshop.confirm("「白小起」将为「秦昭襄王」效力")
for field, value in pairs(own) do assert(tables.stored("dm02/Times1_General", "白小起")[field] == value, field) end

-- A rename is saved at once, with all that named him and, if the player agrees, the list's deletions so far.
workshop.press("General", 1)
workshop.pictures("tables-generals")
workshop.fill(LIST .. "m_inputSearch", "郢") -- no name, but where some are
assert(listed("楚怀王") and not listed("白起"))
workshop.fill(LIST .. "m_inputSearch", "")
tables.delete("公子悝")
tables.open("秦昭襄王")
workshop.pictures("tables-form")
tables.enter("NAME", "白起")
workshop.confirm("已存在武将名称: 白起")
workshop.enter("秦昭襄王")
tables.enter("STR", 99)
tables.enter("NAME", "嬴稷")
play.wait_for("会一并保存")
play.wait(0.4)
play.shot("tables-rename")
play.key("Escape")
assert(tables.shown("NAME") == "秦昭襄王" and tables.stored("dm02/Times1_General", "公子悝"))
tables.enter("NAME", "嬴稷")
workshop.confirm("会一并保存")
workshop.saved()
workshop.confirm("「雍」没有在任的武将") -- 公子悝 was its last
assert(not is_open(FORM) and listed("嬴稷") and not play.sees("尚未保存"))
tables.add()
assert(play.text(tables.field("Description", "InputField")) == tables.stored("dm02/Times1_General", "嬴稷").Description)
tables.enter("NAME", "无名氏") -- not yet: he is only being added
tables.drop()
tables.cancel()
local world = era()
assert(world.Citys["咸阳"].King == "嬴稷" and tables.stored("dm02/Times1_General", "嬴稷").STR == "99")
assert(tables.stored("dm02/Times1_City", "雍").MAJOR == "" and not world.Generals["无名氏"])

-- A script table goes to its file. A letter in its number is refused.
workshop.press("Force")
tables.open("戈")
tables.write("AttackSpeed", "1.5秒")
tables.ok()
workshop.confirm("攻击间隔 须是数字")
tables.write("AttackSpeed", "1.5")
tables.write("Name", "戈]]卒")
tables.enter("Force_Item2", 30)
tables.ok()
tables.save()
local spear = data.Force["戈"]
assert(spear.AttackSpeed == 1.5 and spear.Name == "戈]]卒" and play.values(spear.Force)[2] == 30)

-- It is the MOD's own, which can be given up.
workshop.press("DeleteResources")
workshop.pick("兵种")
workshop.confirm("Scripts/Excel/DataForce.lua")
play.wait(0.4)
assert(data.Force["戈"].Name == "戈卒")
