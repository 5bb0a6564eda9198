/*
 * Gives tests an app whose storage and API addresses lead to a local server, with both sides'
 * files kept apart from the user's. A test puts a file at OnServer, lets the app fetch it, waits
 * with RunUntil and looks at OnDevice.
 */
#pragma once
#include <gtest/gtest.h>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "support/Notices.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "support/local_service/LocalService.h"

namespace Mokura {

// The app on an empty device, and its storage server.
class AppOnServer : public testing::Test {
 protected:
  AppOnServer() {
    GameStatic::dynamicStorageServerPath = GameStatic::dynamicStorageServerPathR2 = server_.At("/storage/");
    app_.Bindings().Bind<IPopupLayer>().ToInstance(notices_);
    Backend::Instance().contentConfiguration = std::make_shared<ContentConfiguration>();
    Backend::Instance().contentConfiguration->DjangoAPIAddress = server_.At("");
  }

  std::string OnServer(const std::string& name) const { return folder_.Path() + "/server/storage/" + name; }
  std::string OnDevice(const std::string& name) const { return Locations::Instance().SaveData() + name; }

  // Engine is named because this member hides the function it calls.
  bool RunUntil(const std::function<bool()>& condition) { return Engine::RunUntil(app_, condition); }

  // The order of these members matters: the server needs the folder's path, and the app, declared
  // last, is destroyed first while the others still exist.
  TemporaryHome folder_;
  LocalService server_{folder_.Path() + "/server"};
  Notices notices_;
  App app_;
};

}  // namespace Mokura
