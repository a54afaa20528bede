-- The workshop: no MOD is open in it, and both ways back to the game open the chosen one again.
local OK = "MessageBox/m_buttonOK"

local function enter()
  play.wait_for(function() return play.screen() == "StartMenuState" and play.can_tap("模组工坊") end)
  assert(GamePublic.Mod == "Dunmere" and ResourcesManager.ModDir == "MOD/Dunmere/")
  play.tap("模组工坊")
  play.wait_for(function() return play.can_tap("启动游戏") end)
  assert(GamePublic.Mod == "")
  local screens = GamePublic.Instance.GameStatesManager
  assert(screens.MODEditorState.Name == screens.CurrentState.Name)
end

local function open_downloads()
  play.tap("模组列表")
  play.wait_for(function() return play.can_tap("SelectTimesCS/m_buttonReturn") end)
end

enter()
play.wait(1.5) -- the splash fades
play.shot("workshop")

for _, guide in ipairs { { "编辑教程", "怎样做一个模组", "四　一位王", "巴王" }, { "存档教程", "怎样修改存档", "六　存下来", "保存" } } do
  play.tap(guide[1])
  play.wait_for(guide[2])
  play.tap(guide[3])
  assert(play.text("GuidePanel/m_text"):find(guide[4], 1, true))
  play.shot("guide-" .. guide[2])
  play.key("Escape")
  play.tap(guide[1])
  assert(play.text("GuidePanel/m_textHeading") == guide[3], "it opens where he has left off")
  play.tap("GuidePanel/m_buttonClose")
end

play.tap("编辑模组")
play.wait_for(function() return play.sees("就是游戏本身") and play.can_tap(OK) end)
play.key("Escape") -- edits nothing
play.wait_for(function() return play.can_tap("错误日志") end)
play.tap("错误日志")
play.wait_for("Prefabs/UI/ModEditor/ErrorLogView")
play.key("Escape")
play.wait(1)
assert(play.screen() == "MODEditorState" and play.can_tap("启动游戏"))

open_downloads()
play.key("Escape")
open_downloads()
play.tap("Dunmere")
assert(play.sees("该模组已存在!"))
play.tap("MessageBox/m_buttonCancel")
play.key("Escape")
enter()

-- Here even the default MOD can be deleted; the way back unpacks it again.
open_downloads()
play.tap("删除")
play.wait(1)
play.tap("Dunmere")
play.wait_for("确定要删除模组 Dunmere 吗?")
play.tap(OK)
assert(play.sees("删除成功!"))
play.tap(OK)
play.tap("启动游戏")
enter()
open_downloads()
assert(play.sees("Dunmere"))
play.tap("返回")

play.tap("退出游戏")
assert(play.has_quit())
