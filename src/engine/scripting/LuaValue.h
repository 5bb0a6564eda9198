#pragma once
#include <map>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Result.h"

namespace Engine {

class LuaInterpreter;
class LuaValue;

// What the host hands to a script. A map becomes a table.
using LuaArgument = std::variant<std::string, double, std::map<std::string, std::string>, LuaValue>;
using LuaArguments = std::vector<LuaArgument>;

// A value of a script that the host remembers: a function, a table, a text, ... Without one it is nil. When
// the interpreter has gone, there is nothing to be had from it any more.
class LuaValue {
 public:
  LuaValue() = default;

  bool IsNil() const { return !reference_; }
  bool IsFunction() const;
  std::string TypeName() const;  // "nil", "string", "function", ...
  std::string Text() const;      // for logs; texts and numbers as they are
  // Of a table, from 1 on. Throws for a list that claims to be longer, before it is copied.
  std::vector<LuaValue> ListItems(size_t most = 10000) const;

  // As Lua converts them; false when the value is neither a text nor a number, or no number.
  bool Read(std::string& text) const;
  bool Read(double& number) const;
  bool IsTrue() const;  // all but nil and false

  // Runs a function from beginning to end: one that wants to pause fails. Errors begin with the place in the
  // script. Nothing happens when the interpreter has gone or was stopped.
  Result<void> Call(const LuaArguments& arguments = {}) const;

 private:
  friend class LuaInterpreter;
  friend class LuaStack;
  struct Reference;  // keeps the value from being collected
  explicit LuaValue(std::shared_ptr<Reference> reference) : reference_(std::move(reference)) {}

  std::shared_ptr<Reference> reference_;
};

std::string TextOf(const LuaArguments& arguments);  // for logs: "[Cube, 3]"

}  // namespace Engine
