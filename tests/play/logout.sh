# The player logs out: his desktop ends before the game's window is closed, only takes that away at first, ends while the
# game asks whether to quit, or tells it to end then; and who reads its messages ends even earlier. The year is kept all the
# same, even if he wants no automatic saves: nobody can answer a question.
source "$(dirname "$0")/scripts/helpers/shell.sh"
reign=$DUNMERE_HOME/Dunmere/MOD/Dunmere/Scripts/Reign.lua
play --logo <<<'GamePublic.SetIsShowFilm(false) play.wait_for("StartMenu", 60)' # the logo and the poem have been seen
mkdir -p "$(dirname "$reign")"
mkfifo "$scratch/display" "$scratch/messages"
trap 'kill $(jobs -p) 2>/dev/null || true; rm -rf "$scratch"' EXIT

take_windows() {
    python3 - <<'END'
from ctypes import *
x11 = CDLL("libX11.so.6")
x11.XOpenDisplay.restype = c_void_p
display = c_void_p(x11.XOpenDisplay(None))
x11.XDestroySubwindows(display, x11.XDefaultRootWindow(display))
x11.XSync(display, 0)
END
}

for loss in desktop window question time; do
    cat >"$reign" <<END
function EnterScene.EnterScene()
  GamePublic.Instance:SetIsAutoSave(false)
  TimerManager.WaitForSeconds(2, function()
    GamePublic.Memory.Order = "Before the $loss goes, water the horses"
    Debugging.LogError("the king reigns")
  end)
  return "WorldMapScene"
end
END
    Xvfb -displayfd 3 3>"$scratch/display" 2>/dev/null &
    desktop=$!
    DISPLAY=:$(head -n 1 "$scratch/display")
    export DISPLAY
    SDL_VIDEODRIVER=x11 SDL_AUDIODRIVER=dummy "$(dirname "$DUNMERE_PLAY")/dunmere" 2>"$scratch/messages" &
    game=$!
    grep -qm 1 "the king reigns" "$scratch/messages"
    if [[ $loss == question || $loss == time ]]; then kill -HUP $game; sleep 1.5; fi
    case $loss in
    window) take_windows ;;
    question) # the terminal closes, too, before the desktop
        kill -HUP $game
        sleep 0.5
        kill $desktop
        ;;
    time) kill $game ;;
    *) kill $desktop ;;
    esac
    wait $game || fail "the game ended with $? when its $loss had gone"

    rm "$reign"
    play <<END
play.run("helpers/road.lua").menu()
assert(RecordController.LoadRecord(1001))
assert(GamePublic.Memory.Order:find("$loss"))
END
done
