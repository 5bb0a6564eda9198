/*
 * Builds the start screen from the shared loading look, with a title and an empty version label,
 * which is handed to the Splashscreen component to fill.
 */
#include "project/startup/Splashscreen.h"
#include "app/scenes/AppScenes.h"
#include "engine/ui/Widgets.h"
#include "loading/LoadingLook.h"

namespace Mokura {

void BuildSplashscreen(AppScene& scene) {
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  auto [safeArea, column] = AddLoadingLook(canvas);
  AddCentredLabel(column, "Mokura", TextLook::Title);
  Label& version = AddCentredLabel(column, "", TextLook::Small);
  version.color = CurrentTheme().quietText;
  canvas.Owner().AddComponent<Splashscreen>().appVersion = version;
}

}  // namespace Mokura
