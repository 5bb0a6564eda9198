#include "app/ProjectOpener.h"

#include <algorithm>
#include <filesystem>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/projects/GuestProject.h"
#include "backend/projects/ProjectPictures.h"
#include "backend/projects/StoredProject.h"
#include "core/events/EventManager.h"
#include "core/events/WebviewEvents.h"
#include "core/project/NameUtility.h"
#include "core/project/ProjectEntries.h"
#include "core/project/ReadProjectFile.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/RequestProject.h"
#include "core/state/Resources.h"
#include "core/utilities/ExplainUnwritten.h"
#include "core/utilities/ShowBusy.h"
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
#include "site/Publications.h"
#include "ui/popups/WidgetProxy.h"
#include "web/WebInterface.h"

namespace Mokura {

ProjectOpener::ProjectOpener(App& app) : app_(app) {
  onSceneLoaded_ = app.SceneLoaded.Subscribe([this](AppScene& scene, LoadMode mode) {
    if (mode != LoadMode::Replace) return;
    brought_ = nullptr;
    if (scene.Name() != AppScenes::Viewer) guest_ = nullptr;
  });
}

std::vector<std::string> ProjectOpener::Samples() {
  std::vector<std::string> samples = Files::List(Resources::Path("sampleProjects"));
  std::erase_if(samples, [](auto& path) { return !path.ends_with(".pmok"); });
  return samples;
}

namespace {

// No project is so large, and reading it would take all memory.
bool IsHuge(const std::string& path) {
  return Files::Size(path).ValueOr(0) > 2 * int64_t(ProjectFileLimits.totalBytes);
}

}  // namespace

Result<ProjectOpener::PMOKDataPtr> ProjectOpener::ReadFile(const std::string& path) {
  if (IsHuge(path)) return Failure{unreadableProject};
  auto file = Files::Read(path);
  if (!file) return file.AsFailure();
  auto project = PmokLoader::Read(*file);
  if (project) return project;
  Logger::Error(path + ": " + project.Error());
  return Failure{unreadableProject};
}

namespace {

std::string InQuotes(const std::string& name) { return "\u201c" + WithoutTags(name) + "\u201d"; }

}  // namespace

void ProjectOpener::OpenFile(const std::string& path, PMOKDataPtr project) {
  waiting_ = Backend::Instance().StartRoutine(IEOpenFile(path, std::move(project)));
}

Routine ProjectOpener::IEOpenFile(std::string path, PMOKDataPtr project) {
  co_await NextFrame();  // the home screen may still be built
  auto guest = std::make_shared<GuestProject>();
  auto room = std::make_shared<RoomDB>(guest->Id());
  room->Name = std::filesystem::path(path).stem();
  Subscription progress = ShowWaiting("Opening " + InQuotes(room->Name), [this] {
    waiting_.Stop();
    app_.LoadScene(AppScenes::Home);
  });
  Result<void> taken;
  co_await ProjectPictures::TakeIn(path, project, guest->Id(), &taken);
  if (!taken) Logger::Error(taken.Error());
  if (project->metadata) room->HostID = project->metadata->hostId;
  RequestProject();
  Backend::Instance().GameDataModule->SetCurrentRoom(room);
  project_ = project;
  guest_ = guest;
  app_.LoadScene(GameStatic::NextScene);
}

void ProjectOpener::ChooseFile() {
  app_.Service<FileDialogs>().Show(OpenProjectDialog(), [this](std::optional<std::string> path) {
    if (path) waiting_ = Backend::Instance().StartRoutine(IEBringFile(*path));
  });
}

// It may lie on a slow disk, or on one that is pulled out soon: all that follows takes a copy.
Routine ProjectOpener::IEBringFile(std::string path) {
  auto place = std::make_shared<GuestProject>();
  std::filesystem::path name = std::filesystem::path(path).filename();
  std::string copy = *Locations::Instance().ProjectFolder(place->Id()) / name;
  Subscription progress = ShowWaiting("Opening " + InQuotes(name.stem()), [this] { waiting_.Stop(); });
  auto bring = [path, copy, place]() -> Result<PMOKDataPtr> {
    if (IsHuge(path)) return Failure{unreadableProject};
    auto shared = Files::Share(path, copy);
    auto project = ReadFile(shared ? copy : path);  // without room for a copy it can still be looked at
    if (project || project.Is(Cause::Other)) return project;
    return Failure{ExplainUnwritten("This file can't be opened.", project.AsFailure())};
  };
  auto project = co_await InBackground(bring, true);
  progress.End();
  if (!project) co_return WidgetProxy::Root().ShowNotice(project.Error());
  brought_ = place;
  AskWhatFor(Files::Exists(copy) ? copy : path, *project);
}

void ProjectOpener::AskWhatFor(const std::string& path, const PMOKDataPtr& project) {
  auto look = [this, path, project] {
    Web::WebInterface::Instance().Hide();
    OpenFile(path, project);
  };
  auto edit = [this, path] {
    auto opened = EditFile(path);
    if (!opened) WidgetProxy::Root().ShowNotice(opened.Error());
  };
  WidgetProxy::Root().ShowPopup(
      "Look at " + InQuotes(std::filesystem::path(path).stem()) +
          ", or add a copy of it to your projects and edit that?",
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

// Addresses hold ids too, and end them there. A folder with a dot before its name would be a temporary one.
bool IsUsable(const std::string& id) {
  return Storage::IsPlainName(id) && Locations::WithoutQuery(id) == id && id[0] != '.';
}

// The project here goes by the id that the file names, or has moved from there since. A file without one goes
// by what is in it.
Result<std::string> IdOf(const std::string& path, const PmokLoader::PMOKData& project) {
  std::string id = project.metadata ? project.metadata->projectId : "";
  if (!IsUsable(id)) {
    auto file = Files::Read(path);
    if (!file) return file.AsFailure();
    id = Md5Hex(*file);
  }
  return StoredProject::Find(id).Id();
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

// Empty when no sample has this id.
std::string SampleFile(const std::string& id) {
  for (auto& path : ProjectOpener::Samples()) {
    auto sample = ProjectOpener::ReadFile(path);
    if (sample && (*sample)->metadata && (*sample)->metadata->projectId == id) return path;
  }
  return "";
}

// The user's own copy of the file that wasn't changed since; empty when there is none.
std::string FindCopy(const std::string& file, const std::string& name) {
  for (const StoredProject& project : StoredProject::All().ValueOr({})) {
    auto found = project.Record();
    if (!found || !(*found)->Name.starts_with(name) || (*found)->HostID != GameStatic::UserID) continue;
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
  OpenEditor(std::make_shared<RoomDB>(StoredProject::NewRecord(NewGuid(), NameUtility::GenerateName(), GameStatic::UserID)));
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
  RoomDB record = StoredProject::NewRecord(id, name, GameStatic::UserID.empty() ? maker : GameStatic::UserID);
  StoredProject place(id);
  if (auto known = place.Record(); known && place.HasFile()) {  // it is replaced
    record.HostID = (*known)->HostID;
    record.CreatedTime = (*known)->CreatedTime;
  }
  waiting_ = Backend::Instance().StartRoutine(IEEditCopy(path, std::move(project), record));
}

// The pictures first, so that there is no project without them.
Routine ProjectOpener::IEEditCopy(std::string path, PMOKDataPtr project, RoomDB record) {
  auto prepared = std::make_shared<GuestProject>();
  Subscription progress = ShowWaiting("Copying " + InQuotes(record.Name), [this] { waiting_.Stop(); });
  Result<void> taken;
  co_await ProjectPictures::TakeIn(path, project, prepared->Id(), &taken);
  // It holds on to the pictures: the app may end meanwhile.
  auto takeIn = [=, place = StoredProject(record.ID)]() mutable {
    return place.TakeIn(*project, record, prepared->Id());
  };
  progress.End();
  progress = ShowWaiting("Copying " + InQuotes(record.Name), {});
  if (taken) taken = co_await InBackground(takeIn);
  progress.End();
  if (taken) co_return Edit(record.ID);
  TellFailure(ExplainUnwritten("The copy can't be stored.", taken.AsFailure()));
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
  StoredProject known(*id);
  auto record = known.Record();
  bool isOthers = !SampleFile(*id).empty() || (record && IsOfAnotherAccount(**record));
  if (!isOthers && !known.HasFile()) {
    EditCopy(path, *project, *id, StoredProject::FreeName(name));
    return {};
  }
  if (!isOthers && IsSameProject(path, *Locations::Instance().ProjectFile(*id))) {
    auto unpacked = ProjectPictures::Unpack(path, *id);  // the project here may lack some
    if (!unpacked) return Failure{ExplainUnwritten("Its pictures can't be stored.", unpacked.AsFailure())};
    Edit(*id);
    return {};
  }
  if (std::string copy = FindCopy(path, name); !copy.empty()) {
    Edit(copy);
  } else if (isOthers) {
    EditCopy(path, *project, NewGuid(), StoredProject::FreeName(name));
  } else {
    AskWhichToKeep(path, *project, *id, name);
  }
  return {};
}

namespace {

// Buttons have room for the beginning of a name. Where `other` begins alike, that is what differs.
std::string OnButton(const std::string& name, const std::string& other) {
  constexpr ptrdiff_t room = 16;
  auto [differs, there] = std::ranges::mismatch(name, other);
  if (differs - name.begin() < room || differs == name.end() || there == other.end()) return InQuotes(name);
  size_t word = name.find_last_of(" _-", differs - name.begin());
  return InQuotes(word == name.npos ? name : "\u2026" + name.substr(word));
}

}  // namespace

// Both may be the work of different people who have begun with the same project.
void ProjectOpener::AskWhichToKeep(const std::string& path, PMOKDataPtr project, const std::string& id,
                                   const std::string& name) {
  auto record = StoredProject(id).Record();
  std::string mine = record && !(*record)->Name.empty() ? (*record)->Name : name,
              added = StoredProject::FreeName(name);
  auto edit = [=, this](const std::string& id, const std::string& name) {
    return [=, this] { EditCopy(path, project, id, name); };
  };
  // "Add" is the first: a second click on "Edit" may meet it.
  WidgetProxy::Root().ShowPopup(
      "Your project " + InQuotes(mine) + " and the file " + InQuotes(name) +
          " were once the same, and differ now.",
      {PopupButton("Add " + OnButton(added, mine), edit(NewGuid(), added)),
       PopupButton("Replace " + OnButton(mine, added), edit(id, mine == name ? name : added)),
       PopupButton("Cancel")});
}

// --- Samples

void ProjectOpener::SeparateChangedSamples(const Locations& where) {
  if (Files::List(where.SaveData() + "Creations").empty()) return;  // samples take time
  for (auto& path : Samples()) {
    auto sample = ReadFile(path);
    if (!sample || !(*sample)->metadata) continue;
    StoredProject project((*sample)->metadata->projectId, where);
    auto record = project.Record();
    Result<void> done;
    // One that was only looked at has never been saved here.
    if (record && !(*record)->UpdatedTime.empty() && project.HasFile()) {
      // Links that were given away go on leading to it.
      auto isHere = [&](const std::string& id) { return StoredProject(id, where).HasFile(); };
      auto publication = Site::Publications(where.Home() + "/Site", isHere).Find(project.Id());
      done = project.MoveTo(publication ? publication->id : NewGuid());
    }
    // The sample's id leads to the sample again.
    if (done && project.WhereMoved()) done = project.Delete();
    if (!done) Logger::Error(done.Error());  // the next start tries it again
  }
}

}  // namespace Mokura
