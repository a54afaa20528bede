-- slow
-- What the game's scripts show: the options, the map of forces and the ending.
local road, map, dialog = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/dialog.lua")
local game = GamePublic.Instance
local data = game.DataManager

local function tap(what)
  road.reach(what)
  play.wait(0.55)
  play.tap(what)
end

road.kings(1)
dialog.pictures("door-kings")
tap("规则")
local easy = { "难度：易", "头5年，城不满35座时" }
for _, shown in ipairs({
  easy, { "难度：中", "头3年，城不满12座时" }, { "难度：难", "头1年，城不满12座时" }, easy,
}) do
  road.reach(shown[1])
  assert(play.sees(shown[2]))
  tap(shown[1])
end
road.reach("难度：中")
dialog.pictures("door-rules")
road.expect(game.Difficulty, 1)

-- Every row moves its own option and no other, and the choice is saved.
local options = { "IsWorldMapSpeedUp", "IsSpeedUp", "IsAutoFight", "IsSoldierHalf", "IsSoldierDouble", "IsLevelUp",
  "IsAddGeneral", "IsSeckill", "IsShowScene", "IsHelper", "IsGeneralStatus", "IsIntellect", "IsBattleSkip", "IsSoldier",
  "IsAutoSave" }
local function changeBy(place)
  local before, changed = {}, {}
  for _, option in ipairs(options) do before[option] = game[option] end
  play.tap_at(place.x, place.y)
  game:GetSetting()
  for _, option in ipairs(options) do
    if game[option] ~= before[option] then changed[#changed + 1] = option end
  end
  return changed
end
local moved, count = {}, 0
for _ = 1, 10 do
  for _, row in ipairs(play.controls()) do
    if row.view == "RulesPanel" and row.name ~= "m_buttonClose" then
      local changed = changeBy(row.place)
      assert(#changed <= 1)
      if changed[1] and not moved[changed[1]] then moved[changed[1]], count = true, count + 1 end
      road.expect(changeBy(row.place)[1], changed[1])
    end
  end
  play.hover_at(play.place("关闭").x, 500)
  play.wheel(-2)
  play.wait(0.5)
end
road.expect(count, #options)
game.Difficulty = 1
tap("关闭")

-- A MOD's own row comes last.
local chosen = 1
Doors.Options = { { Text = function() return "天气：" .. chosen end, Next = function() chosen = chosen + 1 end } }
tap("规则")
road.reach("关闭")
play.wait(0.55)
play.hover_at(play.place("关闭").x, 500)
play.wheel(-30)
tap("天气：1")
road.reach("天气：2")
tap("关闭")

tap("即位")
road.settle()
road.settings()
dialog.pictures("door-settings")
tap("规则")
road.reach("难度：中")
play.key("Escape")
tap("继续")

-- The map names the chosen king's cities.
UIManager.Instance:ShowView("Prefabs/UI/ForceMap")
play.wait(0.1)
assert(play.sees("郢") and not play.sees("临淄"))
tap("ForceMap/齐湣王")
dialog.pictures("door-forces")
assert(play.sees("临淄") and not play.sees("郢"))
ForceMapControl.MoveExit()
assert(not play.element("ForceMap"))

-- Leaving a campaign that is still open is no victory.
map.calm()
map.enter()
road.reach("城情")
GameStatesManager.ChangeState("StartMenuState")
play.wait(1)
road.expect(play.screen(), "StartMenuState")

local function win(beat)
  road.throne(1, "秦昭襄王")
  for _, other in ipairs(data:GetKingList():ToTable()) do
    if other ~= game.CurrentKing then beat(other) end
  end
  game.IsFirstEnter = false -- else a menu holds the map
  map.enter()
  map.playUntil(function() return play.screen() == "EndState" end)
end

-- It stays until the player has read enough. Each of his years has a line, however many there are.
local submitted = 0
win(function(other)
  game.CurrentYear, submitted = game.CurrentYear + 1, submitted + 1
  WorldMapControl.Submit(other, game.CurrentKing)
end)
play.wait(14)
assert(play.text("Ending/Words"):find("秦昭襄王并诸侯"))
dialog.pictures("door-ending")
play.wait(30)
local _, lines = play.text("Ending/m_textRoll"):gsub("来降。", "")
road.expect(lines, submitted)
dialog.pictures("door-ending-roll")
play.key("Escape")
road.menu()
assert(not play.element("Ending"))

win(function(other)
  local generals = data:GetKingInfo(other).Generals:ToTable()
  for place = #generals, 1, -1 do data:GetGeneralInfo(generals[place]):ChangeTheKing("") end
end)
assert(data.Kings["秦昭襄王"].Citys.Count > 60, "places without owner stand aside")
tap("Ending/Leave")
assert(not play.sees("并诸侯"), "the words can't be cut short")
tap("Ending/Leave")
play.wait_for(function() return play.screen() == "StartMenuState" end, 2)
