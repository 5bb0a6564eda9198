#pragma once
#include <set>
#include <string>

#include "core/events/AREvents.h"
#include "core/events/CameraEvents.h"
#include "core/events/ScanAREvents.h"
#include "engine/ar/ImageTracker.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "markers/flat/FilesManager.h"
#include "viewer/ar/ARKitUIController.h"
#include "viewer/modes/ARSwitch.h"

namespace Mokura::Markers {

// Lets a project stand on any flat picture: the user frames it and presses once. It sleeps until the screen's
// world is shown in that kind of AR.
class ImageTargetManager final : public Component {
 public:
  Wired<FilesManager> pathManager{"pathManager"};
  Wired<Engine::ImageTracker> Tracker{"Tracker"};
  Wired<Viewer::ARSwitch> modes{"modes"};
  Wired<Viewer::ARKitUIController> scanUI{"scanUI"};  // of the other kinds of AR
  Wired<UIRect> frame{"frame"};                       // around the picture
  Wired<SceneObject> panel{"panel"};
  Wired<Label> hint{"hint"};
  Wired<Button> captureButton{"captureButton"};
  Wired<Button> floorButton{"floorButton"};  // the way back, where the device finds surfaces

  Ref<SceneObject> objectAR;  // the project

  void SetTarget();   // of what is in the frame now
  void LoadTarget();  // of all pictures that have none yet
  void ClearAllTarget();
  const std::set<std::string>& Targets() const { return imageTargets_; }

  void OnFirstFrame() override;

 private:
  void OnContentParent(const AREvents::SetARContentParent& event);
  void OnReset(const ScanAREvent::ResetTargetOnFlyEvent&);
  void OnViewMode(const CameraEvents::ChangeViewModeEvent& event);
  void BeginSearch(const char* text);
  void Sleep();
  Routine MakeTarget();
  std::shared_ptr<const Picture> Photograph();
  void Follow(const TrackedImage& image);
  void Place();

  bool isAwake_ = false;
  bool isPlaced_ = false;
  float printWidth_ = 0.3f;             // metres
  ARLens lens_;                         // of the last photo
  std::set<std::string> imageTargets_;  // names
};

// How a project stands on a picture that is turned like this: upright where the camera knows what that is.
// Else it is seen from above, as in the 3D view, unless the photo was taken so much from the side
// (`photoLean`, in degrees) that the picture seems to lie on a table.
Quaternion StandOnPicture(const Quaternion& picture, float photoLean, bool isUpKnown);

// Adds it to a screen that has AR, with its controls, and offers it beside the search for surfaces.
ImageTargetManager& AddFlatTargets(SceneObject& safeArea, Viewer::ARSwitch& modes,
                                   Viewer::ARKitUIController& scanUI);

}  // namespace Mokura::Markers
