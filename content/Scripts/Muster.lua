-- Who rides out to a war of the player's.
function WarState.RidesOut(name)
  local general, least = GamePublic.Instance.DataManager.Generals[name], Rules.Wounded
  return general.CurHP * 100 >= general.BaseHP * least.HP
    or (general.SoldierCur + general.KnightCur) * 100 >= (general.SoldierMax + general.KnightMax) * least.Men
end
