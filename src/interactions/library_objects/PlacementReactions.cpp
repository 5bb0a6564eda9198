/*
 * Carries out what the components do when the project gets its place in AR.
 */
#include "interactions/library_objects/PlacementReactions.h"

#include "engine/render/Camera.h"
#include "engine/scene/App.h"
#include "interactions/library_objects/LiveReferences.h"

namespace Mokura::Interactions {

void ShowObjectOnPlaceAR::OnPlaced(const AREvents::ARPlaceObjectEvent&) {
  SetAllActive(activeObject, activeObj);
}

void ViewCameraPlaceAR::OnPlaced(const AREvents::ARPlaceObjectEvent&) {
  // Turns once, to where the camera is at that moment; it doesn't follow the viewer afterwards.
  if (Camera* camera = Camera::Main(GetApp())) Owner().LookAt(camera->Owner().Position());
}

}  // namespace Mokura::Interactions
