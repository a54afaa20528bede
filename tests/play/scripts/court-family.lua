-- From a poem and a duel to a wedding, and a child's name.
local court = play.run("helpers/court.lua")
local game, bride = GamePublic.Instance, "钟离春"
court.general("孟芈"):JoinToTheKing("楚怀王") -- the only one to court
game.SoloYear = game.CurrentYear -- no god comes meanwhile
court.tap("联姻")
court.pictures("family-empty")
court.tap("RelationshipPanel/m_buttonClose")
court.general(bride):JoinToTheKing(court.king)

local poems = {
  ["关关雎鸠，在河之洲。"] = "窈窕淑女，君子好逑。",
  ["参差荇菜，左右采之。"] = "窈窕淑女，琴瑟友之。",
  ["采采卷耳，不盈顷筐。"] = "嗟我怀人，置彼周行。",
}
for id = LuaDataManager.LovePoem.Count, 4, -1 do LuaDataManager.LovePoem:Remove(id) end

local function woo()
  court.tap("求爱")
  court.hear("文武双全")
end
local function answer(rightly)
  court.reach("接这一句")
  play.wait(0.6)
  local asked = play.text("RelationshipPanel/m_poemQuestion")
  for first, second in pairs(poems) do
    if (first == asked) == rightly and play.can_tap(second) then return court.tap(second, "接这一句") end
  end
end
-- The king fights with one blow's worth of life, or against such a man.
local function duel(to_win)
  court.hear("第二关比武")
  local ready = court.gold() >= 50 and "应战" or "确定" -- who can't pay has no choice, but is warned as well
  court.reach(ready)
  assert(not play.can_tap("返回") and play.can_tap("付金") == (court.gold() >= 50))
  assert(play.sees("武力" .. court.general(play.text("MessageBox/m_message"):match("对手(.-)：")).Strength))
  court.tap(ready)
  play.wait_for(function()
    if play.element("DialoguePanel") then play.key("Escape") end -- a hidden skill, if one comes
    return play.screen() == "WarState"
  end)
  for _, man in ipairs(play.values(game.DataManager.Generals)) do
    if man.Name == court.king and to_win then man.BaseHP, man.Strength = 5000, 300 end
    man.CurHP = (man.Name == court.king) == to_win and man.BaseHP or 1
  end
  play.wait_for(function()
    if play.screen() == "InternalAffairsState" then return true end
    if not play.element("DialoguePanel") then return false end
    if play.text("DialoguePanel/m_textName") == bride then return true end -- her verdict
    play.key("Escape")
  end, 120)
  play.wait(1) -- until it is written out
end

court.tap("联姻", "RelationshipPanel/Row1/ButtonMarry")
court.hear("你是个好人")
woo()
court.tap("接这一句")
court.message("请选择一个答案!")
court.set_gold(49)
court.tap("RelationshipPanel/m_buttonAnswerBuy")
court.message("金币不足!")
court.tap("RelationshipPanel/m_buttonAnswer")
court.pictures("quiz")
answer(false)
court.hear("没文化")
woo()
for _ = 1, 3 do
  answer(true)
  court.hear("答对了")
end
duel(true)
court.hear("恭喜你通关了!\n亲密度上升：0% → ")
local courtship = game.ListRelation[bride]
assert(courtship.m_relation >= 20 and courtship.m_relation < 40 and not game.IsMarrySolo)

court.set_gold(100)
woo() -- he is back with her
court.double_tap("RelationshipPanel/m_buttonAnswerBuy")
duel(false)
court.hear("很遗憾")
assert(courtship.m_relation < 10 and court.gold() == 50)

court.set_gold(100)
woo()
court.tap("RelationshipPanel/m_buttonAnswerBuy")
court.hear("第二关比武")
court.pictures("duel")
court.tap("付金")
court.hear("恭喜你通关了!")
assert(courtship.m_relation >= 20 and court.gold() == 0)

courtship.m_relation = 100
court.set_gold(499)
court.tap("求婚", "确定")
court.hear("礼金不足!")
court.set_gold(1000)
court.tap("求婚")
court.double_tap("确定")
play.key("Escape")
court.expect(play.text("RelationshipPanel/Row1/Relation") .. court.gold(), "已婚500")
court.tap("RelationshipPanel/m_buttonClose")

game.ListRelation[bride].m_child = { game.CurrentYear - 6, game.CurrentYear - 5 }
for _, name in ipairs({ "宣太后", "曲沃负" }) do court.general(name):JoinToTheKing(court.king) end
court.tap("联姻")
court.pictures("family")
court.tap("RelationshipPanel/ButtonChild")
play.key("Escape")
play.key("Escape")
court.pictures("child")
for _, try in ipairs({ { " ", "请输入名字!" }, { "嬴,柱", "名字里不能有" }, { "白起", "名字已使用" }, { "禁卫军统领", "名字已使用" },
  { "嬴小柱" } }) do
  court.tap("RelationshipPanel/m_inputChildName")
  play.key("Ctrl+A")
  play.type(try[1])
  court.tap("RelationshipPanel/m_buttonChildNameOK")
  if try[2] then court.message(try[2]) end
end
court.hear("嬴小柱 加入我方势力!")
assert(not play.sees("赐名"), "the younger child is not grown yet")
court.tap("RelationshipPanel/m_buttonClose")
court.survives_saving(function()
  return court.general("嬴小柱").Blood .. game.GeneralMustKillMagic["嬴小柱"] .. game.ListRelation[bride].m_child[0] ..
    tostring(court.general(bride).IsMarried)
end)

-- A duel can't be saved: whoever logs out in it still has what he ordered before.
game.Memory.Order = "Water the horses"
court.set_gold(100)
court.tap("联姻", "求爱")
court.hear("文武双全")
court.tap("RelationshipPanel/m_buttonAnswerBuy")
court.hear("第二关比武")
court.tap("应战")
play.wait_for(function() return play.screen() == "WarState" end)
assert(RecordController.Instance:LoadRecord(1001))
assert(game.Memory.Order == "Water the horses")
