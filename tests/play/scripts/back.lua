-- Escape and the right button lead home from every screen, one screen at a time.
local road = play.run("helpers/road.lua")
local function escape() play.key("Escape") end

for _, back in ipairs({ escape, function() play.right_click() end }) do
  road.kings(2)
  for _, before in ipairs({ "入此时代", "RecordPanel/m_buttonNewGame", "开始征程" }) do
    back()
    road.reach(before)
  end

  for _, door in ipairs({ "选择模组", "模组工坊" }) do
    play.tap(door)
    play.wait(2)
    assert(play.screen() ~= "StartMenuState")
    back()
    road.menu()
  end

  play.tap("更换音乐")
  assert(not play.can_tap("开始征程"))
  back()
  assert(play.can_tap("开始征程"))

  road.throne(1, "楚怀王")
  for _, door in ipairs({ "保存进度", "载入进度", "离开战局" }) do
    back()
    play.tap(door)
    back()
    if door == "离开战局" then back() end
    assert(play.can_tap("InternalAffairsPanel/m_buttonSetting"), door)
  end
  road.leave()
end

escape()
escape()
assert(play.can_tap("开始征程") and not play.has_quit(), "the second press takes the question back")
play.tap("退出")
play.tap("确定")
assert(play.has_quit())
