#include "engine/scripting/LuaSandbox.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/scripting/LuaStack.h"
#include "engine/scripting/LuaSyntax.h"

namespace Engine {
namespace {

// How many steps of a script pass between two looks at the clock. One step can join texts of many megabytes.
constexpr int StepsBetweenChecks = 100;

// --- How texts reach the parser

// The end of the comment, quoted text, word or single character that a text begins with.
size_t EndOfToken(std::string_view text) {
  const size_t begin = text.starts_with("--") ? 2 : 0;
  size_t end = EndOfLongBracket(text, begin);
  if (end > begin) return end;
  if (begin > 0) return std::min(text.find_first_of("\r\n"), text.size());
  if (text[0] == '"' || text[0] == '\'') {
    for (end = 1; end < text.size() && text[end] != text[0]; ++end) end += text[end] == '\\';
    return std::min(end + 1, text.size());
  }
  auto isWord = [](uint8_t c) { return std::isalnum(c) || c == '_'; };
  end = std::ranges::find_if_not(text, isWord) - text.begin();
  return std::max<size_t>(end, 1);
}

struct Source {
  std::string_view rest;
  bool isAfterDo = false;
  double tokens = 0, jumps = 0;
};

// Lua 5.2 writes outside its memory where a loop over more than three values begins with a local function:
// "for _ in a, b, c, d do local function f() end end". An empty statement after each "do" prevents that.
const char* ReadToken(lua_State* lua, void* data, size_t* length) {
  LuaSandbox::EndWhenOver(lua);  // the parser can take minutes for a chain of "elseif"
  auto& source = *static_cast<Source*>(data);
  std::string_view token = ";";
  if (!std::exchange(source.isAfterDo, false)) {
    token = source.rest.substr(0, source.rest.empty() ? 0 : EndOfToken(source.rest));
    source.rest.remove_prefix(token.size());
    source.isAfterDo = token == "do";
    // At a label, the parser can go through all tokens for each jump to it, without a look at the clock.
    source.jumps += token == "goto" || token == "break";
    if (++source.tokens * source.jumps > 2e9) {
      lua_checkstack(lua, LUA_MINSTACK);
      luaL_error(lua, "the script has too many jumps");
    }
  }
  *length = token.size();
  return token.data();
}

// --- Functions of Lua that get a guard. The original is the first upvalue.

int AfterOriginal(lua_State* lua) {
  LuaSandbox::EndWhenOver(lua);  // pcall and the like have caught the error that was to end the script
  return lua_gettop(lua);
}

int CallOriginal(lua_State* lua) {
  LuaSandbox::EndWhenOver(lua);
  lua_pushvalue(lua, lua_upvalueindex(1));
  lua_insert(lua, 1);
  lua_callk(lua, lua_gettop(lua) - 1, LUA_MULTRET, 0, AfterOriginal);
  return AfterOriginal(lua);
}

// For the error of a check, the handler would run without further checks.
int HandleError(lua_State* lua) {
  if (LuaSandbox::IsOver(lua)) return 1;
  lua_pushvalue(lua, lua_upvalueindex(1));
  lua_insert(lua, 1);
  lua_call(lua, lua_gettop(lua) - 1, 1);
  return 1;
}

int CallWithHandler(lua_State* lua) {
  luaL_checkany(lua, 2);
  lua_pushvalue(lua, 2);
  lua_pushcclosure(lua, HandleError, 1);
  lua_replace(lua, 2);
  return CallOriginal(lua);
}

// These go through as many entries as the table says that it has. Lua finds the length by leaps: a few
// entries far apart can make it huge.
int CallForTable(lua_State* lua) {
  if (luaL_getmetafield(lua, 1, "__len") || LuaSandbox::IsTooLong(lua, 1)) {
    return luaL_error(lua, "the length of this table isn't its own");
  }
  return CallOriginal(lua);
}

// A list can be made so that sorting it takes hours. Lua's own comparison has no moment to end that.
int IsLess(lua_State* lua) {
  LuaSandbox::EndWhenOver(lua);
  lua_pushboolean(lua, lua_compare(lua, 1, 2, LUA_OPLT));
  return 1;
}

int Sort(lua_State* lua) {
  if (lua_gettop(lua) == 1 || lua_isnil(lua, 2)) {
    lua_settop(lua, 1);
    lua_pushcfunction(lua, IsLess);
  }
  return CallForTable(lua);
}

int Repeat(lua_State* lua) {
  size_t length, separator = 0;
  luaL_checklstring(lua, 1, &length);
  luaL_optlstring(lua, 3, "", &separator);
  if (length + separator > 0) return CallOriginal(lua);
  lua_pushliteral(lua, "");
  return 1;
}

// `load` also takes a function that gives the text in pieces.
int JoinPieces(lua_State* lua) {
  luaL_Buffer text;
  luaL_buffinit(lua, &text);
  while (true) {
    LuaSandbox::EndWhenOver(lua);
    lua_pushvalue(lua, 1);
    lua_call(lua, 0, 1);
    if (!lua_isnil(lua, -1) && !lua_isstring(lua, -1))
      luaL_error(lua, "reader function must return a string");
    size_t length;
    lua_tolstring(lua, -1, &length);
    if (length == 0) break;
    luaL_addvalue(&text);
  }
  lua_pop(lua, 1);
  luaL_pushresult(&text);
  return 1;
}

int LoadText(lua_State* lua) {
  const bool isInPieces = lua_isfunction(lua, 1);
  const bool hasGlobals = !lua_isnone(lua, 4);
  bool isRead = true;
  if (isInPieces) {
    lua_pushcfunction(lua, JoinPieces);
    lua_pushvalue(lua, 1);
    isRead = lua_pcall(lua, 1, 1, 0) == LUA_OK;
    if (isRead) lua_replace(lua, 1);
  }
  if (isRead) {
    size_t length;
    const char* text = luaL_checklstring(lua, 1, &length);
    isRead = LuaSandbox::Load(lua, {text, length}, luaL_optstring(lua, 2, isInPieces ? "=(load)" : text));
  }
  LuaSandbox::EndWhenOver(lua);
  if (!isRead) {
    lua_pushnil(lua);
    lua_insert(lua, -2);
    return 2;
  }
  if (hasGlobals) {
    lua_pushvalue(lua, 4);
    lua_setupvalue(lua, -2, 1);
  }
  return 1;
}

// Finalizers would run at any time and without checks: an object with one is never finalized.
int SetMetatable(lua_State* lua) {
  lua_settop(lua, 2);
  if (!lua_istable(lua, 2)) return CallOriginal(lua);
  lua_pushliteral(lua, "__gc");
  lua_rawget(lua, 2);
  if (lua_isnil(lua, -1)) {
    lua_pop(lua, 1);
    return CallOriginal(lua);
  }
  lua_pushliteral(lua, "__gc");
  lua_pushnil(lua);
  lua_rawset(lua, 2);
  lua_pushvalue(lua, lua_upvalueindex(1));
  lua_pushvalue(lua, 1);
  lua_pushvalue(lua, 2);
  lua_call(lua, 2, 0);
  lua_pushliteral(lua, "__gc");
  lua_insert(lua, -2);
  lua_rawset(lua, 2);
  lua_settop(lua, 1);
  return 1;
}

int CountMemory(lua_State* lua) {
  static const char* const options[] = {"collect", "count", nullptr};
  if (luaL_checkoption(lua, 1, "collect", options) == 0) {
    lua_pushinteger(lua, lua_gc(lua, LUA_GCCOLLECT, 0));
  } else {
    lua_pushnumber(lua, lua_gc(lua, LUA_GCCOUNT, 0) + lua_gc(lua, LUA_GCCOUNTB, 0) / 1024.0);
  }
  return 1;
}

// --- The tables of functions

struct Guard {
  const char* library;  // "_G" for the global functions
  const char* function;
  lua_CFunction guard;  // null: scripts don't get the function
};
constexpr Guard guards[] = {
    {"_G", "dofile", nullptr},
    {"_G", "loadfile", nullptr},
    {"_G", "load", LoadText},
    {"_G", "loadstring", LoadText},
    {"_G", "pcall", CallOriginal},
    {"_G", "xpcall", CallWithHandler},
    {"_G", "setmetatable", SetMetatable},
    {"_G", "collectgarbage", CountMemory},
    {"coroutine", "create", CallOriginal},  // each counts its own steps from 0
    {"coroutine", "wrap", CallOriginal},
    {"coroutine", "resume", CallOriginal},
    {"string", "dump", nullptr},
    {"string", "rep", Repeat},
    {"table", "concat", CallForTable},
    {"table", "insert", CallForTable},
    {"table", "remove", CallForTable},
    {"table", "sort", Sort},
    {"os", "execute", nullptr},
    {"os", "exit", nullptr},
    {"os", "getenv", nullptr},
    {"os", "remove", nullptr},
    {"os", "rename", nullptr},
    {"os", "setlocale", nullptr},
    {"os", "tmpname", nullptr},
};

void Apply(lua_State* lua, const Guard& guard) {
  lua_getglobal(lua, guard.library);
  lua_getfield(lua, -1, guard.function);
  if (guard.guard && !lua_isnil(lua, -1)) {
    lua_pushcclosure(lua, guard.guard, 1);
  } else {
    lua_pop(lua, 1);
    lua_pushnil(lua);
  }
  lua_setfield(lua, -2, guard.function);
  lua_pop(lua, 1);
}

void Check(lua_State* lua, lua_Debug*) { LuaSandbox::EndWhenOver(lua); }

}  // namespace

bool LuaSandbox::IsOver(lua_State* lua) { return LuaStack::InterpreterOf(lua).ReasonToEnd(); }

bool LuaSandbox::IsTooLong(lua_State* lua, int index) {
  constexpr size_t bytesOfEntry = 16;
  return lua_istable(lua, index) &&
         lua_rawlen(lua, index) > LuaStack::InterpreterOf(lua).conditions_.bytes / bytesOfEntry;
}

void LuaSandbox::EndWhenOver(lua_State* lua) {
  const char* reason = LuaStack::InterpreterOf(lua).ReasonToEnd();
  if (!reason) return;
  lua_checkstack(lua, LUA_MINSTACK);  // within the parser, no room is certain
  luaL_where(lua, 0);
  if (lua_rawlen(lua, -1) == 0) luaL_where(lua, 1);  // called by a function that isn't a script's
  lua_pushstring(lua, reason);
  lua_concat(lua, 2);
  lua_error(lua);
}

bool LuaSandbox::Load(lua_State* lua, std::string_view text, const char* name) {
  Source source{text};
  return lua_load(lua, ReadToken, &source, name, "t") == LUA_OK;
}

int LuaSandbox::Print(lua_State* lua) {
  std::string line;
  for (int i = 1, count = lua_gettop(lua); i <= count; ++i) {
    size_t length;
    const char* text = luaL_tolstring(lua, i, &length);
    line.append(i > 1 ? "\t" : "").append(text, length);
    lua_pop(lua, 1);
  }
  LuaStack::InterpreterOf(lua).conditions_.print(line);
  return 0;
}

int LuaSandbox::Clock(lua_State* lua) {
  lua_pushnumber(lua, LuaStack::InterpreterOf(lua).conditions_.clock());
  return 1;
}

// The first upvalue holds the results of what was required before.
int LuaSandbox::Require(lua_State* lua) {
  const char* name = luaL_checkstring(lua, 1);
  lua_settop(lua, 1);
  lua_getfield(lua, lua_upvalueindex(1), name);
  if (lua_toboolean(lua, 2)) return 1;
  auto& scripts = LuaStack::InterpreterOf(lua).scripts_;
  auto found = scripts.find(name);
  if (found == scripts.end()) return luaL_error(lua, "module '%s' not found", name);
  if (!Load(lua, found->second, ("=" + found->first).c_str())) return lua_error(lua);
  lua_pushvalue(lua, 1);
  lua_call(lua, 1, 1);
  if (!lua_isnil(lua, -1)) lua_setfield(lua, lua_upvalueindex(1), name);
  lua_getfield(lua, lua_upvalueindex(1), name);
  if (lua_toboolean(lua, -1)) return 1;
  lua_pushboolean(lua, true);
  lua_pushvalue(lua, -1);
  lua_setfield(lua, lua_upvalueindex(1), name);
  return 1;
}

void LuaSandbox::Fill(lua_State* lua) {
  constexpr luaL_Reg libraries[] = {
      {"_G", luaopen_base},       {"coroutine", luaopen_coroutine}, {"table", luaopen_table},
      {"string", luaopen_string}, {"math", luaopen_math},           {"bit32", luaopen_bit32},
      {"os", luaopen_os},
  };
  for (auto& library : libraries) {
    luaL_requiref(lua, library.name, library.func, true);
    lua_pop(lua, 1);
  }
  for (auto& guard : guards) Apply(lua, guard);

  lua_getglobal(lua, "string");
  AddPatternFunctions(lua);
  lua_getglobal(lua, "os");
  lua_pushcfunction(lua, Clock);
  lua_setfield(lua, -2, "clock");
  lua_pop(lua, 2);
  lua_pushcfunction(lua, Print);
  lua_setglobal(lua, "print");

  // `require`, and `package.loaded` as its memory.
  lua_createtable(lua, 0, 1);
  luaL_getsubtable(lua, LUA_REGISTRYINDEX, "_LOADED");
  lua_pushvalue(lua, -1);
  lua_pushcclosure(lua, Require, 1);
  lua_setglobal(lua, "require");
  lua_setfield(lua, -2, "loaded");
  lua_setglobal(lua, "package");

  lua_sethook(lua, Check, LUA_MASKCOUNT, StepsBetweenChecks);
}

}  // namespace Engine
