-- A MOD's scripts read and write all that the record editor holds.
local record = play.run("helpers/record.lua")
local expect = record.expect
record.seed(1)
record.open()
local editor = CheatMakerContorl.Instance

local function rewrite(names)
  for name in names:gmatch("%S+") do
    local value = editor[name]
    assert(value ~= nil, name)
    editor[name] = value
    expect(editor[name], value)
  end
end

record.tap("CheatMaker/m_buttonKing", "CheatMaker/m_kingViewButtonChange")
play.wait(0.6)
rewrite([[m_BG m_frameRoot m_buttonBack m_saveRoot m_buttonSave m_mainMenu m_buttonKing m_buttonCity m_buttonGeneral
  m_buttonNewInfluence m_buttonNewGeneral m_buttonEvents m_scrollViewPanel m_scrollViewRoot m_scrollViewContentRoot
  m_itemExample m_scrollViewTitle m_kingViewRoot m_kingViewButtonCity m_kingViewButtonGeneral m_kingViewButtonCity1
  m_kingViewButtonGeneral1 m_kingViewButtonChange m_kingViewName m_kingViewCityNum m_kingViewGeneralNum m_cityViewRoot
  m_cityViewButtonCity m_cityViewButtonKing m_cityViewButtonMoney m_cityViewButtonDefense m_cityViewButtonGenerals
  m_cityViewButtonCity1 m_cityViewButtonMoney1 m_cityViewButtonDefense1 m_cityViewButtonGenerals1 m_cityViewCityName
  m_cityViewKingName m_cityViewMoneyNum m_cityViewDefense m_cityViewGenerals m_generalViewRoot m_generalViewInputField
  m_generalViewButtonSeach m_generalViewButtonAll m_newShiliRoot m_newShiliViewKingPanel m_newShiliViewGeneralPanel
  m_newShiliViewButtonCity m_newShiliViewButtonCity1 m_newShiliViewCityName m_newShiliViewButtonFlag
  m_newShiliViewButtonFlag1 m_newShiliViewFlagAnim m_newShiliViewInputFieldKing m_newShiliViewButtonCreateKing
  m_newShiliViewInputFieldGeneral m_newShiliViewButtonCreateGeneral m_newShiliViewButtonCreateKingTemplate
  m_newShiliViewButtonCreateGeneralTemplate m_newShiliIsStatus m_newShiliViewButtonModelKing
  m_newShiliViewButtonModelKing1 m_newShiliViewButtonModelGeneral m_newShiliViewButtonModelGeneral1
  m_newShiliViewImageModelKing m_newShiliViewImageModelGeneral m_newShiliViewButtonGeneralKing
  m_newShiliViewButtonGeneralKing1 m_newShiliViewLabelGeneralKing m_newShiliViewButtonGeneralCity
  m_newShiliViewButtonGeneralCity1 m_newShiliViewLabelGeneralCity m_view m_recordIndex IsMenuMoving IsSubMenuShowing
  m_isGeneralDataShow State m_currentCity m_currentGeneral m_newShiliCurrentState m_newShiliCurrentKing
  m_newShiliCurrentFlag m_newShiliCurrentCity m_isKingModelSelect m_modelTypeCurrent]])
editor.m_buttonScrollUp, editor.m_buttonScrollDown = editor.m_buttonBack, editor.m_buttonSave -- the list has none itself
expect(editor.m_buttonScrollUp, editor.m_buttonBack)

-- A tap takes what the row stands for.
local chosen
for row, king in pairs(editor.m_dicKingName) do
  if king == "赵武灵王" then chosen = row end
end
editor.m_dicKingName[chosen] = "楚怀王"
record.tap("CheatMakerList/" .. chosen.Name)
expect(play.text("CheatMaker/m_kingViewName"), "楚怀王")
expect(editor.IsSubMenuShowing, false)
for _, names in ipairs({ "m_dicCityName", "m_dicGeneralName", "m_dicFlagName" }) do editor[names] = editor[names] end

-- While a panel of the script's own is open, the page stays.
play.wait(0.6)
editor.m_isGeneralDataShow = true
play.key("Escape")
expect(editor.State, 2)
editor.m_isGeneralDataShow = false
play.key("Escape")
expect(editor.State, 1)

record.tap("CheatMaker/m_buttonNewInfluence")
editor.m_newShiliCurrentState = 1
expect(play.text("CheatMaker/m_textTitle"), "新武将")
editor.m_listModelType = { 2, 5, 7 }
editor.m_modelTypeCurrent = 2
record.tap("选择模型")
expect(play.text("ModelPicker/m_textPage"), "3/3")
rewrite("m_modelSelectPanel m_modelImage m_buttonModelPrev m_buttonModelNext m_buttonModelOK m_modelSex")
record.tap("下一个", "选定")
expect(editor.m_modelTypeCurrent, 0)

local pattern = GeneralInfo()
pattern:Clone("白起")
pattern.Name = "徐弱"
editor.m_dicGeneralDataTemplate["徐弱"] = pattern
record.tap("CheatMaker/m_buttonTemplate")
record.message("请选择所属君主!")
editor.m_newShiliCurrentKing, editor.m_newShiliCurrentCity = "秦昭襄王", "咸阳"
record.tap("CheatMaker/m_buttonTemplate", "徐弱")
play.wait_for("GeneralPanel_Cheatmaker")
expect(play.text("GeneralPanel_Cheatmaker/m_textName"), "徐弱")
