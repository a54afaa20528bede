# For tests/play/*.sh:   source "$(dirname "$0")/scripts/helpers/shell.sh"
# Gives the test an empty DUNMERE_HOME that lasts from one start to the next, and ends it at the first failure.
set -euo pipefail
scripts=$(realpath "$(dirname "${BASH_SOURCE[0]}")/..")
DUNMERE_PLAY=${DUNMERE_PLAY:-$scripts/../../../build/release/dunmere_play}
scratch=$(mktemp -d)
trap 'rm -rf "$scratch"' EXIT
export DUNMERE_HOME=$scratch/home
mkdir "$DUNMERE_HOME"
ln -s "$scripts/helpers" "$scratch/helpers"

# play [options] <<'END' ... END: one start of the game, played by the script on the standard input.
play() {
    cat >"$scratch/inline.lua"
    "$DUNMERE_PLAY" --script "$scratch/inline.lua" "$@"
}

fail() {
    echo "FAILED $*" >&2
    exit 1
}
