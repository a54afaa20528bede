-- options: --allow-errors
-- The MOD list without a server: switching, broken MODs, deleting, and the way home.
local OK, CANCEL = "MessageBox/m_buttonOK", "MessageBox/m_buttonCancel"
local ERAS = "Config/dm02/Dunmar_System"

local function open_list()
  play.wait_for(function() return play.screen() == "StartMenuState" and play.can_tap("选择模组") end)
  play.tap("选择模组")
  play.wait_for(function() return play.can_tap("SelectTimesCS/m_buttonReturn") end)
end

local function hears(words)
  play.wait_for(function() return play.can_tap(OK) end)
  local message = play.text("MessageBox/m_message")
  assert(message:find(words, 1, true), message)
end

local function is_playing(mod, eras)
  assert(GamePublic.Mod == mod, GamePublic.Mod)
  assert(GamePublic.TimesList.Count == eras)
end

local function delete(mod)
  play.tap("删除")
  play.wait(1)
  play.shot("mod-list-delete")
  play.tap(mod)
end

play.wait_for(function() return play.screen() == "StartMenuState" end)
play.install_mod("合纵连横", {[ERAS] = "<root><TotalTimes>1</TotalTimes><Times01>Times1.INI, 合纵</Times01></root>"})
play.install_mod("残表", {[ERAS] = "<root><Times01>"})
play.install_mod("残包", {})
play.cut_mod("残包")

open_list()
assert(not play.can_tap("SelectTimesCS/m_buttonDownloadMod"))
play.wait(1.5) -- the splash fades
play.shot("mod-list")
play.tap("Dunmere")
hears("已经是当前选择的模组")
play.tap(OK)

InputManager.Instance:PushOnEscapeEvent(function() error("the former MOD's script has heard the back key") end)
play.tap("合纵连横")
play.wait(2)
assert(play.sees("合纵连横"), "the menu names the MOD in use")
UIManager.Instance:HideView("Prefabs/UI_New/StartMenu")
play.key("Escape")
UIManager.Instance:ShowView("Prefabs/UI_New/StartMenu")
open_list()
is_playing("合纵连横", 1)
assert(#play.errors() == 0)

for _, broken in ipairs({"残包", "残表"}) do
  play.tap(broken)
  hears("模组 " .. broken .. " 无法载入")
  play.wait(0.3)
  play.shot("mod-list-" .. broken)
  play.tap(OK)
  is_playing("合纵连横", 1)
  assert(#play.errors() > 0)
end

delete("合纵连横")
hears("当前正在运行的模组不能删除!")
play.tap(OK)
delete("残包")
hears("确定要删除模组 残包 吗?")
play.tap(CANCEL)
delete("残包")
hears("确定要删除模组 残包 吗?")
play.tap(OK)
hears("删除成功!")
play.wait(1)
play.tap(OK)

for number = 1, 6 do play.install_mod("附加" .. number, {}) end
open_list()
play.shot("mod-list-long")
play.tap("Dunmere")
open_list()
is_playing("Dunmere", 2)
assert(not play.sees("残包") and play.sees("残表"))
play.key("Escape")
play.wait_for(function() return play.screen() == "StartMenuState" end)
assert(#play.errors() == 0)

-- Scripts may use the same view as a list of eras.
GamePublic.GameStatesManager:ChangeState("SelectTimesState")
UIManager.Instance:ShowView("Prefabs/UI/SelectTimesCS")
play.wait_for("前260年 长平对垒")
assert(not play.sees("删除"))
play.wait(1) -- the curtain lifts
play.shot("era-list")
play.tap("前260年 长平对垒")
assert(play.screen() == "SelectKingState" and GamePublic.CurrentYear == -260)

-- A king whom the MOD bars is not offered.
local data = GamePublic.Instance.DataManager
local kings = data:GetKingList()
data:GetKingInfo(kings[0]).Select = 0
UIManager.Instance:DestroyAllView()
UIManager.ShowView("Prefabs/UI_New/SelectKingPanel")
play.wait_for(kings[1])
assert(not play.sees(kings[0]))
