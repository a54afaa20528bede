# New MODs: one of the built-in content, and one from a folder of the older PC edition. Both are then played.
source "$(dirname "$0")/scripts/helpers/shell.sh"
export HOME=$scratch/player
python3 "$scripts/helpers/old-edition.py" "$HOME/old"
echo damaged >"$HOME/old/Shape/Face/F003.png"
made=$DUNMERE_HOME/Dunmere/MOD/吴越春秋
mkdir -p "$HOME"/{broken,friend,more/Shape/Face,old/Scripts,more/Scripts} "$made/Scripts"
echo '-- made by hand, without a pack' >"$made/Scripts/Mine.lua"
echo '-- his own' >"$HOME/old/Scripts/Mine.lua"
echo "-- another's" >"$HOME/more/Scripts/Mine.lua"
echo 'my own' >"$HOME/diary.txt"
ln -s "$HOME/diary.txt" "$HOME/more/Shape/Diary.txt"
ln -s More.shp "$HOME/more/Shape/Face/Same.shp"
cp "$HOME/old/Shape/Face/F001.SHP" "$HOME/more/Shape/Face/More.shp"
echo 'a whole MOD' >"$HOME/friend/Dunmere.pak"
echo '[UNIT]' >"$HOME/broken/UNITS.INI"

play --allow-errors "$@" <<'END'
local workshop, creation = play.run("helpers/workshop.lua"), play.run("helpers/creation.lua")
local road = play.run("helpers/road.lua")
local function refused(text)
  play.tap("ModCreatePanel/m_buttonOK")
  workshop.confirm(text)
end

road.menu()
creation.form("")
workshop.pictures("creation")
refused("请输入模组名称!")
for _, name in ipairs({ "../up", "..", "a\\b" }) do
  workshop.fill("ModCreatePanel/m_inputName", name)
  refused("名称不能是路径")
end
workshop.fill("ModCreatePanel/m_inputName", "Dunmere")
refused("请换一个名称")
play.tap("导入一个目录")
refused("请选择PC版源文件目录!")
play.key("Escape")

creation.form("Never", "friend")
play.tap("导入")
play.wait_for("这个目录本身就是一个模组")
play.wait(0.4)
play.shot("import-of-a-mod")
play.tap("MessageBox/m_buttonCancel")
play.tap("ModCreatePanel/m_buttonCancel")

creation.form("Never", "broken")
refused("UNITS.INI: 文件类型未定义")
play.tap("返回")

creation.form("吴越春秋", "old")
workshop.pictures("creation-folder")
play.tap("导入")
play.wait_for("已导入 8 个文件")
assert(play.sees("它们现在是空的：Terrain") and play.sees("导入前的内容已存为备份"))
play.shot("import-report")
workshop.confirm("Shape/Face/F003.png: 不是 PNG 或 JPG 图片")
assert(#play.errors() == 2)
workshop.fill("ModCreatePanel/m_inputVersion", "")
refused("版本号不能为空!")
play.tap("返回")

creation.form("吴越春秋", "more")
workshop.fill("ModCreatePanel/m_inputVersion", "5")
play.tap("导入")
play.tap("MessageBox/m_buttonCancel")
refused("吴越春秋模组已经存在, 是否确定要覆盖?")
play.wait_for("已导入 3 个文件")
workshop.confirm("Shape/Diary.txt: 是指向所选目录之外的链接")
play.tap("返回")

creation.create("Blank")
workshop.open("Blank")
workshop.press("AddResources")
play.tap("ModCreatePanel/m_buttonSrc")
creation.browse("more")
workshop.pictures("adding")
refused("已导入 3 个文件")
assert(#play.errors() == 2)
play.tap("ModCreatePanel/m_buttonCancel")
workshop.press("Anchor")
workshop.pick("SHAPE/MAP")
workshop.pick("SHAPE/MAP/CITY04")
workshop.pictures("anchor")
play.tap("PictureAnchorPanel/m_image")
workshop.fill("PictureAnchorPanel/m_inputX", "0")
play.shot("anchor-moved")
play.tap("PictureAnchorPanel/m_buttonOK")
workshop.saved()
workshop.close()

creation.launch("Blank")
assert(Utility.GetSprite("Face/More"))
road.throne(1, "秦昭襄王")
play.run("helpers/map.lua").enter()
play.shot("anchor-on-map")
GamePublic.Instance.GameStatesManager:ChangeState("StartMenuState")
road.menu()

workshop.menu()
creation.launch("吴越春秋")
road.eras()
play.wait(0.6)
play.shot("imported-eras")
assert(play.sees("吴越争霸") and not play.element("SelectTimes/Row2"))
play.tap("入此时代")
road.reach("即位")
play.tap("越王勾践")
play.tap("即位")
road.reach("InternalAffairsPanel/m_buttonSetting")
play.wait(0.6)
play.shot("imported-capital")
road.expect(GamePublic.Instance.CurrentYear, -494)
road.expect(#play.values(GamePublic.Instance.DataManager.Generals), 4)

local map, war = play.run("helpers/map.lua"), play.run("helpers/war.lua")
UserInfoControl.Instance.Money = 15
war.tap("市肆")
play.wait(1)
play.shot("imported-market")
war.tap("ItemViewPanel/Row1/ButtonBuy", "ItemBuyNumView/m_buttonOK")
workshop.confirm("购买成功!")
war.tap("ItemViewPanel/m_buttonClose")
road.reach("InternalAffairsPanel/m_buttonEnd")

map.calm()
map.enter()
play.shot("imported-map")
road.reach("城情")
map.send({ 1 }, "姑苏")
play.wait_for("大战在即", 60)
map.listen()
war.tap("SkipBattlePanel/m_buttonFight", "出战")
war.listenUntil(war.isRunning)
for _, magic in ipairs({ "8", "103" }) do
  MagicControl.SetMagic(magic, 2)
  play.wait(1.6)
  play.shot("imported-magic-" .. magic)
  play.wait_for(function() return war.phase() ~= "Magic" end, 30)
end
GamePublic.Instance.IsAutoFight = true
war.listenUntil(function() return play.screen() == "BattleSelectState" end, 400)
war.listenUntil(function()
  for _, way in ipairs({ "确定", "撤军", "BattleSelectPrisonPanel/m_buttonPrisonOK", "略过此战" }) do
    if play.can_tap(way) then play.tap(way) end
  end
  return GamePublic.Instance.CurrentYear == -493
end, 200)
road.expect(table.concat(play.errors(), "\n"), "")
END

[[ $(ls "$DUNMERE_HOME"/Dunmere/MOD | xargs) == "Blank Dunmere 吴越春秋" ]] || fail "other MODs were made"
(($(od -An -N4 -td4 "$made/Dunmere.pak") == 5)) || fail "the version was not taken"
grep -rq "his own" "$made/Backup" || fail "what an import has replaced is lost"
! grep -rq "another's" "$made/Backup" || fail "the MOD was backed up only after the import"
