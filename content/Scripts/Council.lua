-- A computer king's council: he attacks where he expects to win, or else gathers his spare generals at the front.
Council = {}

local game = GamePublic.Instance
local kings = game.DataManager.Kings
local floor, ceil, min, max = math.floor, math.ceil, math.min, math.max

-- Who has outgrown the others has no peace, however young his reign.
local function isPlayerAtPeace()
  local rules = Rules.Player
  return game.YearsPlayed < Realm.ByDifficulty(rules.PeaceYears) and Realm.PlayerPlaces() < Realm.ByDifficulty(rules.PeaceBelowPlaces)
end

-- In peace, and between the years in which they come in earnest. Who has a defeat to avenge waits for neither.
local function isPlayerOnlyRaided(king)
  if Realm.IsAvenger(king, game.CurrentKing) then return false end
  local yearsOpen = game.YearsPlayed - Realm.ByDifficulty(Rules.Player.PeaceYears)
  return isPlayerAtPeace() or yearsOpen > 0 and yearsOpen % Realm.ByDifficulty(Rules.Player.EveryYears) ~= 0
end

local function isFoe(king) return king:GetCloseness(game.CurrentKing) <= Rules.Want.FoeUpTo end

-- How many armies the player may meet this year. In peace it is one; in his first year only from whom he has made his foe,
-- or where he has left too few: `target`, or nil.
local function armiesThisYear(council, target)
  if isPlayerOnlyRaided(council.king) then
    return (game.YearsPlayed > 0 or isFoe(council.king) or target and council.survey:IsHeldByFew(target)) and 1 or 0
  end
  local rules = Rules.Player
  local more = Realm.IsAvenger(council.king, game.CurrentKing) and Realm.ByDifficulty(rules.AvengersArmies) or 0
  local placesForArmy = Realm.IsPlayerFeared() and rules.PlacesWhenFeared or rules.PlacesForArmy
  local wanted = Realm.ByDifficulty(rules.ArmiesAYear) + floor(Realm.PlayerPlaces() / placesForArmy) + more
  return min(wanted, Realm.ByDifficulty(rules.MostArmies))
end

-- Whom the player has beaten off keeps away for some time, and so do all from the place where it was. Not when they fear
-- him: then they give him no rest.
local function isRepulsed(placeOrKing, years)
  local repulse = Leagues.LastRepulse(placeOrKing)
  return repulse and game.CurrentYear - repulse.year < years and not Realm.IsPlayerFeared()
end

-- Each king once a year. They set out one after another, in some years sooner than in others.
local function mayAttackPlayer(council, target)
  if Realm.HasAttackedPlayer(council.king) then return false end
  if target and target.name == council.order then return Realm.AttacksOnPlayer() == 0 end
  local rules, months = Rules.Player, game.CurrentMonth - Rules.Player.QuietMonths
  local most = armiesThisYear(council, target)
  local sooner = game.CurrentYear * 3 % rules.SpreadMonths
  local soFar = months > 0 and floor((most * months + sooner) / rules.SpreadMonths) or 0
  return Realm.AttacksOnPlayer() < min(most, soFar)
end

-- Most councils don't think of attacking a friend. Those who fear the player waver before they come for him (see
-- Leagues.Drift), but seldom fight each other any more.
local function isSpared(king, otherName)
  if king.Enemy:Contains(otherName) or Realm.IsMaster(king) then return false end
  if Realm.IsPlayerFeared() then
    if otherName == game.CurrentKing then return king:GetCloseness(otherName) >= Rules.Closeness.WaversFrom end
    return not Realm.Chance(Rules.Attack.OnFellow)
  end
  if otherName == game.CurrentKing and isRepulsed(king.Name, Realm.ByDifficulty(Rules.Player.RepulsedYears)) then return true end
  if not Leagues.AreFriends(king, otherName) then return false end
  return not Realm.Chance(otherName == game.CurrentKing and Rules.Attack.OnFriendlyPlayer or Rules.Attack.OnFriend)
end

