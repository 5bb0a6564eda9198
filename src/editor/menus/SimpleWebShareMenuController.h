#pragma once
#include "core/events/ShareEvents.h"
#include "editor/menus/EditorMenu.h"
#include "web/WebShareController.h"

namespace Mokura {
class ProjectManager;
}

namespace Mokura::Editor {

// Publishes the project, which has been saved before: shows the web application's page for it.
class SimpleWebShareMenuController final : public EditorMenu {
 public:
  Wired<Web::WebShareController> webShareController{"webShareController"};

  void Constructor(ProjectManager& projectManager);

  void OnOpen(bool isImmediate) override;
  void OnClose(bool isImmediate) override;
  void OnPause() override {}
  void OnResume() override {}

  void OnFirstFrame() override;

 private:
  void OnGenerateQR(const ShareEvents::GenerateQREvent& event);

  Ref<ProjectManager> projectManager_;
};

void AddWebShareMenu(SceneObject& parent);

}  // namespace Mokura::Editor
