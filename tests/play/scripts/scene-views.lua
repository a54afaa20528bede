-- Templates that stand on the map, whose root is turned over: names are drawn, and take taps.
local road = play.run("helpers/road.lua")
road.menu()
UIManager.Instance:DestroyAllView()
local Upright = Vector3.New(1, -1, 1)

local map = Utility.AddChild(GamePublic.Instance.SceneRoot)
map.Scale = Upright
local function place(object, x, y, z)
  object.Position, object.Scale = Vector3.New(x, y, z), Upright
  object:SetActive(true)
  return object
end
place(Utility.CreateSprite("Map", "Shape/Map/CHINAMAP"), 0, 0, 10):SetParent(map)

local names = Utility.AddChild(map, "Prefabs/UI/WorldMapCityName")
local label = names:Child("NameExample")
label:SetActive(false)
for index, name in ipairs { "咸阳", "函谷关", "洛邑", "大梁", "邯郸" } do
  local x, y = index * 120 - 360, index % 2 * 150 - 90
  place(Utility.CreateSprite(name, "Shape/Map/City03"), x, y, 1):SetParent(map)
  Utility.SetText(place(Utility.AddChild(names, label), x, y + 15, 0), name)
end
assert(play.sees("函谷关"))

local taps, point = 0, Utility.AddChild(names, label)
Utility.SetText(point, "宜阳")
InputManager.Instance:AddOnClickEvent(place(point, 30, 0, 0), function() taps = taps + 1 end)
play.wait(0.5)
play.tap("宜阳")
play.shot("map-names")
map.Scale = Vector3.New(1.7, -1.7, 1)
play.tap_at(960 + 30 * 1.7 * 2.25, 540)
play.shot("map-names-near")
road.expect(taps, 2)
