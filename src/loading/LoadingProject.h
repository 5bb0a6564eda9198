#pragma once
#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectEvents.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

namespace Mokura {

// The panel that covers an app scene while a project's objects are placed in it.
class LoadingProject final : public Component {
 public:
  Wired<SceneObject> loadingPanel{"loadingPanel"};
  Ref<Label> _progressPlacingObject, _nameObject;  // may be missing
  int totalObject = 0;

  void OnPlacingObjectTriggered(const ProjectEvents::PlacingObjectProgress& e);
  void OnLoadingFinished(const ProjectEvents::PlacingObjectFinished& e);
  void OnFinishLoadProjectTriggered(const BuildModeEvents::FinishLoadProjectEvent& e);
  void OpenLoadingPopupTriggered(const ProjectEvents::OpenLoadingPopup& e);
  void CloseLoadingPopupTriggered(const ProjectEvents::CloseLoadingPopup& e);
  void BackButton();  // back to the app that this one runs in

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("BackButton", &LoadingProject::BackButton);
  }

 private:
  void Show();
  void Hide();
  void FadeOut();
  bool HasPreviewAsset() const;  // one more object that the viewer loads after the project

  RoutineHandle show_, hide_;  // on their way
  PerLife<Tween> fade_;
};

}  // namespace Mokura
