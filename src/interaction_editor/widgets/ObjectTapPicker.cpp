/*
 * Lets one picker at a time turn a tap into a chosen object, with selection in the editor switched
 * off meanwhile. PickingTurns is shared by the app's pickers and numbers the pickings; just the
 * picker with the latest number may switch selection on again.
 */
#include "interaction_editor/widgets/ObjectTapPicker.h"

#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "engine/input/GestureKinds.h"
#include "engine/scene/App.h"
#include "ui/menus/BackKey.h"
#include "ui/panels/CursorManager.h"

namespace Mokura::InteractionEditor {

namespace {

// What all pickers of an app share.
struct PickingTurns {
  explicit PickingTurns(App&) {}
  Ref<ObjectTapPicker> latest;
  int turn = 0;
  bool isSelectionOff = false;
};

void AimPointer(bool isAiming) {
  using enum CursorManager::CursorType;
  CursorManager::Instance().SetCursor(isAiming ? Aiming : NotAiming);
}

}  // namespace

void ObjectTapPicker::OnFirstFrame() { Listen(*this, &ObjectTapPicker::OnTap); }

void ObjectTapPicker::Begin() {
  if (*isPicking_ || !IsActiveAndEnabled()) return;
  auto& turns = GetApp().Service<PickingTurns>();
  // Stop and not Cancel: selection stays off as the turn passes on.
  if (turns.latest) turns.latest->Stop();
  turns.latest = *this;
  // If picker A gets its tap in turn 1 and B begins turn 2 during A's wait, A compares 1 with 2
  // and leaves selection off.
  turn_ = ++turns.turn;
  if (!std::exchange(turns.isSelectionOff, true)) Raise(BuildModeEvents::AllowSelectionEvent{false});
  isPicking_ = true;
  AimPointer(true);
  back_ = CloseByBackKey(GetApp(), [this] { Cancel(); });
  OnPickingChanged.Raise(true);
}

void ObjectTapPicker::Toggle() {
  if (*isPicking_) return Cancel();
  Begin();
}

void ObjectTapPicker::Cancel() {
  Stop();
  AllowSelection();
}

void ObjectTapPicker::OnTap(const TapEvent& event) {
  auto* metaData = *isPicking_ ? event.Hit.GetComponent<ComponentMetaData>() : nullptr;
  if (!metaData) return;
  StartRoutine(AllowSelectionLater());
  Stop();
  OnPicked.Raise(*metaData);
}

void ObjectTapPicker::Stop() {
  // A picking ends just once, so a Cancel after a tap doesn't signal again.
  if (!std::exchange(*isPicking_, false)) return;
  AimPointer(false);
  back_->End();
  OnPickingChanged.Raise(false);
}

// The editor may still wait for a second tap before it selects what was tapped.
Routine ObjectTapPicker::AllowSelectionLater() {
  co_await RealSeconds(TapGesture().longestPause + 0.05);
  // The same picker may have begun anew during the wait; its turn would then match, so isPicking_
  // is asked too.
  if (!*isPicking_) AllowSelection();
}

void ObjectTapPicker::AllowSelection() {
  auto& turns = GetApp().Service<PickingTurns>();
  if (*turn_ != turns.turn || !std::exchange(turns.isSelectionOff, false)) return;
  Raise(BuildModeEvents::AllowSelectionEvent{true});
}

}  // namespace Mokura::InteractionEditor
