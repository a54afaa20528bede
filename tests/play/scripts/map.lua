-- A year on the map by taps: panels, finding, speed, an army that turns round, a save in mid-march, a siege.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local game, expect = GamePublic.Instance, road.expect
road.throne(1, "秦昭襄王")
map.calm()
map.enter()
road.reach("城情")
play.shot("map-first")
assert(not map.isRunning(), "a new reign loses no month to its first menu")
for _, name in ipairs({ "南郑", "咸阳" }) do -- from one menu to the next by one tap
  map.tapCity(name)
  expect(play.text("CityCommandPanel/m_textName"), name)
end
assert(play.sees("余11个月"), "the year's ring stays while he plans")

play.tap("城情")
expect(play.text("CityInfoPanel/m_textCommanderName"), "秦昭襄王")
play.shot("map-city")
play.tap("CityInfoPanel/m_buttonChangeCommander")
play.tap("GeneralSelectPanel/Row2/m_buttonBG")
local xianyang = game.DataManager:GetCityInfo("咸阳")
expect(xianyang.Major, xianyang.Generals[1])
play.right_click()
assert(not map.isRunning() and play.can_tap("城情"))

-- Going back out of picking a target leaves everybody at home.
local garrison = xianyang.Generals.Count
play.tap("出征")
play.tap("CityBattlePanel/m_buttonBattle")
play.wait(0.5)
assert(play.sees("还没有选择武将"))
play.tap("确定")
for row = 1, 5 do play.tap("CityBattlePanel/Row" .. row .. "/m_buttonBG") end
play.tap_at(40, 540)
expect(play.text("CityBattlePanel/m_textNum"), "5/5") -- a slip beside the panel costs nothing
play.shot("map-dispatch")
play.tap("CityBattlePanel/m_buttonBattle")
play.shot("map-officers")
play.tap("发兵")
assert(play.sees("点选目标"))
play.shot("map-picking")
map.tapCity("咸阳")
assert(play.sees("点选目标"), "its own city is no target")
play.wait(0.1)
map.tapCity("大梁")
play.wait_for("此去途经")
play.tap("取消")
assert(play.sees("点选目标"), "others' places lie in the way")
local player = game.DataManager.Kings[game.CurrentKing]
player:AddAlliance(1, "周赧王", "楚怀王", "")
map.tapCity("洛邑")
play.wait_for("盟约作废")
play.tap("取消")
player:RemoveAlliance("周赧王")
for _ = 1, 3 do play.key("Escape") end
play.wait(0.6) -- the camera glides back
assert(play.can_tap("城情") and xianyang.Generals.Count == garrison and game.DataManager.Armys.Count == 0)

-- Whom a place can spare marches by three taps, the one on the place included.
play.hover("速发")
play.wait_for("点选目标即发")
play.shot("map-quick-explained")
play.tap("速发")
play.shot("map-quick")
play.key("Escape")
assert(map.isRunning(), "one step back to the map")
map.tapCity("咸阳")
play.tap("速发")
assert(play.sees("白起等4将"))
map.tapCity("洛邑")
play.tap("确定") -- though its king is a friend
assert(map.isRunning())
local army = game.DataManager.Armys[0]
expect(army.CityTo .. army.Generals.Count, "洛邑4")
play.wait(2)
play.shot("map-march")
local reached = army.Position.x
assert(reached > xianyang.Pos.x + 60)

-- Found by its general, and turned round.
play.tap("寻将")
play.wait(0.6)
play.tap(army.Major)
road.reach("前往")
expect(play.text("HistoryTimePanel/m_textPos"), army.Major .. "部队，往洛邑")
play.shot("map-where")
play.tap("前往")
road.reach("改道")
play.shot("map-army")
play.tap("军情")
expect(play.text("ArmyInfoPanel/m_textTargetCity"), "洛邑")
play.shot("map-army-info")
play.key("Escape")
play.tap("改道")
map.tapCity("咸阳")
play.wait(0.7)
assert(army.Position.x < reached and army.Direction < 3)

