/*
 * Gives a test an app, a local server and a temporary folder that holds the files of both. The
 * constructor points the app's addresses at the server and binds the services, so a test calls
 * backend() after that and before it expects the device's folders. A test then starts an
 * operation, passes an Outcome's callbacks and steps the app with RunUntil until the Outcome has
 * counted a report.
 */
#pragma once
#include <gtest/gtest.h>

#include "backend/Backend.h"
#include "backend/GameDataModuleMobile.h"
#include "backend/api/MobileClientMokAPI.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "support/local_service/LocalService.h"
#include "support/local_service/SampleProject.h"
#include "ui/RegisterWidgets.h"

namespace Mokura {

// The app with its backend on an empty device, and its servers beside it in the same folder.
class BackendFixture : public testing::Test {
 public:
  BackendFixture() {
    GameStatic::dynamicStorageServerPath = server.At("/storage/");
    GameStatic::dynamicStorageServerPathR2 = server.At("/library/storage/");
    GameStatic::storageServerPathDigitalOcean = server.At("/older/storage/");
    GameStatic::backendFunctionsUrl = server.At("/app");
    GameStatic::DjangoAPIAddress = server.At("");
    GameStatic::oldAssetBundleFolderName = "old-assets/";
    GameStatic::NextScene = "CreationViewerAR";
    GameStatic::isViewMode = true;

    RegisterWidgets(*app);
    auto configuration = std::make_shared<ContentConfiguration>();
    configuration->PWAAddress = configuration->DjangoAPIAddress = server.At("");
    app->Bindings().Bind<ContentConfiguration>().ToShared(configuration);
    app->Bindings().Bind<AsyncProcessor>().ToNewComponent();
    app->Bindings().Bind<IMokuraAPI>().To<Client>(APIEnvironment::V2_PRODUCTION);
    app->Bindings().Bind<IGameDataModule>().To<GameDataModuleMobile>();
  }

  Backend& backend() { return Backend::Instance(); }
  std::string OnServer(const std::string& name) const { return folder.Path() + "/server/" + name; }
  std::string OnDevice(const std::string& name) const { return folder.Path() + "/home/AssetData/" + name; }

  // The app's time flies; the servers' answers take theirs.
  bool RunUntil(const std::function<bool()>& condition, double seconds = patience) {
    return Engine::RunUntil(*app, condition, seconds, 0.05f);
  }

  // Members are made in the order in which they stand here: the server and home_ take their paths
  // from folder, and home_ sets MOKURA_HOME before app is made. In the constructor's body that
  // would be too late, as app exists by then. Destruction runs backwards, so the app ends while
  // its folder is still there.
  TemporaryHome folder;
  LocalService server{OnServer("")};

 private:
  using Client = MobileClientMokAPI;

  struct Home {
    explicit Home(const std::string& path) { setenv("MOKURA_HOME", path.c_str(), 1); }
  } home_{folder.Path() + "/home"};

 public:
  std::unique_ptr<App> app = std::make_unique<App>();
};

// Collects what an operation with callbacks reports: "finished" or the error's text.
struct Outcome {
  std::string text;
  int calls = 0;

  auto Finished() {
    // Holds a pointer to this Outcome, which therefore has to outlive the operation.
    return [this](auto&&...) { Take("finished"); };
  }
  auto Failed() {
    return [this](const std::string& message) { Take(message); };
  }
  void Take(const std::string& report) {
    text = report;
    ++calls;
  }
};

}  // namespace Mokura
