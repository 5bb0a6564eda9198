-- Functions that run beside one another. One that calls Wait.seconds or coroutine.yield goes on in a later frame.
local Coroutine = {}

-- Coroutine.start(Tween.position, {"Cube", {0, 1, 0}, 2, 0, "OutQuad"}): the table holds the function's arguments.
-- The function runs at once, up to where it first waits.
function Coroutine.start(routine, arguments)
  return Mokura_StartCoroutine(_ProjectId, routine, arguments)
end

return Coroutine
