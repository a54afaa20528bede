-- To the gate of 涿鹿 and through it, by taps:   local challenge = play.run("helpers/challenge.lua")
local atThreeWidths = play.run("widths.lua")
local road, map = play.run("road.lua"), play.run("map.lua")
local challenge = { king = "赵武灵王", token = "通天令牌", gate = "涿鹿" }
local game = GamePublic.Instance
local data = game.DataManager

function challenge.general(name) return data:GetGeneralInfo(name) end

function challenge.answer(text, button)
  play.wait_for(text, 20)
  play.wait(0.6)
  play.tap(button or "确定")
end

-- As 赵, 廉颇 sets out from 代 with the others who are there. Answers the army.
function challenge.march(withToken)
  road.throne(1, challenge.king)
  map.calm()
  local commander = challenge.general("廉颇")
  commander:JoinToTheKing(challenge.king)
  commander.City = "代"
  commander:SetLevel(20)
  for _, name in ipairs({ "楼缓", "公子成" }) do challenge.general(name).City = "代" end
  for _, name in pairs(data:GetKingInfo(challenge.king).Citys) do data:GetCityInfo(name):FindMajorWise() end
  data:GetCityInfo("代").Major = "廉颇"
  challenge.strength = commander.Strength
  if withToken then challenge.wearToken() end
  game.IsFirstEnter = false
  map.enter()
  map.openCity("代")
  local rows = {}
  for row, name in ipairs(data:GetCityInfo("代").Generals:ToTable()) do rows[row] = row end
  local army = map.send(rows, challenge.gate)
  road.expect(army.Major, "廉颇")
  return army
end

function challenge.wearToken()
  data:GetKingInfo(challenge.king):ObjectsAdd(challenge.token)
  assert(challenge.general("廉颇"):UseItem(challenge.token))
end

-- Up to the challenge's first affairs.
function challenge.enter()
  challenge.answer("是否消耗一个通天令牌进入涿鹿副本？")
  road.expect(challenge.general("廉颇").Thing, challenge.token) -- until the gate opens
  play.wait_for(function() return play.screen() == "InternalAffairsState" end)
  road.expect(game.CurrentKing .. game.FuBenID, "廉颇1001")
end

-- Of the capital or the map.
function challenge.settings()
  road.reach("设置")
  play.wait(0.6)
  play.tap("设置")
end

function challenge.giveUp()
  challenge.settings()
  play.tap("放弃副本")
  challenge.answer("确定放弃副本")
end

-- Waits until the campaign's map is back, and holds it still.
function challenge.awaitReturn()
  play.wait_for(function() return game.FuBenID == 0 end)
  road.expect(play.screen() .. game.CurrentKing .. game.CurrentYear, "WorldMapState" .. challenge.king .. "-300")
  play.wait(1)
  assert(map.isRunning() and not play.element("MessageBox"))
  road.expect(data.Armys.Count .. data.Armys[0].Major .. data.Armys[0].State, "1廉颇0")
end

function challenge.pictures(name) atThreeWidths("challenge-" .. name) end

return challenge
