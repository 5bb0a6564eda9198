/*
 * Checks scripts by loading them into an interpreter of their own without a call, and finds where
 * long brackets end.
 */
#include "engine/scripting/LuaSyntax.h"

#include "engine/scripting/LuaSandbox.h"
#include "engine/scripting/LuaStack.h"

namespace Engine {

Result<void> CheckLuaSyntax(const std::string& script) {
  auto interpreter = LuaInterpreter::Create({}, {});
  LuaInterpreter::Work work(*interpreter);  // as long as scripts may run
  lua_State* lua = LuaStack::MainOf(*interpreter);
  if (LuaSandbox::Load(lua, script, "=line")) return {};
  return Failure{lua_tostring(lua, -1)};
}

size_t EndOfLongBracket(std::string_view text, size_t begin) {
  if (begin >= text.size() || text[begin] != '[') return begin;
  size_t second = text.find_first_not_of('=', begin + 1);
  if (second == text.npos || text[second] != '[') return begin;
  // As many "=" as in the opening: for "[==[" at 0, `second` is 3 and the closing is "]==]".
  // Without it, the bracket reaches to the text's end.
  std::string closing = "]" + std::string(second - begin - 1, '=') + "]";
  size_t end = text.find(closing, second + 1);
  return end == text.npos ? text.size() : end + closing.size();
}

}  // namespace Engine
