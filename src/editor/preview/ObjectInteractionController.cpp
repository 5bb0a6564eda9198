/*
 * Shows the interact button while something plays and the app holds an interactive object, and
 * turns its clicks into InteractObjectEvent. Play events set isPlaying_; when objects come or go,
 * the same check is repeated with the stored value.
 */
#include "editor/preview/ObjectInteractionController.h"

#include "core/events/EventManager.h"
#include "core/project/ObjectActions.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

void ObjectInteractionController::OnFirstFrame() {
  Own(Listen<BuildModeEvents::PlayModeEvent>([this](auto& event) { ShowButton(event.IsPlaying); }));
  Own(Listen<MarkerScanEvents::MarkerPlayEvent>([this](auto& event) { ShowButton(event.IsPlaying); }));
  // Scenes bring them and take them away; who announces it is still on its way.
  auto look = [this](auto&) { After(0, [this] { ShowButton(isPlaying_); }); };
  Own(Listen<BuildModeEvents::InteractiveObjectInstantiatedEvent>(look));
  Own(Listen<BuildModeEvents::InteractiveObjectDestroyedEvent>(look));
  interactButton->Clicked.Subscribe(*this, [this] { OnInteractButton_OnClick(); });
  ShowButton(false);
}

void ObjectInteractionController::OnInteractButton_OnClick() {
  Raise(BuildModeEvents::InteractObjectEvent());
}

void ObjectInteractionController::ShowButton(bool isPlaying) {
  isPlaying_ = isPlaying;
  // The search is skipped when nothing plays, and its result is not kept, so each change needs
  // another call.
  interactButton->Owner().SetActive(isPlaying && GetApp().FindComponent<IInteractiveObject>());
}

}  // namespace Mokura::Editor
