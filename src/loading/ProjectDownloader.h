#pragma once
#include <string>

#include "backend/loading/ProjectDownloads.h"
#include "backend/records/RoomDB.h"
#include "core/events/ProjectEvents.h"
#include "engine/net/Http.h"
#include "engine/ui/Widgets.h"

namespace Mokura {

class BundleVersions;

// Makes a project ready to be shown: from its id to its file and all that it needs on this device. Raises
// ProjectEvents::OpenProject then. Without a network it opens what is here from the last time.
//
// One sits on the loading screen and hears ProjectEvents::LoadProject; each marker of the scanner has its
// own.
class ProjectDownloader : public Component {
 public:
  std::string projectID;

  // What shows the progress; all of it may be missing.
  Ref<SceneObject> initialProgress;     // until it is known what to download
  Ref<SceneObject> panelLoader;         // during the downloads
  Ref<Label> statusText, assetCounter;  // on it: what is downloaded, and "Downloading 1 of 3"
  Ref<Image> loaderImg;                 // a progress bar
  Ref<SceneObject>
      connectionErrorPanel;           // the project can't be opened; without it, nothing is said when offline
  Ref<SceneObject> velkProjectPanel;  // the project can be viewed, but not edited here
  Ref<Button> reloadBtn, viewProjectButton;

  // An empty id: the current project. A newer call takes the place of an opening under way.
  void LoadProject(const std::string& id);
  void OpenProjectLoadTriggered(const ProjectEvents::LoadProject& e);
  void ViewProjectFunction();

  void OnComponentCreated() override;

 private:
  using PMOKDataPtr = PmokLoader::PMOKDataPtr;

  Routine Open();
  // Its steps. What they find is written where the pointer leads: into Open, which waits for them.
  Routine FetchRecord(RoomDBPtr* found);
  Routine FetchFile(RoomDBPtr record, std::string versionHere, Result<PMOKDataPtr>* project);
  Routine AskStorage(std::string hostID, HttpResponse* reply);
  Result<bool> CanOpen(PMOKDataPtr project) const;  // null: the device's copy
  Routine FetchDependencies(PMOKDataPtr project);
  Routine GoOn();

  Routine Fetch(std::vector<ProjectDownloads::Download> downloads, int count,
                std::shared_ptr<BundleVersions> versions);
  void MakeCurrent(const RoomDBPtr& record);
  bool CanShow(const RoomDB& record) const;
  bool HasFile() const;  // the project's, on this device
  void ShowMissing();
  void ShowLoadError(const std::string& message);
  void ShowEnd(const Ref<SceneObject>& panel);
  static void SetActive(const Ref<SceneObject>& object, bool isActive);
  void LeaveFailedProject();
  bool IsInScanner() const;
  bool LeadsToScanner() const;

  PerLife<bool> initialized_;
  RoutineHandle opening_;
  PerLife<Subscription> message_;  // about the last failure
};

}  // namespace Mokura
