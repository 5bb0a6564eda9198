#pragma once
#include <functional>
#include <string>

#include "core/Engine.h"

namespace Mokura {

// The one way into a project's viewer and the marker scanner, for pages, links, markers and host apps. Both
// lead through the loading screen.
class MokInterface {
 public:
  using Done = std::function<void()>;
  using OnError = std::function<void(const std::string&)>;

  // After RequestProject, which says how. Without `needLoadDbroom` the loading screen looks up the project.
  static void ViewProject(const std::string& projectId, bool needLoadDbroom, Done OnFinished = {},
                          OnError OnError = {});
  static void OpenScanner();
};

}  // namespace Mokura
