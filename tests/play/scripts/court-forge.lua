-- Forging, enchanting, and what the forge must spare.
local court = play.run("helpers/court.lua")
local game, row = GamePublic.Instance, "DuanzaoPanel/Row1"
local function fill() court.tap(row, row, row) end
court.force().ObjectsDic:Clear()
court.tap("冶坊")
court.pictures("forge-empty")
court.tap("DuanzaoPanel/m_buttonBack")

-- Nothing in the stove is lost, however the screen ends.
court.force():ObjectsAdd("青铜剑", 20)
court.tap("冶坊", row, row, "炼造")
court.message("请选择3个物品！")
court.tap(row, row)
court.expect(play.text(row), "青铜剑 X17")
UIManager.DestroyView("Prefabs/UI/DuanzaoPanel")
court.expect(court.stock("青铜剑"), 20)

for name in pairs(LuaDataManager.Item) do court.force():ObjectsAdd(name, 1) end
game:SetEnchantMaterialNum("赤铜", 2)
court.tap("冶坊")
fill()
court.double_tap("炼造")
play.key("Escape")
court.expect(play.text(row), "青铜剑 X18")

local man = court.general("白起")
fill()
court.tap("DuanzaoPanel/m_buttonItem")
court.message("请选择一个武将！")
court.tap("DuanzaoPanel/m_buttonGeneral", "白起", "DuanzaoPanel/m_buttonItem", "ScrollViewPanel/m_buttonExample")
court.tap("DuanzaoPanel/m_buttonMaterial")
play.wait_for("成功率100%")
court.tap("赤铜 x2")
play.wait_for("成功概率 100%")
court.pictures("forge")
court.tap("DuanzaoPanel/m_buttonEnchant")
court.hear("加持成功, 装备加持数 +1, 0 --> 1")
court.expect(court.stock("青铜剑"), 15)

court.tap(row, "留存之物", "HeChengExceptionPanel/m_rootLeft/Row1")
court.pictures("exclusions")
court.tap("HeChengExceptionPanel/m_buttonOK", "全部炼造")
court.message("全部合成吗")
court.hear("炼造成功, 获得物品")
assert(court.stock("青铜剑") >= 15 and court.force().ObjectsDic.Count < 60)
court.tap("DuanzaoPanel/m_buttonBack")

court.survives_saving(function()
  return game:GetEnchantNum("白起", man.Weapon) .. game:GetEnchantMaterialNum("赤铜") .. court.stock("青铜剑")
end)
court.expect(game:GetEnchantNum("白起", man.Weapon) .. game:GetEnchantMaterialNum("赤铜"), "11")
