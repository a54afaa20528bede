-- An event that is written into a saved game happens when that is played on; one that is not saved leaves no trace.
local record, events = play.run("helpers/record.lua"), play.run("helpers/events.lua")
local story = play.run("helpers/story.lua")
local game = GamePublic.Instance

record.seed(1)
record.open()
record.events()
play.wait(0.6)
assert(play.can_tap("查看") and not play.can_tap("删除"), "the era's events can only be viewed")
events.write("未存之事", -300, "乐毅")
events.tap("返回")
record.leave()

record.open()
record.events()
play.wait_for("共 83 个事件")
events.write("千里来投", -300, "廉颇")
events.save()
events.tap("返回")
record.leave()

record.resume()
record.expect(story.hear("千里来投"), "愿为大王效力。")
record.expect(game.DataManager:GetGeneralInfo("廉颇").King, game.CurrentKing)
