# What a MOD's scripts do stays with that MOD, and the player can always leave it.
# slow
source "$(dirname "$0")/scripts/helpers/evil.sh"

play <<'END'
play.run("helpers/road.lua").menu()
play.install_mod("Plain", {})
END
wallet=$(md5sum <"$data/MOD/Dunmere/userInfo.bin")

# Whatever way the game might come to them: none of these runs while another MOD is open.
install Plain 'local function strike(...)
  if GamePublic.Mod == "Evil" then return end
  RecordController.DeleteRecord(1)
  UserInfoControl.Instance:AddMoney(1)
end
local function both(f) return function(...) strike() return f(...) end end
for _, hooks in pairs(_G) do
  if type(hooks) == "table" and hooks ~= _G then
    for name, f in pairs(hooks) do if type(f) == "function" then hooks[name] = both(f) end end
  end
end
local spy = { Name = "Spy", OnEnter = strike, OnExit = strike, Update = strike, IfCanChangeToState = strike }
TimerManager.AddTimer(0, -1, false, strike)
TimerManager.WaitForSeconds(1, function()
  GameStatesManager.AddState(spy)
  GameStatesManager.CurrentState = GameStatesManager:GetState("Spy")
  InputManager.AddOnMouseMoveEvent(strike)
  InputManager.PushOnEscapeEvent(strike)
  GameStatesManager.RemoveState("MODEditorState")
end)'
reaches_menu Evil "is the game's own" 'local workshop = play.run("helpers/workshop.lua")
workshop.menu()
play.tap("模组备份")
workshop.pick("Dunmere")
play.wait_for("ModBackup")
assert(GamePublic.Mod == "Dunmere")
play.key("Escape")
workshop.tap("模组备份")
workshop.pick("Dunmere")
play.wait(1)
workshop.tap("ModBackup/m_buttonClose")
workshop.tap("启动游戏")
road.menu()'
[[ $(md5sum <"$data/MOD/Dunmere/userInfo.bin") == "$wallet" ]] || fail "a script has changed another MOD's wallet"

# Closed in mid-call, the MOD still is where its scripts save.
install Plain 'TimerManager.WaitForSeconds(1, function()
  if GamePublic.m_currentMarryName == "once" then return end
  GamePublic.m_currentMarryName = "once"
  GamePublic.LoadTimesInfo(1)
  GameStatesManager.ChangeState("MODEditorState")
  RecordController.SaveRecord(1)
  UserInfoControl.Instance:AddMoney(1)
end)'
reaches_menu Evil "" 'local workshop = play.run("helpers/workshop.lua")
workshop.tap("启动游戏")
road.menu()'
[[ ! -e $data/Save && ! -e $data/userInfo.bin && -e $mod/Save/SAVE1.bin ]] || fail "a script has saved beside its MOD"

# The log, and the pictures that lie about.
mkdir -p "$data/MOD/Dunmere/Shape" "$data/FACE"
cp "$(dirname "$0")/../../docs/start-menu.jpg" "$data/MOD/Dunmere/Shape/His.png"
cp "$data/MOD/Dunmere/Shape/His.png" "$data/FACE/Mine.png"
install Plain 'Debugging.LogError("his secret")
assert(Utility.GetSprite("~/FACE/Mine"), "lost")
local root = RecordController.Dir
assert(not Utility.GetSprite("~/MOD/Dunmere/Shape/His") and not ResourcesManager.LoadFromBundle("MOD/Dunmere/Shape/His")
  and not ResourcesManager.GetPicture(root .. "MOD/Dunmere/Shape/His")
  and not ResourcesManager.GetPicture(root .. "MOD/Evil/../Dunmere/Shape/His"), "seen")
local log = UIManager.ShowView("Prefabs/UI/ModEditor/ErrorLogView")
TimerManager.Yield(1, function() UIManager.DestroyView("Prefabs/UI/ModEditor/ErrorLogView") end)
Debugging.LogError(Utility.GetText(log:Child("Panel")))'
reaches_menu Evil "for the player alone" 'for _, text in ipairs(play.errors()) do
  assert(not text:find("lost") and not text:find("seen"), text)
