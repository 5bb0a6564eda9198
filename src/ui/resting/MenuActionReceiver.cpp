/*
 * Passes the menu manager's opened and closed signals on to wired callbacks, but just for one
 * target menu.
 */
#include "ui/resting/MenuActionReceiver.h"

namespace Mokura {

void MenuActionReceiver::OnFirstFrame() {
  if (!targetMenuController) return;
  auto callFor = [this](CallbackList& calls) {
    return [this, &calls](MenuController& menu) {
      // The signals carry the menu they concern, so others are dropped here. The list is held by
      // reference, so callbacks added later are called too.
      if (targetMenuController == &menu) calls.Invoke();
    };
  };
  auto& manager = targetMenuController->Manager();
  manager.OnTargetMenuOpened.Subscribe(*this, callFor(OnOpen));
  manager.OnTargetMenuClosed.Subscribe(*this, callFor(OnClose));
  (IsCallOpenAtStart ? OnOpen : OnClose).Invoke();
}

}  // namespace Mokura
