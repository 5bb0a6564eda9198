#pragma once
#include <string>

#include "core/Engine.h"
#include "core/events/UIEvents.h"
#include "engine/animation/Animator.h"
#include "viewer/loader/EditorManager.h"

namespace Mokura::Viewer {

// Runs the viewer's app scene: has the project loaded, and knows the ways out.
class CreationViewerManager final : public Component {
 public:
  Ref<SceneObject> loadingPanel;  // may be missing; goes when the project is loaded
  Ref<Animator> LoadingAnimator;  // may be missing
  // The current project, where it was read already; else it comes from its file on the device.
  IEditorManager::PMOKDataPtr project;

  void SetBackToEditor();               // the home screen goes on to the editor then
  void GoBack();                        // closes what is open; else leads home
  void ChangeScene(std::string scene);  // "WebInterface": back to the app that this one is built into
  void BackToPreviousScene();
  void CreationViewerAnalytics();

  void OnFirstFrame() override;
  void OnAppQuit() override;
  static void DescribeOperations(OperationTable& table);

 private:
  Routine IEStart();
  void OnLoaderProgress(const UIEvents::ShowHideLoaderPanel& event);
  void HidePanel();
  float SecondsInUse() const;

  Ref<EditorManager> editorManager_;
  double startTime_ = 0;  // when the project was there
};

}  // namespace Mokura::Viewer
