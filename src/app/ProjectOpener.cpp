#include "app/ProjectOpener.h"

#include <filesystem>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/projects/ProjectPictures.h"
#include "backend/projects/StoredProject.h"
#include "core/events/EventManager.h"
#include "core/events/WebviewEvents.h"
#include "core/project/NameUtility.h"
#include "core/project/ReadProjectFile.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/RequestProject.h"
#include "core/state/Resources.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "engine/tasks/Background.h"
#include "engine/text/RichText.h"
#include "project/composition/LoadViewer.h"
#include "project/local/LocalProjectLoader.h"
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
  if (!project) {
    Logger::Error(path + ": " + project.Error());
    return Failure{unreadableProject};
  }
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
  RequestProject();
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

void ProjectOpener::ViewProject(const std::string& id) {
  app_.CreateObject("LoadViewer").AddComponent<LoadViewer>().OpenProject(id, "", "", GameStatic::UserID);
}

// --- To the editor

namespace {

void OpenEditor(const RoomDBPtr& room) {
  RequestProject({.scene = AppScenes::Editor, .isViewMode = false});
  Backend::Instance().GameDataModule->SetCurrentRoom(room);
}

RoomDB NewRecord(const std::string& id, const std::string& name, const std::string& hostId) {
  RoomDB record(name, hostId);
  record.ID = id;
  record.UpdatedTime = record.CreatedTime;
  record.BuildMode = RoomDB::SIMPLE_MODE_ID;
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
  for (const StoredProject& project : StoredProject::All().ValueOr({})) {
    auto found = project.Record();
    if (!found || (*found)->Name != name || (*found)->HostID != GameStatic::UserID) continue;
    if ((*found)->UpdatedTime != (*found)->CreatedTime) continue;  // it was saved
    if (IsSameProject(file, *Locations::Instance().ProjectFile(project.Id()))) return project.Id();
  }
  return "";
}

// The home page may have made room already.
void TellFailure(const std::string& message) {
  auto showPage = [] { Raise(WebviewEvent::ShowWebViewEvent()); };
  WidgetProxy::Root().ShowPopup(message, {PopupButton("OK", showPage)});
}

}  // namespace

void ProjectOpener::CreateProject() {
  OpenEditor(std::make_shared<RoomDB>(NewRecord(NewGuid(), NameUtility::GenerateName(), GameStatic::UserID)));
  app_.LoadScene(GameStatic::NextScene);
}

void ProjectOpener::EditProject(const std::string& id) {
  std::string sample = SampleFile(id);
  if (sample.empty()) return Edit(id);
  if (auto opened = EditFile(sample); !opened) TellFailure(opened.Error());
}

void ProjectOpener::Edit(const std::string& id) {
  if (auto* page = app_.FindComponent<Web::WebInterface>()) page->Hide();
  OpenEditor(std::make_shared<RoomDB>(id));
  app_.LoadSceneAsync(AppScenes::Loading);
}

void ProjectOpener::EditCopy(const std::string& path, PMOKDataPtr project, const std::string& id,
                             const std::string& name) {
  std::string maker = project->metadata ? project->metadata->hostId : "";
  RoomDB record = NewRecord(id, name, GameStatic::UserID.empty() ? maker : GameStatic::UserID);
  StoredProject place(id);
  if (auto known = place.Record(); known && place.HasFile()) {  // it is replaced
    record.Name = (*known)->Name;
    record.HostID = (*known)->HostID;
    record.CreatedTime = (*known)->CreatedTime;
  }
  Backend::Instance().StartRoutine(IEEditCopy(path, std::move(project), record));
}

// The pictures first, so that there is no project without them.
Routine ProjectOpener::IEEditCopy(std::string path, PMOKDataPtr project, RoomDB record) {
  StoredProject place(record.ID);
  PmokLoader::MetaData from = project->metadata ? *project->metadata : PmokLoader::MetaData();
  auto unpack = [path, id = record.ID, where = Locations::Instance()] {
    return ProjectPictures::Unpack(path, id, where);
  };
  auto takeIn = [project, place, record]() mutable { return place.TakeIn(*project, record); };
  Result<void> taken = co_await InBackground(unpack);
  if (taken && !from.projectId.empty())
    co_await ProjectPictures::Copy(from, record.ID, ProjectPictures::Of(*project), &taken);
  if (taken) taken = co_await InBackground(takeIn);
  taken ? Edit(record.ID) : TellFailure(taken.Error());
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
  std::string name = std::filesystem::path(path).stem();
  auto record = StoredProject(*id).Record();
  if (!SampleFile(*id).empty() || (record && IsOfAnotherAccount(**record))) {
    std::string copy = FindCopy(path, name);
    copy.empty() ? EditCopy(path, *project, NewGuid(), name) : Edit(copy);
    return {};
  }
  if (!StoredProject(*id).HasFile()) {
    EditCopy(path, *project, *id, name);
    return {};
  }
  if (!IsSameProject(path, *Locations::Instance().ProjectFile(*id))) {
    AskWhichToKeep(path, *project, *id, name);
    return {};
  }
  auto unpacked = ProjectPictures::Unpack(path, *id);  // the project here may lack some
  if (unpacked) Edit(*id);
  return unpacked;
}

void ProjectOpener::AskWhichToKeep(const std::string& path, PMOKDataPtr project, const std::string& id,
                                   const std::string& name) {
  auto record = StoredProject(id).Record();
  std::string known = record && !(*record)->Name.empty() ? (*record)->Name : name;
  auto edit = [=, this](const std::string& id, const std::string& name) {
    return [=, this] { EditCopy(path, project, id, name); };
  };
  WidgetProxy::Root().ShowPopup(
      "\u201c" + WithoutTags(known) + "\u201d is among your projects already, and differs from this file.",
      {PopupButton("Keep both", edit(NewGuid(), name)),  // first: a second click on "Edit" may meet it
       PopupButton("Replace mine", edit(id, known)), PopupButton("Cancel")});
}

// --- Samples

void ProjectOpener::SeparateChangedSamples() {
  if (StoredProject::All().ValueOr({}).empty()) return;
  for (auto& path : Samples()) {
    auto sample = ReadFile(path);
    if (!sample || !(*sample)->metadata) continue;
    StoredProject project((*sample)->metadata->projectId);
    auto record = project.Record();
    // One that was only looked at has never been saved here.
    if (!record || (*record)->UpdatedTime.empty() || !project.HasFile()) continue;
    // Links that were given away go on leading to it.
    auto isHere = [](const std::string& id) { return StoredProject(id).HasFile(); };
    auto publication = Site::Publications(Locations::Instance().Home() + "/Site", isHere).Find(project.Id());
    auto moved = project.MoveTo(publication ? publication->id : NewGuid());
    if (!moved) Logger::Error(moved.Error());
  }
}

}  // namespace Mokura
