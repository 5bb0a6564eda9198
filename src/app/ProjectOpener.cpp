#include "app/ProjectOpener.h"

#include <filesystem>

#include "backend/Backend.h"
#include "core/state/GameStatic.h"
#include "core/state/Resources.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "project/composition/LoadViewer.h"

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
  Backend::Instance().GameDataModule->SetCurrentRoom(room);
  GameStatic::ProjectId = room->ID;
  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::ThreeD;
  GameStatic::isViewMode = true;
  GameStatic::SetPreviousScene("WebInterface");
  project_ = std::move(project);
  lastFile_ = path;
  app_.LoadScene("CreationViewerAR");
}

void ProjectOpener::OpenProject(const std::string& id) {
  app_.CreateObject("LoadViewer").AddComponent<LoadViewer>().OpenProject(id, "", "", GameStatic::UserID);
}

}  // namespace Mokura