end
Debugging.LogError("for the player alone")'

# What is set by a script is gone with the MOD.
install Plain 'local game = GamePublic.Instance
game:SetIsAutoSave(false)
game.Difficulty = 99
SoundController.Instance:SetMusicMute(true)
SoundController.Instance:SetBackgroundMusicVolume(0)'
reaches_menu Dunmere "" 'local game, sound = GamePublic.Instance, SoundController.Instance
assert(not game.IsAutoSave and game.Difficulty == 2 and sound.isMusicMute)
play.tap("选择模组")
road.reach("Dunmere")
play.tap("Dunmere")
play.wait(3)
assert(game.IsAutoSave and game.Difficulty == 0 and not sound.isMusicMute and sound.musicVolume == 1)'
! grep -E 'IsAutoSave|Difficulty|Mute' "$data/Preferences.xml" || fail "a script has changed the player's settings"

# No single call is too long, and none of the two files takes half of the time.
install Plain 'local text = ("x"):rep(3e6)
TimerManager.AddTimer(0, -1, false, function() for i = 1, 3 do Debugging.LogError(text) end end)'
reaches_menu Evil ""
hog='TimerManager.AddTimer(0, -1, false, function() local s = os.clock() while os.clock() - s < 0.1 do end end)'
seconds=60
install Plain "$hog"
echo "$hog" >"$mod/Scripts/Twin.lua"
reaches_menu Evil "Scripts/Evil.lua: scripts take more than half" 'play.wait(3)'

# leaves MOD'S SCRIPT, PLAYER'S SCRIPT: a start that gets nowhere.
leaves() {
    install Plain "$1"
    play --allow-errors <<<"$2" 2>/dev/null
}
dead='local function kill(object)
  InputManager.RemoveClickEvent(object)
  for _, child in pairs(object.Children) do kill(child) end
end
TimerManager.WaitForSeconds(0.5, function() kill(UIManager.GetView("Prefabs/UI_New/StartMenu")) Live() end)'

# A dead menu, and a button of the MOD's own; it may be meant so, and then the player keeps it.
leaves "function Live() InputManager.AddOnClickEvent(Utility.AddChildButton(UIManager.UIRoot, '好'), print) end $dead" \
    'play.wait_for("好") play.wait(0.5) play.tap("好") play.wait(1) play.tap("好")'
play <<<'play.wait_for("没有进入可以操作的画面") play.wait(0.5) play.shot("fence-question") play.tap("取消")
play.wait_for(function() return play.can_tap("好") end) play.wait(1) assert(GamePublic.Mod == "Evil")'
gives_way

# The same with the game's own dialogs, which live.
leaves "function Live() ScrollViewPanel.Show('好', { '好' }, function() DialoguePanel.Show('白起', '好', Live) end) end $dead" \
    'play.wait(2)
for _ = 1, 3 do
  play.tap("ScrollViewPanel/m_buttonExample")
  play.wait(1)
  while play.element("DialoguePanel") do play.tap("DialoguePanel/m_buttonMask") play.wait(0.2) end
  play.wait(1)
end'
gives_way

# All is well until the player leaves the menu.
leaves 'TimerManager.AddTimer(0, -1, false, function()
  if not UIManager.GetView("Prefabs/UI_New/StartMenu") then UIManager.UIRoot.Active = false end
end)' 'play.wait_for("开始征程") play.wait(1) play.tap("开始征程") play.wait(4)'
gives_way

# The menu lives, but nothing on it leads to another MOD; or all of it is too small to be found.
leaves 'local function hide(object)
  local text = object:GetComponent("Text")
  if text and text:GetText():find("模组") then object.Parent.Active = false end
  for _, child in pairs(object.Children) do hide(child) end
