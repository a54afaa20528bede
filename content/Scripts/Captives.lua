-- The player's men in foreign prisons. At the new year their captors offer them back: for a man of their own whom he holds,
-- or for coin.
Captives = {}

local game = GamePublic.Instance
local data = game.DataManager

-- Nobody bargains over whom an army leads along.
local function isHeld(general, king, captor)
  return general.Status == Realm.Serving and general.King == king and general.Prisoner == captor and general.City ~= ""
end

local function priceOf(captive) return Rules.Ransom.ForLevel * captive.Level end

local function payRansom(captive)
  local cost, prison = priceOf(captive), data.Citys[captive.City]
  prison.Money = prison.Money + cost
  Realm.Raise(data.Kings[game.CurrentKing], cost, "赎金")
end

local function welcomeHome(captive, goOn)
  SurrenderPrisoners.Release(captive)
  DialoguePanel.Show(captive.Name, Realm.LineOf(captive.Name, "CaptiveHome"), goOn)
end

local function ask(captor, question, onYes, goOn, yes, givesAway)
  if question == "" then return goOn() end -- a MOD may lack the words
  MessageBox.Show(question, onYes, goOn, yes, "不允", givesAway, captor)
end

local function askRansom(captive, goOn)
  local cost, treasury = priceOf(captive), data.Kings[game.CurrentKing].TotalMoney
  if cost > treasury then
    local line = Realm.Line("RansomTooDear", captive.Prisoner, captive.Name, cost)
    return line ~= "" and DialoguePanel.Show(Voices.Minister(), line, goOn) or goOn()
  end
  ask(captive.Prisoner, Realm.Line("RansomAsk", captive.Prisoner, captive.Name, cost, treasury), function()
    payRansom(captive)
    welcomeHome(captive, goOn)
  end, goOn, "赎回")
end

-- The captor wants the best of his own men.
local function findCounterpart(captive)
  local best
  for _, general in ipairs(Realm.Generals(data.Kings[game.CurrentKing].Prisons)) do
    local isHis = isHeld(general, captive.Prisoner, game.CurrentKing)
    if isHis and (not best or general.Level > best.Level) then best = general end
  end
  return best
end

local function askExchange(captive, goOn)
  local other = findCounterpart(captive)
  if not other then return askRansom(captive, goOn) end
  ask(captive.Prisoner, Realm.Line("ExchangeAsk", captive.Prisoner, captive.Name, other.Name), function()
    SurrenderPrisoners.Release(other)
    welcomeHome(captive, goOn)
  end, function() askRansom(captive, goOn) end, "交换", true)
end

-- One after another, the best first, and each once a year; then `goOn`.
function Captives.Ask(goOn)
  local held, offers = {}, Rules.Ransom.Offers
  for _, general in pairs(data.Kings[game.CurrentKing] and data.Generals or {}) do
    local captor = general.Prisoner
    if Realm.Kept("Offered")[general.Name] == game.CurrentYear then
      offers = offers - 1
    elseif captor ~= "" and data.Kings[captor] and isHeld(general, game.CurrentKing, captor) then
      held[#held + 1] = general
    end
  end
  held = Realm.First(Realm.Rank(held, "Level"), offers)
  local function askFor(i)
    if not held[i] then return goOn() end
    askExchange(held[i], function()
      Realm.Kept("Offered")[held[i].Name] = game.CurrentYear
      askFor(i + 1)
    end)
  end
  askFor(1)
end
