#pragma once
#include <gtest/gtest.h>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "core/state/GameStatic.h"
#include "core/state/IPopupLayer.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "support/local_service/LocalService.h"

namespace Mokura {

// Remembers the notices that a user would see.
struct Notices : IPopupLayer {
  void ShowSpinner(float, float, const std::string&, bool) override {}
  void HideSpinner() override {}
  void ShowProgress(const std::string&, LoadingType, std::function<void()>) override {}
  void SetProgress(float, const std::string&) override {}
  void HideProgress() override {}
  bool HasHiddenProgress() const override { return false; }
  void ShowNotice(const std::string& message) override { shown.push_back(message); }
  void HidePopup() override {}
  std::vector<std::string> shown;
};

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

  bool RunUntil(const std::function<bool()>& condition) { return Engine::RunUntil(app_, condition); }

  TemporaryHome folder_;
  LocalService server_{folder_.Path() + "/server"};
  Notices notices_;
  App app_;
};

}  // namespace Mokura
