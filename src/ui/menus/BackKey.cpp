#include "ui/menus/BackKey.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "ui/popups/Popup.h"

namespace Mokura {

void BackKey::OnUpdate() {
  auto& input = GetApp().Service<Input>();
  if (!input.WasKeyPressed("Escape") || input.AreKeysTaken()) return;
  auto popups = GetApp().FindComponents<Popup>();
  bool isAsked = std::any_of(popups.begin(), popups.end(), [](auto* popup) { return popup->IsShown(); });
  if (!isAsked) OnBack.Invoke();
}

}  // namespace Mokura
