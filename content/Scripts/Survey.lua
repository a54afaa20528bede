-- The map as the kings see it at one moment. A survey reads each place, garrison and army at most once, and only when
-- it is asked for; it lasts for one call from the game.
Survey = {}
Survey.__index = Survey

local game = GamePublic.Instance
local kings, places, armies, generals = game.DataManager.Kings, game.DataManager.Citys, game.DataManager.Armys, game.DataManager.Generals
local floor, min, max = math.floor, math.min, math.max

local function note(survey, army)
  local column = { army = army, king = army.King, to = army.CityTo }
  local bound = survey.bound[column.to] or {}
  bound[#bound + 1] = column
  survey.bound[column.to], survey.columns[#survey.columns + 1] = bound, column
end

-- `columns` are the armies in play: { army, king, to }.
function Survey.New()
  local survey = setmetatable({ places = {}, allies = {}, guards = {}, bound = {}, columns = {} }, Survey)
  for _, army in pairs(armies) do
    if army.State ~= Realm.Removed then note(survey, army) end
  end
  return survey
end

-- { record, name, king }, or nil.
function Survey:Place(name)
  local place = self.places[name]
  if place then return place end
  local record = places[name]
  place = record and { -- with room for what is read later: a table that grows is built anew
    record = record, name = name, king = record.King,
    neighbours = false, names = false, size = false, garrison = false, able = false, foreigners = false, least = false,
  }
  self.places[name] = place
  return place
end

-- Every place, in the registry's order.
function Survey:All()
  if not self.all then
    self.all = game.DataManager:GetCityList():ToTable()
    for i, name in ipairs(self.all) do self.all[i] = self:Place(name) end
  end
  return self.all
end

function Survey:Neighbours(place)
  if place.neighbours then return place.neighbours end
  local neighbours = Realm.Neighbours(place.name)
  for i = 1, #neighbours do neighbours[i] = self.places[neighbours[i]] or self:Place(neighbours[i]) end
  place.neighbours = neighbours
  return neighbours
end

function Survey:AreAllies(kingName, otherName)
  local allies = self.allies[kingName]
  if not allies then
    local king = kings[kingName]
    allies = king and Realm.SetOf(king.Alliance) or {}
    self.allies[kingName] = allies
  end
  return allies[otherName]
end

function Survey:IsForeign(place, kingName) return place.king ~= kingName and not self:AreAllies(kingName, place.king) end

-- Where its ruler is.
function Survey:IsSeat(place) return place.king ~= "" and generals[place.king].City == place.name end

local function namesIn(place)
  place.names = place.names or place.record.Generals
  return place.names
end

-- Of its garrison.
function Survey:Size(place)
  place.size = place.size or namesIn(place).Count
  return place.size
end

-- With more than a place should keep: its king then attacks whom he can beat, or sends them elsewhere.
function Survey:IsCrowded(place) return self:Size(place) > Rules.Gathering.MostDefenders end

function Survey:Garrison(place)
  place.garrison = place.garrison or Forecast.Fighters(namesIn(place))
  return place.garrison
end

local none = {}

-- The fighters of each army of that king which is bound for the place.
function Survey:ArmiesBound(place, kingName)
  local bound = {}
  for _, column in ipairs(self.bound[place.name] or none) do
    if column.king == kingName then
      column.fighters = column.fighters or Forecast.Fighters(column.army.Generals)
      bound[#bound + 1] = column.fighters
    end
  end
  return bound
end

function Survey:IsPlayersGoal(place)
  for _, column in ipairs(self.bound[place.name] or none) do
    if column.king == game.CurrentKing then return true end
  end
  return false
end

function Survey:IsThreatened(place)
  for _, column in ipairs(self.bound[place.name] or none) do
    if column.king ~= place.king then return true end
  end
  return false
end

-- The garrison, then the owner's armies that are bound there, then `more`.
function Survey:Defenders(place, more)
  local groups, defenders = self:ArmiesBound(place, place.king), {}
  table.insert(groups, 1, self:Garrison(place))
  groups[#groups + 1] = more
  for _, group in ipairs(groups) do
    for _, fighter in ipairs(group) do defenders[#defenders + 1] = fighter end
  end
  return defenders
end

function Survey:CountDefenders(place)
  local count = self:Size(place)
  for _, column in ipairs(self.bound[place.name] or none) do
    if column.king == place.king then count = count + column.army.Generals.Count end
  end
  return count
end

-- The foreign places next door, each with how many its garrison calls for here: { place, guard }.
local function foreigners(survey, place)
  if place.foreigners then return place.foreigners end
  local rules, around, king, player = Rules.Guard, {}, kings[place.king], game.CurrentKing
  for _, neighbour in ipairs(survey:Neighbours(place)) do
    if survey:IsForeign(neighbour, place.king) and not Realm.IsGod(neighbour.king) then -- gods never march
      local isVictor = king and neighbour.king == player and Realm.IsAvenger(king, player)
      local guard = min(floor(survey:Size(neighbour) / (isVictor and 1 or rules.Parts)), rules.Most)
      if isVictor then guard = max(guard, Realm.ByDifficulty(rules.BesideVictor)) end
      around[#around + 1] = { place = neighbour, guard = guard }
    end
  end
  place.foreigners = around
  return around
end

-- A computer king with land enough does, until he holds half of all places: then he needs every man for the rest.
local function guardsHimself(survey, kingName)
  local guards, king = survey.guards, kings[kingName]
  if guards[kingName] == nil then
    guards[kingName] = Realm.IsComputer(kingName) and king.Citys.Count >= Rules.Guard.SeatFrom and not Realm.IsMaster(king)
  end
  return guards[kingName]
end

-- A pass on the way to such a king.
local function isGate(survey, place)
  if not guardsHimself(survey, place.king) or not place.record:IsPass() then return false end
  for _, neighbour in ipairs(survey:Neighbours(place)) do
    if neighbour.king == place.king and survey:IsSeat(neighbour) then return true end
  end
  return false
end

-- How many its king keeps there, whoever lives next door.
local function leastGuard(survey, place)
  if place.least then return place.least end
  local rules = Rules.Guard
  place.least = isGate(survey, place) and rules.Gate or rules.Least
  if survey:IsSeat(place) then
    place.least = rules.Seat + (guardsHimself(survey, place.king) and floor(kings[place.king].Citys.Count / rules.PlacesForSeat) or 0)
  end
  return place.least
end

-- Where such a king is, and the passes on the way to him.
function Survey:IsHeart(place) return guardsHimself(self, place.king) and leastGuard(self, place) > Rules.Guard.Least end

-- By fewer than such neighbours call for. In the heart of a realm nobody counts who has no men left.
function Survey:IsHeldByFew(place)
  local beaten = 0
  if self:IsHeart(place) then
    for _, general in ipairs(Realm.Generals(namesIn(place))) do
      if Realm.Men(general) < Rules.March.MenForGeneral then beaten = beaten + 1 end
    end
  end
  return self:CountDefenders(place) - beaten < self:Guard(place)
end

-- How many must stay there, if `target` (or nil) is to be attacked.
function Survey:Guard(place, target)
  local guard = leastGuard(self, place)
  for _, foreigner in ipairs(foreigners(self, place)) do
    if foreigner.place ~= target then guard = max(guard, foreigner.guard) end
  end
  return guard
end

-- A ruler isn't left with courtiers alone: the last of them who could lead an army stays.
local function keepCaptain(able)
  for i = #able, 1, -1 do
    if able[i].strength >= Rules.Attack.LeaderStrength then return table.remove(able, i) end
  end
end

-- The fighters who may leave, the strongest first; at most `most`.
function Survey:Spares(place, target, most)
  if self:Size(place) <= Rules.Guard.Least or self:IsThreatened(place) then return none end
  local count = min(self:Size(place) - self:Guard(place, target), most)
  if count <= 0 then return none end
  if not place.able then
    place.able = Realm.Rank(Realm.Filter(self:Garrison(place), function(fighter)
      return fighter.isHealthy and fighter.name ~= place.king
    end), "power")
    if self:IsSeat(place) and guardsHimself(self, place.king) then keepCaptain(place.able) end
  end
  return Realm.First(place.able, count)
end

local function strongest(fighters)
  local leader = fighters[1]
  for _, fighter in ipairs(fighters) do
    if fighter.strength > leader.strength then leader = fighter end
  end
  return leader.general
end

-- One army; answers the strongest man, who commands it. The player hears whom he will meet, while he can still turn back.
function Survey:Send(fighters, from, to)
  if from.king == to.king and self:IsPlayersGoal(to) then
    News.TellNext(Realm.Line("Relief", from.name, to.name))
  end
  local names = {}
  for i, fighter in ipairs(fighters) do
    names[i] = fighter.name
    fighter.general.City = ""
  end
  local leader = strongest(fighters)
  from.record:FindMajorWise()
  from.size, from.garrison, from.able = false, false, false
  local control = ArmyControl(from.king, from.name, leader.Name, "", 0, from.record.Pos, names, {})
  control:FindMajorWise()
  control:MoveToCity(to.name)
  note(self, control.ArmyInfo)
  if from.king == to.king then News.TellOfGathering(leader, #fighters, to) end
  if to.king == game.CurrentKing and from.king ~= to.king then
    Realm.CountAttack(to.record, kings[from.king])
    Survey.SlowDown(control.ArmyInfo)
  end
  return leader
end

-- Who comes for the player; also for a place that has become his only since.
function Survey.SlowDown(army)
  local control = army.ArmyCtrl
  control.m_runSpeed = 0 -- the usual one
  control.m_runSpeed = control.m_runSpeed * Rules.Player.AttackersPace / 100
end

-- Gives a column another goal.
function Survey:Redirect(column, to)
  if not column.army.ArmyCtrl:MoveToCity(to.name) then return end
  self.bound[column.to] = Realm.Filter(self.bound[column.to], function(other) return other ~= column end)
  column.to = to.name
  self.bound[to.name] = self.bound[to.name] or {}
  table.insert(self.bound[to.name], column)
end
