-- Whom the player has beaten off sues for peace at the new year: he pays, asks for his captured men, and is a friend then.
Terms = {}

local game = GamePublic.Instance
local data = game.DataManager

-- In the player's prisons.
local function captivesOf(king)
  return Realm.Filter(Realm.Generals(data.Kings[game.CurrentKing].Prisons), function(general)
    return general.King == king.Name and general.Status == Realm.Serving and general.City ~= ""
  end)
end

-- He has the upper hand then, and asks for ransom (see Captives.lua).
local function holdsPlayersMen(king)
  return #Realm.Filter(Realm.Generals(king.Prisons), function(general) return general.King == game.CurrentKing end) > 0
end

local function maySue(king)
  local repulse = Leagues.LastRepulse(king.Name)
  return Realm.IsComputer(king.Name) and king.Citys.Count > 0
    and repulse and repulse.year == game.CurrentYear - 1 and not repulse.isAvenged
    and not Realm.IsPlayerFeared() and not king:CheckIsAlliance(game.CurrentKing) and not king.Enemy:Contains(game.CurrentKing)
    and not Leagues.AreFriends(king, game.CurrentKing) and not holdsPlayersMen(king)
end

-- What he offers for peace and his men.
local function offerOf(king, captives)
  local rules, coin = Rules.Peace, Rules.Peace.Coin
  for _, captive in ipairs(captives) do coin = coin + Rules.Ransom.ForLevel * captive.Level end
  return math.min(coin, math.floor(king.TotalMoney / rules.TreasuryParts))
end

local function conclude(king, captives, coin)
  local player = data.Kings[game.CurrentKing]
  local seat = data.Citys[data.Generals[player.Name].City] or data.Citys[player.Citys[0]]
  Realm.Raise(king, coin)
  seat.Money = seat.Money + coin
  Accounts.Instance:Add("和款", coin)
  for _, captive in ipairs(captives) do SurrenderPrisoners.Release(captive) end
  for one, other in pairs({ [king] = player, [player] = king }) do
    one:AddCloseness(other.Name, Rules.Peace.Closeness - one:GetCloseness(other.Name))
  end
end

-- A king whose realm is no smaller than the player's doesn't humble himself. A MOD may lack his words.
local function wordsOf(asker, key, ...)
  local isEqual = asker.Citys.Count >= Realm.PlayerPlaces()
  local words = isEqual and Realm.Line(key .. "OfEqual", asker.Name, ...) or ""
  return words ~= "" and words or Realm.Line(key, asker.Name, ...)
end

-- One of them a year; then `goOn`.
function Terms.Ask(goOn)
  local player, asker = data.Kings[game.CurrentKing], nil
  for _, name in pairs(player and player.Citys.Count > 0 and data:GetKingList() or {}) do
    if maySue(data.Kings[name]) then asker = data.Kings[name] end
  end
  if not asker or game.Memory.TermsAnswered == game.CurrentYear then return goOn() end
  local captives, names = captivesOf(asker), {}
  for i, captive in ipairs(captives) do names[i] = captive.Name end
  local coin, place = offerOf(asker, captives), Leagues.LastRepulse(asker.Name).place
  local men = table.concat(Realm.First(names, Rules.News.Names), "、") .. (#names > Rules.News.Names and "等" or "")
  local question = wordsOf(asker, #names > 0 and "PeaceForMen" or "PeaceAsk", place, coin, men)
  if question == "" then return goOn() end -- a MOD may lack the words
  local function answer(isPeace)
    game.Memory.TermsAnswered = game.CurrentYear
    if not isPeace then return goOn() end
    conclude(asker, captives, coin)
    DialoguePanel.Show(asker.Name, Realm.LineOf(asker.Name, "PeaceMade"), goOn)
  end
  MessageBox.Show(question, function() answer(true) end, function() answer(false) end, "许和", "不许", #names > 0, asker.Name)
end
