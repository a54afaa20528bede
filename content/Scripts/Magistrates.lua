-- Behind the player's borders a place needs no general: when the last has left, its elders choose one of their own.
Magistrates = {}

local game = GamePublic.Instance
local data = game.DataManager

local function nameFor(placeName) return placeName .. Rules.Magistrate.Title end

-- Whether the place can do without a general. Each has only one such man, and none who guards a prison.
function Magistrates.MayHold(placeName)
  return game.FuBenID == 0 and not data.Generals[nameFor(placeName)] and data.Citys[placeName].Prisons.Count == 0
    and WorldMapControl.IsBehindBorders(placeName, game.CurrentKing)
end

local function weakestOf(king)
  local weakest, least
  for _, general in ipairs(Realm.Generals(king.Generals)) do
    local sum = general.Strength + general.Intellect
    if not least or sum < least then weakest, least = general.Name, sum end
  end
  return weakest
end

local function newMan(placeName, model)
  local rules, man = Rules.Magistrate, GeneralInfo()
  man:Clone(model) -- what he can do in the field
  man.Status, man.Name, man.Type = Realm.Serving, nameFor(placeName), rules.Type
  man.Description = Realm.Line("MagistratesLife", placeName)
  man.Face = rules.Face:format(Utility.RandomInt(1, rules.Faces + 1))
  man.Strength, man.Intellect = Realm.Draw(rules.Strength), Realm.Draw(rules.Intellect)
  man.Weapon, man.Horse, man.Thing = "", "", ""
  man.Level, man.Experience = 1, GeneralInfo.GetLevelExperience(1)
  man:GetLevelUpSoldierNum()
  return man
end

local function appoint(place, king)
  local model = weakestOf(king)
  if not model then return end
  local name = nameFor(place.Name)
  data:SetGeneralInfo(name, newMan(place.Name, model))
  place.King = king.Name
  data.Generals[name].King = king.Name
  data.Generals[name].City = place.Name
  place:FindMajorWise()
  News.GatherTip("Magistrate", place.Name)
end

-- The player's last man has just marched out.
function Magistrates.Succeed(placeName)
  if Magistrates.MayHold(placeName) then appoint(data.Citys[placeName], data.Kings[game.CurrentKing]) end
end

-- Wherever the player has lost his last man in another way since the last second.
function Magistrates.Watch(survey)
  local king = data.Kings[game.CurrentKing]
  for _, place in ipairs(king and survey:All() or {}) do
    if place.king == "" and News.OwnerBefore(place.name) == king.Name and Magistrates.MayHold(place.name) then
      appoint(place.record, king)
      place.king = place.record.King
    end
  end
end
