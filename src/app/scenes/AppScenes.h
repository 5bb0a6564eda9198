#pragma once
#include "core/Engine.h"
#include "engine/scene/AppScene.h"
#include "engine/ui/Canvas.h"

namespace Mokura {

// What is on each screen of the app. One function builds one screen.
void BuildSplashscreen(AppScene& scene);
void BuildHomeScene(AppScene& scene);
void BuildHostAppScene(AppScene& scene);
void BuildViewerScene(AppScene& scene);
void BuildEditorScene(AppScene& scene);
void BuildMarkerScanScene(AppScene& scene);

// The home screen with the studio's page, for the setting "home": "studio".
void AddStudio(AppScene& scene, Canvas& canvas);

}  // namespace Mokura
