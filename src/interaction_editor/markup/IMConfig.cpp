/*
 * Holds the one list of trigger parsers and the one list of action parsers, and looks up in the
 * latter by method name or by type. Both lists are made at their first use and then stay, so the
 * plain pointers that the lookups return remain valid while the program runs. The views, in
 * contrast, are made anew at each request. A new kind of action needs an entry in ActionParsers
 * and a case in GetActionView.
 */
#include "interaction_editor/markup/IMConfig.h"

#include <algorithm>

#include "interaction_editor/actions/SceneActionViews.h"
#include "interaction_editor/actions/TweenActionViews.h"

namespace Mokura::InteractionEditor {

namespace {

template <class Base, class... Parsers>
std::vector<std::unique_ptr<Base>> MakeAll() {
  std::vector<std::unique_ptr<Base>> parsers;
  (parsers.push_back(std::make_unique<Parsers>()), ...);
  // The fold over the comma runs from left to right, so the list has the order of the template
  // arguments.
  return parsers;
}

// One search for both keys: Value is what the getter returns, and the parameter drops its const
// and reference. The comparison is exact, including case.
template <class Value>
const BaseActionParser* Find(Value (BaseActionParser::*property)() const,
                             const std::remove_cvref_t<Value>& value) {
  for (auto& parser : IMConfig::ActionParsers()) {
    // unique_ptr has no ->* operator, hence the get().
    if ((parser.get()->*property)() == value) return parser.get();
  }
  return nullptr;
}

}  // namespace

const std::vector<std::unique_ptr<TriggerParser>>& IMConfig::TriggerParsers() {
  static const auto parsers =
      MakeAll<TriggerParser, TapTriggerParser, StartTriggerParser, TapUIDTriggerParser>();
  return parsers;
}

// Being made on demand, the parsers find the pattern strings of ActionParsers.cpp ready, provided
// that nothing calls this while globals are still being initialized.
const std::vector<std::unique_ptr<BaseActionParser>>& IMConfig::ActionParsers() {
  static const auto parsers =
      MakeAll<BaseActionParser, SceneChangeActionParser, PlayAnimationActionParser, TweenPositionActionParser,
              TweenRotationActionParser, TweenScaleActionParser, TweenPositionUIDActionParser,
              PlayAnimationUIDActionParser, TweenScaleUIDActionParser, TweenRotationUIDActionParser>();
  return parsers;
}

const BaseActionParser* IMConfig::FindActionParser(const std::string& methodName) {
  return Find(&BaseActionParser::GetMethodName, methodName);
}

const BaseActionParser* IMConfig::FindActionParser(ActionType type) {
  return Find(&BaseActionParser::GetActionType, type);
}

// A trigger type missing here counts as one without an object.
bool IMConfig::TriggerHasInput(TriggerType type) {
  return type == TriggerType::OnTap || type == TriggerType::OnTapUID;
}

// The caller owns the view and has to expect null.
std::unique_ptr<BaseActionView> IMConfig::GetActionView(ActionType type) {
  switch (type) {
    case ActionType::SwitchScene:
      return std::make_unique<SwitchSceneActionView>();
    case ActionType::Move:
      return std::make_unique<TweenPositionActionView>();
    case ActionType::Rotate:
      return std::make_unique<TweenRotationActionView>();
    case ActionType::Scale:
      return std::make_unique<TweenScaleActionView>();
    case ActionType::PlayAnimation:
      return std::make_unique<PlayAnimationActionView>();
    case ActionType::MoveByUID:
      return std::make_unique<TweenPositionUIDActionView>();
    case ActionType::PlayAnimationByUID:
      return std::make_unique<PlayAnimationUIDActionView>();
    case ActionType::ScaleByUID:
      return std::make_unique<TweenScaleUIDActionView>();
    case ActionType::RotateByUID:
      return std::make_unique<TweenRotationUIDActionView>();
    default:
      return nullptr;
  }
}

}  // namespace Mokura::InteractionEditor
