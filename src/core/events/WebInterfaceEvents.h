#pragma once
#include <string>
#include <utility>

namespace Engine {
class WebView;
}

namespace Mokura {

// The home web view's page life cycle and the loading animation.
namespace WebInterfaceEvents {

enum class LoadingTypeAnim { LiftBox, Multiplayer };

struct FirstPageOpenedEvent {};
struct LoaderMainUrlEvent {};
struct LoaderPageOpenedEvent {};
struct PageErrorEvent {
  Engine::WebView* WebView;
  int ErrorCode;
  std::string ErrorMessage;
};

struct PageFinishedEvent {
  Engine::WebView* WebView;
  int StatusCode;
  std::string Url;
};

struct StartLoadingEvent {
  // The state that the loading animation plays.
  std::string LoadingType() const {
    return loadingTypeAnim == LoadingTypeAnim::Multiplayer ? "multiplayer" : "liftbox";
  }
  LoadingTypeAnim loadingTypeAnim;
};

}  // namespace WebInterfaceEvents

}  // namespace Mokura
