# Two windows edit one MOD: what the second has not seen it doesn't replace, be it in the pack or a script table. And
# none locks the other out, not even when it is killed.
source "$(dirname "$0")/scripts/helpers/shell.sh"
verbs='
local workshop, tables = play.run("helpers/workshop.lua"), play.run("helpers/tables.lua")
local function setSpear(figure)
  tables.open("戈")
  tables.write("AttackSpeed", figure)
  tables.ok()
end'
play <<<'play.install_mod("Trial", { ["Config/Extend/UpdateInfo"] = "Trial" })'

cat >"$scratch/second.lua" <<END
$verbs
workshop.open("Trial")
workshop.press("Force")
setSpear("1.5")
print("open")
while not pcall(play.run, "first-is-done.lua") do play.wait(0.1) end
for _, save in ipairs { tables.save, function() tables.cancel() workshop.gold("222") end } do
  save()
  workshop.confirm("已在别处改过")
  play.wait(0.6)
end
print("refused")
while true do play.wait(0.1) end
END
"$DUNMERE_PLAY" --script "$scratch/second.lua" --allow-errors >"$scratch/second" &
second=$!
trap 'kill -KILL $second 2>/dev/null || true; rm -rf "$scratch"' EXIT
has_said() {
    until grep -q "$1" "$scratch/second"; do
        kill -0 $second || fail "the second window has ended"
        sleep 0.1
    done
}
has_said open
play <<END
$verbs
workshop.open("Trial")
workshop.gold("111")
workshop.press("Force")
setSpear("2.5")
tables.save()
END
touch "$scratch/first-is-done.lua"
has_said refused
kill -KILL $second

play <<END
$verbs
workshop.open("Trial")
assert(LuaDataManager.Force["戈"].AttackSpeed == 2.5)
workshop.gold("333")
assert(play.text("ModEditorPanel/m_textState"):find("已保存"))
END

# Three windows play three campaigns, and save them by themselves at the same moments.
cat >"$scratch/reign.lua" <<'END'
play.run("helpers/road.lua").throne(1, "秦昭襄王")
for year = 1, 12 do
  GamePublic.Instance.CurrentYear = -300 + year
  RecordController.Instance:SaveRecord(1001)
  play.wait(0.2)
end
END
windows=()
for _ in 1 2 3; do
    "$DUNMERE_PLAY" --script "$scratch/reign.lua" &
    windows+=($!)
done
for window in "${windows[@]}"; do wait "$window" || fail "windows that save at once are in each other's way"; done
play <<'END'
play.run("helpers/road.lua").records()
local kept = 0 -- beside them an earlier save of one may lie, which another window has moved aside
for row = 1, 5 do
  if play.element("RecordPanel/Row" .. row .. "/m_textTime") and play.text("RecordPanel/Row" .. row .. "/m_textTime"):find("前288年") then
    kept = kept + 1
  end
end
assert(kept == 3, kept)
END
