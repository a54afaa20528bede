# What the editor has changed in the default MOD outlasts a full disk, a kill, the next start and an update.
# slow
source "$(dirname "$0")/scripts/helpers/shell.sh"
mod=$DUNMERE_HOME/Dunmere/MOD/Dunmere
verbs='
local workshop, road = play.run("helpers/workshop.lua"), play.run("helpers/road.lua")
local function campaignGold()
  road.throne(1, "秦昭襄王")
  return UserInfoControl.Instance.Money
end'

# A change that could not be saved waits, and is asked about on the way out.
play --allow-errors <<END
$verbs
workshop.open("Dunmere")
play.fill_disk(true)
workshop.gold("500")
play.fill_disk(false)
assert(play.sees("保存失败, 请重新保存!"))
play.shot("mod-full-disk")
workshop.confirm("磁盘空间不足")
road.expect(play.text("ModEditorPanel/m_textState"), "有修改尚未保存")
for _, editor in ipairs({ "Item", "Times" }) do -- whichever lies in front
  workshop.press(editor)
  play.close_window()
  assert(play.sees("模组的修改尚未保存") and not play.has_quit())
  play.key("Escape")
  play.key("Escape")
  play.wait(0.6)
end
play.key("Escape")
play.wait_for("现在重新保存吗？")
play.key("Escape")
play.wait(0.6)
play.key("Escape")
workshop.confirm("现在重新保存吗？")
workshop.tap("启动游戏")
road.expect(campaignGold(), 500)
END

cp "$mod/Dunmere.pak" "$scratch/before"
status=0
play <<END || status=$?
$verbs
workshop.open("Dunmere")
play.die_writing(50e6)
workshop.gold("7")
END
[[ $status == 137 && -s $mod/.Dunmere.pak.bk ]] || fail "it was not killed while saving"
cmp "$mod/Dunmere.pak" "$scratch/before" || fail "the kill has changed the pack"
play <<<"$verbs; road.expect(campaignGold(), 500)"

echo -n "other content" >"$mod/Unpacked.txt"
play <<END
$verbs
workshop.reach("确定")
play.shot("mod-updated")
workshop.confirm("MOD/Dunmere/Backup/自动更新备份 V1")
assert(campaignGold() ~= 500)
road.leave()
workshop.menu()
play.tap("模组备份")
workshop.pick("Dunmere")
play.tap("ModBackup/自动更新备份 V1/ButtonRestore")
workshop.confirm("是否确定要还原?")
workshop.confirm("还原成功!")
workshop.tap("启动游戏")
road.expect(campaignGold(), 500)
END
[[ ! -e $mod/.Dunmere.pak.bk ]] || fail "what the kill left is still there"
