/*
 * Slides panels to their hidden or shown places as transform mode goes on or off, starting from
 * where each panel is now, so a change halfway causes no jump.
 */
#include "editor/resting/AdditionalUI.h"

namespace Mokura::Editor {

void AdditionalUI::Slide(Vec2 SlidingPanel::*target, Ease ease, float delay) {
  // Slides still running are killed first, or two tweens would pull one panel to different places.
  for (Tween& slide : *slides_) slide.Kill();
  slides_->clear();
  for (const SlidingPanel& sliding : HideShowPanels) {
    UIRect& panel = *sliding.panel;
    slides_->push_back(Tween::Between(panel, panel.AnchoredPosition(), sliding.*target, 0.25f,
                                      [&panel](Vec2 place) { panel.SetAnchoredPosition(place); })
                           .SetEase(ease)
                           .SetDelay(delay));
  }
}

}  // namespace Mokura::Editor
