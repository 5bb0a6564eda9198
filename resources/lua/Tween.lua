-- Motion of objects over time. Objects go by the name that they have in the editor, or by their uid. `change` is
-- "Absolute" (the vector is where to) or "Relative" (by how much); times are in seconds. Relative motions of an
-- object add up; an absolute one ends those before it. All end with the scene, but for those that "Start" has begun.
local Tween = {}

function Tween.position(name, vector, duration, delay, ease, change)
  return Mokura_TweenPosition(_ProjectId, name, vector, duration, delay, ease, change)
end

function Tween.rotation(name, vector, duration, delay, ease, change)
  return Mokura_TweenRotation(_ProjectId, name, vector, duration, delay, ease, change)
end

function Tween.scale(name, vector, duration, delay, ease, change)
  return Mokura_TweenScale(_ProjectId, name, vector, duration, delay, ease, change)
end

function Tween.positionUID(uid, vector, duration, delay, ease, change)
  return Mokura_TweenPositionUID(_ProjectId, uid, vector, duration, delay, ease, change)
end

function Tween.rotationUID(uid, vector, duration, delay, ease, change)
  return Mokura_TweenRotationUID(_ProjectId, uid, vector, duration, delay, ease, change)
end

function Tween.scaleUID(uid, vector, duration, delay, ease, change)
  return Mokura_TweenScaleUID(_ProjectId, uid, vector, duration, delay, ease, change)
end

function Tween.showUID(uid, duration, delay, ease)
  return Mokura_TweenShowUID(_ProjectId, uid, duration, delay, ease)
end

function Tween.hideUID(uid, duration, delay, ease)
  return Mokura_TweenHideUID(_ProjectId, uid, duration, delay, ease)
end

return Tween
