#pragma once
#include <array>

#include "core/Engine.h"
#include "engine/ui/Image.h"

namespace Mokura::Widget {

// A spotlight on one rectangle of the screen: four covers around it keep touches from the rest.
class PointMarker final : public Component {
 public:
  Ref<Image> topBlocker, leftBlocker, bottomBlocker, rightBlocker;
  Ref<UIRect> middlePoint;       // the rectangle; its place counts from the top left corner of the screen
  Ref<RoundedRect> MarkerImage;  // the frame around it

  void Show(float posX, float posY, float width, float height);
  void Hide();
  void SetSize(float width, float height);
  void SetBGClickable(bool value);     // touches reach what lies behind the covers
  void SetFocusClickable(bool value);  // the same for the rectangle
  void SetBGColor(Color color);

  void OnLateUpdate() override;
  void OnCheckWiring(WiringCheck& check) const override;

 private:
  std::array<Ref<Image>, 4> Blockers() const {
    return {topBlocker, leftBlocker, bottomBlocker, rightBlocker};
  }
  void SetVisible(bool isVisible);

  bool isActive_ = false;
};

}  // namespace Mokura::Widget
