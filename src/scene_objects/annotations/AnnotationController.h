#pragma once
#include "core/events/CameraEvents.h"
#include "engine/render/Camera.h"
#include "scene_objects/annotations/AnnotationManager.h"
#include "scene_objects/annotations/PanelPlacement.h"

namespace Mokura {

class AnnotationPanel;

// Keeps the panels of the annotation menu beside the selected annotation.
class AnnotationController : public Component {
 public:
  Ref<Camera> activeCamera;      // the main one unless set
  Ref<SceneObject> objectMover;  // the editor's handle for moving things; keeps its size on the screen

  void Constructor(AnnotationManager& manager) { this->manager = manager; }
  void HideAnnotation();  // it is no longer the one whose text is shown

  void OnFirstFrame() override;
  void OnLateUpdate() override;

 private:
  void OnCameraChanged(const CameraEvents::ChangeViewCameraEvent& event);
  void AdjustAnnotationPosition();
  void Place(AnnotationPanel& panel, UIRect* closeButton);
  void AdjustMover() const;

  Ref<AnnotationManager> manager;
  PanelPlacement placement_;
};

}  // namespace Mokura
