-- Every event of the second era, each by its own conditions, while the other kings keep still.
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
local game, expect = GamePublic.Instance, road.expect
local data, me = game.DataManager, "赵孝成王"
local function general(name) return data:GetGeneralInfo(name) end
local year = story.hearYear

road.crown(2, me)
map.calm()
function OnWorldMapSceneExit.OnWorldMapSceneExit() end

-- Until whom the story has sent out has arrived.
local function awaitArrivals()
  road.settle()
  game.IsFirstEnter = false
  map.enter()
  map.playUntil(function() return data.Armys.Count == 0 end, 60)
  return general("赵括").City .. general("廉颇").City .. general("白起").City
end

-- The player decides who commands. A game that is saved before he has answered asks him again.
local function reload()
  road.settle()
  road.settings("载入进度")
  play.tap(road.own() .. "/m_buttonBG")
  play.tap("开始")
end

story.hear("马服之子", "history/马服之子")
RecordController.Instance:SaveRecord(1)
assert(story.answer(true, "history/马服之子-question"):find("长平便是死地"))
story.hear("廉颇守壁", "history/廉颇守壁")
expect(awaitArrivals(), "邯郸长平怀")
story.leapTo(-259)
story.hear("长平坚壁", "history/长平坚壁")
reload()
story.hear("马服之子")
story.answer(false)
story.hear("赵括将兵", "history/赵括将兵")
expect(awaitArrivals(), "长平邯郸怀")

story.leapTo(-259)
RecordController.Instance:SaveRecord(1)
story.hear("长平决战", "history/长平决战")
story.fight(true)
expect(WarControl.Instance.m_generalNameRight, "赵括")
story.hear("长平突围", "history/长平突围")
reload()
story.hear("长平决战")
story.fight(false)
story.hear("长平之痛", "history/长平之痛")
expect(general("赵括").Status, "斩")

year(-258, "庭实旅百", "二十门客？", "毛遂自荐")
year(-257) -- 秦 has not come as far as 邯郸
year(-256, "奇货可居", "杜邮之剑")
year(-254, "义不帝秦", "债台", "燕王喜立")
year(-250, "玉连环", "怀君朝魏", "一岁三王", "栗腹伐赵")
year(-247, "五国待赵？", "信陵为将", "少年秦王")
assert(data:GetCityInfo("咸阳").King == "嬴政" and general("秦昭襄王").Status == "斩")
year(-246, "疲秦之渠")
year(-243)
for _ = 1, 30 do -- it is a matter of chance
  if not play.element("HistoricalEventsHappen") then game:CheckHistoricalEvent() end
  play.wait(0.1)
end
story.hear("飞蝗蔽天", "history/飞蝗蔽天")
general("太子丹"):JoinToTheKing("燕王喜")
general("楚幽王"):JoinToTheKing("楚考烈王")
year(-241, "易水", "绕柱")
general("嫪毐"):JoinToTheKing("嬴政")
year(-238, "嫪毐之乱", "棘门之变")

-- A force falls in a war that is fought: its event waits for the map.
road.settle()
map.enter()
for _, name in ipairs(data.Kings["周赧王"].Generals:ToTable()) do
  if name ~= "周赧王" and general(name).City == "洛邑" then general(name):ChangeTheKing("魏安釐王") end
end
general("周赧王").Escape, general("廉颇").City = 20, ""
data:GetCityInfo("邯郸"):FindMajorWise()
ArmyControl(me, "邯郸", "廉颇", "", 0, data:GetCityInfo("洛邑").Pos, { "廉颇" }, {}):Attack("洛邑", false)
local war = play.run("helpers/war.lua")
map.listen()
war.tap("SkipBattlePanel/m_buttonFight")
repeat
  war.tap("出战")
  story.fight(true)
  war.listenUntil(function() return play.can_tap("撤军") or play.sees("处置俘虏") or play.can_tap("确定") end)
  if play.element("MessageBox") then war.tap("确定") end
until not play.can_tap("撤军")
war.tap("BattleSelectPrisonPanel/m_buttonPrisonOK")
war.listenUntil(story.isShown)
expect(play.screen(), "WorldMapState")
story.hear("周祀绝", "history/周祀绝")
expect(table.concat(play.events_to_come():ToTable(), " "), "鲁祀绝 廉颇守壁 千金反间 千金犒军 赵使借粟 粟入长平 临淄闭仓 长平易将 长平无战 魏旗入关 韩旗入关 长平坚壁 长平合围 长平噩耗 长平解兵 长平突围 长平走脱 长平大捷 远交近攻 得寸得尺 陶邑之兵 毛遂按剑 歃血为盟 毛遂下殿 末席 重入郢都 邯郸告急 信陵赴赵 虎符夜出 窃符救赵 邯郸无警 秦使献环 一椎解环 玉环入库 三召不起 武安君死 郑安平代将 借债兴师 天子兴师 编钟入宫 疲秦之计 郑国入秦 水工不行 大梁之召 濮阳闭门 五百金之寿 赵王还礼 五国待魏 五国待韩 五国待楚 五国待燕 万金散纵 太子之客 荆轲留燕 图穷匕见 殿上惊变 秦廷大乱 倚柱而笑 棘门有备") -- 廉颇守壁 and some more were heard in the other game
