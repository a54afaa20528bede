# A MOD's own picture of the world: refused when it is bad, else shown in the editor, on the small maps and in the game.
source "$(dirname "$0")/scripts/helpers/shell.sh"
export HOME=$scratch/player
mkdir "$HOME"
shots=${SHOTS:-$scratch/shots}

/usr/bin/python3 - <<'END'
import os
from PIL import Image
os.chdir(os.environ['HOME'])
Image.new('RGB', (4097, 10)).save('huge.png')
Image.new('RGB', (4096, 3072), (0, 0, 255)).save('blue.jpg')
Image.new('RGB', (1200, 900), (0, 255, 0)).save('green.png')
open('cut.png', 'wb').write(open('green.png', 'rb').read()[:900])
open('bad.shp', 'wb').write(b'SHP')
END

play --allow-errors --shots "$shots" "$@" <<'END'
local workshop, roads = play.run("helpers/workshop.lua"), play.run("helpers/roads.lua")
local road, map = play.run("helpers/road.lua"), play.run("helpers/map.lua")
local creation = play.run("helpers/creation.lua")
local PANEL = "ModWorldMapPanel/"

local function choose(file)
  workshop.tap(PANEL .. "m_buttonWorldMap")
  creation.browse(file)
end
local function import()
  workshop.tap(PANEL .. "m_buttonOK")
  workshop.saved()
end

workshop.open()
workshop.press("WorldMap")
for _, file in ipairs { "huge.png", "cut.png" } do
  choose(file)
  workshop.confirm("图片大小不能超过4096*4096")
end
import()
workshop.confirm("未选择图片")
choose("bad.shp")
import()
workshop.confirm("bad.shp")
road.expect(#play.errors(), 2)

choose("blue.jpg")
assert(play.sees("换图后大小不变"))
import()
assert(not play.element("ModWorldMapPanel"))

workshop.press("WorldMap")
choose("green.png")
play.tap(PANEL .. "m_buttonTimes")
workshop.pick(play.values(GamePublic.Instance.TimesList)[2])
assert(play.sees("换图后为 1200 × 900"))
workshop.pictures("world-map")
import()

for era, name in ipairs { "blue", "green" } do
  workshop.press("City", era)
  workshop.reach("ModCityPathEditor/m_buttonMenu")
  road.expect(roads.mapSize(), era == 1 and "2048x1536" or "1200x900")
  play.shot(name .. "-editor")
  roads.leave()
end

workshop.close()
creation.launch("Trial")
-- Far in the east: the sea of a repainted map, but dry land on one of another size.
for era, terrain in ipairs { 3, 0 } do
  assert(GamePublic.LoadTimesInfo(era))
  local east = Vector3(GlobalConfig.Data.MapSizeX * 0.93, GlobalConfig.Data.MapSizeY * 0.59, 0)
  road.expect(WorldMapControl.Instance:GetTerrain(east), terrain)
end
road.kings(2)
play.wait(1)
play.shot("green-kings")
for _ = 1, 3 do
  play.key("Escape")
  play.wait(2)
end
road.throne(1, "秦昭襄王")
UIManager.Instance:ShowView("Prefabs/UI/ForceMap")
play.wait(0.2)
play.shot("blue-forces")
ForceMapControl.MoveExit()
map.enter()
play.shot("blue-campaign")
road.expect(#play.errors(), 0)
END

/usr/bin/python3 - "$shots" <<'END'
import sys
from PIL import Image
for name in 'blue-editor green-editor green-kings blue-forces blue-campaign'.split():
    pixels = Image.open(f'{sys.argv[1]}/{name}.png').convert('RGB').resize((192, 108), Image.NEAREST).getdata()
    channel = 2 if name.startswith('blue') else 1
    # Also under the darkest realm, which takes a quarter of the light; the chosen one takes nearly all of it.
    share = sum(pixel[channel] > 180 and sum(pixel) < 330 for pixel in pixels) / len(pixels)
    assert share > 0.06, f'{name}: the map covers {share:.0%}'
END
