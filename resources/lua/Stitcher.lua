-- Brings the scripts of a project's objects and scenes together. Each is a module with functions such as
-- OnTap(objectName). One with `TargetSceneId` belongs to that scene; the others are always heard.
local Coroutine = require "Coroutine"

local Stitcher = {}
local modules = {}

local function load(name)
  local module = require(name)
  for _, known in ipairs(modules) do
    if known == module then return end
  end
  if type(module) == "table" then modules[#modules + 1] = module end
end

-- Modules, functions of modules: each runs by itself, so that an error in one is told and leaves the others alone.
-- These are added to those that are there.
function Stitcher.LoadModules(names)
  for _, name in ipairs(names) do Coroutine.start(load, {name}) end
end

local function call(module, trigger, ...)
  if module[trigger] then Coroutine.start(module[trigger], {...}) end
end

-- Calls the function of that name in all modules.
function Stitcher.Trigger(trigger, ...)
  for _, module in ipairs(modules) do call(module, trigger, ...) end
end

-- The same, without the modules of other scenes.
function Stitcher.CheckSceneAndTrigger(trigger, ...)
  local scene = Mokura_GetCurrentSceneFileId(_ProjectId)
  for _, module in ipairs(modules) do
    if module.IsGlobal or not module.TargetSceneId or module.TargetSceneId == scene then
      call(module, trigger, ...)
    end
  end
end

return Stitcher
