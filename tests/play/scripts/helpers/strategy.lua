-- Where a good player would march next. It only reads the world:   local strategy = play.run("helpers/strategy.lua")
local strategy = {}
local game = GamePublic.Instance
local data = game.DataManager
local ArmySize, Most = 5, 40 -- generals in an army, and in one attack
local Guards = 3 -- who stay with the king
local Odds = 1.2 -- of our strength to theirs
local Standing, Removed = 0, 4 -- states of an army

local function me() return data:GetKingInfo(game.CurrentKing) end

local function records(names, find)
  local list = {}
  for i, name in ipairs(play.values(names)) do list[i] = find(data, name) end
  return list
end
local function generals(names) return records(names, data.GetGeneralInfo) end
local function cities(names) return records(names, data.GetCityInfo) end
local function neighbours(city) return cities(MyPathfinding.VisibleNeighbours(city.Name)) end

-- The figures that a general's row shows, weighed as a computed war weighs them.
local function strength(general, moreMen)
  return general.CurHP + general.CurMP / 2 + 2 * general.Strength
    + 3 * (general.SoldierCur + general.KnightCur + (moreMen or 0))
end

local function total(names)
  local sum = 0
  for _, general in ipairs(generals(names)) do sum = sum + strength(general) end
  return sum
end

-- The strength of that king's armies on their way to the city, or nil. Beaten ones stand before it for good.
local function comingTo(city, king)
  local sum
  for _, army in ipairs(play.values(data.Armys)) do
    local isOnItsWay = army.State ~= Removed and (army.State ~= Standing or city.King == king)
    if isOnItsWay and army.King == king and army.CityTo == city.Name then
      sum = (sum or 0) + total(army.Generals)
    end
  end
  return sum
end

local function isFoe(city)
  return city.King ~= game.CurrentKing and not game.ListGod:Contains(city.King) and not game:CheckIsFuben(city.Name)
    and not me():CheckIsAlliance(city.King)
end

-- The nearest places of others, also beyond those that belong to nobody.
local function foes(city)
  local seen, open, found = { [city.Name] = true }, { city }, {}
  for _, place in ipairs(open) do -- it grows meanwhile
    for _, other in ipairs(neighbours(place)) do
      if not seen[other.Name] then
        seen[other.Name] = true
        if other.King == "" then open[#open + 1] = other elseif isFoe(other) then found[#found + 1] = other end
      end
    end
  end
  return found
end

-- Who may leave the city, the strongest first: { name, strength }, with ranks that the reservists have filled. One man
-- stays, unless the city lies far from every foe and men are few.
local function spares(city)
  local men, reservists, garrison = {}, city.Reservist, generals(city.Generals)
  for _, general in ipairs(garrison) do
    if general.Name ~= game.CurrentKing and general.CurHP > 0.6 * general.BaseHP then men[#men + 1] = general end
  end
  table.sort(men, function(a, b) return strength(a) > strength(b) end)
  local isKept = #foes(city) > 0 or me().Generals.Count > 2 * me().Citys.Count
  if #men == #garrison and isKept then table.remove(men) end
  if city.Name == data:GetGeneralInfo(game.CurrentKing).City then -- with him the realm is lost
    for _ = 1, Guards do table.remove(men) end
  end
  for i, general in ipairs(men) do
    local more = math.min(reservists, general.SoldierMax + general.KnightMax - general.SoldierCur - general.KnightCur)
    reservists, men[i] = reservists - more, { name = general.Name, strength = strength(general, more) }
  end
  return men
end

-- As many as it takes, in their order. Answers their names and their strength.
local function muster(men, needed, most)
  local names, sum = {}, 0
  for i = 1, math.min(most, #men) do
    if sum > needed then break end
    names[i], sum = men[i].name, sum + men[i].strength
  end
  return names, sum
end

-- The places to attack, the weakest first: { city, needed, from, sum }. `from` is the own place that can send most.
local function targets(own)
  local list, byName = {}, {}
  for _, from in ipairs(own) do
    local _, sum = muster(spares(from), math.huge, Most)
    for _, city in ipairs(foes(from)) do
      local target = byName[city.Name]
      if not target then
        target = { city = city, needed = Odds * (total(city.Generals) + (comingTo(city, city.King) or 0)), sum = -1 }
        list[#list + 1], byName[city.Name] = target, target
      end
      if sum > target.sum then target.from, target.sum = from, sum end
    end
  end
  table.sort(list, function(a, b) return a.needed < b.needed end)
  return list
end

-- Whether an army on the road between two own places meets nobody.
local function isSafe(from, to)
  for _, point in ipairs(play.values(MyPathfinding.GetRoute(from.Name, to.Name))) do
    local city = MyPathfinding.GetCityName(point, 1)
    local king = city ~= "" and data:GetCityInfo(city).King or ""
    if king ~= "" and king ~= game.CurrentKing then return false end
  end
  return true
end

-- The nearest men who have nothing better to do.
local function reinforce(own, isBusy, to)
  table.sort(own, function(a, b) return (a.Pos - to.Pos).Length < (b.Pos - to.Pos).Length end)
  for _, from in ipairs(own) do
    local men = isBusy[from.Name] and {} or spares(from)
    if #men > 0 and isSafe(from, to) then return { from = from, to = to, names = (muster(men, math.huge, ArmySize)) } end
  end
end

-- The other kings who can send a team to a tournament.
function strategy.countRivals()
  local count = 0
  for _, king in ipairs(play.values(data.Kings)) do
    if king.Name ~= game.CurrentKing and king.Generals.Count >= ArmySize then count = count + 1 end
  end
  return count
end

-- The next order: { from, to, names }, or nil. One place after the other, the weakest first, is attacked by all that it
-- takes, or by nobody until they have come together.
function strategy.order()
  local own, isBusy = cities(me().Citys), {}
  for _, target in ipairs(targets(own)) do
    local from = target.from
    if not comingTo(target.city, game.CurrentKing) and not isBusy[from.Name] then
      isBusy[from.Name] = true
      if target.sum > target.needed then
        return { from = from, to = target.city, names = (muster(spares(from), target.needed, Most)) }
      end
      local isLacking = target.sum + (comingTo(from, game.CurrentKing) or 0) < target.needed
      local order = isLacking and reinforce(own, isBusy, from)
      if order then return order end
    end
  end
end

return strategy
