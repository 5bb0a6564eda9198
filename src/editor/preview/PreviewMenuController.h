#pragma once
#include <vector>

#include "core/events/AREvents.h"
#include "core/events/MenuEvents.h"
#include "editor/menus/EditorMenu.h"
#include "editor/preview/ModeSwitch.h"

namespace Mokura {
class AnnotationManager;
namespace Viewer {
class LandscapeManager;
}
}  // namespace Mokura

namespace Mokura::Editor {

class CreationManager;
class TransformTool;

// Shows the edited project in AR: a component, absent where that can't be done.
class IEditorAR {
 public:
  virtual ~IEditorAR() = default;
  virtual void SwitchMode(bool isAR) = 0;
  virtual void Reposition() = 0;  // looks for another place
};

// Plays the project as its viewers will see it, in 3D or in AR. What is only there for editing hides, and
// whatever happens to the objects is undone in the end.
class PreviewMenuController final : public EditorMenu {
 public:
  Wired<UIPanel> parentPanel{"parentPanel"}, modePanel{"modePanel"};
  Wired<UIPanel> closePanel{"closePanel"};  // until a mode is chosen
  Ref<UIPanel> recordPanel;                 // while it plays; may be missing
  Wired<ModeSwitch> modeSwitch{"modeSwitch"};
  Wired<Button> backButton{"backButton"}, closeButton{"closeButton"}, resetARButton{"resetARButton"};
  std::vector<Ref<SceneObject>> editorObjects;  // gizmos, grid and the like

  void Constructor(CreationManager& creationManager, TransformTool& transformTool,
                   AnnotationManager& annotationManager, Ref<Viewer::LandscapeManager> landscape,
                   Ref<IEditorAR> arManager);

  void PlayAnimation(bool playing);
  void ActivateEditorObjects(bool active);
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

  Ref<CreationManager> creationManager_;
  Ref<AnnotationManager> annotationManager_;
  Ref<IEditorAR> arManager_;
  std::vector<Ref<SceneObject>> hiddenObjects_;  // of the editor, since it plays
  bool isMenuOpened_ = false;
};

void AddPreviewMenu(SceneObject& parent);

}  // namespace Mokura::Editor