map.tap(army.Position)
play.tap("扎营")
local camp = army.Position
play.wait(1)
assert(army.Position == camp and game.CurrentMonth == 1)
map.tap(camp)
play.tap("改道")
map.tapCity("洛邑")
play.tap("确定") -- though its king is a friend
play.wait(1)

-- A tap on bare ground pauses the map for whatever a MOD opens there.
local ground
function AllInstructionsControl.Initialize(place)
  ground = place
  assert(WorldMapControl.Instance.IsPause)
  WorldMapControl.Instance.IsPause = false
end
map.tap(Vector3(camp.x, camp.y - 60, 0))
assert(ground and math.abs(ground.x) < 640 and math.abs(ground.y) < 240 and map.isRunning())

-- The pause button holds the months; double speed halves them.
play.tap("暂停")
local month, held = game.CurrentMonth, army.Position
play.wait(6)
assert(game.CurrentMonth == month and army.Position == held)
assert(play.can_tap("寻城") and not play.can_tap("天下") and not play.can_tap("HistoryTimePanel/m_buttonSetting"))
play.tap("恢复")
MessageBox.ShowPage("近闻", "去岁大熟。") -- and so does a message
play.wait(6)
assert(game.CurrentMonth == month and army.Position == held)
play.tap("MessageBox/m_buttonOK")
play.hide_window() -- and so does a window that nobody sees
held = army.Position
play.wait(6)
assert(game.CurrentMonth == month and army.Position == held)
play.show_window()

play.key("Escape")
play.tap("保存进度")
road.reach("RecordPanel/m_buttonFight")
play.tap("RecordPanel/m_buttonFight")
play.wait_for("前300年" .. game.CurrentMonth .. "月")
local saved, major = army.Position, army.Major
play.wait(0.5)
play.key("Escape")
play.wait(1)
assert(map.isRunning() and army.Position ~= saved)
play.key("Escape")
game.CurrentMonth = game.CurrentMonth + 1
play.tap("载入进度")
road.reach("RecordPanel/m_buttonFight")
play.tap("RecordPanel/m_buttonFight")
play.wait_for("上次存档以后的进展将会丢失")
play.wait(0.5)
play.shot("map-unsaved")
play.tap("载入")
play.wait_for(function() return game.DataManager.Armys[0] ~= army end)
army = game.DataManager.Armys[0]
assert(army.Major == major and (army.Position - saved).Length < 4)

-- He goes on where he has fought, as near to the map as he was.
play.hover_at(900, 600)
play.wheel(-20)
play.drag(900, 600, 760, 700, 0.1)
play.wait(0.3)
local function view()
  local one, other = map.place(xianyang.Pos), map.place(game.DataManager:GetCityInfo("大梁").Pos)
  return string.format("%.0f", other.x - one.x)
end
local own = view()
play.wait_for("已兵临洛邑", 20)
for _, name in pairs(game.DataManager.Citys["洛邑"].Generals) do
  game.DataManager.Generals[name].Escape = 20 -- nobody gets away, to come for the next place
end
play.shot("map-herald")
road.reach("略过此战")
expect(play.text("SkipBattlePanel/Right/m_major"), major)
play.wait(0.6)
play.shot("map-before-war")
play.tap("略过此战")
play.wait_for(function() return play.element("WarReport") or play.element("Deed") end)
assert(play.element("WarReport"), "the flag went up before he knew who had won")
local outcome = map.playUntil(function()
  return game.DataManager:GetCityInfo("洛邑").King == "秦昭襄王" and map.isRunning()
end)
assert(outcome:find("此战得胜") or outcome:find("缴获"), outcome)

play.wait(0.6)
expect(view(), own)
local won = map.place(game.DataManager:GetCityInfo("洛邑").Pos)
assert(math.abs(won.x - 960) < 300 and math.abs(won.y - 540) < 300, won.x .. ", " .. won.y)
map.tapCity("新郑")
expect(play.text("CityInfoPanel/m_textSoldierNum"), "--")
play.right_click()
play.wait(0.6)
play.tap("天下")
play.shot("map-overview")
play.tap("返回")

