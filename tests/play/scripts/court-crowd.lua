-- 200 generals with long names and the highest figures, and as many prisoners: each list reaches its last row.
local court = play.run("helpers/court.lua")
local registry = GamePublic.Instance.DataManager
local seat = court.general(court.king).City
for index = 1, 400 do
  local man = GeneralInfo()
  man:Clone("白起")
  man.Name, man.Type = "武安君公孙" .. index, court.general("宣太后").Type
  man.Description = court.general("白起").Description:rep(3)
  man.BaseHP, man.BaseMP, man.Strength, man.Intellect = 999, 999, 255, 255
  man.CurHP, man.CurMP, man.DPWin, man.DPLose = 999, 999, 1234, 567
  registry:SetGeneralInfo(man.Name, man)
  man:JoinToTheKing(index <= 200 and court.king or "赵武灵王")
  man:SetLevel(149)
  man.City = seat
end
for name in pairs(LuaDataManager.Item) do court.force():ObjectsAdd(name, 9999) end

local function to_the_end(view, last)
  play.wait_for(view)
  play.wait(0.6)
  play.hover_at(view == "GeneralPanel" and 140 or 1400, 540)
  play.wheel(-2000)
  play.wait_for(last)
end
local last = "武安君公孙200"
court.tap("武将")
to_the_end("GeneralPanel", last)
court.tap("GeneralPanel/Row" .. #court.force().Generals .. "/m_buttonBG")
court.expect(play.text("GeneralPanel/m_sheet/m_textName"), last)
court.pictures("crowd-generals")
court.tap("GeneralPanel/m_buttonUse", "宝物")
play.hover_at(1500, 540)
play.wheel(-2000)
play.wait(1)
play.tap_at(1500, 540)
court.pictures("crowd-warehouse")
court.tap("选将")
to_the_end("GeneralSelectPanel", last)
court.pictures("crowd-picker")
for _ = 1, 3 do play.key("Escape") end

court.tap("牢狱")
to_the_end("PrisonerPanel", "武安君公孙400")
court.pictures("crowd-prisoners")
play.key("Escape")
court.tap("联姻")
to_the_end("RelationshipPanel", last)
court.pictures("crowd-family")
