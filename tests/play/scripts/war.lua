-- options: --allow-errors
-- From the map through a siege, battle by battle, to the prisoners and back.
local road, map, war = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/war.lua")
local game, control, expect = GamePublic.Instance, WarControl.Instance, road.expect
local king = "秦昭襄王"
road.throne(1, king)
map.calm()
map.enter()
road.reach("城情")
local army, city = map.send({ "宣太后", "魏冉", "白起" }, "洛邑"), game.DataManager:GetCityInfo("洛邑")
for _, name in ipairs({ "廉颇", "田单", "乐毅" }) do war.general(name):JoinToTheKing(city.King) end
local enemies, ours = play.values(city.Generals), play.values(army.Generals)
for _, name in ipairs(enemies) do war.general(name).Escape = 9 end -- nobody gets away
for _, name in ipairs(ours) do war.general(name).Escape = 9 end
play.wait_for("大战在即", 30)
map.listen()
war.tap("SkipBattlePanel/m_buttonFight")

local function isChoosing() return play.can_tap("撤军") end
local function choose(row)
  war.tap("BattleSelectPanel/m_right/Row" .. row .. "/m_buttonBG")
  expect(play.text("BattleSelectPanel/m_right/m_textGeneralName"), ours[row])
end
play.wait_for(isChoosing)
expect(play.text("BattleSelectPanel/m_right/m_textKing"), king)
assert(not play.can_tap("BattleSelectPanel/m_left/Row1/m_buttonBG"))
war.tap("撤军", "取消")

assert(play.sees("敌军凭城"))
choose(2)
war.tap("站位", "BattleSelectPanel/m_toggleFront", "站位", "BattleSelectPanel/m_toggleBack", "站位", "BattleSelectPanel/m_toggleFront")
expect(play.text("BattleSelectPanel/m_right/m_textPosition"), "前军")
play.shot("war-position")
play.key("Escape")
war.tap("战法", "SkillPanel/m_titleRoot/Force/m_buttons", "SkillPanel/Entry2/m_buttonBG", "启用")
play.wait_for("大敌当前，不能更换兵种。")
play.key("Escape")
play.key("Escape")

