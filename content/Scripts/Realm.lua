-- Questions and small sums that all the rules share.
Realm = {}

local game = GamePublic.Instance
local data = game.DataManager
-- Fetching one of the game's objects or lists costs as much as reading six numbers. These last through every campaign.
local generals, places, gods = data.Generals, data.Citys, game.ListGod
local floor, ceil, min, max = math.floor, math.ceil, math.min, math.max

Realm.Serving, Realm.Free, Realm.Executed = "登", "野", "斩" -- a general's Status
Realm.Standing, Realm.Marching, Realm.Retreating, Realm.Removed = 0, 1, 3, 4 -- an army's State

-- Drops the fraction, toward 0.
function Realm.Divide(number, by)
  local quotient = number / by
  return quotient >= 0 and floor(quotient) or ceil(quotient)
end

function Realm.Within(number, range) return max(range.from, min(number, range.to)) end

function Realm.Toward(number, goal, rise, fall) return max(number - fall, min(goal, number + rise)) end

function Realm.Chance(percent) return Utility.RandomInt(0, 100) < percent end

function Realm.Draw(range) return Utility.RandomInt(range.from, range.to + 1) end

-- What the scripts keep under this name as long as the campaign lasts, also in a saved game: a table, empty at first. It
-- must be fetched at each use, since a loaded game brings its own.
function Realm.Kept(name)
  local memory = game.Memory
  memory[name] = memory[name] or {}
  return memory[name]
end

-- From 0 up to below `sides`: the same all year.
function Realm.YearsLot(sides)
  local luck = Realm.Kept("Luck")
  if luck.year ~= game.CurrentYear then luck.year, luck.lot = game.CurrentYear, Utility.RandomInt(0, 1000000) end
  return sides > 0 and luck.lot % sides or 0
end

-- Nil from an empty array.
function Realm.Pick(array) return #array > 0 and array[Utility.RandomInt(0, #array) + 1] or nil end

