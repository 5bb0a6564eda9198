#include "editor/ar/ARManager.h"

#include "core/events/EventManager.h"
#include "core/utilities/HideObjects.h"
#include "viewer/ar/ARGestures.h"

namespace Mokura::Editor {

void ARManager::EnterAR(const Viewer::IARSystem::View& view) {
  hidden_ = HideObjects(ObjectView3D);
  ARSwitch::EnterAR(view);
}

void ARManager::LeaveAR() {
  hidden_->End();
  ARSwitch::LeaveAR();
}

// What was hidden for the search comes back.
void ARManager::OnPlaced() { Raise(AREvents::ARFinishScanEvent()); }

void ARManager::RepositionAR() {
  if (!arControl) return;
  Raise(AREvents::ARStartScanEvent());
  arControl->RepositionAR();  // looking for a picture, it closes the search for a floor
}

}  // namespace Mokura::Editor
