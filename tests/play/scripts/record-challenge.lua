-- slow
-- Edits a game that was saved inside a challenge, plays on, and returns to a campaign that knows nothing of it.
local road, map, record = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/record.lua")
local challenge = play.run("helpers/challenge.lua")
local game = GamePublic.Instance
local data, expect = game.DataManager, road.expect
local STORY = '<b>&"甲",|]]> {0}'

challenge.march(true)
challenge.enter()
road.settle()
RecordController.Instance:SaveRecord(1)
GameStatesManager.ChangeState("StartMenuState")

record.open()
record.tap("CheatMaker/m_buttonKing")
record.pictures("challenge")
record.back()
for _, name in ipairs({ "楼缓", "蚩尤" }) do
  record.general(name)
  record.tap("删除武将")
  record.message("确定要删除该武将吗?")
  record.back()
end
record.general("廉颇")
record.fill("GeneralPanel_Cheatmaker/m_intputDescription", STORY)
record.tap("GeneralPanel_Cheatmaker/m_buttonComplete")
record.back()
record.save()
record.leave()

record.resume()
road.settle()
expect(game.FuBenID, 1001)
expect(challenge.general("廉颇").Description, STORY)
assert(not data.Generals:ContainsKey("楼缓") and not data.Kings:ContainsKey("蚩尤"))
map.enter()
play.key("Escape")
map.playUntil(function() return play.screen() == "InternalAffairsState" end, 120)
road.settle()

challenge.giveUp()
challenge.awaitReturn()
expect(challenge.general("楼缓").King, challenge.king)
