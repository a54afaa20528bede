# However a challenge is left, its campaign is still there; and where it is not, the player is told.
source "$(dirname "$0")/scripts/helpers/shell.sh"
saves=$DUNMERE_HOME/Dunmere/MOD/Dunmere/Save
helpers='local road, map, challenge = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/challenge.lua")
local game, general = GamePublic.Instance, challenge.general
local function resume(isOwn)
  road.records()
  map.calm()
  play.tap((isOwn and road.own() or "RecordPanel/Row1") .. "/m_buttonBG")
  assert(play.element("RecordPanel/有熊"), "the small map shows another era")
  play.tap("开始")
  play.wait_for(function() return game.FuBenID == 1001 end)
  play.wait(1)
end
local function tell() print("hero " .. general("廉颇").Level .. " " .. general("廉颇").Strength .. " " .. general("廉颇").Thing) end
'
start() { { echo "$helpers"; cat; } | play "$@"; }

# It is saved on its map, with an army under way, and the program ends in its middle.
start >"$scratch/entered" <<'END'
challenge.march(true)
challenge.enter()
road.expect(general("廉颇").Strength, challenge.strength) -- the token's own has gone with it
tell()
road.settle()
general("廉颇"):SetLevel(50)
map.enter()
road.reach("城情")
map.send({ "廉颇" }, "阪泉")
challenge.settings()
challenge.pictures("settings")
play.tap("保存进度")
play.tap("保存")
play.wait(1)
play.shot("challenge-saved")
END
backup=$(md5sum "$saves/SAVE100.bin")
same_hero() { diff <(grep '^hero' "$scratch/entered") <(grep '^hero' "$scratch/left") || fail "$1"; }

# From the automatic save of its first affairs it is given up.
start >"$scratch/left" <<'END'
resume(false)
road.expect(play.screen(), "InternalAffairsState")
road.settle()
challenge.giveUp()
challenge.awaitReturn()
tell()
challenge.settings()
assert(not play.can_tap("放弃副本"))
END
same_hero "giving up has changed him"

# From the player's save it is lost; then loaded again over the campaign, left for that, loaded once more and given up.
start >"$scratch/left" <<'END'
resume(true)
local hero = general("廉颇")
road.expect(hero.Level .. game.DataManager.Armys[0].CityTo, "50阪泉")
hero.Strength, hero.CurHP, hero.SoldierCur, hero.KnightCur, hero.Escape = 1, 5, 0, 0, 20
map.playUntil(function() return play.sees("副本挑战失败! 胜败乃兵家常事,请大侠重新再来!") end)
play.shot("challenge-lost")
challenge.answer("副本挑战失败")
challenge.awaitReturn()
assert(game.FuBenCompleteGenerals.Count == 0 and general("廉颇").Prisoner == "")

local function load(isOwn, challengeID)
  challenge.settings()
  play.tap("载入进度")
  play.tap((isOwn and road.own() or "RecordPanel/Row1") .. "/m_buttonBG")
  play.tap("开始")
  challenge.answer("上次存档以后的进展将会丢失", "载入") -- the map has gone on
  play.wait_for(function() return game.FuBenID == challengeID end)
  play.wait(0.5)
end
load(true, 1001)
load(false, 0)
load(true, 1001)
WorldMapControl.Instance:OnQuitFuben()
WorldMapControl.Instance:OnQuitFuben()
challenge.awaitReturn()
tell()
END
same_hero "losing has changed him"
[[ $(md5sum "$saves/SAVE100.bin") == "$backup" ]] || fail "the backup has changed"

rm "$saves/SAVE100.bin"
start --allow-errors <<'END'
resume(true)
challenge.giveUp()
play.wait_for("回不到原来的战局")
road.expect(play.screen(), "StartMenuState")
play.wait(1)
play.shot("challenge-no-backup")
play.tap("确定")
road.menu()
END

# Nobody enters without a backup, and the token is not spent.
rm -r "$saves" && touch "$saves"
start --allow-errors <<'END'
game.SetIsAutoSave(false)
challenge.march(true)
local strength = general("廉颇").Strength
challenge.answer("是否消耗")
challenge.answer("保存出错")
play.wait(2)
assert(map.isRunning() and game.FuBenID == 0)
road.expect(general("廉颇").Thing .. general("廉颇").Strength, challenge.token .. strength)
END
