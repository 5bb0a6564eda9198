/*
 * Pulses a mark on a scene's button while the editor shows where the selected object is used. A
 * start event is first checked against the selection; then the object's list of owning scenes is
 * searched for this button's file id, which either starts the pulse or hides the mark. A stop
 * event hides it as well.
 */
#include "viewer/scenes/SceneButtonEditSigns.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "core/project/PlacedObject.h"

namespace Mokura::ProjectSceneSystem {

void SceneButtonEditSigns::OnCheckWiring(WiringCheck& check) const {
  check.Need("sceneButton", sceneButton);
  check.Need("linkedMarkCanvasGroup", linkedMarkCanvasGroup);
}

void SceneButtonEditSigns::OnFirstFrame() {
  HideLinkedMark();
  auto& events = Qvx::Events::EventManager::Instance();
  events.AddListener(*this, &SceneButtonEditSigns::OnStartShowLinkedScene);
  events.AddListener(*this, &SceneButtonEditSigns::OnStopShowLinkedScene);
}

void SceneButtonEditSigns::ShowLinkedMark() {
  HideLinkedMark();
  // Each pass takes one second, up to 1 and then back to 0, and repeats without end until
  // HideLinkedMark kills the tween.
  pulsingTween_ = Tween::Between(*this, 0.0f, 1.0f, 1, [this](float alpha) {
                    linkedMarkCanvasGroup->alpha = alpha;
                  }).SetLoops(-1, LoopType::Yoyo);
}

void SceneButtonEditSigns::HideLinkedMark() {
  // Killed before alpha is cleared, or the next step of the tween would light the mark again.
  pulsingTween_->Kill();
  linkedMarkCanvasGroup->alpha = 0;
}

void SceneButtonEditSigns::OnStartShowLinkedScene(const SceneButtonEvents::StartShowLinkedScenes& event) {
  SceneObject* anchor = creationManager_ ? creationManager_->AnchorObject() : nullptr;
  if (!anchor || !event.Instance) return;
  // Events for objects outside the selection leave the mark as it was.
  if (event.Instance != anchor && !creationManager_->IsSelected(*event.Instance)) return;
  auto* creation = event.Instance->GetComponent<BuildMode::PlacedObject>();
  if (!creation) return;
  auto& owners = creation->SceneOwnerFileIds;
  bool isHere = std::find(owners.begin(), owners.end(), sceneButton->SceneFileId()) != owners.end();
  isHere ? ShowLinkedMark() : HideLinkedMark();
}

}  // namespace Mokura::ProjectSceneSystem
