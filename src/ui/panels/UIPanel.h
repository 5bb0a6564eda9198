#pragma once
#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"

namespace Mokura {

// A part of a menu that slides and fades in and out. Its state changes at once, whatever still moves.
class UIPanel : public UIComponent {
 public:
  struct PositionData {
    Vec2 position{0};
    float time = 0.3f, delay = 0;  // seconds
    Ease easing = Ease::OutCubic;
  };
  struct ColorData {
    float alpha = 1;
    float time = 0.2f, delay = 0;
    Ease easing = Ease::OutCubic;
  };

  PositionData showData, hideData;
  ColorData showColorData, hideColorData{.alpha = 0};
  bool showAtStart = false;
  Ref<Button> wayOut;  // may be missing; what going back by key presses while it is shown

  Signal<> OnPreShowDelegate, OnPreHideDelegate, OnShowDelegate, OnHideDelegate;

  virtual void Show(bool isImmediate);
  virtual void Hide(bool isImmediate);
  bool IsShow() const { return isShow_; }

  // Nothing moves by these; the next show or hide goes there.
  virtual void SetShowPosition(Vec2 newPos) { showData.position = newPos; }
  virtual void SetHidePosition(Vec2 newPos) { hideData.position = newPos; }

  void OnFirstFrame() override;
  void OnComponentEnabled() override { FollowBackKey(); }
  void OnComponentDisabled() override { backKey_->End(); }
  static void DescribeOperations(OperationTable& table) {
    table.Add("Show", &UIPanel::Show);
    table.Add("Hide", &UIPanel::Hide);
  }

 protected:
  virtual void OnShow() {}
  virtual void OnHide() {}

 private:
  void FollowBackKey();
  void MoveTo(const PositionData& place, const ColorData& look, bool isImmediate);

  bool isShow_ = false;
  bool isSettled_ = false;  // it was told to show or hide, or has started: then the start changes nothing
  PerLife<Tween> move_, fade_;
  PerLife<Subscription> backKey_;
};

}  // namespace Mokura
