-- How a king expects a war to go: the game's chain of duels, played on copies, without luck, captures or experience.
Forecast = {}

local floor, max = math.floor, math.max

local function power(fighter)
  local weights = Rules.Forecast
  return fighter.hp + weights.Soldier * fighter.soldiers + weights.Knight * fighter.knights
    + weights.Strength * fighter.strength + floor(fighter.mp / weights.MP)
end

-- What the forecast needs of a general, read once.
function Forecast.Fighter(general)
  local hp = general.CurHP
  local fighter = {
    general = general, hp = hp, mp = general.CurMP, soldiers = general.SoldierCur, knights = general.KnightCur,
    strength = general.Strength, isHealthy = hp > floor(general.BaseHP / 2), power = 0,
  }
  fighter.power = power(fighter)
  return fighter
end

function Forecast.Fighters(names)
  local fighters = Realm.Generals(names)
  for i = 1, #fighters do fighters[i] = Forecast.Fighter(fighters[i]) end
  return fighters
end

local function namesOf(fighters)
  local names = {}
  for i, fighter in ipairs(fighters) do names[i] = fighter.general.Name end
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

local function copy(fighter)
  return { hp = fighter.hp, mp = fighter.mp, soldiers = fighter.soldiers, knights = fighter.knights, strength = fighter.strength }
end

-- What is left of `count` things that each stop `each` damage, and the damage that gets past them.
local function absorb(count, each, damage)
  if count * each >= damage then return count - floor(damage / each), 0 end
  return 0, damage - count * each
end

local function settle(winner, loser, damage)
  local weights = Rules.Forecast
  loser.hp, loser.mp, loser.soldiers, loser.knights = weights.Beaten, weights.Beaten, 0, 0
  winner.knights, damage = absorb(winner.knights, weights.KnightShield, damage)
  winner.soldiers, damage = absorb(winner.soldiers, weights.Soldier, damage)
  local shield = floor(winner.mp / weights.MP)
  if shield >= damage then
    winner.mp = winner.mp - damage * weights.MP
  else
    winner.mp, winner.hp = 0, max(winner.hp - (damage - shield), weights.LeastWinnerHP)
  end
end

-- The armies (arrays of fighters) attack in turn, each from the first defender, who count `caution` percent of their
-- power. Answers how many attackers have fought when the place falls, or nil when it holds.
function Forecast.Needed(armies, defenders, caution)
  local luck, standing, fought = Rules.Forecast.Luck, {}, 0
  for i, defender in ipairs(defenders) do standing[i] = copy(defender) end
  for _, army in ipairs(armies) do
    local turn = 1
    for _, fighter in ipairs(army) do
      local attacker = copy(fighter)
      fought = fought + 1
      while standing[turn] do
        local defender = standing[turn]
        local attack, defence = power(attacker) + luck, floor((power(defender) + luck) * caution / 100)
        if attack <= defence then
          settle(defender, attacker, attack)
          break
        end
        settle(attacker, defender, defence)
        turn = turn + 1
      end
      if not standing[turn] then return fought end
    end
  end
end
