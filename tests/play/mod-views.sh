# A MOD's own views: one that it adds, one that it replaces, and what it may not or cannot change.
source "$(dirname "$0")/scripts/helpers/shell.sh"
mod=$DUNMERE_HOME/Dunmere/MOD/Views
mkdir -p "$mod"/{Scripts,Prefabs/UI,Prefabs/UI_New,Prefabs/Ba}
play <<<'play.run("helpers/road.lua").menu() play.install_mod("Views", {})'
echo '<Preferences><Entry key="MOD" value="Views"/></Preferences>' >"$DUNMERE_HOME/Dunmere/Preferences.xml"

cat >"$mod/Scripts/Market.lua" <<'END'
Market = {}
function Market.Open()
  local picker = UIManager.ShowView("Prefabs/Ba/Market"):Child("Panel/Amount"):GetComponent("UIScrollbar")
  picker:SetOnValueChange(function(pieces) Market.Pieces = pieces end)
  picker:Init(3, 40, 5)
end
function Market.Buy() UIManager.DestroyView("Prefabs/Ba/Market") end
END
cat >"$mod/Prefabs/Ba/Market.xml" <<'END'
<View order="screen" solid="true">
  <Use view="parts/Dialog" name="Panel" title="巴国市集" width="900" height="420">
    <Text text="买多少石盐？" size="30" color="ink0" top="80" height="48"/>
    <Use view="Prefabs/UI/ButtonExample/ScrollbarExample" name="Amount" top="170"/>
    <Use view="parts/Button" name="Buy" component="ScriptButton" m_function="Market.Buy" text="买下" bottom="40" width="240" height="72"/>
  </Use>
</View>
END
sed 's/text="入此时代"/text="回到那时"/' "$(dirname "$0")/../../content/views/Prefabs/UI_New/SelectTimes.xml" \
    >"$mod/Prefabs/UI_New/SelectTimes.xml"
sed 's/ picture="Shape[^"]*"//' "$(dirname "$0")/../../content/views/Prefabs/UI/Deed.xml" >"$mod/Prefabs/UI/Deed.xml"
echo '<View><Text colour="ink0" text="拦路"/></View>' | tee "$mod/Prefabs/UI_New/StartMenu.xml" >"$mod/Prefabs/UI_New/RecordPanel.xml"

play --allow-errors <<'END'
play.wait_for("RecordPanel.xml:1: Text has no attribute colour")
assert(play.sees("StartMenu.xml: 这个界面不能替换"))
play.shot("mod-views-faults")
play.tap("确定")
local road = play.run("helpers/road.lua")
road.records()
assert(not play.sees("拦路"))
play.tap("RecordPanel/m_buttonNewGame")
road.reach("回到那时")
play.key("Escape")
play.wait(1)
Market.Open()
play.wait(0.5)
play.tap("+")
play.tap("+")
play.shot("mod-views-market")
assert(Market.Pieces == 13 and play.sees("13"), Market.Pieces)
play.tap("买下")
play.wait(0.5)
assert(not play.sees("巴国市集"))

-- A scene without its picture.
assert(GamePublic.Instance:LoadTimesInfo(1))
GameStatesManager.ChangeState("WorldMapState")
play.wait(1)
assert(WorldMapControl.ShowCapital("新郑", "魏襄王", "韩襄王"))
play.wait_for("Prefabs/UI/Deed")
play.wait(0.2)
assert(play.element("Deed/m_scenes").Active)
END
