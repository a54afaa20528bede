-- New MODs and imports, by taps:   local creation = play.run("helpers/creation.lua")
local workshop = play.run("workshop.lua")
local creation = {}

-- In the picker that is opening: goes down the path from the player's home folder, and takes its last step.
function creation.browse(path)
  play.wait_for("BrowserPanel/m_buttonOK")
  play.wait(0.6)
  for step in path:gmatch("[^/]+") do
    -- The picker spreads a name of two characters out.
    local first, second = step:match("^([\224-\239]..)([\224-\239]..)$")
    play.tap(first and first .. "    " .. second or step)
  end
  play.tap("BrowserPanel/m_buttonOK")
  play.wait(0.6)
end

-- From the start, or a menu, to the filled form. `folder` lies in the player's home folder; without one the MOD begins
-- with the built-in content.
function creation.form(name, folder)
  workshop.menu()
  play.tap("新建模组")
  workshop.fill("ModCreatePanel/m_inputName", name)
  if not folder then return end
  play.tap("导入一个目录")
  play.tap("ModCreatePanel/m_buttonSrc")
  creation.browse(folder)
end

-- A MOD of the built-in content; ends in the workshop's menu, where workshop.open(name) goes on.
function creation.create(name)
  creation.form(name)
  play.tap("创建")
  play.wait_for("模组「" .. name .. "」已建好")
  play.wait(0.4)
  play.tap("以后再说")
  workshop.reach("启动游戏")
end

-- From the workshop's menu to the start menu of that MOD.
function creation.launch(name)
  workshop.tap("启动游戏")
  workshop.tap("选择模组")
  workshop.tap(name)
  play.wait(1)
  workshop.reach("开始征程")
end

return creation
