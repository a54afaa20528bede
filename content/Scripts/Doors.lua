-- What the program leaves to scripts to show: some lines of speech, the map of forces, the options, a general's data and the ending.
Doors = {}

-- Speech ---------------------------------------------------------------------------------------------------------

-- How the program words an answer, the row of Message that tells it here, and what the other king says himself.
local Answers = {
  { "^(.+) 拒绝同盟!!!$", "AllianceRefused", "AllianceNo" },
  { "^(.+) 与我方势力结为同盟, 一致对抗 (.+)$", "AllianceMade", "AllianceYes" },
}

function DialogueControl.ShowSingleWord(king, text)
  for _, answer in ipairs(Answers) do
    local other, enemy = text:match(answer[1])
    local line = other and Realm.Line(answer[2], other, enemy) or ""
    if line ~= "" then return DialoguePanel.ShowNotice(line, other, Realm.LineOf(other, answer[3])) end
  end
  DialoguePanel.Show(king, text)
end

-- Behind his name: "我方武将 白起 触发隐藏技能 誓师, 开战时..." is "施「誓师」：开战时..."
local function deedIn(text)
  local kind, name, skill, effect = text:match("^[敌我]+方(.-) (.+) 触发隐藏技能 (.-), (.*)$")
  if not kind then return text end
  return (kind == "物品" and "以" .. name or "") .. "施「" .. skill .. "」：" .. effect
end

-- A duel that comes while the capital or the map is open would seem to begin there.
local DuelEve = "Prefabs/UI/DuelEve"

local function showDuelEve()
  local war, screen = WarControl.Instance, GameStatesManager.CurrentState
  if not screen or screen.Name == "BattleSelectState" or UIManager.Instance:GetView(DuelEve) then return end
  local view = UIManager.Instance:ShowView(DuelEve)
  Utility.SetText(view:Child("Duel"), war.m_generalNameRight .. " 对 " .. war.m_generalNameLeft)
end

