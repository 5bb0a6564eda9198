#pragma once
#include <functional>
#include <memory>

#include "engine/base/Result.h"
#include "engine/host/HostOptions.h"

namespace Engine {

class App;

// The app in a window: its picture, over it the web views, and the services of the desktop (input, clipboard,
// dialogs, ...). While the display wants no pictures, since the window is minimised or covered, the app goes
// on slowly and draws nothing.
class WindowHost {
 public:
  // Before anything else of the app is used, so that it finds the window's services in place of those that do
  // without. Fails without a display or when it can't draw. The window closes with the app.
  static Result<WindowHost*> Open(App& app, const HostOptions& options);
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
