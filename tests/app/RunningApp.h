#pragma once
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "app/Composition.h"
#include "app/ProjectOpener.h"
#include "app/SmallProject.h"
#include "core/project/ComponentMetaData.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/host/HeadlessHost.h"
#include "engine/images/Picture.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/scene/App.h"
#include "engine/ui/UIRect.h"
#include "support/TemporaryHome.h"

// The whole app on an empty device, without a window, and a user at it. Its time flies.
class RunningApp : public testing::Test {
 protected:
  using Model = Mokura::SimpleBuildMode::SceneProjectDataManager;

  RunningApp() {
    HostOptions options{.shaderFolder = MOKURA_RESOURCES "/shaders"};
    options.profile = {"test phone", 360, 640, 160, 0, 0, false};
    auto opened = OpenHeadless(app, options);
    if (!opened) ADD_FAILURE() << opened.Error();
    ComposeApp(app);
  }

  void Start(std::function<void()> atStart) {
    app.Service<ProjectOpener>().atStart = std::move(atStart);
    app.LoadScene("Splashscreen");
  }
  void StartWithFile(const std::string& path) {
    auto project = ProjectOpener::ReadFile(path);
    ASSERT_TRUE(project) << project.Error();
    Start([this, path, project = *project] { app.Service<ProjectOpener>().OpenFile(path, project); });
  }

  bool RunUntil(const std::function<bool()>& condition, double seconds = 30) {
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) return false;
      app.Step(0.05f);
      std::this_thread::sleep_for(std::chrono::microseconds(200));  // for other threads
    }
    return true;
  }

  bool IsOn(const std::string& scene) { return app.ActiveScene().Name() == scene; }
  // The name of the project's scene that is shown; empty while there is none.
  std::string ShownScene() {
    auto* model = app.FindComponent<Model>();
    auto project = model ? model->GetProjectScene() : nullptr;
    auto scene = project ? project->CurrentScene() : nullptr;
    return scene ? scene->SceneInfo->sceneAlias : "";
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
};
