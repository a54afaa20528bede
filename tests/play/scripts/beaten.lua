-- The player's men are beaten where they came from is lost: he is told in time. Others' beaten men at his gate are known as such.
local road, map, war = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/war.lua")
local data = GamePublic.Instance.DataManager

-- One general without men, who gets away; he sets out beside `from`, but came from `lost`.
local function send(name, lost, from, to)
  local general = data:GetGeneralInfo(name)
  local king, post = general.King, data:GetCityInfo(general.City)
  general.City = ""
  post:FindMajorWise()
  general.SoldierCur, general.KnightCur, general.CurHP, general.Escape = 0, 0, 2, -9
  local army = ArmyControl(king, lost, name, "", 0, data:GetCityInfo(from).Pos, { name }, {})
  army:MoveToCity(to)
  play.wait_for(function() return play.can_tap("略过此战") end, 30)
  return army.ArmyInfo
end

map.begin("赵武灵王")
send("白起", "咸阳", "肤施", "离石")
assert(play.sees("来者是败逃之将"))
local word = play.text("SkipBattlePanel/m_speech/m_text")
assert(word:find("白起") and word:find("兵"), word)
play.wait(1)
play.shot("beaten-page")
war.tap("出战", "出战")
war.listenUntil(war.isRunning)
assert(not GamePublic.IsAutoFight)
play.tap("自动")
war.listenUntil(map.isRunning, 300) -- and nobody asks about another king's men
assert(GamePublic.IsAutoFight, "nothing but the player switches it")

-- Who has nothing left in his own city hasn't come from anywhere.
local defenders = {}
for _, name in pairs(data:GetCityInfo("肤施").Generals) do
  local general = data:GetGeneralInfo(name)
  defenders[general] = { general.SoldierCur, general.KnightCur, general.CurHP }
  general.SoldierCur, general.KnightCur, general.CurHP = 0, 0, 2
end
local army = send("李兑", "咸阳", "离石", "肤施")
assert(not play.sees("来者是败逃之将"))
for general, state in pairs(defenders) do general.SoldierCur, general.KnightCur, general.CurHP = unpack(state) end
play.tap("略过此战")
road.reach("WarOutcome/m_buttonGoOn")
play.tap("WarOutcome/m_buttonGoOn")
play.wait_for("李兑部败退，正奔咸阳，而其地已属他人！点其军，改道")
play.shot("beaten-notice")
assert(map.isRunning() and army.CityTo == "咸阳")
