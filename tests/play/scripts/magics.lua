-- slow
-- The mightiest magic of every effect, cast in a battle, at three moments each. tools/magic-sheet lays the pictures out.
play.wait_for("StartMenu")
local war = WarControl.Instance
local AT_CLOSE_QUARTERS = { Magic508 = true, Magic549 = true, Magic556 = true, Magic605 = true }

local mightiest, classes = {}, {}
for _, magic in pairs(LuaDataManager.Magic) do
  local class = LuaDataManager.MagicEffects[magic.SCRIPT].Class
  if not mightiest[class] then classes[#classes + 1] = class end
  if not mightiest[class] or magic.Level >= mightiest[class].Level then mightiest[class] = magic end
end

local function cast(class)
  assert(GamePublic.LoadTimesInfo(1))
  play.battle("白起", "廉颇", "Grass", 60)
  play.wait_for(function() return war.state == "WarStatesRunning" end, 20)
  local caster, enemy = war.rightGeneral, war.leftGeneral
  enemy.m_generalInfo.BaseHP = 999
  enemy.m_generalInfo.CurHP = 999
  caster.m_generalInfo.SoldierMax = 100
  if AT_CLOSE_QUARTERS[class] then caster.Position = enemy.Position + Vector3(90, 0, 0) end
  MagicControl.SetMagic(mightiest[class].Sequence, 2)
end

local function steps_to_end()
  local steps = 0
  play.wait_for(function() steps = steps + 1 return war.state ~= "WarStatesMagic" end, 20)
  return steps
end

for _, class in ipairs(classes) do
  cast(class)
  local seconds, passed = steps_to_end() / 30, 0
  cast(class)
  for moment, share in ipairs({ 0.3, 0.55, 0.8 }) do
    local time = 0.4 + (seconds - 0.4) * share -- the first moment belongs to the caster
    play.wait(time - passed)
    passed = time
    play.shot(("%s-%s-%d"):format(class, mightiest[class].Sequence, moment))
  end
  steps_to_end()
end
