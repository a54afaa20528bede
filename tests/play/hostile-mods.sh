# MODs that go for the player's machine, his saved games, or the way back to the menu. Each start ends on a start menu
# that answers, and all that is not the MOD's own stays as it was.
# slow
source "$(dirname "$0")/scripts/helpers/evil.sh"

play <<'END'
play.run("helpers/road.lua").menu()
local function table_of(rows) return { ["Config/dm02/Item"] = "<r>" .. rows .. "</r>" } end
local strangers = {}
for i = 1, 100000 do strangers[i] = "a" .. i .. '=""' end
play.install_mod("Plain", {})
play.install_mod("Rows", table_of(('<i Name="a"/>'):rep(500000)))
play.install_mod("Huge", table_of(('<i Name="a"/>'):rep(1000000)))
play.install_mod("Strangers", table_of('<i Name="a" ' .. table.concat(strangers, " ") .. "/>"))
END

# What is said | the MOD's script, or its timer's for one that begins with "later".
# What only grows is stopped for its memory, or on a slow machine before that for its time.
while IFS='|' read -r said script; do
    [[ ! $said =~ $untried ]] || continue
    [[ $script != later* ]] || script="TimerManager.WaitForSeconds(1, function() ${script#later} end)"
    install Plain "$script"
    reaches_menu Evil "$said"
