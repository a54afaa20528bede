-- What is worth doing at court this year, so that no two years are alike. The minister names it after the news.
Advice = {}

local game = GamePublic.Instance
local data = game.DataManager

local function percentOfMen(place)
  local men, most = 0, 0
  for _, general in ipairs(Realm.Generals(place.Generals)) do
    men, most = men + general.SoldierCur + general.KnightCur, most + general.SoldierMax + general.KnightMax
  end
  return most > 0 and 100 * men / most or 100
end

-- Each place takes one, and then nobody can march.
local function ofShortage()
  local king = data.Kings[game.CurrentKing]
  local isShort = king.Generals.Count < king.Citys.Count + Rules.Advice.SparesWanted
  return isShort and Realm.Line("AdviceShortage", king.Citys.Count, king.Generals.Count) or ""
end

local function ofCaptives()
  local best, most = nil, Rules.Advice.CaptiveFrom - 1
  for _, captive in ipairs(Realm.Generals(data.Kings[game.CurrentKing].Prisons)) do
    local chance = captive.City ~= "" and SurrenderPrisoners.Chance(game.CurrentKing, captive.Name) or 0
    if chance > most then best, most = captive, chance end
  end
  return best and Realm.Line("AdviceCaptive", best.Name) or ""
end

local function ofLures()
  local mark, chance = Plots.FindLure()
  return mark and chance >= Rules.Advice.LureFrom and Realm.Line("AdviceLure", mark.Name, Realm.StateOf(mark.King)) or ""
end

local function ofHermits()
  local count = DoSearch.CountHermits()
  return count > 0 and Realm.Line("AdviceSearch", count) or ""
end

-- The best of the place, all but one, would probably take the other.
local function canTake(own, place)
  local fighters = Realm.Rank(Forecast.Fighters(own.Generals), "power")
  local party = Realm.First(fighters, math.min(#fighters - 1, Rules.March.Generals))
  local defenders = Forecast.Fighters(place.Generals)
  return #party > 0 and Forecast.PlayerTakes({ record = place }, party, defenders) >= Rules.Advice.PreyFrom
end

-- The foreign place next door that has fewest of its men left after a war.
local function ofPrey()
  local king, prey, least = data.Kings[game.CurrentKing], nil, Rules.Advice.PreyPercent
  for _, own in pairs(king.Citys) do
    for _, name in ipairs(Realm.Neighbours(own)) do
      local place = data.Citys[name]
      local isFoe = Realm.IsComputer(place.King) and not king:CheckIsAlliance(place.King)
      local percent = isFoe and percentOfMen(place) or 100
      if percent < least and canTake(data.Citys[own], place) then prey, least = place, percent end
    end
  end
  return prey and Realm.Line("AdvicePrey", prey.Name, Realm.StateOf(prey.King)) or ""
end

-- Whom one place can send, and from where.
local function strongestParty()
  local best, from, most = {}, nil, 0
  for _, name in pairs(data.Kings[game.CurrentKing].Citys) do
    local party = Realm.First(Forecast.Fighters(WorldMapControl.FindSpares(name)), Rules.March.Generals)
    local power = Forecast.Power(party)
    if power > most then best, from, most = party, name, power end
  end
  return best, from
end

-- Neither a friend's, nor that of the king whose end all would resent.
local function isFairGame(place)
  local king, owner = data.Kings[game.CurrentKing], place.King
  return Realm.IsComputer(owner) and not king:CheckIsAlliance(owner) and not Leagues.AreFriends(data.Kings[owner], king.Name)
    and Realm.StateOf(owner) ~= Rules.Overlord.State
end

-- In points of percent: a friendship that is lost, and an enemy's size.
local function costOfWarWith(kingName)
  local king = data.Kings[kingName]
  return king:GetCloseness(game.CurrentKing) + Rules.Advice.FoesPlace * king.Citys.Count
end

-- The place next door that is the best to take for a new reign, and from where; or nil.
function Advice.FindAim()
  local party, from = strongestParty()
  local aim, best
  for _, own in pairs(from and data.Kings[game.CurrentKing].Citys or {}) do
    for _, name in ipairs(Realm.Neighbours(own)) do
      local place = data.Citys[name]
      local chance = isFairGame(place) and Forecast.PlayerTakes({ record = place }, party, Forecast.Fighters(place.Generals)) or 0
      local worth = chance >= Rules.Advice.PreyFrom and chance - costOfWarWith(place.King)
      if worth and (not best or worth > best) then aim, best = place, worth end
    end
  end
  return aim, from
end

local function ofTheTournament()
  local isNextYear = (game.CurrentYear + 1) % Rules.Advice.TournamentEveryYears == 0
  return isNextYear and game.FuBenID == 0 and Realm.Line("AdviceTournament") or ""
end

function Advice.Lines()
  local lines = {}
  for _, advise in ipairs(data.Kings[game.CurrentKing] and { ofShortage, ofCaptives, ofLures, ofHermits, ofPrey, ofTheTournament } or {}) do
    lines[#lines + 1] = advise()
  end
  return Realm.First(Realm.Filter(lines, function(line) return line ~= "" end), Rules.Advice.Most)
end
