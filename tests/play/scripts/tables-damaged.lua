-- options: --allow-errors
-- Tables that the game cannot use.
local workshop, tables = play.run("helpers/workshop.lua"), play.run("helpers/tables.lua")

-- One that cannot be read opens empty, says so, and is not overwritten.
workshop.open(nil, {
  ["Config/Extend/ItemPrice"] = "<root><RECORD",
  ["Config/Extend/HistoryEvents2"] = "<GameRecord><HistoryEvents",
})
workshop.confirm("「物价」表不是完整的 XML")
workshop.press("ItemPrice")
play.wait_for("此表缺失或已损坏")
tables.add()
assert(not play.element("ModConfigEditPropertyPanel"))
tables.save()
assert(ResourcesManager.Instance:LoadText("Config/Extend/ItemPrice") == "<root><RECORD")

workshop.press("HistoryEvents", 2)
workshop.confirm("历史事件 HistoryEvents2 已损坏")
assert(not play.element("HistoricalEvents"))

-- What the game cannot use may be saved, and its row is named.
workshop.press("Award")
tables.open("白起")
tables.write("Award", "虎苻")
tables.ok()
tables.save()
workshop.confirm("神怪战利品「白起」的奖品「虎苻」不是已有的物品")

-- A deletion tells what it would break before it is saved, and even later the row can be brought back.
local LIST = "ModConfigEditPanel/"
workshop.press("Item")
tables.delete("柳叶剑")
workshop.tap(LIST .. "m_buttonOK")
play.wait_for("武将「公孙奭」的武器「柳叶剑」不是已有的物品")
play.wait(0.4)
play.shot("tables-before-save")
play.tap("返回修改")
assert(play.sees("找回「柳叶剑」") and tables.stored("dm02/Item", "柳叶剑"))
workshop.tap(LIST .. "m_buttonOK")
workshop.confirm("将无法使用")
workshop.saved()
assert(play.sees("处待改正") and not tables.stored("dm02/Item", "柳叶剑"))
workshop.press("General", 1)
assert(play.place(LIST .. "Row_公孙奭/Name").y < play.place(LIST .. "Row_秦昭襄王/Name").y and play.sees("7 项待改正"))
play.shot("tables-faults")
tables.cancel()
workshop.press("Item")
play.tap(LIST .. "m_buttonRestore")
workshop.pick("柳叶剑")
play.shot("tables-restored")
tables.save()
workshop.press("General", 1)
assert(not play.sees("项待改正"))
tables.cancel()

-- The time of the last save is that of a script table too.
local function saved_at() return play.text("ModEditorPanel/m_textState") end
local before = saved_at()
local second = os.time()
repeat until os.time() > second
workshop.press("Force")
tables.open("戈")
tables.write("Name", "戟卒")
tables.ok()
tables.save()
assert(saved_at() ~= before)

-- So does a city that goes from the map.
local roads = play.run("helpers/roads.lua")
workshop.press("City", 1)
roads.menu("DeleteCity")
workshop.pick("咸阳")
workshop.confirm("确定要删除城市")
roads.menu("Save")
play.wait_for("下列内容游戏将无法使用")
play.wait(0.4)
play.shot("roads-before-save")
play.tap("返回修改")
assert(play.sees("尚未保存") and tables.stored("dm02/Times1_City", "咸阳"))
roads.menu("Quit")
workshop.tap("MessageBox/m_buttonOK")
workshop.confirm("将无法使用")
workshop.saved()
workshop.reach("ModEditorPanel/m_buttonClose")
assert(not tables.stored("dm02/Times1_City", "咸阳"))
workshop.press("City", 1)
roads.menu("RestoreCity")
workshop.pick("咸阳")
play.wait(1)
play.shot("roads-restored")
assert(play.sees("条道路"))
play.key("Escape")
play.key("Escape")
play.shot("roads-menu-restore")
