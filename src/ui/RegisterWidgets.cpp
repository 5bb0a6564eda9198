#include "ui/RegisterWidgets.h"

#include "engine/scene/App.h"
#include "engine/text/Fonts.h"
#include "ui/panels/CustomComponentButton.h"
#include "ui/popups/PopupTemplates.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

void RegisterWidgets(App& app) {
  RegisterPopupTemplates(app);
  app.RegisterTemplate("UserInterface/CustomComponent", BuildCustomComponentButton);
  app.Bindings().Bind<IPopupLayer>().From([]() -> IPopupLayer& { return WidgetProxy::Root(); });
  // The names by which tutorials ask for the fonts of their cards.
  for (const char* font : {"NunitoSans-SemiBold", "NunitoSans-ExtraBold"}) {
    Fonts::AddName(std::string(font) + " SDF", font);
  }
}

}  // namespace Mokura
