#include "app/ProjectOpener.h"

#include <filesystem>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "core/events/EventManager.h"
#include "core/events/WebviewEvents.h"
#include "core/project/NameUtility.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/OpenProject.h"
#include "core/state/Resources.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Storage.h"
#include "engine/text/RichText.h"
#include "project/composition/LoadViewer.h"
#include "project/local/LocalCacher.h"
#include "project/local/LocalProjectLoader.h"
#include "project/local/ProjectPictures.h"
#include "site/Accounts.h"
#include "site/Publications.h"
#include "ui/popups/WidgetProxy.h"
#include "web/WebInterface.h"

namespace Mokura {

std::vector<std::string> ProjectOpener::Samples() {
  std::vector<std::string> samples = Files::List(Resources::Path("sampleProjects"));
  std::erase_if(samples, [](auto& path) { return !path.ends_with(".pmok"); });
  return samples;
}

Result<ProjectOpener::PMOKDataPtr> ProjectOpener::ReadFile(const std::string& path) {
  auto file = Files::Read(path);
  if (!file) return file.AsFailure();
  auto project = PmokLoader::Read(*file);
  if (!project) return Failure{path + " is no project file: " + project.Error()};
  // Any zip file can be read.
  if ((*project)->sceneList.scenes.empty() && (*project)->pmokversion == 0)
    return Failure{path + " is no project file"};
  return project;
}

void ProjectOpener::OpenFile(const std::string& path, PMOKDataPtr project) {
  auto room = std::make_shared<RoomDB>();
  room->Name = std::filesystem::path(path).stem();
  if (project->metadata) {
    room->ID = project->metadata->projectId;
    room->HostID = project->metadata->hostId;
  }
  if (!Storage::IsPlainName(room->ID)) room->ID = room->Name;
  if (auto unpacked = ProjectPictures::Unpack(path, room->ID); !unpacked) Logger::Error(unpacked.Error());
  Mokura::OpenProject({.projectId = room->ID});
  Backend::Instance().GameDataModule->SetCurrentRoom(room);
  project_ = std::move(project);
  app_.LoadScene(GameStatic::NextScene);
}

void ProjectOpener::ChooseFile() {
  app_.Service<FileDialogs>().Show(OpenProjectDialog(), [this](std::optional<std::string> path) {
    if (path) AskWhatFor(*path);
  });
}

void ProjectOpener::AskWhatFor(const std::string& path) {
  auto project = ReadFile(path);
  if (!project) return WidgetProxy::Root().ShowNotice(project.Error());
  auto look = [this, path, project] {
    Web::WebInterface::Instance().Hide();
    OpenFile(path, *project);
  };
  auto edit = [this, path] {
    auto opened = EditFile(path);
    if (!opened) WidgetProxy::Root().ShowNotice(opened.Error());
  };
  WidgetProxy::Root().ShowPopup(
      "Look at \u201c" + WithoutTags(std::filesystem::path(path).stem().string()) +
          "\u201d, or add a copy of it to your projects and edit that?",
      {PopupButton("Edit", edit), PopupButton("Look at it", look), PopupButton("Cancel")});
}

void ProjectOpener::OpenProject(const std::string& id) {
  app_.CreateObject("LoadViewer").AddComponent<LoadViewer>().OpenProject(id, "", "", GameStatic::UserID);
}

// --- To the editor

namespace {

void OpenEditor(const RoomDBPtr& room) {
  OpenProject({.projectId = room->ID, .scene = AppScenes::Editor, .isViewMode = false});
  Backend::Instance().GameDataModule->SetCurrentRoom(room);
}

RoomDBPtr NewRecord(const std::string& id, const std::string& name, const std::string& hostId) {
  auto record = std::make_shared<RoomDB>(name, hostId);
  record->ID = id;
  record->UpdatedTime = record->CreatedTime;
  record->BuildMode = RoomDB::SIMPLE_MODE_ID;
  return record;
}

// Its pictures go by the id that the file names. One without an id goes by what is in it.
Result<std::string> IdOf(const std::string& path, const PmokLoader::PMOKData& project) {
  if (project.metadata && Storage::IsPlainName(project.metadata->projectId))
    return project.metadata->projectId;
  auto file = Files::Read(path);
  return file ? Result<std::string>(Md5Hex(*file)) : file.AsFailure();
}

// Everything but the time of saving, and whose it is.
std::string ContentOf(PmokLoader::PMOKData& project) {
  project.UpdateSaveTime("");
  std::string content;
  auto add = [&](std::string_view part) { content.append(part).push_back('\0'); };
  for (auto& scene : project.sceneList.scenes) add(scene->fileId), add(ToJson(*scene->data));
  for (auto& script : project.scriptList.files) add(script->fileId), add(script->script);
  for (auto& image : project.imageList.files) add(image->fileId), add(AsText(image->pngFile));
  if (project.sceneSettings) add(ToJson(*project.sceneSettings));
  return content;
}

bool IsSameProject(const std::string& file, const std::string& other) {
  auto first = ProjectOpener::ReadFile(file), second = ProjectOpener::ReadFile(other);
  return first && second && ContentOf(**first) == ContentOf(**second);
}

RoomDBPtr RecordOf(const std::string& id) {  // null when there is none
  RoomDBPtr record;
  Backend::Instance().GetLocalDBroomsData(id, [&record](const RoomDBPtr& found) { record = found; }, {});
  return record;
}

// Projects of people who have no account here are everybody's.
bool IsOfAnotherAccount(const RoomDB& record) {
  if (record.HostID.empty() || GameStatic::UserID.empty() || record.HostID == GameStatic::UserID)
    return false;
  return Site::Accounts(Locations::Instance().Home() + "/Site").Find(record.HostID).has_value();
}

// Empty when no sample has this id.
std::string SampleFile(const std::string& id) {
  for (auto& path : ProjectOpener::Samples()) {
    auto sample = ProjectOpener::ReadFile(path);
    if (sample && (*sample)->metadata && (*sample)->metadata->projectId == id) return path;
  }
  return "";
}

// The user's own copy of the file that was opened and left again; empty when there is none.
std::string FindCopy(const std::string& file, const std::string& name) {
  const Locations& where = Locations::Instance();
  for (auto& path : Files::List(where.SaveData() + "DBrooms")) {
    std::string id = std::filesystem::path(path).stem();
    auto record = RecordOf(id);
    if (!record || record->Name != name || record->HostID != GameStatic::UserID) continue;
    if (record->UpdatedTime != record->CreatedTime) continue;  // it was saved
    if (IsSameProject(file, *where.ProjectFile(id))) return id;
  }
  return "";
}

// Puts the file among the device's projects, under this id and as the user's own.
Result<void> TakeIn(const std::string& path, PmokLoader::PMOKData& project, const RoomDB& record) {
  auto target = Locations::Instance().ProjectFile(record.ID);
  if (!target) return target.AsFailure();
  if (auto unpacked = ProjectPictures::Unpack(path, record.ID); !unpacked) return unpacked;
  if (auto lastView = LocalCacher::GetThumbnailPath(record.ID)) (void)Files::Delete(*lastView);
  auto recorded = LocalCacher::SaveRecord(record);
  if (!recorded || !project.metadata) return recorded ? Files::Copy(path, *target) : recorded;
  *project.metadata = {.projectId = record.ID, .hostId = record.HostID};
  return PmokLoader::CreatePmok(project.pmokversion, project, *target);
}

}  // namespace

void ProjectOpener::CreateProject() {
  OpenEditor(NewRecord(NewGuid(), NameUtility::GenerateName(), GameStatic::UserID));
  app_.LoadScene(GameStatic::NextScene);
}

void ProjectOpener::EditProject(const std::string& id) {
  std::string sample = SampleFile(id);
  if (sample.empty()) return Edit(id);
  auto opened = EditFile(sample);
  auto showPage = [] { Raise(WebviewEvent::ShowWebViewEvent()); };
  if (!opened) WidgetProxy::Root().ShowPopup(opened.Error(), {PopupButton("OK", showPage)});
}

void ProjectOpener::Edit(const std::string& id) {
  if (auto* page = app_.FindComponent<Web::WebInterface>()) page->Hide();
  OpenEditor(std::make_shared<RoomDB>(id));
  app_.LoadSceneAsync(AppScenes::Loading);
}

Result<void> ProjectOpener::EditCopy(const std::string& path, const std::string& id,
                                     const std::string& name) {
  auto project = ReadFile(path);
  if (!project) return project.AsFailure();
  PmokLoader::MetaData from = (*project)->metadata ? *(*project)->metadata : PmokLoader::MetaData();
  std::string owner = GameStatic::UserID.empty() ? from.hostId : GameStatic::UserID;
  auto pictures = ProjectPictures::Of(**project);
  RoomDBPtr known = RecordOf(id), record = NewRecord(id, known ? known->Name : name, owner);
  if (known) record->CreatedTime = known->CreatedTime;
  if (auto taken = TakeIn(path, **project, *record); !taken) return taken;
  Backend::Instance().StartRoutine(IEEdit(from, id, std::move(pictures)));
  return {};
}

Routine ProjectOpener::IEEdit(PmokLoader::MetaData from, std::string id, std::set<std::string> pictures) {
  if (!from.projectId.empty()) co_await ProjectPictures::Copy(from, id, pictures);
  Edit(id);
}

Result<void> ProjectOpener::EditFile(const std::string& path) {
  auto project = ReadFile(path);
  if (!project) return project.AsFailure();
  if (auto usable = (*project)->CheckVersion(); !usable) return usable;
  if (!(*project)->CanBeEdited()) {
    return Failure{"This project was made in another editor. You can look at it here, but not change it."};
  }
  auto id = IdOf(path, **project);
  if (!id) return id.AsFailure();
  auto mine = Locations::Instance().ProjectFile(*id);
  if (!mine) return mine.AsFailure();
  std::string name = std::filesystem::path(path).stem();
  auto record = RecordOf(*id);
  if (!SampleFile(*id).empty() || (record && IsOfAnotherAccount(*record))) {
    std::string copy = FindCopy(path, name);
    if (copy.empty()) return EditCopy(path, NewGuid(), name);
    Edit(copy);
    return {};
  }
  if (!Files::Exists(*mine)) return EditCopy(path, *id, name);
  IsSameProject(path, *mine) ? Edit(*id) : AskWhichToKeep(path, *id, name);
  return {};
}

void ProjectOpener::AskWhichToKeep(const std::string& path, const std::string& id, const std::string& name) {
  auto record = RecordOf(id);
  std::string known = record && !record->Name.empty() ? record->Name : name;
  auto edit = [this, path](const std::string& id, const std::string& name) {
    return [this, path, id, name] {
      auto opened = EditCopy(path, id, name);
      if (!opened) WidgetProxy::Root().ShowNotice(opened.Error());
    };
  };
  WidgetProxy::Root().ShowPopup(
      "\u201c" + WithoutTags(known) + "\u201d is among your projects already, and differs from this file.",
      {PopupButton("Replace mine", edit(id, known)), PopupButton("Keep both", edit(NewGuid(), name)),
       PopupButton("Cancel")});
}

// --- Samples

void ProjectOpener::SeparateChangedSamples() {
  const Locations& where = Locations::Instance();
  auto& preferences = App::Current().Service<Preferences>();
  constexpr const char* isDone = "samplesareseparate";  // reading the samples takes time at each start
  if (preferences.GetInt(isDone) == 1 || Files::List(where.SaveData() + "DBrooms").empty()) return;
  auto isHere = [&where](const std::string& id) {
    auto file = where.ProjectFile(id);
    return file && Files::Exists(*file);
  };
  bool areAllMoved = true;
  for (auto& path : Samples()) {
    auto sample = ReadFile(path);
    if (!sample || !(*sample)->metadata) continue;
    const std::string& id = (*sample)->metadata->projectId;
    auto record = RecordOf(id);
    // One that was only looked at has never been saved here.
    if (!record || record->UpdatedTime.empty() || !isHere(id)) continue;
    auto& module = Backend::Instance().GameDataModule;
    RoomDBPtr current = module ? module->CurrentRoom() : nullptr;
    // Links that were given away go on leading to it.
    auto publication = Site::Publications(where.Home() + "/Site", isHere).Find(id);
    Backend::Instance().UpdateProjectID(id, publication ? publication->id : NewGuid(),
                                        PmokLoader::DefaultPMOKVersion, {}, {});
    if (module) module->SetCurrentRoom(current);
    areAllMoved = areAllMoved && !isHere(id);
  }
  if (areAllMoved) preferences.SetInt(isDone, 1);
}

}  // namespace Mokura
