#pragma once
#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIRect.h"

namespace Mokura::Widget {

// The coming and going of a popup. It lets touches through from the moment in which it is hidden; its object
// stays active until it has faded.
class Popup : public Component {
 public:
  bool IsShown() const { return isShown_; }

  Ref<UIRect> ContainerPopup;  // the box; grows a little as it appears

 protected:
  void Open();
  void Close();

 private:
  void FadeTo(float alpha, float seconds);

  bool isShown_ = false;
  PerLife<Tween> fade_, grow_;
};

}  // namespace Mokura::Widget
