/*
 * Writes an error to the log instead of opening a settings page.
 */
#include "web/resting/OpenChromeSettings.h"

#include "engine/base/Logger.h"

namespace Mokura::Web {

void OpenChromeSettings::OpenChromeAppSettings() {
  Logger::Error("the browser's settings can't be opened: this system isn't Android");
}

}  // namespace Mokura::Web
