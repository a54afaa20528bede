# Starts on an empty home, again on the same one, and after each of its files has been damaged.
source "$(dirname "$0")/scripts/helpers/shell.sh"
data=$DUNMERE_HOME/Dunmere
mod=$data/MOD/Dunmere
pack=$mod/Dunmere.pak

play <<'END'
play.wait_for("Prefabs/UI/SplashScreenPanel")
play.wait_for("Loading...")
play.wait_for("开始征程")
assert(play.element("SplashScreenPanel") and play.can_tap("开始征程"), "the fading splash lets clicks through")
play.tap("StartMenu/m_toggleMusic")
END
[[ -s $pack && -s $data/Version_MOD_Dunmere.txt ]] || fail "the first start left no MOD or no version file"

unpacked=$(stat -c '%i %y' "$pack")
play <<'END'
play.wait_for(function() return assert(not play.sees("Loading...")) and play.can_tap("开始征程") end)
assert(SoundController.Instance.isMusicMute, "the choice of the last run holds")
END
[[ $(stat -c '%i %y' "$pack") == "$unpacked" ]] || fail "the second start unpacked again"

# told TEXT: the player reads it over the start menu, and can go on to a throne.
told() {
    play --allow-errors <<END
local road = play.run("helpers/road.lua")
play.wait_for("$1")
play.tap("确定")
road.throne(1, "秦昭襄王")
END
}

size=$(stat -c %s "$pack")
truncate -s $((size / 2)) "$pack"
told "资源包不完整或已损坏"
[[ $(stat -c %s "$pack") == "$size" ]] || fail "the cut pack was not replaced"

mkdir -p "$mod/Scripts"
printf 'local x = 1\nwhile true do end\n' >"$mod/Scripts/Endless.lua"
told "Endless.lua:2"
printf 'function EnterScene.EnterScene() error("no way in") end\n' >"$mod/Scripts/Endless.lua"
head -c 300 /dev/urandom | tee "$data/Preferences.xml" >"$data/Version_MOD_Dunmere.txt"
told "no way in"
rm "$data/Preferences.xml"

printf '岂曰无衣？与子同袍。\n' >"$mod/poem.txt"
rm "$mod/Scripts/Endless.lua"
play <<'END'
play.wait_for("岂曰无衣")
play.key("Escape")
play.run("helpers/road.lua").menu() -- and no question whether to quit
END

head -c 9000000 /dev/zero | tr '\0' x >"$mod/poem.txt"
told "poem.txt 超过 16 KB"
printf '岂曰无衣？与子同袍。\n' >"$mod/poem.txt"

printf 'function EnterScene.EnterScene() return "InternalAffairsScene" end\n' >"$mod/Scripts/Endless.lua"
play <<'END'
play.wait_for("岂曰无衣")
play.wait(5)
assert(play.screen() == "", "the poem holds the first screen back")
play.key("Space")
play.wait_for("InternalAffairsPanel/m_buttonSetting", 0.2)
assert(GamePublic.Instance.CurrentKing == "秦昭襄王")
END
