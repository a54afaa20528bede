-- What a battle leaves to the scripts: how much troop kinds count, and a general who stands alone in a crowd.
local war = WarControl.Instance
local Unrolled = 2 -- a kind of damage that is taken as it comes
local secondsAlone -- of each side's general, since he lost his men

-- The table's edges are those of Difficulty 1.
function WarState.OnBegin()
  secondsAlone = { 0, 0 }
  local weight = Realm.ByDifficulty(Rules.EdgeWeight)
  for kind, row in pairs(DataForce.Data) do
    local edges = LuaDataManager.Force:GetInfoByName(kind).Force
    for i, edge in ipairs(row.Force) do edges[i - 1] = math.floor(edge * weight + 0.5) end
  end
end

local function countNear(side, place, reach)
  local count = 0
  for _, point in ipairs(war:GetSoldierPoints(side):ToTable()) do
    local x, z = point.x - place.x, point.z - place.z
    if x * x + z * z < reach * reach then count = count + 1 end
  end
  return count
end

-- Men whom he has called up meanwhile keep others off.
local function press(general, own, enemy, share)
  local rules, place = Rules.Press, general.Position
  local crowd = countNear(enemy, place, rules.Reach) - countNear(own, place, rules.Reach)
  local damage = math.floor(math.min(rules.Most, crowd - rules.Few) * share)
  if damage > 0 then general:OnDamage(damage, Unrolled) end
end

local function pressWhoIsAlone(general, own, enemy, cameWith)
  if cameWith == 0 then return press(general, own, enemy, 1) end
  if war:GetSoldierPoints(own).Count > Rules.Press.Few then return end
  secondsAlone[own] = secondsAlone[own] + 1
  press(general, own, enemy, math.min(1, secondsAlone[own] / Rules.Press.Spared))
end

function WarState.OnSecond(menLeft, menRight)
  pressWhoIsAlone(war.leftGeneral, 1, 2, menLeft)
  pressWhoIsAlone(war.rightGeneral, 2, 1, menRight)
end
