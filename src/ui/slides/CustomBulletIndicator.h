#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Ease.h"
#include "engine/ui/UIComponent.h"

namespace Mokura {

// One bullet for each page of something; that of the current page grows, moves or lights up.
class CustomBulletIndicator final : public UIComponent {
 public:
  struct BulletData {
    Vec2 AnchorPosition{0}, SizeDelta{8, 8};
    float Alpha = 1;
    Ease Easing = Ease::OutQuad;
  };

  Wired<UIRect> templateObject{"templateObject"};  // with a picture; the bullets stand beside it
  BulletData activeTransform, inactiveTransform{.Alpha = 0.4f};
  std::vector<Ref<UIRect>> bullets;

  void InitBullet(int count);  // in place of those that are there
  // Nothing for an index that has no bullet.
  void ActivateBullet(int index) { Set(index, activeTransform); }
  void DeactivateBullet(int index) { Set(index, inactiveTransform); }

 private:
  void Set(int index, const BulletData& data);
  void SetBullet(UIRect& bullet, const BulletData& data);
};

}  // namespace Mokura
