#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Regex.h"
#include "interaction_editor/markup/TriggerModel.h"

namespace Mokura::InteractionEditor {

// Turns actions of one kind into a line of Lua and reads them back:
//   Coroutine.start(Scene.change,{"scene-2",0.5})
class BaseActionParser {
 public:
  // One argument of the Lua function.
  struct Argument {
    std::string pattern;
    std::function<std::string(const InteractionAction&)> write;
    std::function<void(InteractionAction&, const std::string*& groups)> read;  // steps over what it takes
    bool isNewer = false;                                                      // older lines end before it
  };

  virtual ~BaseActionParser() = default;
  const std::string& GetMethodName() const { return methodName_; }
  ActionType GetActionType() const { return type_; }

  std::string ToString(const InteractionAction& action) const;  // without a newline
  // From the table with the arguments; null when a user has given it another shape.
  std::optional<InteractionAction> ToAction(const std::string& parameters) const;

 protected:
  BaseActionParser(ActionType type, std::string methodName, std::vector<Argument> arguments);

 private:
  ActionType type_;
  std::string methodName_;
  std::vector<Argument> arguments_;
  Regex pattern_;
};

struct SceneChangeActionParser final : BaseActionParser {
  SceneChangeActionParser();
};
struct PlayAnimationActionParser final : BaseActionParser {
  PlayAnimationActionParser();
};
struct PlayAnimationUIDActionParser final : BaseActionParser {
  PlayAnimationUIDActionParser();
};
struct TweenPositionActionParser final : BaseActionParser {
  TweenPositionActionParser();
};
struct TweenRotationActionParser final : BaseActionParser {
  TweenRotationActionParser();
};
struct TweenScaleActionParser final : BaseActionParser {
  TweenScaleActionParser();
};
struct TweenPositionUIDActionParser final : BaseActionParser {
  TweenPositionUIDActionParser();
};
struct TweenRotationUIDActionParser final : BaseActionParser {
  TweenRotationUIDActionParser();
};
struct TweenScaleUIDActionParser final : BaseActionParser {
  TweenScaleUIDActionParser();
};

namespace ActionParser {

// From a line of Lua; null when it isn't the call of an action.
std::optional<InteractionAction> ToAction(const std::string& line);
std::string ToString(const InteractionAction& action);  // without a newline; "" for a kind that has no parser

}  // namespace ActionParser

}  // namespace Mokura::InteractionEditor
