/*
 * Lets the host look at values that live in a script's interpreter, and moves values between the
 * two. A LuaValue holds a key of the registry: Take creates it, Push fetches the value by it, and
 * ~Reference gives it back. To look at a value, Shown puts it on the main stack and removes it
 * afterwards, so what is pushed above it must be gone by then.
 */
#include "engine/scripting/LuaValue.h"

#include <stdexcept>

#include "engine/math/Math.h"
#include "engine/scripting/LuaStack.h"

namespace Engine {
namespace {

// The value on top of its interpreter's stack, for as long as one looks at it.
class Shown {
 public:
  // Holds the interpreter, so that it can't go away while its stack is in use. For nil or a
  // vanished interpreter, `lua` stays null and nothing is pushed or popped.
  explicit Shown(const LuaValue& value) : interpreter_(LuaStack::InterpreterOf(value)) {
    if (!interpreter_) return;
    lua = LuaStack::MainOf(*interpreter_);
    LuaStack::Push(lua, value);
  }
  ~Shown() {
    if (lua) lua_pop(lua, 1);
  }
  Shown(const Shown&) = delete;

  explicit operator bool() const { return lua; }
  lua_State* lua = nullptr;

 private:
  std::shared_ptr<LuaInterpreter> interpreter_;
};

}  // namespace

LuaValue::Reference::~Reference() {
  // When the interpreter is gone, so is its registry, and there is nothing to give back.
  if (auto owner = interpreter.lock()) luaL_unref(LuaStack::MainOf(*owner), LUA_REGISTRYINDEX, key);
}

bool LuaValue::IsFunction() const {
  Shown shown(*this);
  return shown && lua_isfunction(shown.lua, -1);
}

std::string LuaValue::TypeName() const {
  Shown shown(*this);
  return shown ? luaL_typename(shown.lua, -1) : "nil";
}

std::string LuaValue::Text() const {
  Shown shown(*this);
  std::string text;
  if (!shown) return "nil";
  // Read, IsTrue and TypeName each push and pop a copy of their own, so the value shown here is on
  // top again after each of them.
  if (Read(text)) return text;
  if (lua_isboolean(shown.lua, -1)) return IsTrue() ? "true" : "false";
  return TypeName();
}

std::vector<LuaValue> LuaValue::ListItems(size_t most) const {
  std::vector<LuaValue> items;
  Shown shown(*this);
  if (!shown || !lua_istable(shown.lua, -1)) return items;
  size_t count = lua_rawlen(shown.lua, -1);
  // Checked before any entry is read, as a script decides how long its list is.
  if (count > most) {
    throw std::length_error("a list of " + std::to_string(count) + " entries; " + std::to_string(most) +
                            " are the most");
  }
  for (size_t i = 1; i <= count; ++i) {
    lua_rawgeti(shown.lua, -1, int(i));
    // Take removes the entry, which leaves the table on top for the next round.
    items.push_back(LuaStack::Take(shown.lua));
  }
  return items;
}

bool LuaValue::Read(std::string& text) const {
  Shown shown(*this);
  // Also true for numbers. lua_tolstring turns them into text in place, but only in the copy on
  // the stack; the registry keeps the number.
  if (!shown || !lua_isstring(shown.lua, -1)) return false;
  size_t length;
  const char* start = lua_tolstring(shown.lua, -1, &length);
  text.assign(start, length);
  return true;
}

bool LuaValue::Read(double& number) const {
  Shown shown(*this);
  int isNumber = 0;
  // Text that reads as a number, such as "10", is converted too. For other values `number` becomes
  // 0 and the result is false.
  if (shown) number = lua_tonumberx(shown.lua, -1, &isNumber);
  return isNumber;
}

bool LuaValue::IsTrue() const {
  Shown shown(*this);
  return shown && lua_toboolean(shown.lua, -1);
}

Result<void> LuaValue::Call(const LuaArguments& arguments) const {
  // Runs as a coroutine; since a plain call can't be continued later, a pause counts as a failure.
  Result<bool> isPaused = LuaCoroutine(*this).Resume(arguments);
  if (!isPaused) return isPaused.AsFailure();
  if (*isPaused) return Failure{"attempt to yield from outside a coroutine"};
  return {};
}

// For logs and messages: the texts "a" and "b" give "[a, b]", a table with one entry "{k = v}"
// within the brackets.
std::string TextOf(const LuaArguments& arguments) {
  struct {
    std::string operator()(const std::string& text) { return text; }
    std::string operator()(double number) { return NumberText(number); }
    std::string operator()(const LuaValue& value) { return value.Text(); }
    std::string operator()(const std::map<std::string, std::string>& table) {
      std::string text;
      for (auto& [key, value] : table) text += (text.empty() ? "" : ", ") + key + " = " + value;
      return "{" + text + "}";
    }
  } toText;
  std::string text;
  for (auto& argument : arguments) text += (text.empty() ? "" : ", ") + std::visit(toText, argument);
  return "[" + text + "]";
}

// --- LuaStack

std::shared_ptr<LuaInterpreter> LuaStack::InterpreterOf(const LuaValue& value) {
  return value.reference_ ? value.reference_->interpreter.lock() : nullptr;
}

void LuaStack::Push(lua_State* lua, const LuaValue& value) {
  auto interpreter = InterpreterOf(value);
  if (!interpreter) return lua_pushnil(lua);
  // A key means something only in the registry it came from. Coroutines share the interpreter of
  // their main state, so they take this way too.
  if (interpreter.get() == &InterpreterOf(lua)) {
    return lua_rawgeti(lua, LUA_REGISTRYINDEX, value.reference_->key);
  }
  // Pushes onto the stack of the value's own interpreter, so that call ends in the branch above
  // and doesn't come back here.
  Shown there(value);
  switch (lua_type(there.lua, -1)) {
    case LUA_TBOOLEAN:
      return lua_pushboolean(lua, value.IsTrue());
    case LUA_TNUMBER:
      return lua_pushnumber(lua, lua_tonumber(there.lua, -1));
    case LUA_TSTRING:
      return Push(lua, value.Text());
    default:
      return lua_pushnil(lua);
  }
}

void LuaStack::Push(lua_State* lua, const LuaArgument& argument) {
  if (auto* text = std::get_if<std::string>(&argument)) return Push(lua, *text);
  if (auto* number = std::get_if<double>(&argument)) return lua_pushnumber(lua, *number);
  if (auto* value = std::get_if<LuaValue>(&argument)) return Push(lua, *value);
  auto& table = std::get<std::map<std::string, std::string>>(argument);
  lua_createtable(lua, 0, int(table.size()));
  for (auto& [key, value] : table) {
    Push(lua, key);
    Push(lua, value);
    // Takes key and value off, so the table is on top again.
    lua_rawset(lua, -3);
  }
}

LuaValue LuaStack::Take(lua_State* lua) {
  int key = luaL_ref(lua, LUA_REGISTRYINDEX);
  // luaL_ref stores nothing for nil, so an empty LuaValue stands for it.
  if (key == LUA_REFNIL) return {};
  auto interpreter = InterpreterOf(lua).weak_from_this();
  return LuaValue(std::make_shared<LuaValue::Reference>(interpreter, key));
}

}  // namespace Engine
