/*
 * Tells whether the screen is veiled by looking for a Veil among the elements found at its middle
 * point.
 */
#include "engine/ui/Veil.h"

#include <algorithm>

#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/ui/EventSystem.h"

namespace Engine {

bool IsScreenVeiled(App& app) {
  auto elements = app.Service<EventSystem>().FindAllAt(app.Service<Screen>().Size() / 2.0f);
  return std::ranges::any_of(elements, [](auto* element) { return element->template GetComponent<Veil>(); });
}

}  // namespace Engine
