/*
 * Holds what the menus for an object's contents have in common: filling in, keeping the object in
 * sight and recording changes for undo. Derived menus say what is edited and tie their controls to
 * it. A control's values go through Change, and the end of a touch or of typing calls EndStep,
 * which takes back a step that changed nothing. Use and OnFirstFrame must have run before the menu
 * is shown, as they set the manager and the view.
 */
#include "editor/contents/ContentMenu.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/events/UIEvents.h"
#include "editor/CreationManager.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "engine/ui/PointerEvent.h"

namespace Mokura::Editor {

void ContentMenu::Use(CreationManager& creationManager) { creationManager_ = creationManager; }

void ContentMenu::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  Listen(*this, &ContentMenu::OnSceneSet);
  Listen(*this, &ContentMenu::OnHistory<BuildModeEvents::UndoProcessedEvent>);
  Listen(*this, &ContentMenu::OnHistory<BuildModeEvents::RedoProcessedEvent>);
  // The object may now be in a second scene, and then the hint has to show.
  Own(Listen<BuildModeEvents::AddCreationToSceneEvent>([this](auto&) { Refresh(); }));
  // Menus under the same parent share one MovedView.
  view_ = Owner().Parent()->GetOrAddComponent<MovedView>();
  GetComponent<UIRect>()->Resized.Subscribe(*this, [this] {
    if (IsShown()) StartRoutine(KeepInSight());  // the device was turned
  });
}

// --- Coming and going

void ContentMenu::OnShow() {
  EditorMenu::OnShow();
  Raise(UIEvents::ShowNotchEvent());
  EndPlacing();
  Refresh();
  StartRoutine(KeepInSight());
  StartRoutine(OfferLetters());
}

// Who has a keyboard writes at once. Elsewhere one would cover half of the screen.
Routine ContentMenu::OfferLetters() {
  co_await NextFrame();  // by then they are there
  TextInput* letters = Letters();
  // Asked after the wait, as the menu may have been hidden meanwhile.
  if (!IsShown() || !letters || GetApp().Service<Device>().platform != Platform::Desktop) co_return;
  letters->Focus();
  letters->SelectAll();
}

// A new object's sheet lies above the bar that told where to tap, which must not come back.
void ContentMenu::EndPlacing() {
  // Read before the event, since closing that menu may change the state. It is then set back.
  CreationState state = creationManager_->CurrentState();
  Raise(MenuEvents::MenuCloseEvent{MenuIds::CreationMenu});
  if (creationManager_->CurrentState() != state) SetState(state);
}

void ContentMenu::OnHide() {
  EndStep();
  EditorMenu::OnHide();
  SetState(CreationState::Select);
}

void ContentMenu::OnClose(bool) {
  // The call is virtual, so a derived menu's own OnHide runs too. The view returns after that, on
  // closing; OnHide doesn't ask for it.
  OnHide();
  view_->Return();
}

void ContentMenu::AddHint(Parent parent) {
  hint_ = AddLabel(parent, "It changes in all its scenes.", TextLook::Small);
  hint_->Owner().SetActive(false);
}

void ContentMenu::Refresh() {
  // Fill may therefore rely on Edited() not being null.
  if (!IsShown() || !Edited()) return;
  Fill();
  auto* placed = Edited()->GetComponent<PlacedObject>();
  if (hint_) hint_->Owner().SetActive(placed && placed->SceneOwnerFileIds.size() > 1);
}

Routine ContentMenu::KeepInSight() {
  co_await NextFrame();  // by then the sheet has its size
  if (!IsShown()) co_return;
  Component* edited = Edited();
  Camera* camera = creationManager_->GetCurrentCamera();
  if (!edited) co_return OpenMenu(MenuIds::SimpleBuildMenu);  // such as after a preview
  if (!camera) co_return;
  view_->Show(*camera, edited->Owner(), FreePartOfScreen(panels.front()->Frame()), IsRead());
}

// The other scene may not show the object.
void ContentMenu::OnSceneSet(const CurrentSceneSetEvent& event) {
  // Setting the same scene again leaves the menu open.
  if (IsShown() && event.SceneInfoData != event.PreviousSceneInfoData) OpenMenu(MenuIds::SimpleBuildMenu);
}

// --- Changes

void ContentMenu::Tie(Slider& slider, Part<float> part) {
  slider.ValueChanged.Subscribe(*this, [this, part](float value) { Change(part, value); });
  auto& touch = slider.Owner().GetOrAddComponent<PointerSignals>();
  // A drag brings many values; letting go ends their common step.
  touch.Released.Subscribe(*this, [this](PointerEvent&) { EndStep(); });
}

void ContentMenu::Tie(TextInput& input, Part<std::string> part) {
  // Ends what another control may have left open, before typing starts.
  input.Selected.Subscribe(*this, [this](const std::string&) { EndStep(); });
  input.ValueChanged.Subscribe(*this, [this, part](const std::string& text) { Change(part, text); });
  input.EndEdit.Subscribe(*this, [this](const std::string&) { EndStep(); });
}

ActivityRecordPtr ContentMenu::Record(Component& edited) {
  auto* instance = edited.GetComponent<CreationInstance>();
  if (!instance) return nullptr;
  creationManager_->RecordCreationInstanceState(*instance);
  auto& steps = creationManager_->ActivityManager->UndoData();
  // EndStep later knows the step by this first record. Without a CreationInstance there is none.
  return steps.empty() ? nullptr : steps.back().front();
}

void ContentMenu::EndStep() {
  // Emptied first, so a second call, such as from OnHide after a release, does nothing.
  ActivityRecordPtr step = std::exchange(step_, nullptr);
  if (!step || !Edited() || hasChanged_()) return;
  auto& history = *creationManager_->ActivityManager;
  // Cancelling takes the last step, whichever it is. If another was recorded after this one, both
  // stay.
  bool isLast = !history.UndoData().empty() && history.UndoData().back().front() == step;
  if (isLast) history.CancelLastUndoData();
}

}  // namespace Mokura::Editor
