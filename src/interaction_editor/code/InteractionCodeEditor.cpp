/*
 * Keeps a row of buttons in step with the scripts of the project. Each time the machine reports a
 * loaded program, LoadFiles destroys the old buttons, makes one per script from the template and
 * chooses the first. The position of a button in fileButtons_ equals that of its script in the
 * project, and Choose relies on this.
 */
#include "interaction_editor/code/InteractionCodeEditor.h"

#include <filesystem>

#include "engine/scene/App.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Theme.h"

namespace Mokura::InteractionEditor {

void InteractionCodeEditor::OnFirstFrame() {
  interactionMachine_->OnProgramLoaded.Subscribe(*this, [this] { LoadFiles(); });
  FileButtonTemplate->Owner().SetActive(false);
}

void InteractionCodeEditor::LoadFiles() {
  for (auto& button : *fileButtons_) {
    // A button may have been destroyed by others, which leaves its Ref empty.
    if (button) Destroy(button->Owner());
  }
  fileButtons_->clear();
  auto project = projectDataManager_->GetProjectScene();
  if (!project || project->Scripts.empty()) return;
  for (size_t i = 0; i < project->Scripts.size(); ++i) {
    Button& button = Instantiate(*FileButtonTemplate, FileButtonTemplate->Owner().Parent());
    // The template is inactive, so its copy has to be switched on.
    button.Owner().SetActive(true);
    button.Owner().GetComponentInChildren<Label>(true)->text =
        std::filesystem::path(project->Scripts[i]->fileId).stem().string();
    // Takes i by value, as the loop is long over when the click comes.
    button.Clicked.Subscribe(*this, [this, i] { Choose(static_cast<int>(i)); });
    fileButtons_->push_back(button);
  }
  Choose(0);
}

void InteractionCodeEditor::Choose(int index) {
  currentSelectedEditIndex = index;
  const Theme& theme = CurrentTheme();
  for (int i = 0; i < int(fileButtons_->size()); ++i) {
    (*fileButtons_)[i]->GetComponent<RoundedRect>()->color = i == index ? theme.field : theme.panel;
  }
}

}  // namespace Mokura::InteractionEditor
