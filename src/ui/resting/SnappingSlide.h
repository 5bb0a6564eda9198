#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/events/Reactive.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ScrollView.h"

namespace Mokura {

// Shows which page is the current one.
class PageDot final : public UIComponent {
 public:
  Wired<SceneObject> dot{"dot"};
  void SetCurrentPage(bool isActive) { dot->SetActive(isActive); }
};

// On a scroll view that moves sideways from page to page, with a dot for each page. The first child of its
// content is the template of the pages; the first child of the marker is that of the dots.
class SnappingSlide final : public UIComponent, public DragHandler {
 public:
  enum class Movement { LEFT, RIGHT, IDLE };

  Reactive<int> CurrentPage = 0;
  float Offset = 40;  // a shorter drag turns no page
  Wired<ScrollView> scrollRect{"scrollRect"};
  Wired<SceneObject> PageMarker{"PageMarker"};

  void Initialize();  // once all is built; pages may be added and removed later
  int TotalPage() const;
  void ShowPage(int page);  // the nearest one that there is

  void HandleDragBegin(PointerEvent&) override;
  void HandleDrag(PointerEvent&) override;
  void HandleDragEnd(PointerEvent&) override;
  void OnUpdate() override;

 private:
  void FitPages();
  void UpdatePageDotCount();
  void UpdateCurrentPage(int currentPage);

  Ref<PageDot> pageDotTemplate_;  // set once it is initialised
  std::vector<Ref<PageDot>> pageDots_;
  size_t childCount_ = 0;
  Movement currentMovement_ = Movement::IDLE;
  float startPosition_ = 0;
  PerLife<Tween> move_;
};

}  // namespace Mokura
