#pragma once
#include "core/Engine.h"
#include "core/events/CameraEvents.h"
#include "core/project/EditorHub.h"
#include "engine/render/Camera.h"
#include "interactions/InteractionMachine.h"
#include "interactions/TapReactions.h"
#include "scene_objects/annotations/AnnotationManager.h"

namespace Mokura::Interactions {

// Hears the user's taps on a project, pressed and released in place with no control over it, and tells all
// that reacts to them: the programs, what does something by itself, and whoever picks objects in the editor.
class IMRaycaster final : public Component {
 public:
  Ref<Camera> targetCamera;            // the one that shows the objects
  uint32_t objectLayers = Layer::All;  // what the programs hear of
  Wired<InteractionMachine> interactionMachine{"interactionMachine"};

  void Constructor(Ref<IEditorHub> editor, Ref<AnnotationManager> annotations) {
    editor_ = editor;
    annotations_ = annotations;
  }

  void OnFirstFrame() override;

 private:
  void Press(Vec2 point);
  void TapPressed();
  void OnViewCameraChanged(const CameraEvents::ChangeViewCameraEvent& event) { targetCamera = event.Camera; }

  Ref<IEditorHub> editor_;
  Ref<AnnotationManager> annotations_;
  // What was there when the finger went down: things may move away meanwhile.
  Ref<SceneObject> pressed_;
  TapReactions reactions_;
};

}  // namespace Mokura::Interactions
