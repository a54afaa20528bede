-- Two armies of 300 on each of the fields, under the battle's display.
for _, field in ipairs { "Grass", "Desert", "Boat", "Tree" } do
    play.view("Prefabs/UI_New/BattleFightPanel")
    play.battlefield(field, 300)
    play.wait(field == "Grass" and 1 or 2.4)
    play.shot("battlefield-" .. field)
end
