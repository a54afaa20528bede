-- slow
-- Plays a campaign at random among whatever can be tapped. Nothing may be logged, and the game must always go on or
-- offer something to tap. Other seeds take other ways: --seed N.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local game = GamePublic.Instance
local kings = { "秦昭襄王", "赵武灵王", "韩襄王", "魏襄王" }
local function any(list) return list[math.random(#list)] end

local function tapControl()
  local controls = play.controls()
  if #controls == 0 then return end
  local control = any(controls)
  if control.name ~= "m_buttonExit" then play.tap_at(control.place.x, control.place.y) end
end

-- What leads on, for the monkey would dawdle in every menu.
local function pressOn()
  for _, what in ipairs({ "确定", "发兵", "CityBattlePanel/m_buttonBattle", "CityCommandPanel/m_butttonBattle", "出战", "自动", "结束内政" }) do
    if play.can_tap(what) then
      local row = "CityBattlePanel/Row" .. math.random(3) .. "/m_buttonBG"
      if play.can_tap(row) then play.tap(row) end
      return play.tap(what)
    end
  end
  tapControl()
end

local function tapOnTheMap()
  if play.screen() ~= "WorldMapState" then return end
  local spots = {}
  for _, kind in ipairs({ { "Citys", "Pos" }, { "Armys", "Position" } }) do
    for _, thing in ipairs(play.values(game.DataManager[kind[1]])) do
      local at = map.place(thing[kind[2]])
      if at.x > 0 and at.x < 1920 and at.y > 40 and at.y < 1080 then spots[#spots + 1] = at end
    end
  end
  if #spots > 0 then
    local at = any(spots)
    play.tap_at(at.x, at.y - 24)
  end
end

local function goesOn()
  return #play.controls() > 0 or play.screen() == "WorldMapState" and WorldMapControl.Instance.IsSetTargetCity
end

local moves = {
  tapControl, tapControl, tapControl, pressOn, pressOn, pressOn, tapOnTheMap, tapOnTheMap,
  function() play.key("Escape") end,
  function() play.wait(math.random() * 4) end,
  function() play.wait_for(goesOn, 15) end,
}

local screens = {}
play.resize(640, 360)
for move = 1, 2500 do
  if move == 1 or play.screen() == "StartMenuState" then
    if play.element("MessageBox") then play.key("Escape") end
    road.throne(1, any(kings))
    UserInfoControl.Instance.Money = 2000
  end
  any(moves)()
  screens[play.screen()] = true
end
assert(screens.WorldMapState and screens.WarState, "this seed never came to a battle")
