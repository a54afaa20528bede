-- Uses whatever scripts are offered, as a MOD's script, in any order and with wrong names, huge numbers and dead
-- objects. Errors are the right answer; the game must neither end nor stand still.
--   play.run("helpers/vandal.lua", "map", 500)
local where, rounds = ...
local road = play.run("road.lua")
local MOST_SECONDS = 5 -- of the processor, for one call or the frames after it
local game = GamePublic.Instance
local members = play.offered()
local function any(list) return list[math.random(#list)] end

local function enter(state, seconds)
  GameStatesManager.ChangeState(state)
  play.wait(seconds)
end

local function fight()
  play.battle("白起", "廉颇", "Grass", where == "battle" and 30 or nil)
  play.wait(8)
end

local function besiege()
  game.IsBattleSkip = true -- an earlier vandal may have changed the options
  enter("WorldMapState", 1)
  ArmyControl(game.CurrentKing, "咸阳", "白起", "", 0, nil, { "白起" }, {}):Attack("邯郸", false)
  play.wait(1)
  for _ = 1, 4 do
    if play.element("DialoguePanel") then play.key("Escape") end
  end
  play.wait(1)
  play.tap("SkipBattlePanel/m_buttonFight")
  play.wait(3)
end

local function edit()
  enter("CheatMakerState", 0.1)
  CheatMakerContorl.Instance:ShowMainMenu(1)
  for _, what in ipairs({ "CheatMaker/m_buttonGeneral", "CheatMaker/Row2", "全部数据" }) do
    play.wait(0.6)
    play.tap(what)
  end
end

-- Many of the numbers that the next screens will read, at either end of their range.
local function exaggerate()
  local data = game.DataManager
  local king = data.Kings[game.CurrentKing]
  local owners = {
    GeneralInfo = { data.Generals["白起"], data.Generals["廉颇"], data.Generals[king.Name] },
    KingInfo = { king }, CityInfo = { data.Citys["咸阳"], data.Citys["邯郸"] }, World = { game },
    DataGlobalConfig_CS = { GlobalConfig.Data }, DataForce = play.values(LuaDataManager.Force),
    DataMagic = play.values(LuaDataManager.Magic), DataItem = play.values(LuaDataManager.Item),
  }
  for _, member in ipairs(members) do
    local extreme = member.isWritable and math.random(4) == 1 and any({ 2 ^ 31 - 1, -2 ^ 31, 1e6, 0 })
    for _, owner in ipairs(extreme and owners[member.class] or {}) do
      if tonumber(owner[member.name]) then play.as_mod(function() owner[member.name] = extreme end) end
    end
  end
end

-- The way there, then parts of the names of the classes that get most of the calls.
local places = {
  menu = { function() end, "" },
  capital = { function() enter("InternalAffairsState", 1) end, "Info$", "Panel", "Control$", "Utility", "DataManager" },
  map = { function() enter("WorldMapState", 12) end, "Map", "Army", "Info$", "Data", "Path" },
  war = { besiege, "War", "Info$", "Wise" },
  battle = { fight, "War", "Human", "GeneralControl", "SoldierControl", "Magic", "Wise" },
  editor = { edit, "CheatMaker", "CheatMaker", "^Object$", "Info$" },
  records = { exaggerate, "^GeneralInfo", "^GeneralInfo", "^KingInfo", "^CityInfo", "^Data", "World$" },
}

-- What may be handed over, by the words with which an error asks for it.
local stock = {
  number = { 0, 0, 1, 1, 1, 2, 3, -1, 7, 100, 0.5, 1e5, 1e9, -1e9, 2 ^ 31 - 1, -2 ^ 31, 1e30 },
  text = { "", "无此人", "1", "a,b", "../..", "%s{0}", "\255\0", ("长"):rep(20000), "Prefabs/UI/MessageBox" },
  ["true or false"] = { true, false },
  vector = { Vector3.zero, Vector3(300, 0, 200), Vector3(-1e9, 1e9, 1e9), Vector3(1e37, 0, -1e37) },
  ["function"] = { function() end, function() error("on purpose") end },
  list = { {}, { "无此人" }, { 1, -1, 1e9 } },
  map = { {} },
}
local kinds = { "number", "text", "true or false", "vector", "function", "list" }

local function keep(value)
  if type(value) ~= "userdata" then return end
  local kind = tostring(value)
  if not stock[kind] then stock[kind] = {} end
  local kept = stock[kind]
  kept[#kept < 30 and #kept + 1 or math.random(30)] = value
end

local function keepScene(object, classes)
  keep(object)
  for class in pairs(classes) do
    local component = object:GetComponent(class)
    if component then
      keep(component)
      stock[class] = stock[class] or { component }
    end
  end
  for _, child in pairs(object.Children) do keepScene(child, classes) end
end

local function takeStock()
  local classes, data = {}, game.DataManager
  for _, member in ipairs(members) do classes[member.class] = true end
  for _, root in ipairs({ game.SceneRoot, game.UIRoot }) do keepScene(root, classes) end
  local dead = Object.Create("dead")
  for _ = 1, 3 do table.insert(stock.Object, dead) end
  dead:Destroy()
  keep(data)
  if where ~= "menu" then
    local own = { data.Generals["白起"], data.Generals["廉颇"], data.Kings[game.CurrentKing], data.Citys["咸阳"] }
    for i = 1, 16 do keep(own[i % #own + 1]) end
  end
  for _, records in ipairs({ data.Kings, data.Citys, data.Generals, LuaDataManager.Item }) do
    local all, names = play.values(records), {}
    for i = 1, math.min(#all, 6) do
      local record = any(all)
      keep(record)
      names[i] = record.Name
      table.insert(stock.text, record.Name)
    end
    table.insert(stock.list, names)
  end
  for _, army in pairs(data.Armys) do keep(army) keep(army.ArmyCtrl) end
  for _, text in ipairs({ game.CurrentKing, any(play.values(play.templates())), "WorldMapState", "WarState" }) do
    table.insert(stock.text, text)
  end
end

-- Nothing takes a coroutine, so its error tells what kind of value an argument must be. True when one was learnt.
local PROBE = coroutine.create(function() end)
local function use(member)
  local self = not member.isStatic and stock[member.class] and any(stock[member.class]) or _G[member.class]
  if not self then return end
  member.wants = member.wants or {}
  local count, arguments, shown = member.parameters or 1, {}, {}
  for i = 1, count do
    local kind = member.wants[i] or member.isKnown and any(kinds)
    arguments[i] = kind and any(stock[kind] or stock[any(kinds)]) or not kind and PROBE
    if kind and math.random(12) == 1 then arguments[i] = nil end
    shown[i] = tostring(arguments[i]):sub(1, 30)
  end
  print(member.class .. "." .. member.name .. "(" .. table.concat(shown, ", ") .. ")")
  local _, complaint = play.as_mod(function()
    if member.parameters then return keep(self[member.name](self, unpack(arguments, 1, count))) end
    local value = self[member.name]
    keep(value)
    if member.isWritable then
      self[member.name] = arguments[1]
    elseif tostring(value) == "List" and math.random(3) == 1 then
      value:Clear()
    end
  end)
  local wanted, place = complaint:match("expected (.-), got"), tonumber(complaint:match("argument (%d+)"))
  if wanted and (place or not member.parameters) then
    member.wants[place or 1] = wanted:gsub("^an? ", "")
    return true
  end
  local wasKnown = member.isKnown
  member.isKnown = true
  return count > 0 and not wasKnown
end

local function timed(action, ...)
  local start = os.clock()
  local result = action(...)
  assert(os.clock() - start < MOST_SECONDS, "the game stood still")
  return result
end

local function anyPlace()
  local wanted = math.random(5) > 1 and places[where][math.random(2, #places[where])] or ""
  while true do
    local place = math.random(#members)
    if members[place].class:find(wanted) then return place end
  end
end

-- Also from inside the game's own calls, while it has its hands on the records.
local isInside = false
local function meddle()
  if isInside or math.random(4) > 1 then return end
  isInside = true
  local member = members[anyPlace()]
  while use(member) and math.random(10) > 1 do end
  isInside = false
end

local function meddleInHooks()
  table.insert(stock["function"], meddle)
  for _, name in ipairs({ "DoDevelop", "DoSearch", "OnInternamAffairsExit", "OnMonthPassed", "OnWorldMapSceneExit",
    "SurrenderPrisoners", "TestWarScene", "WorldMapState", "InternalAffairsState" }) do
    for key, hook in pairs(_G[name] or {}) do
      if type(hook) == "function" then _G[name][key] = function(...) meddle() return hook(...) end end
    end
  end
end

road.menu()
if where ~= "menu" then assert(game:LoadTimesInfo(1)) end
places[where][1]()
takeStock()
meddleInHooks()
local place = 1
for round = 1, rounds do
  -- Neighbours in the list are of one class, and what one call spoils the next may trip over.
  place = round % 10 == 1 and anyPlace() or (place + math.random(-15, 15)) % #members + 1
  for _ = 1, 10 do
    if not timed(use, members[place]) then break end
  end
  if round % 10 == 0 then timed(play.wait, 0.5) end
  if round % 25 == 0 then timed(play.tap_at, math.random(1400), math.random(1000)) end -- which also draws
end

-- The game goes on with what is left, as far as it can.
for _, onward in ipairs({ "capital", "map", "war", "battle" }) do
  print("on to the " .. onward)
  timed(function() print(pcall(places[onward][1])) end)
  for _ = 1, 5 do timed(play.tap_at, math.random(1400), math.random(1000)) end
end
