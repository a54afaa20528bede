-- options: --size 640x360 --allow-errors
-- seeds: 2 3
-- Plays the whole program at random, editors too: it begins now here, now there, and then taps whatever can be tapped,
-- types, drags, goes back, resizes, saves and loads. Nothing may be logged but rows that the workshop has spoilt, no
-- invariant may break, something must always be left to do, a way must lead home from everywhere, and every save loads.
-- Other seeds take other ways: --seed N.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local workshop, story = play.run("helpers/workshop.lua"), play.run("helpers/story.lua")
local game = GamePublic.Instance
local MovesInTrip = 300
local words = { "", "白起", "咸阳", "某甲", "a,b", "<&\"]]", "0", "7", "-5", "99999999999" }

local function any(list) return #list > 0 and list[math.random(#list)] end
local function sees(what) return play.element(what) ~= nil end

local function checkLog()
  for _, line in ipairs(play.values(play.errors())) do
    assert(line:find("^[%w_]+%.xml") or line:find("^Data%w+%.lua"), line)
  end
end

local function inspect()
  local isAtWar = play.screen() == "WarState" or play.screen() == "BattleSelectState" or sees("BattleSelectPrisonPanel")
  if not isAtWar and play.screen() ~= "CheatMakerState" then
    play.inspect()
  end
  checkLog()
end

-- Moves -----------------------------------------------------------------------------------------------------------

local taps = {} -- by name, to try everything in time
local barred = {} -- names that this trip leaves alone

local function tapControl()
  local controls, best = play.controls(), nil
  if #controls == 0 then return end
  for _ = 1, 4 do
    local control = any(controls)
    control.kind = control.view .. "/" .. control.name:gsub("%d+", "")
    if not barred[control.name] and (not best or (taps[control.kind] or 0) < (taps[best.kind] or 0)) then best = control end
  end
  if not best then return end
  taps[best.kind] = (taps[best.kind] or 0) + 1
  Debugging.Log(best.kind) -- a failure shows the last lines
  play.tap_at(best.place.x, best.place.y)
  if best.kind:lower():find("inp") or sees("TextInputPanel") then
    play.key("Ctrl+A")
    play.type(any(words))
  end
end

-- A line or a menu may open over it in that very moment.
local function tapUnlessCovered(what) pcall(play.tap, what) end

-- What leads on, for the monkey would dawdle in every menu.
local function pressOn()
  for _, what in ipairs({ "MessageBox/m_buttonOK", "发兵", "CityBattlePanel/m_buttonBattle", "出战", "自动", "加速",
    "CityCommandPanel/m_butttonBattle", "保存", "开赛", "报名参赛" }) do
    if play.can_tap(what) then
      local row = "CityBattlePanel/Row" .. math.random(3) .. "/m_buttonBG"
      if play.can_tap(row) then play.tap(row) end
      return tapUnlessCovered(what)
    end
  end
  tapControl()
end

local function tapOnTheMap()
  if play.screen() ~= "WorldMapState" then return tapControl() end
  local army = math.random(2) == 1 and any(play.values(game.DataManager.Armys))
  local at = map.place(army and army.Position or any(play.values(game.DataManager.Citys)).Pos)
  if at.x > 0 and at.x < 1420 and at.y > 40 and at.y < 1080 then play.tap_at(at.x, at.y - 24) end
end

local function x() return math.random(20, 1420) end
local function y() return math.random(20, 1060) end
local moves = {
  tapControl, tapControl, tapControl, tapControl, tapControl, tapControl, pressOn, pressOn, pressOn, tapOnTheMap, tapOnTheMap,
  function() play.tap_at(x(), y()) end,
  function() play.drag(x(), y(), x(), y(), 0.1) end,
  function() play.hover_at(x(), y()) play.wheel(math.random(-8, 4)) end,
  function() play.key("Escape") end,
  function() play.wait(math.random() * 3) end,
  function() play.resize(math.random(480, 860), math.random(320, 400)) end,
}

