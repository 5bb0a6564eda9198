#pragma once
#include "core/events/ProjectEvents.h"
#include "editor/menus/EditorMenu.h"

namespace Mokura {
class ProjectManager;
}

namespace Mokura::Editor {

class CreationManager;

// The open project: its name and dates, what can be done with all of it, and the way out of the editor.
class ProjectMenuController final : public EditorMenu {
 public:
  Wired<Label> projectName{"projectName"}, createdTime{"createdTime"}, updatedTime{"updatedTime"};
  Ref<Button> onScreenGuideButton;  // starts the tutorial
  Dialog saveQuestion;

  void Constructor(ProjectManager& projectManager, CreationManager& creationManager);

  void Save();
  void ResetCamera();
  void StartScreenGuide();
  void ShowSavePopup();  // asks before the editor is left
  void HideSavePopup();
  void SaveProject();  // and leave
  void CloseBuildMode();
  void AskBeforeAppEnds();  // the same question, above whatever is open; its answers close the window
  void OnBackPressed() override;

  void OnOpen(bool isImmediate) override;
  void OnResume() override {}  // follows each opening
  void OnClose(bool isImmediate) override;

  void OnComponentCreated() override;
  void OnFirstFrame() override;
  void OnAppQuit() override;

 private:
  void OnRoomDataLoaded();
  void ShowUpdatedTime();
  float Duration() const;
  void OnProjectCantBeLoaded(const ViewerEvents::ProjectCantBeLoaded& event);
  void OnNameUpdated(const ProjectEvents::ProjectNameUpdated& event);

  Ref<ProjectManager> projectManager_;
  Ref<CreationManager> creationManager_;
  double startTime_ = 0;  // of the editing
};

void AddProjectMenu(SceneObject& parent);

}  // namespace Mokura::Editor
