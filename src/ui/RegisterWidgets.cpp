/*
 * Connects the app's services with the widgets at start: hooks for menus and addresses, templates,
 * the popup layer and font names. The hooks look up the widget root when they are called, not when
 * they are set.
 */
#include "ui/RegisterWidgets.h"

#include "engine/device/AddressOpener.h"
#include "engine/device/Clipboard.h"
#include "engine/scene/App.h"
#include "engine/text/Fonts.h"
#include "engine/ui/EventSystem.h"
#include "ui/menus/MenuManager.h"
#include "ui/panels/CustomComponentButton.h"
#include "ui/popups/PopupTemplates.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {

namespace {

// What nobody here can open may be opened elsewhere.
void OfferToCopy(const std::string& address) {
  constexpr std::string_view mail = "mailto:";
  bool isMail = address.starts_with(mail);
  // The seven characters of the scheme and what follows a '?' are cut off: with the '?' at 20, 13
  // characters remain. Without one, the count is still huge and substr takes the rest.
  std::string shown = isMail ? address.substr(mail.size(), address.find('?') - mail.size()) : address;
  // Holds its own copy of the text, as the button is pressed after this function has returned.
  auto copy = [shown] { App::Current().Service<Clipboard>().SetText(shown); };
  WidgetProxy::Root().ShowPopup((isMail ? "There is no mail program here. The address is\n"
                                        : "There is no browser here. The address is\n") +
                                    shown,
                                {PopupButton("Copy address", copy), PopupButton("OK")});
}

const SceneObject* FindTopMenu(const SceneObject& canvas) {
  const auto* menus = canvas.GetComponentInChildren<MenuManager>();
  // Null when there is no menu manager or no menu on top.
  const MenuController* top = menus ? menus->GetTopMenu() : nullptr;
  return top ? &top->Owner() : nullptr;
}

}  // namespace

void RegisterWidgets(App& app) {
  app.Service<EventSystem>().FindTopMenu = FindTopMenu;
  app.Service<AddressOpener>().OnNoProgram = OfferToCopy;
  app.Service<AddressOpener>().OnTooMany = [](auto& message) { WidgetProxy::Root().ShowNotice(message); };
  RegisterPopupTemplates(app);
  app.RegisterTemplate("UserInterface/CustomComponent", BuildCustomComponentButton);
  app.Bindings().Bind<IPopupLayer>().From([]() -> IPopupLayer& { return WidgetProxy::Root(); });
  // The names by which tutorials ask for the fonts of their cards.
  for (const char* font : {"NunitoSans-SemiBold", "NunitoSans-ExtraBold"}) {
    // TutorialCard asks for exactly these names, with " SDF" at the end.
    Fonts::AddName(std::string(font) + " SDF", font);
  }
}

}  // namespace Mokura
