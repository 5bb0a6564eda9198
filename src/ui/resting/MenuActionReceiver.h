#pragma once
#include "ui/menus/MenuManager.h"

namespace Mokura {

// Calls what a scene's builder wired whenever one menu opens or closes.
class MenuActionReceiver final : public Component {
 public:
  Ref<MenuController> targetMenuController;
  CallbackList OnOpen, OnClose;
  bool IsCallOpenAtStart = true;  // one of the two is called at the start

  void OnFirstFrame() override;
};

}  // namespace Mokura
