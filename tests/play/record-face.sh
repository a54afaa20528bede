# A general of a saved game gets a face from the player's own files, and keeps it over a restart.
source "$(dirname "$0")/scripts/helpers/shell.sh"
export HOME=$scratch/player
mkdir "$HOME"
echo "no picture" >"$HOME/note.png"

play --size 1440x1080 --shots "$HOME" <<'END'
local record, creation = play.run("helpers/record.lua"), play.run("helpers/creation.lua")
local function face() return GamePublic.Instance.DataManager:GetGeneralInfo("秦昭襄王").Face end
record.seed(1)
play.shot("hero")
record.open()
record.general("秦昭襄王")
local before = face()

record.tap("GeneralPanel_Cheatmaker/m_face", "本地图片")
creation.browse("note.png")
assert(play.sees("无法导入图片"))
record.tap("确定")
record.expect(face(), before)
record.tap("GeneralPanel_Cheatmaker/m_face", "本地图片")
creation.browse("hero.png")
record.tap("完成")
record.save()
END
[ "$(ls "$DUNMERE_HOME"/*/FACE)" = hero.png ] || fail "the picture was not kept, or not alone"

play <<'END'
play.run("helpers/record.lua").open()
assert(GamePublic.Instance.DataManager:GetGeneralInfo("秦昭襄王").Face == "~/FACE/hero")
END
