-- Who says what: draws a line of VoicesLines or VoicesPeople that fits the speaker and has not been heard for long.
Voices = {}

local game, war = GamePublic.Instance, WarControl.Instance
local data = game.DataManager

local Figures = { -- by GeneralType
  [3] = "Scholar", [5] = "Woman", [6] = "Scholar", [8] = "Woman", [12] = "Woman", [14] = "Woman", [15] = "Scholar",
}
local Elders = Realm.SetOf({ -- whose portrait is an old one
  "樗里疾", "郭隗", "肥义", "公子成", "颜率", "唐雎", "周赧王", "孟轲", "荀况", "庄周", "廉颇", "王翦", "蒙骜", "侯嬴", "田光",
  "赵威后", "宣太后", "庄辛", "李冰", "尉缭", "张唐", "麃公", "即墨大夫", "庞煖", "赵豹", "触龙", "晋鄙", "魏襄王",
})
local OwnWords = { Challenge = 1, ChallengeWithFew = 1, Fallen = 2, Yields = 3 } -- where the lines of VoicesPeople belong
local AttackCity, CityBeAttacked, HasLost, Theirs, Ours = 2, 3, 2, 1, 2 -- a war's type, result and side, as the player sees it

-- The program's numbered texts that somebody speaks.
Voices.Situations = {
  [142] = "Retreat", [143] = "RideOut", [144] = "Charge", [187] = "YearEnd", [205] = "AtTheWalls", [206] = "UnderAttack",
  [207] = "OnTheRoad", [208] = "Succession", [210] = "Won", [211] = "Lost", [215] = "Captured", [216] = "Taken",
  [217] = "RoundWon", [218] = "Escaped", [221] = "WarWon", [222] = "WarLost", [234] = "Challenge", [239] = "Victor",
}

