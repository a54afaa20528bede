-- options: --allow-errors
-- The city and road editor on eras that are small, broken or do not fit their map.
local workshop, roads = play.run("helpers/workshop.lua"), play.run("helpers/roads.lua")
local expect = play.run("helpers/road.lua").expect
local PANEL = "ModCityPathEditor/"

local counts = roads.expectCounts
local function import(era)
  roads.menu("ImportPath")
  workshop.pick(play.values(GamePublic.Instance.TimesList)[era])
end

workshop.open(nil, {
  ["Config/dm02/Times1_Path"] = "<root><RECORD",
  ["Config/dm02/Times2_Path"] = [[<root><R Start="咸阳" End="雍" Length="30000" Point="1000,680"/>
    <R Start="咸阳" End="邯郸" Point="1,1"/><R Start="蓟" End="邯郸" Point="2,2"/></root>]],
  ["Config/dm02/Times2_City"] = [[<root><R NAME="咸阳" POS="900,700" RATE="5" POPULATION="many"/>
    <R NAME="雍" POS="1100,760" SHAPE="NoSuch"/><R NAME="海外" POS="2500,800"/><R NAME="无处" POS="here,there"/></root>]],
  ["Config/dm02/Dunmar_System"] = "<root><Times01>,一</Times01><Times02>,二</Times02><Times03>,三</Times03></root>",
  ["Config/dm02/Times3_System"] = "<root><YEAR>1</YEAR></root>",
})

workshop.press("City", 1)
workshop.confirm("Times1_Path 缺失或已损坏")
assert(not play.element("ModCityPathEditor"))

workshop.press("City", 2)
play.wait_for("有 2 条道路通往本时期没有的城市")
play.wait(0.5)
play.tap("原样保留")
counts(4, 3)
roads.tap(1000, 680)
assert(play.sees("此路不通"))
play.key("Escape")
play.shot("roads-closed")
import(1)
workshop.confirm("道路未作改动")
assert(not play.sees("尚未保存"))

roads.addRoad("雍", "海外")
counts(4, 4)
import(2)
workshop.confirm("有 2 条道路")
counts(4, 1)

-- What lies beside the picture can be fetched back, and nothing leaves the picture.
roads.bring(2500, 800)
play.shot("roads-beside")
roads.tap(2500, 800)
roads.drag(2500, 800, 2300, 800)
roads.drag(2300, 800, 2000, 800)
roads.drag(2000, 800, 2200, 800)
roads.tap(2048, 800)
expect(play.text(PANEL .. "m_textSelected"):match("^%S+"), "海外")

for _, city in ipairs { "海外", "无处", "雍" } do
  roads.menu("DeleteCity")
  workshop.pick(city)
  workshop.confirm("确定要删除城市")
end
roads.menu("DeleteCity")
workshop.confirm("最后的城市不能删除!")
counts(1, 0)

roads.leave()
workshop.press("City", 2)
counts(4, 3)
play.wait(0.4)
play.tap("原样保留")
roads.leave()

-- An era that goes while it is being edited is edited no more.
play.tap("ModEditorPanel/m_buttonEra")
workshop.pick("三")
expect(play.text("ModEditorPanel/m_buttonEra"), "三")
workshop.press("DeleteResources")
workshop.pick("CONFIG/DM02/DUNMAR_SYSTEM")
workshop.confirm("确定要删除资源吗")
workshop.saved()
play.wait_for(function() return play.text("ModEditorPanel/m_buttonEra") == "选择时期" end)

for _, text in ipairs(play.errors()) do assert(text:find("Times") or text:find("HistoryEvents2") or text:find("here"), text) end
