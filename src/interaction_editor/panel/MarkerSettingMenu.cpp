/*
 * Builds the sheet for markers, with a QR code shown in place and a button that closes the sheet
 * and goes on to a marker with a picture.
 */
#include "interaction_editor/panel/MarkerSettingMenu.h"

#include "editor/menus/EditorMenu.h"
#include "interaction_editor/widgets/WidgetTemplates.h"
#include "markers/qr/GenerateMarkerQR.h"
#include "web/IQRMarkerGenerator.h"

namespace Mokura::InteractionEditor {

void AddMarkerSettingMenu(SceneObject& safeArea) {
  using namespace Editor;
  auto& menu = AddMenu(safeArea, MenuIds::MarkerSettingMenu);
  Sheet sheet = AddSheet(menu.Owner(), "MarkerSheet", "Markers");
  menu.panels = {sheet.panel};
  menu.Bind(*sheet.closeButton, Closes(MenuIds::MarkerSettingMenu));
  VerticalLayout& content = *sheet.content;
  content.spacing = 12;
  auto& code = AddWidget<Widgets::QRMarkerBar>(content);
  code.SetLabel(Web::aboutQRMarkers);
  // Generated before each showing rather than once at building, when the sheet isn't in sight yet.
  sheet.panel->OnPreShowDelegate.Subscribe(code, [&code] { code.GenerateQRMarker(); });
  Button& other = AddSheetButton(content, Icon::Picture, "Marker with a picture");
  auto& maker = other.Owner().AddComponent<Markers::GenerateQR>();
  other.Clicked.Subscribe(maker, [&maker, close = Closes(MenuIds::MarkerSettingMenu)] {
    close();
    maker.GenerateImageQR();
  });
}

}  // namespace Mokura::InteractionEditor
