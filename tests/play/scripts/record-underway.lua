-- slow
-- Edits a game that was saved with armies on the march, and plays on from it.
local road, map, record = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/record.lua")
local game = GamePublic.Instance
local data, expect = game.DataManager, road.expect

road.throne(2, "赵孝成王")
map.enter()
play.key("Escape")

-- Of two other kings.
local function twoArmies()
  local first
  for _, army in ipairs(play.values(data.Armys)) do
    if army.State == 1 and army.King ~= game.CurrentKing then
      if first and first.King ~= army.King then return first, army end
      first = first or army
    end
  end
end
map.playUntil(twoArmies, 120)
local kept, doomed = twoArmies()
local king, commander, victims = kept.King, kept.Major, doomed.Generals:ToTable()
table.insert(victims, doomed.King)
RecordController.Instance:SaveRecord(1)
GameStatesManager.ChangeState("StartMenuState")

record.open()
local armies = data.Armys.Count
for _, name in ipairs(victims) do
  record.general(name)
  record.tap("删除武将")
  record.message("确定要删除该武将吗?")
  record.back()
end
expect(data.Armys.Count, armies - 1)
record.general(commander)
record.pictures("marching")
record.tap("GeneralPanel_Cheatmaker/m_buttonRandom", "GeneralPanel_Cheatmaker/m_buttonComplete")
record.back()
record.tap("CheatMaker/m_buttonKing")
record.pick("CheatMaker/m_kingViewButtonChange", king)
record.back()
record.save()
record.leave()

record.resume()
expect(play.screen() .. game.CurrentKing, "WorldMapState" .. king)
play.wait(0.6)
play.shot("record-new-side")
local seat = map.place(data:GetCityInfo(data:GetGeneralInfo(king).City).Pos)
assert(seat.x > 0 and seat.x < 1920 and seat.y > 0 and seat.y < 1080)
local year = game.CurrentYear
map.playUntil(function() return play.screen() == "InternalAffairsState" end, 120)
expect(game.CurrentYear, year + 1)
