-- What is worth doing at court this year, so that no two years are alike. The minister names it after the news.
Advice = {}

local game = GamePublic.Instance
local data = game.DataManager

-- Who serve there, and how many there would be at full strength.
local function menOf(place)
  local men, most = 0, 0
  for _, general in ipairs(Realm.Generals(place.Generals)) do
    men, most = men + Realm.Men(general), most + general.SoldierMax + general.KnightMax
  end
  return men, most
end

local function percentOfMen(place)
  local men, most = menOf(place)
  return most > 0 and 100 * men / most or 100
end

-- Each place takes one, and then nobody can march.
local function isShortOfMen(king) return king.Generals.Count < king.Citys.Count + Rules.Advice.SparesWanted end

local function ofShortage()
  local king = data.Kings[game.CurrentKing]
  local canFindSome = isShortOfMen(king) and DoSearch.CountHermits() > 0
  return canFindSome and Realm.Line("AdviceShortage", king.Citys.Count, king.Generals.Count) or ""
end

-- Generals fill up where they are: those of a place without reservists had better go where there are many.
local function ofMissingMen()
  local worn, missing, depot, spare = nil, Rules.Advice.MissingMen, nil, Rules.Advice.MissingMen
  for _, place in ipairs(Realm.Places(data.Kings[game.CurrentKing].Citys)) do
    local men, most = menOf(place)
    local left = place.Reservist - (most - men)
    if -left > missing then worn, missing = place, -left end
    if left > spare then depot, spare = place, left end
  end
  return worn and depot and Realm.Line("AdviceMissingMen", worn.Name, depot.Name, depot.Reservist) or ""
end

local function ofCaptives()
  local best, most = nil, Rules.Advice.CaptiveFrom - 1
  for _, captive in ipairs(Realm.Generals(data.Kings[game.CurrentKing].Prisons)) do
    local chance = captive.City ~= "" and SurrenderPrisoners.Chance(game.CurrentKing, captive.Name) or 0
    if chance > most then best, most = captive, chance end
  end
  return best and Realm.Line("AdviceCaptive", best.Name, most) or ""
end

local function ofLures()
  local mark, chance = Plots.FindLure()
  return mark and chance >= Rules.Advice.LureFrom and Realm.Line("AdviceLure", mark.Name, Realm.StateOf(mark.King)) or ""
end

local function ofHermits()
  local count, isTold = DoSearch.CountHermits(), isShortOfMen(data.Kings[game.CurrentKing])
  return count > 0 and not isTold and Realm.Line("AdviceSearch", count) or ""
end

local function chanceToTake(place, party, defenders)
  return Forecast.Chance(party, defenders or Forecast.Fighters(place.Generals))
end

-- The best of the place, all but one, would probably take the other.
local function canTake(own, place)
  local fighters = Realm.Rank(Forecast.Fighters(own.Generals), "power")
  local party = Realm.First(fighters, math.min(#fighters - 1, ArmyInfo.MostGenerals))
  return #party > 0 and chanceToTake(place, party) >= Rules.Advice.PreyFrom
end

-- The foreign place next door that has fewest of its men left after a war; else the best aim, as for a new reign.
local function ofPrey()
  local king, prey, least = data.Kings[game.CurrentKing], nil, Rules.Advice.PreyPercent
  for _, own in pairs(king.Citys) do
    for _, name in ipairs(Realm.Neighbours(own)) do
      local place = data.Citys[name]
      local isFoe = Realm.IsComputer(place.King) and not king:CheckIsAlliance(place.King)
      local percent = isFoe and percentOfMen(place) or 100
      local isFree = percent < least and Leagues.Doubts(name) == "" -- nobody else would resent it
      if isFree and canTake(data.Citys[own], place) then prey, least = place, percent end
    end
  end
  return prey and Realm.Line("AdvicePrey", prey.Name, Realm.StateOf(prey.King)) or Advice.OfAim(Advice.FindAim())
end

-- Whom a place can send, alone or after a levy.
local function partyFrom(placeName, isAfterLevy)
  local men, stays = WorldMapControl.FindSpares(placeName), 0
  if isAfterLevy then
    men:AddRange(WorldMapControl.FindComers(placeName, Rules.Advice.LevyMonths))
    local place = data.Citys[placeName] -- who holds it alone may leave when others have come
    local holder = place.Generals.Count == 1 and place.Generals[0] or place.King
    if men.Count > 0 and holder ~= place.King and not men:Contains(holder) then
      men:Add(holder)
      stays = 1
    end
  end
  return Realm.First(Realm.Rank(Forecast.Fighters(men), "power"), math.min(men.Count - stays, ArmyInfo.MostGenerals))
end

-- The garrison, and who would probably come to its help from next door.
local function defendersOf(place, survey)
  local most, relief, defenders = Rules.Advice.Relief, {}, Forecast.Fighters(place.Generals)
  for _, neighbour in ipairs(survey:Neighbours(survey:Place(place.Name))) do
    local spares = neighbour.king == place.King and survey:Spares(neighbour, nil, most) or {}
    for _, fighter in ipairs(spares) do relief[#relief + 1] = fighter end
  end
  for _, fighter in ipairs(Realm.First(Realm.Rank(relief, "power"), most)) do defenders[#defenders + 1] = fighter end
  return defenders
end

-- Neither a friend's, nor that of the king whose end all would resent.
local function isFairGame(place)
  local king, owner = data.Kings[game.CurrentKing], place.King
  return Realm.IsComputer(owner) and not king:CheckIsAlliance(owner) and not Leagues.AreFriends(data.Kings[owner], king.Name)
    and Realm.StateOf(owner) ~= Rules.Overlord.State
end

-- In points of percent: a friendship that is lost, an enemy's size, and the poverty of a pass.
local function costOfTaking(place)
  local king, rules = data.Kings[place.King], Rules.Advice
  return king:GetCloseness(game.CurrentKing) + rules.FoesPlace * king.Citys.Count + (place:IsPass() and rules.Pass or 0)
end

-- The place next door that is the best to take for a new reign, from where, and whether men must first be called there;
-- or nil.
function Advice.FindAim()
  local survey, aim, from, best = Survey.New(), nil, nil, nil
  for _, isAfterLevy in ipairs({ false, true }) do
    for _, own in pairs(data.Kings[game.CurrentKing].Citys) do
      local party = partyFrom(own, isAfterLevy)
      for _, name in ipairs(#party > 0 and Realm.Neighbours(own) or {}) do
        local place = data.Citys[name]
        local chance = isFairGame(place) and chanceToTake(place, party, defendersOf(place, survey)) or 0
        local worth = chance >= Rules.Advice.PreyFrom and chance - costOfTaking(place) - place.Generals.Count
        if worth and (not best or worth > best) then aim, from, best = place, own, worth end
      end
    end
    if aim then return aim, from, isAfterLevy end
  end
end

function Advice.OfAim(aim, from, isAfterLevy)
  return aim and Realm.Line(isAfterLevy and "FirstAimAfterLevy" or "FirstAim", Realm.PlaceOf(aim), from) or ""
end

local function ofTheTournament()
  return game.NextTournament == game.CurrentYear + 1 and game.FuBenID == 0 and Realm.Line("AdviceTournament") or ""
end

function Advice.Lines()
  local lines = {}
  local all = { ofMissingMen, ofShortage, ofCaptives, ofLures, ofHermits, ofPrey, ofTheTournament }
  for _, advise in ipairs(data.Kings[game.CurrentKing] and all or {}) do
    lines[#lines + 1] = advise()
  end
  return Realm.First(Realm.Filter(lines, function(line) return line ~= "" end), Rules.Advice.Most)
end
