-- What the player hears of the rules. The year's end gathers the news; a minister tells the most urgent in the capital, and
-- all of it stands on the page of what he has heard.
News = {}

local game = GamePublic.Instance
local data = game.DataManager

-- Rows of Message, the most urgent first: who has left or may leave, what to do, what threatens, what has been lost and won,
-- and how it goes at home.
local Order = {
  "GeneralLeave", "MayLeave",
  "Accession", "LoneKing", "FirstAim", "FirstAimAfterLevy", "NoAim", "StrongNeighbour", "ScatteredNeighbour", "WeakNeighbours",
  "Goal", "RivalHalf", "LeagueAgainstUs", "Wavers", "NextHeir", "Discontent", "Crowded", "Deserted", "PlaceLost",
  "Advice", "PlaceWon", "GeneralAppear", "PrisonerBack", "InEnemyHands", "LeftPrison", "Jailed", "Afield", "Dead",
  "Burden", "NearHalf", "Half", "Spares", "NewMagics", "Treasury", "TreasurySpent",
  "Levels", "Purse", "AllianceOver", "League", "Flood", "Famine", "Harvest",
}
local Worded = { Advice = true } -- their subjects are whole lines
local Counsel = { -- what the player can do; all else has happened
  Accession = true, LoneKing = true, FirstAim = true, FirstAimAfterLevy = true, NoAim = true, StrongNeighbour = true,
  ScatteredNeighbour = true, WeakNeighbours = true, Goal = true, MayLeave = true, Discontent = true, Deserted = true,
  Advice = true, Jailed = true, Burden = true, NearHalf = true, Spares = true, Levels = true, Purse = true,
}
-- The news waits while one of these views is open.
local Interruptions = {
  "MessageBox", "DialoguePanel", "HistoricalEventsHappen", "TournamentSelect", "TournamentResult", "GeneralSelectPanel",
}
local TipSlideSeconds = 0.6

-- What the minister is still to tell this year, by row of Message. The year's own save is made before he has spoken.
local function report()
  local memory = game.Memory
  if not memory.Report or memory.Report.year ~= game.CurrentYear then
    memory.Report = { year = game.CurrentYear, subjects = {} }
  end
  return memory.Report
end

function News.Begin() report().isYearly = true end

-- What is said of several people or places is said once.
function News.Add(key, ...)
  local subjects = report().subjects
  subjects[key] = subjects[key] or {}
  table.insert(subjects[key], { ... })
end

-- Who has taken service as the year ended. Somebody whose family has called him back has never been missed.
function News.Join(name)
  local leavers = report().subjects.GeneralLeave or {}
  for i, words in ipairs(leavers) do
    if words[1] == name then return table.remove(leavers, i) end
  end
  News.Add("GeneralAppear", name)
end

-- Only the year's first offer is made.
function News.OfferAlliance(asker, enemy) report().offer = report().offer or { asker = asker, enemy = enemy } end

local owners = {} -- who held each place a second ago, unless the map has been left since

-- What the player had as the year's affairs began, or as he loaded them; nothing unless it was in that year.
local function ledgerOf(year)
  local ledger = Realm.Kept("Ledger")
  return ledger.year == year and ledger or {}
end

local function placesIn(year) return ledgerOf(year).places end

-- By general, those that he would take into a battle.
local function magicsOf(king)
  local magics = {}
  for _, general in ipairs(Realm.Generals(king.Generals)) do magics[general.Name] = general:GetSkills():ToTable() end
  return magics
end

