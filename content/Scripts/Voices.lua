-- Who says what: Voices.Draw(situation, name) answers a line of VoicesLines or VoicesPeople that fits this speaker and has
-- not been heard for long.
Voices = {}

local game = GamePublic.Instance
local data = game.DataManager

local Figures = { -- by GeneralType
  [3] = "Scholar", [5] = "Woman", [6] = "Scholar", [8] = "Woman", [12] = "Woman", [14] = "Woman", [15] = "Scholar",
}
local Elders = Realm.SetOf({
  "樗里疾", "公孙衍", "郭隗", "肥义", "公子成", "颜率", "唐雎", "周赧王", "燕昭王", "孟轲", "荀况", "庄周", "邹衍", "廉颇",
  "王翦", "蒙骜", "王龁", "侯嬴", "田光", "虞卿", "蔡泽", "赵威后", "宣太后", "君王后", "庄辛", "剧辛", "司马错", "冯谖",
})

-- Luck of its own, so that words never change a game.
local seed = os.time() % 2147483646 + 1
local function lot(count)
  seed = seed * 16807 % 2147483647
  return seed % count + 1
end

local heard, hasSpoken = {}, {} -- lines; people's own words in this war

local function kindsOf(name, post)
  local general, kinds = data.Generals[name or ""], { post }
  if not general then return kinds end
  local king = data.Kings[general.King]
  kinds[#kinds + 1] = general.King == GlobalConfig.Data.Thief and "Bandit" or general.King == name and "King"
    or Figures[general.Type] or "Warrior"
  if Elders[name] then kinds[#kinds + 1] = "Elder" end
  if king and king.Citys.Count >= Rules.Voices.Strong then kinds[#kinds + 1] = "Strong" end
  if king and king.Citys.Count <= Rules.Voices.Dying then kinds[#kinds + 1] = "Dying" end
  return kinds
end

local function ownWords(situation, name)
  local place = situation == "Challenge" and 1 or situation == "Fallen" and 2
  local words = place and Voices.People[name or ""]
  if not words or hasSpoken[words[place]] then return end
  hasSpoken[words[place]] = true
  return words[place]
end

local function draw(situation, name, kinds)
  local lines, all, fresh = Voices.Lines[situation], {}, {}
  if not lines then return end
  local own = ownWords(situation, name)
  if own then return own end
  local function add(kind, times)
    for _, line in ipairs(lines[kind] or {}) do
      all[#all + 1] = line
      for _ = 1, heard[line] and 0 or times do fresh[#fresh + 1] = line end
    end
  end
  add("Any", 1)
  for _, kind in ipairs(kinds) do add(kind, 2) end -- what fits him comes twice as often
  if #fresh == 0 then
    for _, line in ipairs(all) do heard[line] = nil end
    fresh = all
  end
  local line = fresh[lot(#fresh)]
  heard[line] = true
  return line
end

-- `name` may be nil, and `post` "Defender". Nil for a situation without lines.
function Voices.Draw(situation, name, post) return draw(situation, name, kindsOf(name, post)) end

-- What the tables say is one of the lines, unless a MOD has changed it, which is then said as it is.
local function isOurs(word, situation)
  for _, line in ipairs(Voices.Lines[situation] and Voices.Lines[situation].Any or {}) do
    if line == word then return true end
  end
  return false
end

function Voices.Instead(word, situation, name) return isOurs(word, situation) and Voices.Draw(situation, name) or word end

-- Who brings the player's king his news: the cleverest at home. Nobody's face where he is alone.
function Voices.Minister()
  local king, best = data.Kings[game.CurrentKing], nil
  for _, general in ipairs(king and Realm.Generals(king.Generals) or {}) do
    local isAtHome = general.City ~= "" and general.Name ~= king.Name
    if isAtHome and (not best or general.Intellect > best.Intellect) then best = general end
  end
  return best and best.Name or ""
end

-- In a war ------------------------------------------------------------------------------------------------------------

local AttackCity, CityBeAttacked, HasLost = 2, 3, 2 -- a war's type and result, as the player sees it
local EnemysSide = 1
local captives = {} -- what kinds they were of, by name

-- Before what the player's general is about to say.
local function letEnemySay(situation, war)
  local name = war.m_generalNameLeft
  local line = not Realm.IsGod(name) and Voices.Draw(situation, name, war.WarType == AttackCity and "Defender" or nil)
  if line then DialoguePanel.Show(name, line, function() end, true) end
end

local function countCaptives(war)
  for _, name in pairs(war.WarType ~= 0 and war:GetGenerals(EnemysSide) or {}) do
    if data.Generals[name].Prisoner == game.CurrentKing then captives[name] = kindsOf(name) end
  end
end

-- The program asks for each of its numbered texts that somebody speaks, before {0}, {1}, ... are filled in.
local Situations = {
  [142] = "Retreat", [143] = "RideOut", [144] = "Charge", [187] = "YearEnd", [205] = "AtTheWalls", [206] = "UnderAttack",
  [207] = "OnTheRoad", [208] = "Succession", [210] = "Won", [211] = "Lost", [215] = "Captured", [216] = "Taken",
  [217] = "RoundWon", [218] = "Escaped", [221] = "WarWon", [222] = "WarLost", [234] = "Challenge", [239] = "Victor",
}

function Voices.Say(speaker, number, text)
  local situation, war, post = Situations[number], WarControl.Instance, nil
  if not situation or not isOurs(text, situation) then return text end
  if situation == "Challenge" then
    letEnemySay(situation, war)
    post = war.WarType == CityBeAttacked and "Defender" or nil
  elseif situation == "WarWon" then
    countCaptives(war)
  elseif situation == "Victor" and war.WarResult == HasLost then
    situation = war.IsEscape and "Fled" or "Fallen"
  elseif situation == "Victor" and not war.IsEscape then
    letEnemySay("Fallen", war)
  end
  return Voices.Draw(situation, speaker, post)
end

local function isExecuted(name)
  local general = data.Generals[name]
  return general and general.Status == Realm.Executed
end

-- The king tells what they said who were put to death or set free.
local enterMap = WorldMapState.OnEnter
function WorldMapState.OnEnter()
  for name, kinds in pairs(captives) do
    local general = data.Generals[name]
    local isDead, isFree = isExecuted(name), general and general.Prisoner == ""
    local line = (isDead or isFree) and draw(isDead and "Executed" or "Freed", name, kinds)
    if line then WorldMapControl.AddNews(Realm.Line(isDead and "LastWords" or "FreedWords", name, line)) end
  end
  captives, hasSpoken = {}, {}
  enterMap()
end

-- Prisoners -----------------------------------------------------------------------------------------------------------

local MostAtOnce = 3
local answers = 0 -- in this frame
local persuade = SurrenderPrisoners.SurrenderPrisoners

function SurrenderPrisoners.SurrenderPrisoners(kingName, name)
  if kingName ~= game.CurrentKing or answers >= MostAtOnce then return persuade(kingName, name) end
  local yes, no = Voices.Draw("Yields", name), Voices.Draw("Refuses", name) -- while he is still the other king's
  local hasJoined = persuade(kingName, name)
  local line, unsaid = hasJoined and yes or no, hasJoined and no or yes
  if not line then return hasJoined end
  heard[unsaid] = nil
  if answers == 0 then TimerManager.Yield(1, function() answers = 0 end) end
  answers = answers + 1
  DialoguePanel.Show(name, line, function() end)
  return hasJoined
end

-- In the capital no hook tells that a head has fallen, so a timer looks. A dead man has no king any more, so that the
-- kinds of whoever is at the player's mercy are kept, by name.
local atMercy, watch = {}, nil

local function watchTheBlock()
  for name, kinds in pairs(atMercy) do
    local line = isExecuted(name) and draw("Executed", name, kinds)
    if line then DialoguePanel.Show(name, line, function() end) end
  end
  atMercy = {}
  local king = GameStatesManager.Instance.CurrentName == "InternalAffairsState" and data.Kings[game.CurrentKing]
  if not king then
    TimerManager.Instance:Stop(watch)
    watch = nil
    return
  end
  for _, names in ipairs({ king.Prisons, king.Generals }) do
    for _, name in pairs(names) do atMercy[name] = kindsOf(name) end
  end
end

local enterCapital = InternalAffairsState.OnEnter
function InternalAffairsState.OnEnter()
  watch = watch or TimerManager.Instance:AddTimer(0.5, -1, false, watchTheBlock)
  enterCapital()
end
