#include "ui/menus/BackKey.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "ui/popups/Popup.h"

namespace Mokura {

bool AreKeysForScene(App& app) {
  if (app.Service<Input>().AreKeysTaken()) return false;
  auto popups = app.FindComponents<Popup>();
  return std::none_of(popups.begin(), popups.end(), [](auto* popup) { return popup->IsShown(); });
}

void BackKey::OnUpdate() {
  if (GetApp().Service<Input>().WasKeyPressed("Escape") && AreKeysForScene(GetApp())) OnBack.Invoke();
}

}  // namespace Mokura
