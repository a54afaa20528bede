-- What people say: every text of the tables has its place among the lines, and in a war both sides speak for themselves.
local road, map, war = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/war.lua")
local game, control = GamePublic.Instance, WarControl.Instance
local king = "秦昭襄王"
road.isLively = true
road.crown(1, king)

local voices, tables = _G.Voices, LuaDataManager
local function assertIsAmong(word, situation)
  for _, line in ipairs(voices.Lines[situation].Any) do
    if line == word then return end
  end
  error(situation .. " lacks the table's " .. word)
end
for number, situation in pairs(voices.Situations) do assertIsAmong(Utility.GetLanguageText(number), situation) end
for situation in pairs(voices.Lines) do
  local row = tables.Message[situation]
  if row then assertIsAmong(row.Value, situation) end
end
for name, words in pairs(voices.People) do assert(#words == 2 or #words == 3, name) end

-- No line comes back before the others.
local seen = {}
for _ = 1, 8 do
  local line = voices.Say("周最", "Challenge")
  assert(not seen[line], line)
  seen[line] = true
end
road.expect(voices.Say("周最", 234, "自家的话"), "自家的话")

-- A lady who is beaten is 她; her men are 他们.
control.m_generalNameLeft, control.m_generalNameRight = "宣太后", "白起"
for _ = 1, 12 do
  local line = voices.Say("白起", "RoundWon"):gsub("他们", "")
  assert(not line:find("他"), line)
end
control.m_generalNameLeft, control.m_generalNameRight = "", ""

-- Nobody has the drums beaten for ten men.
local few = voices.Lines.ChargeWithFew
local function isForFew(line)
  for _, lines in pairs(few) do
    for _, one in ipairs(lines) do
      if one == line then return true end
    end
  end
  return false
end
local man = war.general("白起")
local foot, horse = man.SoldierCur, man.KnightCur
for men, expected in pairs({ [10] = true, [40] = false }) do
  man.SoldierCur, man.KnightCur = men, 0
  road.expect(isForFew(voices.Say("白起", 144, Utility.GetLanguageText(144))), expected)
end
man.SoldierCur, man.KnightCur = foot, horse

-- Nobody calls for shields among crossbowmen.
local troops = man.UseForce
for force, others in pairs({ ["弩"] = "Foot", ["戈"] = "Archers" }) do
  man.UseForce = force
  for _ = 1, 60 do
    local line = voices.Say("白起", "Charge")
    for _, other in ipairs(voices.Lines.Charge[others]) do assert(line ~= other, line) end
  end
end
man.UseForce = troops

-- Everything that is said until then, with its speaker. Each line is left standing for a second.
local said = {}
local function full(label) return play.element("DialoguePanel/" .. label):GetComponent("Text"):GetText() end
local function hear(done, seconds)
  local last, polls = nil, 0
  for _ = 1, (seconds or 30) * 5 do
    if done() then return end
    local notice = play.element("DialoguePanel/m_notice") and "\n" .. full("m_notice") or ""
    local line = play.element("DialoguePanel") and full("m_textName") .. "：" .. full("m_text") .. notice
    if line and line ~= last then said[#said + 1] = line end
    polls = line and line == last and polls + 1 or 0
    last = line
    if polls >= 5 or map.outcome() then play.key("Escape") end
    play.wait(0.2)
  end
  error("it never came to that; said: " .. table.concat(said, " / "), 2)
end
local function hasSaid(name)
  for _, line in ipairs(said) do
    if line:find(name .. "：", 1, true) == 1 then return true end
  end
end

play.wait_for("DialoguePanel")
assert(full("m_textName") ~= king) -- he does not report to himself
play.wait(3)
play.shot("voices-court")
road.settle()

-- One prisoner answers, another goes to his death without a word.
for _, name in ipairs({ "匡章", "孟尝君" }) do
  local home = game.DataManager:GetCityInfo(war.general(name).City)
  war.general(name).City = "咸阳"
  home:FindMajorWise()
end
road.tap("牢狱", "PrisonerPanel/Row1/m_buttonBG", "劝降")
hear(function() return play.can_tap("PrisonerPanel/Row2/m_buttonBG") end)
road.tap("PrisonerPanel/Row2/m_buttonBG", "PrisonerPanel/m_buttonKill", "确定")
play.wait(1)
assert(not play.element("DialoguePanel") and hasSaid("孟尝君") ~= hasSaid("匡章"), table.concat(said, "\n"))
play.key("Escape")
play.wait(1)
map.enter()
road.reach("城情")
local army = map.send({ "宣太后", "魏冉", "白起" }, "洛邑")
hear(function() return play.can_tap("SkipBattlePanel/m_buttonFight") end, 60)
war.tap("SkipBattlePanel/m_buttonFight")

game.IsAutoFight = true
for _, name in ipairs(play.values(army.Generals)) do
  local man = war.general(name)
  man.Strength, man.BaseHP = 200, 900
  man.CurHP = 900
end
for _, name in ipairs(play.values(game.DataManager:GetCityInfo("洛邑").Generals)) do war.general(name).Escape = 9 end
local function isChoosing() return play.can_tap("出战") end
local function isOver() return play.sees("处置俘虏") or map.isRunning() end

-- Nobody boasts of a war that has cost him his men.
local function countsHisMen()
  local line = voices.Say("白起", 221, Utility.GetLanguageText(221))
  for _, lines in pairs(voices.Lines.WarWonDearly) do
    for _, sober in ipairs(lines) do
      if line == sober then return true end
    end
  end
end
hear(isChoosing)
assert(not countsHisMen())
control.Toll = "Dearly"
assert(countsHisMen())
control.Toll = ""

for battle = 1, 9 do
  hear(function() return isChoosing() or isOver() end, 60)
  if isOver() then break end
  war.tap("出战")
  hear(function() return control.state == "WarStatesBeginning" and play.element("DialoguePanel") end)
  local enemy, own = control.m_generalNameLeft, control.m_generalNameRight
  play.wait(1.5)
  if battle == 1 then play.shot("voices-enemy") end
  hear(function() return play.screen() == "BattleSelectState" end, 300)
  assert(hasSaid(enemy) and hasSaid(own), table.concat(said, "\n"))
end

-- Of those whom he judges, one has the last word.
local function fate(row, toggle) return "BattleSelectPrisonPanel/Row" .. row .. "/m_toggle" .. toggle end
local condemned = play.text("BattleSelectPrisonPanel/Row1/m_textGeneralName")
said = {}
war.tap(fate(1, "Kill"), fate(2, "Release"), "BattleSelectPrisonPanel/m_buttonPrisonOK")
hear(map.isRunning, 60)
assert(hasSaid(condemned), table.concat(said, "\n"))
