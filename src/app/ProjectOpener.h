#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "backend/Locations.h"
#include "backend/records/RoomDB.h"
#include "core/Engine.h"
#include "core/project/PmokLoader.h"
#include "engine/base/Result.h"
#include "engine/events/Subscription.h"
#include "engine/scene/Routine.h"
#include "project/IProjectEditing.h"

namespace Engine {
class App;
}

namespace Mokura {

class GuestProject;

// The ways to a project. Each leads to the viewer or the editor, and from there back to the home screen. An
// app service.
class ProjectOpener final : public IProjectEditing {
 public:
  using PMOKDataPtr = PmokLoader::PMOKDataPtr;

  explicit ProjectOpener(App& app);

  static std::vector<std::string> Samples();  // files that came with the app
  static Result<PMOKDataPtr> ReadFile(const std::string& path);

  // A file from anywhere, which stays where it is.
  void OpenFile(const std::string& path, PMOKDataPtr project);
  void ChooseFile() override;  // by the user, who may also edit a copy of it
  // By its id, through the loading screen: from the servers or, without them, as this device knows it.
  void ViewProject(const std::string& id);

  // --- To the editor, which works on the device's projects only
  void CreateProject() override;
  void EditProject(const std::string& id) override;  // of a sample: a copy
  // A file from elsewhere stays as it is: a copy of it becomes one of the user's projects. Where that is
  // among them already and differs, the user is asked. Of a sample, and of another account's project,
  // everybody gets one of their own.
  Result<void> EditFile(const std::string& path);
  // Samples were once changed in their own place: these become projects like others. Any thread.
  static void SeparateChangedSamples(const Locations& where = Locations::Instance());

  std::function<void()> atStart;  // what the home screen does first, instead of showing itself

  // For the viewer: what was read from a file; null when it has to take the device's own.
  PMOKDataPtr TakeProject() { return std::exchange(project_, nullptr); }

 private:
  Routine IEOpenFile(std::string path, PMOKDataPtr project);
  Routine IEBringFile(std::string path);
  void AskWhatFor(const std::string& path, const PMOKDataPtr& project);
  void AskWhichToKeep(const std::string& path, PMOKDataPtr project, const std::string& id,
                      const std::string& name);
  void Edit(const std::string& id);  // one that is on the device
  void EditCopy(const std::string& path, PMOKDataPtr project, const std::string& id, const std::string& name);
  Routine IEEditCopy(std::string path, PMOKDataPtr project, RoomDB record);

  App& app_;
  PMOKDataPtr project_;
  std::shared_ptr<GuestProject> guest_;    // while the viewer shows it
  std::shared_ptr<GuestProject> brought_;  // has the file that the user has chosen, until it is open
  Subscription onSceneLoaded_;
  RoutineHandle waiting_;  // for a file, or its pictures
};

}  // namespace Mokura
