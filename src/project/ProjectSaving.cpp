// How the editor's project is saved.
#include <filesystem>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "core/project/FilesBeingRead.h"
#include "core/utilities/Photographer.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/render/Graphics.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"
#include "project/ProjectManager.h"
#include "project/files/SceneCompiling.h"
#include "project/local/LocalCacher.h"
#include "project/local/ProjectPictures.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

using ProjectFile_V0::CompileGameSaveManager;

namespace {

void AddScene(PmokLoader::PMOKData& file, std::string fileId, GameSaveManagerPtr records) {
  file.sceneList.scenes.push_back(
      std::make_shared<PmokLoader::SceneFile>(PmokLoader::SceneFile{std::move(fileId), std::move(records)}));
}

int64_t ChangeOf(const std::string& file) {  // another number after each writing
  std::error_code error;
  return std::filesystem::last_write_time(file, error).time_since_epoch().count();
}

void AddThumbnails(PmokLoader::PMOKData& file, const SceneThumbnailManager& thumbnails) {
  for (auto& image : thumbnails.Images()) {
    file.imageList.files.push_back(std::make_shared<PmokLoader::ImageFile>(
        PmokLoader::ImageFile{EncodePng(image.texture->Pixels()), image.hash}));
  }
}

}  // namespace

PmokLoader::PMOKDataPtr ProjectManager::CompilePMOKData(int pmokVersion) {
  auto file = std::make_shared<PmokLoader::PMOKData>();
  file->pmokversion = pmokVersion;
  if (pmokVersion <= 0) {
    AddScene(*file, NewGuid(), CompileGameSaveManager(settings_));
    return file;
  }
  auto project = Model().GetProjectScene();
  if (!project) return file;
  if (interactions_) interactions_->ParseAndLoadTriggers(project->ProjectId);

  *file->sceneSettings = project->SceneSettings;
  file->sceneSettings->sceneInfos.clear();
  Model().RelabelIndices();
  for (auto& scene : project->SceneInfoList) {
    if (scene->SceneInfo->fileId.empty()) scene->SceneInfo->fileId = NewGuid();
    AddScene(*file, scene->SceneInfo->fileId, scene->SceneData);
    file->sceneSettings->sceneInfos.push_back(scene->SceneInfo);
  }
  file->scriptList.files = project->Scripts;
  if (roomData) *file->metadata = {.projectId = roomData->ID, .hostId = roomData->HostID};
  AddThumbnails(*file, Model().ThumbnailManager());
  return file;
}

Result<Bytes> ProjectManager::EncodeProject(int pmokVersion) try {
  if (pmokVersion > PmokLoader::DefaultPMOKVersion) {
    return Failure{"PMOK Version not supported. : " + std::to_string(pmokVersion)};
  }
  auto file = CompilePMOKData(pmokVersion);
  if (file->sceneList.scenes.empty()) return Failure{"there is no project to save"};
  return PmokLoader::EncodePmok(pmokVersion, *file);
} catch (const std::exception& failure) {
  return Failure{failure.what()};
}

Result<void> ProjectManager::WriteProject(const std::string& path, int pmokVersion) {
  auto file = EncodeProject(pmokVersion);
  return file ? Files::Write(path, *file) : file.AsFailure();
}

Result<std::set<std::string>> ProjectManager::ExportProject(const std::string& path) {
  auto file = EncodeProject(PmokLoader::DefaultPMOKVersion);
  if (!file) return file.AsFailure();
  auto packed =
      ProjectPictures::Pack(Model().GetProjectScene()->SceneInfoList, *file, roomData ? roomData->ID : "");
  auto written = packed ? Files::Write(path, packed->content) : packed.AsFailure();
  return written ? Result<std::set<std::string>>(packed->tooLarge) : written.AsFailure();
}

Routine ProjectManager::CopyPictures() {
  auto project = Model().GetProjectScene();
  if (!project || !roomData || origin_.projectId.empty() || origin_.projectId == roomData->ID) co_return;
  std::set<std::string> hashes;
  for (auto& scene : project->SceneInfoList) hashes.merge(ProjectPictures::Of(*scene->SceneData));
  PmokLoader::MetaData from = origin_;
  if (from.hostId.empty()) from.hostId = roomData->HostID;
  co_await ProjectPictures::Copy(from, roomData->ID, hashes);
}

// By them the user finds the scenes.
Routine ProjectManager::TakeFirstPictures() {
  constexpr double longestWait = 1.5;  // for what still fades in
  double latest = GetApp().Time().Now() + longestWait;
  co_await Until([this, latest] {
    return !Model().NeedsFirstPicture() || !Model().AreCreationsTweening() || GetApp().Time().Now() > latest;
  });
  Model().TakeFirstPicture();
  Model().KeepPictures();
}

// --- Another window may have the same project

void ProjectManager::RememberFile() {
  auto path = Locations::Instance().ProjectFile(projectID);
  if (path) knownFile_ = {*path, ChangeOf(*path)};
}

bool ProjectManager::IsFileChanged(const std::string& path) const {
  return path == knownFile_.path && Files::Exists(path) && ChangeOf(path) != knownFile_.change;
}

