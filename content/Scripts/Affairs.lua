-- The year's affairs: developing, searching and persuading, for the player and the computer kings alike.
local game = GamePublic.Instance
local data = game.DataManager
local floor, min, max = math.floor, math.min, math.max

local Slots = { JEWEL_WEAPON = "Weapon", JEWEL_HORSE = "Horse", JEWEL_THING = "Thing" } -- by an item's TYPE
local SlotOrder = { "Weapon", "Horse", "Thing" }

-- Some hooks take `known` as a last argument: an empty table at first, in which they keep what is dear to look up, so
-- that all the computer kings' generals share it. It is good for one call from the game.
local function recall(known, lookUp)
  if not known then return lookUp() end
  known[lookUp] = known[lookUp] or lookUp()
  return known[lookUp]
end

-- A place has one work a year for each general, however often the order is given.
local function beginWork(general, place, rules)
  if not Realm.CountWork(place) then return false end
  Realm.Teach(general, floor(Realm.Span(general) / rules.SpanParts))
  return true
end

local function gainBelow(ceiling, value, gain) return max(0, min(gain, ceiling - value)) end

-- Who may be found, by place: { general, order }.
local function lookUpHermits()
  local hermits = {}
  for order, general in ipairs(Realm.Generals(data:GetSearchGeneralList())) do
    for _, placeName in pairs(general:GetListPos()) do
      hermits[placeName] = hermits[placeName] or {}
      table.insert(hermits[placeName], { general = general, order = order })
    end
  end
  return hermits
end

