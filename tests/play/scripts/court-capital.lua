-- The year's order, exile and execution, titles, prisoners.
local court = play.run("helpers/court.lua")
local registry = GamePublic.Instance.DataManager
local seat = court.general(court.king).City
court.pictures("capital")

local workers, places, count, inSeat = 0, {}, 0, 0
function DoDevelop.DoDevelop(name)
  local city = registry:GetCityInfo(court.general(name).City)
  if city.Name == "雍" then return 1, 2, 3 end
  workers, places[city.Name] = workers + 1, true
  if city.Name == seat then inSeat = inSeat + 1 end
  city.Population = city.Population + 100
  return 100, -2
end
court.tap("内政")
court.pictures("order")
court.tap("开发")
court.pictures("developed")
for place in pairs(places) do
  assert(play.sees(place), place)
  count = count + 1
end
assert(play.sees(seat) and play.sees("+" .. 100 * inSeat) and play.sees("未开发"))
court.expect(court.hear("开发完毕"), ("开发完毕!%d城人口增加了%d,防御值增加了%d"):format(count, 100 * workers, -2 * workers))
assert(not play.sees(seat), "the places' gains stay on the screen")
court.expect((play.text("InternalAffairsPanel/m_textPopulation"):gsub(",", "")), tostring(court.force().TotalPopulation))
assert(not play.can_tap("InternalAffairsPanel/m_buttonInternalAffairs"), "a second order in one year")
GamePublic.Instance.SoloYear = GamePublic.Instance.CurrentYear -- no god comes meanwhile
GameStatesManager.Instance:ChangeState("InternalAffairsState") -- as after a duel or a load
play.wait(1)
assert(not play.can_tap("InternalAffairsPanel/m_buttonInternalAffairs"), "a second order after coming back")

local function punish(how)
  court.tap(how)
  play.wait(0.6)
  local name = play.text("ScrollViewPanel/m_buttonExample")
  court.tap("ScrollViewPanel/m_buttonExample")
  court.message(name)
  local man = court.general(name)
  assert(not court.force().Generals:Contains(name))
  return man.Status .. man.King .. man.City
end
court.tap("赏罚")
court.expect(punish("流放"), "未")
court.expect(punish("斩首"), "斩")

court.tap("册封")
court.pictures("titles")
play.hover_at(960, 540)
play.wheel(-30)
local row = "PromotionPanel/Row" .. LuaDataManager.GeneralPromotion.Count
court.tap(row .. "/ButtonSet")
play.wait(0.6)
local holder = play.text("ScrollViewPanel/m_buttonExample")
court.tap("ScrollViewPanel/m_buttonExample")
play.wait_for(function() return play.text(row .. "/General") == holder end)
local title = play.text(row .. "/Title")
court.tap("PromotionPanel/m_buttonClose")
play.wait(0.5)
play.key("Escape")

court.tap("牢狱")
assert(not play.can_tap("全部劝降"))
court.pictures("no-prisoners")
play.key("Escape")

-- Generals who are not the last in their places, and a ruler.
local taken = { "齐湣王" }
for _, man in ipairs(play.values(registry.Generals)) do
  local city = man.Status == "登" and man.City ~= "" and registry:GetCityInfo(man.City)
  if #taken < 5 and city and man.King ~= court.king and man.King ~= man.Name and #city.Generals > 2 then
    man.City = seat
    city:FindMajorWise()
    taken[#taken + 1] = man.Name
  end
end
local home = registry:GetCityInfo(court.general("齐湣王").City)
court.general("齐湣王").City = seat
home:FindMajorWise()
local prisoners, asked = play.values(court.force().Prisons), {}
function SurrenderPrisoners.SurrenderPrisoners(king, name)
  asked[#asked + 1] = name
  if name ~= taken[2] then return false end
  court.general(name):JoinToTheKing(king)
  return true
end
local function select(name)
  for index, other in ipairs(prisoners) do
    if other == name then court.tap("PrisonerPanel/Row" .. index .. "/m_buttonBG") end
  end
end
-- Nobody would join him this year, but each refusal wears one down.
Rules.Persuasion.Base = { 100, 100, 100 }
for _, name in ipairs(prisoners) do
  local man = court.general(name)
  man.Loyal, man.Constancy = 100, 9
  court.expect(SurrenderPrisoners.Chance(court.king, name), 0)
end
play.wait_for("有俘可劝降")
court.tap("牢狱")
select(taken[3])
court.tap("劝降")
court.hear(taken[3] .. " 宁死不降")
assert(not play.can_tap("PrisonerPanel/m_buttonKill") and not play.can_tap("PrisonerPanel/m_buttonSurrender"))
select("齐湣王")
court.tap("查看")
court.expect(play.text("GeneralPanel/m_sheet/m_textName"), "齐湣王")
assert(not play.can_tap("GeneralPanel/m_buttonUse"))
play.key("Escape")
court.tap("PrisonerPanel/m_buttonKill", "确定", "全部劝降")
court.hear(taken[2] .. " 愿意归顺")
court.expect(#asked, #taken - 1)
court.expect(court.general("齐湣王").Status, "斩")
assert(not court.force("齐湣王") and home.King ~= "齐湣王" and home.King ~= "", "his force has no heir")
court.pictures("prisoners")
play.key("Escape")
play.wait(1.5)
assert(not play.sees("有俘可劝降"), "each has been asked")

court.survives_saving(function()
  return court.general(holder).Title .. tostring(court.general(taken[3]).IsActive) .. #court.force().Prisons
end)
court.expect(court.general(holder).Title, title)

GamePublic.Instance.WorksYear = 0 -- as in another year
GameStatesManager.Instance:ChangeState("InternalAffairsState")
play.wait(1)
local finds = { { "青铜剑" }, { "无此物" }, { "廉颇", "TRUE" }, { "乐毅", false } }
function DoSearch.DoSearch() return unpack(table.remove(finds, 1) or {}) end
court.tap("内政", "返回", "内政", "搜寻")
play.wait(0.6)
assert(play.sees("廉颇") and play.sees("青铜剑") and not play.sees("乐毅"))
court.expect(court.hear("青铜剑"), "前来投效的贤士： 廉颇。寻访所得的物品： 青铜剑。\n" ..
  "贤士宣太后此番不肯出仕。近处武将智力越高，越易请来。")
assert(not play.can_tap("InternalAffairsPanel/m_buttonInternalAffairs"))
