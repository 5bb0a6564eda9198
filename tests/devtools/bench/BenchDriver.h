/*
 * Sets up the bench in an app of its own and turns places in the world into mouse and key events,
 * so that tests can say what is clicked and not where it is on the screen. The constructor loads
 * the scene and finds the bench; a test then chooses a tool and clicks, drags or holds keys. Each
 * of these steps the app itself, so its effect can be checked after the call.
 */
#pragma once

#include "backend/Backend.h"
#include "core/state/ContentConfiguration.h"
#include "devtools/bench/BenchScene.h"
#include "devtools/bench/BenchTools.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"
#include "engine/text/Fonts.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "ui/RegisterWidgets.h"

namespace Mokura::DevTools {

// The bench, and a developer with a mouse.
class BenchDriver {
 public:
  explicit BenchDriver(bool isDrawn = false, int width = 1280, int height = 800) {
    // The size comes first, since the positions of later clicks depend on it.
    app.Service<Screen>().Set(width, height, 160);
    if (isDrawn) Draw();
    Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
    RegisterWidgets(app);
    app.Bindings().Bind<ContentConfiguration>().ToShared(std::make_shared<ContentConfiguration>());
    app.RegisterScene("Assetbundle", BuildBenchScene);
    app.LoadScene("Assetbundle");
    // The scene needs frames to be built; before that there is no bench to find.
    app.Run(0.2);
    bench = app.FindComponent<Bench>();
  }

  // The app's time flies; files take theirs.
  bool RunUntil(const std::function<bool()>& condition) { return Engine::RunUntil(app, condition); }

  // An unknown name chooses nothing and leaves toolObject as it was, while the time passes all the
  // same.
  void Choose(std::string_view tool) {
    for (size_t i = 0; i < bench->tools.size(); ++i) {
      if (bench->tools[i].name != tool) continue;
      bench->Choose(i);
      toolObject = bench->ToolObject(i);
    }
    app.Run(0.1);
  }
  SceneObject& Block(const char* name) { return *bench->blocks->FindChild(name); }
  Vec2 On(Vec3 place) {
    Vec3 point = Camera::Main(app)->WorldToScreen(place);
    return {point.x, point.y};
  }
  // Press and release fall into different frames, so that the tool sees both. The place is
  // projected anew for the release, as the camera may have moved.
  void Click(Vec3 place, MouseButton button = MouseButton::Left) {
    input().PostMouseButton(button, true, On(place));
    app.Step(0.02f);
    input().PostMouseButton(button, false, On(place));
    app.Run(0.1);
  }
  // The move gets a frame of its own between press and release; without it a tool would see no
  // dragging.
  void Drag(Vec3 from, Vec3 to) {
    input().PostMouseButton(MouseButton::Left, true, On(from));
    app.Step(0.02f);
    input().PostMouseMove(On(to));
    app.Step(0.02f);
    input().PostMouseButton(MouseButton::Left, false, On(to));
    app.Run(0.1);
  }
  // The key stays down until a second call with false.
  void Hold(const char* key, bool isDown) {
    input().PostKey({.key = key}, isDown);
    app.Step(0.02f);
  }
  Input& input() { return app.Service<Input>(); }

  // Declared before the app, so it outlives it.
  TemporaryHome home;
  App app;
  Bench* bench = nullptr;
  Ref<SceneObject> toolObject;

 private:
  void Draw() {
    context_ = *HeadlessContext::Create();
    // The function holds its own share of the context, which thus lives as long as the device may
    // call it.
    app.Service<Graphics>().UseDevice(
        OpenGlDevice::Create(MOKURA_RESOURCES "/shaders", [context = context_] { context->MakeCurrent(); }));
  }

  std::shared_ptr<HeadlessContext> context_;
};

}  // namespace Mokura::DevTools
