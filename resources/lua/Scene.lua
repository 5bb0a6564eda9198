-- The project's scenes, and the objects in them, which go by the name that they have in the editor or by their uid.
-- The functions with a delay run as coroutines: Coroutine.start(Scene.change, {"scene-2", 0.5}). When somebody
-- goes to another scene meanwhile, they do nothing; animations that "Start" has begun come all the same.
local Wait = require "Wait"

local Scene = {}

function Scene.change(scene, delay)
  Mokura_ChangeScene(_ProjectId, scene, Wait.seconds(delay))
end

function Scene.playAnimation(name, animation, delay, wrapMode, speed)
  local waited = Wait.seconds(delay)
  Mokura_PlayAnimation(_ProjectId, name, animation, wrapMode or "Default", speed or 1, waited)
end

function Scene.playAnimationUID(uid, animation, delay, wrapMode, speed)
  local waited = Wait.seconds(delay)
  Mokura_PlayAnimationUID(_ProjectId, uid, animation, wrapMode or "Default", speed or 1, waited)
end

function Scene.currentName() return Mokura_GetCurrentSceneAlias(_ProjectId) end
function Scene.currentId() return Mokura_GetCurrentSceneFileId(_ProjectId) end

function Scene.find(name) return Mokura_FindObject(_ProjectId, name) end
function Scene.findUID(uid) return Mokura_FindObjectUID(_ProjectId, uid) end
function Scene.duplicate(name, newName) return Mokura_Duplicate(_ProjectId, name, newName) end
function Scene.destroy(name) return Mokura_Destroy(_ProjectId, name) end

function Scene.getPosition(name) return Mokura_GetObjectPosition(_ProjectId, name) end
function Scene.setPosition(name, vector) return Mokura_SetObjectPosition(_ProjectId, name, vector) end
function Scene.setGlobalPosition(name, vector) return Mokura_SetObjectGlobalPosition(_ProjectId, name, vector) end
function Scene.getRotation(name) return Mokura_GetObjectRotation(_ProjectId, name) end
function Scene.setRotation(name, vector) return Mokura_SetObjectRotation(_ProjectId, name, vector) end
function Scene.getScale(name) return Mokura_GetObjectScale(_ProjectId, name) end
function Scene.setScale(name, vector) return Mokura_SetObjectScale(_ProjectId, name, vector) end
function Scene.lookAt(name, target) return Mokura_LookAt(_ProjectId, name, target) end
function Scene.lookAtCamera(name) return Mokura_LookAtCam(_ProjectId, name) end
function Scene.setLayer(name, layer) return Mokura_SetLayer(_ProjectId, name, layer) end

-- Calls an operation of the object's components. `valueType`: "string", "number", "bool", "stringlist" or
-- "numberlist". Texts have "SetRenderText", "SetFontName" and "SetDepth" (in metres), models have "PlayAnimation",
-- which takes what a clip is for ("default"; by its name: Scene.playAnimation), and "StopAnimation".
-- A scene that is shown again, such as on the way from AR to 3D, has its own letters again: a score belongs into
-- "OnSceneEnter", too.
function Scene.sendMessage(name, operation, value, valueType)
  return Mokura_SendMessage(_ProjectId, name, operation, value, valueType)
end

return Scene
