-- slow
-- Events with results drawn at random strike a running campaign, its prisoners, marchers and rulers above all. No
-- invariant may break. Other seeds take other ways: --seed N.
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
local game = GamePublic.Instance
local data = game.DataManager
local function any(list) return list[math.random(#list)] end

local sorts = {
  function() return true end,
  function(general) return general.Prisoner ~= "" end,
  function(general) return general.King ~= "" and general.City == "" end,
  function(general) return general.King == general.Name end,
  function(general) return general.King == game.CurrentKing end,
}
local function man()
  local fits, names = any(sorts), {}
  for _, general in ipairs(play.values(data.Generals)) do
    if fits(general) then names[#names + 1] = general.Name end
  end
  return #names > 0 and any(names) or man()
end
local function king() return any(data:GetKingList():ToTable()) end
local function city() return any(play.values(data.Citys)).Name end

local events = 0
local function strike()
  events = events + 1
  story.add({ Name = "事" .. events, { "HistoryTime" }, any({
    { "KingUp", OldKingName = king(), NewKingName = man() },
    { "KingStatus", Name = man(), CityName = city(), Flag = "5" },
    { "GeneralStatus", KingName = king(), Name = man() },
    { "GeneralDead", Name = man() },
    { "GeneralMove", Name = man(), CityName = city() },
    { "Alliance", King = king(), EnemyKing = king(), EnemyCity = city() },
    { "CityNature", Name = city() },
    { "Solo", Name1 = man(), Name2 = man() },
    { "Choice", Message = "？", Yes = "是", No = "否", YesEvent = "事" .. events }, -- yes asks again
  }) })
  game:CheckHistoricalEvent()
  play.inspect()
end

local function pressOn()
  local answer = "HistoricalEventsHappen/m_button" .. any({ "Yes", "No" })
  if play.can_tap(answer) then return play.tap(answer) end
  if play.element("DialoguePanel") or story.isShown() then return play.key("Escape") end
  for _, what in ipairs({ "略过此战", "不参加", "确定", "结束内政" }) do
    if play.can_tap(what) then return play.tap(what) end
  end
  if play.screen() ~= "WarState" then play.key("Escape") end
end

play.resize(640, 360)
for move = 1, 1000 do
  if move == 1 or play.screen() == "StartMenuState" then
    road.throne(1, "秦昭襄王")
    game.IsFirstEnter = false
  end
  if play.screen() == "WarState" then
    story.fight(math.random(2) == 1)
  elseif math.random(4) == 1 and (map.isRunning() or play.can_tap("结束内政") or play.can_tap("略过此战")) then
    strike()
  elseif not map.isRunning() then
    pressOn()
  end
  play.wait(0.4)
end
assert(events > 50, "the game has come to a stand")
