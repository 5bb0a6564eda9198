#pragma once
#include <array>

#include "core/Engine.h"
#include "engine/ui/Image.h"

namespace Mokura {

// A spotlight on one rectangle of the screen: four covers around it keep touches from the rest.
class PointMarker final : public Component {
 public:
  Wired<Image> topBlocker{"topBlocker"}, leftBlocker{"leftBlocker"}, bottomBlocker{"bottomBlocker"},
      rightBlocker{"rightBlocker"};
  Wired<UIRect> middlePoint{
      "middlePoint"};  // the rectangle; its place counts from the top left corner of the screen
  Wired<RoundedRect> MarkerImage{"MarkerImage"};  // the frame around it

  void Show(float posX, float posY, float width, float height);
  void Hide();
  void SetSize(float width, float height);
  void SetBGClickable(bool value);     // touches reach what lies behind the covers
  void SetFocusClickable(bool value);  // the same for the rectangle
  void SetBGColor(Color color);

  void OnLateUpdate() override;

 private:
  std::array<Ref<Image>, 4> Blockers() const {
    return {topBlocker, leftBlocker, bottomBlocker, rightBlocker};
  }
  void SetVisible(bool isVisible);

  bool isActive_ = false;
};

}  // namespace Mokura
