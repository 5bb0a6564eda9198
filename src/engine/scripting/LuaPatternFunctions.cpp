// string.find, match, gmatch and gsub as scripts get them. Lua's own may search for hours, with no moment at
// which they could be ended.
#include <cctype>
#include <cstring>

#include "engine/scripting/LuaPattern.h"
#include "engine/scripting/LuaSandbox.h"
#include "engine/scripting/LuaStack.h"

namespace Engine {
namespace {

// Lua turns a number into text in place. The view holds as long as that value stays where it is.
std::string_view TextAt(lua_State* lua, int index) {
  size_t length;
  const char* start = luaL_checklstring(lua, index, &length);
  return {start, length};
}

// Behind the text when it begins there; negative ones count from its end.
size_t StartAt(lua_State* lua, int index, size_t length) {
  // Stays a lua_Number until its range is known, as a huge one wouldn't fit size_t. With a length
  // of 5, -2 becomes 4 and the result is 3; 6 gives 5, the empty rest, and 7 gives npos.
  lua_Number start = luaL_optnumber(lua, index, 1);
  if (start < 0) start += lua_Number(length) + 1;
  if (!(start >= 1)) return 0;  // also for what is "not a number"
  return start > lua_Number(length) + 1 ? std::string_view::npos : size_t(start) - 1;
}

// From offsets that begin at 0, with `end` behind the match, to Lua's places that begin at 1 and
// include the last: 2 and 4 become 3 and 4.
int PushPlace(lua_State* lua, size_t start, size_t end) {
  lua_pushinteger(lua, start + 1);
  lua_pushinteger(lua, end);
  return 2;
}

// `start` must not be behind the text's end, or the remaining size would wrap around; Search has
// returned for that case.
int FindPlain(lua_State* lua, std::string_view text, std::string_view wanted, size_t start) {
  const void* found = memmem(text.data() + start, text.size() - start, wanted.data(), wanted.size());
  if (!found) return lua_pushnil(lua), 1;
  size_t place = static_cast<const char*>(found) - text.data();
  return PushPlace(lua, place, place + wanted.size());
}

int Search(lua_State* lua, bool doesTellPlace) {
  std::string_view text = TextAt(lua, 1), pattern = TextAt(lua, 2);
  size_t start = StartAt(lua, 3, text.size());
  if (start == std::string_view::npos) return lua_pushnil(lua), 1;
  if (doesTellPlace && (lua_toboolean(lua, 4) || pattern.find_first_of("^$*+?.([%-") == pattern.npos)) {
    return FindPlain(lua, text, pattern, start);
  }

  // LuaPattern doesn't treat "^" as an anchor, so it is cut off here and the loop below stops
  // after one attempt.
  bool isAnchored = pattern.starts_with('^');
  LuaPattern search(lua, text, pattern.substr(isAnchored ? 1 : 0));
  const char* textEnd = text.data() + text.size();
  // Includes the end of the text, where an empty match is still possible.
  for (const char* at = text.data() + start; at <= textEnd; ++at) {
    if (const char* end = search.MatchAt(at)) {
      if (!doesTellPlace) return search.PushCaptures(at, end);
      int count = PushPlace(lua, at - text.data(), end - text.data());
      // Without captures, PushCaptures would add the whole match, which find doesn't return.
      return search.CaptureCount() == 0 ? count : count + search.PushCaptures(at, end);
    }
    if (isAnchored) break;
  }
  return lua_pushnil(lua), 1;
}

int Find(lua_State* lua) { return Search(lua, true); }
int Match(lua_State* lua) { return Search(lua, false); }

// Upvalues: text, pattern, where to go on.
int NextMatch(lua_State* lua) {
  std::string_view text = TextAt(lua, lua_upvalueindex(1));
  LuaPattern search(lua, text, TextAt(lua, lua_upvalueindex(2)));
  const char* textEnd = text.data() + text.size();
  for (const char* at = text.data() + lua_tointeger(lua, lua_upvalueindex(3)); at <= textEnd; ++at) {
    const char* end = search.MatchAt(at);
    if (!end) continue;
    // After an empty match the next search begins one letter later, or it would find the same one
    // forever. "a*" on "ba" stores 1, 2 and then 3, which is behind the end.
    lua_pushinteger(lua, end - text.data() + (end == at ? 1 : 0));
    lua_replace(lua, lua_upvalueindex(3));
    return search.PushCaptures(at, end);
  }
  // No value ends the script's `for` loop.
  return 0;
}

int MatchAll(lua_State* lua) {
  // Called for their checks: wrong arguments fail here and not at the first step of the loop. What
  // is left on the stack then becomes the three upvalues, in this order.
  TextAt(lua, 1), TextAt(lua, 2);
  lua_settop(lua, 2);
  lua_pushinteger(lua, 0);
  lua_pushcclosure(lua, NextMatch, 3);
  return 1;
}

void AddTemplate(lua_State* lua, luaL_Buffer& result, LuaPattern& search, const char* start,
                 const char* end) {
  std::string_view replacement = TextAt(lua, 3);
  for (size_t i = 0; i < replacement.size(); ++i) {
    if (replacement[i] != '%') {
      luaL_addchar(&result, replacement[i]);
      continue;
    }
    // A "%" at the very end gives 0 and so ends in the error below.
    unsigned char sign = ++i < replacement.size() ? replacement[i] : 0;
    if (sign == '%') {
      luaL_addchar(&result, '%');
    } else if (sign == '0') {
      luaL_addlstring(&result, start, end - start);
    } else if (std::isdigit(sign)) {
      // "%1" also works without captures, as PushCapture then gives the whole match for index 0.
      search.PushCapture(sign - '1', start, end);
      luaL_addvalue(&result);
    } else {
      luaL_error(lua, "invalid use of '%%' in replacement string");
    }
  }
}

// A function gets all captures, a table is asked for the first. Both leave one value on top, which
// luaL_addvalue takes off; nil and false keep the matched text.
void AddReplacement(lua_State* lua, luaL_Buffer& result, LuaPattern& search, const char* start,
                    const char* end) {
  int kind = lua_type(lua, 3);
  if (kind == LUA_TFUNCTION) {
    lua_pushvalue(lua, 3);
    lua_call(lua, search.PushCaptures(start, end), 1);
  } else if (kind == LUA_TTABLE) {
    search.PushCapture(0, start, end);
    lua_gettable(lua, 3);
  } else {
    return AddTemplate(lua, result, search, start, end);
  }
  if (!lua_toboolean(lua, -1)) {
    lua_pop(lua, 1);
    lua_pushlstring(lua, start, end - start);
  } else if (!lua_isstring(lua, -1)) {
    luaL_error(lua, "invalid replacement value (a %s)", luaL_typename(lua, -1));
  }
  luaL_addvalue(&result);
}

int Replace(lua_State* lua) {
  std::string_view text = TextAt(lua, 1), pattern = TextAt(lua, 2);
  int kind = lua_type(lua, 3);
  luaL_argcheck(lua,
                kind == LUA_TNUMBER || kind == LUA_TSTRING || kind == LUA_TFUNCTION || kind == LUA_TTABLE, 3,
                "string/function/table expected");
  // Read before the buffer begins, which may put a value of its own on the stack. The default
  // never cuts anything off: each place, the end included, gives at most one match.
  lua_Number limit = luaL_optnumber(lua, 4, lua_Number(text.size()) + 1);
  bool isAnchored = pattern.starts_with('^');
  LuaPattern search(lua, text, pattern.substr(isAnchored ? 1 : 0));
  const char *at = text.data(), *textEnd = at + text.size();
  int count = 0;
  luaL_Buffer result;
  luaL_buffinit(lua, &result);
  while (count < limit) {
    const char* end = search.MatchAt(at);
    if (end) {
      ++count;
      AddReplacement(lua, result, search, at, end);
    }
    // A match with letters is skipped as a whole. Otherwise one letter is copied, so that the loop
    // moves on: an empty pattern and "-" turn "abc" into "-a-b-c-", with a count of 4.
    if (end && end > at) {
      at = end;
    } else if (at < textEnd) {
      luaL_addchar(&result, *at++);
    } else {
      break;
    }
    if (isAnchored) break;
  }
  // What the limit or the anchor left untouched.
  luaL_addlstring(&result, at, textEnd - at);
  luaL_pushresult(&result);
  lua_pushinteger(lua, count);
  return 2;
}

}  // namespace

// Replaces the functions of the same names in that table, so the string library must have been
// opened before.
void AddPatternFunctions(lua_State* lua) {
  const luaL_Reg functions[] = {
      {"find", Find}, {"match", Match}, {"gmatch", MatchAll}, {"gsub", Replace}, {nullptr, nullptr}};
  luaL_setfuncs(lua, functions, 0);
}

}  // namespace Engine
