/*
 * Checks two labels that fill themselves: one with the app's version, the other with a maintenance
 * message fetched from a local test server.
 */
#include "ui/resting/AppInformation.h"

#include <gtest/gtest.h>

#include "engine/scene/App.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"
#include "ui/screen/SetAppVersion.h"

namespace Mokura {

TEST(AppInformation, ShowsTheVersionAndTheServersMessage) {
  TemporaryHome home;
  App app;
  TestServer server;
  server.set_keep_alive_max_count(1);  // or its end waits for the connection
  server.Get("/Maintenance/Message.json",
             [](auto&, auto& response) { response.set_content("\"Back at noon\"", "application/json"); });
  // Set before MaintenanceStatus is created, so that its request goes to the test server. The
  // variable belongs to the whole process, hence the unset below.
  setenv("MOKURA_realtimeDatabase", server.At("").c_str(), 1);
  auto& version = CreateObject("version").AddComponent<Label>();
  version.Owner().AddComponent<SetAppVersion>();
  auto& message = CreateObject("message").AddComponent<Label>();
  message.Owner().AddComponent<MaintenanceStatus>([&](auto& status) { status.statusMaintenance = message; });
  EXPECT_TRUE(RunUntil(app, [&] { return !message.text.empty(); }));
  unsetenv("MOKURA_realtimeDatabase");
  // The body is shown as it came, with its JSON quotes.
  EXPECT_EQ(message.text, "\"Back at noon\"");
  EXPECT_EQ(version.text, "APP VERSION 1.0.0 (1)");
}

}  // namespace Mokura
