-- slow
-- What is fought for behind the fight, in each light, with few men and with many; `true`: hardly anybody defends it
-- any more, so its wall has been breached.
play.wait_for("StartMenu")
GamePublic.IsAutoFight = true
local war, left, right = WarControl.Instance, "司马错", "赵武灵王"
local AttackCity = 2
assert(GamePublic.LoadTimesInfo(1))

for _, battle in ipairs {
    { "Grass", "咸阳", 6, 50 }, { "Grass", "临淄", 9, 250, true }, { "Boat", "郢", 1, 250 }, { "Tree", "义渠", 3, 50 },
    { "Desert", "函谷关", 6, 50 }, { "Tree", "武关", 11, 250, true }, { "Desert", "狄道", 10, 50 }, { "Grass", nil, 1, 50 },
} do
    local field, city, month, men, isBreached = unpack(battle, 1, 5)
    GamePublic.Instance.CurrentMonth = month
    play.battle(left, right, field, men)
    if city then
        war:UnInitialize()
        war.WarType, war.LeftCity = AttackCity, city
        for _, name in ipairs(play.values(DataManager.Instance:GetCityInfo(city).Generals)) do
            DataManager.Instance:GetGeneralInfo(name).IsActive = not isBreached
        end
        war:SetGeneralName(left, right, 0, 0)
        war:EnterWarScene()
    end
    play.wait_for(function() return war.state == "WarStatesRunning" end, 20)
    war.m_camearFollow = 0
    play.wait_for(function() return war.leftSoliders.Count + war.rightSoliders.Count < men * 1.7 end, 60)
    war:SetCameraPosition((war:GetArmyCentrePoint(1) + war:GetArmyCentrePoint(2)) * 0.5 + Vector3(0, 0, 25))
    play.shot("site-" .. field .. "-" .. (city or "营") .. "-" .. month .. "-" .. men)
end
