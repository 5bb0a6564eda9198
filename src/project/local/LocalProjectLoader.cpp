/*
 * Has the user pick a project file in a dialog and hands its data to the editor or the viewer.
 * Both components share one template: the dialog's answer starts a read in the background, whose
 * result goes either to the function the component passed in or to an error notice. Saving takes
 * only a path from the dialog and leaves the writing to the project manager.
 */
#include "project/local/LocalProjectLoader.h"

#include "backend/projects/ProjectPictures.h"
#include "core/project/ReadProjectFile.h"
#include "core/state/AppScenes.h"
#include "core/utilities/ExplainUnwritten.h"
#include "core/utilities/ShowBusy.h"
#include "engine/base/Logger.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

const std::vector<FileFilter> filters = {{"pmok", {"pmok"}}};

// The log gets the message even where no popup layer is bound.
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
    using Project = Result<PmokLoader::PMOKDataPtr>;
    // Runs in the background, so it holds its own copies of the path and the locations and touches
    // no component.
    auto read = [path = *path, where = Locations::Instance()]() -> Project {
      auto project = ReadProjectFile(path);
      // A failed read and an unsuitable version both end up in `usable`, so one message covers
      // them and pictures are unpacked only after both steps went well.
      auto usable = project ? (*project)->CheckVersion() : project.AsFailure();
      if (!usable) return Failure{"This file can't be opened as a project.\n" + usable.Error()};
      // Without metadata there is no id to unpack pictures under, so the step is skipped and the
      // earlier success stands.
      if ((*project)->metadata)
        usable = ProjectPictures::Unpack(path, (*project)->metadata->projectId, where);
      if (usable) return project;
      return Failure{ExplainUnwritten("Its pictures can't be stored.", usable.AsFailure())};
    };
    auto take = [self, use, busy = ShowBusy("Opening the file")](const Project& project) mutable {
      busy.End();
      project ? use(*self, *project) : Report(project.Error());
    };
    RunInBackground(*self, read, std::move(take));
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
    if (path && self) self->projectManager->SaveAsFile(*path);
  });
}

void LocalProjectLoader::ReloadScene() { GetApp().LoadScene(AppScenes::Editor); }

void ViewerLocalProjectLoader::OpenPmok() {
  ChooseProject<ViewerLocalProjectLoader>(*this, [](auto& loader, auto project) {
    // A file without metadata is still shown, with an empty id.
    loader.editorManager->OnLoadData(project->metadata ? project->metadata->projectId : "", project);
  });
}

void ViewerLocalProjectLoader::ReloadScene() {
  if (GetApp().Service<Preferences>().GetInt("onlyAR") == 1) GetApp().LoadScene(AppScenes::Viewer);
}

}  // namespace Mokura
