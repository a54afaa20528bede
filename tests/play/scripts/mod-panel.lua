-- The MOD editor's main panel, and what it edits by itself: texts, lists, gold, entries of the pack.
local workshop = play.run("helpers/workshop.lua")
local game = GamePublic.Instance

workshop.open()
assert(GamePublic.Mod == "Trial")
workshop.pictures("mod-panel")

workshop.press("Money")
workshop.enter("1234567890")
workshop.saved()
assert(play.text("ModEditorPanel/m_textMoney") == "123456789")

workshop.press("HideCity")
workshop.pick("空")
workshop.enter("雍")
workshop.saved()
assert(play.values(game.ListHideCitys)[1] == "雍")

workshop.close()
assert(GamePublic.Mod == "")