-- Luck of its own, so that words never change a game.
local seed = os.time() % 2147483646 + 1
local function pick(lines)
  seed = seed * 16807 % 2147483647
  return lines[seed % #lines + 1]
end

local function holdsThePlace(name)
  if war.IsSolo then return false end
  if war.WarType == AttackCity then return name == war.m_generalNameLeft end
  return war.WarType == CityBeAttacked and name == war.m_generalNameRight
end

-- His realm may have an heir by now. Who leads in a challenge needn't be a king at home.
local function hasRuled(general)
  local name = general.Name
  local isAway = game.FuBenID ~= 0 and name == game.CurrentKing
  if general.King == name and not isAway then return true end
  return name:match("王$") ~= nil or name:match("公$") ~= nil and #name > #"毛公" -- a sage
end

-- Whoever has lost his realm is counted among them, too.
local function isBandit(general)
  local thief = GlobalConfig.Data.Thief
  return general.Name == thief or general.King == thief and general.Prisoner == "" and not hasRuled(general)
end

-- Not before his last portrait shows him so.
local function isOld(name)
  local faces = Elders[name] and LuaDataManager.GeneralFace[name]
  return Elders[name] and (not faces or game.CurrentYear >= faces.Year[faces.Year.Count - 1])
end

local function troopsOf(general)
  local troops = LuaDataManager.Force[general.UseForce]
  if not troops then return end
  return troops.IsArchers and "Archers" or (troops.IsHorse or general.SoldierCur == 0) and "Riders" or "Foot"
end

local function kindsOf(general)
  local name, kinds = general.Name, {}
  local function add(kind, isHis) kinds[#kinds + 1] = isHis and kind or nil end
  add(isBandit(general) and "Bandit" or hasRuled(general) and "King" or Figures[general.Type] or "Warrior", true)
  add("Queen", name:match("后$"))
  add("Elder", isOld(name))
  add("Defender", holdsThePlace(name))
  kinds[#kinds + 1] = troopsOf(general)
  local king = Realm.IsContender(general.King) and data.Kings[general.King]
  if not king then return kinds end
  add("Subject", not hasRuled(general) and general.King ~= general.Name)
  add("Strong", king.Citys.Count >= Rules.Voices.Strong)
  add("Dying", king.Citys.Count > 0 and king.Citys.Count <= Rules.Voices.Dying)
  return kinds
end

local heard, count = {}, 0 -- by line: how many had been said when it last was

-- These may speak of the enemy's general, who is 她 if she is a woman; her men stay 他们.
local OfTheEnemy = Realm.SetOf({
  "RideOut", "Charge", "ChargeWithFew", "Fled", "Victor", "VictorOverFled", "RoundWon", "Escaped", "Taken", "VictorAtMatch",
  "RoundWonAtMatch", "EscapedAtMatch", "Captured", "RulerCaptured", "CapturedByAnother",
})

local function opponentOf(name)
  return data.Generals[name == war.m_generalNameLeft and war.m_generalNameRight or war.m_generalNameLeft]
end

-- What is said of him, or of her.
function Voices.InTheRightGender(line, general)
  if Figures[general.Type] ~= "Woman" then return line end
  return (line:gsub("他", "她"):gsub("她们", "他们"))
end

-- One that was never said, else the one that was said longest ago.
local function pickOldest(lines)
  local oldest, least = {}, math.huge
  for _, line in ipairs(lines) do
    local time = heard[line] or 0
    if time < least then oldest, least = {}, time end
    if time == least then oldest[#oldest + 1] = line end
  end
  return pick(oldest)
end

local function draw(situation, name)
  local lines, general, all = Voices.Lines[situation], data.Generals[name or ""], {}
  if not lines or general and Realm.IsGod(general.King) then return end
  local function add(kind)
    for _, line in ipairs(lines[kind] or {}) do all[#all + 1] = line end
  end
  add("Any")
  for _, kind in ipairs(general and kindsOf(general) or {}) do
    add(kind)
    add(kind) -- what fits him comes twice as often
  end
  local person = Voices.People[name or ""] or general and Voices.People[general.FormerName] or {}
  local own = person[OwnWords[situation]]
  all[#all + 1] = own
  local line = own and not heard[own] and own or pickOldest(all)
  if line then heard[line], count = count + 1, count + 1 end
  return line
end

local function isOurs(text, situation)
  for _, line in ipairs((Voices.Lines[situation] or {}).Any or {}) do
    if line == text then return true end
  end
  return false
end

-- Before a fight what is said of the ranks must be true of both sides.
local function isWithFew(situation, general)
  local enemy = situation == "Challenge" and opponentOf(general.Name) or general
  return math.min(Realm.Men(general), Realm.Men(enemy)) <= Rules.Voices.Handful
end

-- Before a war whose end is plain: an attack without hope, or enemies without a man.
local function isPlain(situation)
  if situation == "AtTheWalls" then return WorldMapControl.BestChance() < Rules.Voices.Hope end
  return war:GetSoldierNum(Theirs) == 0
end

-- Words that don't fit what has happened: a match, an own defeat, an enemy who has got away, an army that is gone, a king
-- who is where he is told of, a war that has cost nearly all men, or one that goes on while its commander sits in the
-- enemy's camp.
local function whatFits(situation, speaker)
  if situation == "Victor" and war.WarResult == HasLost and speaker == war.m_generalNameRight then
    situation = war.IsEscape and "Fled" or "Fallen"
  elseif situation == "Victor" and war.IsEscape and not game.IsTournament then
    return "VictorOverFled"
  end
  local general = data.Generals[speaker or ""]
  if general and general.Prisoner ~= "" and Voices.Lines[situation .. "AsCaptive"] then return situation .. "AsCaptive" end
  local beaten = data.Generals[war.m_generalNameLeft]
  if situation == "Captured" and beaten and hasRuled(beaten) then return "RulerCaptured" end
  if situation == "Captured" and general and not general.IsActive then return "CapturedByAnother" end
  if game.IsTournament and Voices.Lines[situation .. "AtMatch"] then return situation .. "AtMatch" end
  if general and Voices.Lines[situation .. "WithFew"] and isWithFew(situation, general) then return situation .. "WithFew" end
  if Voices.Lines[situation .. "Plainly"] and war.WarType > 0 and isPlain(situation) then return situation .. "Plainly" end
  if Voices.Lines[situation .. "InPerson"] and war.WarType > 0 and war:GetGenerals(Ours):Contains(speaker) then
    return situation .. "InPerson"
  end
  local toll = (situation == "WarWon" or situation == "WarLost") and war.Toll or ""
  return Voices.Lines[situation .. toll] and situation .. toll or situation
end

-- The court's words, and a commander's.
local Ranks = { ["寡人"] = "我", ["君上"] = "将军", ["众卿"] = "诸位", ["上朝"] = "升帐", ["国事"] = "军务" }

function Voices.InTheRightRank(line, speaker)
  local leader, general = data.Generals[game.CurrentKing], data.Generals[speaker or ""]
  if game.FuBenID == 0 or not leader or hasRuled(leader) or general and hasRuled(general) then return line end
  for word, plain in pairs(Ranks) do line = line:gsub(word, plain) end
  return line
end

-- `what` is the number of a text, a row of Message or, without a text, a situation. The text is one of our lines, unless a
-- MOD has changed it: then it is said as it is.
function Voices.Say(speaker, what, text)
  local situation = Voices.Situations[what] or what
  if text and not isOurs(text, situation) then return text end
  local fitting = whatFits(situation, speaker)
  local line, enemy = draw(fitting, speaker) or text, opponentOf(speaker)
  line = line and Voices.InTheRightRank(line, speaker)
  return OfTheEnemy[fitting] and enemy and Voices.InTheRightGender(line, enemy) or line
end

-- Who brings the player's king his news: the cleverest at home, but no parent of his, and before those who grumble, since he
-- tells of them. Nobody's face where he is alone.
function Voices.Minister()
  local king, ruler, best, most = data.Kings[game.CurrentKing], data.Generals[game.CurrentKing], nil, -1
  for _, general in ipairs(king and Realm.Generals(king.Generals) or {}) do
    local isMinister = general.City ~= "" and general.Name ~= king.Name and general.Name ~= ruler.Blood
    local worth = general.Intellect + (general.Loyal >= Rules.Loyalty.GrumblesBelow and 1000 or 0)
    if isMinister and worth > most then best, most = general, worth end
  end
  return best and best.Name or ""
end
