-- Functions that are called in every frame, with the seconds since the last one.
local Coroutine = require "Coroutine"

local Update = {}
local running = {}

function Update.add(callback)
  if running[callback] then return end
  running[callback] = true
  Coroutine.start(function()
    local before = os.clock()
    while true do
      coroutine.yield()
      if not running[callback] then return end
      local now = os.clock()
      callback(now - before)
      before = now
    end
  end)
end

function Update.remove(callback)
  running[callback] = nil
end

return Update
