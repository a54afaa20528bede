-- options: --allow-errors
-- Tables that the game cannot use.
local workshop, tables = play.run("helpers/workshop.lua"), play.run("helpers/tables.lua")

-- One that cannot be read opens empty, says so, and is not overwritten.
workshop.open(nil, { ["Config/Extend/ItemPrice"] = "<root><RECORD" })
workshop.confirm("「物价」表不是完整的 XML")
workshop.press("ItemPrice")
play.wait_for("此表缺失或已损坏")
tables.add()
assert(not play.element("ModConfigEditPropertyPanel"))
tables.save()
assert(ResourcesManager.Instance:LoadText("Config/Extend/ItemPrice") == "<root><RECORD")

-- What the game cannot use is saved, and its row is named.
workshop.press("Award")
tables.open("白起")
tables.write("Award", "虎苻")
tables.ok()
tables.save()
workshop.confirm("神怪战利品「白起」的奖品「虎苻」不是已有的物品")
