/*
 * Moves the welcome screen between its pages and leaves it for another app scene. The current page
 * is kept as an index; buttons, dots and drags change that index first, and then the view glides
 * to it. The dots are brought in line without setting off their own handlers, so the two don't
 * call each other in a circle. Leaving records the scenes in GameStatic, and a recorded previous
 * scene makes the screen open at its last page.
 */
#include "tutorials/landing/LandingPageController.h"

#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"
#include "web/WebCore.h"
#include "web/WebInterface.h"

namespace Mokura::Tutorials {

void LandingPageController::OnFirstFrame() {
  FitPages();
  scrollRectInfo->Frame().Resized.Subscribe(*this, [this] { FitPages(); });
  for (Toggle* toggle : posInfoLandingObj->GetComponentsInChildren<Toggle>()) {
    // The size before adding is the dot's own index: 0 for the first, 1 for the second.
    int index = int(infoToggle_.size());
    infoToggle_.emplace_back(toggle);
    toggle->ValueChanged.Subscribe(*this, [this, index](bool isOn) {
      // A dot that goes off because another went on must not move the pages.
      if (isOn) SelectInfo(index);
    });
  }
  auto bind = [this](Button& button, std::function<void()> action) {
    button.Clicked.Subscribe(*this, std::move(action));
  };
  bind(*Skip, [this] { SkipInfo(); });
  bind(*Next, [this] { NextInfo(); });
  bind(*QR, [this] { ChangeScene(AppScenes::Scanner, true); });
  bind(*NoLogin, [this] { LookAround(); });
  bind(*Login, [this] { SignIn(); });
  if (!GameStatic::PreviousScene().empty()) SkipInfo();
}

// Every page fills the view, also after the screen was turned.
void LandingPageController::FitPages() {
  constexpr float enough = 430;
  Vec2 size = scrollRectInfo->Frame().Size();
  for (auto& picture : pictures) picture->SetActive(size.y >= enough);
  listInfoLanding->cellSize = size;
  // The new cell size has to be laid out before the position is set, as that is a share of the
  // content's width.
  scrollRectInfo->Frame().Rebuild();
  scrollRectInfo->SetHorizontalPosition(Step() * float(posList_));
}

void LandingPageController::OnUpdate() {
  bool isDragging = scrollRectInfo->IsDragging();
  // A glide still running would pull against the finger.
  if (isDragging) scroll_->Kill();
  // True in the one frame in which a drag has just ended.
  if (std::exchange(wasDragging_, isDragging) && !isDragging) repositionPosBanner();
}

void LandingPageController::SkipInfo() {
  posList_ = Last();
  ScrollToPage(0.1f);
  ShowDot();
}

void LandingPageController::NextInfo() {
  if (posList_ < Last()) ++posList_;
  ScrollToPage(0.2f);
  ShowDot();
}

// The dot that was tapped is already on, so it isn't set again here.
void LandingPageController::SelectInfo(int infoIndex) {
  posList_ = infoIndex;
  ScrollToPage(0.2f);
}

void LandingPageController::repositionPosBanner() {
  float place = scrollRectInfo->HorizontalPosition(), step = Step();
  // A quarter of a page is enough to turn, and one drag turns one page at most. With four pages
  // the step is 1/3: from page 1, a place above 0.417 leads to page 2, one below 0.25 to page 0,
  // and others glide back.
  if (posList_ < Last() && place > step * (float(posList_) + 0.25f)) {
    ++posList_;
  } else if (posList_ > 0 && place < step * (float(posList_) - 0.25f)) {
    --posList_;
  }
  ScrollToPage(0.2f);
  ShowDot();
}

void LandingPageController::ScrollToPage(float seconds) {
  scrollRectInfo->StopMovement();
  scroll_->Kill();
  ScrollView& view = *scrollRectInfo;
  scroll_ = Tween::Between(view, view.HorizontalPosition(), Step() * float(posList_), seconds,
                           [&view](float place) { view.SetHorizontalPosition(place); })
                .SetEase(Ease::Flash);
  // The last page has its own ways on.
  Skip->Owner().SetActive(posList_ < Last());
  Next->Owner().SetActive(posList_ < Last());
}

// The last page has none.
void LandingPageController::ShowDot() {
  if (posList_ < Last()) {
    // Quietly, or the dot's handler would run SelectInfo and start a second glide.
    infoToggle_.at(size_t(posList_))->SetIsOnQuietly(true);
  } else if (auto* group = posInfoLandingObj->GetComponent<ToggleGroup>()) {
    group->SetAllOff(false);
  }
}

// Where no app scene is for that, it is a page of home's.
void LandingPageController::SignIn() {
  const char* const scene = "LoginScene";
  // The page is asked for before the change of scene, which then falls back to home.
  if (!GetApp().HasScene(scene)) Web::WebInterface::Instance().LoadUrl(Web::MainAddress() + "/account");
  ChangeScene(scene, false);
}

void LandingPageController::ChangeScene(const std::string& scene, bool requireMenuManager) {
  const char* const menus = AppScenes::Menus;
  GameStatic::SetPreviousScene(AppScenes::LandingPage);
  GameStatic::CurrentScene = GameStatic::NextScene = scene;
  App& app = GetApp();
  // The menus' scene goes first where it is wanted and exists; otherwise it is the scene itself,
  // and home if the app lacks that. CurrentScene keeps the wished name even when another scene is
  // loaded.
  std::string target = requireMenuManager && app.HasScene(menus) ? menus : scene;
  app.LoadSceneAsync(app.HasScene(target) ? target : AppScenes::Home);
}

}  // namespace Mokura::Tutorials
