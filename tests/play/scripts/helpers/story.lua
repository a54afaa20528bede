-- Historical events and duels, by taps:   local story = play.run("helpers/story.lua")
local road, map, war = play.run("road.lua"), play.run("map.lua"), play.run("war.lua")
local story = {}
local game = GamePublic.Instance

local Kinds = {
  King = 1, HistoryTime = 4, GameFinish = 5, GameOver = 6, KingUp = 9, CityNature = 10,
  GeneralStatus = 12, ThingAward = 14, KingStatus = 15, Dialogue = 16, Alliance = 17, GeneralDead = 18, Solo = 19,
  CityShow = 20, GeneralMove = 22, Choice = 23,
}
local Elements = { King = "KingNode", GameOver = "GameFinish" }

-- story.add({ Name = "...", { "HistoryTime" }, { "Solo", Name1 = "白起", ... } }): one more event for this campaign.
function story.add(event)
  local xml = { ('<HistoryEvents Name="%s" Descript="%s" Picture="%s" IsRepeat="%s">'):format(event.Name,
    event.Descript or event.Name, event.Picture or "SCENE/COUNCIL", tostring(event.IsRepeat or false)) }
  for _, entry in ipairs(event) do
    local element = Elements[entry[1]] or entry[1]
    xml[#xml + 1] = ('<ListCondition Type="%d"><%s>'):format(Kinds[entry[1]], element)
    for cell, value in pairs(entry) do
      if cell ~= 1 then xml[#xml + 1] = ('<%s Type="%d" Value="%s"/>'):format(cell, value and 1 or 2, tostring(value)) end
    end
    xml[#xml + 1] = ("</%s></ListCondition>"):format(element)
  end
  play.add_event(table.concat(xml) .. "</HistoryEvents>")
end

function story.isShown() return play.can_tap("HistoricalEventsHappen/m_buttonBack") end

-- Waits for the event of that title, and reads it and its dialogue to the end. Answers the lines.
function story.hear(title, picture)
  play.wait_for(story.isShown)
  local shown = play.text("HistoricalEventsHappen/m_title")
  if shown ~= title then error("expected the event " .. title .. ", but saw " .. shown, 2) end
  play.wait(0.6)
  if picture then play.shot(picture) end
  play.tap("HistoricalEventsHappen/m_buttonBack")
  play.wait(0.4)
  local lines = {}
  while play.element("DialoguePanel") and play.element("HistoricalEventsHappen") do
    local line = play.element("DialoguePanel/m_text"):GetComponent("Text"):GetText()
    if line ~= lines[#lines] then lines[#lines + 1] = line end
    play.tap("DialoguePanel/m_buttonMask")
  end
  return table.concat(lines, "\n")
end

-- What an event asks once it has been told. Answers the question.
function story.answer(isYes, picture)
  play.wait_for(function() return play.can_tap("HistoricalEventsHappen/m_buttonYes") end)
  play.wait(0.6)
  if picture then play.shot(picture) end
  local question = play.text("HistoricalEventsHappen/m_text")
  play.tap("HistoricalEventsHappen/m_button" .. (isYes and "Yes" or "No"))
  play.wait(0.4)
  return question
end

-- Goes through the battle that is about to begin, in which the player's general or the other is struck down.
function story.fight(isWon)
  local control = WarControl.Instance
  game.IsAutoFight = true
  war.listenUntil(function() return play.screen() == "WarState" and war.isRunning() end)
  local loser = isWon and control.leftGeneral or control.rightGeneral
  war.listenUntil(function()
    if play.screen() ~= "WarState" then return true end
    if war.isRunning() then
      loser.m_generalInfo.CurHP = 1
      loser:OnDamage(999, -1)
    end
  end, 60)
end

-- From the capital to that of another year, skipping every war.
function story.leapTo(year)
  game.IsFirstEnter = false
  if play.screen() ~= "WorldMapState" then map.enter() end
  game.CurrentYear, game.CurrentMonth = year - 1, 13
  map.playUntil(function() return play.screen() == "InternalAffairsState" end)
end

-- Leaps to that year, and hears these events in their order. "甘泉之问？" also asks, and history takes its way.
function story.hearYear(number, ...)
  road.settle()
  story.leapTo(number)
  for _, title in ipairs({ ... }) do
    local asking = title:match("(.*)？")
    story.hear(asking or title, "history/" .. (asking or title))
    if asking then story.answer(true, "history/" .. asking .. "-question") end
  end
end

-- The game that was last saved by itself.
function story.loadAutoSave()
  play.wait(0.5)
  assert(RecordController.Instance:LoadRecord(1001))
  UIManager.Instance:DestroyAllView()
  DialoguePanel.DestroyView() -- what somebody still had to say has ended with the program
  GameStatesManager.ChangeState("InternalAffairsState")
end

return story
