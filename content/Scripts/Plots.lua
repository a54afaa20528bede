-- The two plots: "Divide" shakes a foreign general's loyalty, "Surrender" wins him over.
Plots = {}
DASControl = {}

local game = GamePublic.Instance
local data = game.DataManager

local function costOf(word) return (word == "Divide" and Rules.Divide or Rules.Lure).Cost end

-- Why somebody clever enough cannot go now; "" when he can, nil when he never could.
local function hindranceOf(general, word)
  local place = data.Citys[general.City]
  if not place or general.Intellect < Rules.Plot.Intellect then return end
  return not general.IsActive and "今年已有所行" or place.Money < costOf(word) and place.Name .. "国库只有" .. place.Money or ""
end

local function isEnvoy(general, word) return hindranceOf(general, word) == "" end

local function isMark(general)
  return general.City ~= "" and general.Name ~= general.King and general.Constancy < Rules.Persuasion.Unshakeable
end

-- As Realm.Rank, for records.
local function ranked(records, figure)
  local rows = {}
  for i, record in ipairs(records) do rows[i] = { record = record, figure = figure(record) } end
  for i, row in ipairs(Realm.Rank(rows, "figure")) do rows[i] = row.record end
  return rows
end

local function cleverestFirst(generals) return ranked(generals, function(general) return general.Intellect end) end

local function leastLoyalFirst(generals) return ranked(generals, function(general) return -general.Loyal end) end

local function envoysOf(king, word)
  return cleverestFirst(Realm.Filter(Realm.Generals(king.Generals), function(general) return isEnvoy(general, word) end))
end

local function isRival(king, otherName)
  return otherName ~= king.Name and Realm.IsContender(otherName) and not king:CheckIsAlliance(otherName)
end

-- What the two men add to the chance to win one of them over, whatever his loyalty.
local function persuasion(envoy, mark)
  local rules = Rules.Lure
  return Realm.Divide(envoy.Intellect - mark.Intellect, rules.IntellectForPoint) - rules.Constancy * mark.Constancy
end

-- How often somebody has come to each man this year; by name, none for most.
local function visits()
  local kept = Realm.Kept("Visits")
  if kept.year ~= game.CurrentYear then kept.year, kept.count = game.CurrentYear, {} end
  return kept.count
end

local function suspicion(mark) return Rules.Plot.Suspicion * (visits()[mark.Name] or 0) end

local function chanceUnsuspected(word, envoy, mark)
  if word == "Divide" then
    local rules = Rules.Divide
    if mark.Loyal <= 0 then return 0 end
    return Realm.Within(rules.Base + envoy.Intellect - mark.Intellect - rules.Constancy * mark.Constancy, rules.Chance)
  end
  local rules = Rules.Lure
  local discontent = math.floor(Realm.ByDifficulty(rules.Discontent) * (rules.Content - mark.Loyal))
  return Realm.Within(discontent + persuasion(envoy, mark), rules.Chance)
end

function Plots.Chance(word, envoy, mark)
  return math.max(0, chanceUnsuspected(word, envoy, mark) - suspicion(mark))
end

-- The row of Message that says why it would be in vain.
local function whyInVain(word, envoy, mark)
  if chanceUnsuspected(word, envoy, mark) > 0 then return "OnGuard" end
  return word == "Divide" and "NothingToDivide" or "LureInVain"
end

-- The loyalty from which on down he would listen this year; below 0 when nothing would help.
local function loyaltyToLure(envoy, mark)
  local rules, least = Rules.Lure, 1 + suspicion(mark)
  if least > rules.Chance.to then return -1 end
  return math.floor(rules.Content - (least - persuasion(envoy, mark)) / Realm.ByDifficulty(rules.Discontent))
end

-- Answers whether it has worked.
function Plots.Try(word, envoy, mark)
  local place = data.Citys[envoy.City]
  Realm.Pay(place, costOf(word), "权谋")
  envoy.IsActive = false
  local chance = Plots.Chance(word, envoy, mark)
  visits()[mark.Name] = (visits()[mark.Name] or 0) + 1
  data.Kings[mark.King]:AddCloseness(envoy.King, -Rules.Plot.Offence)
  if not Realm.Chance(chance) then return false end
  if word == "Divide" then
    mark.Loyal = mark.Loyal - Realm.Draw(Rules.Divide.Loyal)
  else
    mark:JoinToTheKing(envoy.King)
    mark.Loyal = Rules.Lure.LoyalAfter
  end
  return true
