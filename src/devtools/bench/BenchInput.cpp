/*
 * Turns mouse and keys into what the tools ask for: a ray, a block that was hit, a key that
 * counts. Clicks on controls are left out, and keys count only while AreKeysForScene() agrees.
 */
#include "devtools/bench/BenchInput.h"

#include "engine/scene/App.h"
#include "engine/ui/EventSystem.h"
#include "ui/menus/BackKey.h"

namespace Mokura::DevTools {

Ray MouseRay(App& app) {
  const Camera* camera = Camera::Main(app);
  return camera ? camera->ScreenRay(app.Service<Input>().MousePosition()) : Ray{};
}

// Empty without a main camera too, so callers never get the default ray that MouseRay() returns in
// that case.
std::optional<Ray> ClickRay(App& app, MouseButton button) {
  auto& input = app.Service<Input>();
  if (!input.WasMouseButtonReleased(button) || !Camera::Main(app)) return {};
  if (app.Service<EventSystem>().IsOverUI(input.MousePosition())) return {};
  return MouseRay(app);
}

std::optional<RendererHit> PickBlock(const Ray& ray) { return PickRenderer(ray, workLayers); }

bool IsHeld(App& app, const std::string& key) {
  return AreKeysForScene(app) && app.Service<Input>().IsKeyDown(key);
}

bool IsPressed(App& app, const std::string& key) {
  return AreKeysForScene(app) && app.Service<Input>().WasKeyPressed(key);
}

void TurnByKeys(SceneObject& object, float step) {
  App& app = object.GetApp();
  // Each key is tested by itself: W and D held together turn about both axes in the same frame.
  for (auto& [key, turn] : {std::pair<const char*, Vec3>{"w", {0, step, 0}},
                            {"s", {0, -step, 0}},
                            {"d", {0, 0, step}},
                            {"a", {0, 0, -step}}}) {
    if (IsHeld(app, key)) object.Rotate(turn);
  }
}

}  // namespace Mokura::DevTools
