/*
 * Opens a sample popup on the first frame; the popup and its OK button get the same callback,
 * which logs the closing.
 */
#include "devtools/bench/WidgetProxyTest.h"

#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::DevTools {

void WidgetProxyTest::OnFirstFrame() {
  auto note = [] { Logger::Info("WidgetProxyTest: closed"); };
  WidgetProxy::Root().ShowPopupMok(
      "HUHEUHEUHEUE", note, {PopupButtonMokUI("OK", note, true, PopupButtonMokUI::PopupButtonType::Color)});
}

}  // namespace Mokura::DevTools
