-- A MOD's script reaches the running game: one use of each family that docs/scripts.md names.
play.wait_for("StartMenu")
assert(GamePublic.Instance:LoadTimesInfo(1))
local hub, data = GamePublic.Instance, GamePublic.Instance.DataManager

local king = data:GetKingInfo(hub.CurrentKing)
local general = data:GetGeneralInfo(king.Generals[0])
general.Loyal = 250
assert(general.Loyal == 100 and data.Generals[general.Name] == general)
local city = data:GetCityInfo(king.Citys[0])
assert(MyPathfinding.Instance:GetNearbyCitys(city.Name).Count > 0 and king.TotalSoldier > 0)

-- What a script keeps outlasts a new campaign and a new load of the tables.
local items, item = LuaDataManager.Item, play.values(LuaDataManager.Item)[1]
LuaDataManager.LoadConfigs()
assert(hub:LoadTimesInfo(2))
assert(items:GetInfoByName(item.Name).Name == item.Name and items.Data[item.Name] ~= item)
assert(general.Loyal == 100 and data.Generals[general.Name] ~= general)
assert(GlobalConfig.Data.Thief == DataGlobalConfig.Data[1].Thief)

local saved
RecordController.Instance:SaveRecord(1, function(done) saved = done end)
play.wait_for(function() return saved end)
local heads = {}
RecordController.Instance:GetHeadInfo_LUA(function(index, text) heads[index] = text end)
assert(heads[0] ~= RecordController.EmptyString and heads[1] == RecordController.EmptyString)

local answer
MessageBox.ShowLua("出兵？", function() answer = "ok" end, nil)
play.wait(0.5)
play.tap("取消")
play.wait(0.5)
assert(answer == nil and not play.sees("出兵？"))

local backs = 0
local function OnBack() backs = backs + 1 end
InputManager.Instance:PushOnEscapeEvent(OnBack)
play.key("Escape")
play.right_click()
InputManager.Instance:PopOnEscapeEvent(OnBack)
assert(backs == 2)

local marker = Utility.AddChild(hub.SceneRoot)
Utility.DoTweenMove(marker, Vector3(30, 40), function(word) answer = word end, { "arrived" })
play.wait_for(function() return answer == "arrived" end)
assert(marker.Position.Length == 50 and hub.SceneCamera:WorldToCanvas(Vector3.zero).y == 540)

FadePanel.Instance:FadeOutLua(0.1, function() answer = "dark" end)
play.wait_for(function() return answer == "dark" end)
SoundController.Instance:PlayBackgroundMusic("14")
local effect = SoundController.Instance:GetSound("ACCEPT", false, 1):GetComponent("EffectController")
play.wait_for(function() return effect.isPlaying == true end)
assert(ResourcesManager.Instance:LoadText("Version") and Utility.GetStringLength("长平") == 2)

function EnterScene.EnterScene() return "WarScene" end
hub:InitConfigs()
assert(EnterScene.EnterScene() == "WarScene", "the tables alone are read anew")
hub:InitLua()
assert(EnterScene.EnterScene() == "StartMenuScene")
