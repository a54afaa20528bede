-- Every kind of field, edited by taps on the game's own tables.
local workshop, tables = play.run("helpers/workshop.lua"), play.run("helpers/tables.lua")
local stored = tables.stored
local PICTURES, SKILLS = "PictureSelectPanel/", "SetGeneralSkillPanel/"

local function expect(row, fields)
  for field, value in pairs(fields) do
    if tostring(row[field]) ~= value then error(field .. " is " .. tostring(row[field]) .. ", not " .. value, 2) end
  end
end

-- The first one found with this in its name.
local function picture(field, name)
  tables.edit(field)
  workshop.tap(PICTURES .. "m_buttonSearch")
  workshop.fill(PICTURES .. "m_searchIntput", name)
  play.tap(PICTURES .. "m_buttonSearchOK")
  workshop.tap(PICTURES .. "m_buttonOK")
end

local function first_skill(field, name)
  tables.edit(field)
  workshop.tap(SKILLS .. "ButtonName")
  workshop.pick(name)
  workshop.tap(SKILLS .. "m_buttonOK")
end

local function edit(button, key, change, era, told)
  workshop.press(button, era)
  if key then tables.open(key) else tables.add() end
  change()
  tables.ok()
  tables.save()
  if told then workshop.confirm(told) end
  assert(not play.element("MessageBox"), "the game objects")
end

workshop.open()

edit("General", "乌获", function()
  tables.edit("FACE")
  workshop.reach(PICTURES .. "m_buttonOK")
  local place = play.place(PICTURES .. "m_arrPicture")
  play.hover_at(place.x, place.y)
  local page = play.text(PICTURES .. "m_textPage")
  play.wheel(-1)
  play.wait(0.1)
  assert(play.text(PICTURES .. "m_textPage") ~= page, "the wheel turns the pages")
  play.tap(PICTURES .. "m_buttonCancel")
  play.wait(0.4)
  picture("FACE", "李牧") -- whose portrait has another name
  assert(play.sees("最高者 70"), "what is strong, this era's generals tell")
  tables.enter("STR", 151)
  workshop.confirm("数值不能大于 150!") -- and the field opens again
  workshop.enter("0")
  workshop.confirm("数值不能小于 1!")
  workshop.enter("-")
  workshop.confirm("整数")
  workshop.enter("007")
  tables.choose("CITY", "雍")
  tables.choose("Status", "在野")
  tables.choose("Weapon", "太阿")
  tables.choose("Horse", "赤骥")
  tables.choose("Thing", "玉璜")
  play.tap(tables.field("BattleArray", "ButtonClear"))
  tables.choose("BattleArray", "圆阵")
  tables.choose("BattleArray", "方阵")
  tables.choose("UseBattleArray", "圆阵")
  play.tap(tables.field("Force", "ButtonClear"))
  tables.choose("Force", "弩手")
  tables.choose("UseForce", "弩手")
  picture("TYPE", "12 女") -- looks like 5
  first_skill("SKILL", "砭石")
  first_skill("WISESKILL", "疑旗 (低)")
  play.tap(tables.field("POS", "ButtonWrite"))
  workshop.pick("前290年至前281年　散关")
  workshop.pick("邯郸")
  workshop.pick("前280年至前271年　散关")
  play.shot("tables-places")
  workshop.pick("不出现")
  play.tap("ScrollViewPanel/m_buttonClose")
  play.wait(0.6)
  play.tap(tables.field("Description", "ButtonWrite"))
  play.wait(0.4)
  play.shot("tables-long-text")
  workshop.enter("力士。\n能举千钧。")
end, 1, "「散关」没有在任的武将")
local general = stored("dm02/Times1_General", "乌获")
expect(general, { FACE = "FACE/LI-MU", STR = "007", CITY = "雍", Status = "野", Weapon = "太阿", Horse = "赤骥",
  Thing = "玉璜", BattleArray = " 圆 方", UseBattleArray = "圆", Force = " 弩", UseForce = "弩", TYPE = "12" })
assert(general.SKILL:find("^1,2,") and general.POS:find("^散关 邯郸 未 ") and general.Description:find("千钧") and general.WISESKILL:find("^1,2"), general.SKILL .. " " .. general.WISESKILL)

edit("General", "廉颇", function()
  picture("FACE", "李牧")
  workshop.confirm("见到的是「历年头像」里的那几张")
end, 1)

