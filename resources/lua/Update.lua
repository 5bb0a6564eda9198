-- Functions that are called in every frame, with the seconds since the last one.
local Coroutine = require "Coroutine"

local Update = {}
local running = {}

function Update.add(callback)
  if running[callback] then return end
  local turn = {} -- another one after each removal
  running[callback] = turn
  Coroutine.start(function()
    local before = os.clock()
    while true do
      coroutine.yield()
      if running[callback] ~= turn then return end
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
