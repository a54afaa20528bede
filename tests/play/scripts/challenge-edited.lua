-- options: --allow-errors
-- A gate that is renamed in the workshop, and whose key is deleted there, still leads into its challenge.
local workshop, tables = play.run("helpers/workshop.lua"), play.run("helpers/tables.lua")
local roads, challenge = play.run("helpers/roads.lua"), play.run("helpers/challenge.lua")
local game = GamePublic.Instance

workshop.open()
workshop.press("Item")
tables.delete(challenge.token)
tables.save()
workshop.confirm("的奖品「通天令牌」不是已有的物品")
workshop.press("Award")
for _, god in ipairs({ "饕餮", "穷奇", "浑敦" }) do tables.delete(god) end
tables.save()
workshop.press("City", 1)
local x, y = roads.bring(1150, 101)
play.tap_at(x, y - 30) -- its picture
roads.name("古原")
workshop.saved()
roads.leave()
workshop.close()
play.run("helpers/creation.lua").launch("Trial")

challenge.gate = "古原"
challenge.march(false)
challenge.general("廉颇").Thing = "虎符"
challenge.answer("是否进入古原副本？")
play.wait_for(function() return game.FuBenID == 1001 end)
assert(challenge.general("廉颇").Thing == "虎符", "nothing is used up")
