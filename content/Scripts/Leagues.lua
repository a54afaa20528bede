-- How the kings stand to one another: closeness, alliances and leagues against whom they fear, and who submits.
Leagues = {}

local game = GamePublic.Instance
local data = game.DataManager
local floor, min = math.floor, math.min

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

-- What old friendships and old scores add between two states.
local function tieOf(state, other)
  for _, tie in ipairs(Rules.Closeness.Ties) do
    if tie[1] == state and tie[2] == other or tie[1] == other and tie[2] == state then return tie[3] end
  end
  return 0
end

local function dislikes(king, otherName) return king:GetCloseness(otherName) < Rules.Closeness.DislikedBelow end

-- By somebody else than the player.
local function isBeset(king)
  for _, other in ipairs(allKings()) do
    local isMightier = other.Citys.Count >= Rules.Closeness.BesetTimes * king.Citys.Count
    if isMightier and other.Name ~= game.CurrentKing and king:GetCloseness(other.Name) < 0 then return true end
  end
  return false
end

-- Both he and the player live beside somebody of whom they must beware.
local function sharesADanger(king, borders)
  local playersBorders = Realm.Borders(data.Kings[game.CurrentKing])
  for _, other in ipairs(allKings()) do
    local places = other.Citys.Count
    local isMightier = places >= Rules.Closeness.SharedTimes * king.Citys.Count and places > Realm.PlayerPlaces()
    local isNextToBoth = borders[other.Name] and playersBorders[other.Name]
    if isMightier and isNextToBoth and dislikes(king, other.Name) then return true end
  end
  return false
end

-- For each king but this one and his allies: where his closeness to him stands, and where it moves.
local function eachGoal(king, isNewReign, call)
  local rules, borders, state = Rules.Closeness, Realm.Borders(king), Realm.StateOf(king.Name)
  for _, other in pairs(data:GetKingList()) do
    if other ~= king.Name and not king:CheckIsAlliance(other) then
      local usual = borders[other] and rules.Neighbours or rules.Distant
      local isWelcome = other == game.CurrentKing and (isBeset(king) or isNewReign and sharesADanger(king, borders))
      if isWelcome then usual = usual + rules.Beset end
      call(other, king:GetCloseness(other), usual + tieOf(state, Realm.StateOf(other)))
    end
  end
end

-- A reign begins with what has long been between them. Whether somebody welcomes the player hangs on the others.
function Leagues.Begin()
  beginFeuds()
  for _, isPlayersTurn in ipairs({ false, true }) do
    for _, king in ipairs(allKings()) do
      eachGoal(king, true, function(other, closeness, goal)
        if closeness == 0 and (other == game.CurrentKing) == isPlayersTurn then king:AddCloseness(other, goal) end
      end)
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
    if not king:CheckIsAlliance(ally) then report(king.Name, "AllianceOver", Realm.StateOf(ally)) end
  end
end

-- Who fears the player wavers for a year or more before he comes for him, and can be won back.
function Leagues.Drift(king)
  local rules, borders = Rules.Closeness, Realm.Borders(king)
  local fears = Realm.IsPlayerFeared() and borders[game.CurrentKing]
  eachGoal(king, false, function(other, closeness, goal)
    if fears and other == game.CurrentKing and closeness >= rules.WaversFrom then
      king:AddCloseness(other, -floor(closeness * rules.Dread / 100))
      return News.Add("Wavers", Realm.StateOf(king.Name))
    end
    if fears and other == game.CurrentKing then goal = min(goal, closeness) end
    king:AddCloseness(other, Realm.Toward(closeness, goal, rules.Rise, rules.Fall) - closeness)
  end)
end

function Leagues.AreFriends(king, otherName) return king:GetCloseness(otherName) >= KingInfo.FriendsCloseness end

-- Whichever of them has lost.
local function haveFought(king, other)
  return min(other:GetCloseness(king.Name), king:GetCloseness(other.Name)) <= Rules.Want.FoeUpTo
end

-- Of what is left between him and the player after a war, nobody speaks as of a peace.
local function isAtPeace(king)
  local player = data.Kings[game.CurrentKing]
  return king:GetCloseness(player.Name) > 0 and (Leagues.AreFriends(king, player.Name) or not haveFought(king, player))
end

-- Those who take it ill when `name` marches against this king.
local function friendsOf(victim, name)
  return Realm.Filter(allKings(), function(king)
    return king.Name ~= name and king ~= victim and Leagues.AreFriends(king, victim.Name)
  end)
end

-- Answers what it was.
local function endFriendship(king, otherName)
  local closeness = king:GetCloseness(otherName)
  if closeness > 0 then king:AddCloseness(otherName, -closeness) end
  return closeness
end

-- An army of the king's is on its way to a place of another's, and what was between them is over. Answers how close each
-- was to the other, the victim first, and the victim's friends whom it has cost as well.
function Leagues.March(king, victim)
  local friends = Leagues.AreFriends(victim, king.Name) and friendsOf(victim, king.Name) or {}
  for _, friend in ipairs(friends) do friend:AddCloseness(king.Name, -Rules.Closeness.Betrayal) end
  return endFriendship(victim, king.Name), endFriendship(king, victim.Name), friends
