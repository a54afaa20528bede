# The driver fails when it should, and says why.
source "$(dirname "$0")/scripts/helpers/shell.sh"

sample='play.view("Prefabs/UI_New/SettingPanel") local save = play.element("SettingPanel/m_buttonSave")'

# refused LINE WHAT...: the run fails, and its output has every WHAT.
refused() {
    local line=$1 output
    shift
    if output=$(play --seed 7 --size 480x360 --shots "$scratch" <<<"$sample"$'\n'"$line" 2>&1); then fail "accepted: $line"; fi
    for what in "FAILED inline.lua:2: " "seed:   7" "$@"; do
        grep -qF -- "$what" <<<"$output" || fail "$line: no \"$what\" in: $output"
    done
}

refused 'save:SetActive(false) play.tap("SettingPanel/m_buttonSave")' 'it is hidden'
refused 'save:GetComponent("Button").Interactable = false play.tap("保存进度")' 'it is disabled'
refused 'play.element("SettingPanel/m_buttonLoad").Position = save.Position play.tap("保存进度")' 'covered by SettingPanel/'
refused 'play.tap("设置")' 'takes no clicks'
refused 'play.tap("保存进渡")' 'did you mean "保存进度"' 'views:  SettingPanel' '载入进度 |'
refused 'play.wait_for("StartMenu", 1)' 'waited 1 s for "StartMenu"'
refused 'play.wait_for(function() return false end, 1)' 'did not come true'
refused 'TimerManager.WaitForSeconds(1, Debugging.LogError, { "boom" }) play.wait(2)' 'an error was logged: boom'
refused 'play.run("helpers/none.lua")' 'there is no script'
test -s "$scratch/inline-failed.png" || fail "no picture of the failure"

for line in 'Debugging.LogError("at the very end")' 'Debugging.LogError("caught") pcall(play.wait, 1)'; do
    if play --shots "$scratch" --size 480x360 <<<"$sample $line" >/dev/null 2>&1; then fail "accepted: $line"; fi
done

echo 'return function(n) return n + 1 end' >"$scratch/add.lua"
play <<END
-- options: --allow-errors --size 480x360
$sample
Debugging.LogError("allowed")
assert(play.errors()[1] == "allowed" and #play.errors() == 0)
assert(play.run("add.lua")(1) == 2)

local heard = ""
save:GetComponent("Button").OnPress = function(down) heard = heard .. (down and "down " or "up ") end
save:GetComponent("Button").OnClick = function() heard = heard .. "click" end
play.tap("保存进度")
assert(heard == "down up click", heard)
assert(play.values(save.Parent.Children)[1] == save.Parent.Children[0])

-- The game's scripts are watched while a play script is not.
TimerManager.WaitForSeconds(0, function() while true do end end)
for i = 1, 4e7 do end
play.wait(0.1)
assert(play.errors()[1]:find("runs too long"))
END
