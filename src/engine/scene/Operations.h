#pragma once
#include <cmath>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine/scene/Object.h"

namespace Engine {

class Component;

// What an operation that is called by name can be given: nothing, a text, a number, a bool, an object, a list
// of texts or numbers, or what is known to be a whole number.
using OperationArgument = std::variant<std::monostate, std::string, double, bool, Ref<Object>,
                                       std::vector<std::string>, std::vector<double>, int>;

// The operations that a component class lets others call by name. The class declares them:
//   static void DescribeOperations(OperationTable& table) { table.Add("Show", &UIPanel::Show); }
// Operations take no argument or one. Where a name is declared several times, the form that fits the argument
// best is called; a number picks a float form over a whole-number form, an object one that takes its class.
class OperationTable {
 public:
  template <class Owner, class Result>
  void Add(std::string name, Result (Owner::*method)()) {
    forms_.emplace(std::move(name),
                   Form{Kind::None, [method](Component& component, const OperationArgument&) {
                          (As<Owner>(component).*method)();
                          return true;
                        }});
  }
  template <class Owner, class Result, class Argument>
  void Add(std::string name, Result (Owner::*method)(Argument)) {
    using Value = std::remove_cvref_t<Argument>;
    forms_.emplace(std::move(name),
                   Form{KindOf<Value>(), [method](Component& component, const OperationArgument& argument) {
                          if (!Takes<Value>(argument)) return false;
                          (As<Owner>(component).*method)(Convert<Value>(argument));
                          return true;
                        }});
  }

  // False when no form of that name takes such an argument.
  bool Call(Component& component, std::string_view name, const OperationArgument& argument) const;
  bool Has(std::string_view name) const { return forms_.find(name) != forms_.end(); }

 private:
  enum class Kind { None, Text, Float, Whole, Bool, Object, Texts, Numbers };
  struct Form {
    Kind kind;
    std::function<bool(Component&, const OperationArgument&)> call;  // false: an object of another class
  };

  template <class Owner>
  static Owner& As(Component& component) {
    return dynamic_cast<Owner&>(component);
  }

  template <class Value>
  static constexpr Kind KindOf() {
    if constexpr (std::is_same_v<Value, bool>)
      return Kind::Bool;
    else if constexpr (std::is_floating_point_v<Value>)
      return Kind::Float;
    else if constexpr (std::is_integral_v<Value> || std::is_enum_v<Value>)
      return Kind::Whole;
    else if constexpr (std::is_convertible_v<std::string, Value>)
      return Kind::Text;
    else if constexpr (std::is_same_v<Value, std::vector<std::string>>)
      return Kind::Texts;
    else if constexpr (std::is_same_v<Value, std::vector<double>>)
      return Kind::Numbers;
    else
      return Kind::Object;
  }

  // No object at all is taken, too.
  template <class Value>
  static bool Takes(const OperationArgument& argument) {
    if constexpr (KindOf<Value>() != Kind::Object)
      return true;
    else
      return !std::get<Ref<Object>>(argument) || Convert<Value>(argument);
  }
  static double Number(const OperationArgument& argument) {
    const int* whole = std::get_if<int>(&argument);
    return whole ? *whole : std::get<double>(argument);
  }

  template <class Value>
  static Value Convert(const OperationArgument& argument) {
    if constexpr (KindOf<Value>() == Kind::Bool)
      return std::get<bool>(argument);
    else if constexpr (KindOf<Value>() == Kind::Float)
      return static_cast<Value>(Number(argument));
    else if constexpr (KindOf<Value>() == Kind::Whole)
      return static_cast<Value>(std::llround(Number(argument)));
    else if constexpr (KindOf<Value>() == Kind::Text)
      return Value(std::get<std::string>(argument));
    else if constexpr (KindOf<Value>() != Kind::Object)
      return std::get<Value>(argument);
    else if constexpr (std::is_pointer_v<Value>)
      return dynamic_cast<Value>(std::get<Ref<Object>>(argument).Get());
    else
      return Value(dynamic_cast<typename Value::Target*>(std::get<Ref<Object>>(argument).Get()));
  }

  std::multimap<std::string, Form, std::less<>> forms_;
};

// Calls wired in a template or scene builder: "when this button is clicked, call Hide on that panel". A
// copied list calls the copies of targets that were copied with it.
class CallbackList {
 public:
  void Add(Component& target, std::string operation, OperationArgument argument = {});
  // A target that has gone is passed over; an unknown operation is logged. What is reported, such as a
  // slider's value, goes to operations that were added without an argument and take one.
  void Invoke(const OperationArgument& value = {}) const;
  bool IsEmpty() const { return calls_.empty(); }

 private:
  struct Call {
    Ref<Component> target;
    std::string operation;
    OperationArgument argument;
  };
  std::vector<Call> calls_;
};

}  // namespace Engine