end

local function statesOf(kings)
  local states = {}
  for i, king in ipairs(kings) do states[i] = Realm.StateOf(king.Name) end
  return table.concat(states, "、")
end

-- The realms with which the player has been at war, whoever marched first.
local function hasWarred(king) return Realm.Kept("Wars")[Realm.StateOf(king.Name)] end

local function noteWar(king) Realm.Kept("Wars")[Realm.StateOf(king.Name)] = true end

-- The player hears what his march has cost him.
function Leagues.PlayerMarches(victimName)
  local wasAtPeace = isAtPeace(data.Kings[victimName])
  Realm.Kept("Attacked")[Realm.StateOf(victimName)] = true
  noteWar(data.Kings[victimName])
  local closeness, _, friends = Leagues.March(data.Kings[game.CurrentKing], data.Kings[victimName])
  if not wasAtPeace then return end
  local line = Realm.Line("PeaceBroken", Realm.StateOf(victimName), closeness)
  if #friends > 0 then line = line .. Realm.Line("FriendsLost", statesOf(friends), Rules.Closeness.Betrayal) end
  News.TellNext(line .. Realm.Line("FoesByWar"), function() return not data.Kings[victimName] end)
end

-- What the player should weigh before he breaks the peace with the king of that place; "" when there is nothing.
function Leagues.Doubts(placeName)
  local own, other = data.Kings[game.CurrentKing], data.Kings[data.Citys[placeName].King]
  if not own or not other or other:GetCloseness(own.Name) <= 0 then return "" end
  local state, doubts = Realm.StateOf(other.Name), ""
  if Leagues.AreFriends(other, own.Name) then
    local friends = statesOf(Realm.Filter(friendsOf(other, own.Name), isAtPeace))
    doubts = Realm.Line("DoubtFriend", state, friends ~= "" and Realm.Line("DoubtItsFriends", friends) or "")
  end
  if state == Rules.Overlord.State then doubts = doubts .. Realm.Line("DoubtOverlord", state) end
  return doubts
end

-- Why a king comes for the player, as the alarm tells it, and what it does to their friendship.
function Leagues.TurnOnPlayer(king)
  local player, wasAtPeace = game.CurrentKing, isAtPeace(king)
  local isWronged = Realm.Kept("Attacked")[Realm.StateOf(king.Name)] or not wasAtPeace and not hasWarred(king)
  local why = king.Alliance.Count > 0 and king.Enemy:Contains(player) and "WhyPledge" or Leagues.AreFriends(king, player) and "WhyFriend"
    or Realm.IsPlayerFeared() and "WhyFear" or isWronged and "WhyFoe" or hasWarred(king) and "WhyAgain" or "WhyLand"
  noteWar(king)
  local _, closeness = Leagues.March(king, data.Kings[player])
  return Realm.Line(why) .. (wasAtPeace and Realm.Line("WhyPeace", closeness) or "")
end

-- An event sends him there. His council thinks of nothing else until he has marched, or for a year or two.
function Leagues.OrderWar(kingName, placeName)
  local enemy = Realm.StateOf(data.Citys[placeName].King)
  Realm.Kept("Orders")[Realm.StateOf(kingName)] = { place = placeName, enemy = enemy, year = game.CurrentYear }
end

-- The place to which an event still sends him, or nil.
function Leagues.OrderedPlace(kingName)
  local order = Realm.Kept("Orders")[Realm.StateOf(kingName)]
  local place = order and game.CurrentYear - order.year <= Rules.Order.Years and data.Citys[order.place]
  return place and place.King ~= "" and Realm.StateOf(place.King) == order.enemy and place.Name or nil
end

function Leagues.EndOrder(kingName) Realm.Kept("Orders")[Realm.StateOf(kingName)] = nil end

-- Whose places the player could take to please this king, and how much closer each would bring them. Everybody would resent
-- the overlord's end.
function Leagues.SharedFoes(kingName)
  local king, player = data.Kings[kingName], data.Kings[game.CurrentKing]
  local borders = Realm.Borders(player)
  return statesOf(Realm.Filter(allKings(), function(other)
    return other ~= king and borders[other.Name] and dislikes(king, other.Name) and not player:CheckIsAlliance(other.Name)
      and Realm.StateOf(other.Name) ~= Rules.Overlord.State
  end)), Rules.Closeness.SharedFoe
end

-- The last attack that the player has beaten off, of this king or at this place: { year, place, king, isAvenged }, or nil. The
-- last is true once that king has taken a place of his.
function Leagues.LastRepulse(kingOrPlace) return Realm.Kept("Repulses")[kingOrPlace] end

local function noteRepulse(placeName, kingName)
  for _, key in ipairs({ placeName, kingName }) do -- a table each, as after a load
    Realm.Kept("Repulses")[key] = { year = game.CurrentYear, place = placeName, king = kingName }
  end
end

