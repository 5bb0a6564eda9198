#include "interaction_editor/code/CodeEditorEasterEgg.h"

#include "core/state/IPopupLayer.h"
#include "engine/base/Logger.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"

namespace Mokura::InteractionEditor {

void CodeEditorEasterEgg::OnFirstFrame() {
  easterButton->Clicked.Subscribe(*this,
                                  [this] { codeContainer->SetActive(!codeContainer->IsActiveSelf()); });
  exportFolderButton->Clicked.Subscribe(*this,
                                        [this] { ChooseFolder(&InteractionCodeDumper::ExportFolder); });
  importFolderButton->Clicked.Subscribe(*this,
                                        [this] { ChooseFolder(&InteractionCodeDumper::ImportFolder); });
}

void CodeEditorEasterEgg::ChooseFolder(Operation operation) {
  auto use = [dumper = Ref<InteractionCodeDumper>(codeDumper), operation](std::optional<std::string> path) {
    if (!path || !dumper) return;
    Result<void> done = (dumper.Get()->*operation)(*path);
    if (done) return;
    Logger::Error(done.Error());
    if (auto* popups = dumper->GetApp().Bindings().Find<IPopupLayer>()) popups->ShowNotice(done.Error());
  };
  GetApp().Service<FileDialogs>().Show({FileDialog::Kind::Folder, "Open folder"}, use);
}

void InteractionCodeContainer::OnComponentEnabled() {
  if (dataManager_->ProjectSceneList.empty()) return;
  const std::string projectId = dataManager_->ProjectSceneList.front()->ProjectId;
  if (interactionMenuController_) interactionMenuController_->ParseAndLoadTriggers(projectId);
  interactionMachine_->LoadProgram(projectId);
}

}  // namespace Mokura::InteractionEditor
