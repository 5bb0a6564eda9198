/*
 * Copies bullets from a template and tweens single ones between an active and an inactive look.
 * InitBullet has to run first and leaves them all inactive, so the caller activates the one for
 * the current page. Set passes over an index without a bullet.
 */
#include "ui/slides/CustomBulletIndicator.h"

#include "engine/scene/App.h"
#include "ui/motion/RectTweens.h"

namespace Mokura {

void CustomBulletIndicator::InitBullet(int count) {
  for (auto& bullet : bullets) {
    if (bullet) Destroy(bullet->Owner());
  }
  bullets.clear();
  // A count of 0 or less leaves the list empty.
  for (int i = 0; i < count; ++i) {
    SceneObject& object = Instantiate(templateObject->Owner(), templateObject->Owner().Parent());
    UIRect& bullet = *object.GetComponent<UIRect>();
    bullet.SetAnchoredPosition(inactiveTransform.AnchorPosition);
    bullet.SetSizeDelta(inactiveTransform.SizeDelta);
    object.GetComponent<Graphic>()->color.a = inactiveTransform.Alpha;
    object.SetActive(true);
    bullets.emplace_back(bullet);
  }
}

void CustomBulletIndicator::Set(int index, const BulletData& data) {
  if (index >= 0 && index < int(bullets.size()) && bullets[index]) SetBullet(*bullets[index], data);
}

void CustomBulletIndicator::SetBullet(UIRect& bullet, const BulletData& data) {
  constexpr float seconds = 0.3f;
  Graphic& graphic = *bullet.GetComponent<Graphic>();
  // Earlier tweens on the rectangle and on the graphic end first, so that none goes on pulling
  // towards the old look.
  Tween::KillAllOf(bullet);
  Tween::KillAllOf(graphic);
  // A property that is equal in both looks isn't touched. With the default data only the alpha
  // differs, 1 against 0.4, so only the fade runs.
  if (activeTransform.AnchorPosition != inactiveTransform.AnchorPosition) {
    TweenAnchoredPosition(bullet, data.AnchorPosition, seconds).SetEase(data.Easing);
  }
  if (activeTransform.SizeDelta != inactiveTransform.SizeDelta) {
    TweenSizeDelta(bullet, data.SizeDelta, seconds).SetEase(data.Easing);
  }
  if (activeTransform.Alpha != inactiveTransform.Alpha) {
    TweenAlphaOf(graphic, data.Alpha, seconds).SetEase(data.Easing);
  }
}

}  // namespace Mokura
