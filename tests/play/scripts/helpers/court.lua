-- Takes the throne of 秦:   local court = play.run("helpers/court.lua")
local atThreeWidths = play.run("widths.lua")
local road = play.run("road.lua")
local court = { king = "秦昭襄王", expect = road.expect, tap = road.tap, reach = road.reach }

function court.general(name) return GamePublic.Instance.DataManager:GetGeneralInfo(name) end
function court.force(name) return GamePublic.Instance.DataManager:GetKingInfo(name or court.king) end
function court.stock(item) return court.force():GetObjectsNum(item) end
function court.gold() return UserInfoControl.Instance.Money end
function court.set_gold(gold) UserInfoControl.Instance.Money = gold end

function court.double_tap(what)
  road.reach(what)
  play.wait(0.55)
  local place = play.place(what)
  play.tap(what)
  play.tap_at(place.x, place.y)
end

-- Reads a line to its end, closes it, and answers it.
function court.hear(part)
  play.wait_for("DialoguePanel")
  play.wait(0.1)
  local function said() return play.element("DialoguePanel") and play.text("DialoguePanel/m_text") or "" end
  local line = said()
  play.key("Escape") -- writes out what is still being written
  if line ~= "" and said():find(line, 1, true) == 1 then
    line = said()
    play.key("Escape")
  end
  assert(line:find(part, 1, true), 'expected "' .. part .. '" in "' .. line .. '"')
  return line
end

function court.message(part)
  play.wait_for(part)
  court.tap("MessageBox/m_buttonOK")
end

function court.pictures(name)
  play.wait(0.6)
  atThreeWidths("court-" .. name)
end

-- Saves, loads, and checks that `describe` tells the same.
function court.survives_saving(describe)
  local before = describe() .. road.world()
  road.reach("InternalAffairsPanel/m_buttonSetting")
  road.settings("保存进度")
  court.tap("保存", "RecordPanel/m_buttonReturn")
  road.settings("载入进度")
  court.tap("开始")
  road.reach("InternalAffairsPanel/m_buttonSetting")
  road.expect(describe() .. road.world(), before)
end

road.menu()
-- The year's news and offers are not these scripts' matter.
function OnInternamAffairsEnter.OnInternamAffairsEnter() end
road.throne(1, court.king)
return court
