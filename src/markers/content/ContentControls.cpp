#include "markers/content/ContentControls.h"

#include "markers/content/AssetLoaderQueue.h"
#include "markers/content/DisplayUIQuiz.h"
#include "markers/content/MarkerInteractionController.h"
#include "markers/content/ObjectMarkerOverlay.h"

namespace Mokura::Markers {

void AddContentControls(SceneObject& controls, Camera& camera, AssetLoaderQueue& queue) {
  AddContentOverlay(camera, controls, queue);
  // Without a marker in view the menus have the screen.
  AddQuizPanel(controls).PanelQuiz->SetParent(queue.OnMarkerActivePanel.Get(), false);
  AddMarkerCombinations(controls);
}

}  // namespace Mokura::Markers
