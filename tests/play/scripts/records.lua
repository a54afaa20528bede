-- Saving, overwriting, loading and deleting inside a campaign.
local road = play.run("helpers/road.lua")
local function home() return GamePublic.Instance.DataManager:GetCityInfo("临淄") end
road.throne(1, "齐湣王")

road.settings("保存进度")
assert(not play.sees("(自动)"), "the automatic slot is not the player's to save into")
play.tap("RecordPanel/Row2/m_buttonBG")
play.tap("保存")
road.expect(play.text("RecordPanel/Row2/m_textName"), "齐湣王")

home().Money = 111
play.tap("保存")
play.tap("确定")
home().Money = 222
play.tap("保存")
play.tap("取消")

play.tap("RecordPanel/Row4/m_buttonBG")
RecordController.Instance:SaveRecord(4) -- by another window, say
play.wait(0.1)
play.tap("保存")
road.expect(play.text("RecordPanel/Row4/m_textName"), "齐湣王")
play.tap("取消")
play.tap("RecordPanel/Row4/m_buttonDelete")
play.tap("确定")
play.tap("返回")

road.settings("载入进度")
play.tap("RecordPanel/Row2/m_buttonBG")
assert(not play.can_tap("开始"), "an empty slot cannot be loaded")
play.tap("RecordPanel/Row3/m_buttonBG")
play.tap("开始")
road.tap("载入") -- and lose what he has ordered since
road.settle() -- the gods may ask now
road.expect(home().Money, 111)
road.expect(GamePublic.Instance.IsLoadRecord, false)

road.settings("载入进度")
play.tap("RecordPanel/Row3/m_buttonBG")
play.tap("RecordPanel/Row3/m_buttonDelete")
play.tap("确定")
road.expect(play.text("RecordPanel/Row3/m_textName"), "空")
road.expect(play.text("RecordPanel/m_textMoney"), "0")
play.tap("返回")
road.settings("载入进度")
road.expect(play.text("RecordPanel/Row3/m_textName"), "空")
play.tap("返回")

-- Another campaign takes the automatic slot, and the former one stays in the list.
local function saved_by_itself(year)
  local game, saved = GamePublic.Instance, false
  game.IsFirstEnter, game.CurrentYear = false, year
  RecordController.Instance:SaveRecord(1001, function(done) saved = done end)
  play.wait_for(function() return saved end)
end
saved_by_itself(-296)
road.leave()
road.throne(2, "魏安釐王")
road.leave()
road.records()
road.expect(play.text("RecordPanel/Row1/m_textTime"), "前260年(自动)")
assert(play.text("RecordPanel/Row2/m_textTime"):match("^前296年%(旧局 %d+月%d+日%)$"))
play.shot("front/former-campaign")
play.tap("开始")
road.settle()
road.expect(GamePublic.Instance.CurrentKing, "魏安釐王") -- the newest was chosen
road.settings("载入进度")
play.tap("RecordPanel/Row2/m_buttonBG")
play.tap("开始")
road.settle()
road.expect(GamePublic.Instance.CurrentYear, -296)
