/*
 * Switches on/off controls, alone or in a group where one going on puts the others off. Clicks,
 * keys and setters all end in Set, which changes the state, shows it, switches the others off and
 * only then reports. Membership lies on both sides, in group_ and toggles_, and counts only where
 * the two agree.
 */
#include "engine/ui/Toggle.h"

#include "engine/scene/App.h"
#include "engine/ui/Theme.h"

namespace Engine {

void Toggle::OnComponentCreated() {
  if (group_) group_->Add(*this);
}

// The old group keeps its entry, which Toggles() skips. A toggle that joins while on wins, and the
// others go off without a report.
void Toggle::SetGroup(ToggleGroup* group) {
  group_ = Ref<ToggleGroup>(group);
  if (!group) return;
  group->Add(*this);
  if (isOn_) SwitchOthersOff(false);
}

void Toggle::Set(bool isOn, bool doesReport) {
  if (isOn == isOn_) return;
  if (!isOn && group_ && !group_->allowSwitchOff && group_->Active() == this) return;
  isOn_ = isOn;
  Show(!IsActiveAndEnabled());
  if (isOn) SwitchOthersOff(doesReport);
  Report(doesReport);
}

void Toggle::SwitchOthersOff(bool doesReport) {
  if (!group_) return;
  for (Toggle* other : group_->Toggles()) {
    if (other == this || !std::exchange(other->isOn_, false)) continue;
    other->Show(!other->IsActiveAndEnabled());
    other->Report(doesReport);
  }
}

void Toggle::Report(bool doesReport) {
  if (!doesReport) return;
  Ref<Toggle> self(this);  // a listener may destroy it
  ValueChanged.Raise(isOn_);
  if (self) OnValueChanged.Invoke(isOn_);
}

void Toggle::Show(bool isImmediate) {
  if (mark) mark->Owner().SetActive(isOn_);
  if (!knob) return;
  // The pivot moves with the anchor, so the knob ends flush with either side. It also tells the
  // next tween where to start when a click comes midway.
  auto place = [knob = knob, track = track](float share) {
    if (knob) {
      knob->SetAnchors({share, 0.5f}, {share, 0.5f});
      knob->SetPivot({share, 0.5f});
    }
    if (track) track->color = Lerp(CurrentTheme().line, CurrentTheme().accent, share);
  };
  move_->Kill();
  float side = isOn_ ? 1 : 0;
  if (isImmediate) return place(side);
  *move_ = Tween::Between(*this, knob->Pivot().x, side, 0.15f, place).IgnoreTimeScale();
}

void Toggle::HandleClick(PointerEvent&) {
  if (IsInteractable()) SetIsOn(!isOn_);
}

bool Toggle::HandleKey(const KeyPress& press) {
  if (press.isRepeat || (press.key != "Return" && press.key != "space")) return false;
  if (IsInteractable()) SetIsOn(!isOn_);
  // The key counts as used even while the toggle takes no input.
  return true;
}

void ToggleGroup::Add(Toggle& toggle) {
  // Drops dead entries and an earlier one of the same toggle, so none is listed twice.
  std::erase_if(toggles_, [&](auto& known) { return !known || known == &toggle; });
  toggles_.emplace_back(toggle);
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
  std::vector<Toggle*> toggles;
  for (auto& toggle : toggles_) {
    if (toggle && toggle->Group() == this && !toggle->IsDestroyed()) toggles.push_back(toggle.Get());
  }
  return toggles;
}

Toggle* ToggleGroup::Active() const {
  for (Toggle* toggle : Toggles()) {
    if (toggle->IsOn()) return toggle;
  }
  return nullptr;
}

void ToggleGroup::SetAllOff(bool doesReport) {
  // Set would otherwise refuse to switch off the active one.
  bool before = std::exchange(allowSwitchOff, true);
  for (Toggle* toggle : Toggles()) toggle->Set(false, doesReport);
  allowSwitchOff = before;
}

}  // namespace Engine
