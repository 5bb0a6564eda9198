/*
 * Builds the screen shown for a host app: a loading look with a small text line and a way back,
 * both handed to the bridge component.
 */
#include "app/scenes/AppScenes.h"
#include "loading/LoadingLook.h"
#include "ui/menus/BackKey.h"
#include "web/NativeBridgeScene.h"

namespace Mokura {

void BuildHostAppScene(AppScene& scene) {
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  auto [safeArea, column] = AddLoadingLook(canvas);
  auto& bridge = canvas.Owner().AddComponent<Web::NativeBridgeScene>();
  bridge.textNativeData = AddCentredLabel(column, "", TextLook::Small);
  bridge.textNativeData->color = CurrentTheme().quietText;
  bridge.closeButton = AddWayBack(safeArea);
  // Button and back key name the same method as text, so renaming it means changing both.
  bridge.closeButton->OnClick.Add(bridge, "OnCloseButtonPressed");
  canvas.Owner().AddComponent<BackKey>().OnBack.Add(bridge, "OnCloseButtonPressed");
}

}  // namespace Mokura
