/*
 * Opens a popup's page twice and then switches its canvas off, to show that one web view is reused
 * while open and destroyed when hidden.
 */
#include "web/WebviewPopup.h"

#include "engine/ui/Widgets.h"
#include "web/HomePage.h"

namespace Mokura::Web {

TEST_F(HomePage, APopupsPageLivesOnlyWhileItIsOpen) {
  Canvas& canvas = AddCanvas(CreateObject("Canvas"));
  auto& popup = canvas.Owner().AddComponent<WebviewPopup>([&](WebviewPopup& made) {
    made.rectReference = AddElement(canvas, "Place");
    made.parentRectReference = AddElement(canvas, "Frame").Owner();
    made.url = main;
  });
  popup.rectReference->Owner().SetActive(false);
  popup.LoadUrlToWebview();
  Ref<WebView> page = popup.webView;
  popup.LoadUrlToWebview();
  EXPECT_EQ(popup.webView.Get(), page.Get());
  Run(0.5);
  EXPECT_EQ(page->Address(), main);
  EXPECT_TRUE(popup.rectReference->Owner().IsActive());

  canvas.Owner().SetActive(false);
  Run(0.1);
  EXPECT_FALSE(page);
  canvas.Owner().SetActive(true);
  // Switching the canvas on again must not bring back an empty popup, so both its place and its
  // frame stay off until the next load.
  EXPECT_FALSE(popup.rectReference->Owner().IsActive());
  EXPECT_FALSE(popup.parentRectReference->IsActive());
}

}  // namespace Mokura::Web
