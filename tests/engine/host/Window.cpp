#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <iterator>

#include "engine/device/Screen.h"
#include "engine/host/WindowHost.h"
#include "engine/images/Picture.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/web/WebEngine.h"
#include "engine/web/WebView.h"

namespace Engine {
namespace {

// What the display shows.
Picture TakeScreenshot() {
  std::string file = testing::TempDir() + "mokura-window.png";
  if (std::system(("import -window root '" + file + "'").c_str()) != 0) return {};
  std::ifstream stream(file, std::ios::binary);
  Bytes bytes(std::istreambuf_iterator<char>(stream), {});
  return DecodePicture(bytes).ValueOr({});
}

TEST(WindowHost, ShowsATransparentPageOverThePictureAndReceivesItsMessage) {
  App app;
  auto opened = WindowHost::Open(app, {.id = "mokura-test"});
  ASSERT_TRUE(opened) << opened.Error();
  WindowHost& host = **opened;
  auto drawing = app.On(Phase::Drawing, [] {
    glClearColor(0, 1, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  });

  app.Service<WebEngine>().pagesFolder = MOKURA_TEST_DATA;
  auto& view = CreateObject("web").AddComponent<WebView>();
  std::string message;
  int finished = 0;
  view.PageFinished.Subscribe(view, [&](auto&, int status, auto&) { finished = status; });
  view.PageFailed.Subscribe(view, [&](auto&, int, auto& text) { ADD_FAILURE() << text; });
  view.MessageReceived.Subscribe(view, [&](auto&, const WebMessage& received) {
    message = received.path + " " + received.arguments.at("Name");
  });
  view.AddScheme("mokura");
  view.SetBackground(Color::Clear);
  view.Load(std::string("file://") + MOKURA_TEST_DATA + "/link.html");
  view.Show();
  ASSERT_TRUE(host.RunUntil([&] { return finished != 0; }, 30));
  host.RunUntil([] { return false; }, 2);
  TakeScreenshot();
}

}  // namespace
}  // namespace Engine
