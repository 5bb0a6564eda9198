/*
 * Pulses a mark on a scene's button when the selected object belongs to that scene. The start
 * event carries the object, whose owner ids are compared with the button's file id; the stop event
 * hides the mark. ShowLinkedMark and HideLinkedMark share one tween, which writes the mark's alpha
 * for as long as it runs.
 */
#include "editor/resting/SceneButtonEditSigns.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "core/project/PlacedObject.h"
#include "engine/ui/Widgets.h"
#include "viewer/scenes/SceneStrip.h"

namespace Mokura::Editor {

void SceneButtonEditSigns::OnFirstFrame() {
  HideLinkedMark();
  Listen(*this, &SceneButtonEditSigns::OnStartShowLinkedScene);
  Listen(*this, &SceneButtonEditSigns::OnStopShowLinkedScene);
}

void SceneButtonEditSigns::ShowLinkedMark() {
  // Hiding first kills a pulse that is still running, before its handle is overwritten below.
  HideLinkedMark();
  pulsingTween_ = Tween::Between(*this, 0.0f, 1.0f, 1, [this](float alpha) {
                    linkedMarkCanvasGroup->alpha = alpha;
                  }).SetLoops(-1, LoopType::Yoyo);
}

void SceneButtonEditSigns::HideLinkedMark() {
  pulsingTween_->Kill();
  // A killed tween may leave the alpha anywhere between 0 and 1, so it is set here.
  linkedMarkCanvasGroup->alpha = 0;
}

void SceneButtonEditSigns::OnStartShowLinkedScene(const SceneButtonEvents::StartShowLinkedScenes& event) {
  SceneObject* anchor = creationManager_ ? creationManager_->AnchorObject() : nullptr;
  if (!anchor || !event.Instance) return;
  // An object that is neither the anchor nor selected is ignored, and the mark stays as it was.
  if (event.Instance != anchor && !creationManager_->IsSelected(*event.Instance)) return;
  auto* creation = event.Instance->GetComponent<PlacedObject>();
  if (!creation) return;
  auto& owners = creation->SceneOwnerFileIds;
  bool isHere = std::find(owners.begin(), owners.end(), sceneButton->SceneFileId()) != owners.end();
  isHere ? ShowLinkedMark() : HideLinkedMark();
}

void AddEditSigns(Viewer::SceneButton& button) {
  auto& mark =
      AddElement(button.containerRT->Owner(), "LinkedMark").Fill().Owner().AddComponent<RoundedRect>();
  mark.color = {1, 0.6f, 0.1f};
  mark.radius = Viewer::thumbnailRadius;
  mark.borderWidth = 3;
  // The mark fills the button's container and would otherwise take the touches meant for the
  // button.
  mark.catchesTouches = false;
  auto& signs = button.Owner().AddComponent<SceneButtonEditSigns>();
  signs.sceneButton = button;
  signs.linkedMarkCanvasGroup = mark.Owner().AddComponent<CanvasGroup>();
}

}  // namespace Mokura::Editor