-- The factors of want that hold for all places of one king.
local function grudge(council, otherName)
  local rules, king = Rules.Want, council.king
  if Realm.IsGod(otherName) or isSpared(king, otherName) then return 0 end
  local closeness = king:GetCloseness(otherName)
  local factor = closeness <= rules.FoeUpTo and rules.Foe or 1
  if closeness >= KingInfo.FriendsCloseness and not council.isMaster then
    factor = rules.Friend
  elseif otherName == game.CurrentKing and (not isPlayerAtPeace() or mayAttackPlayer(council)) then
    factor = max(factor, Realm.ByDifficulty(rules.Player))
  end
  if otherName == game.CurrentKing and Realm.IsPlayerFeared() then factor = factor * rules.FearedPlayer end
  if king.Enemy:Contains(otherName) then
    factor = factor * (council.isTrueToPlayer and rules.EnemyOfPlayer or rules.EnemyKing)
  end
  if kings[otherName].Citys.Count <= rules.SmallRealmUpTo then
    factor = factor * (otherName == game.CurrentKing and Realm.ByDifficulty(Rules.Player.SmallRealm) or rules.SmallRealm)
  end
  return factor
end

-- A captured ruler ends the campaign: his seat is the last that they come for. But no foe next door overlooks that he sits
-- there nearly alone, unless the game is easy.
local function isSparedSeat(council, target)
  if target.king ~= game.CurrentKing or not council.survey:IsSeat(target) then return false end
  local rules, places = Rules.Player, Realm.PlayerPlaces()
  local isTempting = isFoe(council.king) and council.survey:IsHeldByFew(target)
  if isTempting and places <= Realm.ByDifficulty(rules.OpenSeatSparedAbove) then return false end
  return places > rules.SeatSparedAbove or game.YearsPlayed < Realm.ByDifficulty(rules.SeatSparedYears)
end

-- Whom the player can send there from next door in time, if one stays in each place.
local function findRelief(survey, target)
  local relief = {}
  for _, neighbour in ipairs(survey:Neighbours(target)) do
    local garrison = neighbour.king == target.king and survey:Garrison(neighbour) or {}
    for i = 2, #garrison do relief[#relief + 1] = garrison[i] end
  end
  return Realm.First(Realm.Rank(relief, "power"), Rules.Player.Relief)
end

