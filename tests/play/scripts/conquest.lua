-- options: --size 960x540 --seed 1
-- A king conquers the realm by taps alone, and passes every screen of the campaign on his way. The script reads the
-- world to decide, but changes it only as a player can.
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local strategy = play.run("helpers/strategy.lua")
local game = GamePublic.Instance
local data = game.DataManager
local LastYear = -225 -- the campaign takes 5 to 20 years from -260
local LeastRivals = 4 -- who are spared until the first tournament

local unseen = {}
for view in ([[
  RecordPanel SelectTimes SelectKingPanel InternalAffairsPanel MapPanel SettingPanel GeneralPanel SkillPanel ItemsPanel
  ItemInfoView GeneralSelectPanel RelationshipPanel ItemViewPanel ItemBuyNumView UsePlotPanel GiftUIPanel
  AllianceUIPanel ForceMap PrisonerPanel DuanzaoPanel PromotionPanel ScrollViewPanel HistoryTimePanel CityCommandPanel
  CityInfoPanel CityBattlePanel ArmyCommandPanel ArmyInfoPanel SkipBattlePanel BattleSelectPanel BattleFightPanel
  BattleSelectPrisonPanel WarOutcome TournamentSelect TournamentResult HistoricalEventsHappen DialoguePanel MessageBox Deed Ending
]]):gmatch("%S+") do unseen[view] = true end

local function look()
  for view in pairs(unseen) do
    if play.element(view) then unseen[view] = nil end
  end
end

local function tap(...)
  for _, what in ipairs({ ... }) do
    road.tap(what)
    play.wait(0.1)
    look()
  end
end

local function read()
  look()
  return road.read()
end

local function readAll()
  play.wait(0.6)
  while read() do end
end

-- Reads on until it is so.
local function await(isSo, seconds)
  play.wait_for(function() return not read() and isSo() end, seconds)
end

-- Wars ------------------------------------------------------------------------------------------------------------

-- Whoever has lost stays chosen until the player takes the next.
local function chooseFighter()
  play.hover("BattleSelectPanel/m_right/m_listRoot")
  for row = 1, 5 do
    local fighter = "BattleSelectPanel/m_right/Row" .. row .. "/m_buttonBG"
    if play.can_tap(fighter) then return tap(fighter) end
    if row > 2 then
      play.wheel(-1)
      play.wait(0.3)
    end
  end
end

local function watchBattle()
  await(function() return play.can_tap("自动") or play.can_tap("手动") end, 40)
  for _, order in ipairs({ "自动", "加速" }) do
    if play.can_tap(order) then tap(order) end
  end
  await(function() return play.screen() ~= "WarState" end, 400)
end

local function fightBattle()
  if not play.can_tap("出战") then chooseFighter() end
  tap("出战")
  watchBattle()
end

-- Battle by battle, up to the prisoners.
local function fightWar()
  local prisoners = "BattleSelectPrisonPanel/m_buttonPrisonOK"
  while play.screen() == "BattleSelectState" do
    if play.can_tap(prisoners) then tap(prisoners) elseif play.can_tap("撤军") then fightBattle() end
    readAll()
  end
end

-- The capital -----------------------------------------------------------------------------------------------------

local function close(button)
  tap(button)
  play.wait(0.6)
end

-- The first match; later ones are left to others.
local function playTournament()
  tap("参赛")
  for slot = 0, 4 do tap("TournamentSelect/Slot" .. slot .. "/m_buttonSelectGeneral", "GeneralSelectPanel/Row1") end
  tap("报名参赛")
  tap("开赛")
  await(function() return play.can_tap("撤军") end)
  fightWar()
  readAll()
  if play.can_tap("退出") then tap("退出", "确定") end -- else he has lost
end

local function pickKing(button, king) tap(button, "ForceMap/" .. king, "ForceMap/m_buttonConfirmOK") end

-- Once around: all that the capital offers beside the year's work.
local function lookAround()
  tap("舆图")
  close("MapPanel/m_buttonReturn")

  tap("武将", "GeneralPanel/m_iconWeapon")
  close("ItemInfoView/m_buttonCancel")
  tap("GeneralPanel/m_buttonChange")
  close("SkillPanel/m_buttonClose")
  close("GeneralPanel/m_buttonReturn")

  tap("市肆", "囊中羞涩？", "领取金币")
  readAll()
  tap("ItemViewPanel/Row1/ButtonBuy", "ItemBuyNumView/m_buttonOK", "MessageBox/m_buttonOK")
  close("ItemViewPanel/m_buttonClose")

  tap("赏罚", "册封")
  play.wait(0.6)
  play.hover_at(960, 540)
  play.wheel(-30)
  tap("PromotionPanel/Row" .. LuaDataManager.GeneralPromotion.Count .. "/ButtonSet", "ScrollViewPanel/m_buttonExample")
  close("PromotionPanel/m_buttonClose")
  play.key("Escape")

  tap("权谋", "赠礼")
  pickKing("GiftUIPanel/m_buttonTarget", "齐王建")
  tap("GiftUIPanel/m_buttonThing", "ScrollViewPanel/m_buttonExample")
  tap("GiftUIPanel/m_buttonGeneral", "ScrollViewPanel/m_buttonExample", "遣使")
  readAll()
  tap("权谋", "结盟")
  pickKing("AllianceUIPanel/m_buttonAlliance", "齐王建")
  pickKing("AllianceUIPanel/m_buttonEnemy", "赵孝成王")
  tap("AllianceUIPanel/m_buttonAllianceTime", "1")
  tap("AllianceUIPanel/m_buttonGeneral", "ScrollViewPanel/m_buttonExample", "遣使")
  readAll()

  tap("联姻")
  close("RelationshipPanel/m_buttonClose")
  tap("冶坊")
  close("DuanzaoPanel/m_buttonBack")