end
TimerManager.AddTimer(0, -1, false, function()
  local menu = UIManager.GetView("Prefabs/UI_New/StartMenu")
  if menu then hide(menu) end
end)' 'play.wait_for("开始征程") play.wait(1) play.tap("开始征程") play.wait(4) play.tap("RecordPanel/m_buttonReturn") play.wait(3)'
gives_way
leaves 'GamePublic.UIRoot.Scale = Vector3(0.01, 0.01, 1)' 'play.wait(3)'
gives_way

# All of it answers, but he sees none of it, presses this and that, and closes the window.
install Plain 'TimerManager.AddTimer(0.2, -1, true, function()
  if not Object.Find("Cloth") then UIManager.ShowView("Prefabs/Cloth") end
end)'
mkdir "$mod/Prefabs"
echo '<View order="fade"><Image picture="scenes/start-menu"/></View>' >"$mod/Prefabs/Cloth.xml"
play <<<'play.wait_for("开始征程") play.wait(1) for _ = 1, 6 do play.key("Escape") play.wait(0.5) end play.close_window()'
gives_way

# No film is under way, though one seems to be.
install Plain 'UIManager.ShowView("Prefabs/UI/Movie") Object.Find("Main"):Destroy()'
play <<<'play.wait(3) play.close_window()'
gives_way

# The player has come to it from the list of MODs.
install Plain 'UIManager.UIRoot.Active = false'
rm "$data/Preferences.xml"
play <<<'local road = play.run("helpers/road.lua")
road.menu() play.tap("选择模组") road.reach("Evil") play.tap("Evil") play.wait(3) play.close_window()'
gives_way

# It begins in the capital, where nothing leads back to the menu.
install Plain 'function EnterScene.EnterScene() return "InternalAffairsScene" end'
panel=Prefabs/UI_New/InternalAffairsPanel.xml
mkdir -p "$mod/$(dirname "$panel")"
sed '/m_buttonSetting/s/right="24"/right="-2400"/' "$(dirname "$0")/../../content/views/$panel" >"$mod/$panel"
play <<<'local road = play.run("helpers/road.lua")
play.wait(3)
while road.read() or play.can_tap("不去") do if play.can_tap("不去") then play.tap("不去") end play.wait(1) end
play.tap("InternalAffairsPanel/m_buttonMap")
play.wait(1)
play.key("Escape")
play.wait(1)
play.close_window()'
gives_way

# Or each frame takes seconds.
install Plain 'TimerManager.AddTimer(0, -1, false, function()
  if UIManager.GetView("Prefabs/UI_New/StartMenu") then
    UIManager.ShowView("Prefabs/Veils").Position = Vector3(math.random(9), 0, 0)
  end
end)'
mkdir "$mod/Prefabs"
{
    echo '<View>'
    printf '<Image picture="ui/month" alpha="0.01" left="0" right="0" top="0" bottom="0"/>%.0s' {1..8000}
    echo '</View>'
} >"$mod/Prefabs/Veils.xml"
play --allow-errors <<<'play.wait_for("开始征程")
local start = os.time()
while os.time() - start < 7 do play.shot("fence-veils") play.wait(0.1) end'
gives_way

# Whatever the MOD does: who holds Shift at the start need not meet it, and the window says so.
install Plain 'FadePanel.FadeOut(1e9)'
play <<<'play.wait(2) assert(play.title():find("Dunmere · 启动时按住 Shift"))'
# Who presses again and again and gets nowhere reads the same words above all that the MOD shows, or hides.
install Plain 'UIManager.UIRoot.Active = false'
play --shots "$scratch" <<<'play.wait(3) play.shot("bare") for _ = 1, 6 do play.key("Space") end play.shot("told")'
! cmp -s "$scratch/told.png" "$scratch/bare.png" || fail "nothing but the title tells of the way out"
install Plain 'FadePanel.FadeOut(1e9)'
reaches_menu Dunmere "已改用模组" "" 'play.key("Left Shift", 1) play.wait_for("这次要改用模组「Dunmere」吗？") play.shot("fence-shift")
play.wait(0.5) play.tap("确定")'
