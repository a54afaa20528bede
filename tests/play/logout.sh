# The player logs out: his desktop ends before the game's window is closed, and who reads its messages even earlier. The
# year is kept all the same, even if he wants no automatic saves: nobody can answer a question.
source "$(dirname "$0")/scripts/helpers/shell.sh"
reign=$DUNMERE_HOME/Dunmere/MOD/Dunmere/Scripts/Reign.lua
play --logo <<<'GamePublic.SetIsShowFilm(false) play.wait_for("StartMenu", 60)' # the logo and the poem have been seen
mkdir -p "$(dirname "$reign")"
cat >"$reign" <<'END'
function EnterScene.EnterScene()
  GamePublic.Instance:SetIsAutoSave(false)
  TimerManager.WaitForSeconds(2, function()
    GamePublic.Memory.Order = "Water the horses"
    Debugging.LogError("the king reigns")
  end)
  return "WorldMapScene"
end
END

mkfifo "$scratch/display" "$scratch/messages"
Xvfb -displayfd 3 3>"$scratch/display" 2>/dev/null &
desktop=$!
trap 'kill $(jobs -p) 2>/dev/null || true; rm -rf "$scratch"' EXIT
DISPLAY=:$(head -n 1 "$scratch/display") SDL_VIDEODRIVER=x11 SDL_AUDIODRIVER=dummy \
    "$(dirname "$DUNMERE_PLAY")/dunmere" 2>"$scratch/messages" &
game=$!
grep -qm 1 "the king reigns" "$scratch/messages"
kill $desktop
wait $game || fail "the game ended with $?"

rm "$reign"
play <<'END'
play.run("helpers/road.lua").menu()
assert(RecordController.LoadRecord(1001))
assert(GamePublic.Memory.Order == "Water the horses")
END
