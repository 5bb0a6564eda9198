/*
 * Resizes a box with its toggle, between the size it starts with and one that differs by the sizes
 * of the listed objects. Initialization measures both; a change of orientation puts the box back
 * and measures again at the end of the frame.
 */
#include "ui/resting/ToggleExpand.h"

#include "core/device/DeviceChange.h"
#include "ui/motion/RectTweens.h"
#include "ui/resting/ReactiveUI.h"

namespace Mokura {

namespace {

Routine AtEndOfFrame(std::function<void()> action) {
  co_await EndOfFrame();
  action();
}

}  // namespace

void ToggleExpand::OnFirstFrame() {
  Initialization();
  ActivateObjects(toggle->IsOn());
  toggle->ValueChanged.Subscribe(*this, [this](bool isOn) { OnToggleValueChanged(isOn); });
  DeviceChange::OnOrientationChange.Subscribe(*this, [this](ScreenOrientation) {
    resize_->Kill();
    rectTransform->SetSizeDelta(initialSize_);
    StartRoutine(AtEndOfFrame([this] { Initialization(); }));
  });
}

void ToggleExpand::Initialization() {
  auto* places = rectTransform->GetComponent<ReactiveUI>();
  bool isPlaced = places && places->CurrentTransform();
  initialSize_ = isPlaced ? places->CurrentTransform()->SizeDelta() : rectTransform->SizeDelta();
  targetSize_ = initialSize_;
  int axis = expandType == ExpandType::Width ? 0 : 1;
  for (auto& object : objectsToEnable) {
    // A box 100 high with objects of 30 and 20 gets the target 150 for Expand and 50 for Hide.
    targetSize_[axis] += toggleType == ToggleType::Hide ? -object->Size()[axis] : object->Size()[axis];
  }
}

void ToggleExpand::ActivateObjects(bool value) {
  for (auto& object : objectsToEnable) object->Owner().SetActive(value);
}

void ToggleExpand::OnToggleValueChanged(bool value) {
  // Hide turns the meaning round: switching the toggle on makes the objects go.
  bool doesShow = value != (toggleType == ToggleType::Hide);
  resize_->Kill();
  if (!doesShow) ActivateObjects(false);
  resize_ = TweenSizeDelta(*rectTransform, value ? targetSize_ : initialSize_, 0.25f);
  // Objects appear once the box has grown to hold them, while those that go are switched off
  // before it shrinks.
  if (doesShow) resize_->OnComplete([this] { ActivateObjects(true); });
}

}  // namespace Mokura
