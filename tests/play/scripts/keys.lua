-- From the start to a year at court and home again without a mouse: by keyboard, then by gamepad.
local road, keys = play.run("helpers/road.lua"), play.run("helpers/keys.lua")

local atCourt = keys.isAtCourt

local function back()
  for _ = 1, 5 do
    if atCourt() then return end
    keys.press("Back")
    play.wait(0.6)
  end
  error("no key leads back to the court")
end

-- A year's orders: a purchase, a title, and the lands developed.
local function holdCourt()
  local game = GamePublic.Instance
  local force = game.DataManager:GetKingInfo(game.CurrentKing)
  UserInfoControl.Instance.Money = 1000
  keys.tap("市肆", "ItemViewPanel/Row1/ButtonBuy", "ItemBuyNumView/m_buttonOK", "MessageBox/m_buttonOK")
  assert(force:GetObjectsNum("青铜剑") > 0)
  keys.press("Next")
  assert(not play.sees("青铜剑"), "the shoulder turns to the next tab")
  back()
  assert(play.has_ring("市肆"), "the ring comes back to where it was")

  keys.tap("赏罚", "册封", "PromotionPanel/Row14/ButtonSet")
  assert(play.has_ring("魏冉"), "a list begins with its first row")
  keys.press("Tap")
  play.wait(0.6)
  assert(game.DataManager:GetGeneralInfo("魏冉").Title == "军师")
  back()

  keys.tap("内政", "开发")
  keys.hearCourt()
end

-- From the settings into a slot, out of the game, and back in.
local function saveAndLoad()
  keys.tap("设置", "保存进度", "RecordPanel/Row2/m_buttonBG", "RecordPanel/m_buttonFight")
  back()
  keys.tap("设置", "离开战局", "MessageBox/m_buttonOK")
  road.menu()
  keys.tap("开始征程", "RecordPanel/Row3/m_buttonBG", "RecordPanel/m_buttonFight") -- the first is the automatic one
  play.wait_for("InternalAffairsPanel")
  keys.hearCourt()
end

-- The map opens with the capital's menu. Whom he sends there is chosen without a mouse too.
local function dispatch()
  keys.tap("结束内政", "MessageBox/m_buttonOK", "出征", "CityBattlePanel/Row2/m_buttonBG",
    "CityBattlePanel/Row3/m_buttonBG", "CityBattlePanel/m_buttonBattle", "发兵")
  play.wait_for(function() return WorldMapControl.Instance.IsSetTargetCity end)
  for _ = 1, 8 do
    if play.can_tap("离开战局") then return end
    keys.press("Back")
    play.wait(0.6)
  end
end

for _, onGamepad in ipairs({ false, true }) do
  keys.onGamepad = onGamepad
  keys.begin()
  holdCourt()
  saveAndLoad()
  assert(GamePublic.Instance.DataManager:GetGeneralInfo("魏冉").Title == "军师")
  dispatch()
  keys.tap("离开战局", "MessageBox/m_buttonOK")
end
road.menu()
keys.press("Back")
play.wait(0.4) -- sooner it would count as the second half of a double tap
keys.press("Tap")
play.wait(0.6)
assert(not play.has_quit(), "Return from habit stays in the game")
keys.press("Back")
play.wait(0.6)
keys.tap("MessageBox/m_buttonOK")
assert(play.has_quit())
