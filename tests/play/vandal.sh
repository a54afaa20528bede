# A script lays about it on each of the game's main screens. Other luck: SEEDS="$(seq 100)" bash vandal.sh
# slow
source "$(dirname "$0")/scripts/helpers/shell.sh"
export UBSAN_OPTIONS=halt_on_error=0 # numbers that a script has exaggerated may wrap round; all else still ends the run

for seed in ${SEEDS:-1 2}; do
    for place in menu capital map war battle editor records; do
        (ulimit -t 100 && play --allow-errors --seed "$seed" --size 1440x1080 &>"$scratch/said") \
            <<<"play.run('helpers/vandal.lua', '$place', 500)" ||
            fail "$place, seed $seed, ended with $? after: $(grep -av '^  ' "$scratch/said" | tail -8 | cut -c -200)"
    done
done
