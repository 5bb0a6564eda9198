-- Pauses, for functions that run as coroutines.
local Wait = {}

-- Returns how long it took.
function Wait.seconds(length)
  local start = os.clock()
  while os.clock() < start + (length or 0) do coroutine.yield() end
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
