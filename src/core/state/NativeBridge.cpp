/*
 * Leaves the routing word in GameStatic before it loads the host app's scene, so the word is
 * already there when that scene starts.
 */
#include "core/state/NativeBridge.h"

#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"

namespace Mokura {

void NativeBridge::BackToNativeBridge() {
  GameStatic::NextScene = "NativeWebview";
  App::Current().LoadScene(AppScenes::HostApp);
}

}  // namespace Mokura
