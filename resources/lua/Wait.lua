-- Pauses, for functions that run as coroutines.
local Wait = {}

function Wait.seconds(length)
  local finish = os.clock() + (length or 0)
  while os.clock() < finish do coroutine.yield() end
end

function Wait.frames(count)
  for _ = 1, count or 1 do coroutine.yield() end
end

-- Until the function returns true.
function Wait.untilTrue(condition)
  while not condition() do coroutine.yield() end
end

return Wait