-- The wheel zooms towards the pointer.
play.wait(0.6)
play.tap("暂停")
local luoyi = game.DataManager:GetCityInfo("洛邑").Pos
for _, width in ipairs({ 1440, 2400, 1920 }) do
  play.resize(width, 1080)
  for _, zoom in ipairs({ { "near", 9 }, { "middle", -3 }, { "far", -20 } }) do
    local before = map.place(luoyi)
    play.hover_at(before.x, before.y)
    play.wheel(zoom[2])
    play.wait(0.1)
    if zoom[1] ~= "far" then assert((map.place(luoyi) - before).Length < 2) end
    play.shot("map-" .. width .. "-" .. zoom[1])
  end
  for _ = 1, 6 do play.drag(width - 300, 300, 300, 900, 0.1) end
  for _, name in ipairs({ "阳乐", "襄平" }) do -- in the far corner
    local at = map.place(game.DataManager:GetCityInfo(name).Pos)
    play.tap_at(at.x, at.y)
    expect(play.text("CityInfoPanel/m_textCityName"), name)
    play.right_click()
    play.wait(0.6)
  end
end
play.tap("恢复")

-- The speed is also among the rules.
play.tap("加速")
play.key("Escape")
play.tap("规则")
road.reach("地图加速：开")
play.wait(0.6)
play.tap("地图加速：开")
for _ = 1, 2 do
  play.wait(1)
  play.key("Escape")
end
play.wait(0.6)
play.tap("加速")
assert(game.IsWorldMapSpeedUp)

-- As the year ends an army stands abroad.
map.playUntil(function() return game.CurrentMonth == 12 end, 40)
local waiting, abroad = xianyang.Generals[1], game.DataManager.Citys["新郑"].Pos + Vector3(0, 60, 0)
game.DataManager.Generals[waiting].City = ""
ArmyControl(game.CurrentKing, "咸阳", waiting, waiting, 0, abroad, { waiting }, {})
game.DataManager.Citys["咸阳"]:FindMajorWise()
game.IsShowScene = false
local said = map.playUntil(function() return play.screen() == "InternalAffairsState" end, 40)
assert(said:find("岁末将至") and game.CurrentYear == -299 and game.CurrentMonth == 0)
road.settle()
road.tap("近闻") -- the minister has said only what is urgent
play.wait_for("在外之军：" .. waiting .. "驻新郑")
road.tap("确定")

-- The next one begins without a menu, where the map was left, and at the usual distance.
map.enter()
assert(map.isRunning() and not play.element("CityCommandPanel"))
local inland = game.DataManager.Citys["大梁"].Pos.x - xianyang.Pos.x
expect(string.format("%.2f", view() / inland), "2.25")
play.shot("map-second-year")
map.openCity("咸阳")
for _, name in ipairs(play.values(xianyang.Generals)) do
  game.DataManager.Generals[name].CurHP = 1
end
play.tap("速发")
play.wait_for("无将可抽")
play.wait(0.6)
play.shot("map-nobody-spare")

-- At the screen's edge the menu is still whole.
play.tap("确定")
play.wait(0.6)
play.key("Escape")
play.wait(0.6)
local hangu = game.DataManager.Citys["函谷关"].Pos
for _, edge in ipairs({ 60, 210, 1710, 1860 }) do
  for _ = 1, 8 do
    local off = math.max(-400, math.min(400, edge - map.place(hangu).x))
    play.drag(960, 900, 960 + off, 900, 0.15)
  end
  local at = map.place(hangu)
  play.tap_at(at.x, at.y - 24)
  local middle = play.place("城情").x
  assert(middle > 110 and middle < 1810, edge .. ": " .. middle)
  play.key("Escape")
  play.wait(0.1)
end
