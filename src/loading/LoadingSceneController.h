#pragma once
#include "core/Engine.h"
#include "core/events/ProjectEvents.h"
#include "engine/ui/Button.h"

namespace Mokura {

// Runs the loading screen: has the current project opened and goes on to GameStatic::NextScene.
class LoadingSceneController final : public Component {
 public:
  Ref<Button> _closeButton;  // back to the web page

  void ShowBackButton(const ProjectEvents::ShowCloseButton& e);
  void BackButton();
  void OpenProjectTriggered(const ProjectEvents::OpenProject& e);

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("BackButton", &LoadingSceneController::BackButton);
  }
};

}  // namespace Mokura
