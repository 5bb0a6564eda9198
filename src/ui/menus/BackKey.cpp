/*
 * Keeps a list of closable layers for each app and lets Escape close the last one that can be
 * closed, or calls OnBack when there is none. CloseByBackKey adds a layer, and the subscription it
 * returns takes that layer off again. The key counts only while AreKeysForScene holds.
 */
#include "ui/menus/BackKey.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "ui/popups/Popup.h"

namespace Mokura {

namespace {

struct BackLayer {
  std::function<void()> close;
  std::function<bool()> canClose;
};

struct BackLayers {
  explicit BackLayers(App&) {}
  std::vector<std::shared_ptr<BackLayer>> layers;
};

Subscription Add(App& app, BackLayer added) {
  auto& layers = app.Service<BackLayers>().layers;
  auto layer = std::make_shared<BackLayer>(std::move(added));
  layers.push_back(layer);
  // Compared by pointer, so only this very layer goes.
  return Subscription([&layers, layer] { std::erase(layers, layer); });
}

}  // namespace

Subscription CloseByBackKey(App& app, std::function<void()> close) {
  return Add(app, {std::move(close), [] { return true; }});
}

Subscription CloseByBackKey(App& app, Button& wayOut) {
  // Clicks without a test, so canClose has to be asked first.
  return Add(app, {[button = Ref(wayOut)] { button->Click(); },
                   [button = Ref(wayOut)] { return button && button->IsInteractable(); }});
}

bool IsPopupShown(App& app) { return std::ranges::any_of(app.FindComponents<Popup>(), &Popup::IsShown); }

bool AreKeysForScene(App& app) { return !app.Service<Input>().AreKeysTaken() && !IsPopupShown(app); }

void BackKey::OnUpdate() {
  if (!GetApp().Service<Input>().WasKeyPressed("Escape") || !AreKeysForScene(GetApp())) return;
  auto layers = GetApp().Service<BackLayers>().layers;  // closing takes one off the list
  // With layers A, B and C, of which C can't close, B is closed.
  auto last = std::find_if(layers.rbegin(), layers.rend(), [](auto& layer) { return layer->canClose(); });
  last == layers.rend() ? OnBack.Invoke() : (*last)->close();
}

}  // namespace Mokura
