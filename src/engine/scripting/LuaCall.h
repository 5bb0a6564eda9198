#pragma once
#include <algorithm>
#include <cstddef>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/math/Math.h"
#include "engine/scripting/LuaValue.h"

struct lua_State;

namespace Engine {

// A function, or nil where a script wants no call back.
struct LuaCallback : LuaValue {};

// One call of a host function by a script: reads its arguments and takes its result. Each type of the host
// has one conversion. What was left out or nil reads as empty, 0 or false; what can't be converted ends the
// call with an error in the script. A vector is a table {x, y, z}.
class LuaCall {
 public:
  explicit LuaCall(lua_State* lua) : lua_(lua) {}

  void Read(int position, std::string_view& value) const;  // valid during the call
  void Read(int position, double& value) const;
  void Read(int position, bool& value) const;
  void Read(int position, Vec3& value) const;
  void Read(int position, std::optional<Vec3>& value) const;  // none in place of an error
  void Read(int position, LuaValue& value) const;
  void Read(int position, LuaCallback& value) const;
  template <class Number>
  requires std::is_arithmetic_v<Number>
  void Read(int position, Number& value) const {
    double number;
    Read(position, number);
    using Limits = std::numeric_limits<Number>;
    static_assert(Limits::digits <= std::numeric_limits<double>::digits);
    value = static_cast<Number>(std::clamp(number, double(Limits::lowest()), double(Limits::max())));
  }

  void Return(double value);
  void Return(std::string_view value);
  void Return(Vec3 value);
  void ReturnNil();
  template <class Number>
  requires std::is_arithmetic_v<Number>
  void Return(Number value) { Return(double(value)); }
  template <class T>
  void Return(const std::optional<T>& value) {
    value ? Return(*value) : ReturnNil();
  }

 private:
  lua_State* lua_;
};

using LuaFunction = std::function<void(LuaCall&)>;

// A method as a host function; its signature says how arguments and result are converted.
template <class Owner, class Base, class Result, class... Arguments>
LuaFunction ToLuaFunction(Owner& owner, Result (Base::*method)(Arguments...)) {
  return [&owner, method](LuaCall& call) {
    std::tuple<std::remove_cvref_t<Arguments>...> arguments;
    [&]<size_t... i>(std::index_sequence<i...>) {
      (call.Read(int(i), std::get<i>(arguments)), ...);
      call.Return((owner.*method)(std::get<i>(arguments)...));
    }
    (std::index_sequence_for<Arguments...>());
  };
}

}  // namespace Engine
