-- options: --allow-errors
-- The dialogue box and the list of kings, at a king's court.
local road = play.run("helpers/road.lua")
road.throne(1, "秦昭襄王")
local dialog = play.run("helpers/dialog.lua")
local note, heard = dialog.note, dialog.heard
local line = "大王，韩魏之兵已屯伊阙，两军各怀观望，皆不肯先战。臣请率锐士直取魏营，韩军见之必乱，一战可破二十四万之众。"

Utility.ShowSingleWord("白起", line, Vector3.zero, note("first"))
DialoguePanel.Show("魏冉", line:rep(4) .. "<color=red>请大王定夺。</color>", note("second"))
DialoguePanel.Show("", "是岁，秦伐韩。", note("third"), true)
play.wait(0.5)
assert(play.sees("大王，韩魏") and not play.sees(line), "it is being typed")
play.tap_at(960, 300)
assert(play.sees(line) and not play.can_tap("InternalAffairsPanel/m_buttonSetting"))
dialog.pictures("dialogue")
play.key("Escape")
heard("first")
play.right_click()
play.shot("dialogue-long")
play.tap_at(960, 900) -- on the box itself
play.wait(1)
play.shot("dialogue-nobody")
play.wait(2)
heard("second third")
assert(not play.element("DialoguePanel"))

local chosen = note("chosen")
ForceMapView.SetCurrentKing, ForceMapView.UnSelectKing = chosen, note("left")
UIManager.Instance:ShowView("Prefabs/UI/ForceMap")
play.wait(0.1)
local kings = play.values(GamePublic.Instance.DataManager:GetKingList())
road.expect(kings[1], "秦昭襄王")
assert(not play.element("ForceMap/" .. kings[1]), "one is not one's own ally")
heard("chosen:" .. kings[2])
play.tap("重选")
dialog.double_tap("ForceMap/" .. kings[3])
heard("left:" .. kings[2] .. " chosen:" .. kings[3])
assert(play.sees("选定"))
dialog.pictures("kings")

-- The screen around the list may still lack its class.
for _, text in ipairs(play.errors()) do assert(text:find("ForceMapUIPanel"), text) end
