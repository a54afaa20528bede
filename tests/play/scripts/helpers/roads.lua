-- In the city and road editor, which workshop.press("City", era) opens:   local roads = play.run("helpers/roads.lua")
-- Places are the map's.
local workshop = play.run("workshop.lua")
local roads = {}
local PANEL, FORM = "ModCityPathEditor/", "ModConfigEditPropertyPanel/"

-- An entry of the menu, "AddCity" for m_buttonAddCity.
function roads.menu(entry)
  workshop.tap(PANEL .. "m_buttonMenu")
  play.tap(PANEL .. "m_button" .. entry)
end

function roads.counts()
  local cities, paths = play.text(PANEL .. "m_textCounts"):match("(%d+)%D+(%d+)")
  return tonumber(cities), tonumber(paths)
end

function roads.expectCounts(cities, paths)
  local seen = table.concat({ roads.counts() }, " and ")
  if seen ~= cities .. " and " .. paths then error("there are " .. seen .. " cities and roads", 2) end
end

-- The map's upper left corner; the scene's origin is its middle.
local function corner() return Object.Find("Scene Root/MapSceneRoot").Position end

function roads.mapSize() return -2 * corner().x .. "x" .. 2 * corner().y end

-- Where a place is on the screen.
function roads.onScreen(x, y)
  return GamePublic.Instance.SceneCamera:WorldToCanvas(Vector3(corner().x + x, corner().y - y, 0))
end

-- Drags the map by bare ground until the place is well inside the window. Answers where it is then.
function roads.bring(x, y)
  workshop.reach(PANEL .. "m_buttonMenu")
  for _ = 1, 12 do
    local at = roads.onScreen(x, y)
    if at.x > 300 and at.x < 1140 and at.y > 200 and at.y < 800 then return at.x, at.y end
    local groundX = 620
    play.hover_at(groundX, 540)
    while play.text(PANEL .. "m_textHint"):find("^拖动以移动") do
      groundX = groundX + 17
      play.hover_at(groundX, 540)
    end
    local function step(off) return math.max(-400, math.min(400, off)) end
    play.drag(groundX, 540, groundX + step(720 - at.x), 540 + step(540 - at.y), 0.3)
  end
  local at = roads.onScreen(x, y) -- near the map's edge
  return at.x, at.y
end

function roads.tap(x, y)
  play.tap_at(roads.bring(x, y))
end

function roads.drag(x, y, toX, toY)
  local fromX, fromY = roads.bring(x, y)
  local to = roads.onScreen(toX, toY)
  play.drag(fromX, fromY, to.x, to.y, 0.3)
end

-- In a city's form.
function roads.name(name)
  workshop.tap(FORM .. "Row_NAME/m_buttonEdit")
  workshop.enter(name)
end

-- It belongs to the first city's king, and has no generals.
function roads.addCity(name, x, y)
  roads.menu("AddCity")
  roads.name(name)
  workshop.tap(FORM .. "m_buttonOK")
  roads.tap(x, y)
end

function roads.addRoad(from, to)
  roads.menu("AddPath")
  play.tap(PANEL .. "m_buttonCityStart")
  workshop.pick(from)
  play.tap(PANEL .. "m_buttonCityEnd")
  workshop.pick(to)
  play.tap(PANEL .. "m_buttonNewPathOK")
  play.wait(0.6) -- the camera glides there
end

function roads.save()
  roads.menu("Save")
  workshop.saved()
end

-- Back to the main panel, without saving.
function roads.leave()
  roads.menu("Quit")
  play.wait_for("退出之前请确定已经保存了修改!")
  play.wait(0.4) -- or the tap might pass for the second half of a double one
  play.tap(play.can_tap("不保存") and "不保存" or "MessageBox/m_buttonOK")
  workshop.reach("ModEditorPanel/m_buttonClose")
end

return roads
