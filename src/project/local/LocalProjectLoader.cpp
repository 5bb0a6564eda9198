#include "project/local/LocalProjectLoader.h"

#include "backend/projects/ProjectPictures.h"
#include "core/project/ReadProjectFile.h"
#include "core/state/AppScenes.h"
#include "core/utilities/ExplainUnwritten.h"
#include "engine/base/Logger.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Background.h"
#include "engine/text/RichText.h"

namespace Mokura {

namespace {

const std::vector<FileFilter> filters = {{"pmok", {"pmok"}}};

void Report(const std::string& message) {
  Logger::Error(message);
  auto* popups = App::Current().Bindings().Find<IPopupLayer>();
  if (popups) popups->ShowNotice(message);
}

// Calls `use` with the project that the user has chosen, if the loader still lives then.
template <class Loader>
void ChooseProject(Loader& loader, std::function<void(Loader&, PmokLoader::PMOKDataPtr)> use) {
  auto open = [self = Ref(loader), use](std::optional<std::string> path) {
    if (!path || !self) return;
    auto read = [path = *path] { return ReadProjectFile(path); };
    RunInBackground(*self, read, [self, use, path = *path](const Result<PmokLoader::PMOKDataPtr>& project) {
      Result<void> usable = project ? (*project)->CheckVersion() : project.AsFailure();
      if (!usable) return Report("This file can't be opened as a project.\n" + usable.Error());
      if ((*project)->metadata) usable = ProjectPictures::Unpack(path, (*project)->metadata->projectId);
      if (!usable) return Report(ExplainUnwritten("Its pictures can't be stored.", usable.AsFailure()));
      use(*self, *project);
    });
  };
  loader.GetApp().template Service<FileDialogs>().Show(OpenProjectDialog(), open);
}

}  // namespace

FileDialog OpenProjectDialog() { return {.title = "Open project", .filters = filters}; }

void LocalProjectLoader::OpenPmok() {
  ChooseProject<LocalProjectLoader>(
      *this, [](auto& loader, auto project) { loader.projectManager->LoadData(project); });
}

void LocalProjectLoader::CreatePmok() {
  FileDialog dialog{FileDialog::Kind::Save, "Save project", "", "myproject", filters};
  GetApp().Service<FileDialogs>().Show(dialog, [self = Ref(*this)](std::optional<std::string> path) {
    if (path && self) self->StartRoutine(self->IESave(*path));
  });
}

Routine LocalProjectLoader::IESave(std::string path) {
  Result<void> prepared;
  co_await projectManager->PreparePictures(&prepared);
  auto tooLarge = prepared ? projectManager->ExportProject(path) : prepared.AsFailure();
  if (!tooLarge)
    co_return Report(ExplainUnwritten("The project can't be saved as a file.", tooLarge.AsFailure()));
  if (tooLarge->empty()) co_return;
  std::string names;
  for (auto& name : *tooLarge) names += "\n" + WithoutTags(name);
  Report("The file is saved, but these pictures are too large for it and are missing there:" + names);
}

void LocalProjectLoader::ReloadScene() { GetApp().LoadScene(AppScenes::Editor); }

void ViewerLocalProjectLoader::OpenPmok() {
  ChooseProject<ViewerLocalProjectLoader>(*this, [](auto& loader, auto project) {
    loader.editorManager->OnLoadData(project->metadata ? project->metadata->projectId : "", project);
  });
}

void ViewerLocalProjectLoader::ReloadScene() {
  if (GetApp().Service<Preferences>().GetInt("onlyAR") == 1) GetApp().LoadScene(AppScenes::Viewer);
}

}  // namespace Mokura