void ProjectManager::AskWhichToKeep(const std::function<void()>& save) {
  auto replace = [self = Ref(*this), save] {
    if (!self) return;
    self->RememberFile();
    save();
  };
  auto keepBoth = [self = Ref(*this), save] {
    if (!self || !self->roomData) return;
    self->origin_ = {.projectId = self->roomData->ID, .hostId = self->roomData->HostID};
    self->roomData->ID = NewGuid();
    self->roomData->CreatedTime = LocalTimeText();
    save();
  };
  WidgetProxy::Root().ShowPopup(
      "Another window has changed this project meanwhile. Saving would replace what was done there.",
      {PopupButton("Replace it", replace), PopupButton("Keep both", keepBoth), PopupButton("Cancel")});
}

namespace {

// Home shows the project as its maker saw it last. Empty where nothing draws, and in a scene without anything
// in it: then the picture from before says more.
Picture TakeLastView(const SceneProjectDataManager& model) {
  App& app = model.GetApp();
  if (!model.captureCamera || !app.Service<Graphics>().Device()) return {};
  auto project = model.GetProjectScene();
  auto scene = project ? project->CurrentScene() : nullptr;
  if (scene && SceneProjectDataManager::IsEmpty(*scene)) return {};
  return app.Service<Photographer>().Draw(*model.captureCamera, 480, 360, Layer::AllButTools);
}

}  // namespace

void ProjectManager::SaveGame(Done onComplete, const std::string& popupText, int pmokSaveVersion) {
  saving_ = StartRoutine(IESaveGame(saving_, pmokSaveVersion, std::move(onComplete), popupText));
}

Routine ProjectManager::IEAfterSaving(Done next) {
  while (saving_.IsRunning()) co_await EndOf(saving_);  // another one may have followed
  next();
}

Routine ProjectManager::IESaveGame(RoutineHandle previous, int pmokVersion, Done onComplete,
                                   std::string popupText) {
  co_await EndOf(previous);
  auto& module = Backend::Instance().GameDataModule;
  if (RoomDBPtr room = module ? module->CurrentRoom() : nullptr) projectID = room->ID;
  auto place = Backend::Instance().KeepPlace(projectID);
  Ref<IPopupLayer> popups = GetApp().Bindings().Find<IPopupLayer>();
  auto show = [&](float posY, const char* usualText) {
    if (popups) popups->ShowSpinner(0, posY, popupText.empty() ? usualText : popupText, true);
  };
  // It goes in any case, also when the app scene is left meanwhile.
  Subscription spinner([popups] {
    if (popups) popups->HideSpinner();
  });
  if (auto target = Locations::Instance().ProjectFile(projectID); target && IsFileChanged(*target)) {
    co_return AskWhichToKeep([self = Ref(*this), onComplete, popupText, pmokVersion] {
      if (self) self->SaveGame(onComplete, popupText, pmokVersion);
    });
  }
  show(-40, "Saving data");
  co_await NextFrame();  // packing takes a moment in which nothing is drawn
  show(0, "Compressing Project");
  co_await NextFrame();
  co_await Until([this] { return !GetApp().Service<FilesBeingRead>().AreThereAny(); });
  co_await CopyPictures();
  co_await TakeFirstPictures();

  auto path = Locations::Instance().ProjectFile(projectID);
  auto file = path ? EncodeProject(pmokVersion) : path.AsFailure();
  RoomDB record = roomData ? *roomData : RoomDB();
  record.ID = projectID;
  record.UpdatedTime = LocalTimeText();
  record.Sync = false;
  Picture view = TakeLastView(Model());
  // The record comes first: from then on the servers' file can't take the place of this one.
  auto write = [path, file, record, view, place]() -> Result<void> {
    if (!file) return file.AsFailure();
    auto recorded = LocalCacher::SaveRecord(record);
    auto written = recorded ? Files::Write(*path, *file) : recorded;
    return written && !view.IsEmpty() ? LocalCacher::SaveThumbnail(record.ID, view) : written;
  };
  Result<void> written = co_await InBackground(write);
  spinner.End();
  if (written) {
    if (roomData) *roomData = record;
    RememberFile();
    if (onComplete) onComplete();
    co_return;
  }
  Logger::Error("the project can't be saved: " + written.Error());
  if (popups) {
    popups->HidePopup();
    popups->ShowNotice(file ? "Error Compress\nThe project can't be written. Is there room on the disk?"
                            : "Error Compress: " + file.Error());
  }
}

// The name is the device's; the servers learn of it when the project is uploaded.
void ProjectManager::RenameProject(const std::string& name, Done onFinish, Done onFail) {
  auto finish = [self = Ref(*this), name, onFinish] {
    if (!self) return;
    if (self->roomData) self->roomData->Name = name;
    self->OnRoomDataUpdated.Raise();
    if (onFinish) onFinish();
  };
  auto fail = [onFail](const std::string& message) {
    Logger::Error("the project can't be renamed: " + message);
    if (onFail) onFail();
  };
  Backend& backend = Backend::Instance();
  if (roomData) projectID = roomData->ID;
  auto record = Locations::Instance().ProjectRecord(projectID);
  bool isNew = roomData && record && !Files::Exists(*record);  // it was never saved
  if (auto saved = isNew ? LocalCacher::SaveRecord(*roomData) : Result<void>(); !saved) {
    return fail(saved.Error());
  }
  backend.UpdateLocalProjectName(projectID, name, finish, fail);
}

}  // namespace Mokura
