/*
 * Lays one web page over a rectangle of the screen and takes it away again. webViewObject tells
 * whether the page is open, so a second opening or closing returns at once. Closing takes back
 * what opening set up, whether the caller, the back key or the disabling of the component asks for
 * it.
 */
#include "web/WebviewPopup.h"

#include "engine/scene/App.h"
#include "ui/menus/BackKey.h"

namespace Mokura::Web {

void WebviewPopup::LoadUrlToWebview() {
  if (webViewObject) return;
  ShowPlace(true);
  webViewObject = GetApp().CreateObject("Webview");
  webView = webViewObject->AddComponent<WebView>();
  // The Ref turns a rectangle that has gone into an empty area.
  webView->Follow([place = Ref<UIRect>(*rectReference)] { return place ? place->ScreenArea() : Rect{}; });
  webView->Load(url);
  webView->Show(true, WebEdge::Bottom, 0.3f);
  *backKey_ = CloseByBackKey(GetApp(), [this] {
    CloseWebview();
    OnLeft.Raise();
  });
}

void WebviewPopup::CloseWebview() {
  if (!webViewObject) return;
  Destroy(*webViewObject);
  webViewObject = nullptr;
  webView = nullptr;
  backKey_->End();
  ShowPlace(false);
}

void WebviewPopup::ShowPlace(bool isShown) {
  if (rectReference) rectReference->Owner().SetActive(isShown);
  if (parentRectReference) parentRectReference->SetActive(isShown);
}

void WebviewPopup::DescribeOperations(OperationTable& table) {
  table.Add("LoadUrlToWebview", &WebviewPopup::LoadUrlToWebview);
  table.Add("CloseWebview", &WebviewPopup::CloseWebview);
}

}  // namespace Mokura::Web