local function namesBeyond(magics, others)
  local names, known = {}, Realm.SetOf(others)
  for _, id in ipairs(magics) do
    local magic = not known[id] and LuaDataManager.Magic[tostring(id)]
    if magic then names[#names + 1] = "「" .. Utility.GetLanguageText(magic.NAME) .. "」" end
  end
  return table.concat(names)
end

-- Whose new magics have pushed others out of battle. Who has chosen his own keeps them.
local function tellOfMagics(before, now)
  for name, magics in pairs(before) do
    local hasChosen = not now[name] or data.Generals[name].UseSkill.Count > 0
    local gone = hasChosen and "" or namesBeyond(magics, now[name])
    if gone ~= "" then News.Add("NewMagics", name .. "习得" .. namesBeyond(now[name], magics) .. "，换下" .. gone) end
  end
end

local function openLedger()
  local king = data.Kings[game.CurrentKing] -- an event may have ended his reign
  if not king or placesIn(game.CurrentYear) then return end
  local magics = magicsOf(king)
  tellOfMagics(ledgerOf(game.CurrentYear - 1).magics or {}, magics)
  game.Memory.Ledger = { year = game.CurrentYear, places = king.Citys:ToTable(), magics = magics }
  if Accounts.Instance.Year ~= game.CurrentYear then Accounts.Instance:Begin(king.TotalMoney) end
end

-- What the year on the map has won and lost.
function News.Places()
  local king, before = data.Kings[game.CurrentKing], placesIn(game.CurrentYear - 1)
  if not king or not before then return end
  local former = Realm.SetOf(before)
  for _, name in pairs(king.Citys) do
    if not former[name] then News.Add("PlaceWon", name) end
  end
  for _, name in ipairs(before) do
    if not king.Citys:Contains(name) then News.Add("PlaceLost", name) end
  end
end

-- Places without owner that the player could take without a war.
local function tellOfDeserted()
  for name, place in pairs(data.Citys) do
    local isFree = place.King == "" and not place.IsHide and not game:CheckIsFuben(name)
    if isFree and WorldMapControl.CanBeTakenOver(name) then News.Add("Deserted", name) end
  end
end

local function nearestPlace(spot)
  local nearest, least
  for name, place in pairs(data.Citys) do
    local distance = (place.Pos - spot).Length
    if not place.IsHide and (not least or distance < least) then nearest, least = name, distance end
  end
  return nearest
end

-- Whose men are on the roads while the court sits.
function News.Afield()
  for _, army in pairs(data.Armys) do
    if army.King == game.CurrentKing and army.State ~= Realm.Removed then
      local isWaiting = army.State == Realm.Standing or army.CityTo == ""
      News.Add("Afield", army.Major .. (isWaiting and "驻" .. nearestPlace(army.Position) or "往" .. army.CityTo))
    end
  end
end

-- Whom the player holds, and where.
local function tellOfPrisoners()
  local king = data.Kings[game.CurrentKing]
  for _, general in ipairs(king and Realm.Generals(king.Prisons) or {}) do
    News.Add("Jailed", general.Name .. "（" .. (general.City ~= "" and general.City or "军中") .. "）")
  end
end

-- Whose prison, and where, if he isn't carried along by an army.
local function prisonOf(general)
  local state = Realm.StateOf(general.Prisoner)
  return general.City ~= "" and state .. "之" .. general.City or state .. "军中"
end

-- Of the player's men whom others held when the year ended: who loses his last guard goes free, and serves nobody.
local function tellOfCaptives(captives)
  for _, words in ipairs(captives or {}) do
    local general = data.Generals[words[1]]
    if general.Prisoner ~= "" then
      News.Add("InEnemyHands", general.Name .. "在" .. prisonOf(general))
    elseif general.Status == Realm.Free then
      News.Add("LeftPrison", general.Name)
    end
  end
end

-- The king has asked for their number when the year ended.
function News.Dead()
  if data.Kings[game.CurrentKing] and Accounts.Instance.Dead > 0 then News.Add("Dead", Accounts.Instance.Dead) end
end

-- Beside somebody who is no friend of the player's.
local function isAtBorder(placeName)
  for _, neighbour in ipairs(Realm.Neighbours(placeName)) do
    local owner = data.Citys[neighbour].King
    if Realm.IsComputer(owner) and not Leagues.AreFriends(data.Kings[owner], game.CurrentKing) then return true end
  end
end

-- The place at the border with the most room to which somebody can be called from behind it, or "".
local function adviceOnLevy(king)
  local borders = Realm.Filter(Realm.Places(king.Citys), function(place) return isAtBorder(place.Name) end)
  for i, place in ipairs(borders) do borders[i] = { name = place.Name, room = place.GeneralMax - place.Generals.Count } end
  for _, place in ipairs(#borders < king.Citys.Count and Realm.Rank(borders, "room") or {}) do
    local comers = WorldMapControl.FindComers(place.name, 12).Count
    if comers > 0 then return Realm.Line("SparesLevy", place.name, comers) end
  end
  return ""
end

-- Where in a great realm generals with men stand idle: one keeps each place, and the others are easily overlooked.
function News.Spares()
  local rules, king, rows, sum = Rules.News, data.Kings[game.CurrentKing], {}, 0
  if not king or king.Citys.Count < rules.SparesFrom then return end
  for _, place in ipairs(Realm.Places(king.Citys)) do
    local spare = WorldMapControl.CountSpares(place.Name)
    if spare > 0 then rows[#rows + 1], sum = { place = place.Name, spare = spare }, sum + spare end
  end
  local words = {}
  for i, row in ipairs(Realm.First(Realm.Rank(rows, "spare"), rules.SparePlaces)) do words[i] = row.place .. row.spare .. "人" end
  if sum > 0 then News.Add("Spares", sum, table.concat(words, "、") .. (#rows > #words and "等" or ""), adviceOnLevy(king)) end
end

-- Where the player stands when his reign begins: beside whom.
local function tellOfNeighbours(king, aim)
  local strongest
  for name in pairs(Realm.Borders(king)) do
    local other = Realm.IsContender(name) and data.Kings[name]
    if other and (not strongest or other.Citys.Count > strongest.Citys.Count) then strongest = other end
  end
  if not strongest then return end
  local isStronger = strongest.Citys.Count > king.Citys.Count
  if not isStronger and not aim then return end -- "NoAim" tells of them
  local key = aim and aim.King == strongest.Name and "ScatteredNeighbour" or "StrongNeighbour"
  News.Add(isStronger and key or "WeakNeighbours", strongest.Name, strongest.Citys.Count)
end

local function isTold(subject) return Realm.Kept("Told")[subject] end

-- For what is said once in a campaign.
local function isNew(subject)
  local isOld = isTold(subject)
  Realm.Kept("Told")[subject] = true
  return not isOld
end

local function missingToHalf() return math.ceil(data.Citys.Count / Rules.Master.Parts) - Realm.PlayerPlaces() end

-- What half of all places brings (see Rules.Master); in a challenge nothing.
function News.Half()
  if game.FuBenID ~= 0 then return end
  for _, name in pairs(data:GetKingList()) do
    local isRivals = name ~= game.CurrentKing and Realm.IsMaster(data.Kings[name])
    if isRivals and isNew("Half" .. name) then News.Add("RivalHalf", Realm.StateOf(name)) end
  end
  local held, all, missing = Realm.PlayerPlaces(), data.Citys.Count, missingToHalf()
  if missing <= 0 then
    if isNew("Half") then News.Add("Half", math.floor(held / Rules.Master.TimesLarger)) end
  elseif held * Rules.News.HalfFrom >= all then
    News.Add("NearHalf", missing)
  end
end

-- What a great realm pays more, when it first does.
local function tellOfBurden(king)
  local rules, places = Rules.Taxes, placesIn(game.CurrentYear - 1)
  if game.YearsPlayed > 1 and not places then return end
  local before = game.YearsPlayed > 1 and #places or 0
  if before <= rules.BurdenAbove and king.Citys.Count > rules.BurdenAbove then
    News.Add("Burden", rules.BurdenAbove + 1, rules.BurdenForPlace)
  end
end

-- When the year's accounts are closed: the treasury shows them all, and here stands only what has changed much.
function News.Account(gold)
  tellOfBurden(data.Kings[game.CurrentKing])
  if game.YearsPlayed == 1 then
    News.Add("Levels", "")
    News.Add("Purse", gold)
  end
  local accounts, sum, worst = Accounts.Instance, 0, nil
  for kind, coins in pairs(accounts.LastYear) do
    sum = sum + coins
    if coins < 0 and (not worst or coins < accounts.LastYear[worst]) then worst = kind end
  end
  if sum == 0 or math.abs(sum) * 100 < Rules.News.TreasuryPercent * (accounts.Treasury - sum) then return end
  if sum > 0 then return News.Add("Treasury", sum) end
  News.Add("TreasurySpent", -sum, worst)
end

local function namesOf(subjects)
  local names, most = {}, Rules.News.Names
  for i, words in ipairs(Realm.First(subjects, most)) do names[i] = words[1] end
  return table.concat(names, "、") .. (#subjects > most and "等" or "")
end

local function linesOf(key, subjects)
  local lines = {}
  if #subjects == 0 then return lines end
  if Worded[key] or #subjects[1] > 1 then
    local also = key .. "Also" -- a row of its own, so that no sentence comes twice
    for i, words in ipairs(subjects) do
      lines[i] = Worded[key] and words[1] or Realm.Line(i > 1 and LuaDataManager.Message[also] and also or key, unpack(words))
    end
    return lines
  end
  return { Realm.Line(key, namesOf(subjects)) }
end

-- About as many as the box shows: a digit takes less room.
local function lettersOf(text)
  local bytesOfLetter = 3
  return math.ceil(#text / bytesOfLetter)
end

-- An event at the turn of the year may have ended a reign since.
local function dropDeadAllies(news)
  news.subjects.League = news.subjects.League and Realm.Filter(news.subjects.League, function(words)
    return data.Kings[words[1]] and data.Kings[words[2]]
  end)
end

-- And which of them are advice.
local function linesIn(news)
  local lines, isAdvice = {}, {}
  dropDeadAllies(news)
  for _, key in ipairs(Order) do
    for _, line in ipairs(news.subjects[key] and linesOf(key, news.subjects[key]) or {}) do
      if line ~= "" then lines[#lines + 1], isAdvice[line] = line, Counsel[key] end -- a MOD may lack the words
    end
  end
  return lines, isAdvice
end

-- The latest stands at the top of the page: what has happened, then what to do.
local function note(lines, isAdvice)
  for _, group in ipairs({ true, false }) do
    for i = #lines, 1, -1 do
      if (isAdvice[lines[i]] or false) == group then Tidings.Instance:Note(lines[i], group) end
    end
  end
end

-- The most urgent, and what else his plate has room for. Once he says where the rest stands.
local function speechOf(lines)
  local speech, pointer = "", #lines > 1 and isNew("MoreNews") and Realm.Line("MoreNews") or ""
  for _, line in ipairs(lines) do
    if lettersOf(speech .. line .. pointer) <= Rules.News.Letters then
      speech = speech .. line
    elseif speech ~= "" then
      break
    end
  end
  return speech .. pointer
end

local function askAlliance(offer, goOn)
  local asker, enemy = offer and data.Kings[offer.asker], offer and data.Kings[offer.enemy]
  if not asker or not enemy then return goOn() end -- an event came between
  if asker.Enemy:Contains(game.CurrentKing) then return goOn() end -- a league has won him since
  local question = Realm.Line(
    "AllianceAsk", offer.asker, offer.enemy, Rules.League.Years, enemy:GetCloseness(game.CurrentKing), KingInfo.ClosenessStep)
  if question == "" then return goOn() end -- a MOD may lack the words
  local function answer(key) goOn() DialoguePanel.Show(game.CurrentKing, Realm.LineOf(game.CurrentKing, key), nil, true) end
  MessageBox.Show(question, function()
    -- Asked this way round, it is the other king who takes on the enemy.
    data.Kings[game.CurrentKing]:AddAlliance(Rules.League.Years, offer.asker, offer.enemy, "")
    answer("AllianceYes")
  end, function() answer("AllianceNo") end, "结盟", "谢绝", Leagues.AreFriends(enemy, game.CurrentKing), offer.asker)
end

local function isOpen(view) return UIManager.Instance.UIRoot:Child(view) ~= nil end

local function isCapitalQuiet()
  if GameStatesManager.Instance.CurrentName ~= "InternalAffairsState" then return false end
  for _, name in ipairs(Interruptions) do
    -- A message box stands by itself, and of the game's own a script may only know that it is there.
    if isOpen(name) or Object.Find(name) then return false end
  end
  return true
end

local function greeted(minister, speech)
  local greeting, most = Voices.Say(minister, "Greeting"), Rules.News.Letters / 2 -- a line each
  local isShort = greeting and speech ~= "" and lettersOf(speech) <= most and lettersOf(greeting) <= most
  return isShort and greeting .. "\n" .. speech or speech
end

-- The places where his king stands alone who won't live to see the next year.
local function lostToNextHeir() return table.concat(HistoricalEventsHappenControl.PlacesLostToNextHeir():ToTable(), "、") end

-- Whoever is nearest to leaving is named first.
local function rankByLoyalty(subjects)
  for _, words in ipairs(subjects) do words.lack = -data.Generals[words[1]].Loyal end
  Realm.Rank(subjects, "lack")
end

local function hasWornCrown(general) return (general.Name:match("王$") or general.FormerName:match("王$")) ~= nil end

-- A former king, a relative of the player's, or somebody stronger than all who stay.
local function isGreat(general)
  local ruler, king = data.Generals[game.CurrentKing], data.Kings[game.CurrentKing]
  if hasWornCrown(general) or general.Blood == ruler.Name or ruler.Blood == general.Name then return true end
  for _, other in ipairs(king and Realm.Generals(king.Generals) or {}) do
    if other.Strength >= general.Strength then return false end
  end
  return true
end

-- A great man himself tells that he has left, and the minister no more.
local function sayFarewell(leavers, lines, goOn)
  for _, words in ipairs(leavers or {}) do
    local leaver = data.Generals[words[1]]
    local farewell = isGreat(leaver) and Realm.LineOf(leaver.Name, hasWornCrown(leaver) and "FarewellOfKing" or "Farewell") or ""
    if farewell ~= "" then return DialoguePanel.ShowNotice(table.remove(lines, 1), leaver.Name, farewell, goOn) end
  end
  goOn()
end

local function speakWhenQuiet()
  local news = game.Memory.Report
  local isStale = not news or news.year ~= game.CurrentYear or game.CurrentMonth ~= 0
  if isStale or GameStatesManager.Instance.CurrentName == "StartMenuState" then return end
  if not isCapitalQuiet() then return TimerManager.Yield(1, speakWhenQuiet) end
  local isUsualYear = news.isYearly and not news.subjects.Accession
  if isUsualYear then -- only now: an event may have emptied a place and its prison
    tellOfDeserted()
    tellOfPrisoners()
    tellOfCaptives(news.subjects.Captive)
  end
  -- Whoever closes the window before he has answered the envoys finds them waiting.
  local hasEnvoys = news.isYearly or news.hasEnvoys
  game.Memory.Report = hasEnvoys and { year = news.year, subjects = {}, offer = news.offer, hasEnvoys = true } or nil
  if news.isYearly and game.NextHeir ~= "" then
    local lost = lostToNextHeir()
    news.subjects[lost == "" and "NextHeir" or "LoneKing"] = { { game.NextHeir, lost ~= "" and lost or nil } }
  end
  if isUsualYear then
    news.subjects.Advice = {}
    for i, line in ipairs(Advice.Lines()) do news.subjects.Advice[i] = { line } end
  end
  for _, key in ipairs({ "MayLeave", "Discontent" }) do rankByLoyalty(news.subjects[key] or {}) end
  local doubted = news.subjects.MayLeave
  if doubted then
    for _, words in ipairs(doubted) do Realm.Kept("Doubted")[words[1]] = game.CurrentYear end
    news.subjects.MayLeave = { { namesOf(doubted), Rules.Loyalty.LeavesBelow } }
  end
  local minister, lines, isAdvice = Voices.Minister(), linesIn(news)
  note(lines, isAdvice)
  local function finish()
    if not hasEnvoys then return end
    Terms.Ask(function()
      Captives.Ask(function()
        askAlliance(news.offer, function() game.Memory.Report = nil end)
      end)
    end)
  end
  sayFarewell(news.subjects.GeneralLeave, lines, function()
    local speech = speechOf(lines)
    if isUsualYear then speech = greeted(minister, speech) end
    if speech == "" then return finish() end
    DialoguePanel.ShowAside(minister, speech, finish)
  end)
end

-- The capital is shown after its hook. Whoever comes second finds nothing left to tell.
local function speakSoon() TimerManager.Yield(1, speakWhenQuiet) end

function InternalAffairsState.OnEnter()
  openLedger()
  if game.IsLoadRecord then speakSoon() end -- its affairs had begun when it was saved
end

-- Who has joined while the lands were developed.
function News.TellOfArrival(name)
  News.Add("GeneralAppear", name)
  speakSoon()
end

-- A new reign begins with how a year goes.
local function welcome()
  Leagues.Begin()
  for _, ruler in ipairs(Realm.Generals(data:GetKingList())) do ruler.Loyal = 100 end -- to himself
  News.Begin()
  News.Add("Accession", "")
  local aim, from, isAfterLevy = Advice.FindAim()
  tellOfNeighbours(data.Kings[game.CurrentKing], aim)
  News.Add("Goal", data.Citys.Count, missingToHalf())
  local key = not aim and "NoAim" or isAfterLevy and "FirstAimAfterLevy" or "FirstAim"
  News.Add(key, aim and Realm.PlaceOf(aim) or "", from)
  for _, item in ipairs(Rules.FirstStock) do
    if LuaDataManager.Item[item] then data.Kings[game.CurrentKing]:ObjectsAdd(item) end -- a MOD may lack it
  end
end

function OnInternamAffairsEnter.OnInternamAffairsEnter()
  if game.YearsPlayed == 0 and game.FuBenID == 0 and isNew("Reign") then welcome() end -- a tournament may follow
  Realm.YearsLot(0) -- now, since to look at an order's card must draw nothing
  speakSoon()
end

-- The tip at the top of the map, and those that wait for its place. A tip is a line, or a row of Message whose {0} gathers
-- names while it waits.
local tips, shown, turn = {}, nil, 0
local lastNews = 0 -- the month in which one was last shown

local function textOf(tip)
  if tip.line then return tip.line end
  local most = Rules.News.TipNames
  local names = table.concat(Realm.First(tip.names, most), "、")
  return Realm.Line(tip.key, #tip.names > most and names .. "等" .. #tip.names .. "处" or names, tip.by)
end

local function months() return 12 * game.YearsPlayed + game.CurrentMonth end

-- What isn't of this month says when it was.
local function dated(tip, line)
  if line == "" or tip.isHint or tip.since == months() then return line end
  return tip.month .. (tip.isOfMonths and "月以来，" or "月，") .. line
end

local function isStale(tip)
  local isAbroad = tip.isRumour or tip.key == "PlaceTaken"
  local most = isAbroad and Rules.News.TipMonthsAbroad or Rules.News.TipMonths
  return tip.isPast and tip.isPast() or not tip.isHint and months() - tip.since > most
end

-- A tip gives way to an alarm and to whatever pauses the map. If it can't have been read by then, it is shown once more.
local function showNextTip()
  turn, shown = turn + 1, nil
  local now = turn
  local function later(seconds, call)
    TimerManager.WaitForSeconds(seconds, function()
      if turn == now then call() end
    end)
  end
  if GameStatesManager.Instance.CurrentName ~= "WorldMapState" then tips = {} end
  if #tips == 0 then return end
  if WorldMapControl.Instance.IsPause or isOpen("Alarm") then return later(TipSlideSeconds, showNextTip) end
  shown = table.remove(tips, 1)
  shown.isRead = false
  local line = not isStale(shown) and dated(shown, textOf(shown)) or ""
  if line == "" then return showNextTip() end -- a MOD may lack the words, too
  lastNews = months()
  FloatTipsControl.Show(line)
  local function leave()
    if not shown.isRead and not shown.isSecond then
      shown.isSecond = true
      table.insert(tips, shown.isHint and #tips + 1 or 1, shown)
    end
    FloatTipsControl.Hide()
    later(TipSlideSeconds, showNextTip)
  end
  local rules, bytesOfLetter = Rules.News, 3
  later(rules.HurriedSeconds + #line / bytesOfLetter / rules.LettersASecond, function()
    shown.isRead = isOpen("FloatTips")
    local isHurried = tips[1] and not tips[1].isHint
    later(isHurried and 0 or rules.TipSeconds - rules.HurriedSeconds, leave) -- it lingers unless other news waits
  end)
end

-- A frame later, so that what happens at once is told in one line. How to play is told after all news.
local function queue(tip, place)
  tip.since, tip.month = months(), game.CurrentMonth
  local isNews = tip.line and not tip.isHint and not tip.isRumour
  if isNews then Tidings.Instance:Note(tip.line) end -- at once: the year may end before it is shown
  if not place and not tip.isHint then
    place = 1
    while tips[place] and not tips[place].isHint do place = place + 1 end
  end
  table.insert(tips, place or #tips + 1, tip)
  if #tips > 1 or shown then return end
  TimerManager.Yield(1, function()
    if not shown then showNextTip() end
  end)
end

function News.ShowTips(lines)
  for _, line in ipairs(lines) do
    if line ~= "" then queue({ line = line }) end
  end
end

local function showHint(key, place)
  if Realm.Line(key) ~= "" then queue({ line = Realm.Line(key), isHint = true }, place) end
end

-- Before whatever else waits. `isPast` tells when it is no news any more.
function News.TellNext(line, isPast)
  local place = 1
  while tips[place] and tips[place].isUrgent do place = place + 1 end
  if line ~= "" then queue({ line = line, isUrgent = true, isPast = isPast }, place) end
end

-- `name` joins what is still to be told in the same words.
function News.GatherTip(key, name, by)
  Tidings.Instance:Note(Realm.Line(key, name, by))
  for _, tip in ipairs(tips) do
    if tip.key == key and tip.by == by then
      tip.isOfMonths = tip.since < months()
      return table.insert(tip.names, name)
    end
  end
  queue({ key = key, names = { name }, by = by })
end

-- Something more urgent has come. What can't have been read yet is shown again.
local function putAside(urgent)
  if shown and not shown.isRead then table.insert(tips, 1, shown) end
  if urgent then table.insert(tips, 1, urgent) end
  FloatTipsControl.DestroyView()
  showNextTip()
  SoundController.PlaySound("M002SND03")
end

local function showAtOnce(line)
  Tidings.Instance:Note(line)
  putAside({ line = line, since = months(), month = game.CurrentMonth })
end

-- There is nothing else to hear, and has not been for so many months.
local function isQuietFor(quietMonths) return #tips == 0 and not shown and math.abs(months() - lastNews) >= quietMonths end

-- What others do, which isn't worth reading again.
local function tellInQuiet(quietMonths, ...)
  local line = isQuietFor(quietMonths) and Realm.Line(...) or ""
  if line ~= "" then queue({ line = line, isRumour = true }) end
end

-- The player hears that he marches against this foreign place.
function News.TellOfMarch(commander, target)
  Realm.Kept("Sieges")[commander.Name] = target.name
  tellInQuiet(0, "MarchAbroad", Realm.StateOf(commander.King), commander.Name, Realm.PlaceOf(target.record))
end

-- A king moves men to a place of his.
function News.TellOfGathering(commander, count, place)
  local isNextDoor, isAlone = false, count == 1
  if place.king == game.CurrentKing or isAlone and commander.Strength < Rules.News.FamousFrom then return end
  for _, neighbour in ipairs(Realm.Neighbours(place.name)) do
    isNextDoor = isNextDoor or data.Citys[neighbour].King == game.CurrentKing
  end
  local key = isAlone and "MovesAlone" or isNextDoor and "GathersNextDoor" or "GathersAbroad"
  local quietMonths = Rules.News.QuietMonths[isNextDoor and 1 or 2]
  tellInQuiet(quietMonths, key, Realm.StateOf(place.king), place.name, commander.Name)
end

-- Whose beaten men have given up before a place of the player's.
function News.TellOfFlight(kingName, name, placeName)
  tellInQuiet(0, "Scattered", Realm.StateOf(kingName), name, placeName)
end

-- Who has come home from such a war without his prey.
function News.WatchSieges(columns)
  local sieges = Realm.Kept("Sieges")
  for _, column in ipairs(columns) do
    local army = column.army
    local place = army.State == Realm.Retreating and sieges[army.Major]
    if place and army.CityFrom == place then
      sieges[army.Major] = nil
      local isOurs = data.Citys[place].King == game.CurrentKing -- then he had taken it, and the player has driven him out
      if not isOurs then tellInQuiet(0, "SiegeFailed", Realm.StateOf(column.king), army.Major, place) end
    end
  end
end

-- What the program tells of the player's own wars without stopping the map.
function News.TellInPassing(line) News.TellNext(line) end

local function isHelpComing(placeName)
  for _, army in pairs(data.Armys) do
    if army.King == game.CurrentKing and army.CityTo == placeName and army.State == Realm.Marching then return true end
  end
  return false
end

local function helpFor(placeName)
  local parties = WorldMapControl.WhoCouldHelp(placeName)
  local coming = isHelpComing(placeName) and Realm.Line("HelpComes") or ""
  return coming .. (parties ~= "" and Realm.Line("HelpNearby", parties) or WorldMapControl.WhyNoHelp(placeName))
end

-- Where help can still save the place, the map stops for it, but no more than once a month. A frame later, for what happens
-- now may stop it first.
local function askForHelp(commander, to, words)
  TimerManager.Yield(1, function()
    if not game.IsAskedForHelp or game.Memory.AskedForHelp == months() then return end
    if WorldMapControl.AskForHelp(commander.Name, to, words) then game.Memory.AskedForHelp = months() end
  end)
end

-- `commander` leads the army; `why` is a sentence.
function News.WarnOfAttack(commander, from, to, why)
  local kingName = commander.King
  local words = Realm.Line("AttackComing", Realm.StateOf(kingName), commander.Name, from, to) .. (why or "")
  Realm.Kept("Warned")[commander.Name] = { to = to, words = words }
  local line = words .. helpFor(to)
  Tidings.Instance:Note(line)
  WorldMapControl.ShowAlarm(kingName, to, line)
  putAside()
  askForHelp(commander, to, words)
end

-- The former alarm, or nil.
local function alarmOf(army)
  for _, name in pairs(army.Generals) do
    local warning = Realm.Kept("Warned")[name]
    if type(warning) == "table" and warning.to == army.CityTo then return name, warning end
  end
end

-- A battle elsewhere, or the new year, has taken the alarms off the map.
local function showAlarmsAgain()
  local stillTrue = {}
  for _, army in pairs(data.Armys) do
    local name, warning = alarmOf(army)
    if name and army.State == Realm.Marching then
      stillTrue[name] = warning
      WorldMapControl.ShowAlarm(army.King, warning.to, warning.words .. helpFor(warning.to))
    end
  end
  game.Memory.Warned = stillTrue
end

-- Also of who set out before the place was the player's.
function News.WarnOfColumn(column)
  local army = column.army
  if alarmOf(army) then return end
  News.WarnOfAttack(data.Generals[army.Major], army.CityFrom, column.to)
end

-- `deterrent`, or nil, is whom they fear.
function News.CallAttackOff(kingName, to, deterrent)
  local key = not deterrent and "AttackOff" or deterrent.City == to and "AttackOffHeld" or "AttackOffRelieved"
  News.TellNext(Realm.Line(key, kingName, to, deterrent and deterrent.Name)) -- he may be sending help
end

function WorldMapState.OnEnter()
  owners = {} -- a fought war has its own report
  if game.IsLoadRecord then tips, shown, turn = {}, nil, turn + 1 end -- of a game that has been given up
  TimerManager.Yield(1, showAlarmsAgain)
  if game.IsFirstEnter and game.FuBenID == 0 then game.Memory.IsFirstSpring = true end
end

-- Once, when a reign's first months begin to pass.
function News.TellOfTime()
  if not game.Memory.IsFirstSpring then return end
  for _, key in ipairs({ "Seat", "Time", "Border" }) do showHint(key) end
  Tidings.Instance:Note(Realm.Line("Seat"), true) -- his own fate, to be read again
  game.Memory.IsFirstSpring = nil
end

function News.Submission(names)
  News.TellNext(Realm.Line("Submission", table.concat(names, "、")))
end

-- Whom the new owner holds there, and whom the player may ask after.
local function captivesOf(place, isWanted)
  local names = {}
  for i, general in ipairs(Realm.Filter(Realm.Generals(place.record.Prisons), isWanted)) do names[i] = general.Name end
  return table.concat(Realm.First(names, Rules.News.Names), "、") .. (#names > Rules.News.Names and "等" or "")
end

-- What the player or his enemies have found without a garrison, and what others take from each other: a capital first as a
-- scene. His wars have their reports, and so has a realm's end.
local function tellOfConquest(place, former)
  if place.king == game.CurrentKing then
    if former == "" then News.GatherTip("PlaceFound", place.name) end
  elseif former == "" and Realm.Kept("Deserted")[place.name] then
    showAtOnce(Realm.Line("PlaceSeized", place.name, Realm.StateOf(place.king)))
  elseif former ~= game.CurrentKing and data.Kings[former] then
    local taken = captivesOf(place, function(general) return general.King == former end)
    local isShown = isNew("Capital" .. place.name .. place.king) and WorldMapControl.ShowCapital(place.name, place.king, former)
    if isShown and taken == "" then return end
    News.GatherTip("PlaceTaken", place.name .. (taken ~= "" and "（擒" .. taken .. "）" or ""), Realm.StateOf(place.king))
  end
  local ours = captivesOf(place, function(general) return general.King == game.CurrentKing end)
  if ours ~= "" and former ~= "" and former ~= game.CurrentKing then
    News.ShowTips({ Realm.Line("CaptivesPass", ours, place.name, Realm.StateOf(place.king)) })
  end
end

-- What the player is told, and asked, when another has taken the place against which these commanders of his march; or "".
function News.GoalTaken(placeName, commanders)
  local holder = data.Kings[data.Citys[placeName].King]
  if not holder then return "" end
  return Realm.Line("GoalTaken", placeName, Realm.StateOf(holder.Name), holder:GetCloseness(game.CurrentKing), commanders)
end

-- He may have lost its last man while the court sat, before anybody watched.
local function wasOurs(placeName, owner)
  if owner then return owner == game.CurrentKing end
  return Realm.SetOf(placesIn(game.CurrentYear) or {})[placeName]
end

function News.WatchPlaces(survey)
  local before, deserted = owners, Realm.Kept("Deserted") -- the player's places that nobody has held or taken since
  owners = {}
  for _, place in ipairs(survey:All()) do
    local name = place.name
    owners[name] = place.king
    if place.king == "" then
      if not deserted[name] and wasOurs(name, before[name]) then
        deserted[name] = true
        News.TellNext(Realm.Line("PlaceLeft", name), function() return data.Citys[name].King ~= "" end)
      end
    else
      if before[name] and before[name] ~= place.king then
        Realm.Kept("Sieges")[place.record.Major] = nil -- should he lose it later, he has not failed to take it
        tellOfConquest(place, before[name])
      end
      deserted[name] = nil
    end
  end
end

-- Which word an army that stands is due: as it halts, then once a year. `told`: when it last had one, or nil.
local function wordOnHalt(told)
  if not told then return "ArmyWaits" end
  return months() - told >= Rules.News.MonthsBetweenReminders and "ArmyStillWaits" or nil
end

local armiesOut = 0 -- a second ago, of the player's

-- Where each of the player's armies has come to a halt, so that he can call it home. As his first one marches he hears that
-- he can still turn it.
function News.WatchArmies(columns)
  local before, idle, lines = Realm.Kept("Idle"), {}, {}
  local ours = Realm.Filter(columns, function(one) return one.king == game.CurrentKing end)
  if #ours ~= armiesOut and isOpen("Alarm") then showAlarmsAgain() end -- who could help may be on his way
  armiesOut = #ours
  game.Memory.Idle = idle
  for _, column in ipairs(ours) do
    local army = column.army
    if army.State == Realm.Standing then
      local told = (before[army.Major] or {}).told
      local key = wordOnHalt(told)
      idle[army.Major] = { told = key and months() or told }
      if key then lines[#lines + 1] = Realm.Line(key, army.Major, nearestPlace(army.Position)) end
    elseif army.State == Realm.Marching and game.YearsPlayed < 2 and isNew("March") then
      showHint("March", 1)
    end
  end
  if #lines > 0 then News.ShowTips(lines) end
end

-- While somebody can still get there before the year is over: the others may have left since it began.
function News.WatchHeir()
  local subject = "LoneKing" .. game.CurrentYear
  if game.CurrentMonth < Rules.News.LoneKingFromMonth or isTold(subject) then return end
  local lost = lostToNextHeir()
  if lost ~= "" and isNew(subject) then News.TellNext(Realm.Line("LoneKing", game.NextHeir, lost)) end
end

local function whoMayLeave()
  local king, names = data.Kings[game.CurrentKing], {}
  for _, general in ipairs(king and game.IsGeneralStatus and Realm.Generals(king.Generals) or {}) do
    local mayLeave = general.Loyal < Rules.Loyalty.LeavesBelow and general.Name ~= king.Name and general.Prisoner == ""
    if mayLeave then names[#names + 1] = general.Name end
  end
  return names
end

-- Before the court closes; "" when nobody may.
function News.MayLeave()
  local names = whoMayLeave()
  return #names > 0 and Realm.Line("MayLeave", table.concat(names, "、"), Rules.Loyalty.LeavesBelow) or ""
end

-- Whom a war or a plot has estranged since the new year, or since a gift, while gifts can still keep him.
function News.WatchLoyalty()
  local told, doubted, names = Realm.Kept("Doubted"), {}, {}
  for _, name in ipairs(whoMayLeave()) do
    if told[name] ~= game.CurrentYear then names[#names + 1] = name end
    doubted[name] = game.CurrentYear
  end
  game.Memory.Doubted = doubted
  if #names == 0 then return end
  local gifts = Realm.Filter(data.Kings[game.CurrentKing]:GetObjects():ToTable(), function(item)
    return Utility.GetDataInt(LuaDataManager.Item[item].Loyal) > 0
  end)
  local key = #gifts > 0 and "MayLeaveSoon" or "MayLeaveUnpaid"
  News.TellNext(Realm.Line(key, table.concat(names, "、"), table.concat(gifts, "、"), Rules.Loyalty.LeavesBelow))
end

-- He hears once: that the others now come for himself, that he has no place left, or that he holds half of all.
function News.WatchLand()
  local before, spared, half = game.Memory.Land, Rules.Player.SeatSparedAbove, math.ceil(data.Citys.Count / Rules.Master.Parts)
  local land = data.Kings[game.CurrentKing] and Realm.PlayerPlaces()
  game.Memory.Land = land
  if land == 0 and before ~= 0 then
    showAtOnce(Realm.Line("Landless"))
  elseif land and before and land <= spared and before > spared then
    showAtOnce(Realm.Line("SeatInDanger"))
  elseif land and before and game.FuBenID == 0 and land >= half and before < half and isNew("Half") then
    News.TellNext(Realm.Line("Half", math.floor(land / Rules.Master.TimesLarger)))
  end
end
