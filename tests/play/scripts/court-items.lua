-- The market, the warehouse, and the two shops that only scripts open.
local court = play.run("helpers/court.lua")
court.force().ObjectsDic:Clear()
court.tap("库房")
court.pictures("warehouse-empty")
play.key("Escape")

local price = DataManager.GetItemPrice("青铜剑")
court.set_gold(3 * price - 1)
court.tap("市肆")
court.pictures("market")
court.tap("ItemViewPanel/Row1/ButtonBuy", "−", "+", "+")
local function count(expected) court.expect(play.text("ItemBuyNumView/m_textNum"), expected) end
count("3")
for _, stroke in ipairs({ { "0", "1" }, { "4", "4" }, { "0", "40" }, { "Backspace", "4" }, { "Backspace", "1" } }) do
  play.key(stroke[1])
  count(stroke[2])
end
local plus = play.place("+")
play.drag(plus.x, plus.y, plus.x, plus.y, 1)
local held = play.text("ItemBuyNumView/m_textNum")
assert(tonumber(held) > 5, held)
play.wait(0.5)
count(held)
for _ = 1, 12 do play.key("9") end
count("2147483647") -- there is no limit
for _ = 1, 10 do play.key("Backspace") end
play.key("3")
court.pictures("buy")
court.tap("ItemBuyNumView/m_buttonOK")
court.message("您所拥有的金币数量不足!")
court.expect(court.gold() + court.stock("青铜剑"), 3 * price - 1)
court.set_gold(6 * price)
court.double_tap("ItemBuyNumView/m_buttonOK")
court.message("购买成功!")
court.expect(court.stock("青铜剑"), 3)
assert(not play.sees("领取金币"))
court.tap("囊中羞涩？", "领取金币")
court.pictures("market-help")
court.hear("获得100金币!")
court.expect(play.text("ItemViewPanel/Gold"), tostring(3 * price + 100))
court.tap("宝物")
play.hover_at(960, 540)
play.wheel(-60)
court.pictures("market-treasures")
court.tap("ItemViewPanel/m_buttonClose")

-- By hand: what he wore goes back into the stock.
local king = court.general(court.king)
local worn = "铁剑"
king.Level, king.Weapon = 1, worn
court.tap("武将", "GeneralPanel/m_buttonUse", "使用")
court.message("请选择一件物品!")
court.tap("ItemsPanel/Row1/m_buttonBG", "使用")
court.message("一旦卸下将不能再装备")
court.tap("ItemsPanel/Row2/m_buttonBG", "使用")
court.message("等级限制")
play.key("Escape")
court.expect(play.text("GeneralPanel/m_textWeapon"), "青铜剑")
court.expect(court.stock(worn) .. " " .. court.stock("青铜剑"), "1 2")
play.key("Escape")

king.Level = 60
for name in pairs(LuaDataManager.Item) do court.force():ObjectsAdd(name, 12) end
court.tap("库房", "选将", "GeneralSelectPanel/Row1/m_buttonBG")
play.hover_at(960, 540)
play.wheel(-200)
play.wait(1)
play.tap_at(960, 540)
court.pictures("warehouse")
court.tap("一键装备")
assert(court.hear("一键装备成功"):find(king.Weapon) and king.Weapon ~= "青铜剑")
court.tap("全军装备")
play.wait_for(court.general("乌获").Weapon .. "、")
court.pictures("equipped")
court.tap("ScrollViewPanel/m_buttonClose")
court.tap("杂物", "ItemsPanel/Row1/m_buttonBG")
court.pictures("warehouse-misc")
play.key("Escape")

UIManager.ShowView("Prefabs/UI/Shop")
court.pictures("coin-shop")
assert(not play.sees("充值"))
local ware, cost = play.text("Shop/Card1/Name"), tonumber(play.text("Shop/Card1/Cost"):match("%d+"))
local held, spent = court.stock(ware), UserInfoControl.Instance.Cost
for _, gold in ipairs({ 2 * cost - 1, 2 * cost }) do
  court.set_gold(gold)
  court.tap("Shop/Card1", "2")
  court.message("确定要花费" .. 2 * cost)
end
court.message("成功购买了2个" .. ware)
court.expect(court.stock(ware) - held .. " " .. UserInfoControl.Instance.Cost - spent, "2 " .. 2 * cost)
court.tap("Shop/m_buttonClose")

UIManager.ShowView("Prefabs/UI/RechargeShop")
court.pictures("recharge")
court.tap("RechargeShop/1")
court.message("充值失败")
court.expect(play.text("RechargeShop/Gold"), "0金币")
court.tap("RechargeShop/m_buttonClose")

court.survives_saving(function() return table.concat(play.values(court.force().ObjectsDic), " ") end)
