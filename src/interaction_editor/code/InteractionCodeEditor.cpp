#include "interaction_editor/code/InteractionCodeEditor.h"

#include <filesystem>

#include "engine/scene/App.h"
#include "engine/ui/Label.h"

namespace Mokura::InteractionEditor {

void InteractionCodeEditor::OnFirstFrame() {
  interactionMachine_->OnProgramLoaded.Subscribe(*this, [this] { LoadFiles(); });
  FileButtonTemplate->Owner().SetActive(false);
}

void InteractionCodeEditor::LoadFiles() {
  for (auto& button : *fileButtons_) {
    if (button) Destroy(button->Owner());
  }
  fileButtons_->clear();
  auto project = projectDataManager_->GetProjectScene();
  if (!project || project->Scripts.empty()) return;
  for (size_t i = 0; i < project->Scripts.size(); ++i) {
    Button& button = Instantiate(*FileButtonTemplate, FileButtonTemplate->Owner().Parent());
    button.Owner().SetActive(true);
    button.Owner().GetComponentInChildren<Label>(true)->text =
        std::filesystem::path(project->Scripts[i]->fileId).stem().string();
    button.Clicked.Subscribe(*this, [this, i] { currentSelectedEditIndex = static_cast<int>(i); });
    fileButtons_->push_back(button);
  }
  currentSelectedEditIndex = 0;
}

}  // namespace Mokura::InteractionEditor
