#include "engine/ui/UISystem.h"

#include <algorithm>

#include "engine/render/Graphics.h"
#include "engine/ui/CanvasDrawing.h"
#include "engine/ui/UILayout.h"

namespace Engine {

UISystem::UISystem(App& app) : app_(app) {
  layout_ = app.On(Phase::Layout, [this] {
    Update();
    Submit();
  });
}

void UISystem::Add(Canvas& canvas) {
  std::erase_if(canvases_, [](const Ref<Canvas>& known) { return !known; });
  if (std::find(canvases_.begin(), canvases_.end(), &canvas) == canvases_.end())
    canvases_.emplace_back(canvas);
}

std::vector<Canvas*> UISystem::Canvases() const {
  std::vector<Canvas*> canvases;
  for (const Ref<Canvas>& canvas : canvases_) {
    if (canvas && canvas->IsActiveAndEnabled() && !canvas->IsInside()) canvases.push_back(canvas.Get());
  }
  return canvases;
}

void UISystem::Update() {
  LayOut();
  if (UILayout::TellResized()) LayOut();  // with what the listeners changed
  for (Canvas* canvas : Canvases()) {
    if (!std::exchange(canvas->isDrawingOld_, false)) continue;
    canvas->lists_ = DrawCanvas(*canvas);
    for (auto& list : canvas->lists_) list->version = ++version_;
  }
}

void UISystem::LayOut() {
  for (Canvas* canvas : Canvases()) {
    canvas->Fit();
    canvas->isDrawingOld_ |= UILayout::Update(canvas->Frame());
  }
}

void UISystem::Submit() {
  auto& graphics = app_.Service<Graphics>();
  for (Canvas* canvas : Canvases()) {
    for (auto& list : canvas->lists_) {
      if (!list->isOnScreen) list->toWorld = CanvasToWorld(*canvas);  // moves without being drawn again
      graphics.Submit(list);
    }
  }
}

}  // namespace Engine
