#pragma once
#include <functional>
#include <memory>
#include <string>

#include "backend/projects/CurrentProject.h"
#include "backend/projects/ProjectPictures.h"
#include "core/state/IPopupLayer.h"
#include "project/IInteractionCompiler.h"
#include "project/LoadGameSettings.h"

namespace Mokura {

// The editor's project: opens the current room's file into the model, and saves the model to that file.
class ProjectManager : public Component {
 public:
  using Done = std::function<void()>;

  RoomDB RoomData() const { return CurrentProject(); }
  Signal<> OnRoomDataUpdated;  // it was read, or its name was changed

  void Constructor(LoadGameSettings& settings, Ref<IInteractionCompiler> interactions) {
    settings_ = settings;
    interactions_ = interactions;
  }

  // --- Opening
  void InitializeProject(const std::string& projectID, const std::string& userID,
                         const std::string& updatedTime);
  void OnLoadData(const std::string& roomID, PmokLoader::PMOKDataPtr data);  // null: a new project
  void LoadData(PmokLoader::PMOKDataPtr data);                               // in place of what is open
  // The objects of a file's first scene, beside the project and not part of it.
  RoutineHandle LoadLocalData(const std::string& path) { return StartRoutine(IELoadLocalData(path)); }

  bool IsOpen() const;  // all of the project is there

  // --- Saving
  // Writes the project to the device. `onComplete` runs once the file is there; when it can't be written, the
  // user is told and the earlier file stays. `pmokSaveVersion` 0 keeps only what the oldest files can hold.
  void SaveGame(Done onComplete = {}, const std::string& popupText = "",
                int pmokSaveVersion = PmokLoader::DefaultPMOKVersion);
  // When no saving is under way any more: whoever leaves earlier would end it. Not when it fails meanwhile:
  // the user reads of that, and decides anew.
  void AfterSaving(Done next) { StartRoutine(IEAfterSaving(std::move(next))); }
  // To a file at a place of the user's choice, who is told how it went, or cancels it. Its disk may never
  // answer: what is saved later waits only until the project is packed.
  void SaveAsFile(const std::string& path);
  // The project as it is now, for a file that goes elsewhere: it holds the project's own pictures too.
  // Returns the packing, for any thread.
  std::function<Result<ProjectPictures::PackedFile>()> PackProject();
  // The project as a file in memory; it shares its records with the model.
  PmokLoader::PMOKDataPtr CompilePMOKData(int pmokVersion = PmokLoader::DefaultPMOKVersion);
  // Whoever exports a project does this first, as saving does. Its own pictures lie under its id: those of a
  // file from another project are copied, or fetched where the device has none. New scenes get their first
  // pictures. `prepared` gets the failure when there is no room for one.
  Routine PreparePictures(Result<void>* prepared);
  void RenameProject(const std::string& name, Done onFinish, Done onFail);
  // A further project like this one is now, of which nothing is saved by that. The user is told how it went.
  void Duplicate(const std::string& name) { saving_ = StartRoutine(IEDuplicate(saving_, name)); }
  std::string NameForCopy(const std::string& wanted = "") const;  // a free one

  const LoadGameSettings& GetLoadGameSettings() const { return settings_; }

  void OnFirstFrame() override;
  void OnComponentDestroyed() override;

 private:
  SceneProjectDataManager& Model() const { return *settings_.dataManager; }
  void BeginAnew(const Result<void>& isFree);  // the place for a new project
  void InitializeEmptyRoom();
  void LeaveWithMessage(const std::string& message);
  void HideSpinner();
  Routine IELoadLocalData(std::string path);
  Result<Bytes> EncodeProject(int pmokVersion);
  Picture TakeLastView() const;
  Routine CopyPictures();
  Routine IEDuplicate(RoutineHandle previous, std::string name);
  Routine StoreCopy(RoomDB record, Result<void>* stored);
  Routine RestorePictures(Result<void>* restored);
  Routine TakeNewPictures();
  void KnowFile();  // as it is now
  bool IsChangedElsewhere();
  void TakeRecord(const RoomDB& stored);
  void AskWhichToKeep(const std::function<void()>& save);
  Routine IEAfterSaving(Done next);
  // Returns the file's version.
  Routine WriteToDevice(int pmokVersion, Result<std::string>* version);
  struct UserFile;
  Routine IESaveAsFile(RoutineHandle previous, std::shared_ptr<UserFile> file);
  Routine IEWriteFile(std::shared_ptr<UserFile> file, ProjectPictures::PackedFile packed, Subscription ring);
  void TellOfFile(const std::string& message);
  Routine IESaveGame(RoutineHandle previous, int pmokVersion, Done onComplete, std::string popupText);

  LoadGameSettings settings_;
  Ref<IInteractionCompiler> interactions_;
  RoutineHandle saving_;         // the one that was started last
  RoutineHandle writing_;        // of a file for the user, once it is packed
  bool isSaved_ = false;         // by it, with nothing to tell the user
  int toldOfFiles_ = 0;          // how often the user was told of one that isn't as it should be
  std::string knownVersion_;     // of the project's file here, to notice what other windows do
  PmokLoader::MetaData origin_;  // the project under whose id the open file's pictures lie
};

}  // namespace Mokura
