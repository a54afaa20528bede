-- Taps, drags, scrolls and goes back at random, often in the middle of a fade. Nothing may be logged, and there must
-- always be something left to tap. Other seeds take other ways: --seed N.
local doors = {
  "开始征程", "选择模组", "模组工坊", "更换音乐", "启动游戏", "错误日志", "模组列表", "返回", "关闭", "删除", "开始", "保存",
  "入此时代", "登基为王", "设置", "保存进度", "载入进度", "离开战局", "继续", "确定", "取消", "RecordPanel/m_buttonDelete",
  "不参加", "HistoricalEventsHappen/m_buttonBack", "DialoguePanel/m_buttonMask",
}
local function open()
  local found = {}
  for _, door in ipairs(doors) do
    local quits = door == "确定" and play.sees("退出")
    if not quits and play.can_tap(door) then found[#found + 1] = door end
  end
  return found
end
local function x() return math.random(240, 1200) end
local function y() return math.random(100, 1000) end

local function door()
  local found = open()
  if #found > 0 then play.tap(found[math.random(#found)]) end
end
local moves = {
  door, door, door, door,
  function() play.tap_at(x(), y()) end,
  function() play.drag(x(), y(), x(), y(), 0.1) end,
  function() play.wheel(math.random(-3, 3)) end,
  function() play.key("Escape") end,
  function() play.wait(math.random() * 2) end,
  function() play.resize(math.random(640, 1280), math.random(480, 720)) end,
  function() play.wait_for(function() return #open() > 0 end, 3) end,
}

play.resize(960, 540)
local screens = {}
for _ = 1, 1500 do
  if play.sees("退出游戏吗") then play.key("Escape") end
  moves[math.random(#moves)]()
  screens[play.screen()] = true
end
assert(screens.InternalAffairsState, "this seed never came to a throne")
