-- How a king expects a war to go.
Forecast = {}

-- What the plans need of a general, read once.
function Forecast.Fighter(general)
  return {
    general = general, name = general.Name, strength = general.Strength, power = general:DuelPower(), isHealthy = general:IsHealthy(),
  }
end

function Forecast.Fighters(names)
  local fighters = Realm.Generals(names)
  for i = 1, #fighters do fighters[i] = Forecast.Fighter(fighters[i]) end
  return fighters
end

local function namesOf(fighters)
  local names = {}
  for i = 1, #fighters do names[i] = fighters[i].name end
  return names
end

-- With luck, in percent.
function Forecast.Chance(attackers, defenders)
  return WorldMapControl.ChanceToWin(namesOf(attackers), namesOf(defenders))
end

function Forecast.Power(fighters)
  local sum = 0
  for i = 1, #fighters do sum = sum + fighters[i].power end
  return sum
end

-- The armies (arrays of fighters) attack in turn; the defenders count `caution` percent of their power. Answers how many
-- attackers have fought when the place falls, or nil when it holds.
function Forecast.Needed(armies, defenders, caution)
  local names = {}
  for i, army in ipairs(armies) do names[i] = namesOf(army) end
  return WorldMapControl.CountNeeded(names, namesOf(defenders), caution)
end
