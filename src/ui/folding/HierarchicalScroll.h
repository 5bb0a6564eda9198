#pragma once
#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"

namespace Mokura {

// On the scroll view that slides a sheet over the screen, with a list inside of the sheet. One drag first
// opens the sheet and then goes on in the list, and back. At position 1 the sheet is at rest, at 0 it is
// fully open; whoever pulls it down well beyond its rest closes it. Of both views only one is enabled at a
// time.
class HierarchicalScroll final : public UIComponent, public DragHandler, public ScrollHandler {
 public:
  Wired<ScrollView> parentScrollRect{"parentScrollRect"};  // on the same object
  Wired<ScrollView> childScrollRect{"childScrollRect"};
  Ref<Button> hideButton;  // the sheet's handle
  Signal<> OnClosed;

  void ResetState();  // glides back to rest
  bool IsOpen() const { return childScrollRect->IsEnabled(); }

  void OnFirstFrame() override;
  // Switched off, it leaves the list as one that scrolls by itself.
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
  void HandleDragBegin(PointerEvent& event) override;
  void HandleDrag(PointerEvent&) override {}
  void HandleDragEnd(PointerEvent& event) override;
  void HandleScroll(PointerEvent& event) override;

 private:
  void ParentScroll_OnValueChanged();
  void ChildScroll_OnValueChanged();
  void GiveTo(ScrollView& view);
  void SnapTo(float position);
  bool IsVertical() const { return parentScrollRect->vertical; }
  float PositionOf(const ScrollView& view) const { return view.Position()[IsVertical() ? 1 : 0]; }
  void SetPositionOf(ScrollView& view, float position);

  PointerEvent data_;  // of the drag, to hand it over
  PerLife<Tween> snap_;
};

}  // namespace Mokura
