/*
 * Checks the state that other code leans on: settings, the way back through scenes, the addresses
 * of project files, work handed to the main thread and a component that outlives its scene. A test
 * that changes a setting puts a variable into the environment first and then calls the code that
 * reads it, since the values are taken over at that call. The work of other threads and the change
 * of scene both need steps of an App before their results can be checked.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

#include "core/state/AsyncProcessor.h"
#include "core/state/ContentConfiguration.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "core/state/SyncContext.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

// The name is kept as a bare pointer, so it must outlive the object, as a literal does. The end of
// the object removes the variable and doesn't bring back an earlier value.
struct Variable {  // of the environment, while it lives
  Variable(const char* name, const char* value) : name(name) { setenv(name, value, 1); }
  ~Variable() { unsetenv(name); }
  const char* name;
};

}  // namespace

TEST(Settings, ComeFromTheFileAndTheEnvironmentOverridesThem) {
  EXPECT_EQ(Settings::Text("storageServerPathDigitalOcean"), Settings::Text("server") + "/storage/");
  EXPECT_EQ(Settings::Number("aPIEnvironment"), 5);
  // The text behind MOKURA_ is the setting's key, letter for letter. The one server variable moves
  // both addresses below, because the library's is built upon it.
  Variable server("MOKURA_server", "http://localhost:9999"), edition("MOKURA_IsEducation", "true");
  auto configuration = ContentConfiguration::FromSettings();
  EXPECT_EQ(configuration.DjangoAPIAddress, "http://localhost:9999");
  EXPECT_EQ(configuration.Library3DPWAAddress, "http://localhost:9999/library/3d");
  EXPECT_TRUE(configuration.IsEducation);

  LogCapture log;
  // A key that doesn't exist gives an empty text and a line in the log with the key, so a misspelt
  // one can be found. The capture has to exist before this call.
  EXPECT_EQ(Settings::Text("serverr"), "");
  EXPECT_TRUE(log.Contains("serverr"));
}

TEST(GameStatic, ReturnsToTheScenesItCameFrom) {
  GameStatic::ResetMenuHistory();
  EXPECT_EQ(GameStatic::GetPreviousMenu(), "");
  GameStatic::SetPreviousScene("WebInterface");
  GameStatic::SetPreviousScene("WebInterface");
  EXPECT_EQ(GameStatic::GetPreviousMenu(), "WebInterface");
  EXPECT_EQ(GameStatic::PreviousScene(), "WebInterface");
  GameStatic::ResetMenuHistory();
  EXPECT_EQ(GameStatic::PreviousScene(), "");
}

TEST(GameStatic, KnowsWhereProjectFilesLie) {
  Variable storage("MOKURA_storageServerPathDigitalOcean", "https://files.cdn.example.org/");
  Variable dynamic("MOKURA_dynamicStorageServerPath", "https://dynamic.cdn.example.org/");
  GameStatic::ReadSettings();
  // The first address loses "cdn." from its host, while the dynamic one below keeps it. The second
  // argument names both the folder and the file.
  EXPECT_EQ(GameStatic::GetPmokProjectAddress("h", "r"), "https://files.example.org/UserProject/h/r/r.pmok");
  EXPECT_EQ(GameStatic::GetPmokProjectDynamicAddress("h", "r"),
            "https://dynamic.cdn.example.org/UserProject/h/r/r.pmok");
}

TEST(SyncContext, BringsWorkOfOtherThreadsToTheMainThreadInOrder) {
  App app;
  SyncContext::Init();
  std::string order;
  SyncContext::RunOnNativeThread([&] { order += "now "; });
  EXPECT_EQ(order, "now ");

  std::thread([&] {
    EXPECT_FALSE(SyncContext::isOnNativeThread());
    // The task that throws is queued first, to show that the three behind it still run in the same
    // step.
    SyncContext::RunOnNativeThread([&] { throw std::runtime_error("one that fails"); });
    for (char letter : {'a', 'b', 'c'}) {
      // The letter is captured by value, as the loop's variable is gone when the task runs.
      SyncContext::RunOnNativeThread([&order, letter] {
        EXPECT_TRUE(SyncContext::isOnNativeThread());
        order += letter;
      });
    }
  }).join();
  // The thread has ended, yet nothing has run: queued work waits for the app's next step.
  EXPECT_EQ(order, "now ");
  app.Step(0.02f);
  EXPECT_EQ(order, "now abc");
}

TEST(AsyncProcessor, OutlivesTheSceneInWhichItWasMade) {
  App app;
  app.RegisterScene("Next", [](AppScene&) {});
  app.Bindings().Bind<AsyncProcessor>().ToNewComponent().NonLazy();
  app.Bindings().CreateNonLazy();
  Ref<AsyncProcessor> processor = app.Bindings().Find<AsyncProcessor>();
  app.LoadScene("Next");
  app.Step(0.02f);
  app.Step(0.02f);
  EXPECT_TRUE(processor);
}

}  // namespace Mokura
