/*
 * Opens a web page in a sheet when the menu is shown and closes it when the menu is hidden.
 * isLoading_ remembers that a spinner is up, so it is hidden once, whether the page finishes,
 * fails or is left early.
 */
#include "editor/share/LearningResourceMenuController.h"

#include "core/state/Settings.h"
#include "editor/share/PageSheet.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Editor {

void LearningResourceMenuController::OnShow() {
  EditorMenu::OnShow();
  // With a web view already there, showing the menu again neither loads the page anew nor
  // subscribes twice.
  if (page->webView) return;
  page->url = Settings::Text("productSite") + "/learning-resources";
  page->LoadUrlToWebview();
  isLoading_ = true;
  WidgetProxy::Root().ShowSpinner(0, 0, "", false);
  // Subscribed after loading has been started, because until then there was no web view.
  page->webView->PageFinished.Subscribe(*this, [this](auto&&...) { HideSpinner(); });
  page->webView->PageFailed.Subscribe(*this, [this](auto&&...) { HideSpinner(); });
}

void LearningResourceMenuController::OnHide() {
  EditorMenu::OnHide();
  HideSpinner();
  page->CloseWebview();
}

void LearningResourceMenuController::HideSpinner() {
  if (std::exchange(isLoading_, false)) WidgetProxy::Root().HideSpinner();
}

void AddLearningResourceMenu(SceneObject& parent) {
  auto& menu = AddMenu<LearningResourceMenuController>(parent, MenuIds::LearningResourceMenu);
  PageSheet sheet = AddPageSheet(menu, "Learning", "Learn more");
  menu.Bind(sheet.closeButton, Closes(MenuIds::LearningResourceMenu));
  menu.page = menu.Owner().AddComponent<Web::WebviewPopup>(
      [&](Web::WebviewPopup& page) { page.rectReference = *sheet.page.GetComponent<UIRect>(); });
  menu.page->OnLeft.Subscribe(menu, Closes(MenuIds::LearningResourceMenu));
}

}  // namespace Mokura::Editor
