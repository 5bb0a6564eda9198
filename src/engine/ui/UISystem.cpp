/*
 * Keeps the known canvases and, in the layout phase, lays them out, draws again those that changed
 * and submits their lists to the renderer. Lists and Update both go through Refresh, so a call in
 * the middle of a frame does the same work.
 */
#include "engine/ui/UISystem.h"

#include <algorithm>

#include "engine/render/Graphics.h"
#include "engine/ui/CanvasDrawing.h"
#include "engine/ui/UILayout.h"

namespace Engine {

UISystem::UISystem(App& app) : app_(app) {
  layout_ = app.On(Phase::Layout, [this] {
    std::erase_if(canvases_, [](const Ref<Canvas>& known) { return !known; });
    auto& graphics = app_.Service<Graphics>();
    for (auto& list : Lists()) graphics.Submit(list);
  });
}

void UISystem::Add(Canvas& canvas) {
  if (!std::exchange(*canvas.isKnown_, true)) canvases_.emplace_back(canvas);
}

std::vector<Canvas*> UISystem::Canvases() const {
  std::vector<Canvas*> canvases;
  for (const Ref<Canvas>& canvas : canvases_) {
    if (canvas && canvas->IsActiveAndEnabled() && !canvas->IsInside()) canvases.push_back(canvas.Get());
  }
  return canvases;
}

void UISystem::Update() { Refresh(); }

std::vector<Canvas*> UISystem::Refresh() {
  std::vector<Canvas*> canvases = LayOut();
  // The canvases are collected anew, as listeners may have switched some on or off. There is no
  // third pass.
  if (UILayout::TellResized()) canvases = LayOut();  // with what the listeners changed
  for (Canvas* canvas : canvases) {
    if (!std::exchange(canvas->isDrawingOld_, false)) continue;
    canvas->lists_ = DrawCanvas(*canvas);
    for (auto& list : canvas->lists_) list->version = ++version_;
  }
  return canvases;
}

std::vector<Canvas*> UISystem::LayOut() {
  std::vector<Canvas*> canvases = Canvases();
  for (Canvas* canvas : canvases) {
    canvas->FitOutermost();
    // Kept with |= so that a second pass without changes doesn't cancel the redraw the first one
    // asked for.
    canvas->isDrawingOld_ |= UILayout::Update(canvas->Frame());
  }
  return canvases;
}

std::vector<std::shared_ptr<const OverlayList>> UISystem::Lists() {
  std::vector<std::shared_ptr<const OverlayList>> lists;
  for (Canvas* canvas : Refresh()) {
    for (auto& list : canvas->lists_) {
      if (!list->isOnScreen) list->toWorld = CanvasToWorld(*canvas);  // moves without being drawn again
      lists.push_back(list);
    }
  }
  return lists;
}

}  // namespace Engine
