#include "ui/screen/AppInformation.h"

#include <gtest/gtest.h>

#include "engine/scene/App.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

namespace Mokura {

using namespace std::chrono_literals;

TEST(AppInformation, ShowsTheVersionAndTheServersMessage) {
  TemporaryHome home;
  App app;
  TestServer server;
  server.set_keep_alive_max_count(1);  // or its end waits for the connection
  server.Get("/Maintenance/Message.json",
             [](auto&, auto& response) { response.set_content("\"Back at noon\"", "application/json"); });
  setenv("MOKURA_realtimeDatabase", server.At("").c_str(), 1);
  auto& version = CreateObject("version").AddComponent<Label>();
  version.Owner().AddComponent<SetAppVersion>();
  auto& message = CreateObject("message").AddComponent<Label>();
  message.Owner().AddComponent<MaintenanceStatus>([&](auto& status) { status.statusMaintenance = message; });
  for (int i = 0; i < 300 && message.text.empty(); ++i) {
    app.Step(0.01f);
    std::this_thread::sleep_for(10ms);
  }
  unsetenv("MOKURA_realtimeDatabase");
  EXPECT_EQ(message.text, "\"Back at noon\"");
  EXPECT_EQ(version.text, "APP VERSION 1.0.0 (1)");
}

}  // namespace Mokura
