#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/base/Result.h"
#include "engine/device/DeviceProfile.h"

namespace Engine {

class App;

struct WindowOptions {
  std::string title = "Mokura";
  std::string id = "mokura";  // names the program to the desktop, and the folders of the web views' data
  DeviceProfile profile = DeviceProfile::FromEnvironment();
};

// The app in a window: its picture, over it the web views, and the services of the desktop (input, clipboard,
// dialogs, ...). While the window is hidden the app rests.
class WindowHost {
 public:
  // Before anything else of the app is used, so that it finds the window's services in place of those that do
  // without. Fails without a display. The window closes with the app.
  static Result<WindowHost*> Open(App& app, const WindowOptions& options);
  ~WindowHost();

  void Run();  // until the app quits
  // False when it didn't come true in time.
  bool RunUntil(const std::function<bool()>& isDone, double longestSeconds);

 private:
  struct Parts;
  explicit WindowHost(std::unique_ptr<Parts> parts);
  std::unique_ptr<Parts> parts_;
};

}  // namespace Engine
