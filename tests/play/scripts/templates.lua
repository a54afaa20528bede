-- A picture of every template with its sample values; tools/contact-sheets puts them side by side.
-- slow
for _, path in ipairs(play.values(play.templates())) do
    play.view(path)
    play.shot((path:gsub("^Prefabs/", ""):gsub("/", ".")))
end
