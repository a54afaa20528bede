-- The tournament given up, lost and won: each time the generals come home as they went.
local road, story, war = play.run("helpers/road.lua"), play.run("helpers/story.lua"), play.run("helpers/war.lua")
local map = play.run("helpers/map.lua")
local game, expect = GamePublic.Instance, road.expect
local data, me, leader = game.DataManager, "秦昭襄王", "白起"

local function conditions()
  local lines = {}
  for _, man in ipairs(play.values(data.Generals)) do
    lines[#lines + 1] = table.concat({ man.Name, man.King, man.City, man.Prisoner, man.SoldierCur, man.KnightCur,
      man.CurHP, man.CurMP, man.Level }, " ")
  end
  return table.concat(lines, "\n")
end

local function pictures(name)
  play.wait(0.6)
  war.pictures("tournament-" .. name)
end

local function isAsked() return play.sees("五年一度的比武大赛开始了") end

local function pickFive(picture)
  for slot = 0, 2 do
    war.tap("TournamentSelect/Slot" .. slot .. "/m_buttonSelectGeneral", "武力", "GeneralSelectPanel/Row1")
  end
  if picture then
    pictures("select")
    war.tap("报名参赛")
    play.wait_for("请选择5个出场武将!")
    war.tap("确定")
  end
  war.tap("选派最强", "报名参赛")
end

local function sendFive(picture)
  play.wait_for(function()
    map.listen() -- to the year's news
    return isAsked()
  end)
  war.general(leader).CurHP = 9
  local before = conditions()
  war.tap("参赛")
  pickFive(picture)
  return before
end

local function winMatch()
  war.tap("开赛")
  for _ = 1, 5 do
    war.tap("出战")
    expect(war.general(WarControl.Instance.m_generalNameLeft).SoldierCur, 0)
    story.fight(true)
    war.listenUntil(function() return play.can_tap("撤军") or play.screen() == "TournamentState" end)
  end
end

local function isHome(before)
  road.settle()
  expect(conditions(), before)
  assert(not game.IsTournament)
end

road.throne(1, me)
map.calm()
story.leapTo(-305)
story.loadAutoSave() -- made before he is asked, so he still will be
play.wait_for("DialoguePanel")
local menu = "InternalAffairsPanel/m_buttonInternalAffairs"
while not play.can_tap(menu) do play.tap_at(960, 986) end
play.tap(menu)
play.wait(1)
assert(not isAsked() and play.can_tap("返回"), "no question covers a menu that he has just opened")
play.tap("返回")
local entries = 0
function OnInternamAffairsEnter.OnInternamAffairsEnter() entries = entries + 1 end
game.IsShowScene = false
local gold = UserInfoControl.Instance.Money

local before = sendFive(true)
pictures("bracket")
war.tap(leader .. "军")
play.wait_for("GeneralPanel")
play.wait(0.6)
play.key("Escape")
war.tap("退出", "取消", "退出", "确定")
isHome(before)

-- A game saved by itself has the generals as they were, whenever the program ends.
story.leapTo(-295)
before = sendFive()
war.tap("开赛")
story.loadAutoSave()
assert(not game.IsTournament and war.general(leader).SoldierCur > 0)
road.settle()

story.leapTo(-290)
gold = UserInfoControl.Instance.Money -- each year brings some
before = sendFive()
war.tap("开赛", "出战")
story.fight(false)
war.listenUntil(function() return play.can_tap("撤军") end)
war.tap("撤军", "确定")
play.wait_for("很遗憾, 比赛失败了!")
assert(not play.can_tap("开赛"))
map.listen()
isHome(before)
expect(UserInfoControl.Instance.Money, gold)

story.leapTo(-285)
gold = UserInfoControl.Instance.Money
local treasures = data.Kings[me].ObjectsDic.Count
before = sendFive()
winMatch()
pictures("second")
winMatch()
winMatch()
play.wait_for("金币200个!")
pictures("champion")
map.listen()
isHome(before)
expect(UserInfoControl.Instance.Money, gold + 200)
expect(data.Kings[me].ObjectsDic.Count, treasures + 1)
expect(entries, 6) -- three of them after a tournament

-- With just five he may still change their places.
local function thin(king)
  local generals = data.Kings[king].Generals
  while generals.Count > 4 do war.general(generals[4]):ChangeTheKing("") end
end
local function entrant(slot) return play.text("TournamentSelect/Slot" .. slot .. "/m_textGeneralName") end
story.leapTo(-280)
local fifth = data.Kings[me].Generals[4]
thin(me)
war.general(fifth).Status = "登"
war.general(fifth):JoinToTheKing(me)
road.settle()
UIManager.ShowView("Prefabs/UI/TournamentSelect")
for slot = 0, 4 do
  war.tap("TournamentSelect/Slot" .. slot .. "/m_buttonSelectGeneral", "智力", "GeneralSelectPanel/Row1")
  assert(slot == 0 or war.general(entrant(slot - 1)).Intellect >= war.general(entrant(slot)).Intellect)
end
local first, last = entrant(0), entrant(4)
war.tap("TournamentSelect/Slot4/m_buttonSelectGeneral", first)
expect(entrant(0) .. entrant(4), last .. first)
war.tap("不参加")

-- The cleverest of the strongest is their strategist.
UIManager.ShowView("Prefabs/UI/TournamentSelect")
war.tap("选派最强")
for slot = 0, 4 do assert(war.general(entrant(1)).Intellect >= war.general(entrant(slot)).Intellect) end
war.tap("不参加")

-- With fewer of his own he cannot enter.
story.leapTo(-275)
play.wait_for(function()
  map.listen()
  return isAsked()
end)
thin(me) -- now, or the year might bring him another
war.tap("参赛")
play.wait_for("参赛势力武将数不能小于5人")
war.tap("确定")
game.TournamentTime = 0
GameStatesManager.Instance:ChangeState("InternalAffairsState")
play.wait_for(function()
  map.listen()
  return play.can_tap("不去")
end)
assert(play.sees("此届不能参赛") and not play.can_tap("参赛"))
play.wait(0.6)
play.shot("tournament-closed")
war.tap("不去")

-- With too few others it isn't offered; a script that opens it hears why.
war.general(fifth):JoinToTheKing(me)
story.leapTo(-270)
for _, king in ipairs(data:GetKingList():ToTable()) do
  if king ~= me then thin(king) end
end
road.settle()
assert(not isAsked())
before = conditions()
UIManager.ShowView("Prefabs/UI/TournamentSelect")
pickFive()
play.wait_for("本次比武大赛取消")
war.tap("确定")
isHome(before)
