#pragma once
#include <lua.hpp>

#include "engine/scripting/LuaInterpreter.h"

namespace Engine {

// A value that is kept in its interpreter's registry.
struct LuaValue::Reference {
  Reference(std::weak_ptr<LuaInterpreter> interpreter, int key) : interpreter(interpreter), key(key) {}
  ~Reference();
  std::weak_ptr<LuaInterpreter> interpreter;
  int key;
};

// Values on their way between host and scripts.
class LuaStack {
 public:
  static LuaInterpreter& InterpreterOf(lua_State* lua) {
    void* interpreter;
    lua_getallocf(lua, &interpreter);
    return *static_cast<LuaInterpreter*>(interpreter);
  }
  static std::shared_ptr<LuaInterpreter> InterpreterOf(const LuaValue& value);  // null for nil
  static lua_State* MainOf(LuaInterpreter& interpreter) { return interpreter.lua_; }

  static void Push(lua_State* lua, const std::string& text) {
    lua_pushlstring(lua, text.data(), text.size());
  }
  // A value of another interpreter arrives only when it is simple.
  static void Push(lua_State* lua, const LuaValue& value);
  static void Push(lua_State* lua, const LuaArgument& argument);
  static LuaValue Take(lua_State* lua);  // from the top
};

}  // namespace Engine