local function forgetRepulse(kingName)
  local repulses, last = Realm.Kept("Repulses"), Leagues.LastRepulse(kingName)
  if last then repulses[last.place], repulses[kingName] = nil, nil end
end

-- Everybody's, at who takes the last place of the king to whom all owe respect.
local function outrage(victor)
  local rules = Rules.Overlord
  for _, king in ipairs(allKings()) do king:AddCloseness(victor, -rules.Outrage) end
  if victor == game.CurrentKing then News.TellNext(Realm.Line("Outrage", rules.State, rules.Outrage)) end
end

-- A place of `loser`'s has fallen to `victor`. Whoever dislikes the one thanks the player for it.
function Leagues.PlaceFalls(placeName, victor, loser)
  local isLast = data.Kings[loser] and data.Kings[loser].Citys.Count == 1
  if isLast and game.FuBenID == 0 and Realm.StateOf(loser) == Rules.Overlord.State then outrage(victor) end
  local rules, glad, repulse = Rules.Closeness, {}, Leagues.LastRepulse(victor)
  if loser == game.CurrentKing and repulse then repulse.isAvenged = true end
  if victor ~= game.CurrentKing or not data.Kings[loser] or game.FuBenID ~= 0 then return end
  forgetRepulse(loser) -- he has a new reason to come
  for _, king in ipairs(allKings()) do
    if king.Name ~= victor and king.Name ~= loser and dislikes(king, loser) then
      king:AddCloseness(victor, rules.SharedFoe)
      glad[#glad + 1] = king
    end
  end
  if #glad == 0 then return end
  News.TellNext(Realm.Line("SharedFoe", statesOf(glad), Realm.StateOf(loser), placeName, rules.SharedFoe))
end

-- An attack on the place has been beaten off, at its walls or on the way there. The player's foes then keep away for some
-- time (see Council.lua), and may sue for peace at the new year (see Terms.lua).
function Leagues.SiegeFails(placeName, attacker)
  if data.Citys[placeName].King ~= game.CurrentKing or not Realm.IsComputer(attacker) or game.FuBenID ~= 0 then return end
  noteRepulse(placeName, attacker)
  if Realm.IsPlayerFeared() then return end -- they give him no rest
  Tidings.Instance:Note(Realm.Line("Repulsed", Realm.StateOf(attacker), placeName))
end

-- Until all fear the player his friends join nobody against him.
local function isTrueFriend(king, other)
  return other.Name == game.CurrentKing and Leagues.AreFriends(king, other.Name) and not Realm.IsPlayerFeared()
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
  if isPlayer and game.Difficulty == 0 or isTrueFriend(king, threat) then return end
  local isFeared = isPlayer and Realm.IsPlayerFeared() or most * rules.Parts >= data.Citys.Count
  if isFeared or most >= rules.TimesLarger * king.Citys.Count and most >= rules.LeastPlaces then return threat end
end

-- Nobody asks the player for help soon after a war with him, whichever of them has lost it.
local function isForgiven(king, other) return other.Name ~= game.CurrentKing or not haveFought(king, other) end

local function seekAlly(king)
  local rules, borders = Rules.League, Realm.Borders(king)
  local threat = findThreat(king, borders)
  if not threat then return end
  local around = Realm.Borders(threat)
  local partner = Realm.Pick(Realm.Filter(allKings(), function(other)
    return around[other.Name] and other ~= king and other.Alliance.Count == 0
      and king:GetCloseness(other.Name) > rules.ClosenessAbove and isForgiven(king, other) and not isTrueFriend(other, threat)
  end))
  if not partner then return end
  if partner.Name == game.CurrentKing then return News.OfferAlliance(king.Name, threat.Name) end
  king:AddAlliance(rules.Years, partner.Name, threat.Name, "")
  if threat.Name == game.CurrentKing then
    local states = { Realm.StateOf(king.Name), Realm.StateOf(partner.Name) }
    return News.Add("LeagueAgainstUs", states[1], states[2], threat.Citys.Count, rules.Years)
  end
  News.Add("League", king.Name, partner.Name, Realm.StateOf(threat.Name)) -- its king may change before it is told
end

function Leagues.Form()
  for _, king in ipairs(allKings()) do
    if Realm.IsComputer(king.Name) and king.Alliance.Count == 0 and Realm.Chance(Rules.League.Chance) then seekAlly(king) end
  end
end

-- Once the war is decided, those who have no hope left spare everybody the rest of it.
function Leagues.Submit()
  local rules, kings, names = Rules.Master, allKings(), {}
  local master = Realm.Filter(kings, Realm.IsMaster)[1]
  if not master then return end
  local most = master.Citys.Count / rules.TimesLarger
  for _, king in ipairs(kings) do
    if Realm.IsComputer(king.Name) and king.Citys.Count <= most and Realm.Chance(rules.Submission) then
      names[#names + 1] = king.Name
      WorldMapControl.Submit(king.Name, master.Name)
    end
  end
  if #names > 0 and master.Name == game.CurrentKing then News.Submission(names) end
end
