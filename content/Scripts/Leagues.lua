-- How the kings stand to one another: closeness, alliances and leagues against whom they fear, and who submits.
Leagues = {}

local game = GamePublic.Instance
local data = game.DataManager

local function allKings()
  local kings = {}
  for _, name in pairs(data:GetKingList()) do kings[#kings + 1] = data.Kings[name] end
  return kings
end

-- Those whose war is under way when the era begins.
local function beginFeuds()
  for _, feud in ipairs(Rules.Closeness.Feuds) do
    local one, other = data.Kings[feud[1]], data.Kings[feud[2]]
    if one and other then
      one:AddCloseness(other.Name, feud[3])
      other:AddCloseness(one.Name, feud[3])
    end
  end
end

-- Who borders on each other knows each other when a reign begins.
function Leagues.Begin()
  beginFeuds()
  for _, king in ipairs(allKings()) do
    local borders = Realm.Borders(king)
    for _, name in pairs(data:GetKingList()) do
      if borders[name] and king:GetCloseness(name) == 0 then king:AddCloseness(name, Rules.Closeness.Neighbours) end
    end
  end
end

-- A year passes. Common enemies remain so as long as an ally is left.
function Leagues.Age(king, report)
  local allies, enemies, prizes = king.Alliance:ToTable(), king.Enemy:ToTable(), king.EnemyCity:ToTable()
  king:CheckAllianceTime() -- it forgets them at once
  if king.Alliance.Count > 0 then
    king.Enemy:AddRange(enemies)
    king.EnemyCity:AddRange(prizes)
  end
  for _, ally in ipairs(allies) do
    if not king:CheckIsAlliance(ally) then report(king.Name, "AllianceOver", ally) end
  end
end

function Leagues.Drift(king)
  local rules, borders = Rules.Closeness, Realm.Borders(king)
  for _, other in pairs(data:GetKingList()) do
    if other ~= king.Name and not king:CheckIsAlliance(other) then
      local closeness, goal = king:GetCloseness(other), borders[other] and rules.Neighbours or rules.Distant
      king:AddCloseness(other, Realm.Toward(closeness, goal, rules.Rise, rules.Fall) - closeness)
    end
  end
end

-- The greatest of the neighbours, if he is far greater or holds a good part of all places; or nil.
local function findThreat(king, borders)
  local rules, threat, most = Rules.League, nil, 0
  for _, other in ipairs(allKings()) do
    local count = other.Citys.Count
    if borders[other.Name] and count > most and not king:CheckIsAlliance(other.Name) then threat, most = other, count end
  end
  if not threat then return end
  local isPlayer = threat.Name == game.CurrentKing
  if isPlayer and game.Difficulty == 0 then return end
  local isFeared = isPlayer and Realm.IsPlayerFeared() or most * rules.Parts >= data.Citys.Count
  if isFeared or most >= rules.TimesLarger * king.Citys.Count and most >= rules.LeastPlaces then return threat end
end

local function seekAlly(king)
  local rules, borders = Rules.League, Realm.Borders(king)
  local threat = findThreat(king, borders)
  if not threat then return end
  local around = Realm.Borders(threat)
  local partner = Realm.Pick(Realm.Filter(allKings(), function(other)
    return around[other.Name] and other ~= king and other.Alliance.Count == 0
      and king:GetCloseness(other.Name) > rules.ClosenessAbove
  end))
  if not partner then return end
  if partner.Name == game.CurrentKing then return News.OfferAlliance(king.Name, threat.Name) end
  king:AddAlliance(rules.Years, partner.Name, threat.Name, "")
  if threat.Name == game.CurrentKing then
    return News.Add("LeagueAgainstUs", king.Name, partner.Name, threat.Citys.Count, rules.Years)
  end
  News.Add("League", king.Name, partner.Name, threat.Name)
end

function Leagues.Form()
  for _, king in ipairs(allKings()) do
    if Realm.IsComputer(king.Name) and king.Alliance.Count == 0 and Realm.Chance(Rules.League.Chance) then seekAlly(king) end
  end
end

-- Once the war is decided, those who have no hope left spare everybody the rest of it.
function Leagues.Submit()
  local rules, places = Rules.Submission, Realm.PlayerPlaces()
  if game.FuBenID ~= 0 or places * rules.Parts < data.Citys.Count then return end
  local names = {}
  for _, king in ipairs(allKings()) do
    if Realm.IsComputer(king.Name) and king.Citys.Count * rules.TimesLarger <= places and Realm.Chance(rules.Chance) then
      names[#names + 1] = king.Name
      WorldMapControl.Submit(king.Name, game.CurrentKing)
    end
  end
  if #names > 0 then News.Submission(names) end
end