-- Nobody shouts more than the first point of an explanation, and no asides, such as the chance that has just come off.
local function firstPoint(text)
  text = text:gsub("（.-）", "")
  local stop = math.min(text:find("；", 1, true) or #text + 1, text:find("。", 1, true) or #text + 1)
  return text:sub(1, stop - 1) .. "。"
end

local told = {} -- in this war, or before this duel
local lettersASecond, glanceSeconds = 12, 2

-- The battle begins when this box is gone, which takes one tap or the time to read it. It holds what both sides have to
-- say that hasn't been said in this war; the icons on the field tell it again.
function DialogueControl.ShowHiddenAttributes(general, text)
  local wise, enemy, news = WiseControl.Instance, WarControl.Instance.m_generalNameLeft, {}
  if WarControl.Instance.WarResult == 0 then told = {} end
  local speakers, lines = wise.m_HiddenAttributesGeneralName, wise.m_HiddenAttributesWords
  local function tell(speaker, words)
    local colour = speaker == enemy and "#AD3628" or "#1F6A70"
    local line = ("<color=%s>%s</color>　%s"):format(colour, Utility.GetLanguageText(speaker), deedIn(firstPoint(words)))
    if not told[line] then news[#news + 1], told[line] = line, true end -- two things may bring him the same
  end
  tell(general, text)
  while lines.Count > 0 do
    tell(speakers[0], lines[0])
    speakers:RemoveAt(0)
    lines:RemoveAt(0)
  end
  if #news == 0 then return wise:ShowHiddenAttributesWord() end
  showDuelEve()
  local words, bytesOfLetter = table.concat(news, "\n"), 3
  local letters = #words:gsub("<.->", "") / bytesOfLetter
  DialoguePanel.ShowAside("", words, function()
    UIManager.Instance:DestroyView(DuelEve)
    wise:ShowHiddenAttributesWord()
  end, glanceSeconds + letters / lettersASecond)
end

-- The generals of an army in the tournament.
function SelectGeneralDataControl.Initialize(_, names)
  GeneralPanel_New.Show(names, false)
end

-- A tap on bare ground has paused the map. There is no menu for it.
function AllInstructionsControl.Initialize()
  WorldMapControl.Instance.IsPause = false
end

-- The map of forces, on which an ally, an enemy or the receiver of a gift is picked -------------------------------

local ForceMap = "Prefabs/UI/ForceMap"

function ForceMapView.SetCurrentKing(king)
  local view = UIManager.Instance:GetView(ForceMap)
  if view then view:GetComponent("ForceMapUIPanel"):ShowPlacesOf(king) end
end

function ForceMapControl.MoveExit()
  UIManager.Instance:DestroyView(ForceMap)
end

-- The options, behind the button "规则" ---------------------------------------------------------------------------

-- Rows that a MOD adds below the game's own: Text() is what one shows, Next() moves it to its next value.
Doors.Options = {}

function Doors.ShowRules()
  UIManager.Instance:ShowView("Prefabs/UI/RulesPanel")
end

-- The keys, behind the button "按键" ------------------------------------------------------------------------------

Doors.Keys = [[
选择：方向键或WASD；手柄用十字键或摇杆
确定：回车、空格或J；手柄用A
返回：Esc、退格或K；手柄用B
换页签：L与O；手柄用左右肩键
去朱红按钮：End；手柄用Start
地图：方向键跳到邻近城池、部队，长按移指针；确定点选
　　　U与I缩放，其余见于按钮
战场：方向键或摇杆移视野，其余见于按钮；手柄用A看谋略
　　　手柄上的L3、R3，即按下左、右摇杆
翻长文与列表：PgUp与PgDn
换输入框：Tab
全屏：Alt+回车]]

function Doors.ShowKeys()
  MessageBox.ShowPage("按键", Doors.Keys)
end

-- Every value of a general, behind the button "全部数据" of the record editor ---------------------------------------

local GeneralData = "Prefabs/UI/GeneralDataCheatMaker"

function Doors.ShowGeneralData()
  UIManager.Instance:ShowView(GeneralData)
end

local function nameIn(rows, key, column)
  local row = rows.Data[tostring(key)]
  return Utility.GetLanguageText(row and row[column] or tostring(key))
end

local function skillsText(rows, ids)
  local names = {}
  for place, id in ipairs(ids:ToTable()) do names[place] = nameIn(rows, id, "NAME") end
  return table.concat(names, "、")
end

function GeneralDataView.InitView(name)
  local view, tables = GeneralDataCheatMakerControl.Instance, LuaDataManager
  local general = GamePublic.Instance.DataManager:GetGeneralInfo(name)
  local function show(cell, value)
    Utility.SetText(view[cell], value == "" and "--" or Utility.GetLanguageText(tostring(value)))
  end
  Utility.SetGeneralFace(view.m_buttonHeadIcon, name)
  show("m_textName", name)
  show("m_buttonKing", general.King)
  for _, field in ipairs({ "Level", "Loyal", "Strength", "Intellect", "Morale", "Weapon", "Horse", "Thing" }) do
    show("m_button" .. field, general[field])
  end
  show("m_buttonHP", general.BaseHP)
  show("m_buttonMP", general.BaseMP)
  show("m_buttonSoldierNum", general.SoldierMax + general.KnightMax)
  show("m_buttonBattleArray", nameIn(tables.Battle, general.UseBattleArray, "Name"))
  show("m_buttonForce", nameIn(tables.Force, general.UseForce, "Name"))
  show("m_buttonSkill", skillsText(tables.Magic, general.Skill))
  show("m_buttonWise", skillsText(tables.Wise, general.WiseSkill))
end

function GeneralDataControl.FnReturn()
  UIManager.Instance:DestroyView(GeneralData)
end

-- The ending -----------------------------------------------------------------------------------------------------

local Ending = "Prefabs/UI/Ending"
local watch -- the timer that waits for the end of the text

-- Of the campaign, not of a challenge. Without a king there is none; with other kings left it goes on.
local function isOver()
  local game = GamePublic.Instance
  local kings = game.DataManager:GetKingList()
  if game.FuBenID ~= 0 or game.CurrentKing == "" then return false end
  return not kings:Contains(game.CurrentKing) or kings.Count == 1
end

-- The end of a campaign leaves for the start menu, which a curtain hides for its one frame. The usual curtain would go
-- with the map's views.
function WorldMapState.OnExit()
  if GameStatesManager.CurrentState.Name ~= "StartMenuState" or not isOver() then return end
  local curtain = Utility.AddChild(UIManager.Instance.UIRoot, "Prefabs/UI/FadePanel")
  TimerManager.Instance:Yield(1, function()
    curtain:Destroy()
    FadePanel.Instance:FadeIn(1)
    GameStatesManager.ChangeState("EndState")
  end)
end

local MapSeconds, CreditsAfter = 9, 10
local map, speech, words, legacy, roll, credits, seconds

local function show(part, isShown)
  if part then part:SetActive(isShown) end
end

-- Who has won sees in turn his land, his court, and what he leaves behind.
local function showLegacy()
  show(map, false)
  show(speech, false)
  show(words, false)
  show(legacy, true)
  show(roll, true)
  seconds = 0
end

-- The first time only what is still being written is cut short.
function Doors.LeaveEnding()
  if not roll.Active then return showLegacy() end
  FadePanel.Instance:FadeOut(1, function() GameStatesManager.ChangeState("StartMenuState") end)
end

local function turnPages()
  seconds = seconds + 0.2
  if roll.Active then
    if seconds > CreditsAfter then show(credits, true) end
  elseif words:GetComponent("EndWordShow").IsOver then
    showLegacy()
  elseif map and map.Active and seconds > MapSeconds then
    show(map, false)
    show(speech, true)
  end
end

function EndState.OnEnter()
  local game = GamePublic.Instance
  local hasWon = game.DataManager:GetKingList():Contains(game.CurrentKing)
  SoundController.Instance:PlayBackgroundMusic(hasWon and "10" or "11")
  local view = UIManager.Instance:ShowView(Ending)
  map, speech = hasWon and view:Child("Map"), view:Child("Hall/Speech")
  words = view:Child(hasWon and "Hall/Speech/Words" or "Fall/Words")
  legacy, roll, credits = view:Child("Legacy"), view:Child("Legacy/Roll"), hasWon and view:Child("Legacy/Credits")
  show(speech, false)
  show(legacy, not hasWon)
  seconds = 0
  Utility.SetText(words, (Realm.Line(hasWon and "Ending" or "EndingLost", game.CurrentKing):gsub("。", "。\n")))
  watch = TimerManager.Instance:AddTimer(0.2, -1, false, turnPages)
  InputManager.Instance:PushOnEscapeEvent(Doors.LeaveEnding)
end

function EndState.OnExit()
  InputManager.Instance:PopOnEscapeEvent(Doors.LeaveEnding)
  TimerManager.Instance:Stop(watch)
  UIManager.Instance:DestroyView(Ending)
end
