-- What friendship is worth: the player is warned before he marches against a friend, and hears what it has cost; a king
-- who comes for him says why; an ally tells that he keeps his word; and nobody forgives who ends the house of 周.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local game = GamePublic.Instance
local data, me, wei, han, qin, zhou = game.DataManager, "赵武灵王", "魏襄王", "韩襄王", "秦昭襄王", "周赧王"
local function closeness(king, other) return data:GetKingInfo(king):GetCloseness(other or me) end
local hold

local function see(line, picture)
  map.playUntil(function() return play.sees(line) end)
  play.wait(0.6)
  play.shot(picture)
end

-- His councils alone are held, and go by one wish.
local function incite(name)
  function Council.Hold(_, survey) hold(name, survey) end
end

road.throne(1, me)
assert(closeness(wei) >= 100 and closeness("中山王尚") < 50, "old friends and old scores")
play.tap("舆图")
play.wait(1)
play.shot("friends-realms")
play.tap("MapPanel/m_buttonReturn")
play.wait(0.6)
map.enter()
play.key("Escape")
hold = Council.Hold
function Council.Hold() end

local before, hans = closeness(wei), closeness(han)
map.openCity("邯郸")
map.muster({ 1 })
local goal = map.place(data:GetCityInfo("邺").Pos)
play.hover_at(goal.x, goal.y - 24)
play.wait_for("友好" .. before .. "，攻则成仇")
play.shot("friends-garrison")
map.tapCity("邺")
play.wait_for("我与魏交好，出兵则失信于魏，并失其友邦韩")
play.wait(0.6)
play.shot("friends-doubt")
play.tap("确定")
play.wait_for(function() return closeness(wei) == 0 end)
road.expect(closeness(han), hans - Rules.Closeness.Betrayal)
see("出兵伐魏，友好度" .. before .. "归零，其友韩", "friends-cost")

-- The ally keeps his word, though he is no bold man.
local ally, foe = "燕昭王", "齐湣王"
data:GetKingInfo(me):AddAlliance(3, ally, foe, "")
Rules.Attack.ForPlayer, Rules.Attack.Bold, Rules.Attack.Least, Rules.Guard.Most = 100, 0, 1, 1
Rules.Attack.Caution = { from = 10, to = 10 }
incite(ally)
see("盟国燕践约出兵，伐齐", "friends-ally")

-- A friend comes for him.
game.IsAskedForHelp = false
local rules = Rules.Player
rules.PeaceYears, rules.Outnumber, rules.QuietMonths, rules.AttackersPace = { 0 }, { 15 }, 1, 100
Rules.Attack.OnFriendlyPlayer, Rules.Want.Friend = 100, 1000
data:GetKingInfo(qin):AddCloseness(me, 200)
incite(qin)
see("昔日之好，弃如敝屣", "friends-alarm")
assert(closeness(qin) <= 0)
function Council.Hold() end

-- Nobody forgives who takes that house's last place.
map.playUntil(map.isRunning)
before = closeness(foe)
local home = data:GetCityInfo(data:GetGeneralInfo(me).City)
local victor = home.Generals[home.Generals.Count - 1]
data:GetGeneralInfo(victor).City = ""
local army = ArmyControl(me, home.Name, victor, "", 0, data:GetCityInfo("洛邑").Pos, { victor }, {})
ArmyControl.WarResult(army.ArmyInfo, "洛邑", true)
road.expect(closeness(foe), before - Rules.Overlord.Outrage)
see("诸侯共愤", "friends-outrage")
