-- Pauses, for functions that run as coroutines.
local Wait = {}

-- Returns how long it took.
function Wait.seconds(length)
  local start = os.clock()
  local finish = start + (length or 0) - 0.00001 -- sums of frame lengths are not exact
  while os.clock() < finish do coroutine.yield() end
  return os.clock() - start
end

function Wait.frames(count)
  for _ = 1, count or 1 do coroutine.yield() end
end

-- Until the function returns true.
function Wait.untilTrue(condition)
  while not condition() do coroutine.yield() end
end

return Wait
