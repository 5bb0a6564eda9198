/*
 * Places a translucent frame over the marquee of the CreationManager in each late update, and
 * hides it when the marquee is empty or another state is active.
 */
#include "editor/selection/MarqueeView.h"

#include "editor/CreationManager.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Editor {

void MarqueeView::OnFirstFrame() { OnLateUpdate(); }

void MarqueeView::OnLateUpdate() {
  const RectangularSelector& marquee = creationManager_->Marquee;
  bool isShown = marquee.IsShown() && creationManager_->CurrentState() == CreationState::RectangleSelect;
  frame->Owner().SetActive(isShown);
  if (!isShown) return;
  float unit = frame->Frame().FindCanvas()->PixelsPerUnit();
  // Pixels become canvas units: at 2 pixels per unit, a drag from (100, 200) to (300, 260) gives a
  // frame of 100 by 30 at (50, 100).
  frame->Frame().Pin(Anchor::BottomLeft, (marquee.Maximum() - marquee.Minimum()) / unit,
                     marquee.Minimum() / unit);
}

void AddMarqueeView(AppScene& scene) {
  Canvas& canvas = AddCanvas(scene.CreateObject("MarqueeCanvas"), -1);
  auto& frame = AddElement(canvas, "Marquee").Owner().AddComponent<RoundedRect>();
  frame.color = {0, 0, 0, 0.3f};
  frame.outline = Color::White;
  frame.radius = 2;
  // Otherwise the frame would take the touches of the drag that spans it.
  frame.catchesTouches = false;
  canvas.Owner().AddComponent<MarqueeView>().frame = frame;
}

}  // namespace Mokura::Editor
