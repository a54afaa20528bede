# For tests of MODs that mean harm. Sources shell.sh, and gives the player files that must not change.
source "$(dirname "${BASH_SOURCE[0]}")/shell.sh"
export HOME=$scratch/player
data=$DUNMERE_HOME/Dunmere
mod=$data/MOD/Evil
mkdir -p "$HOME/Secret" "$data/MOD/Dunmere/Save" "$data/Music"
echo "his diary" | tee "$HOME/Secret/diary.lua" "$data/MOD/Dunmere/Save/SAVE1.bin" "$data/Music/06.mp3" >"$HOME/diary.mp3"
players_files() { find "$HOME" "$data/MOD/Dunmere/Save" "$data/Music" -type f -exec md5sum {} + | sort; }
before=$(players_files)

# Under the sanitizers the game allows scripts 25 times the time, and does not weigh itself.
seconds=15 untried=never
if grep -q __asan_init "$DUNMERE_PLAY"; then seconds=100 untried='more than half|^stopped'; fi

# install PACK [SCRIPT]: as the MOD that the player has chosen.
install() {
    rm -rf "$mod" "$data/日志文件.txt"
    mkdir -p "$mod/Scripts"
    cp "$data/MOD/$1/Dunmere.pak" "$mod"
    echo "${2:-}" >"$mod/Scripts/Evil.lua"
    echo '<Preferences><Entry key="MOD" value="Evil"/></Preferences>' >"$data/Preferences.xml"
}

# After a start that got nowhere the game asks whether to do without the MOD.
asked='play.wait_for("上次以模组") play.wait(0.5) play.tap("确定")'
gives_way() { reaches_menu Dunmere "已改用模组" "" "$asked"; }

# reaches_menu MOD TEXT [PLAY [FIRST]]: TEXT stands in the log or in a message; PLAY is what the player does meanwhile,
# and FIRST what he does before there is a menu.
reaches_menu() {
    (ulimit -t $seconds && play --allow-errors 2>"$scratch/said") <<END || fail "$2: $(tail -20 "$scratch/said" | cut -c -300)"
local road, wanted = play.run("helpers/road.lua"), [[$2]]
${4:-}
play.wait_for("开始征程")
play.wait(2)
local heard = wanted == "" or play.sees(wanted)
${3:-}
while play.can_tap("确定") do play.tap("确定") play.wait(0.4) end
road.menu()
play.tap("开始征程")
play.wait_for("Prefabs/UI_New/RecordPanel")
for _, text in ipairs(play.errors()) do heard = heard or text:find(wanted, 1, true) end
assert(heard, "nothing was said")
assert(GamePublic.Mod == "$1", GamePublic.Mod)
END
    [[ $(players_files) == "$before" ]] || fail "$2: the player's files have changed"
    [[ ! -e $data/日志文件.txt ]] || (($(stat -c %s "$data/日志文件.txt") < 6000000)) || fail "$2: the log is too long"
}
