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

-- Home, if a way is open; else beside the road, where nobody runs into them, until the year ends (see YearEnd.lua).
local function turnAside(army, goal)
  local home = army.ArmyCtrl:FindRefuge()
  if home ~= "" then return army.ArmyCtrl:MoveToCity(home) end
  local way = goal.Pos - army.Position
  army.Position = army.Position + Vector3(-way.y, way.x, 0) * (Rules.March.AsideUnits / max(way.Length, 1))
  army.ArmyCtrl:Standby()
end

-- A flight may end within a second at the player's gate, where nobody knocks who has no men left.
function WorldMapState.OnUpdate()
  for _, army in pairs(armies) do
    if army.State == Realm.Retreating and Realm.IsBeatenBeforePlayer(army) then
      local goal = places[army.CityTo]
      if (army.Position - goal.Pos).Length < Rules.March.GateUnits then turnAside(army, goal) end
    end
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
    local isBeaten = Realm.IsBeatenBeforePlayer(column.army)
    if isBeaten and state == Realm.Standing then return end -- until the year ends
    local elsewhere = state == Realm.Standing and findRefuge(survey, column)
      or isAttack and findWayBack(survey, column, goal)
      or survey:AreAllies(column.king, goal.king) and findRefuge(survey, column) -- whose home is lost
    if elsewhere then
      if isAttack and goal.king == game.CurrentKing then
        News.CallAttackOff(column.king, goal.name, findDeterrent(survey, goal, column.king))
      end
      return survey:Redirect(column, elsewhere)
    end
    if isBeaten then return turnAside(column.army, goal.record) end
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

-- Drawn by place: large realms act often, and so do crowded ones and whoever has a defeat by the player to avenge, however
-- little land that has left him. The player's places don't count, or the others would think the less the more he rules.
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
    local isAvenger = Realm.IsComputer(kingName) and Realm.IsAvenger(kings[kingName], game.CurrentKing)
    for _ = kings[kingName].Citys.Count + 1, isAvenger and Realm.ByDifficulty(Rules.Player.AvengersVoices) or 0 do
      rulers[#rulers + 1] = kingName
    end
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