end

local function marksAtBorder(king)
  local marks, seen = {}, {}
  for _, own in pairs(king.Citys) do
    for _, name in ipairs(Realm.Neighbours(own)) do
      local place = not seen[name] and data.Citys[name]
      seen[name] = true
      if place and isRival(king, place.King) and (place.King ~= game.CurrentKing or game.Difficulty > 0) then
        for _, mark in ipairs(Realm.Filter(Realm.Generals(place.Generals), isMark)) do marks[#marks + 1] = mark end
      end
    end
  end
  return marks
end

-- A computer king's plot. Answers a line for the player when it has hurt him.
function Plots.Scheme(king)
  local envoy = envoysOf(king, "Divide")[1]
  local mark = envoy and leastLoyalFirst(marksAtBorder(king))[1]
  if not mark then return end
  local isPlayers = mark.King == game.CurrentKing
  local mayLure = isEnvoy(envoy, "Surrender") and Plots.Chance("Surrender", envoy, mark) >= Rules.Plot.LureFrom
  local word = mayLure and "Surrender" or "Divide"
  if not Plots.Try(word, envoy, mark) or not isPlayers then return end
  return Realm.Line(word == "Divide" and "PlotSuffered" or "GeneralLured", mark.Name, Realm.StateOf(king.Name), mark.Loyal)
end

-- Whom the player would most probably win over, with what chance, and by whom. Where nobody would listen: who is nearest
-- to it, and 0. Or nobody.
function Plots.FindLure()
  local king, best, most = data.Kings[game.CurrentKing], nil, -math.huge
  local envoy = envoysOf(king, "Surrender")[1]
  for _, name in pairs(envoy and data:GetKingList() or {}) do
    for _, mark in ipairs(isRival(king, name) and Realm.Filter(Realm.Generals(data.Kings[name].Generals), isMark) or {}) do
      local chance, needed = Plots.Chance("Surrender", envoy, mark), loyaltyToLure(envoy, mark)
      local worth = chance > 0 and chance or needed - mark.Loyal
      if needed >= 0 and worth > most then best, most = mark, worth end
    end
  end
  return best, math.max(most, 0), envoy
end

-- What the player should know before he chooses a plot.
function Plots.Outlook()
  local mark, chance, envoy = Plots.FindLure()
  local terms = ("离间可损忠诚%d至%d。无论离间、劝降，成否皆伤友好%d；同一人每多去一次，当年把握减%d%%。"):format(
    Rules.Divide.Loyal.from, Rules.Divide.Loyal.to, Rules.Plot.Offence, Rules.Plot.Suspicion)
  if not mark then return terms end
  local state = Realm.StateOf(mark.King)
  if chance > 0 then return terms .. ("\n今可劝降：%s将%s，忠诚%d，把握%d%%。"):format(state, mark.Name, mark.Loyal, chance) end
  return terms .. ("\n今无人可劝。%s将%s忠诚%d，降至%d始有一线希望，再每降10点添%d%%。"):format(
    state, mark.Name, mark.Loyal, loyaltyToLure(envoy, mark), 10 * Realm.ByDifficulty(Rules.Lure.Discontent))
end

local Names = { Divide = "离间", Surrender = "劝降" } -- as on the buttons that lead here

-- A MOD may lack the words.
local function say(speaker, line, goOn)
  if line ~= "" then return DialoguePanel.Show(speaker, line, goOn) end
  if goOn then goOn() end
end

-- `label` words a record's row; closing the list goes back to where `onClosed` leads.
local function choose(title, records, label, onChosen, onClosed)
  local rows, byRow = {}, {}
  for i, record in ipairs(records) do
    rows[i] = label(record)
    byRow[rows[i]] = record
  end
  ScrollViewPanel.Show(title, rows, function(row) onChosen(byRow[row]) end, onClosed)
end

local function marksOf(rival) return Realm.Filter(Realm.Generals(rival.Generals), isMark) end

local beginPlot, chooseRival

local function showPlots() UIManager.Instance:ShowView("Prefabs/UI/UsePlotPanel") end

-- `plot`: its word, and the player's king.
local function chooseMark(plot, envoy, rival)
  local word = plot.word
  local function promise(mark) return 1000 * Plots.Chance(word, envoy, mark) - mark.Loyal end
  local function describe(mark)
    local chance = Plots.Chance(word, envoy, mark)
    local needed = word == "Surrender" and chance == 0 and loyaltyToLure(envoy, mark) or -1
    return ("%s 忠诚%d 把握%d%%"):format(mark.Name, mark.Loyal, chance) .. (needed >= 0 and "，降至" .. needed .. "始有一线希望" or "")
  end
  local title = word == "Divide" and "择一将行离间" or Realm.Line("LureHint")
  choose(title, ranked(marksOf(rival), promise), describe, function(mark)
    if Plots.Chance(word, envoy, mark) == 0 then -- nothing is spent in vain
      return say(envoy.Name, Realm.Line(whyInVain(word, envoy, mark), mark.Name), function() chooseMark(plot, envoy, rival) end)
    end
    local hasWorked, isDivide = Plots.Try(word, envoy, mark), word == "Divide"
    local outcome = hasWorked and (isDivide and "Divided" or "Lured") or isDivide and "NotDivided" or "NotLured"
    local words = hasWorked and (isDivide and "PlotDone" or "PlotJoined") or "PlotFailed"
    local told = Voices.InTheRightGender(Realm.LineOf(envoy.Name, words, mark.Name), mark)
    if envoy.Name == game.CurrentKing then -- he is nobody's servant
      told = Voices.InTheRightRank(told:gsub("臣", "寡人"), envoy.Name)
    end
    local notice = Realm.Line(outcome, mark.Name, mark.Loyal)
    if notice == "" then notice = Names[word] .. (hasWorked and "已成。" or "未成。") end
    DialoguePanel.ShowNotice(notice, envoy.Name, told, showPlots)
  end, function() chooseRival(plot, envoy) end)
end

-- Realms without a mark are left out; the most promising stand first.
function chooseRival(plot, envoy)
  local rivals, best = {}, {}
  for _, name in pairs(data:GetKingList()) do
    for _, mark in ipairs(isRival(plot.king, name) and marksOf(data.Kings[name]) or {}) do
      best[name] = math.max(best[name] or 0, Plots.Chance(plot.word, envoy, mark))
    end
    if best[name] then rivals[#rivals + 1] = data.Kings[name] end
  end
  if #rivals == 0 then return say(envoy.Name, Realm.Line("NoMark")) end
  local function describe(rival)
    local chance = best[rival.Name] > 0 and ("把握至多%d%%"):format(best[rival.Name]) or "今年无隙可乘"
    return ("%s 友好度%d %s"):format(rival.Name, rival:GetCloseness(plot.king.Name), chance)
  end
  rivals = ranked(rivals, function(rival) return best[rival.Name] end)
  choose("择一国用计（友好度将减" .. Rules.Plot.Offence .. "）", rivals, describe,
    function(rival) chooseMark(plot, envoy, rival) end, function() beginPlot(plot) end)
end

-- Those who can't go this time stand last.
function beginPlot(plot)
  local word = plot.word
  local envoys = Realm.Filter(Realm.Generals(plot.king.Generals), function(general) return hindranceOf(general, word) end)
  local function fitness(general) return general.Intellect + (isEnvoy(general, word) and 1000 or 0) end
  choose(("%s：遣谁为使？费国库%d"):format(Names[word], costOf(word)), ranked(envoys, fitness),
    function(envoy)
      local why = hindranceOf(envoy, word)
      return envoy.Name .. " 智力" .. envoy.Intellect .. (why ~= "" and "（" .. why .. "）" or "")
    end,
    function(envoy)
      if isEnvoy(envoy, word) then chooseRival(plot, envoy) else beginPlot(plot) end
    end,
    showPlots)
end

-- The player's plots: who goes, to which court, and to whom. Nothing is paid before the last choice.
function DASControl.Initialize(word)
  local king = data.Kings[game.CurrentKing]
  if #envoysOf(king, word) == 0 then
    return say(king.Name, Realm.Line("NoEnvoy", Rules.Plot.Intellect, costOf(word)))
  end
  beginPlot({ word = word, king = king })
end
