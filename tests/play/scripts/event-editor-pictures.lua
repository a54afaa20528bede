-- slow
-- Pictures of every page, panel and value editor of the event editor, at three widths.
local workshop, events = play.run("helpers/workshop.lua"), play.run("helpers/events.lua")

-- Opens something, takes its pictures, does more there, and goes back.
local function visit(what, name, more)
  events.tap(what)
  workshop.pictures("events-" .. name)
  if more then more() end
  play.key("Escape")
  play.wait(0.9)
end

local function visitAll(kinds, cells)
  for _, kind in ipairs(kinds) do
    visit(kind, kind, function()
      for _, cell in ipairs(cells[kind] or {}) do visit("m_cellsRoot/" .. cell, kind .. "-" .. cell) end
    end)
  end
end

workshop.open()
workshop.press("HistoryEvents", 1)
play.wait(0.6)
workshop.pictures("events-list")
visit("胡服传国", "event", function() visit("m_leftAnchor/m_buttonBG", "picture") end)
visit("新建事件", "new", function()
  visit("新增条件", "conditions", function()
    visitAll({ "年份与月份", "随机概率", "君主状况", "城市状况", "武将状况", "前置事件" },
             { ["君主状况"] = { "Name", "CityNum", "Active", "HasObject" } })
  end)
  visit("新增结果", "results", function()
    visitAll({ "人物对话", "获得物品", "武将单挑", "玩家定夺", "武将加入", "武将移动", "武将死亡", "新势力", "君位更替", "讨伐敌国",
               "缔结盟约", "自然灾害", "士气高涨", "城市显示隐藏", "武将结婚" },
             { ["人物对话"] = { "Message" }, ["新势力"] = { "CityName", "Flag" } })
  end)
end)
assert(play.sees("历史事件") and not play.sees("修改尚未保存"))