-- 0 for what is never a target.
local function want(council, target, ownNeighbours)
  if target.name == council.order then return Rules.Order.Want end
  if game:CheckIsFuben(target.name) or isSparedSeat(council, target) then return 0 end
  if target.king == game.CurrentKing and not council.isMaster and isRepulsed(target.name, Rules.Player.HeldYears) then return 0 end
  local rules, survey = Rules.Want, council.survey
  local sum = 1 + rules.OwnNeighbour * ownNeighbours
  if target.king == "" then return sum * rules.NoOwner end

  council.grudges[target.king] = council.grudges[target.king] or grudge(council, target.king)
  if council.prizes[target.name] then sum = sum * rules.EnemyCity end
  if survey:Size(target) > rules.StrongholdAbove then sum = sum * rules.Stronghold end
  if target.king == game.CurrentKing and not council.isMaster then -- who comes so seldom wants a war worth the way
    sum = sum * (survey:Size(target) + #findRelief(survey, target))
  end
  return sum * council.grudges[target.king]
end

-- Every own place with every foreign neighbour, the best first: { from, target, worth }.
local function makePlans(council)
  local survey, base, plans, ownNeighbours, wants = council.survey, Rules.Want.BasePower, {}, {}, {}
  for _, from in ipairs(council.places) do
    for _, target in ipairs(survey:Neighbours(from)) do
      if survey:IsForeign(target, council.name) then
        plans[#plans + 1] = { from = from, target = target, worth = 0 }
        ownNeighbours[target] = (ownNeighbours[target] or 0) + 1
      end
    end
  end
  for _, plan in ipairs(plans) do
    local target = plan.target
    wants[target] = wants[target] or want(council, target, ownNeighbours[target])
    if wants[target] > 0 then -- to read the garrisons takes the most time
      local ours = Forecast.Power(survey:Spares(plan.from, target, ArmyInfo.MostGenerals))
      plan.worth = wants[target] * (base + ours) / (base + Forecast.Power(survey:Garrison(target)))
    end
  end
  return Realm.Rank(Realm.Filter(plans, function(plan) return plan.worth > 0 end), "worth")
end

-- Nobody else's land is taken under a scholar's command.
local function hasLeader(army)
  for _, fighter in ipairs(army) do
    if fighter.strength >= Rules.Attack.LeaderStrength then return true end
  end
  return false
end

local function inArmies(fighters)
  local size, armies = ArmyInfo.MostGenerals, {}
  for first = 1, #fighters, size do armies[#armies + 1] = { unpack(fighters, first, min(first + size - 1, #fighters)) } end
  return armies
end

-- One army, of the fewest and weakest who make a war that can go either way once help has come. So nobody rides alone, but
-- to a place that a single man holds far from all others.
local function musterAgainstPlayer(council, spares, target)
  if not mayAttackPlayer(council, target) then return end
  local rules, defenders = Rules.Player, council.survey:Defenders(target, findRelief(council.survey, target))
  if Realm.AttacksOn(target.record) > 0 or #spares < Rules.Attack.Least then return end
  local least = council.survey:IsSeat(target) and Realm.ByDifficulty(rules.LeastForSeat) or 1
  while game.Difficulty > 0 and WorldMapControl.IsOutnumbered(least, #defenders) do least = least + 1 end
  local isRaid = isPlayerOnlyRaided(council.king) and (game.Difficulty == 0 or not council.survey:IsHeldByFew(target))
  local caution = isRaid and Realm.Draw(rules.RaidCaution) or Realm.ByDifficulty(rules.Caution) + Realm.Draw(rules.Misjudged)
  for size = least, min(#spares, ArmyInfo.MostGenerals, council.survey:Size(target) + Realm.ByDifficulty(rules.Outnumber)) do
    for first = #spares - size + 1, 1, -1 do
      local army = { unpack(spares, first, first + size - 1) }
      if hasLeader(army) and Forecast.Needed({ army }, defenders, caution) then return { army } end
    end
  end
end

-- One army of all who can leave: the player's garrison turns a small one back.
local function musterHost(council, spares, target)
  if Realm.AttacksOnPlayer() * Rules.Master.Months >= game.CurrentMonth then return end
  local defenders = council.survey:Defenders(target)
  if WorldMapControl.IsOutnumbered(#spares, #defenders) then return end
  return Forecast.Needed({ spares }, defenders, Rules.Master.Caution) and { spares } or nil
end

local function hasMen(fighter) return Realm.Men(fighter.general) >= Rules.March.MenForGeneral end

-- The armies that carry out the plan, or nil.
local function muster(council, plan)
  local rules, survey, target = Rules.Attack, council.survey, plan.target
  local spares = Realm.Filter(survey:Spares(plan.from, target, rules.Most), hasMen)
  if #spares == 0 or #survey:ArmiesBound(target, council.name) > 0 then return end
  if target.king == "" then
    return { { spares[1] } }
  end
  local isOrdered = target.name == council.order
  if target.record.Rate == rules.CapitalRate and game.YearsPlayed < rules.CapitalYears and not isOrdered then return end
  if target.king == game.CurrentKing then
    return council.isMaster and musterHost(council, spares, target) or musterAgainstPlayer(council, spares, target)
  end
  local isPromised = council.isTrueToPlayer and council.king.Enemy:Contains(target.king)
  if not (council.isBold or isPromised or isOrdered) or #spares < rules.Least or not hasLeader(spares) then return end

  local needed = Forecast.Needed(inArmies(spares), survey:Defenders(target), isOrdered and Rules.Order.Caution or council.caution)
  if not needed then return end
  needed = max(needed, rules.Least)
  local seats = ceil(needed / ArmyInfo.MostGenerals) * ArmyInfo.MostGenerals
  return inArmies(Realm.First(spares, min(needed + rules.Extra, seats)))
end

-- What comes of it between the kings, and what the player hears.
local function declare(council, plan, commander)
  local king, target = council.king, plan.target
  if target.king == "" then return end
  if target.king == game.CurrentKing then
    return News.WarnOfAttack(commander, plan.from.name, target.name, Leagues.TurnOnPlayer(king))
  end
  Leagues.March(king, kings[target.king])
  if king:CheckIsAlliance(game.CurrentKing) and king.Enemy:Contains(target.king) then
    return News.TellNext(Realm.Line("AllyMarches", Realm.StateOf(council.name), Realm.StateOf(target.king), target.name))
  end
  News.TellOfMarch(commander, target)
end

-- Whom the player has beaten sends men from next door to the places beside him that too few hold. To where those leave,
-- others gather.
local function mendBorder(council)
  local survey, isBesideVictor = council.survey, {}
  if Realm.ByDifficulty(Rules.Guard.BesideVictor) == 0 or not Realm.IsAvenger(council.king, game.CurrentKing) then return end
  for _, place in ipairs(council.places) do
    for _, neighbour in ipairs(survey:Neighbours(place)) do
      isBesideVictor[place] = isBesideVictor[place] or neighbour.king == game.CurrentKing
    end
  end
  for _, place in ipairs(Realm.Filter(council.places, function(one) return isBesideVictor[one] end)) do
    for _, neighbour in ipairs(survey:Neighbours(place)) do
      local lacking = neighbour.king == council.name and survey:Guard(place) - survey:CountDefenders(place) or 0
      local spares = lacking > 0 and Realm.Filter(survey:Spares(neighbour, nil, min(lacking, ArmyInfo.MostGenerals)), hasMen) or {}
      if #spares > 0 then survey:Send(spares, neighbour, place) end
    end
  end
end

local function attack(council, plans)
  for _, plan in ipairs(Realm.First(plans, Rules.Attack.Plans)) do
    local armies = muster(council, plan)
    if armies then
      local commander
      for _, army in ipairs(armies) do
        local leader = council.survey:Send(army, plan.from, plan.target)
        commander = commander or leader
      end
      if plan.target.name == council.order then Leagues.EndOrder(council.name) end
      declare(council, plan, commander)
      return true
    end
  end
  return false
end

-- Where the best plans start from, and the places that lack their guard.
local function findGoals(council, plans)
  local rules, survey, goals, isPlanned, isRally = Rules.Gathering, council.survey, {}, {}, {}
  local most = 1 + floor(#council.places / rules.PlacesForRally)
  for _, plan in ipairs(plans) do
    if #goals == most or plan.worth * rules.WorthParts < plans[1].worth then break end
    if not isPlanned[plan.target] and not isRally[plan.from] then isRally[plan.from], goals[#goals + 1] = true, plan.from end
    isPlanned[plan.target] = true
  end
  for _, place in ipairs(council.places) do
    if not isRally[place] and survey:IsHeldByFew(place) then goals[#goals + 1] = place end
  end
  return goals
end

-- The own places from which a goal can be reached through own land, the nearest first, and the next stop of each.
local function findWays(council, goals)
  local reached, nextStop = { unpack(goals) }, {}
  for _, goal in ipairs(goals) do nextStop[goal] = goal end
  for _, place in ipairs(reached) do -- it grows meanwhile
    for _, neighbour in ipairs(council.survey:Neighbours(place)) do
      if neighbour.king == council.name and not nextStop[neighbour] then
        nextStop[neighbour], reached[#reached + 1] = place, neighbour
      end
    end
  end
  return reached, nextStop
end

-- Whoever is too many in one place goes next door, where the fewest are.
local function spread(council)
  local most, survey = Rules.Gathering.MostDefenders, council.survey
  for _, place in ipairs(council.crowded) do
    local refuge, least = nil, most
    for _, neighbour in ipairs(survey:Neighbours(place)) do
      local count = neighbour.king == council.name and survey:CountDefenders(neighbour) or most
      if count < least then refuge, least = neighbour, count end
    end
    local room = min(survey:Size(place) - most, most - least, ArmyInfo.MostGenerals)
    local spares = refuge and survey:Spares(place, nil, room) or {}
    if #spares > 0 then survey:Send(spares, place, refuge) end
  end
end

local function gather(council, plans)
  local rules, survey = Rules.Gathering, council.survey
  local goals = findGoals(council, plans)
  local reached, nextStop = findWays(council, goals)
  local moves = 0
  for i = #reached, #goals + 1, -1 do
    if moves == rules.Moves then return end
    local from = reached[i]
    local room = rules.MostDefenders - survey:CountDefenders(nextStop[from])
    local spares = survey:Spares(from, nil, min(room, ArmyInfo.MostGenerals))
    if #spares > 0 then
      survey:Send(spares, from, nextStop[from])
      moves = moves + 1
    end
  end
end

function Council.Hold(kingName, survey)
  local rules, king = Rules.Attack, kings[kingName]
  local council = { survey = survey or Survey.New(), king = king, name = kingName, places = {}, grudges = {} }
  for _, name in pairs(king.Citys) do table.insert(council.places, council.survey:Place(name)) end
  council.prizes, council.order = Realm.SetOf(king.EnemyCity), Leagues.OrderedPlace(kingName)
  council.crowded = Realm.Filter(council.places, function(place) return council.survey:IsCrowded(place) end)
  council.isMaster = Realm.IsMaster(king)
  local isCrowded = #council.crowded > 0
  council.isBold = isCrowded or council.isMaster or Realm.Chance(rules.Bold + floor(#council.places / rules.PlacesForBold))
  council.isTrueToPlayer = king:CheckIsAlliance(game.CurrentKing) and Realm.Chance(rules.ForPlayer)
  council.caution = Realm.Draw(rules.Caution)

  mendBorder(council)
  local plans = makePlans(council)
  if attack(council, plans) then return end
  spread(council)
  gather(council, plans)
end
