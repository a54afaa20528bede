-- options: --allow-errors
-- The city and road editor: what a modder does in it is in the game afterwards.
local workshop, roads = play.run("helpers/workshop.lua"), play.run("helpers/roads.lua")
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local PANEL, FORM = "ModCityPathEditor/", "ModConfigEditPropertyPanel/"
local expect, game = road.expect, GamePublic.Instance

local function selected(title, detail)
  expect(play.text(PANEL .. "m_textSelected") .. ", " .. play.text(PANEL .. "m_textSelectedDetail"), title .. ", " .. detail)
end
local function zoom() return (roads.onScreen(100, 0).x - roads.onScreen(0, 0).x) / 100 end
local function near(seen, expected) assert(math.abs(seen - expected) < 0.02, seen .. " is not " .. expected) end

workshop.open()
workshop.press("City", 1)
workshop.reach(PANEL .. "m_buttonMenu")
local cityCount, roadCount = roads.counts()

-- The camera, which changes nothing.
play.hover_at(900, 500)
play.wheel(30)
near(zoom(), 540 / 25)
play.wheel(-3)
play.shot("roads-near")
play.wheel(-30)
near(zoom(), 540 / 504)
play.shot("roads-far")
roads.bring(0, 0)
near(roads.onScreen(0, 0).x, 0)
near(roads.onScreen(0, 0).y, 0)
play.wheel(9)
assert(not play.sees("尚未保存"))

-- A city and a point are dragged once they are selected: else the map moves.
roads.drag(797, 830, 790, 880)
assert(not play.sees("尚未保存"))
roads.tap(797, 844)
roads.drag(797, 830, 790, 880)
selected("宜阳 · 秦昭襄王", "2 条道路")
assert(play.sees("尚未保存"))
workshop.pictures("roads-city")
roads.drag(826, 821, 840, 870)
selected("宜阳 · 秦昭襄王", "2 条道路")
roads.tap(826, 821)
roads.drag(826, 821, 840, 870)
selected("宜阳 → 洛邑", "路径点 2 / 4")
play.tap("添加路径点")
selected("宜阳 → 洛邑", "路径点 2 / 5")
roads.tap(812, 833)
play.shot("roads-point")
play.tap("删除路径点")
assert(not play.sees("添加路径点"))

-- Any city is found by its name.
roads.menu("FindCity")
workshop.pick("蓟")
assert(play.text(PANEL .. "m_textSelected"):find("^蓟 "))
play.wait(1)
play.shot("roads-found")
roads.menu("FindCity")
workshop.pick("咸阳")
play.wait(1)

-- The tools make room for a city on the map's southern edge.
roads.addCity("南城", 1000, 1500)
assert(not play.sees("放下「南城」"))
workshop.tap("删除城市")
workshop.confirm("确定要删除城市「南城」吗")

-- A new city, and a road to it.
roads.addCity("新城", 520, 930)
selected("新城 · 秦昭襄王", "尚无道路，请在菜单中新增")
assert(not play.can_tap("删除道路"))
roads.menu("AddPath")
play.tap(PANEL .. "m_buttonNewPathOK")
workshop.confirm("城市名不能为空!")
play.key("Escape")
roads.addRoad("咸阳", "陈")
roads.menu("Undo")
roads.expectCounts(cityCount + 1, roadCount)
play.key("Ctrl+Z")
roads.expectCounts(cityCount, roadCount)
roads.addCity("新城", 520, 930)
roads.addRoad("咸阳", "新城")
roads.expectCounts(cityCount + 1, roadCount + 1)
play.tap("删除路径点")
assert(play.sees("该点不能删除!"))
play.key("Escape")
roads.drag(518, 880, 470, 890)

-- A road and a city go.
roads.tap(1017, 844)
play.tap("删除道路")
workshop.pick("通往 陈")
play.wait_for("确定要删除")
play.wait(0.4)
play.shot("roads-delete")
roads.expectCounts(cityCount + 1, roadCount + 1)
workshop.confirm("「新郑」到「陈」")
roads.expectCounts(cityCount + 1, roadCount)
roads.tap(410, 804)
play.shot("roads-city")
play.tap("照抄")
play.wait_for("抄自「雍」")
play.wait(0.6)
assert(play.text(FORM .. "Row_RATE/m_value") == "城")
play.tap(FORM .. "m_buttonCancel")
play.wait(0.6)
roads.menu("DeleteCity")
workshop.pick("雍")
workshop.confirm("确定要删除城市「雍」吗？")
assert(not play.sees("城市信息"), "the tools go with what they were for")

-- A rename is saved at once, with all that went before.
roads.tap(520, 912)
roads.name("蓝田")
workshop.confirm("会一并保存")
workshop.saved()
workshop.confirm("「蓝田」没有在任的武将")
workshop.confirm("武将「公子悝」不在任，也没有出现地点") -- 雍 was his only place
play.wait(0.4)
assert(not play.sees("尚未保存") and not play.element("MessageBox"))
roads.tap(520, 930)
selected("蓝田 · 秦昭襄王", "1 条道路")

-- Any other edit waits for the save.
play.tap("城市信息")
workshop.tap(FORM .. "Row_POPULATION/m_buttonEdit")
workshop.enter("600000")
workshop.tap(FORM .. "m_buttonOK")
assert(play.sees("尚未保存"))
roads.menu("Quit")
play.wait_for("现有修改尚未保存")
play.key("Escape") -- goes on editing
play.key("Escape")
roads.save()
assert(not play.sees("尚未保存"))

-- Hidden roads have no grips; the back key leads to the menu.
roads.menu("HidePath")
roads.drag(790, 894, 840, 894)
assert(not play.sees("尚未保存"))
play.key("Escape")
play.shot("roads-menu")
play.tap("显示道路")

-- What is not saved is not lost without a word.
roads.tap(520, 930)
roads.drag(520, 930, 560, 960)
for _ = 1, 2 do
  play.close_window()
  assert(not play.has_quit() and play.sees("地图的修改尚未保存"))
  play.key("Escape")
end
roads.menu("Quit")
assert(play.sees("退出之前请确定已经保存了修改!") and play.can_tap("保存并退出"))
play.wait(0.4)
play.tap("不保存")

-- He who had nowhere to appear gets a place.
local tables = play.run("helpers/tables.lua")
workshop.press("General", 1)
tables.open("公子悝")
tables.write("POS", "咸阳")
tables.ok()
tables.save()

-- In the game.
workshop.close()
play.run("helpers/creation.lua").launch("Trial")
road.throne(1, "秦昭襄王")
local cities = game.DataManager.Citys
local function place(name) return cities[name].Pos.x .. "," .. cities[name].Pos.y end
expect(place("宜阳") .. " " .. place("蓝田"), "790,894 520,930")
expect(cities["蓝田"].Population, 600000)
expect(game.DataManager.Generals["秦昭襄王"].City, "咸阳")
expect(cities.Count, cityCount)
assert(game.DataManager.Generals["公子悝"].King ~= "秦昭襄王", "his city is gone")

map.calm()
map.enter()
road.reach("CityCommandPanel/m_butttonBattle")
local army, hasPassed = map.send({ 2 }, "蓝田"), false
local leader = game.DataManager.Generals[army.Major]
map.playUntil(function()
  hasPassed = hasPassed or math.abs(army.Position.x - 470) + math.abs(army.Position.y - 890) < 12
  return leader.City == "蓝田"
end)
assert(hasPassed, "the army keeps to the new road")
play.shot("roads-marched")
