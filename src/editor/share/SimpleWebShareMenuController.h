#pragma once
#include "core/events/ShareEvents.h"
#include "editor/menus/EditorMenu.h"
#include "web/WebShareController.h"

namespace Mokura {
class ProjectManager;
}

namespace Mokura::Editor {

// Publishes the project, which has been saved before: shows the web application's page for it. The page can
// ask for the project's QR marker and for a thumbnail.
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
  void OnThumbnail(const ShareEvents::AddOrRemoveThumbnailEvent& event);
  void OnCapture(const ShareEvents::CaptureOrRecordEvent& event);

  Ref<ProjectManager> projectManager_;
};

SimpleWebShareMenuController& AddWebShareMenu(SceneObject& parent);

// Saves the project, of which the QR marker tells, and then shows the marker.
void OpenQRMarker(ProjectManager& projectManager);

}  // namespace Mokura::Editor
