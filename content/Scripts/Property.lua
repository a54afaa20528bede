-- A value, list or dictionary that tells its listeners of every change, after the change.
--   local gold = Property.Of(100)
--   gold:AddValueChangeEvent(function(property, change) print(change.m_oldValue, change.m_newValue) end)
--   gold.Value = 80
-- Property.New(PropertyType.ListValueType) makes an empty one of a type. Lists count from 0, like the program's.
PropertyType = { None = 0, SingleValueType = 1, ListValueType = 2, DictionaryType = 3 }
PropertyChangeType = { UPDATE = 0, ADD = 1, REMOVE = 2, MOVE = 3 }
Property = {}

local Single, List, Dictionary = 1, 2, 3
local Update, Added, Removed = 0, 1, 2
local typeNames = { [0] = "None", "SingleValueType", "ListValueType", "DictionaryType" }

-- A property keeps its state under this key, so that any other key can be a dictionary's.
local State = {}
local methods, meta = {}, {}

local function complain(label, what) Debugging.LogError("Function:" .. label .. ", " .. what) end

local function isOfType(state, wanted, label)
  if state.type ~= wanted then complain(label, "PropertyType Error! Current type is" .. typeNames[state.type]) end
  return state.type == wanted
end

local function isIn(index, count) return type(index) == "number" and index >= 0 and index < count end

local function tell(self, change, old, new, index)
  self:TriggerChangeEvent({ m_changeType = change, m_oldValue = old, m_newValue = new, m_index = index or -1 })
end

local function find(list, item)
  for place = 1, #list do
    if list[place] == item then return place end
  end
end

function Property.New(propertyType)
  return setmetatable({ [State] = { type = propertyType or 0, items = {}, listeners = {} } }, meta)
end

-- A table makes a list property that holds that very table.
function Property.Of(value)
  local isList = type(value) == "table"
  local self = Property.New(isList and List or Single)
  self[State][isList and "items" or "value"] = value
  return self
end

function methods:AddValueChangeEvent(listener) table.insert(self[State].listeners, listener) end

function methods:RemoveValueChangeEvent(listener)
  local place = find(self[State].listeners, listener)
  if place then table.remove(self[State].listeners, place) end
end

function methods:TriggerChangeEvent(change)
  for _, listener in ipairs({ unpack(self[State].listeners) }) do listener(self, change) end
end

function methods:Insert(index, item)
  local state = self[State]
  if not isOfType(state, List, "Insert") then return end
  if not isIn(index, #state.items + 1) then return complain("Insert", "index input ERROR!") end
  table.insert(state.items, index + 1, item)
  tell(self, Added, nil, item, index)
end

-- Add(item) for a list, Add(key, value) for a dictionary.
function methods:Add(key, value)
  local state = self[State]
  if state.type ~= Dictionary then
    if isOfType(state, List, "Add") then self:Insert(#state.items, key) end
    return
  end
  if state.items[key] ~= nil then error("the key is taken: " .. tostring(key), 2) end
  state.items[key] = value
  tell(self, Added, nil, value)
end

function methods:RemoveAt(index)
  local state = self[State]
  if not isOfType(state, List, "RemoveAt") then return end
  if not isIn(index, #state.items) then return complain("RemoveAt", "index input ERROR!") end
  tell(self, Removed, table.remove(state.items, index + 1), nil, index)
end

-- A list's item, or a dictionary's key.
function methods:Remove(key)
  local state = self[State]
  if state.type == Dictionary then
    local old = state.items[key]
    if old == nil then return complain("Remove", "is not contains key!") end
    state.items[key] = nil
    tell(self, Removed, old)
  elseif isOfType(state, List, "Remove") then
    local place = find(state.items, key)
    if place then self:RemoveAt(place - 1) else complain("Remove", "index input ERROR!") end
  end
end

function methods:IndexOf(item)
  return (isOfType(self[State], List, "IndexOf") and find(self[State].items, item) or 0) - 1
end

function methods:Contains(item)
  return isOfType(self[State], List, "Contains") and find(self[State].items, item) ~= nil
end

function methods:ContainsKey(key)
  return isOfType(self[State], Dictionary, "Contains") and self[State].items[key] ~= nil
end

local function keysOf(items)
  local keys = {}
  for key in pairs(items) do keys[#keys + 1] = key end
  return keys
end

function methods:Clear()
  local state = self[State]
  if state.type == Single then isOfType(state, List, "Clear") end
  if state.type == Dictionary then
    for _, key in ipairs(keysOf(state.items)) do self:Remove(key) end
  else
    for index = #state.items - 1, 0, -1 do self:RemoveAt(index) end
  end
end

-- Where an entry lies in `items`; nil, and a complaint, when there is none. `verb` is "Get" or "Set".
local function placeOf(state, key, verb)
  if state.type == Dictionary then
    if state.items[key] ~= nil then return key end
    complain(verb .. "DictionaryValue", "is not contain key!")
  elseif isOfType(state, List, verb .. "ArrayValue") then
    if isIn(key, #state.items) then return key + 1 end
    complain(verb .. "ArrayValue", "ArgumentOutOfRangeException!")
  end
end

function meta:__index(key)
  local state = self[State]
  if methods[key] then return methods[key] end
  if key == "Count" then
    if state.type == Single then isOfType(state, List, "GetArrayValue") end
    return state.type == Dictionary and #keysOf(state.items) or #state.items
  elseif key == "Value" then
    if isOfType(state, Single, "GetValue") then return state.value end
  else
    return state.items[placeOf(state, key, "Get")]
  end
end

function meta:__newindex(key, new)
  local state = self[State]
  if key == "Value" then
    isOfType(state, Single, "SetValue")
    local old = state.value
    state.value = new
    return tell(self, Update, old, new)
  end
  local place = placeOf(state, key, "Set")
  if place == nil then return end
  local old = state.items[place]
  state.items[place] = new
  tell(self, Update, old, new, state.type == List and key or nil)
end
