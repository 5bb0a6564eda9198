#pragma once
#include <vector>

#include "core/project/SceneProjectDataManager.h"
#include "engine/ui/Button.h"
#include "interactions/InteractionMachine.h"

namespace Mokura::InteractionEditor {

// Lists the scripts of the current project, anew whenever its program is loaded.
class InteractionCodeEditor final : public Component {
 public:
  Wired<Button> FileButtonTemplate{"FileButtonTemplate"};  // one of the list; stays hidden itself
  int currentSelectedEditIndex = 0;                        // of the chosen script

  void Construct(SceneProjectDataManager& projectDataManager, Interactions::InteractionMachine& machine) {
    projectDataManager_ = projectDataManager;
    interactionMachine_ = machine;
  }
  void LoadFiles();
  void Choose(int index);

  void OnFirstFrame() override;

 private:
  Ref<SceneProjectDataManager> projectDataManager_;
  Ref<Interactions::InteractionMachine> interactionMachine_;
  PerLife<std::vector<Ref<Button>>> fileButtons_;
};

}  // namespace Mokura::InteractionEditor
