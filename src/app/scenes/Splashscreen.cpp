#include "project/startup/Splashscreen.h"
#include "app/scenes/AppScenes.h"
#include "backend/loading/LoadingLook.h"
#include "engine/ui/Widgets.h"

void BuildSplashscreen(AppScene& scene) {
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  auto [safeArea, column] = AddLoadingLook(canvas);
  AddCentredLabel(column, "Mokura", TextLook::Title);
  Label& version = AddCentredLabel(column, "", TextLook::Small);
  version.color = CurrentTheme().quietText;
  canvas.Owner().AddComponent<Splashscreen>().appVersion = version;
}
