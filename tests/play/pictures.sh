# The picture chooser in a MOD that has no pictures of its own, and the player's files coming in through it.
source "$(dirname "$0")/scripts/helpers/shell.sh"
export HOME=$scratch/player
python3 "$scripts/helpers/old-edition.py" "$HOME"
echo damaged >"$HOME/Shape/Face/Bad.png"

play --allow-errors "$@" <<'END'
local workshop, tables = play.run("helpers/workshop.lua"), play.run("helpers/tables.lua")
local creation, road = play.run("helpers/creation.lua"), play.run("helpers/road.lua")
local PANEL = "PictureSelectPanel/"
local function import(file)
  workshop.tap(PANEL .. "m_buttonAdd")
  creation.browse("Shape/Face/" .. file)
end

road.menu()
creation.create("Blank")
workshop.open("Blank")
workshop.press("General", 1)
tables.open("白起")
tables.edit("FACE")
workshop.pictures("faces")
play.tap(PANEL .. "m_buttonPrev")
play.wait(0.1)
play.shot("faces-last")
play.tap(PANEL .. "m_buttonSearch")
play.key("Escape")
play.tap(PANEL .. "m_buttonSearch")
play.type("lian-p")
play.shot("faces-search")
play.key("Return")
play.tap(PANEL .. "m_buttonOK")

tables.edit("FACE")
assert(play.sees("廉颇"), "it opens on his page")
import("Bad.png")
workshop.confirm("Bad.png: 不是 PNG 或 JPG 图片")
import("F001.SHP")
workshop.saved()
assert(not play.element("PictureSelectPanel"))
tables.edit("FACE")
assert(play.text(PANEL .. "m_arrName") == "F001")
import("F001.SHP")
play.wait_for("要替换吗")
play.key("Escape")

-- All of a folder, each under its file's name; the new one comes first.
workshop.tap(PANEL .. "m_buttonAddFolder")
creation.browse("Shape/Face")
play.wait_for("已有名为 F001 的图片")
play.wait(0.4)
play.tap("替换")
workshop.confirm("已导入 2 个文件")
assert(play.text(PANEL .. "m_arrName") == "F002")
workshop.pictures("faces-imported")
play.key("Escape")
tables.drop()
tables.cancel()

workshop.press("Item")
tables.open("青铜剑")
tables.edit("Sprite")
play.wait(0.1)
play.shot("icons")
play.key("Escape")
tables.drop()
tables.cancel()

workshop.press("ThingsFlag")
tables.open(1)
tables.edit("Wait")
workshop.tap("ModAnimationConfigPanel/m_buttonImport")
creation.browse("Shape")
workshop.confirm("没有 PNG、JPG 或 SHP 图片")
workshop.tap("ModAnimationConfigPanel/m_buttonImport")
creation.browse("Shape/Face")
workshop.confirm("已导入 2 个文件")
assert(Utility.GetSprite("Map/Flags/F002"))
assert(#play.errors() == 3)
END