-- The first battle is lost, and our man taken. A hook that fails keeps nobody from the field.
local hook = DialogueControl.ShowHiddenAttributes
DialogueControl.ShowHiddenAttributes = function() error("a MOD's mistake") end
game.IsAutoFight = true
war.tap("出战")
WiseControl.Instance.m_HiddenAttributesWords = { "一声令下" }
local said = war.listenUntil(war.isRunning)
assert(#play.errors() > 0) -- one more for each hidden skill that comes up
assert(said:find("一声令下") and control.m_generalNameRight == ours[2] and control.m_spawnPointRight == 1)
DialogueControl.ShowHiddenAttributes = hook
war.general(ours[2]).CurHP = 1
control.rightGeneral:OnDamage(999, -1)
war.listenUntil(function() return play.can_tap("就此撤军") end, 60)
play.shot("war-defeat")
war.tap("就此撤军", "取消")
assert(war.listenUntil(isChoosing, 60):find("我竟被擒"))
expect(play.text("BattleSelectPanel/m_right/m_textGeneralName"), ours[1])
assert(play.can_tap("出战") and not play.can_tap("BattleSelectPanel/m_right/Row2/m_buttonBG"))

-- What both sides have to say stands in one box, which takes one tap.
WiseControl.Instance.m_HiddenAttributesGeneralName = { ours[1] }
WiseControl.Instance.m_HiddenAttributesWords = { "我方武将 乙 触发隐藏技能 应, 我之计" }
DialogueControl.ShowHiddenAttributes(enemies[1], "敌方武将 甲 触发隐藏技能 伏, 敌之计")
play.wait(0.1)
assert(play.sees("施「伏」：敌之计") and play.sees("施「应」：我之计"))
play.tap_at(960, 540)
play.wait(0.1)
assert(not play.element("DialoguePanel"))
DialogueControl.ShowHiddenAttributes(enemies[1], "敌方武将 甲 触发隐藏技能 伏, 敌之计")
play.wait(0.1)
assert(not play.element("DialoguePanel"), "once a war is enough")

-- The others are fought out by a man who cannot lose. From the report of a battle, one tap leads into the next.
local champion = war.general(ours[1])
champion.Strength, champion.BaseHP, champion.BattlePosition = 250, 9000, 1
champion.CurHP = 9000
champion.UseTime[champion.Weapon], champion.LevelUpStr = 9, 0 -- levels alone won't add a point
choose(1)
war.tap("出战")
play.wait_for(function() return play.screen() == "WarState" end)
war.listenUntil(function() return play.screen() == "BattleSelectState" end, 300)
play.wait_for("的熟练度增加,武力加1")
play.wait(1)
play.shot("war-result")
war.tap("确定")
war.listenUntil(map.outcome)
said = map.outcome()
expect(play.text("WarOutcome/m_buttonGoOn"), champion.Name .. "出战")
war.pictures("battle-report")
assert(said:find("已生擒敌将 " .. control.m_generalNameLeft), said)

-- One that he passes over is told as fully, and sends nobody into the next.
champion.UseTime[champion.Weapon] = 9
war.tap("WarOutcome/m_buttonGoOn")
play.wait_for(function() return play.can_tap("直看战果") end)
play.tap("直看战果")
play.wait_for("的熟练度增加,武力加1", 60)
war.tap("确定")
war.listenUntil(map.outcome)
expect(play.text("WarOutcome/m_buttonGoOn"), champion.Name .. "出战，直看战果")
play.shot("war-hurried")
play.tap("另行点将")
play.wait_for(isChoosing)
war.pictures("select")
GameStatesManager.ChangeState("BattleSelectState")
war.tap("确定")
war.listenUntil(map.outcome)
while map.outcome() do
  war.tap("WarOutcome/m_buttonGoOn")
  said = war.listenUntil(function() return map.outcome() or play.sees("处置俘虏") end, 60)
end
assert(said:find("此战得胜") and said:find("同袍已经救回"), said)
expect(champion.Strength, 252)

-- A choice outlasts its row, which scrolls out of view and back.
local function fate(row, toggle) return "BattleSelectPrisonPanel/Row" .. row .. "/m_toggle" .. toggle end
war.tap(fate(1, "Kill"), fate(2, "Kill"), fate(2, "Release"))
war.pictures("prisoners")
for _, notches in ipairs({ -20, 20 }) do
  play.wheel(notches)
  play.wait(1)
end
assert(play.element(fate(1, "Kill")):GetComponent("Toggle").IsOn)
war.tap("BattleSelectPrisonPanel/m_buttonPrisonOK")
expect(war.general(enemies[2]).Prisoner, "")
said = war.listenUntil(map.isRunning)
assert(said:find(enemies[1] .. " 已经处斩; " .. enemies[2] .. " 释放回去了!"), said)

expect(city.King, king)
expect(war.general(enemies[1]).Status, "斩")
expect(war.general(enemies[#enemies]).Prisoner, king)
assert(city.Generals:Contains(ours[2]) and war.general(ours[2]).Prisoner == "")

-- Who has been released may come back for his place at any moment.
local function awaitSiege(place)
  play.wait_for(function()
    if play.sees("告急") and play.can_tap("略过此战") then
      war.tap("略过此战")
      war.listenUntil(map.isRunning)
    end
    return play.sees("已兵临" .. place)
  end, 60)
end

-- The next war is given up before its first battle.
map.openCity("洛邑")
army = map.send({ champion.Name }, "新郑")
awaitSiege("新郑")
map.listen()
war.tap("SkipBattlePanel/m_buttonRetreat", "取消", "SkipBattlePanel/m_buttonRetreat", "确定")
play.wait_for("无功而还", 20)
play.wait(1)
war.pictures("given-up")
assert(war.listenUntil(map.isRunning):find("新郑未能攻下"))
expect(army.CityTo, "洛邑")
map.playUntil(function() return city.Generals:Contains(champion.Name) end)

-- The man who cannot lose is sent again with more men than any enemy, and the war is skipped. Whom it brings is held where
-- he was taken.
champion.SoldierMax = 900
champion.CurHP, champion.SoldierCur = 9000, 900
local target = game.DataManager:GetCityInfo("新郑")
for _, name in ipairs(play.values(target.Generals)) do war.general(name).Escape = 9 end
map.openCity("洛邑")
map.send({ champion.Name }, "新郑")
awaitSiege("新郑")
map.listen()
local captive = target.Generals[0]
road.reach("略过此战")
assert(play.sees("胜券在握"))
war.tap("略过此战")
road.reach("WarOutcome/m_buttonGoOn")
assert(map.outcome():find("新郑已归我有"), map.outcome())
war.pictures("outcome")
war.tap("继续")
war.listenUntil(map.isRunning) -- a king is among them
expect(target.King, king)
expect(war.general(captive).Prisoner .. war.general(captive).City, king .. "新郑")
expect(#play.errors(), 0)
