-- slow
-- One battle on each field, left to the generals, in pictures from the sweep to the fall.
play.wait_for("StartMenu")
GamePublic.IsAutoFight = true
local war = WarControl.Instance

local function phase(name)
    return function() return war.state == "WarStates" .. name end
end

for _, match in ipairs {
    { "Grass", "白起", "廉颇" }, { "Desert", "赵武灵王", "司马错" }, { "Boat", "屈原", "钟离春" }, { "Tree", "乐毅", "田单" },
} do
    local field = match[1]
    local function shot(name) play.shot("battle-" .. field .. "-" .. name) end
    assert(GamePublic.LoadTimesInfo(1))
    play.battle(match[2], match[3], field, 60)
    play.wait(2.5)
    shot("1-sweep")
    play.wait_for(phase("Running"), 20)
    war.m_camearFollow = 0
    play.wait_for(function() return war.leftGeneral.armyAssaultFlag end, 60) -- bowmen on the right may never charge
    play.wait(1)
    shot("2-charge")
    play.wait_for(function() return war.leftSoliders.Count + war.rightSoliders.Count < 105 end, 60)
    war:SetCameraPosition((war:GetArmyCentrePoint(1) + war:GetArmyCentrePoint(2)) * 0.5 + Vector3(0, 0, -30))
    shot("3-melee")
    war.m_camearFollow = 2
    play.wait_for(function() return war.state == "WarStatesDead" or war.state == "WarStatesEnd" end, 300)
    play.wait(1.5)
    shot("4-fall")
    play.wait_for(phase("End"))
    play.wait(1)
    shot("5-end")
    assert(war.WarResult ~= 0)
    DialoguePanel.DestroyView()
end
