-- For the scripts that try the toolkit's dialogs:   local dialog = play.run("helpers/dialog.lua")
local dialog = {}
local notes = {}

-- A function that notes the word, and what it is called with.
function dialog.note(word)
  return function(value) notes[#notes + 1] = value and word .. ":" .. tostring(value) or word end
end

-- Checks the notes since the last call, joined by blanks.
function dialog.heard(expected)
  local heard = table.concat(notes, " ")
  notes = {}
  if heard ~= expected then error('expected "' .. expected .. '", but heard "' .. heard .. '"', 2) end
end

function dialog.double_tap(what)
  local place = play.place(what)
  play.tap(what)
  play.tap_at(place.x, place.y)
end

dialog.pictures = play.run("widths.lua")

-- The screen beneath, which the back key must not reach through a dialog.
InputManager.Instance:PushOnEscapeEvent(dialog.note("screen"))

return dialog
