-- slow
-- Orders, taps, drags and new window sizes at any moment of a battle, and every other one by keys alone. Left alone
-- afterwards, it must come to its end.
-- Other seeds take other ways: --seed N.
local road, war = play.run("helpers/road.lua"), play.run("helpers/war.lua")
local game, control = GamePublic.Instance, WarControl.Instance
local buttons = {
  "军令", "全军突击", "武将突击", "技能", "加速", "减速", "自动", "手动", "展开", "取消", "BattleFightPanel/Skill1",
  "BattleFightPanel/Skill2", "BattleFightPanel/Skill3", "BattleFightPanel/m_MinimapButton", "BattleFightPanel/m_left/m_face",
}
local function any(list) return list[math.random(#list)] end
local function x() return math.random(20, 1420) end
local function y() return math.random(20, 1060) end
-- Whether or not it can be tapped.
local function poke(what)
  local isThere, place = pcall(play.place, what)
  if isThere then play.tap_at(place.x, place.y) end
end
local function button() poke(any(buttons)) end
local function liveButton()
  local live = {}
  for _, what in ipairs(buttons) do
    if play.can_tap(what) then live[#live + 1] = what end
  end
  if #live > 0 then play.tap(any(live)) end
end
local function fillSwords() control.m_leftGeneralSword, control.m_rightGeneralSword = 100, 100 end
local function rest() play.wait(math.random() * 2) end
local moves = {
  button, button, liveButton, liveButton, liveButton, liveButton,
  function() if play.can_tap("手动") then play.tap("手动") end end,
  function() poke("撤退") end,
  function() if math.random(2) == 1 then play.wait(0.6) poke("确定") end end,
  function() play.tap_at(x(), y()) end,
  function() play.drag(x(), y(), x(), y(), 0.1) end,
  function() play.key("Escape") end,
  rest,
  fillSwords,
  function() play.resize(math.random(480, 720), math.random(300, 400)) end,
}
local presses = {
  "1", "2", "3", "4", "5", "Q", "E", "R", "T", "F", "G", "H", "P", "Z", "M", "Left", "Up", "Right", "Return", "Escape", "Tab",
}
local padButtons = {
  "a", "b", "x", "y", "dpleft", "dpup", "dpright", "dpdown", "leftshoulder", "rightshoulder", "leftstick", "rightstick",
  "start", "back",
}
local function press() play.key(any(presses), any({ 0, 0, 0.4 })) end
local function pad() play.pad(any(padButtons)) end
local keyMoves = {
  press, press, press, press, pad, pad, pad, rest, fillSwords,
  function() play.stick(math.random() * 2 - 1, math.random() * 2 - 1, 0.3) end,
}
local function isOver() return play.screen() ~= "WarState" end

road.menu()
play.resize(640, 360)
local seen = {}
for battle = 1, math.huge do
  if battle > 8 and seen.Magic and seen.End and seen.cast and seen.retreat then break end
  assert(battle <= 80, "the monkey never casts, retreats or sees an end")
  assert(game:LoadTimesInfo(math.random(game.TimesList.Count)))
  local kings = play.values(game.DataManager:GetKingList())
  local function fighter()
    local king = table.remove(kings, math.random(#kings))
    local general = war.general(any(play.values(game.DataManager:GetKingInfo(king).Generals)))
    general:SetLevel(math.random(40))
    general.BaseMP = 900
    general.CurMP = 900
    general.UseWiseSkill = math.random(81)
    return general.Name
  end
  play.battle(fighter(), fighter(), "Grass", math.random(0, 40))
  for _ = 1, 300 do
    if isOver() then break end
    any(battle % 2 == 0 and keyMoves or moves)()
    seen[war.phase()] = true
    seen.retreat = seen.retreat or (not isOver() and control.rightGeneral.isEscape)
    seen.cast = seen.cast or play.sees("技力:")
  end
  game.IsAutoFight = true
  while play.element("MessageBox") or play.element("BattlePausePanel") do
    play.key("Escape")
    play.wait(0.6)
  end
  war.listenUntil(isOver, 400)
  assert(not control.IsPause and not play.element("AssaultCG") and not play.sees("是否确定要撤退"))
  if play.element("MessageBox") then play.key("Escape") end
  DialoguePanel.DestroyView()
end
