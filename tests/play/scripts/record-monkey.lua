-- Presses whatever the record editor offers, often in the middle of a slide. Nothing may be logged, and what is saved
-- at the end must load. Other seeds take other ways: --seed N.
local road, record = play.run("helpers/road.lua"), play.run("helpers/record.lua")
local barred = { m_buttonBack = true, m_buttonEvents = true, m_buttonSelectLocalPic = true }

record.seed(2)
record.open()
play.resize(960, 540)
for _ = 1, 900 do
  local controls, luck = play.controls(), math.random(20)
  local control = #controls > 0 and controls[math.random(#controls)]
  if play.sees("是否返回主菜单") or luck == 1 then
    play.key("Escape")
  elseif luck == 2 and play.can_tap("CheatMaker/m_inputName") then
    record.fill("CheatMaker/m_inputName", "墨者" .. math.random(99))
  elseif control and not barred[control.name:match("[^/]*$")] then
    play.tap_at(control.place.x, control.place.y)
  end
  play.wait(math.random() * 0.5)
end

while not play.can_tap("CheatMaker/m_buttonKing") do
  play.key("Escape")
  play.wait(0.6)
end
local edited = road.world()
record.save()
record.leave()
record.open()
road.expect(road.world(), edited)