function Realm.ByDifficulty(figures) return figures[max(1, min(game.Difficulty + 1, #figures))] end

function Realm.Filter(array, isWanted)
  local wanted = {}
  for _, item in ipairs(array) do
    if isWanted(item) then wanted[#wanted + 1] = item end
  end
  return wanted
end

function Realm.First(array, count)
  local first = {}
  for i = 1, min(count, #array) do first[i] = array[i] end
  return first
end

function Realm.SetOf(list)
  local set = {}
  for _, item in pairs(list) do set[item] = true end
  return set
end

-- One below the other, without the empty ones.
function Realm.Lines(lines)
  return table.concat(Realm.Filter(lines, function(line) return line ~= "" end), "\n")
end

-- Sorts an array of tables by one field, the largest first. Equal ones keep their order.
function Realm.Rank(array, field)
  for last = 2, #array do
    local item, i = array[last], last
    while i > 1 and array[i - 1][field] < item[field] do array[i], i = array[i - 1], i - 1 end
    array[i] = item
  end
  return array
end

-- The records of a list of names, as an array.
local function recordsOf(registry, names)
  local records = names:ToTable()
  for i = 1, #records do records[i] = registry[records[i]] end
  return records
end

function Realm.Generals(names) return recordsOf(generals, names) end

function Realm.Men(general) return general.SoldierCur + general.KnightCur end

-- Too few to attack anybody.
function Realm.LacksMen(army)
  local men = 0
  for _, general in ipairs(Realm.Generals(army.Generals)) do men = men + Realm.Men(general) end
  return men < Rules.March.MenForGeneral * army.Generals.Count
end

-- Whether it has fled to a place of the player's, or lost its men on the way to attack it.
function Realm.IsBeatenBeforePlayer(army)
  local goal = places[army.CityTo]
  return goal and goal.King == game.CurrentKing and Realm.IsComputer(army.King) and Realm.LacksMen(army)
end

function Realm.Places(names) return recordsOf(places, names) end

-- Names.
function Realm.Neighbours(placeName) return MyPathfinding.VisibleNeighbours(placeName) end

-- The kings whose places touch this king's, as a set.
function Realm.Borders(king)
  local borders = {}
  for _, name in pairs(king.Citys) do
    for _, neighbour in ipairs(Realm.Neighbours(name)) do borders[places[neighbour].King] = true end
  end
  borders[king.Name], borders[""] = nil, nil
  return borders
end

-- He has lately lost a place or a battle to the other.
function Realm.IsAvenger(king, otherName) return king:GetCloseness(otherName) <= KingInfo.FoesCloseness end

function Realm.IsGod(kingName) return gods:Contains(kingName) end

-- The word on his flag, else his name.
function Realm.StateOf(kingName)
  local king = data.Kings[kingName]
  local flag = king and LuaDataManager.ThingsFlags[tostring(king.FlagNum)]
  return flag and flag.FLAGS ~= "" and flag.FLAGS or kingName
end

-- "秦之咸阳"; a tribe may bear its only place's name.
function Realm.PlaceOf(place)
  local state = Realm.StateOf(place.King)
  return (state ~= place.Name and state .. "之" or "") .. place.Name
end

-- Neither nobody, nor the bandits, nor a god.
function Realm.IsContender(kingName)
  return kingName ~= "" and kingName ~= GlobalConfig.Data.Thief and not Realm.IsGod(kingName)
end

function Realm.IsComputer(kingName) return kingName ~= game.CurrentKing and Realm.IsContender(kingName) end

-- 0 when no king is the player's.
function Realm.PlayerPlaces()
  local king = data.Kings[game.CurrentKing]
  return king and king.Citys.Count or 0
end

-- Who holds half of all places comes for the rest, and nothing holds him back. Not in a challenge, whose map is small.
function Realm.IsMaster(king)
  return king and game.FuBenID == 0 and king.Citys.Count * Rules.Master.Parts >= places.Count
end

-- Not in a challenge, whose map is small.
function Realm.IsPlayerFeared()
  return game.FuBenID == 0 and Realm.PlayerPlaces() * Rules.Player.FearedParts >= places.Count
end

function Realm.Span(general)
  local level = general.Level
  if level >= GeneralInfo.m_maxLevel then return 0 end
  return GeneralInfo.GetLevelExperience(level + 1) - GeneralInfo.GetLevelExperience(level)
end

function Realm.Teach(general, experience)
  general.Experience = general.Experience + experience
  general:CheckIsLevelUp()
end

function Realm.MostPopulation(place)
  local ceilings = Rules.Develop.MostPopulation
  return ceilings[max(0, min(place.Rate, #ceilings))]
end

-- A row of the table Message as this person says it, with {0}, {1}, ... replaced. A MOD that lacks the row says nothing.
function Realm.LineOf(speaker, key, ...)
  local row, words = LuaDataManager.Message[key], { ... }
  if not row then return "" end
  local isWorded, line = pcall(Voices.Say, speaker, key, row.Value)
  if not isWorded then print(line) end -- a MOD's mistake must not stop the rules
  return ((isWorded and line or row.Value):gsub("{(%d)}", function(index) return words[index + 1] or "" end))
end

-- The same by nobody in particular.
function Realm.Line(key, ...) return Realm.LineOf(nil, key, ...) end

-- Out of a place's coin.
function Realm.Pay(place, cost, kind)
  place.Money = place.Money - cost
  if place.King == game.CurrentKing then Accounts.Instance:Add(kind, -cost) end
end

-- The same from the fullest of a king's places on.
function Realm.Raise(king, cost, kind)
  for _, place in ipairs(Realm.Rank(Realm.Places(king.Citys), "Money")) do
    local share = min(cost, place.Money)
    Realm.Pay(place, share, kind)
    cost = cost - share
  end
end

local function countIn(name, record)
  local counts = Realm.Kept(name)
  counts[record.Name] = (counts[record.Name] or 0) + 1
end

-- This year's works in a place: one for each of its generals.
function Realm.CountWork(place)
  if (Realm.Kept("Works")[place.Name] or 0) >= place.Generals.Count then return false end
  countIn("Works", place)
  return true
end

-- This year's armies against a place of the player's.
function Realm.CountAttack(place, king)
  countIn("Attacks", place)
  countIn("Attackers", king)
end

function Realm.AttacksOn(place) return Realm.Kept("Attacks")[place.Name] or 0 end

function Realm.HasAttackedPlayer(king) return Realm.Kept("Attackers")[king.Name] ~= nil end

function Realm.AttacksOnPlayer()
  local sum = 0
  for _, count in pairs(Realm.Kept("Attacks")) do sum = sum + count end
  return sum
end

function Realm.ClearCounters()
  for _, name in ipairs({ "Works", "Attacks", "Attackers" }) do game.Memory[name] = nil end
end
