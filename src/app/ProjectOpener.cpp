#include "app/ProjectOpener.h"

#include <filesystem>

#include "backend/Backend.h"
#include "core/project/NameUtility.h"
#include "core/state/GameStatic.h"
#include "core/state/OpenProject.h"
#include "core/state/Resources.h"
#include "engine/data/Crypto.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "project/composition/LoadViewer.h"
#include "project/local/LocalCacher.h"
#include "project/local/LocalProjectLoader.h"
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
    if (!opened) return WidgetProxy::Root().ShowNotice(opened.Error());
    Web::WebInterface::Instance().Hide();
  };
  WidgetProxy::Root().ShowPopup("Look at \u201c" + std::filesystem::path(path).stem().string() +
                                    "\u201d, or add a copy of it to your projects and edit that?",
                                {PopupButton("Edit", edit), PopupButton("Look at it", look)});
}

void ProjectOpener::OpenProject(const std::string& id) {
  app_.CreateObject("LoadViewer").AddComponent<LoadViewer>().OpenProject(id, "", "", GameStatic::UserID);
}

// --- To the editor

namespace {

void OpenEditor(const RoomDBPtr& room) {
  OpenProject(
      {.projectId = room->ID, .scene = "StudioSimpleBuildMode_CustomInteraction", .isViewMode = false});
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

}  // namespace

void ProjectOpener::CreateProject() {
  OpenEditor(NewRecord(NewGuid(), NameUtility::GenerateName(), GameStatic::UserID));
  app_.LoadScene(GameStatic::NextScene);
}

void ProjectOpener::EditProject(const std::string& id) {
  OpenEditor(std::make_shared<RoomDB>(id));
  app_.LoadSceneAsync("LoadingScene");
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
  auto copy = Backend::Instance().Where().ProjectFile(*id);
  if (!copy) return copy.AsFailure();
  if (!Files::Exists(*copy)) {
    std::string owner = (*project)->metadata ? (*project)->metadata->hostId : "";
    auto made = LocalCacher::SaveRecord(*NewRecord(*id, std::filesystem::path(path).stem(), owner));
    if (made) made = Files::Copy(path, *copy);
    if (!made) return made;
  }
  EditProject(*id);
  return {};
}

}  // namespace Mokura
