-- A dozen screens, filled with their samples, look as they did.
local changed = {}
for _, path in ipairs({
  "UI_New/StartMenu", "UI_New/RecordPanel", "UI_New/SelectTimes", "UI_New/SelectKingPanel", "UI_New/SettingPanel",
  "UI_New/InternalAffairsPanel", "UI_New/GeneralPanel", "UI_New/GeneralSelectPanel", "UI_New/ItemsPanel",
  "UI/RelationshipPanel", "UI_New/DialoguePanel", "UI/ModEditor/ModConfigEditPanel",
}) do
  play.view("Prefabs/" .. path)
  local isSame, why = pcall(play.compare, "../../data/looks/" .. path:match("%w+$") .. ".png")
  if not isSame then changed[#changed + 1] = path .. ": " .. tostring(why) end
end
assert(#changed == 0, table.concat(changed, "\n"))
