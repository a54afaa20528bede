-- In a war, by taps:   local war = play.run("helpers/war.lua")
local atThreeWidths = play.run("widths.lua")
local road, map = play.run("road.lua"), play.run("map.lua")
local war = {}

function war.general(name) return GamePublic.Instance.DataManager:GetGeneralInfo(name) end
function war.phase() return (WarControl.Instance.state:gsub("WarStates", "")) end

-- As soon as it can be.
function war.tap(...)
  for _, what in ipairs({ ... }) do
    road.reach(what)
    play.wait(0.3)
    play.tap(what)
  end
end

-- Taps through every line, and what a skipped war has come to, until `done` answers true. Answers all that was said.
function war.listenUntil(done, seconds)
  local said = {}
  for _ = 1, (seconds or 20) * 5 do
    if done() then return table.concat(said, "\n") end
    if play.element("DialoguePanel") then
      local line = play.element("DialoguePanel/m_text"):GetComponent("Text"):GetText()
      if line ~= said[#said] then said[#said + 1] = line end
      play.key("Escape")
    elseif map.outcome() then
      said[#said + 1] = map.outcome()
      play.key("Escape")
    end
    play.wait(0.2)
  end
  error("it never came to that, but " .. war.phase() .. "; said: " .. table.concat(said, " / "), 2)
end

function war.isRunning() return war.phase() == "Running" and not WarControl.Instance.IsPause end

function war.pictures(name) atThreeWidths("war-" .. name) end

return war
