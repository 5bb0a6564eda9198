/*
 * Makes a scroll view stop at whole pages. A drag moves the content freely, and its end hands the
 * present page or a neighbour to ShowPage, which sets CurrentPage and tweens the content there;
 * the dots follow through a subscription to CurrentPage. Initialize has to come first, since
 * OnUpdate does nothing until the dot template is set.
 */
#include "ui/resting/SnappingSlide.h"

#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "ui/motion/RectTweens.h"
#include "ui/resting/CanvasTabletScaler.h"

namespace Mokura {

void SnappingSlide::Initialize() {
  // The template is the sign that this has run, so a second call subscribes nothing twice.
  if (pageDotTemplate_) return;
  scrollRect->inertia = false;  // it stops at a page
  scrollRect->wheelStep = 0;
  // Scaler and canvas are brought up to date first, because FitPages reads the width of the
  // viewport below.
  if (auto* scaler = Owner().GetComponentInParent<DeviceCanvasScaler>()) scaler->UpdateCanvas();
  if (Canvas* canvas = Frame().FindCanvas()) canvas->Frame().Rebuild();
  pageDotTemplate_ = PageMarker->Child(0)->GetComponent<PageDot>();
  pageDotTemplate_->Owner().SetActive(false);
  FitPages();
  scrollRect->Frame().Resized.Subscribe(*this, [this] {
    FitPages();
    ShowPage(CurrentPage);
  });
  UpdatePageDotCount();
  CurrentPage.Subscribe(*this, [this](int page) { UpdateCurrentPage(page); });
}

int SnappingSlide::TotalPage() const {
  // The template is a child too and isn't counted; content without children gives 0, not -1.
  return std::max(int(scrollRect->content->Owner().ChildCount()) - 1, 0);
}

void SnappingSlide::OnUpdate() {
  if (!pageDotTemplate_ || childCount_ == scrollRect->content->Owner().ChildCount()) return;
  FitPages();
  UpdatePageDotCount();
}

// Each page fills the view.
void SnappingSlide::FitPages() {
  float width = scrollRect->Viewport().Size().x;
  for (SceneObject* page : scrollRect->content->Owner().Children()) {
    page->GetComponent<UIRect>()->Prefer({width, -1});
  }
}

void SnappingSlide::UpdatePageDotCount() {
  for (auto& dot : pageDots_) {
    if (dot) Destroy(dot->Owner());
  }
  pageDots_.clear();
  childCount_ = scrollRect->content->Owner().ChildCount();
  for (int i = 0; i < TotalPage(); ++i) {
    SceneObject& dot = Instantiate(pageDotTemplate_->Owner(), PageMarker.Get());
    dot.SetActive(true);
    pageDots_.emplace_back(dot.GetComponent<PageDot>());
  }
  UpdateCurrentPage(CurrentPage);
}

void SnappingSlide::UpdateCurrentPage(int currentPage) {
  for (int i = 0; i < int(pageDots_.size()); ++i) {
    if (pageDots_[i]) pageDots_[i]->SetCurrentPage(i == currentPage);
  }
}

void SnappingSlide::ShowPage(int page) {
  int count = TotalPage();
  if (count == 0) return;
  CurrentPage = std::clamp(page, 0, count - 1);
  // Page 2 in a view 300 wide puts the content at x = -600.
  Vec2 place(-scrollRect->Viewport().Size().x * float(CurrentPage), 0);
  move_->Kill();
  move_ = TweenAnchoredPosition(*scrollRect->content, place, 0.5f).SetEase(Ease::OutQuart);
}

void SnappingSlide::HandleDragBegin(PointerEvent&) {
  move_->Kill();
  currentMovement_ = Movement::IDLE;
  startPosition_ = scrollRect->content->AnchoredPosition().x;
}

void SnappingSlide::HandleDrag(PointerEvent&) {
  float moved = scrollRect->content->AnchoredPosition().x - startPosition_;
  // Coming back within Offset keeps the last direction: with 40, a drag to -50 and back to -10
  // still counts as LEFT.
  if (std::abs(moved) > Offset) currentMovement_ = moved < 0 ? Movement::LEFT : Movement::RIGHT;
}

void SnappingSlide::HandleDragEnd(PointerEvent&) {
  // Content dragged to the left uncovers the following page, hence +1. A short drag gives 0, and
  // ShowPage slides back to the present page.
  int turn = currentMovement_ == Movement::LEFT ? 1 : currentMovement_ == Movement::RIGHT ? -1 : 0;
  ShowPage(CurrentPage + turn);
}

}  // namespace Mokura
