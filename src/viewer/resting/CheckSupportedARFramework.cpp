/*
 * Once AR has been prepared, asks whether it is available and then either creates the AR system or
 * shows the notice object.
 */
#include "viewer/resting/CheckSupportedARFramework.h"

#include "engine/ar/ARSession.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "viewer/ar/ARSystem.h"

namespace Mokura::Viewer {

Routine CheckSupportedARFramework::Check() {
  Logger::Info("line wait checking");
  co_await PrepareAR();
  bool isSupported = GetApp().Service<ARSession>().IsAvailable();
  Logger::Info(isSupported ? "line supported" : "line not supported");
  if (!isSupported) {
    if (notSupportedObject) notSupportedObject->SetActive(true);
    co_return;
  }
  Instantiate(*GetApp().LoadTemplate(FindARSystem(ModeAR::arkit)->key));
  // Without AR this is never reached, and the temporary camera goes on drawing.
  if (tempCamera) tempCamera->SetActive(false);
}

}  // namespace Mokura::Viewer
