#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Image.h"

namespace Mokura::Widget {

// A spotlight on one rectangle of the screen: four covers around it keep touches from the rest.
class PointMarker final : public Component {
 public:
  Ref<Image> topBlocker, leftBlocker, bottomBlocker, rightBlocker;
  Ref<UIRect> middlePoint;                   // the rectangle, from the top left corner of the screen
  Ref<RoundedRect> MarkerImage;              // the frame around it
  std::vector<Ref<Image>> middlePointMasks;  // round its corners off in the colour of the covers

  void Show(float posX, float posY, float width, float height);
  void Hide();
  void SetSize(float width, float height);
  void SetBGClickable(bool value);     // touches reach what lies behind the covers
  void SetFocusClickable(bool value);  // the same for the rectangle
  void SetBGColor(Color color);

  void OnLateUpdate() override;
  void OnCheckWiring(WiringCheck& check) const override;

 private:
  void SetVisible(bool isVisible);

  bool isActive_ = false;
};

}  // namespace Mokura::Widget
