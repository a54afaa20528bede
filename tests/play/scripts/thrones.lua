-- From the start menu to the throne of a great, a middling and a tiny state, in both eras.
local road = play.run("helpers/road.lua")
local eras = {
  { year = -300, kings = { "秦昭襄王", "燕昭王", "卫嗣君" } },
  { year = -260, kings = { "赵孝成王", "韩桓惠王", "鲁顷公" } },
}
for number, era in ipairs(eras) do
  for _, name in ipairs(era.kings) do
    road.throne(number, name)
    local game = GamePublic.Instance
    road.expect(play.screen(), "InternalAffairsState")
    road.expect(game.CurrentKing, name)
    road.expect(game.CurrentYear, era.year)
    road.expect(play.element("InternalAffairsPanel/m_growth").ActiveInTree, #game.DataManager:GetKingInfo(name).Citys > 3) -- the capital grows
    road.expect(SoundController.Instance.MusicName, "14")
    local king = game.DataManager:GetKingInfo(name)
    road.expect(play.text("InternalAffairsPanel/m_textGeneral"), tostring(#king.Generals))
    road.expect((play.text("InternalAffairsPanel/m_textSoldier"):gsub(",", "")), tostring(king.TotalSoldier))
    road.leave()
    road.expect(SoundController.Instance.MusicName, "03")
  end
end

road.records()
road.expect(play.text("RecordPanel/Row1/m_textName"), "鲁顷公")
road.expect(play.text("RecordPanel/Row1/m_textTime"), "前260年(自动)")
