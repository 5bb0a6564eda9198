#pragma once
#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"

namespace Mokura {

// A panel for developers: which service signs users in, and a start without any preferences.
class StudioSettings final : public UIComponent {
 public:
  Wired<Dropdown> authEndpointList{"authEndpointList"};
  Wired<Button> restartButton{"restartButton"}, deletePreferencesButton{"deletePreferencesButton"},
      closeButton{"closeButton"};
  Wired<SceneObject> container{"container"};

  void ShowContainer() { container->SetActive(true); }

  void OnFirstFrame() override;

 private:
  void AuthURLsOnValueChanged(int index);
  void RestartButton_OnClick();
  void DeletePreferencesButton_OnClick();
};

void BuildStudioSettings(SceneObject& root);

}  // namespace Mokura