-- Nobody of `met`, a set of names that may be missing.
local function findHermit(hermits, placeName, met)
  local around, first = Realm.Neighbours(placeName), nil
  around[#around + 1] = placeName
  for _, name in ipairs(around) do
    for _, hermit in ipairs(hermits[name] or {}) do
      local status = hermit.general.Status
      if status ~= Realm.Executed and status ~= Realm.Serving and not (met and met[hermit.general.Name]) then
        if not first or hermit.order < first.order then first = hermit end
        break
      end
    end
  end
  return first and first.general
end

-- How many men these may come upon, and the names of the first: once one has joined, the next searcher meets another.
local function countHermits(hermits, searchers)
  local count, met, names, isNamed = 0, {}, {}, {}
  for _, general in ipairs(searchers) do
    local first, another = findHermit(hermits, general.City), findHermit(hermits, general.City, met)
    if first and not isNamed[first.Name] then isNamed[first.Name], names[#names + 1] = true, first.Name end
    if another then met[another.Name], count = true, count + 1 end
  end
  return count, unpack(names)
end

-- The player's generals who are at home, but for this one. An event may have ended his reign.
local function searchersBut(seeker)
  local king = data.Kings[game.CurrentKing]
  return Realm.Filter(king and Realm.Generals(king.Generals) or {}, function(general)
    return general.City ~= "" and not (seeker and general.Name == seeker.Name)
  end)
end

-- The same for the player's generals this year.
function DoSearch.CountHermits() return countHermits(lookUpHermits(), searchersBut()) end

local function chanceToJoin(general)
  local rules = Rules.Search
  local chance = general.Intellect - Realm.ByDifficulty(rules.Reluctance)
  return Realm.Within(chance, { from = 0, to = 100 })
end

local function invite(hermit, general, place, chance)
  if not hermit or not Realm.Chance(chance) then return false end
  hermit:JoinToTheKing(general.King)
  hermit.City = place.Name
  return true
end

-- Good rain comes to the player's lands in some years: then his people grow by more.
local function rain(kingName)
  return kingName == game.CurrentKing and Realm.YearsLot(Rules.Develop.RainEvery) == 0 and Rules.Develop.Rain or 1
end

function DoDevelop.DoDevelop(name, known)
  local rules, general = Rules.Develop, data.Generals[name]
  local place = data.Citys[general.City]
  if not place or place.Money < rules.Cost or not beginWork(general, place, rules) then return end
  local work = general.Intellect * Realm.Draw(rules.Population) * rain(general.King)
  local people = gainBelow(Realm.MostPopulation(place), place.Population, work)
  local defense = gainBelow(rules.MostDefense, place.Defense, general.Strength * Realm.Draw(rules.Defense))
  Realm.Pay(place, rules.Cost, "开发")
  place.Population, place.Defense = place.Population + people, place.Defense + defense
  local hermit = findHermit(recall(known, lookUpHermits), place.Name)
  local hasJoined = invite(hermit, general, place, floor(chanceToJoin(general) / rules.HermitParts))
  if hasJoined and general.King == game.CurrentKing then News.TellOfArrival(hermit.Name) end
  return people, defense
end

-- "3.5万"
local function rounded(number)
  return number < 10000 and tostring(floor(number)) or ("%.1f万"):format(number / 10000):gsub("%.0万", "万")
end

local function span(from, to)
  local least, most = rounded(from), rounded(to)
  return least == most and least or least .. "至" .. most
end

-- What only some years bring.
local function notable(text) return text ~= "" and "<color=#F2C86A>" .. text .. "</color>" or "" end

-- What the order would bring the player this year, for its card: a line each.
function DoDevelop.Prospect()
  local rules, king = Rules.Develop, data.Kings[game.CurrentKing]
  local people, defense, cost = { from = 0, to = 0 }, { from = 0, to = 0 }, 0
  for _, place in ipairs(king and Realm.Places(king.Citys) or {}) do
    local workers = Realm.First(Realm.Generals(place.Generals), floor(place.Money / rules.Cost))
    local wits, arms = 0, 0
    for _, general in ipairs(workers) do wits, arms = wits + general.Intellect, arms + general.Strength end
    for side in pairs(people) do
      local grown = wits * rules.Population[side] * rain(king.Name)
      people[side] = people[side] + gainBelow(Realm.MostPopulation(place), place.Population, grown)
      defense[side] = defense[side] + gainBelow(rules.MostDefense, place.Defense, arms * rules.Defense[side])
    end
    cost = cost + #workers * rules.Cost
  end
  local forCoin = Rules.Taxes.HeadsForCoin / 2 -- each head counts in its place, and in the mean of all
  return Realm.Lines({
    "人口　+" .. span(people.from, people.to) .. notable(rain(game.CurrentKing) > 1 and "（春雨足，倍增）" or ""),
    "岁赋　+" .. span(people.from / forCoin, people.to / forCoin),
    "城防　+" .. span(defense.from, defense.to),
    ("历练　诸将各进1/%d级"):format(rules.SpanParts),
    "费用　" .. cost .. "，各城自付",
  })
end

-- In the table's order, and by name: { name, slot, level, rate, isUnique, worth }.
local function lookUpItems()
  local items, weights, number = {}, Rules.GearWorth, Utility.GetDataInt
  for i, row in ipairs(LuaDataManager.Item.Values:ToTable()) do
    local item = {
      name = row.Name, slot = Slots[row.TYPE], level = number(row.Level), rate = number(row.Rate),
      isUnique = row.Attrib == "ONLYONE", worth = 0,
    }
    if item.slot then
      for field, weight in pairs(weights) do item.worth = item.worth + weight * number(row[field]) end
    end
    items[i], items[item.name] = item, item
  end
  return items
end

local function lookUpOwnedItems()
  local owned = {}
  for _, general in pairs(data.Generals) do
    for _, slot in ipairs(SlotOrder) do owned[general[slot]] = true end
  end
  for _, king in pairs(data.Kings) do
    for _, name in pairs(king:GetObjects()) do owned[name] = true end
  end
  return owned
end

local function drawItem(level, known)
  local owned, total = recall(known, lookUpOwnedItems), 0
  local items = Realm.Filter(recall(known, lookUpItems), function(item)
    return item.rate > 0 and item.level <= level and (not item.isUnique or item.slot and not owned[item.name])
  end)
  for _, item in ipairs(items) do total = total + item.rate end
  local lot = Utility.RandomInt(0, total)
  for _, item in ipairs(items) do
    lot = lot - item.rate
    if lot < 0 then
      owned[item.name] = true
      return item.name
    end
  end
end

-- In some years the player hears of a treasure near one of his places, and the cleverest there goes after it. Answers
-- him and the place.
local function rumour()
  local rules, king = Rules.Search, data.Kings[game.CurrentKing]
  if not king or Realm.YearsLot(rules.RumourEvery) ~= 1 then return end
  local places = Realm.Filter(Realm.Places(king.Citys), function(place) return place.Generals.Count > 0 end)
  local place, seeker = places[Realm.YearsLot(#places) + 1], nil
  for _, general in ipairs(place and Realm.Generals(place.Generals) or {}) do
    if not seeker or general.Intellect > seeker.Intellect then seeker = general end
  end
  return seeker, place
end

-- One of the best that nobody owns and some general of the realm can use.
local function treasureFor(king, known)
  local owned, level = recall(known, lookUpOwnedItems), 0
  for _, general in ipairs(Realm.Generals(king.Generals)) do level = max(level, general.Level) end
  local items = Realm.Filter(recall(known, lookUpItems), function(item)
    return item.slot and item.rate > 0 and item.level <= level and not owned[item.name]
  end)
  local best = Realm.First(Realm.Rank(items, "worth"), Rules.Search.Treasures)
  return best[Realm.YearsLot(#best) + 1]
end

-- Who goes after which treasure this year, by name. It is settled before the first of the player's generals searches, as the
-- order's card has told it: what they find, learn or win on the way would change it.
local function settledRumour(known)
  local settled = Realm.Kept("Rumour")
  if settled.year ~= game.CurrentYear then
    local seeker = rumour()
    local treasure = seeker and treasureFor(data.Kings[game.CurrentKing], known)
    settled.year, settled.seeker, settled.treasure = game.CurrentYear, treasure and seeker.Name, treasure and treasure.name
  end
  return settled
end

local function chanceOfItem(general)
  local rules = Rules.Search
  return rules.Item + Realm.Divide(general.Intellect - rules.UsualIntellect, rules.IntellectForPoint)
end

-- For each of these, who go one after the other. Who wins a man brings no item, and each man is won but once.
local function chancesOfItems(hermits, searchers)
  local chances, won, gone = {}, {}, {}
  for i, general in ipairs(searchers) do
    local hermit, joining = findHermit(hermits, general.City, gone), 0
    if hermit then
      local before = won[hermit.Name] or 0
      joining = min(chanceToJoin(general), 100 - before)
      won[hermit.Name] = before + joining
      gone[hermit.Name] = won[hermit.Name] >= 100
    end
    chances[i] = chanceOfItem(general) * (100 - joining) / 100
  end
  return chances
end

function DoSearch.DoSearch(name, known)
  local rules, general = Rules.Search, data.Generals[name]
  local place, told = data.Citys[general.City], general.King == game.CurrentKing and settledRumour(known) or {}
  if not place or not beginWork(general, place, rules) then return end

  local treasure = told.seeker == name and told.treasure
  local hermit = not treasure and findHermit(recall(known, lookUpHermits), place.Name)
  if invite(hermit, general, place, chanceToJoin(general)) then return hermit.Name, true end
  local item
  if treasure then
    item = Realm.Chance(general.Intellect - rules.Elusive) and treasure
  else
    item = Realm.Chance(chanceOfItem(general)) and drawItem(general.Level, known)
  end
  if not item then return end
  if item == told.treasure then told.seeker = nil end -- somebody has come upon it before him
  data.Kings[general.King]:ObjectsAdd(item)
  return item
end

-- In percent, that one of several chances comes true.
local function anyOf(chances)
  local none = 1
  for _, chance in ipairs(chances) do none = none * (1 - chance / 100) end
  return floor(100 * (1 - none))
end

-- Whom the player's generals may meet, and with what chance each would join: "剧辛（蓟，把握62%）".
local function describeHermits(hermits, searchers)
  local tries, met = {}, {}
  for _, general in ipairs(searchers) do
    local hermit = findHermit(hermits, general.City)
    if hermit and not tries[hermit.Name] then tries[hermit.Name], met[#met + 1] = { place = general.City }, hermit.Name end
    if hermit then table.insert(tries[hermit.Name], chanceToJoin(general)) end
  end
  for i, name in ipairs(met) do met[i] = ("%s（%s，把握%d%%）"):format(name, tries[name].place, anyOf(tries[name])) end
  local named, count = Realm.First(met, 2), countHermits(hermits, searchers)
  return count == 0 and "未有所闻" or table.concat(named, "、") .. (count > #named and "等" .. count .. "人" or "")
end

-- How many things such chances bring in nearly nine years of ten.
local function describeItems(chances)
  local mean, variance, deviations = 0, 0, 1.28
  for _, chance in ipairs(chances) do
    local share = chance / 100
    mean, variance = mean + share, variance + share * (1 - share)
  end
  local off = deviations * math.sqrt(variance)
  local least, most = max(0, floor(mean - off + 0.5)), max(1, floor(mean + off + 0.5))
  return least > 0 and "约" .. span(least, most) .. "件" or ("约0至%d件，%d%%无所得"):format(most, 100 - anyOf(chances))
end

-- As DoDevelop.Prospect.
function DoSearch.Prospect()
  local rules, king = Rules.Search, data.Kings[game.CurrentKing]
  local seeker, place = rumour()
  local treasure = seeker and treasureFor(king)
  local hermits, searchers = lookUpHermits(), searchersBut(treasure and seeker)
  return Realm.Lines({
    "贤士　" .. describeHermits(hermits, searchers),
    "宝物　" .. describeItems(chancesOfItems(hermits, searchers)),
    notable(treasure and ("传闻　%s有「%s」，把握%d%%"):format(
      place.Name, treasure.name, min(100, seeker.Intellect - rules.Elusive)) or ""),
    ("历练　诸将各进1/%d级"):format(rules.SpanParts),
    "费用　无",
  })
end

local function isMasterless(prisoner) return not data.Kings[prisoner.King] or prisoner.King == GlobalConfig.Data.Thief end

-- `loyal` is the prisoner's own unless it is given.
local function chanceToYield(captor, prisoner, loyal)
  local rules, master = Rules.Persuasion, data.Kings[prisoner.King]
  if prisoner.Constancy >= rules.Unshakeable and not isMasterless(prisoner) then return 0 end

  local ruler, parent = data.Generals[captor.Name], data.Generals[prisoner.Blood]
  local base = captor.Name == game.CurrentKing and rules.Base or rules.BaseForComputer
  local chance = Realm.ByDifficulty(base) - rules.Constancy * prisoner.Constancy - floor(rules.TenLoyal * (loyal or prisoner.Loyal) / 10)
    + Realm.Divide(ruler.Intellect - rules.UsualIntellect, rules.IntellectForPoint)
  if isMasterless(prisoner) then
    chance = chance + rules.Masterless
  elseif captor.Name == game.CurrentKing then
    chance = chance - floor(Realm.ByDifficulty(rules.PlayersPlace) * captor.Citys.Count)
  else -- people side with the winner
    chance = chance + Realm.Within(captor.Citys.Count - master.Citys.Count, { from = 0, to = game.YearsPlayed })
  end
  if prisoner.LoyalKing == captor.Name or parent and parent.King == captor.Name then chance = chance + rules.Ties end
  return min(chance, rules.Most)
end

function SurrenderPrisoners.Chance(kingName, name, loyal)
  return max(0, chanceToYield(data.Kings[kingName], data.Generals[name], loyal))
end

local function chanceToBreakOut(prisoner)
  local rules = Rules.Escape
  local base = prisoner.Prisoner == game.CurrentKing and rules.Base or rules.BaseFromComputer
  return base + floor((100 - prisoner.Loyal) / rules.LoyalForPoint)
end

-- What the chance hangs on, and whether it is worth asking him again.
local function termsOfYielding(captor, prisoner)
  local rules, loyal = Rules.Persuasion, prisoner.Loyal
  local nature = ("气节%d（满%d）、忠诚%d"):format(prisoner.Constancy, rules.Unshakeable, loyal)
  if chanceToYield(captor, prisoner, 0) <= 0 then return nature .. "：故国尚在，终不肯降。\n" end
  local chance = max(0, chanceToYield(captor, prisoner, prisoner.IsActive and max(0, loyal - rules.LoyalWorn) or loyal))
  local again = (prisoner.IsActive and "今年若拒，" or "") .. ("明年把握%d%%。"):format(chance)
  local worry = ("；他忧故国，我每多得一城，把握减%g%%"):format(Realm.ByDifficulty(rules.PlayersPlace))
  return nature .. "，越低越肯降" .. (isMasterless(prisoner) and "" or worry) .. "。\n" .. again
end

-- What else he is good for, while his king could want him back.
local function usesOf(prisoner)
  if not Realm.IsComputer(prisoner.King) or not data.Kings[prisoner.King] then return "" end
  local state = Realm.StateOf(prisoner.King)
  return ("留着有用：%s攻我不下而求和，会出钱赎他；%s若囚我将，新年可换。"):format(state, state)
end

-- For the player, of a captive in one of his places.
function SurrenderPrisoners.Terms(kingName, name)
  local prisoner = data.Generals[name]
  local watch = ("结束内政的那一夜，他会试着越狱，把握%d%%。"):format(chanceToBreakOut(prisoner))
  local terms = Realm.Lines({ termsOfYielding(data.Kings[kingName], prisoner) .. watch, usesOf(prisoner) })
  return Voices.InTheRightGender(terms, prisoner)
end

function SurrenderPrisoners.SurrenderPrisoners(kingName, name)
  local rules, prisoner = Rules.Persuasion, data.Generals[name]
  if not Realm.Chance(chanceToYield(data.Kings[kingName], prisoner)) then
    prisoner.Loyal = prisoner.Loyal - rules.LoyalWorn
    return false
  end
  local placeName = prisoner.City
  prisoner:JoinToTheKing(kingName)
  if placeName ~= "" then prisoner.City = placeName end
  prisoner.Loyal = rules.LoyalAfter
  return true
end

-- Or free, where he has no home.
function SurrenderPrisoners.SendHome(prisoner)
  local king = prisoner.King ~= GlobalConfig.Data.Thief and data.Kings[prisoner.King]
  local home = king and Realm.Pick(king.Citys:ToTable())
  if not home then return prisoner:JoinToTheKing("") end
  prisoner.Prisoner = ""
  prisoner.City = home
  prisoner.Loyal = max(prisoner.Loyal, Rules.Escape.LoyalAfter)
end

-- By agreement. The year's report may have named him among the prisoners just before.
function SurrenderPrisoners.Release(prisoner)
  SurrenderPrisoners.SendHome(prisoner)
  Tidings.Instance:Note(Realm.Line("Released", prisoner.Name, Realm.StateOf(prisoner.King)))
end

-- Answers whether he has got away.
function SurrenderPrisoners.BreakOut(prisoner)
  if prisoner.City == "" or not Realm.Chance(chanceToBreakOut(prisoner)) then return false end
  SurrenderPrisoners.SendHome(prisoner)
  return true
end

-- The player's prisoners try it now, when he could have spoken to each, and nobody will search for them this year.
local function watchPrison(tips)
  local king, gone = data.Kings[game.CurrentKing], {}
  for _, prisoner in ipairs(king and Realm.Generals(king.Prisons) or {}) do
    if SurrenderPrisoners.BreakOut(prisoner) then gone[#gone + 1] = prisoner.Name end
  end
  if #gone > 0 then tips[#tips + 1] = Realm.Line("PrisonerFled", table.concat(gone, "、")) end
end

local function bestGear(stock, items, general, slot)
  local level, worn = general.Level, items[general[slot]]
  local best = worn
  for _, name in ipairs(stock) do
    local item = items[name]
    if item and item.slot == slot and item.level <= level and (not best or item.worth > best.worth) then best = item end
  end
  return best ~= worn and best.name
end

-- Gear only: UseItem would open a box for a book, or for too low a level.
local function equip(king, known)
  local items, stock = recall(known, lookUpItems), king:GetObjects():ToTable()
  for _, fighter in ipairs(Realm.Rank(Forecast.Fighters(king.Generals), "strength")) do
    for _, slot in ipairs(SlotOrder) do
      local name = bestGear(stock, items, fighter.general, slot)
      if name and fighter.general:UseItem(name) then stock = king:GetObjects():ToTable() end
    end
  end
end

-- A computer king's year at court. Answers what the player is to be told of it, if anything.
function OnInternamAffairsExit.HandleKing(kingName, known)
  local king = data.Kings[kingName]
  known = known or {}
  for _, prisoner in ipairs(Realm.Generals(king.Prisons)) do
    if prisoner.City ~= "" then SurrenderPrisoners.SurrenderPrisoners(kingName, prisoner.Name) end
  end
  local work = Realm.Chance(Rules.Search.Computer) and DoSearch.DoSearch or DoDevelop.DoDevelop
  for _, general in ipairs(Realm.Generals(king.Generals)) do
    if general.City ~= "" then work(general.Name, known) end
  end
  equip(king, known)
  return Realm.Chance(Rules.Plot.Computer) and Plots.Scheme(king) or nil
end

-- Against common enemies, and a player who has grown large. Who would have to fight his way there stays at home, and so do
-- the last whom a ruler and his passes need; the strongest have set out first.
local function gatherTroops()
  local marchesOn = {} -- by commander: who set out last year
  for _, army in pairs(data.Armys) do marchesOn[army.Major] = true end
  WorldMapControl.ConcentrateTroops()
  local survey = Survey.New()
  for i = #survey.columns, 1, -1 do
    local column = survey.columns[i]
    local army, home = column.army, survey:Place(column.army.CityFrom)
    local isOurs = Realm.IsComputer(army.King) and army.State == Realm.Marching and not marchesOn[army.Major]
    local isNeeded = isOurs and home and home.king == army.King and survey:IsHeart(home) and survey:IsHeldByFew(home)
    if isNeeded or isOurs and home and army.ArmyCtrl:PlacesInTheWay(army.CityTo).Count > 0 then
      army.Money = 0 -- what it took along is still in the place's treasury
      survey:Redirect(column, home)
    end
  end
end

function OnInternamAffairsExit.OnInternamAffairsExit()
  if game.CurrentMonth ~= 1 then return end -- the player has only left the game
  local known, tips = {}, {}
  for _, name in pairs(data:GetKingList()) do
    local tip = Realm.IsComputer(name) and data.Kings[name] and OnInternamAffairsExit.HandleKing(name, known)
    if type(tip) == "string" and tip ~= "" then tips[#tips + 1] = tip end
  end
  watchPrison(tips)
  Leagues.Submit()
  gatherTroops()
  News.ShowTips(tips)
end
