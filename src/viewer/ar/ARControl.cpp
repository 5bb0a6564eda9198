/*
 * Extends the gestures with a scale limit that grows with the start size, and a flag cleared on
 * repositioning.
 */
#include "viewer/ar/ARControl.h"

#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"

namespace Mokura::Viewer {

void ARControl::OnFirstFrame() {
  float startSize = GetApp().Service<Preferences>().GetFloat("arstartsize", 1);
  // A start size of 30 gives 150 > 100, so maxsize becomes 300; up to 20 it stays.
  if (startSize * 5 > 100) maxsize = startSize * 10;
  ARGestures::OnFirstFrame();
}

void ARControl::RepositionAR() {
  ARGestures::RepositionAR();
  arm_->IsARResettable = false;
}

}  // namespace Mokura::Viewer
