-- Plots, a gift and an alliance; then the year's affairs end.
local court = play.run("helpers/court.lua")
local friend, foe = "赵武灵王", "楚怀王"
local function pick_king(button, king) court.tap(button, "ForceMap/" .. king, "ForceMap/m_buttonConfirmOK") end

local plots = {}
_G.DASControl = { Initialize = function(word) plots[#plots + 1] = word end }
court.force().ObjectsDic:Clear()
court.tap("权谋")
court.pictures("plots")
assert(play.sees("费国库1000") and play.sees("费国库2000"))
court.tap("赠礼")
play.wait_for("仓库为空")
court.tap("确定")
court.double_tap("离间")
court.tap("权谋", "劝降", "权谋")
court.expect(table.concat(plots, " "), "Divide Surrender")

court.force():ObjectsAdd("铁剑", 3)
court.force(friend).Closeness[court.king] = 600
court.force(friend).Closeness[foe] = 0
court.tap("赠礼", "遣使")
court.message("选择不能为空!")
pick_king("GiftUIPanel/m_buttonTarget", friend)
court.tap("GiftUIPanel/m_buttonThing", "铁剑", "GiftUIPanel/m_buttonGeneral", "白起")
court.pictures("gift")
court.double_tap("遣使")
play.key("Escape")
court.expect(court.stock("铁剑"), 2)
assert(court.force(friend):GetCloseness(court.king) >= 609)

court.tap("权谋", "结盟", "AllianceUIPanel/m_buttonEnemyCity")
court.message("请先选择敌对势力!")
pick_king("AllianceUIPanel/m_buttonAlliance", friend)
pick_king("AllianceUIPanel/m_buttonEnemy", friend)
court.message("势力名字重复!")
court.tap("AllianceUIPanel/m_buttonAllianceTime", "3", "AllianceUIPanel/m_buttonGeneral")
play.wait(0.6)
assert(not play.sees("白起"), "an envoy goes twice in a year")
court.tap("樗里疾", "遣使")
court.message("选择不能为空!")
assert(not play.sees("成功概率"))
pick_king("AllianceUIPanel/m_buttonEnemy", foe)
court.expect(play.text("AllianceUIPanel/m_labelEnemyCity"), "可选")
court.force(friend).Closeness[court.king] = 0
court.tap("AllianceUIPanel/m_buttonEnemyCity", "郢")
play.wait_for("成功概率 0%")
court.pictures("alliance-in-vain")
assert(play.can_tap("AllianceUIPanel/m_buttonOK"))
court.force(friend).Closeness[court.king] = 55
court.tap("AllianceUIPanel/m_buttonEnemyCity", "郢")
play.wait_for("成功概率 1%")
court.tap("遣使")
court.hear("寡人自有打算")

court.general("樗里疾").IsActive = true
court.force(friend).Closeness[court.king] = 600
court.tap("权谋", "结盟")
court.pictures("alliance-open")
court.tap("遣使")
court.message("选择不能为空!") -- the page keeps nothing
pick_king("AllianceUIPanel/m_buttonAlliance", friend)
pick_king("AllianceUIPanel/m_buttonEnemy", foe)
court.tap("AllianceUIPanel/m_buttonEnemyCity", "郢", "AllianceUIPanel/m_buttonAllianceTime", "3")
court.tap("AllianceUIPanel/m_buttonGeneral", "樗里疾")
court.pictures("alliance")
assert(play.sees("成功概率 100%"))
court.tap("遣使")
play.wait_for(friend .. "与我结盟，共抗" .. foe)
court.hear("寡人愿与贵国共进退") -- says he himself

local function treaty()
  local ally = court.force(friend)
  return table.concat({ ally.Alliance.Count, ally.AllianceTime[0], ally.Enemy[0], ally.EnemyCity[0] }, " ")
end
court.survives_saving(treaty)
court.expect(treaty(), "1 3 楚怀王 郢")
court.tap("权谋", "结盟", "AllianceUIPanel/m_buttonEnemy")
play.wait_for("盟国" .. court.force(friend):GetCloseness(court.king) .. "/999")
court.tap("ForceMap/m_buttonClose", "AllianceUIPanel/m_buttonCancel", "UsePlotPanel/m_buttonBack")

DataGlobalConfig.Data[1].IsUsePlot = "false"
court.tap("权谋")
court.pictures("no-plots")
assert(not play.sees("离间") and play.can_tap("册封"))
court.tap("UsePlotPanel/m_buttonBack", "舆图", "MapPanel/m_buttonReturn", "结束内政", "确定")
play.wait_for(function() return play.screen() == "WorldMapState" end)
assert(court.general("白起").IsActive and GamePublic.Instance.CurrentMonth == 1)
