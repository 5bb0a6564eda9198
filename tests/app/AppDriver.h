#pragma once
#include <cstdio>
#include <cstdlib>

#include "app/Composition.h"
#include "app/ProjectOpener.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/host/HeadlessHost.h"
#include "engine/host/WindowHost.h"
#include "engine/images/Picture.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/scene/App.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

// The whole app on an empty device, and a user at it. Without a window its time flies.
class AppDriver {
 public:
  enum class Display { None, Memory, Window };

  explicit AppDriver(DeviceProfile profile, Display display = Display::Memory) {
    HostOptions options{.id = "mokura-test", .shaderFolder = MOKURA_RESOURCES "/shaders", .profile = profile};
    options.beginsWithPage = display == Display::Window;
    if (display == Display::Memory) Expect(OpenHeadless(app, options));
    if (display == Display::Window) {
      auto opened = WindowHost::Open(app, options);
      Expect(opened);
      window = *opened;
    }
    ComposeApp(app);
  }

  void Start(std::function<void()> atStart) {
    app.Service<ProjectOpener>().atStart = std::move(atStart);
    app.LoadScene("Splashscreen");
  }
  void StartWithFile(const std::string& path) {
    Start([this, path] { app.Service<ProjectOpener>().OpenFile(path, *ProjectOpener::ReadFile(path)); });
  }

  // A window's time is the real one.
  bool RunUntil(const std::function<bool()>& condition, double seconds = patience) {
    if (window) return window->RunUntil(condition, seconds);
    return Engine::RunUntil(app, condition, seconds, 0.05f);
  }

  bool IsOn(const std::string& scene) { return app.ActiveScene().Name() == scene; }
  // The name of the project's scene that is shown; empty while there is none.
  std::string ShownScene() {
    auto* model = app.FindComponent<SceneProjectDataManager>();
    auto project = model ? model->GetProjectScene() : nullptr;
    auto scene = project ? project->CurrentScene() : nullptr;
    return scene ? scene->SceneInfo->sceneAlias : "";
  }

  // The ring takes all taps and keys, such as until something is written.
  static bool IsBusy() {
    auto& ring = WidgetProxy::Root().popupSpinner;
    return ring && ring->IsShown();
  }

  static Vec2 Middle(const Component& control) {
    return control.GetComponent<UIRect>()->ScreenArea().Center();
  }
  // The button that shows this text, rather one that a tap reaches; null when there is none.
  Button* FindButton(const std::string& text) {
    Button* found = nullptr;
    for (Label* label : app.FindComponents<Label>()) {
      Button* button = label->Owner().GetComponentInParent<Button>();
      if (!button || label->text != text) continue;
      SceneObject* hit = app.Service<EventSystem>().FindAt(Middle(*button));
      if (hit && hit->IsChildOf(button->Owner())) return button;
      if (!found) found = button;
    }
    return found;
  }
  void Tap(Vec2 place) {
    auto& input = app.Service<Input>();
    input.PostTouch(1, TouchPhase::Began, place);
    app.Step(0.02f);
    input.PostTouch(1, TouchPhase::Ended, place);
    app.Run(0.1);
  }
  void Press(const std::string& key) {
    app.Service<Input>().PostKey({.key = key}, true);
    app.Service<Input>().PostKey({.key = key}, false);
    app.Run(0.1);
  }

  TemporaryHome home;
  App app;
  WindowHost* window = nullptr;

 private:
  template <class T>
  static void Expect(const Result<T>& opened) {
    if (opened) return;
    std::fprintf(stderr, "%s\n", opened.Error().c_str());
    std::abort();
  }
};

}  // namespace Mokura
