#pragma once
#include "editor/preview/UIController.h"

namespace Mokura::Editor {

// The same for both: menus fit the screen by themselves.
using MobileUIController = UIController;
using TabletUIController = UIController;

// On the canvas of a screen that only teaches.
class TutorialUIController final : public Component {
 public:
  void OnFirstFrame() override;
};

}  // namespace Mokura::Editor