end

-- New men by searching and from the prison, and arms out of what the wars have brought.
local function govern()
  tap("内政", "搜寻")
  readAll()
  tap("牢狱")
  if play.can_tap("全部劝降") then
    tap("全部劝降")
    readAll()
  end
  close("PrisonerPanel/m_buttonClose")
  tap("库房", "全军装备")
  readAll()
  while play.element("ItemsPanel") do -- who got what lies over it
    play.key("Escape")
    play.wait(0.5)
  end
  readAll()
end

local function saveAndLoad()
  tap("设置", "保存进度", "保存")
  close("RecordPanel/m_buttonReturn")
  local saved = road.world()
  tap("设置", "载入进度", "开始")
  play.wait(1)
  road.settle()
  road.expect(road.world(), saved)
end

local function holdCourt()
  readAll()
  if play.sees("五年一度的比武大赛开始了") and unseen.TournamentResult then
    playTournament()
  elseif game.YearsPlayed >= 5 then -- too few rivals are left; play.tournament wins one
    unseen.TournamentSelect, unseen.TournamentResult = nil, nil
  end
  road.settle()
  if unseen.ForceMap then lookAround() end
  govern()
  if unseen.SettingPanel then saveAndLoad() end
  map.enter()
end

-- The map ---------------------------------------------------------------------------------------------------------

-- The menu of an own city. False when a war or an event comes first.
local function openCity(name)
  if not play.can_tap("寻城") then return false end
  play.tap("寻城")
  play.wait(0.6)
  look()
  if not play.can_tap("ScrollViewPanel/m_inputSearch") then return false end
  play.tap("ScrollViewPanel/m_inputSearch")
  play.type(name)
  play.key("Return")
  if play.can_tap("ScrollViewPanel/m_buttonExample") then play.tap("ScrollViewPanel/m_buttonExample") end
  road.reach("CityCommandPanel/m_butttonBattle")
  look()
  return true
end

-- In armies of five, as long as nothing comes between.
local function send(order)
  for first = 1, #order.names, 5 do
    if not openCity(order.from.Name) then return end
    play.tap("CityCommandPanel/m_butttonBattle")
    look()
    for i = first, math.min(first + 4, #order.names) do map.tick(order.names[i]) end
    play.tap("CityBattlePanel/m_buttonMax")
    play.tap("CityBattlePanel/m_buttonBattle")
    play.tap("发兵")
    if play.can_tap("仍要发兵") then play.tap("仍要发兵") end
    map.tapCity(order.to.Name)
    play.wait(0.1)
    map.goStraight() -- a place on the way has fallen since
  end
end

local function inspectArmy()
  local army = data.Armys[data.Armys.Count - 1]
  if not army or army.King ~= game.CurrentKing or not map.isRunning() then return end
  map.tap(army.Position)
  if play.element("ScrollViewPanel") then tap(army.Major .. " 部队") end -- the city lies beneath it
  play.wait(0.6)
  if not play.element("ArmyCommandPanel") then return end
  tap("军情")
  play.key("Escape")
  play.wait(0.6)
  play.key("Escape")
end

local function command()
  local order = (not unseen.TournamentResult or strategy.countRivals() > LeastRivals) and strategy.order()
  if not order then return play.wait(1) end
  send(order)
  if unseen.ArmyInfoPanel then inspectArmy() end
end

-- The campaign ----------------------------------------------------------------------------------------------------

-- Until there have been prisoners to judge.
local function beginWar()
  if not unseen.BattleSelectPrisonPanel then return play.tap("略过此战") end
  tap("SkipBattlePanel/m_buttonFight")
  await(function() return play.can_tap("撤军") end)
  fightWar()
end

-- One thing at a time, whatever the game asks for next.
local idle = 0 -- moments in a row
local function goOn()
  if read() then return end
  idle = idle + 1
  if play.element("Ending") then
    play.wait(5)
    play.shot("ending")
    play.key("Escape")
    play.wait(3)
  elseif play.can_tap("略过此战") then
    beginWar()
  elseif play.sees("各城仍留一将镇守") then -- a place of his is in danger
    tap("MessageBox/m_buttonOK")
  elseif play.can_tap("往攻") then -- somebody has been there first
    tap("往攻")
  elseif play.screen() == "InternalAffairsState" then
    holdCourt()
  elseif play.screen() == "WarState" then -- a duel that history has brought about
    watchBattle()
  elseif play.can_tap("城情") then -- the map begins with the menu of the king's city
    tap("城情", "CityInfoPanel/m_buttonChangeWise", "GeneralSelectPanel/Row1/m_buttonBG")
    play.key("Escape")
    play.wait(0.6)
    play.key("Escape")
  elseif play.can_tap("寻城") then
    command()
  else
    assert(idle < 100, "nothing goes on")
    return play.wait(0.3)
  end
  idle = 0
end

look()
road.records()
look()
play.tap("RecordPanel/m_buttonNewGame")
tap("SelectTimes/Row2/m_buttonBG", "入此时代")
road.reach("即位")
look()
road.pick("秦昭襄王")
play.tap("即位")
play.wait_for("InternalAffairsPanel")

while unseen.Ending or not play.can_tap("开始征程") do
  goOn()
  assert(game.CurrentYear < LastYear, "the realm is not won in time")
end
assert(not next(unseen), "never seen: " .. tostring(next(unseen)))
