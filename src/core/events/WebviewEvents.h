#pragma once
#include <string>

namespace Mokura {

// Requests to the studio's web view. Without one they have no effect.
namespace WebviewEvent {

struct ShowWebViewEvent {};  // the home screen shows its page, too

struct LoadCustomUrl {
  std::string url;
};

}  // namespace WebviewEvent

}  // namespace Mokura