-- The way home ----------------------------------------------------------------------------------------------------

local function isHome() return play.screen() == "StartMenuState" and play.can_tap("开始征程") end

local function stepHome()
  if play.sees("退出游戏") then return play.key("Escape") end
  for _, what in ipairs({ "HistoricalEventsHappen/m_buttonYes", "DialoguePanel/m_buttonMask", "MessageBox/m_buttonOK", "BattlePausePanel/m_buttonBack",
    "BattleSelectPrisonPanel/m_buttonPrisonOK", "离开战局",
    "撤军", "退出", "不参加", "自动", "CheatMaker/m_buttonBack", "InternalAffairsPanel/m_buttonSetting",
    "HistoryTimePanel/m_buttonSetting", "略过此战", "恢复" }) do
    if play.can_tap(what) then return tapUnlessCovered(what) end
  end
  if play.screen() ~= "WarState" then play.key("Escape") end
end

local function goHome()
  for _ = 1, 600 do
    if isHome() then return end
    stepHome()
    play.wait(0.6)
  end
  error("no way leads home")
end

-- Where to begin --------------------------------------------------------------------------------------------------

local function takeThrone()
  road.kings(math.random(game.TimesList.Count))
  play.hover_at(play.place("返回").x, 500)
  play.wheel(-math.random(0, 6))
  play.wait(0.6)
  local kings = {}
  for _, control in ipairs(play.controls()) do
    if control.name == "m_buttonBG" then kings[#kings + 1] = control.place end
  end
  local king = any(kings)
  play.tap_at(king.x, king.y)
  play.tap("即位")
  play.wait_for("InternalAffairsPanel")
end

-- It might end the year at once, and see little of the capital.
local function holdCourt()
  takeThrone()
  barred.m_buttonEnd = true
end

local function march()
  takeThrone()
  road.settle()
  map.enter()
end

local function enterTournament()
  road.throne(math.random(game.TimesList.Count), "秦昭襄王") -- who has five to send
  story.leapTo(game.CurrentYear + 5)
  play.wait_for(function()
    if road.read() then return false end
    if play.can_tap("谢绝") then play.tap("谢绝") end -- another king offers an alliance
    return play.can_tap("参赛")
  end, 20)
  road.tap("参赛")
  for slot = 0, 4 do road.tap("TournamentSelect/Slot" .. slot .. "/m_buttonSelectGeneral", "GeneralSelectPanel/Row1") end
  road.tap("报名参赛")
end

local function editRecord()
  takeThrone()
  road.settle()
  road.settings("保存进度")
  road.tap("保存")
  goHome()
  road.records()
  road.tap("RecordPanel/m_buttonEditor")
  road.reach("CheatMaker/m_buttonKing")
end

local trips = { function() end, holdCourt, march, march, enterTournament, editRecord, workshop.open }

-- Every save must load.
local function loadAll()
  for row = 1, 11 do
    local slot = "RecordPanel/Row" .. row .. "/m_buttonBG"
    road.records()
    road.pick(slot)
    play.wait(0.3)
    if play.text("RecordPanel/Row" .. row .. "/m_textName") ~= "空 · 新的征程" then
      play.tap("RecordPanel/m_buttonFight")
      play.wait_for(function() return play.screen() ~= "StartMenuState" end, 20)
      play.wait(2)
      inspect()
    end
    goHome()
  end
end

local function goesOn()
  return #play.controls() > 0 or play.screen() == "WorldMapState" and WorldMapControl.Instance.IsSetTargetCity
end

road.menu()
for number, begin in ipairs(trips) do
  barred = {}
  begin()
  for move = 1, MovesInTrip do
    if play.sees("退出游戏") then play.key("Escape") end
    any(moves)()
    if move % 20 == 0 then
      play.wait_for(goesOn, 60)
      inspect()
    end
    checkLog()
  end
  goHome()
end
loadAll()
