-- A picture at each of three widths, ending at the usual one:   local atThreeWidths = play.run("helpers/widths.lua")
return function(name)
  for _, width in ipairs({ 1440, 2400, 1920 }) do
    play.resize(width, 1080)
    play.wait(0.1)
    play.shot(name .. "-" .. width)
  end
end
