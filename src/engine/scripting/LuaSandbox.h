#pragma once
#include <string_view>

struct lua_State;

namespace Engine {

// What scripts find in a new interpreter, and what keeps them within its limits.
class LuaSandbox {
 public:
  static void Fill(lua_State* lua);
  // Puts the script's function on the stack, or, with false, why it can't be read. Takes source text only,
  // and a name as Lua writes it: "=Main".
  static bool Load(lua_State* lua, std::string_view text, const char* name);
  // Whether the running code has used up its time or was stopped; the second ends it with an error.
  static bool IsOver(lua_State* lua);
  static void EndWhenOver(lua_State* lua);
  // Whether a list claims to have more entries than memory can hold.
  static bool IsTooLong(lua_State* lua, int index);

 private:
  static int Print(lua_State* lua);
  static int Require(lua_State* lua);
  static int Clock(lua_State* lua);
};

void AddPatternFunctions(lua_State* lua);  // string.find and the like, to the table on top of the stack

}  // namespace Engine
