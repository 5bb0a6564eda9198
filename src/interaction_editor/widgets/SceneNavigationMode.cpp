/*
 * Keeps three toggles in step with one navigation mode: switching one on, or calling ChangeMode,
 * sets them and raises OnModeChanged.
 */
#include "interaction_editor/widgets/SceneNavigationMode.h"

#include "engine/scene/App.h"

namespace Mokura::InteractionEditor::Widgets {

std::array<Toggle*, 3> SceneNavigationMode::Toggles() const {
  return {thumbnailToggle.Get(), prevNextToggle.Get(), noneToggle.Get()};
}

void SceneNavigationMode::OnComponentCreated() {
  auto toggles = Toggles();
  for (size_t i = 0; i < toggles.size(); ++i) {
    toggles[i]->ValueChanged.Subscribe(*this, [this, i](bool isOn) {
      if (isOn) ChangeMode(Mode(i));
    });
  }
}

void SceneNavigationMode::ChangeMode(Mode mode) {
  auto toggles = Toggles();
  // A mode beyond the three leaves the toggles alone but is still raised. They are set quietly, as
  // their signal would call ChangeMode again.
  if (size_t(mode) < toggles.size()) {
    for (size_t i = 0; i < toggles.size(); ++i) toggles[i]->SetIsOnQuietly(i == size_t(mode));
  }
  OnModeChanged.Raise(mode);
}

}  // namespace Mokura::InteractionEditor::Widgets
