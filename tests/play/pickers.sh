# The music swap, the file picker and the error log, on real files.
source "$(dirname "$0")/scripts/helpers/shell.sh"
export HOME=$scratch/player
mkdir -p "$HOME"/{乐曲,战国画像,.cache}
echo tune >"$HOME/乐曲/十面埋伏.mp3"
touch "$HOME"/乐曲/{广陵散.mp3,说明.txt} "$HOME/战国画像/白起.png"

play --allow-errors "$@" <<'END'
play.run("helpers/road.lua").menu()
local dialog = play.run("helpers/dialog.lua")

UIManager.Instance:ShowView("Prefabs/UI/ChangeMusicPanel")
play.tap("06.夜渡·交战:")
play.wait(0.5)
play.key("Escape")
play.key("Escape")
play.wait(0.5)
play.tap("06.夜渡·交战:")
play.wait(0.5)
play.tap("乐    曲")
assert(not play.sees("说明.txt"))
dialog.double_tap("十面埋伏.mp3")
dialog.pictures("picker")
dialog.double_tap("选定")
play.wait(0.5)
assert(play.sees("十面埋伏.mp3"))
dialog.pictures("music")
play.right_click()
assert(not play.element("ChangeMusicPanel"))

Debugging.LogError("武将不存在, name=赵括")
Debugging.LogError("物品名称不存在! key: 相帮戟")
UIManager.Instance:ShowView("Prefabs/UI/ModEditor/ErrorLogView")
assert(play.text("ErrorLogView/m_text"):find("相帮戟.*赵括"))
dialog.pictures("error-log")
dialog.double_tap("清空日志")
play.key("Escape")
UIManager.Instance:ShowView("Prefabs/UI/ModEditor/ErrorLogView")
assert(play.sees("没有错误记录"))
play.key("Escape")
assert(play.can_tap("开始征程"))
dialog.heard("")
assert(#play.errors() == 2)
END

cmp "$HOME/乐曲/十面埋伏.mp3" "$DUNMERE_HOME"/*/Music/06.mp3 || fail "the tune was not copied"
