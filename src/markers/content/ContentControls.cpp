#include "markers/content/ContentControls.h"

#include "markers/content/DisplayUIQuiz.h"
#include "markers/content/MarkerInteractionController.h"
#include "markers/content/ObjectMarkerOverlay.h"

namespace Mokura::Markers {

void AddContentControls(SceneObject& controls, Camera& camera, AssetLoaderQueue& queue) {
  AddContentOverlay(camera, controls, queue);
  AddQuizPanel(controls);
  AddMarkerCombinations(controls);
}

}  // namespace Mokura::Markers
