-- Each second on the map: people recover, armies under way think again, one king holds council, and news spreads.
local game = GamePublic.Instance
local data = game.DataManager
local generals, places, kings, armies = data.Generals, data.Citys, data.Kings, data.Armys
local min, max = math.min, math.max

local function isTooWeak(general) return general.CurHP * 100 < general.BaseHP * Rules.Recovery.MenFromHP end

-- Why somebody there gets no men, though reservists wait beside him.
function Realm.WhyUnfilled(placeName)
  for _, general in ipairs(game.IsHelper and Realm.Generals(places[placeName].Generals) or {}) do
    local lacksMen = Realm.Men(general) < general.SoldierMax + general.KnightMax
    if lacksMen and isTooWeak(general) then return Realm.Line("Unfilled", general.Name) end
  end
  return ""
end

local function fillUp(general, placeName)
  local knights, soldiers = general.KnightCur, general.SoldierCur
  local saddles, ranks = general.KnightMax - knights, general.SoldierMax - soldiers
  if isTooWeak(general) then return end
  if not game.IsHelper and general.King == game.CurrentKing then return end
  local place = places[placeName]
  local men = min(Rules.Recovery.Men, place.Reservist, saddles + ranks)
  if men <= 0 then return end
  local mounted = min(men, saddles)
  general.KnightCur, general.SoldierCur = knights + mounted, soldiers + men - mounted
  place.Reservist = place.Reservist - men
end

local function tend(general)
  local placeName = general.City
  if placeName == "" or general.Status ~= Realm.Serving then return end
  local captor = general.Prisoner
  if captor ~= "" and captor == general.King then -- his own side has taken the prison
    general.Prisoner, captor = "", ""
    general.City = placeName
  end
  local rules = Rules.Recovery
  local lacking = general:Rest(rules.Parts, rules.Rest, rules.Morale, rules.MoraleBelow)
  if lacking > 0 and captor == "" then fillUp(general, placeName) end
end

local function findRefuge(survey, column) return survey:Place(column.army.ArmyCtrl:FindRefuge()) end

local function wouldFall(survey, goal, kingName, caution, relief)
  return Forecast.Needed(survey:ArmiesBound(goal, kingName), survey:Defenders(goal, relief), caution) ~= nil
end

