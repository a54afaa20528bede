# A player's report is replayed: the save that his game made before the war, and two names and a seed from his log, give
# the battle that he fought.
source "$(dirname "$0")/scripts/helpers/shell.sh"
log=$DUNMERE_HOME/Dunmere/日志文件.txt

cat >"$scratch/siege.lua" <<'EOF'
-- From the gates of 洛邑 to the end of the first battle, which `begin` begins. Prints how the two come out of it.
local begin = ...
local map, war = play.run("helpers/map.lua"), play.run("helpers/war.lua")
local control = WarControl.Instance
GamePublic.IsAutoFight = true
play.wait_for("已兵临洛邑", 30)
map.listen()
war.tap("SkipBattlePanel/m_buttonFight")
play.wait_for(function() return play.can_tap("出战") end)
begin()
war.listenUntil(function() return control.state == "WarStatesEnd" end, 300)
for _, name in ipairs({ control.m_generalNameLeft, control.m_generalNameRight }) do
  local man = war.general(name)
  print(name, control.WarResult, man.CurHP, man.CurMP, man.Morale, man.SoldierCur, man.KnightCur)
end
EOF

play >"$scratch/fought" <<'END'
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
road.throne(1, "秦昭襄王")
map.calm()
map.enter()
road.reach("城情")
map.send({ "宣太后", "魏冉", "白起" }, "洛邑")
play.run("siege.lua", function() play.run("helpers/war.lua").tap("出战") end)
END
grep -q "the program's seed is 1$" "$log" || fail "the program's seed is not in the log"
read -r left right seed < <(sed -nE "s/.*  (.*) against (.*), seed ([0-9]+)$/\1 \2 \3/p" "$log")
cp "$DUNMERE_HOME/Dunmere/MOD/Dunmere/Save/SAVE1001.bin" "$scratch"

again() {
    cp "$scratch/SAVE1001.bin" "$DUNMERE_HOME/Dunmere/MOD/Dunmere/Save"
    play --seed 5 <<END
local road = play.run("helpers/road.lua")
road.records()
play.tap("开始")
play.run("siege.lua", function() play.fight_again("$left", "$right", $1) end)
END
}
again "$seed" >"$scratch/again"
grep -q "$right" "$scratch/fought" || fail "nothing was printed"
diff "$scratch/fought" "$scratch/again" || fail "the battle went otherwise"
again $((seed / 2)) >"$scratch/other"
! cmp -s "$scratch/fought" "$scratch/other" || fail "another seed gives the same battle"
