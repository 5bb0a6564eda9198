/*
 * Builds the version line from two settings and writes it into the label, if the object has one.
 */
#include "ui/screen/SetAppVersion.h"

#include "core/state/Settings.h"

namespace Mokura {

std::string SetAppVersion::VersionText() {
  return "APP VERSION " + Settings::Text("appVersion") + " (" + Settings::Text("appVersionCode") + ")";
}

void SetAppVersion::OnFirstFrame() {
  if (auto* label = GetComponent<Label>()) label->text = VersionText();
}

}  // namespace Mokura
