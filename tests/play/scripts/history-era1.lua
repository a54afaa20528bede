-- Every event of the first era, each by its own conditions, while the other kings keep still.
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
local game, expect = GamePublic.Instance, road.expect
local data, me = game.DataManager, "秦昭襄王"
local function general(name) return data:GetGeneralInfo(name) end
local year = story.hearYear

road.throne(1, me)
map.calm()
function OnWorldMapSceneExit.OnWorldMapSceneExit() end

story.leapTo(-299)
story.hear("胡服传国", "history/胡服传国")
expect(story.hear("武关之会", "history/武关之会"), "秦是虎狼之国，不可信啊！大王不如不去。\n何必断绝秦国的欢心！")
story.hear("孟尝君入秦", "history/孟尝君入秦")
assert(general("孟尝君").King == me)
assert(data.Kings["赵惠文王"] and not data.Kings["赵武灵王"] and data:GetCityInfo("郢").King == "楚顷襄王")

year(-298, "鸡鸣出关", "函谷联兵", "一杯羊羹")
year(-297, "庭实旅百", "庄蹻举兵", "乐正为政")
expect(data.Kings[me]:GetObjectsNum("玉圭"), 1)
expect(data:GetCityInfo("黔中").King, "庄蹻")
year(-296, "怀王客死", "射天笞地", "魏襄王薨")
year(-295, "韩襄王薨", "沙丘之变")
assert(general("赵武灵王").Status == "斩")

year(-294, "黄金台下", "行吟泽畔", "甘泉之问？", "甘泉之谋")
assert(general("乐毅").King == "燕昭王")

-- The duel is lost; from the game saved as the year began it is fought again, and won.
general("白起"):JoinToTheKing(me)
year(-293)
play.wait(0.5)
assert(RecordController.Instance:LoadRecord(1001))
RecordController.Instance:SaveRecord(1)
story.loadAutoSave()
local men = general("白起").SoldierCur
story.hear("伊阙之阵", "history/伊阙之阵")
story.answer(true, "history/伊阙之阵-question")
story.hear("伊阙之战", "history/伊阙之战")
story.fight(false)
story.hear("伊阙受挫", "history/伊阙受挫")
assert(men > 0 and general("白起").SoldierCur == men and general("白起").Prisoner == "")
assert(data.Kings[me]:GetObjectsNum("魏武卒符") == 0)
road.settle()
road.settings("载入进度")
play.tap("RecordPanel/Row2/m_buttonBG")
play.tap("开始")
story.hear("伊阙之阵")
story.answer(true)
story.hear("伊阙之战")
story.fight(true)
story.loadAutoSave()
story.hear("伊阙大捷", "history/伊阙大捷")
expect(data.Kings[me]:GetObjectsNum("魏武卒符"), 1)
year(-284, "左氏之价", "三国分宋", "盟书待秦？", "五国伐齐")
for _, name in ipairs({ "廉颇", "蔺相如", "赵奢" }) do general(name):JoinToTheKing("赵惠文王") end
general("胡阳"):JoinToTheKing(me)
year(-279, "柱下之璧？", "完璧归赵", "负荆请罪", "乐毅奔赵", "阏与解围")

-- A force falls on the map, which stands still for the telling.
road.settle()
map.enter()
general("中山王尚").Escape = 20
for _, name in ipairs(data.Kings["中山王尚"].Generals:ToTable()) do
  if name ~= "中山王尚" then general(name):ChangeTheKing("") end -- he stands alone
end
general("白起").BaseHP, general("白起").City = 90000, ""
general("白起").CurHP = 90000
local seat = general("中山王尚").City
ArmyControl(me, "咸阳", "白起", "", 0, data:GetCityInfo(seat).Pos, { "白起" }, {}):Attack(seat, true)
data:GetCityInfo("咸阳"):FindMajorWise()
play.wait_for("国都灵寿已归我有")
play.tap("继续")
play.wait_for(story.isShown)
local month = game.CurrentMonth
play.wait(11)
expect(game.CurrentMonth, month)
story.hear("中山之鼎", "history/中山之鼎")
map.playUntil(function() return play.sees("灭中山") end) -- a small scene, while time goes on
play.wait(1)
play.shot("history/deed")
map.playUntil(function() return game.CurrentMonth > month end)
expect(table.concat(play.events_to_come():ToTable(), " "), "武灵王归政 主父之议 主父出塞 一国一主 武关之约 一入武关 武关空等 秦国之聘 孟尝君留齐 三国之约 齐使入韩 齐使入魏 函谷无警 羊羹不足 一碗羊羹 楚怀王薨 雀巢之鹞 惠盎献书 甘泉之邀 沙丘宫外 代王章 千金之问 千里之马 义渠归马 宜阳闭城 伊阙受挫 伊阙之败 颜率保鼎 伐宋之议 独伐之师 齐使约楚 齐使约魏 宋玉西来 盟书待燕 盟书待赵 盟书待魏 盟书待韩 照车之珠 十五城之约 璧留邯郸 玉碎咸阳 昭王遗命 燕昭王薨 善始善终 骑劫代将 即墨火牛 火牛破燕 牛惊回阵 阏与之战 马服君 北山失先 怀沙") -- 伊阙受挫 was heard in the other game