local function attackersOf(survey, goal, kingName)
  local attackers = {}
  for _, army in ipairs(survey:ArmiesBound(goal, kingName)) do
    for _, fighter in ipairs(army) do attackers[#attackers + 1] = fighter end
  end
  return attackers
end

local function isHopeless(defenders, attackers)
  return not Forecast.Needed({ attackers }, defenders, Rules.Player.TurnBackCaution)
end

-- The player's governor would surely hold it. Reckoned once in a second for all who come together.
local function isTooStrong(survey, playersPlace, kingName)
  playersPlace.held = playersPlace.held or {}
  if playersPlace.held[kingName] == nil then
    local attackers = attackersOf(survey, playersPlace, kingName)
    playersPlace.held[kingName] = isHopeless(survey:Defenders(playersPlace), attackers)
  end
  return playersPlace.held[kingName]
end

-- The last of the player's defenders without whom they would still come, or nil.
local function findDeterrent(survey, goal, kingName)
  if not isTooStrong(survey, goal, kingName) then return end
  local attackers, defenders = attackersOf(survey, goal, kingName), survey:Defenders(goal)
  for i = #defenders, 1, -1 do
    local defender = table.remove(defenders, i)
    if not isHopeless(defenders, attackers) then return defender.general end
    table.insert(defenders, i, defender)
  end
end

local function isInVain(survey, column, goal)
  if Realm.LacksMen(column.army) then return true end
  if goal.king == game.CurrentKing and not Realm.IsMaster(kings[column.king]) then
    return isTooStrong(survey, goal, column.king)
  end
  return not wouldFall(survey, goal, column.king, Rules.March.TurnBackCaution)
end

-- All but the ruler go their own ways.
local function dismiss(army)
  local kingName, commander, goal = army.King, army.Major, army.CityTo
  for _, general in ipairs(Realm.Generals(army.Generals)) do
    if general.Name ~= kingName then general:JoinToTheKing("") end
  end
  if commander ~= kingName then News.TellOfFlight(kingName, commander, goal) end
end

-- The beaten have no way home. Only a ruler gets there, in disguise; without land his reign is over.
local function scatter(army)
  local king, ruler = kings[army.King], generals[army.King]
  dismiss(army)
  if army.Generals.Count == 0 then return end
  if king.Citys.Count == 0 then
    local others = Realm.Filter(armies:ToTable(), function(other)
      return other.King == king.Name and other.State ~= Realm.Removed and Realm.IsBeatenBeforePlayer(other)
    end)
    for _, other in ipairs(others) do dismiss(other) end -- or each would bring forth an heir for a moment
    WorldMapControl.SetKingOver(king.Name)
    if army.Generals.Count > 0 then ruler:JoinToTheKing("") end -- no event has taken care of him
    return
  end
  for _, place in ipairs(Realm.Places(king.Citys)) do
    if place.Generals.Count < place.GeneralMax then return army.ArmyCtrl:EnterCity(place.Name) end
  end
end

local function turnAside(army)
  local home = army.ArmyCtrl:FindRefuge()
  if home ~= "" then return army.ArmyCtrl:MoveToCity(home) end
  scatter(army)
end

local function isAtGate(army) return (army.Position - places[army.CityTo].Pos).Length < Rules.March.GateUnits end

-- A flight may end within a second at the player's gate, where nobody knocks who has no men left.
function WorldMapState.OnUpdate()
  local beaten = Realm.Filter(armies:ToTable(), function(army)
    return army.State == Realm.Retreating and Realm.IsBeatenBeforePlayer(army) and isAtGate(army)
  end)
  for _, army in ipairs(beaten) do
    if army.State ~= Realm.Removed then turnAside(army) end -- else its king's realm has ended with the one before
  end
end

-- Where it should go instead of attacking, or nil. An army that set out last year is not counted in this year's attacks on
-- the player, and so may not arrive.
local function findWayBack(survey, column, goal)
  local home = survey:Place(column.army.CityFrom)
  local hasHome = home and home.king == column.king
  if hasHome then
    local isLate = goal.king == game.CurrentKing and not Realm.IsMaster(kings[column.king]) and Realm.AttacksOn(goal.record) == 0
    if isLate or survey:AreAllies(column.king, goal.king) then return home end
  end
  if isInVain(survey, column, goal) then return hasHome and home or findRefuge(survey, column) end
end

-- Against the player a place is only to have a chance.
local function needsRelief(survey, goal, kingName, relief)
  local isPlayers = kingName == game.CurrentKing
  local caution = isPlayers and Realm.ByDifficulty(Rules.Player.ReliefCaution) or Rules.March.ReliefCaution
  return wouldFall(survey, goal, kingName, caution, relief)
end

-- The player meets no more of them than that takes.
local function relieveFromPlayer(survey, relief, goal)
  local count = 1
  while needsRelief(survey, goal, game.CurrentKing, Realm.First(relief, count)) do count = count + 1 end
  return Realm.First(relief, count)
end

local function relieve(survey, column, goal)
  if not needsRelief(survey, goal, column.king) then return end
  local spot = goal.record.Pos
  local distance = (column.army.Position - spot).Length
  for _, place in ipairs(survey:Neighbours(goal)) do
    if place.king == goal.king and (place.record.Pos - spot).Length < distance then
      local relief = survey:Spares(place, nil, ArmyInfo.MostGenerals)
      if #relief > 0 and not needsRelief(survey, goal, column.king, relief) then
        if column.king == game.CurrentKing then relief = relieveFromPlayer(survey, relief, goal) end
        return survey:Send(relief, place, goal)
      end
    end
  end
end

local function watch(survey, column)
  local state, goal = column.army.State, survey:Place(column.to)
  if not goal or state ~= Realm.Standing and state ~= Realm.Marching then return end
  local isAttack = goal.king ~= "" and goal.king ~= column.king
  if column.king ~= game.CurrentKing then
    local elsewhere = state == Realm.Standing and findRefuge(survey, column)
      or isAttack and findWayBack(survey, column, goal)
      or survey:AreAllies(column.king, goal.king) and findRefuge(survey, column) -- whose home is lost
    if elsewhere then
      if isAttack and goal.king == game.CurrentKing then
        News.CallAttackOff(column.king, goal.name, findDeterrent(survey, goal, column.king))
      end
      return survey:Redirect(column, elsewhere)
    end
    if Realm.IsBeatenBeforePlayer(column.army) then return scatter(column.army) end
    -- It waited for room in a place that has since been lost.
    if state == Realm.Standing and goal.king ~= column.king then return survey:Redirect(column, goal) end
  end
  if isAttack and goal.king == game.CurrentKing and state == Realm.Marching then
    Survey.SlowDown(column.army)
    News.WarnOfColumn(column)
  end
  if not isAttack or not Realm.IsComputer(goal.king) then return end
  if column.king == game.CurrentKing and state == Realm.Marching then Leagues.PlayerMarches(goal.king) end
  relieve(survey, column, goal)
end

local function leastVoices(kingName)
  if not Realm.IsComputer(kingName) then return 0 end
  local toAvenge = Realm.IsAvenger(kings[kingName], game.CurrentKing) and Realm.ByDifficulty(Rules.Player.AvengersVoices) or 0
  return max(toAvenge, Leagues.OrderedPlace(kingName) and Rules.Order.Voices or 0)
end

-- Drawn by place: large realms act often, and so do crowded ones and whoever has a defeat by the player to avenge, or is
-- sent to war by an event, however little land he has. The player's places don't count, or the others would think the less the
-- more he rules.
local function drawCouncil(survey)
  local rulers, thinks = {}, {}
  for _, place in ipairs(survey:All()) do
    local kingName = place.king
    if thinks[kingName] == nil then thinks[kingName] = Realm.IsComputer(kingName) end
    if thinks[kingName] then
      for _ = 1, survey:IsCrowded(place) and Rules.Gathering.CrowdVoices or 1 do rulers[#rulers + 1] = kingName end
    end
  end
  for _, kingName in ipairs(data:GetKingList():ToTable()) do
    for _ = kings[kingName].Citys.Count + 1, leastVoices(kingName) do rulers[#rulers + 1] = kingName end
  end
  return Realm.Pick(rulers)
end

function OnMonthPassed.OnMonthPassed()
  for _, general in pairs(generals) do tend(general) end
  News.TellOfTime()
  News.WatchLand()
  News.WatchHeir()
  News.WatchLoyalty()

  local survey = Survey.New()
  News.WatchPlaces(survey)
  News.WatchArmies(survey.columns)
  News.WatchSieges(survey.columns)
  for i = 1, #survey.columns do watch(survey, survey.columns[i]) end

  local kingName = drawCouncil(survey) -- one a second, since it costs the most
  if kingName then Council.Hold(kingName, survey) end
end
