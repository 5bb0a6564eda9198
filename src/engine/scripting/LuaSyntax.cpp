#include "engine/scripting/LuaSyntax.h"

#include <lauxlib.h>
#include <lua.h>

#include <memory>

namespace Engine {

Result<void> CheckLuaSyntax(const std::string& script) {
  std::unique_ptr<lua_State, decltype(&lua_close)> lua(luaL_newstate(), lua_close);
  if (!lua) return Failure{"out of memory"};
  if (luaL_loadbufferx(lua.get(), script.data(), script.size(), "=line", "t") == LUA_OK) return {};
  return Failure{lua_tostring(lua.get(), -1)};
}

}  // namespace Engine
