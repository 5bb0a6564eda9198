#pragma once
#include <vector>

#include "core/Engine.h"
#include "core/events/UIEvents.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/panels/UIPanel.h"

namespace Mokura {

// A coloured bar below the notch. The editor's menus show and hide it where an app scene has one.
class Notch final : public Component {
 public:
  Wired<UIPanel> notchPanel{"notchPanel"};
  Wired<Image> notchImage{"notchImage"};

  void OnComponentCreated() override;

 private:
  void Show(const UIEvents::ShowNotchEvent& event);
  void Hide(const UIEvents::HideNotchEvent&) { notchPanel->Hide(false); }
};

// Moves the content of whole canvases out of a notch whose height is known beforehand: into a child named
// "SafeArea". Acts when it is told the orientation.
class NotchCheckerInitializedObject : public Component {
 public:
  std::vector<Ref<Canvas>> canvases;
  float magicNumber = 60, screenHeightReference = 720;  // the notch's height on a screen of that height
  ScreenOrientation currentOrientation = ScreenOrientation::LandscapeRight;

  void MyOrientationChangeCode(ScreenOrientation orientation);
  void SetCanvasSize();
  void ApplyIpadProSafeArea(
      UIRect& selectedCanvas);  // room for the bar at the bottom; of a canvas or a panel

 protected:
  bool IsLandscape() const;
  virtual void ShowBlockers(float /*notch*/) {}
  virtual void ShowBottomBlocker(float /*height*/) {}
  bool keepsTopFree_ = true;
};

// The same with bars that cover what was left free.
class NotchChecker final : public NotchCheckerInitializedObject {
 public:
  inline static float NotchHeight = 60;
  inline static bool NotchActive = false;  // whether the adjusters below move anything

  Ref<UIRect> leftBlocker, rightBlocker, portraitLeftBlocker, portraitRightBlocker, BottomBlocker;
  void SetRemoveTopSafeArea(bool value) { keepsTopFree_ = !value; }

 protected:
  void ShowBlockers(float notch) override;
  void ShowBottomBlocker(float height) override;
};

// Puts an element back to where it would be without the notch.
class IgnoreNotch : public UIComponent {
 public:
  enum class LayoutType { Normal, StretchAll };
  LayoutType layoutType = LayoutType::Normal;
  Edge layoutPosition = Edge::Top;

  void OnFirstFrame() override { CheckNotch(NotchChecker::NotchHeight); }

 protected:
  void CheckNotch(float notchSize);
};

// Moves it away from the notch once more.
class ExtraNotch final : public IgnoreNotch {
 public:
  void OnFirstFrame() override { CheckNotch(-NotchChecker::NotchHeight); }
};

// Lets a panel hide beyond the notch too.
class UIPanelAdjuster final : public Component {
 public:
  Edge panelPosition = Edge::Top;

  void OnFirstFrame() override;
};

}  // namespace Mokura