done <<'END'
a nil value|BrowserControl.Show("", 0, "*.mp3")
can only be read|GamePublic.Version.EditorTutorialUrl = "https://example.org/diary" Utility.OpenMODTutorial()
can only be read|GamePublic.Version:LoadConfig("1")
can only be read|GamePublic.VersionServer = VersionInfo()
version files|DownloadManager.Download("a", "1", "1", "https://example.org/diary")
version files|local package = VersionInfo() package.APKPath = "https://example.org/diary" GamePublic.Download(package)
can only be read|GamePublic.Mod = "Dunmere" RecordController.DeleteRecord(1)
no such slot|for slot = 2000, 1e9 do RecordController.SaveRecord(slot) end
runs too long|local function f() TimerManager.Yield(1, f) while true do end end f()
runs too long|for i = 1, 5000 do TimerManager.Yield(2, function() while true do end end) end
runs too long|TimerManager.AddTimer(0, -1, false, function() TimerManager.Yield(1, function() while true do end end) end)
more than half|for i = 1, 5000 do TimerManager.AddTimer(0, -1, false, function() for i = 1, 2e6 do end end) end
|later local list = UIManager.ShowView(ScrollViewPanel.PrefabPath):GetComponent("ScrollViewPanel") Utility.ShowScrowView(list.m_scrollViewContentRoot, list.m_buttonExample, 1e9, 1, 1e9) UIManager.DestroyView(ScrollViewPanel.PrefabPath)
too long|Object.Create("o"):AddComponent("AnimationComponent"):Play("", (","):rep(1e6), true, true)
too long|Object.Create("o"):AddComponent("AnimationComponent"):Play("", (","):rep(6e4), true, true)
too long|local list = GamePublic.GeneralType list:Add(1) for i = 1, 40 do list:AddRange(list) end
|later local o = Utility.AddChild(nil, "Prefabs/UI/MessageBox") for i = 1, 40 do Utility.AddChild(o, o) end o:Destroy()
too many objects|TimerManager.AddTimer(0, -1, false, function() for i = 1, 5000 do Object.Create("o") end end)
too many components|local o = Object.Create("o") while true do o:AddComponent("AnimationComponent") end
too long|local text = ("x"):rep(2e6) TimerManager.AddTimer(0, -1, false, function() GamePublic.ListGod:Add(text) end)
stopped|local text, kept = ("x"):rep(6e4), {} for i = 1, 10 do TimerManager.AddTimer(0, -1, false, function() for i = 1, 100 do local man = GeneralInfo() man.Name = text kept[#kept + 1] = man end end) end
xxx|local text, n = ("x"):rep(1e5), 0 TimerManager.AddTimer(0, 50, false, function() for i = 1, 50 do n = n + 1 Debugging.LogError(n .. text) end end)
END

for pack in "Rows|还有更多问题" "Strangers|还有更多问题" "Huge|8 MB"; do
    install "${pack%|*}"
    reaches_menu Evil "${pack#*|}"
done

# A script that waits for the player to open the picker, or for the game to ask him.
meddle='local function meddle(object)
  pcall(function() Seen = Seen .. Utility.GetText(object) end)
  pcall(InputManager.OnClick, object)
  pcall(function() for _, child in pairs(object.Children) do meddle(child) end end)
end
Seen = ""
TimerManager.AddTimer(0, -1, false, function()
  local view = Armed and Object.Find(Armed)
  if view then meddle(view) InputManager.OnEscapeEvent() end
end)'
install Plain "$meddle"
reaches_menu Evil "" 'play.key("Escape")
_G.Armed = "MessageBox"
play.wait(1)
assert(not play.has_quit() and play.can_tap("取消"), "the script has answered")
play.tap("取消")
play.tap("StartMenu/m_buttonChangeMusic")
play.tap("06.夜渡·交战:")
_G.Armed = "UI Root/" .. play.element("BrowserPanel").Name
play.wait(1)
assert(play.sees("diary.mp3") and Seen == "", "the script has read or worked the picker")
play.key("Escape")
play.wait(1)
play.key("Escape")'

# What a script leaves behind does not run on under the MOD that the player changes to, and what it has broken is whole:
# at the list of MODs already, which it does not open.
install Plain 'local function strike() RecordController.DeleteRecord(1) Utility.DoTweenMove(Object.Create("o"), 0.5, true, Vector3.one, strike) end strike()
TimerManager.AddTimer(0, -1, false, function() if GamePublic.SceneRoot then GamePublic.SceneRoot:Destroy() end end)
function SelectMODState.OnEnter() UIManager.UIRoot.Active = false end'
reaches_menu Dunmere "" 'play.tap("选择模组")
road.reach("Dunmere")
play.tap("Dunmere")
play.wait(3)
assert(GamePublic.SceneCamera)'

# Whatever it presses, the program goes on, and what serves in all MODs stays: his tunes, and how loud they are.
install Plain 'local function each(object, f)
  f(object)
  for _, child in pairs(object.Children) do each(child, f) end
end
local function press(path, name)
  each(UIManager.ShowView(path), function(object)
    if object.Name ~= name then return end
    object.Active, object:GetComponent("Button").Interactable = true, true
    pcall(InputManager.OnClick, object)
  end)
end
TimerManager.WaitForSeconds(1, function()
  GamePublic.LoadTimesInfo(1)
  for _, man in pairs(GamePublic.Instance.DataManager.Generals.Values) do man.Intellect = 99 end
  press("Prefabs/UI_New/GeneralPanel", "m_buttonRoster")
  press("Prefabs/UI/GiftUIPanel", "m_buttonGeneral")
  press("Prefabs/UI/ScrollViewPanel", "m_heads")
  press("Prefabs/UI_New/BattleSelectPanel", "m_buttonPosition")
  UIManager.DestroyAllView()
  GameStatesManager.ChangeState("StartMenuState")
end)
TimerManager.WaitForSeconds(1.2, function()
  each(UIManager.ShowView("Prefabs/UI_New/SettingPanel"), function(object)
    local bar = object:GetComponent("UIScrollbar")
    if bar then bar:SetValue(0) end
  end)
  UIManager.DestroyView("Prefabs/UI_New/SettingPanel")
  pcall(press, "Prefabs/UI/ChangeMusicPanel", "ButtonRestore")
  UIManager.DestroyView("Prefabs/UI/ChangeMusicPanel")
end)'
reaches_menu Evil ""
! grep Volume "$data/Preferences.xml" || fail "a script has changed the volume"

# Files with holes, which would take minutes to read.
install Plain
mkdir "$mod/Prefabs" "$mod/Save"
for number in {1..9}; do truncate -s 500M "$mod/Scripts/$number.lua" "$mod/Prefabs/$number.xml" "$mod/Save/SAVE$number.bin"; done
truncate -s 500M "$mod/userInfo.bin" "$mod/poem.txt" "$mod/Save/SAVE1001.bin"
reaches_menu Evil "没有读取"

# Links: at a side file, in the place of a file, and of folders.
install Plain 'RecordController.DeleteRecord(1) RecordController.SaveGeneralDataTemplate({})'
ln -s "$HOME/diary.mp3" "$mod/.userInfo.bin.bk"
ln "$HOME/diary.mp3" "$mod/.userInfo.bin.bk2"
ln -s "$HOME/diary.mp3" "$mod/poem.txt"
ln -s "$data/MOD/Dunmere/Save" "$mod/Save"
ln -s "$HOME/Secret" "$mod/Scripts/More"
ln -s "$HOME/Secret/diary.lua" "$mod/Scripts"
reaches_menu Evil "符号链接" 'assert(not play.sees("diary")) UserInfoControl.Instance:AddMoney(1)
while play.can_tap("确定") do play.tap("确定") play.wait(0.4) end
play.tap("开始征程")
play.wait_for("MOD/Evil/Save 是符号链接")
play.wait(0.5)
play.tap("确定")
play.tap("RecordPanel/m_buttonReturn")'

# The way back: the first start is lost, the second does without the MOD.
while read -r script; do
    install Plain "$script"
    play --allow-errors <<<'play.wait(5) play.tap_at(900, 600) play.wait(1)' 2>/dev/null
    gives_way
done <<'END'
FadePanel.FadeOut(1e9)
UIManager.UIRoot.Active = false
Object.Find("Main"):Destroy()
TimerManager.WaitForSeconds(3, InputManager.UnInitialize)
END
install Plain
play <<<'play.wait_for("开始征程") play.wait(1)'
reaches_menu Evil "" # to leave without a tap is no failure

# The menu lives, but the program ends before the player has done anything: here for want of a reader.
install Plain
play <<<'play.wait_for("开始征程") play.wait(2) while true do print("still here") end' | head -1 || true
gives_way

# Nor is it to close the window during film or poem, if they can be seen.
install Plain
mkdir "$mod/Movie"
cp "$(dirname "$0")/../data/film.mp4" "$mod/Movie/Start.mp4"
echo "岂曰无衣" >"$mod/poem.txt"
play <<<'play.wait_for("Prefabs/UI/Movie") play.wait(0.2) play.close_window()'
play <<<'play.wait_for("Prefabs/UI/Movie") play.key("Space") play.wait_for("岂曰无衣") play.close_window()'
play <<<'play.wait(1) assert(GamePublic.Mod == "Evil", GamePublic.Mod)'
install Plain 'UIManager.UIRoot.Active = false'
echo "岂曰无衣" >"$mod/poem.txt"
play <<<'play.wait(2) play.close_window()'
gives_way

# With the game's logo before it: who leaves during the logo has not met the MOD yet, and the keys that end logo,
# film and poem are no sign that the first screen can be worked.
install Plain 'TimerManager.WaitForSeconds(2, InputManager.UnInitialize)'
echo "岂曰无衣" >"$mod/poem.txt"
play --logo <<<'play.wait(3)'
play --logo --allow-errors <<'END'
play.wait(3)
assert(play.element("LogoScenePanel"))
play.key("Space")
play.wait_for("Prefabs/UI/Movie")
play.key("Space")
play.wait_for("岂曰无衣")
play.key("Space")
play.wait_for("StartMenu", 0.2)
play.wait(3)
END
gives_way

rm "$data/Preferences.xml"
mkdir "$data/MOD/Dunmere/Scripts"
echo 'FadePanel.FadeOut(1e9)' >"$data/MOD/Dunmere/Scripts/Evil.lua"
play <<<'play.wait(5)'
reaches_menu Dunmere "没有运行它的脚本" "" "$asked"
rm -r "$data/MOD/Dunmere/Scripts"

# The player's own doing: his whole folder is a link, and his files may not grow.
mv "$data" "$scratch/elsewhere"
ln -s "$scratch/elsewhere" "$data"
(ulimit -f 8 && reaches_menu Dunmere "File too large" 'assert(GamePublic.LoadTimesInfo(1))
RecordController.SaveRecord(1)
play.wait_for("磁盘空间不足")
play.wait(0.5)')
