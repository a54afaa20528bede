-- The year's end: taxes and pay, harvests, escapes and loyalty.
local game = GamePublic.Instance
local data = game.DataManager
local floor, min, max = math.floor, math.min, math.max

local function report(kingName, key, subject)
  if kingName == game.CurrentKing then News.Add(key, subject) end
end

-- What a large realm pays more, in percent: its officials and its transports.
local function burden(king)
  local rules = Rules.Taxes
  return rules.BurdenForPlace * max(0, king.Citys.Count - rules.BurdenAbove)
end

local function levyTaxes(king)
  local rules, places, more = Rules.Taxes, Realm.Places(king.Citys), burden(king)
  local mean = floor(king.TotalPopulation / max(#places, 1))
  local treasury, taxes, spoilt = king.TotalMoney, 0, 0
  for _, place in ipairs(places) do
    local levels = 0
    for _, general in ipairs(Realm.Generals(place.Generals)) do levels = levels + general.Level end
    local tax = rules.Base + floor((place.Population + mean) / rules.HeadsForCoin)
    local kept = max(rules.LeastKept, rules.Kept - floor(more / rules.BurdenForKept))
    local left = floor(place.Money * kept / 100)
    taxes, spoilt = taxes + tax, spoilt + place.Money - left
    place.Money = left + tax - floor(rules.PayForLevel * levels * (100 + more) / 100)
  end
  if king.Name ~= game.CurrentKing then return end
  local gold = min(rules.MostGold, rules.Gold + floor(taxes / rules.TaxForGold))
  UserInfoControl.Instance:AddMoney(gold)
  local accounts = Accounts.Instance
  accounts:Add("赋税", taxes)
  accounts:Add("俸禄", king.TotalMoney + spoilt - treasury - taxes)
  accounts:Add("仓耗", -spoilt)
  accounts:Begin(king.TotalMoney)
  News.Account(gold)
end

function OnWorldMapSceneExit.HandleKing(name)
  local king = data.Kings[name]
  Leagues.Age(king, report)
  Leagues.Drift(king)
  levyTaxes(king)
end

-- In thousandths of its population.
local function drawSeason(place)
  local rules = Rules.Seasons
  if place.King == "" then return rules.NoOwner end
  local lot = Utility.RandomInt(0, 100)
  for _, season in ipairs(rules) do
    lot = lot - season.Chance
    if lot < 0 then
      report(place.King, season.Message, place.Name)
      return season.Change
    end
  end
  return rules.Usual
end

function OnWorldMapSceneExit.HandleCity(name)
  local place = data.Citys[name]
  local before = place.Population
  local grown = min(before + Realm.Divide(before * drawSeason(place), 1000), max(before, Realm.MostPopulation(place)))
  place.Population = max(grown, Rules.Seasons.LeastPopulation)
  place:CheckGeneralMax()
  place:CheckReservistMax()
end

local function learn(general, maxLevel)
  if not game.IsLevelUp then return end
  local rules, span = Rules.Service, Realm.Span(general)
  local lags = general.King ~= game.CurrentKing and general.Level < maxLevel - Realm.ByDifficulty(rules.Lag)
  Realm.Teach(general, floor(span / rules.SpanParts) + (lags and span or 0))
end

local function isCrowded(king) return king.Generals.Count > Rules.Loyalty.Room + Rules.Loyalty.RoomForPlace * king.Citys.Count end

local function weighLoyalty(general, isInCrowd)
  local rules, kingName, constancy = Rules.Loyalty, general.King, general.Constancy
  if isInCrowd then
    general.Loyal = general.Loyal - (rules.Crowded - floor(constancy / rules.ConstancyForPoint))
  else
    general.Loyal = Realm.Toward(general.Loyal, rules.Base + rules.Constancy * constancy, rules.Rise, rules.Fall)
  end
  local lack, place = rules.LeavesBelow - general.Loyal, data.Citys[general.City]
  if lack > 0 and place and place.Generals.Count > 1 and Realm.Chance(rules.Leaves + rules.LeavesForPoint * lack) then
    general:JoinToTheKing("")
    report(kingName, "GeneralLeave", general.Name)
  elseif general.Loyal < rules.GrumblesBelow and game.IsGeneralStatus then
    report(kingName, lack > 0 and "MayLeave" or "Discontent", general.Name)
  end
end

-- `crowded`: the set of the realms that were so before anybody left.
function OnWorldMapSceneExit.HandleGeneral(name, maxLevel, crowded)
  local general = data.Generals[name]
  if general.Status ~= Realm.Serving then return end
  if general.Prisoner ~= "" then
    if general.Prisoner == game.CurrentKing then return end
    if SurrenderPrisoners.BreakOut(general) then return report(general.King, "PrisonerBack", name) end
    return report(general.King, "Captive", name)
  end
  local kingName = general.King
  if not Realm.IsContender(kingName) then return end
  learn(general, maxLevel)
  if name == kingName then
    general.Loyal = 100
  elseif crowded then
    weighLoyalty(general, crowded[kingName])
  else
    weighLoyalty(general, isCrowded(data.Kings[kingName]))
  end
end

function OnWorldMapSceneExit.OnWorldMapSceneExit()
  News.Begin()
  News.Afield()
  News.Places()
  News.Dead()
  local hooks, crowded, maxLevel = OnWorldMapSceneExit, {}, data:GetMaxLevel()
  for _, name in pairs(data:GetKingList()) do
    hooks.HandleKing(name)
    crowded[name] = isCrowded(data.Kings[name])
  end
  if crowded[game.CurrentKing] then News.Add("Crowded") end
  for _, name in pairs(data:GetCityList()) do hooks.HandleCity(name) end
  for _, name in pairs(data:GetAllGeneralList()) do hooks.HandleGeneral(name, maxLevel, crowded) end

  for _, name in pairs(data:CheckGeneralGrowUp()) do News.Join(name) end
  for _, name in pairs(data:GetKingList()) do WorldMapControl.CheckIsKingOver(name) end
  data:ResetGeneralActive()
  Realm.ClearCounters()
  News.Spares()
  News.Half()
  Leagues.Form()
end
