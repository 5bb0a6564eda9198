-- Values that the scripts of a project share. Each change calls the program's OnVariableChanged(name, value).
local Variable = {}
local values = {}

function Variable.get(name, default)
  local value = values[name]
  if value == nil then return default end
  return value
end

function Variable.set(name, value)
  if values[name] == value then return end
  values[name] = value
  Mokura_VariableChanged(_ProjectId, name, value)
end

return Variable
