/*
 * Shows the page for sharing the project in a centred panel over a veil, and leads on from it to
 * the QR marker menu. AddWebShareMenu builds the panel, keeps its size in step with the screen and
 * gives the page controller its area, loading view and refresh button. Opening and closing the
 * menu then open and close that page as well. A request for a QR code closes the menu and saves
 * the project, with the opening of the marker menu handed to the save as its callback.
 */
#include "editor/menus/SimpleWebShareMenuController.h"

#include "core/events/EventManager.h"
#include "project/ProjectManager.h"
#include "ui/panels/Spinner.h"

namespace Mokura::Editor {

void SimpleWebShareMenuController::Constructor(ProjectManager& projectManager) {
  projectManager_ = projectManager;
}

void SimpleWebShareMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  Listen(*this, &SimpleWebShareMenuController::OnGenerateQR);
}

void SimpleWebShareMenuController::OnOpen(bool) {
  OnShow();
  webShareController->OpenPage();
}

void SimpleWebShareMenuController::OnClose(bool) {
  OnHide();
  webShareController->ClosePage();
}

void SimpleWebShareMenuController::OnGenerateQR(const ShareEvents::GenerateQREvent&) {
  // Closes() only makes the action and the second pair of parentheses runs it; Opens() is passed
  // on without being run.
  Closes(MenuIds::SimpleWebShareMenu)();
  projectManager_->SaveGame(Opens(MenuIds::QRMarkerMenu), "Preparing QR");
}

namespace {

constexpr Vec2 largest{680, 620};

// As much of the screen as the page can use.
void FitToScreen(UIRect& panel, const UIRect& screen) {
  // Width and height are limited separately: a screen 500 wide gives a panel 500 - 2 * edge wide,
  // however high the screen is.
  panel.SetSize(glm::min(largest, screen.Size() - Vec2(2 * edge)));
}

void AddPage(Parent place, Web::WebShareController& page) {
  page.rectReference = *place.object.GetComponent<UIRect>();
  UIRect& loading = AddElement(place, "Loading").Pin(Anchor::Center, Vec2(44));
  AddProgressRing(loading).fillAmount = 0.3f;
  loading.Owner().AddComponent<Spinner>();
  page.loadingView = loading.Owner();

  Button& refresh = AddButton(place, "Try again", ButtonLook::Quiet, Icon::Refresh);
  refresh.Frame().Pin(Anchor::Center, {180, CurrentTheme().controlHeight});
  refresh.Owner().SetActive(false);
  page.refreshButton = refresh;
}

}  // namespace

void AddWebShareMenu(SceneObject& parent) {
  auto& menu = AddMenu<SimpleWebShareMenuController>(parent, MenuIds::SimpleWebShareMenu);
  Image& veil = AddVeil(menu);
  VerticalLayout& panel = AddPanel(menu, "SharePanel");
  panel.padding = {0, 0, 8, 12};
  panel.spacing = 0;
  panel.Frame().Pin(Anchor::Center, largest);
  menu.panels = {veil.Owner().AddComponent<UIPanel>(), panel.Owner().AddComponent<UIPanel>()};
  UIRect& screen = *menu.GetComponent<UIRect>();
  screen.Resized.Subscribe(panel, [&panel, &screen] { FitToScreen(panel.Frame(), screen); });
  // The subscription covers later changes only, so the present size is applied once here.
  FitToScreen(panel.Frame(), screen);

  HorizontalLayout& head = AddRow(panel, "Head");
  head.padding = {24, 8, 0, 0};
  AddLabel(head, "Share", TextLook::Title).Frame().Grow();
  menu.Bind(AddIconButton(head, Icon::Close), Closes(MenuIds::SimpleWebShareMenu))
      .Owner()
      .SetName("CloseShare");
  SceneObject& page = AddElement(panel, "Page").Grow(1, 1).Owner();
  menu.webShareController = menu.Owner().AddComponent<Web::WebShareController>(
      [&](Web::WebShareController& controller) { AddPage(page, controller); });
}

}  // namespace Mokura::Editor
