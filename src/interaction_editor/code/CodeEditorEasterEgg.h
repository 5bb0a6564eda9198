#pragma once
#include <functional>
#include <string>

#include "engine/ui/Button.h"
#include "interaction_editor/code/InteractionCodeDumper.h"
#include "interactions/InteractionMachine.h"
#include "project/IInteractionCompiler.h"

namespace Mokura::InteractionEditor {

// The corner of the interaction panel that opens the project's scripts, and writes them to a folder or reads
// them from there.
class CodeEditorEasterEgg final : public Component {
 public:
  Wired<Button> easterButton{"easterButton"}, exportFolderButton{"exportFolderButton"},
      importFolderButton{"importFolderButton"}, importAgainButton{"importAgainButton"};
  Wired<SceneObject> codeContainer{"codeContainer"};
  Wired<InteractionCodeDumper> codeDumper{"codeDumper"};

  void OnFirstFrame() override;

 private:
  void ChooseFolder(std::function<void(const std::string& path)> use);
  void AskToImport(const std::string& path);
  void Tell(const Result<void>& result);
};

// The code view. Whenever it is shown, the project's scripts are put together and loaded anew.
class InteractionCodeContainer final : public Component {
 public:
  void Constructor(Interactions::InteractionMachine& machine, SceneProjectDataManager& dataManager,
                   Ref<IInteractionCompiler> interactionMenuController) {
    interactionMachine_ = machine;
    dataManager_ = dataManager;
    interactionMenuController_ = interactionMenuController;
  }
  void OnComponentEnabled() override;

 private:
  Ref<Interactions::InteractionMachine> interactionMachine_;
  Ref<SceneProjectDataManager> dataManager_;
  Ref<IInteractionCompiler> interactionMenuController_;
};

}  // namespace Mokura::InteractionEditor
