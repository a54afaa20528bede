# The game's own files are lost or damaged: the player reads that, and gets as far as is still possible.
# slow
source "$(dirname "$0")/scripts/helpers/shell.sh"
built=$(dirname "$DUNMERE_PLAY")
game=$scratch/game
mod=$DUNMERE_HOME/Dunmere/MOD/Dunmere
mkdir "$game"
cp "$DUNMERE_PLAY" "$built/Lua.assetbundle" "$game"
ln -s "$built/fonts" "$game"
DUNMERE_PLAY=$game/$(basename "$DUNMERE_PLAY")

# Without any pack there is nothing to draw with.
! play <<<'' 2>"$scratch/said" && grep -q "请重新安装游戏" "$scratch/said" || fail "no advice without a pack"

# The workshop by itself unpacks nothing until the game is launched.
ln -s "$built/Dunmere.pak" "$game"
play --workshop <<<'play.wait_for("启动游戏")'
[[ ! -e $mod ]] || fail "the workshop unpacked"
play --workshop <<'END'
local road = play.run("helpers/road.lua")
road.reach("启动游戏")
play.tap("启动游戏")
road.throne(1, "秦昭襄王")
END

# The default MOD's pack stands in, and is not unpacked onto itself.
rm "$game/Dunmere.pak"
printf 'of other content' >"$mod/Unpacked.txt"
play --allow-errors <<'END'
play.wait_for("游戏自带的资源包缺失或已损坏")
play.tap("确定")
play.run("helpers/road.lua").throne(1, "秦昭襄王")
END
[[ $(<"$mod/Unpacked.txt") == "of other content" ]] || fail "the stand-in passed for the built-in pack"

# The MOD list is opened by a script, but does not depend on it.
ln -s "$built/Dunmere.pak" "$game"
truncate -s 1000 "$game/Lua.assetbundle"
play --allow-errors <<'END'
local road = play.run("helpers/road.lua")
play.wait_for("游戏自带的脚本无法载入")
play.tap("确定")
road.menu()
play.tap("选择模组")
road.reach("SelectTimesCS/m_buttonReturn")
play.key("Escape")
road.menu()
assert(not play.element("SelectTimesCS"))
END
