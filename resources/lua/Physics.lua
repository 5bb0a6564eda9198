-- Bodies. What one that was made here touches is told to the program's OnCollisionEnter(body, other).
local Physics = {}

function Physics.createBody(scene, name) return Mokura_CreateBody(_ProjectId, scene, name) end
function Physics.setKinematic(name, isOn) return Mokura_SetKinematic(_ProjectId, name, isOn) end
function Physics.enableCollider(name, isOn) return Mokura_EnableCollider(_ProjectId, name, isOn) end

-- Each a table {x, y, z} of true and false, or nothing.
function Physics.freeze(name, position, rotation)
  local p, r = position or {}, rotation or {}
  return Mokura_SetColliderConstraint(_ProjectId, name, p[1], p[2], p[3], r[1], r[2], r[3])
end

return Physics
