#pragma once
#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/MarkerScanEvents.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Editor {

// The button that runs the actions of interactive objects; there while a project with such an object plays.
class ObjectInteractionController final : public Component {
 public:
  Wired<Button> interactButton{"interactButton"};

  void OnInteractButton_OnClick();

  void OnFirstFrame() override;

 private:
  void ShowButton(bool isPlaying);

  bool isPlaying_ = false;
};

}  // namespace Mokura::Editor
