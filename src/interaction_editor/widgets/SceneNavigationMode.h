#pragma once
#include <array>

#include "core/project/PmokLoader.h"
#include "engine/ui/Toggle.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

// How the viewer's users get from one scene to another.
class SceneNavigationMode final : public BaseUI {
 public:
  using Mode = PmokLoader::SceneNavMode;

  Wired<Toggle> thumbnailToggle{"thumbnailToggle"}, prevNextToggle{"prevNextToggle"},
      noneToggle{"noneToggle"};
  Signal<Mode> OnModeChanged;

  void ChangeMode(Mode mode);

  void OnComponentCreated() override;

 private:
  std::array<Toggle*, 3> Toggles() const;  // in the order of the modes
};

}  // namespace Mokura::InteractionEditor::Widgets
