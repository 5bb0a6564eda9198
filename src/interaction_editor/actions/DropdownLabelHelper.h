#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "interaction_editor/markup/TriggerModel.h"

namespace Mokura::InteractionEditor {

// The texts by which lists show values. Each value and each text occurs once.
template <class Value>
class LabelTable {
 public:
  struct Entry {
    Value value;
    std::string text;
  };

  LabelTable(std::initializer_list<Entry> entries) : entries_(entries) {}
  explicit LabelTable(std::vector<Entry> entries) : entries_(std::move(entries)) {}

  std::string TextOf(Value value) const {  // "" when it has none
    auto found = std::ranges::find(entries_, value, &Entry::value);
    return found == entries_.end() ? "" : found->text;
  }
  std::optional<Value> ValueOf(const std::string& text) const {  // of exactly that text
    auto found = std::ranges::find(entries_, text, &Entry::text);
    return found == entries_.end() ? std::nullopt : std::optional(found->value);
  }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  size_t size() const { return entries_.size(); }

 private:
  std::vector<Entry> entries_;
};

// What the trigger editor offers, in the order in which users see it. A value that has no text isn't offered
// for new triggers and actions.
struct DropdownLabelHelper {
  using Change = InteractionAction::Change;

  static const LabelTable<ActionType> ActionViewLabels;
  static const LabelTable<TriggerType> TriggerViewLabels;
  static const LabelTable<WrapMode> AnimationWrapMode;
  static const LabelTable<Ease> EasingLabels;
  static const LabelTable<Change> MoveChangeLabels, ScaleChangeLabels, RotateChangeLabels;
};

// Actions hold the play mode by its name: "Loop", "PingPong".
std::string WrapModeName(WrapMode mode);
WrapMode ParseWrapMode(const std::string& text);  // also a number; Default for any other text

}  // namespace Mokura::InteractionEditor
