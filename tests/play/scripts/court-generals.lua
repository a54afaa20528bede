-- The generals' list, their skills, and the picker.
local court = play.run("helpers/court.lua")
local name = court.force().Generals[1]
local man = court.general(name)
man.Skill, man.SkillLevel = { 1, 2, 3, 11, 12, 13, 14 }, { 1, 1, 1, 1, 1, 1, 150 }
man.BattleArray, man.UseBattleArray = { "方", "圆", "锥" }, "方"

court.tap("武将")
local figure = play.element("GeneralPanel/m_figure"):GetComponent("Skeleton")
assert(figure.Clip == "", "nobody else stands there until he comes")
court.tap("GeneralPanel/Row2/m_buttonBG")
court.expect(play.text("GeneralPanel/m_sheet/m_textName"), name)
court.pictures("generals")
court.tap("GeneralPanel/m_iconWeapon")
court.expect(play.text("ItemInfoView/m_textItemName"), man.Weapon)
court.pictures("item")
play.key("Escape")

court.tap("GeneralPanel/m_buttonChange", "阵型", "SkillPanel/Entry3/m_buttonBG", "启用")
court.pictures("formations")
court.tap("SkillPanel/m_titleRoot/Magic/m_buttons", "启用")
court.message("请选择要替换的技能!")
assert(not play.element("SkillPanel/Entry7"), "a magic above his level is listed")
court.tap("SkillPanel/Slot2/m_buttonBG", "启用")
court.tap("SkillPanel/Slot1/m_buttonBG")
assert(not play.can_tap("启用"), "it is in use already")
court.pictures("magics")
play.key("Escape")
court.expect(play.text("GeneralPanel/m_textFormation"), LuaDataManager.Battle["锥"].Name)
play.key("Escape")

local function choice() return man.UseBattleArray .. table.concat(play.values(man:GetSkills()), ",") end
court.expect(choice(), "锥11,1,13")
court.survives_saving(function() man = court.general(name) return choice() end)

-- What a MOD lacks.
man.Weapon, man.UseForce, man.UseWiseSkill, man.Face, man.Title = "无此剑", "无此兵", 9999, "none", "无此爵"
man.Force, man.Skill, man.SkillLevel = { "无此兵" }, { 9999 }, { 1 }
GeneralPanel_New.Show({ name }, true)
court.pictures("lacking")
court.tap("GeneralPanel/m_iconWeapon", "ItemInfoView/m_buttonCancel", "GeneralPanel/m_buttonChange")
court.expect(play.text("SkillPanel/m_name"), "无此兵")
court.tap("SkillPanel/m_buttonClose", "GeneralPanel/m_buttonReturn")

local picked, strongest = {}, 0
for _, other in pairs(court.force().Generals) do strongest = math.max(strongest, court.general(other).Strength) end
local function pick(chosen) picked[#picked + 1] = chosen end
GeneralSelectPanel_New.Show(court.force().Generals, pick)
play.key("Escape")
GeneralSelectPanel_New.Show(court.force().Generals, pick)
court.tap("武力")
court.pictures("picker")
court.double_tap("GeneralSelectPanel/Row1/m_buttonBG")
court.expect(#picked, 1)
court.expect(court.general(picked[1]).Strength, strongest)
court.expect(court.force().Generals[0], court.king)
