#pragma once
#include "core/events/AREvents.h"
#include "core/events/CameraEvents.h"
#include "editor/ar/IEditorAR.h"
#include "editor/menus/EditorMenu.h"
#include "editor/preview/EditorObjects.h"
#include "viewer/capture/CreationShare.h"
#include "web/WebShareController.h"

namespace Mokura::Editor {

// Takes the project's thumbnail for the publish page: what a frame in the middle of the screen shows of it,
// as the editor has it, as viewers see it, or in AR.
class CaptureMenuController final : public EditorMenu {
 public:
  enum View { InEditor, In3D, InAR };

  Wired<Viewer::CreationShare> creationShare{"creationShare"};
  Wired<Web::WebShareController> webShareController{"webShareController"};
  Wired<UIPanel> capturePanel{
      "capturePanel"};  // frame and shutter; not while the project looks for its place
  Wired<Button> captureButton{"captureButton"};
  Wired<ToggleGroup> views{"views"};
  Ref<SceneObject> sceneStrip;  // it would lie in the frame

  void Constructor(EditorObjects& editorObjects, Ref<IEditorAR> arManager);

  void Capture();
  void Leave();  // to the publish page
  void OnBackPressed() override { Leave(); }

  void OnOpen(bool isImmediate) override;
  void OnClose(bool isImmediate) override;
  void OnPause() override {}
  void OnResume() override {}
  void OnFirstFrame() override;
  void OnComponentDestroyed() override { EndSending(); }

 private:
  void Show(View view);
  void Send();
  void EndSending();
  void OnPlaced(const AREvents::ARPlaceObjectEvent& event);
  void OnViewMode(const CameraEvents::ChangeViewModeEvent& event);

  Ref<EditorObjects> editorObjects_;
  Ref<IEditorAR> arManager_;
  PerLife<Subscription> hiddenStrip_, hiddenAids_;
  bool isMenuOpened_ = false;
  bool isSending_ = false;
};

void AddCaptureMenu(SceneObject& parent, Web::WebShareController& publishPage);

}  // namespace Mokura::Editor
