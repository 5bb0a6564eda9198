#pragma once
#include <vector>

#include "engine/ui/Control.h"

namespace Engine {

class ToggleGroup;

// On or off. Reports real changes, also those made from code.
class Toggle final : public Control, public ClickHandler {
 public:
  Signal<bool> ValueChanged;
  CallbackList OnValueChanged;  // calls wired by a template's builder

  bool IsOn() const { return isOn_; }
  void SetIsOn(bool isOn) { Set(isOn, true); }
  void SetIsOnQuietly(bool isOn) { Set(isOn, false); }

  Ref<UIRect> mark;  // active while it is on
  // A knob that stands at the left of its parent while off and at the right while on, and what lies below it.
  Ref<UIRect> knob;
  Ref<Graphic> track;

  ToggleGroup* Group() const { return group_.Get(); }
  void SetGroup(ToggleGroup* group);

  void OnComponentCreated() override;
  void OnFirstFrame() override { Show(true); }
  void HandleClick(PointerEvent&) override;
  bool HandleKey(const KeyPress& press) override;

 private:
  friend class ToggleGroup;
  void Set(bool isOn, bool doesReport);
  void SwitchOthersOff(bool doesReport);
  void Report(bool doesReport);
  void Show(bool isImmediate);

  bool isOn_ = false;
  Ref<ToggleGroup> group_;
  PerLife<Tween> move_;
};

// At most one of its toggles is on.
class ToggleGroup final : public Component {
 public:
  bool allowSwitchOff = false;  // else the one that is on stays so when it is clicked
  Toggle* Active() const;
  std::vector<Toggle*> Toggles() const;
  void SetAllOff(bool doesReport = true);

 private:
  friend class Toggle;
  void Add(Toggle& toggle);
  std::vector<Ref<Toggle>> toggles_;  // also former ones; each toggle knows its group
};

}  // namespace Engine
