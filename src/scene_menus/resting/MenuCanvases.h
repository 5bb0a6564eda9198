#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"

namespace Mokura::SceneMenus {

// Which device a canvas is made for.
enum class MenuDisplay { Automatic, Mobile, Tablet };  // Automatic: any

class CanvasProperties final : public Component {
 public:
  MenuDisplay DisplayType = MenuDisplay::Automatic;
};

// Keeps that of a screen's canvases which fits the device.
class MenuCanvasSelector final : public Component {
 public:
  std::vector<Ref<SceneObject>> Canvases;
  Ref<SceneObject> selectedCanvas;
  std::vector<Ref<UIRect>> Blocker;  // cover the unsafe edges at the sides
  Ref<UIRect> BottomBlocker;

  void DetectCanvas();
  // Keep what is on the canvas, or in a part of it, clear of the edges of long phones and new tablets.
  void ApplySafeArea(SceneObject& selectedCanvas);
  void ApplyIpadProSafeArea(SceneObject& selectedCanvas);

  void OnComponentCreated() override { DetectCanvas(); }

 private:
  void ShowBottomBlocker(float height);
};

// Full-screen pages side by side or one below the other, and a button that slides to each.
class BaseMenuController final : public UIComponent {
 public:
  enum class Direction { HORIZONTAL, VERTICAL };
  Direction MenuDirection = Direction::HORIZONTAL;
  std::vector<Ref<Button>> NavigationButton;
  Wired<UIRect> SlidingMenu{"SlidingMenu"};
  std::vector<Ref<UIRect>> Menu;

  void ChangeMenu(int index);
  void OnFirstFrame() override;

 private:
  float screenSize_ = 0;
  PerLife<Tween> slide_;
};

// Lets controls be used only while something is selected.
class MenuActivation final : public UIComponent {
 public:
  Signal<MenuActivation&> OnDestroying;

  void CheckIsSelecting(int selectedCount) { SetInteractable(selectedCount > 0); }
  void SetInteractable(bool isInteractable) {
    Owner().GetOrAddComponent<CanvasGroup>().interactable = isInteractable;
  }

  void OnComponentDestroyed() override { OnDestroying.Raise(*this); }
};

}  // namespace Mokura::SceneMenus
