#pragma once
#include "core/Engine.h"
#include "engine/ui/Canvas.h"

namespace Mokura {

// Gives a canvas another scale on tablets.
class CanvasTabletScaler final : public UIComponent {
 public:
  Vec2 referenceResolution{1024, 2350};
  bool setMatchWidthOrHeight = true;  // to the middle between both

  void OnComponentCreated() override;
};

// Chooses between width and height as what a canvas is scaled by: both count on a wide screen, the width on a
// phone that is held upright, the height on such a tablet.
class DeviceCanvasScaler final : public UIComponent {
 public:
  std::vector<std::string> landscapeScene{"Main"};  // app scenes that are always wide

  void UpdateCanvas();
  bool IsLandscape() const;

  void OnComponentCreated() override;

 private:
  std::string sceneName_;  // of the app scene loaded last
};

}  // namespace Mokura
