#include "ui/menus/BackKey.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "ui/popups/Popup.h"

namespace Mokura {

namespace {

struct BackLayers {
  explicit BackLayers(App&) {}
  std::vector<std::shared_ptr<std::function<void()>>> layers;
};

}  // namespace

Subscription CloseByBackKey(App& app, std::function<void()> close) {
  auto& layers = app.Service<BackLayers>().layers;
  auto layer = std::make_shared<std::function<void()>>(std::move(close));
  layers.push_back(layer);
  return Subscription([&layers, layer] { std::erase(layers, layer); });
}

bool AreKeysForScene(App& app) {
  if (app.Service<Input>().AreKeysTaken()) return false;
  auto popups = app.FindComponents<Popup>();
  return std::none_of(popups.begin(), popups.end(), [](auto* popup) { return popup->IsShown(); });
}

void BackKey::OnUpdate() {
  if (!GetApp().Service<Input>().WasKeyPressed("Escape") || !AreKeysForScene(GetApp())) return;
  auto& layers = GetApp().Service<BackLayers>().layers;
  if (layers.empty()) return OnBack.Invoke();
  auto last = layers.back();  // closing takes it off the list
  (*last)();
}

}  // namespace Mokura
