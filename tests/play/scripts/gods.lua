-- A god's duel won and one lost, and the gods visited in their lair.
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
local war, court = play.run("helpers/war.lua"), play.run("helpers/court.lua")
local game, expect = GamePublic.Instance, road.expect
local data = game.DataManager
map.calm()

local function duel(champion, isWon)
  game:ShowSoloDialogue()
  play.wait_for("听闻最近有神仙下凡祸害人间")
  play.wait(0.6)
  play.shot("gods-question")
  court.tap("确定")
  play.wait_for("GeneralSelectPanel")
  play.wait(0.6)
  play.shot("gods-champion")
  court.tap(champion)
  war.listenUntil(function() return play.screen() == "WarState" end)
  local control = WarControl.Instance
  expect(war.general(control.m_generalNameLeft).King .. control.m_generalNameRight, "饕餮" .. champion)
  expect(war.general(champion).SoldierCur, 0)
  war.listenUntil(war.isRunning)
  play.wait(3)
  play.shot("gods-duel")
  story.fight(isWon)
  expect(play.screen(), "InternalAffairsState")
  assert(not game.IsInternalAffairsSolo and not war.general(champion).IsActive)
end

-- The token comes with every other victory.
local hero = war.general("白起")
local strength, men = hero.Strength, hero.SoldierCur
for victories = 1, 12 do
  duel("白起", true)
  local line = court.hear("成功打败神兽，为民除害。白起 武力加1。")
  expect(hero.Strength, strength + victories)
  expect(court.stock("通天令牌"), line:find("获得物品通天令牌") and 1 or 0)
  road.settle()
  if court.stock("通天令牌") == 1 then break end
end
expect(court.stock("通天令牌") .. " " .. hero.SoldierCur, "1 " .. men)

duel("魏冉", false)
court.hear("我军战败, 士气大降!!!")
assert(war.general("魏冉").Morale < 30 and war.general("魏冉").Prisoner == "")
road.settle()

-- Their lair is never taken, and pays each time that it is won by hand.
for _, name in ipairs({ "浑敦", "九尾狐", "梼杌" }) do war.general(name):ChangeTheKing("") end
hero.City, hero.IsActive = "狄道", true
for _, name in ipairs({ "咸阳", "狄道" }) do data:GetCityInfo(name):FindMajorWise() end
game.IsFirstEnter = false
map.enter()
map.openCity("狄道")
local army, gold = map.send({ "白起" }, "三危"), court.gold()
play.wait_for("SkipBattlePanel", 20)
play.wait(1)
play.shot("gods-lair")
war.tap("SkipBattlePanel/m_buttonFight")
for _ = 1, 2 do
  war.listenUntil(function() return play.can_tap("出战") end)
  play.shot("gods-war")
  war.tap("出战")
  play.wait_for("自动作战中")
  assert(not play.sees("直看战果"), "they fall only before his eyes")
  story.fight(true)
end
local said = war.listenUntil(function() return army.State == 3 and play.screen() == "WorldMapState" end)
said = said .. map.playUntil(function() return hero.City == "狄道" end)
assert(said:find("获得金币") and said:find("不可久留") and not said:find("归我有"), said)
assert(court.gold() >= gold + 20 and game.DefeatGodNum == 1)
expect(data:GetCityInfo("三危").King .. data:GetCityInfo("三危").Generals.Count, "饕餮2")
expect(war.general("饕餮").CurHP, war.general("饕餮").BaseHP)
