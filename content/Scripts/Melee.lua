-- What a battle leaves to the scripts: how much troop kinds count, and what a general is worth without men.
local war = WarControl.Instance
local Unrolled = 2 -- a kind of damage that is taken as it comes
local Gauges = { "m_leftGeneralSword", "m_rightGeneralSword" }
local secondsAlone -- of each side's general, since he lost his men
local gauges -- as they stood a second ago
local heart -- of the player's men, as it counts now
local chargeSeconds -- since he has sent them

-- The table's edges are those of Difficulty 1.
function WarState.OnBegin()
  secondsAlone, gauges, heart, chargeSeconds = { 0, 0 }, {}, { blows = 0, shield = 0 }, 0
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

-- Who came with a handful is soon as badly off as who came with nobody.
local function pressWhoIsAlone(general, own, enemy, cameWith, against)
  if cameWith > 0 and war:GetSoldierPoints(own).Count > Rules.Press.Few then return end
  secondsAlone[own] = secondsAlone[own] + 1
  local spared = Rules.Press.Spared * math.min(1, cameWith / math.max(1, against))
  press(general, own, enemy, math.min(1, secondsAlone[own] / math.max(1, spared)))
end

-- A magic takes time, which his men must win him.
local function slowGauge(side, cameWith, against)
  local gauge, before = war[Gauges[side]], gauges[side]
  local share = math.min(1, Rules.Cover * cameWith / math.max(1, against))
  if against > 0 and before and gauge > before then
    gauge = before + (gauge - before) * share
    war[Gauges[side]] = gauge
  end
  gauges[side] = gauge
end

local function canCast(general)
  for _, id in ipairs(general:GetSkills():ToTable()) do
    local magic = LuaDataManager.Magic:GetInfoByName(tostring(id))
    if magic and (tonumber(magic.MP) or 0) <= general.CurMP then return true end
  end
  return false
end

-- The player's men take heart from a general who holds back a magic that he could cast, and who himself sends them to
-- charge. In a battle that fights itself nobody does.
local function takeHeart()
  local rules, own = Rules.Heart, 0
  if not GamePublic.Instance.IsAutoFight then
    if war.rightGeneral.armyAssaultFlag then chargeSeconds = chargeSeconds + 1 end
    if chargeSeconds > 0 and chargeSeconds <= rules.ChargeSeconds then
      own = rules.Charge
    elseif war.m_rightGeneralSword >= 100 and canCast(war.rightGeneral.m_generalInfo) then
      own = rules.Gauge
    end
  end
  local wise, blows = WiseControl.Instance, own > 0 and rules.Blows or 0
  wise.AddSoldierStrengthRight = wise.AddSoldierStrengthRight + blows - heart.blows
  wise.AddSoldierStrengthLeft = wise.AddSoldierStrengthLeft - own + heart.shield
  heart = { blows = blows, shield = own }
end

function WarState.OnSecond(menLeft, menRight)
  takeHeart()
  slowGauge(1, menLeft, menRight)
  slowGauge(2, menRight, menLeft)
  pressWhoIsAlone(war.leftGeneral, 1, 2, menLeft, menRight)
  pressWhoIsAlone(war.rightGeneral, 2, 1, menRight, menLeft)
end
