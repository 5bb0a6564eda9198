#include "ui/RegisterWidgets.h"

#include "engine/scene/App.h"
#include "ui/popups/WidgetProxy.h"

using namespace Mokura::Widget;

void RegisterWidgets(App& app) {
  app.Bindings().Bind<IPopupLayer>().From([]() -> IPopupLayer& { return WidgetProxy::Root(); });
}
