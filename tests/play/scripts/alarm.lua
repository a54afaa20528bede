-- A king sets out against the player: the map runs on as fast as before, one tap sends help, and he hears how it went. It
-- stops only where help can still save the place, and once a month. At the new year he hears where his money went, to the
-- coin.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local game = GamePublic.Instance
road.throne(1, "秦昭襄王")
local treasury = game.DataManager:GetKingInfo(game.CurrentKing).TotalMoney
map.calm()
game.IsShowScene, game.IsAskedForHelp = false, false
game:SetWorldMapSpeedUp(true)
map.enter()
play.key("Escape")
road.reach("减速")

local rules = Rules.Player
rules.PeaceYears, rules.Outnumber, rules.QuietMonths, Rules.Want.Player = { 0 }, { 15 }, 1, { 1000 }
Rules.Attack.Bold, Rules.Attack.Caution, Rules.Attack.Least, Rules.Guard.Most = 100, { from = 10, to = 10 }, 1, 1
function OnMonthPassed.OnMonthPassed() Council.Hold("楚怀王") end
play.wait_for(function() return play.can_tap("Alarm/m_buttonShow") end, 25)
assert(play.sees("边关急报！楚将"), "it comes with its words")
assert(game.CurrentMonth > rules.QuietMonths and map.isRunning())
play.wait(1)
play.shot("alarm")
map.calm()
assert(play.can_tap("减速"))
play.drag(900, 700, 300, 400)
play.tap("Alarm/m_buttonShow")
play.wait(1)
play.shot("alarm-shown")
assert(map.isRunning())
local function warn()
  for _, army in pairs(game.DataManager.Armys) do
    if army.King == "楚怀王" then News.WarnOfAttack(game.DataManager.Generals[army.Major], army.CityFrom, army.CityTo) end
  end
end
game.IsAskedForHelp = true
local attacker
for _, army in pairs(game.DataManager.Armys) do
  if army.King == "楚怀王" then attacker = game.DataManager.Generals[army.Major] end
end
local strength = attacker.Strength
attacker.Strength = 2000
warn()
play.wait_for("各城仍留一将镇守")
assert(not map.isRunning())
local month = game.CurrentMonth
play.wait(0.6)
play.shot("alarm-asks")
play.tap("MessageBox/m_buttonCancel")
assert(map.isRunning())
game.CurrentMonth = month
warn()
play.wait(0.3)
assert(map.isRunning(), "asked twice in a month")
game.IsAskedForHelp, attacker.Strength = false, strength

local parties = game.DataManager.Armys.Count
play.tap("驰援")
play.wait_for("各城仍留一将镇守")
play.shot("alarm-help")
play.tap("MessageBox/m_buttonOK")
assert(map.isRunning() and game.DataManager.Armys.Count > parties)
News.WatchArmies(Survey.New().columns)
play.wait_for("援军已在途中") -- and who has set out isn't offered again
play.shot("alarm-helped")
-- With nobody fit next door there is no such button.
local health = {}
for _, name in pairs(game.DataManager:GetKingInfo(game.CurrentKing).Generals) do
  local general = game.DataManager.Generals[name]
  health[general], general.CurHP = general.CurHP, 1
end
warn()
play.wait_for("邻近各城无将可援")
play.wait(0.5) -- until the answered question has gone
assert(not play.can_tap("驰援"))
play.shot("alarm-alone")
for general, points in pairs(health) do general.CurHP = points end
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
road.expect(treasury + tonumber(coins:match("(%-?%d+)%s*$")), game.DataManager:GetKingInfo(game.CurrentKing).TotalMoney)
