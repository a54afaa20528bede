-- A magic written in a script. Its row of Magic.xml has SCRIPT="MagicDrum", for which MagicEffects.xml names Magic501.
MagicDrum = {}
local MORALE, BEATS = 15, 4

function MagicDrum.Initialize(side, magicID)
  local war, magic = WarControl.Instance, MagicControl.m_magicInfo
  local own, enemy = war.leftGeneral, war.rightGeneral
  if side == 2 then own, enemy = enemy, own end

  local frames = MagicControl.GetMagicAnimSeq(magic.Speed, magic.Frame)
  local drum = Utility.AddAnimationObject(own.EntityObject, magic.Directory, frames, false)
  drum.Owner.Position = Vector3(-150, 0, -150) -- in his own units: ahead of him, before the ranks
  SoundController.PlaySound(magic.Sound)

  local beats = 0
  local function beat()
    beats = beats + 1
    if beats < BEATS then return drum:Play(magic.Directory, frames, false, true):SetOnFinish(beat) end
    own.m_generalInfo.Morale = own.m_generalInfo.Morale + MORALE
    enemy.m_generalInfo.Morale = enemy.m_generalInfo.Morale - MORALE
    drum.Owner:Destroy()
    MagicControl.OnMagicOver(magicID)
  end
  drum:SetOnFinish(beat)
end
