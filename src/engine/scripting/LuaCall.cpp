/*
 * Moves values between the Lua stack and host types for one call. Positions count from 0 and stack
 * indices from 1, hence the + 1 throughout; results are pushed on top. A wrong argument raises a
 * Lua error inside the read, which then doesn't return.
 */
#include "engine/scripting/LuaCall.h"

#include <stdexcept>

#include "engine/scripting/LuaStack.h"

namespace Engine {
namespace {

// The index must be absolute, since the pushed element would shift a negative one. A table that
// fails has still overwritten the vector: {1, 2} counts two numbers and gives false.
bool ReadVector(lua_State* lua, int index, Vec3& vector) {
  if (!lua_istable(lua, index)) return false;
  int numbers = 0;
  for (int i = 0; i < 3; ++i) {
    int isNumber;
    lua_rawgeti(lua, index, i + 1);
    vector[i] = float(NumberOr0(lua_tonumberx(lua, -1, &isNumber)));
    lua_pop(lua, 1);
    numbers += isNumber;
  }
  return numbers == 3;
}

}  // namespace

void LuaCall::Read(int position, std::string_view& value) const {
  int index = position + 1;
  if (lua_isnoneornil(lua_, index)) return;
  size_t length;
  // A number is turned into a string in its stack slot, which keeps the characters alive.
  const char* start = luaL_checklstring(lua_, index, &length);
  value = {start, length};
}

void LuaCall::Read(int position, double& value) const {
  value = NumberOr0(luaL_optnumber(lua_, position + 1, 0));
}

void LuaCall::Read(int position, bool& value) const { value = lua_toboolean(lua_, position + 1); }

void LuaCall::Read(int position, Vec3& value) const {
  if (ReadVector(lua_, position + 1, value)) return;
  luaL_argerror(lua_, position + 1, "a table of three numbers expected");
}

void LuaCall::Read(int position, std::optional<Vec3>& value) const {
  // Read apart, so that a half-read table leaves the optional as it was.
  Vec3 vector;
  if (ReadVector(lua_, position + 1, vector)) value = vector;
}

void LuaCall::Read(int position, LuaValue& value) const {
  // Taking removes the top value, so a copy is taken and the argument stays in place.
  lua_pushvalue(lua_, position + 1);
  value = LuaStack::Take(lua_);
}

void LuaCall::Read(int position, LuaCallback& value) const {
  if (lua_isnoneornil(lua_, position + 1)) return;
  luaL_checktype(lua_, position + 1, LUA_TFUNCTION);
  Read(position, static_cast<LuaValue&>(value));
}

void LuaCall::Return(double value) { lua_pushnumber(lua_, value); }
void LuaCall::Return(std::string_view value) { lua_pushlstring(lua_, value.data(), value.size()); }
void LuaCall::ReturnNil() { lua_pushnil(lua_); }

void LuaCall::Return(Vec3 value) {
  lua_createtable(lua_, 3, 0);
  for (int i = 0; i < 3; ++i) {
    lua_pushnumber(lua_, value[i]);
    lua_rawseti(lua_, -2, i + 1);
  }
}

}  // namespace Engine
