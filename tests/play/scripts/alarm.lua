-- A king sets out against the player: he is warned, and hears how it went; the speed stays as it was. At the new year he
-- hears where his money went, to the coin.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local game = GamePublic.Instance
road.throne(1, "韩襄王")
local treasury = game.DataManager:GetKingInfo("韩襄王").TotalMoney
map.calm()
game.IsShowScene = false
game:SetWorldMapSpeedUp(true)
map.enter()
play.key("Escape")
road.reach("减速")

local rules = Rules.Player
rules.PeaceYears, rules.Outnumber, rules.QuietMonths, Rules.Want.Player = { 0 }, { 15 }, 1, { 1000 }
Rules.Attack.Bold, Rules.Attack.Caution, Rules.Attack.Least, Rules.Guard.Most = 100, { from = 10, to = 10 }, 1, 1
function OnMonthPassed.OnMonthPassed() Council.Hold("楚怀王") end
play.wait_for("边关急报！楚将", 25)
assert(game.CurrentMonth > rules.QuietMonths and map.isRunning())
play.wait(1)
play.shot("alarm")
map.calm()
local isDecided = false
local told = map.playUntil(function()
  isDecided = isDecided or play.sees("守住了") or play.sees("失守")
  return isDecided and play.can_tap("减速")
end)
assert(told:find("告急！", 1, true) and (told:find("守住了", 1, true) or told:find("失守", 1, true)), told)
-- Nobody is warned of what is past.
News.WarnOfAttack(game.DataManager.Generals["楚怀王"], "郢", game.DataManager.Generals[game.CurrentKing].City)
play.wait(1)
assert(not play.sees("边关急报"))

game.CurrentMonth, Rules.News.TreasuryPercent = 12, 0
map.playUntil(function() return play.screen() == "InternalAffairsState" end)
play.wait_for("DialoguePanel")
play.key("Escape")
play.wait(0.1)
play.shot("alarm-news")
local coins = play.text("InternalAffairsPanel/m_accounts/m_coins"):gsub(",", ""):gsub("<[^>]*>", "")
road.expect(treasury + tonumber(coins:match("(%-?%d+)%s*$")), game.DataManager:GetKingInfo("韩襄王").TotalMoney)
