-- Makes the whole library known to the program's scripts, each part under its own name.
for _, name in ipairs {
  "Update", "Wait", "Tween", "Variable", "Scene", "Coroutine", "Stitcher", "Audio", "Web", "SceneRaw", "Physics",
  "App", "Video",
} do
  _G[name] = require(name)
end
