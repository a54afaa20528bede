# Saves, quits, starts again and loads; then the same with a damaged record.
source "$(dirname "$0")/scripts/helpers/shell.sh"

play >"$scratch/saved" <<'END'
local road = play.run("helpers/road.lua")
road.throne(2, "魏安釐王")
local data = GamePublic.Instance.DataManager
data:GetGeneralInfo("廉颇"):JoinToTheKing("魏安釐王")
data:GetCityInfo("大梁").Money = 4321
assert(data:GetGeneralInfo("廉颇").King == "魏安釐王")
road.settings("保存进度")
play.tap("保存")
print(road.world())
END

play >"$scratch/loaded" <<'END'
local road = play.run("helpers/road.lua")
road.records()
road.expect(play.text("RecordPanel/Row2/m_textTime"), "前260年")
play.tap("开始")
road.reach("InternalAffairsPanel/m_buttonSetting")
print(road.world())
END
grep -q '大梁 .* 4321' "$scratch/saved" || fail "the world was not printed"
diff "$scratch/saved" "$scratch/loaded" || fail "the loaded world is not the saved one"

# Closed in mid-year, be it with its terminal, the game saves itself; a player who wants no automatic saves is asked.
cat >"$scratch/playing.lua" <<'END'
local road = play.run("helpers/road.lua")
road.records()
play.tap("开始")
road.reach("InternalAffairsPanel/m_buttonSetting")
GamePublic.Instance.DataManager:GetCityInfo("大梁").Money = 76
print("playing")
while not play.has_quit() do play.wait(0.1) end
END
env --default-signal=HUP "$DUNMERE_PLAY" --script "$scratch/playing.lua" >"$scratch/playing" &
while kill -0 $! && ! grep -q playing "$scratch/playing"; do sleep 0.1; done
kill -HUP $!
wait $! || fail "a closed terminal ends the game at once"
play <<'END'
local road = play.run("helpers/road.lua")
road.records()
play.tap("开始")
road.reach("InternalAffairsPanel/m_buttonSetting")
road.expect(GamePublic.Instance.DataManager:GetCityInfo("大梁").Money, 76)
GamePublic.Instance.DataManager:GetCityInfo("大梁").Money = 77
play.close_window()
play.wait_for(play.has_quit)
END
play <<'END'
local road, game = play.run("helpers/road.lua"), GamePublic.Instance
road.records()
play.tap("开始")
road.reach("InternalAffairsPanel/m_buttonSetting")
road.expect(game.DataManager:GetCityInfo("大梁").Money, 77)
game:SetIsAutoSave(false)
game.DataManager:GetCityInfo("大梁").Money = 78
for _ = 1, 2 do
  play.close_window()
  play.wait(0.5)
  play.shot("front/closing")
  assert(not play.has_quit())
  play.tap("留下")
  play.wait(0.6)
end
road.settings("保存进度")
play.tap("RecordPanel/Row3/m_buttonBG")
play.tap("保存")
play.tap("返回")
play.close_window()
play.wait_for(play.has_quit) -- nothing is lost
END

# A battle cannot be saved.
play <<'END'
local road = play.run("helpers/road.lua")
road.throne(2, "魏安釐王")
GamePublic.Instance:SetIsAutoSave(true)
play.battle("廉颇", "白起")
play.close_window()
play.wait_for("要退出游戏吗？")
END

record=$DUNMERE_HOME/Dunmere/MOD/Dunmere/Save/SAVE1.bin
truncate -s 2000 "$record"
play --allow-errors <<'END'
local road = play.run("helpers/road.lua")
road.records()
road.expect(play.text("RecordPanel/Row2/m_textName"), "存档已损坏")
play.tap("开始")
road.reach("确定")
play.wait(1) -- the curtain lifts
play.shot("front/damaged-record")
play.tap("确定")
road.expect(play.screen(), "StartMenuState")
play.tap("RecordPanel/Row2/m_buttonDelete")
play.tap("确定")
road.expect(play.text("RecordPanel/Row2/m_textName"), "空 · 新的征程")
END
[[ ! -e $record ]] || fail "the damaged record is still there"

# Closed on a question of the new year: it is asked again, and none that has been answered.
newYear='
local road, map, story = play.run("helpers/road.lua"), play.run("helpers/map.lua"), play.run("helpers/story.lua")
road.menu()
GamePublic.Instance.IsShowScene = false -- history would speak first
local function resume()
  road.records()
  play.tap("开始")
end
local function closeOn(question)
  play.wait_for(function()
    map.listen()
    return play.sees(question)
  end)
  play.close_window()
  play.wait_for(play.has_quit)
end'
play <<END
$newYear
road.throne(1, "秦昭襄王")
local begin = News.Begin
function News.Begin()
  begin()
  News.OfferAlliance("燕昭王", "齐湣王")
end
story.leapTo(-295)
closeOn("愿与我国")
END
play <<END
$newYear
resume()
road.tap("谢绝")
closeOn("比武大赛开始了")
END
play <<END
$newYear
resume()
play.wait_for("比武大赛开始了")
play.tap("不去")
play.wait(1)
closeOn("结束内政")
END
play <<END
$newYear
resume()
play.wait(3)
assert(not play.element("MessageBox"))
END
