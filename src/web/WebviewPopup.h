#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/events/Signal.h"
#include "engine/ui/UIRect.h"
#include "engine/web/WebView.h"

namespace Mokura::Web {

// A web page in a part of the screen, for as long as it is open.
class WebviewPopup final : public Component {
 public:
  std::string url;
  Wired<UIRect> rectReference{"rectReference"};  // where the page lies; its object is seen while it is open
  Ref<SceneObject> parentRectReference;          // a frame around it
  Ref<SceneObject> webViewObject;                // while it is open
  Ref<WebView> webView;
  Signal<> OnLeft;  // by the key for going back: what frames the page goes, too

  void LoadUrlToWebview();
  void CloseWebview();

  void OnComponentDisabled() override { CloseWebview(); }
  static void DescribeOperations(OperationTable& table);

 private:
  void ShowPlace(bool isShown);

  PerLife<Subscription> backKey_;
};

}  // namespace Mokura::Web
