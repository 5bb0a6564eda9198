/*
 * Connects the buttons that show the script view and carry a project's scripts to and from a
 * folder. Both directions begin with a folder dialog whose answer arrives later in a callback; an
 * import also needs a popup confirmed before codeDumper replaces anything. Failures of either end
 * in Tell. The script view, whenever it is enabled with a project open, lets the compiler go
 * first, if there is one, and then has the machine load the program.
 */
#include "interaction_editor/code/CodeEditorEasterEgg.h"

#include <filesystem>

#include "engine/base/Logger.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"
#include "engine/text/RichText.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::InteractionEditor {

void CodeEditorEasterEgg::OnFirstFrame() {
  easterButton->Clicked.Subscribe(*this,
                                  [this] { codeContainer->SetActive(!codeContainer->IsActiveSelf()); });
  exportFolderButton->Clicked.Subscribe(*this, [this] {
    ChooseFolder([this](const std::string& path) { Tell(codeDumper->ExportFolder(path)); });
  });
  importFolderButton->Clicked.Subscribe(
      *this, [this] { ChooseFolder([this](const std::string& path) { AskToImport(path); }); });
  // Hidden until OnImported tells of the first import, as LastImportedFolder is empty before that.
  importAgainButton->Owner().SetActive(false);
  importAgainButton->Clicked.Subscribe(*this, [this] { AskToImport(codeDumper->LastImportedFolder()); });
  codeDumper->OnImported.Subscribe(*this, [this] { importAgainButton->Owner().SetActive(true); });
}

void CodeEditorEasterEgg::ChooseFolder(std::function<void(const std::string& path)> use) {
  GetApp().Service<FileDialogs>().Show(
      {FileDialog::Kind::Folder, "Open folder"},
      [self = Ref(*this), use = std::move(use)](std::optional<std::string> path) {
        // The callbacks passed as use hold a bare this, so self must still exist when the answer
        // comes. Without a path nothing happens.
        if (path && self) use(*path);
      });
}

void CodeEditorEasterEgg::AskToImport(const std::string& path) {
  auto replace = [self = Ref(*this), path] {
    if (!self) return;
    // A failure means that the old scripts are still in place. A text that isn't empty means that
    // the new ones are in, but some have errors.
    Result<std::string> faults = self->codeDumper->ImportFolder(path);
    if (!faults) return self->Tell(faults.AsFailure());
    if (!faults->empty()) WidgetProxy::Root().ShowNotice(WithoutTags(*faults));
  };
  WidgetProxy::Root().ShowPopup("Replace all interactions of this project by the scripts in \u201c" +
                                    WithoutTags(std::filesystem::path(path).filename().string()) + "\u201d?",
                                {PopupButton("Replace", replace), PopupButton("Cancel")});
}

void CodeEditorEasterEgg::Tell(const Result<void>& result) {
  if (result) return;
  Logger::Error(result.Error());
  WidgetProxy::Root().ShowNotice(result.Error());
}

void InteractionCodeContainer::OnComponentEnabled() {
  auto project = dataManager_->GetProjectScene();
  if (!project) return;
  if (interactionMenuController_) interactionMenuController_->ParseAndLoadTriggers(project->ProjectId);
  interactionMachine_->LoadProgram(project->ProjectId);
}

}  // namespace Mokura::InteractionEditor