edit("Item", "青铜剑", function()
  picture("WeaponObject", "weapon-fan")
  picture("Sprite", "白羽扇")
  tables.choose("TYPE", "用品")
  tables.edit("WeaponObject")
  workshop.confirm("该物品没有模型!")
  tables.choose("TYPE", "武器")
  tables.choose("Force", "弩手")
  tables.choose("Battle", "锥行阵")
  tables.choose("Skill", "砭石")
end)
expect(stored("dm02/Item", "青铜剑"), { WeaponObject = "7", Sprite = "JEWEL/白羽扇", Force = "3", Battle = "8", Skill = "1002" })

edit("Magic", 1, function() picture("Icon", "halberd") end)
expect(stored("dm02/Magic", "1"), { Icon = "ICON/HALBERD" })

-- The looks of an effect are another magic's, and come along if that is wanted.
local caltrops = stored("dm02/Magic", "8")
edit("Magic", 8, function()
  tables.choose("SCRIPT", "1022 发机")
  workshop.confirm("说明也换成它的吗")
end)
local boulder = stored("dm02/Magic", "13")
expect(stored("dm02/Magic", "8"), { NAME = "蒺藜", ATTACK = caltrops.ATTACK, SCRIPT = "1022", Directory = boulder.Directory,
  Frame = boulder.Frame, Sound = boulder.Sound, NOTE = boulder.NOTE })

edit("GeneralPromotion", "甲士", function()
  tables.choose("MagicExtend", "横截")
  tables.choose("Wise_Item0", "疑旗(低)")
end)
expect(stored("Extend/GeneralPromotion", "甲士"), { MagicExtend = "2", Wise = "2" })

edit("MagicGroup", 103, function() tables.choose("Group_Item2", "砭石") end)
expect(stored("Extend/MagicGroup", "103"), { Group = "6 15 2" })

play.stage_copy("Shape/Face/li-mu", "Shape/CG/charge")
edit("CG", "白起", function() picture("Shape", "charge") end)
expect(stored("Extend/AssaultCG", "白起"), { Shape = "CG/CHARGE" })

edit("ThingsFlag", 2, function()
  play.tap(tables.field("Fold", "m_buttonFold"))
  tables.write("Directory", "/Map/Flags")
  tables.edit("Wait")
  workshop.tap("ModAnimationConfigPanel/m_buttonTime")
  workshop.enter("4")
  workshop.tap("ModAnimationConfigPanel/m_buttonOK")
end)
assert(stored("dm02/Things_Flags", "2").Wait:find("^#4,chu"))

edit("Award", "白起", function()
  play.tap(tables.field("Award", "ButtonWrite"))
  workshop.pick("和氏璧")
end, 1)
expect(stored("Extend/AwardConfig", "白起"), { Award = "秦锐士符,虎符,和氏璧" })

-- An empty table gets its first row.
edit("FaceAnim", nil, function() tables.choose("Name", "白起") end)
assert(stored("Extend/GeneralFaceAnim", "白起"))

-- A force changes its flag, and its ruler.
workshop.press("King")
workshop.tap("ModKingInfoPanel/m_buttonInfo")
tables.open("秦昭襄王")
picture("FLAGNUM", "chu")
tables.choose("NAME", "白起")
workshop.confirm("会一并保存")
workshop.saved()
tables.cancel()
expect(stored("dm02/Times1_King", "白起"), { FLAGNUM = "2" })
expect(stored("dm02/Times1_City", "咸阳"), { KING = "白起" })

-- A city's form opens on the map.
local roads = play.run("helpers/roads.lua")
workshop.press("City", 1)
roads.tap(517, 831)
play.tap("城市信息")
picture("SHAPE", "city02")
workshop.pictures("tables-city")
tables.enter("NAME", "长 安")
workshop.confirm("请去掉空格")
workshop.enter("长安") -- in the field that has come back
workshop.confirm("会一并保存")
workshop.saved()
roads.leave()
expect(stored("dm02/Times1_City", "长安"), { SHAPE = "CITY02" })
expect(stored("dm02/Times1_General", "宣太后"), { CITY = "长安" })

-- A MOD's own descriptions make the form. None of the game's picks from a script table.
workshop.close()
play.install_mod("Own", { ["Config/Extend/ConfigPropertyDescription"] = [[<root>
  <RECORD ID="1" Config="General" Property="UseForce" Name="兵" Select="2" Param1="DataForce" Param2="ShortName"/></root>]] })
workshop.open("Own")
edit("General", "白起", function()
  assert(not play.sees("武器"))
  play.tap(tables.field("UseForce", "ButtonDescript"))
  workshop.confirm("空")
  tables.choose("UseForce", "弩")
end, 1)
expect(stored("dm02/Times1_General", "白起"), { UseForce = "弩", Weapon = "大良造戟" })
