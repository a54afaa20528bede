-- The way from the start to a throne, a screen at a time:   local road = play.run("helpers/road.lua")
local road = {}

-- Until the element can be tapped: no curtain and no dialog lies over it.
function road.reach(what)
  play.wait_for(function() return play.can_tap(what) end)
end

function road.expect(seen, expected)
  if seen ~= expected then error("expected " .. tostring(expected) .. ", but saw " .. tostring(seen), 2) end
end

-- People say only what the tables say, unless a script sets road.isLively before.
function road.menu()
  road.reach("开始征程")
  play.wait_for(function() return not play.element("SplashScreenPanel") end)
  if _G.Voices and not road.isLively then _G.Voices.Lines, _G.Voices.People = {}, {} end
end

function road.records()
  road.menu()
  play.tap("开始征程")
  road.reach("RecordPanel/m_buttonReturn")
end

function road.eras()
  road.records()
  play.tap("RecordPanel/m_buttonNewGame")
  road.reach("入此时代")
end

function road.kings(era)
  road.eras()
  play.tap("SelectTimes/Row" .. era .. "/m_buttonBG")
  play.tap("入此时代")
  road.reach("即位")
end

-- Scrolls the list on the left to it, as a player would.
function road.pick(what)
  play.hover_at(play.place("返回").x, 500)
  if not play.can_tap(what) then
    play.wheel(20)
    play.wait(0.4)
  end
  for _ = 1, 20 do
    if play.can_tap(what) then break end
    play.wheel(-1)
    play.wait(0.4)
  end
  play.tap(what)
end

-- Up to whatever the capital has to tell and to ask.
function road.crown(era, king)
  road.kings(era)
  road.pick(king)
  play.tap("即位")
  play.wait_for("InternalAffairsPanel")
end

-- As history had it.
local function answerEvent()
  local yes = "HistoricalEventsHappen/m_buttonYes"
  local isAsked = play.can_tap(yes)
  if isAsked then play.tap(yes) end
  return isAsked
end

-- One tap on what lies over the screen only to be read, or to be declined. Answers whether there was anything.
function road.read()
  if answerEvent() then return true end
  for _, what in ipairs({
    "DialoguePanel/m_buttonMask", "HistoricalEventsHappen/m_buttonBack",
    "WarOutcome/m_buttonChoose", "WarOutcome/m_buttonGoOn",
  }) do
    if play.can_tap(what) then
      play.tap(what)
      play.wait(0.1)
      return true
    end
  end
  return false
end

-- Hears the capital out, and declines its offers.
function road.settle()
  local quiet = 0
  for _ = 1, 300 do
    quiet = play.can_tap("InternalAffairsPanel/m_buttonSetting") and quiet + 1 or 0
    if quiet == 3 then return end
    local isTold = play.element("DialoguePanel") or play.element("HistoricalEventsHappen") or play.element("MessageBox")
    if not answerEvent() and isTold then
      play.key("Escape")
    end
    play.wait(0.1)
  end
  error("the capital does not come to rest", 2)
end

function road.throne(era, king)
  road.crown(era, king)
  road.settle()
end

function road.settings(button)
  play.tap("InternalAffairsPanel/m_buttonSetting")
  if button then play.tap(button) end
end

-- In the list of records: the first row below the automatic ones.
function road.own()
  local row = 1
  while play.text("RecordPanel/Row" .. row .. "/m_textTime"):find("(", 1, true) do row = row + 1 end
  return "RecordPanel/Row" .. row
end

function road.leave()
  road.settings("离开战局")
  play.tap("确定")
  road.menu()
end

-- Who and what there is, as one text.
function road.world()
  local game, lines = GamePublic.Instance, {}
  local function note(...) lines[#lines + 1] = table.concat({ ... }, " ") end
  note(game.RecordID, game.CurrentTimes, game.CurrentYear, game.CurrentKing, UserInfoControl.Instance.Money)
  for _, king in ipairs(play.values(game.DataManager.Kings)) do
    note(king.Name, king.TotalSoldier, #king.Generals, #king.Citys)
  end
  for _, city in ipairs(play.values(game.DataManager.Citys)) do
    note(city.Name, city.King, city.Major, city.Money, city.Population)
  end
  for _, man in ipairs(play.values(game.DataManager.Generals)) do
    note(man.Name, man.Status, man.King, man.City, man.Level, man.Loyal, man.Weapon, man.CurHP)
  end
  return table.concat(lines, "\n")
end

-- One after the other, each as soon as nothing slides or lies over it.
function road.tap(...)
  for _, what in ipairs({ ... }) do
    road.reach(what)
    play.wait(0.55)
    play.tap(what)
  end
end

return road
