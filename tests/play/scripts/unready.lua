-- options: --allow-errors
-- A MOD's script opens each view without what that needs, and works one of its controls at a time. Nothing may end the
-- program.
local road = play.run("helpers/road.lua")

local function list(object, into)
  into[#into + 1] = object
  for _, child in pairs(object.Children) do list(child, into) end
  return into
end

local function work(object)
  local above = object
  while above do
    above.Active = true
    above = above.Parent
  end
  object:GetComponent("Control").Interactable = true
  local toggle, field = object:GetComponent("Toggle"), object:GetComponent("Field")
  if toggle then toggle:SetOn(not toggle.IsOn) end
  if field then field:SetText("1") end
  InputManager.OnClick(object)
end

local worked = 0
road.menu()
assert(GamePublic.LoadTimesInfo(1))
for _, path in ipairs(play.values(play.templates())) do
  local at, count = 0, 1
  while at < count do
    play.as_mod(function()
      local objects = list(UIManager.ShowView(path), {})
      count = #objects
      repeat at = at + 1 until at >= count or objects[at]:GetComponent("Control")
      print(path, objects[at].Name)
      worked = worked + 1
      work(objects[at])
    end)
    play.wait(0.05)
    play.as_mod(function()
      UIManager.DestroyAllView()
      if play.screen() ~= "StartMenuState" then GameStatesManager.ChangeState("StartMenuState") end
    end)
    if at == 0 then break end -- its own for the player alone
  end
end
assert(worked > 300, "the scripts have fallen silent")
