#pragma once
#include "core/events/AREvents.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/CameraEvents.h"
#include "core/events/MenuEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "editor/ar/IEditorAR.h"
#include "editor/menus/EditorMenu.h"
#include "editor/preview/EditorObjects.h"
#include "editor/preview/ModeSwitch.h"
#include "editor/preview/ObjectStates.h"
#include "viewer/loader/ScenePhysics.h"

namespace Mokura {
class AnnotationManager;
}

namespace Mokura::Editor {

class CreationManager;

// Plays the project as its viewers will see it, in 3D or in AR. What is only there for editing hides, and
// whatever happens to the objects is undone in the end.
class PreviewMenuController final : public EditorMenu {
 public:
  Wired<UIPanel> parentPanel{"parentPanel"}, modePanel{"modePanel"};
  Wired<UIPanel> closePanel{"closePanel"};  // until a mode is chosen
  Ref<UIPanel> recordPanel;                 // while it plays; may be missing
  Wired<ModeSwitch> modeSwitch{"modeSwitch"};
  Wired<Button> backButton{"backButton"}, closeButton{"closeButton"}, resetARButton{"resetARButton"};

  void Constructor(CreationManager& creationManager, AnnotationManager& annotationManager,
                   EditorObjects& editorObjects, Viewer::ScenePhysics& physics, Ref<IEditorAR> arManager);

  void PlayAnimation(bool playing);
  void OnBackPressed() override;

  void OnOpen(bool isImmediate) override;
  void OnResume() override {}
  void OnClose(bool) override { Leave(); }
  void OnPause() override { Leave(); }
  void OnFirstFrame() override;

 private:
  void Play(bool isAR, bool isImmediate);
  void Leave();
  void ShowSceneFromRecords();
  void OnPlaced(const AREvents::ARPlaceObjectEvent& event);
  void OnPhysicsInactive(const BuildModeEvents::PhysicsInactiveEvent&);
  void OnSceneSet(const CurrentSceneSetEvent& event);
  void OnViewMode(const CameraEvents::ChangeViewModeEvent& event);

  Ref<CreationManager> creationManager_;
  Ref<AnnotationManager> annotationManager_;
  Ref<IEditorAR> arManager_;
  Ref<EditorObjects> editorObjects_;
  Ref<Viewer::ScenePhysics> physics_;  // runs the machines that are tapped
  ObjectStates states_;                // since the menu is open
  PerLife<Subscription> hidden_;       // what is only for editing, since it plays
  bool isMenuOpened_ = false;
  bool isPlaying_ = false;
};

void AddPreviewMenu(SceneObject& parent);

}  // namespace Mokura::Editor
