-- Turned away at the gate, then through it; the last war is fought by hand.
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
local war, challenge = play.run("helpers/war.lua"), play.run("helpers/challenge.lua")
local game, expect, general = GamePublic.Instance, road.expect, challenge.general
local data = game.DataManager

local army = challenge.march(false)
challenge.answer("主将需要携带通天令牌才可以进入涿鹿副本！")
play.wait(1)
assert(map.isRunning() and army.Route.Count == 0 and not play.element("MessageBox")) -- it waits there
play.shot("challenge-gate")

challenge.wearToken()
army.ArmyCtrl:MoveToCity("涿鹿")
challenge.answer("是否消耗", "取消")
play.wait(1)
assert(map.isRunning() and general("廉颇").Thing == challenge.token)

local party = army.Generals:ToTable()
army.ArmyCtrl:MoveToCity("涿鹿")
challenge.enter()
assert(story.hear("涿鹿之野", "challenge-opening"):find("哪一样不是我造出来的"))
road.settle()
challenge.pictures("capital")
expect(general("廉颇").Thing .. general("风后").King .. data:GetCityInfo("有熊").Generals.Count, "廉颇6")
expect(game.CurrentYear, -2699)
play.tap("舆图")
play.wait(1)
play.shot("challenge-realm")
play.key("Escape")
road.settle()
map.enter()
road.reach("城情")
challenge.pictures("map")

general("蚩尤").City = "阪泉"
data:GetCityInfo("九黎").King = ""
for _, name in ipairs(data:GetKingInfo("蚩尤").Generals:ToTable()) do
  if name ~= "蚩尤" then general(name):ChangeTheKing("") end
end
general("蚩尤").Escape = 20
general("廉颇"):SetLevel(30)
data:GetKingInfo("廉颇"):ObjectsAdd("灵芝", 3)
map.send({ 1 }, "阪泉")
play.wait_for("大战在即", 30)
map.listen()
war.tap("SkipBattlePanel/m_buttonFight", "出战")
story.fight(true)
war.listenUntil(function() return play.sees("处置俘虏") end)
war.tap("BattleSelectPrisonPanel/m_buttonPrisonOK")
war.listenUntil(story.isShown)
story.hear("蚩尤之旗", "challenge-ending")
war.listenUntil(function() return play.sees("恭喜您成功挑战副本!") end)
local grown, month = general("廉颇"), game.CurrentMonth
play.wait(6)
expect(game.CurrentMonth, month)
play.shot("challenge-won")
challenge.answer("恭喜")
challenge.awaitReturn()

local home, force = general("廉颇"), data:GetKingInfo(challenge.king)
expect(home.King .. home.Level .. " " .. home.Strength, challenge.king .. grown.Level .. " " .. grown.Strength + 2)
assert(home.Level >= 30 and home.Thing == "" and force:GetObjectsNum(challenge.token) == 0)
assert(force:GetObjectsNum("灵芝") >= 3 and force:GetObjectsNum("黄钺") == 1)
expect(table.concat(game.FuBenCompleteGenerals:ToTable(), " "), table.concat(party, " "))
assert(game.ListGod:Contains("饕餮") and not data.Generals["风后"])
play.shot("challenge-back")
data.Armys[0].ArmyCtrl:MoveToCity("代")
map.playUntil(function() return home.City == "代" end)
