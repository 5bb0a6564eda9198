-- Any object of the present screen, by its own name or by names from the top, joined by "/".
local SceneRaw = {}

function SceneRaw.find(name) return Mokura_FindObjectRawName(_ProjectId, name) end
function SceneRaw.getPosition(name) return Mokura_GetObjectPositionRaw(_ProjectId, name) end
function SceneRaw.setPosition(name, vector) return Mokura_SetObjectPositionRaw(_ProjectId, name, vector) end
function SceneRaw.getRotation(name) return Mokura_GetObjectRotationRaw(_ProjectId, name) end
function SceneRaw.setRotation(name, vector) return Mokura_SetObjectRotationRaw(_ProjectId, name, vector) end
function SceneRaw.getScale(name) return Mokura_GetObjectScaleRaw(_ProjectId, name) end
function SceneRaw.setScale(name, vector) return Mokura_SetObjectScaleRaw(_ProjectId, name, vector) end

function SceneRaw.sendMessage(name, operation, value, valueType)
  return Mokura_SendMessageRaw(_ProjectId, name, operation, value, valueType)
end

return SceneRaw
