#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/ScanAREvents.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Markers {

class AssetLoaderQueue;

// On an object of a marker's project that stays with the user: when the last marker leaves the view, the
// object goes from its marker into the overlay before the camera, and back when a marker is found or the user
// closes the overlay, which holds one object.
class ObjectMarkerOverlay final : public Component {
 public:
  Vec3 sizeObjectView{1}, positionObject{0}, rotationObject{0};  // in the overlay
  Ref<SceneObject> parentMarker;                                 // where it belongs
  std::vector<Ref<SceneObject>> objectToShow;                    // with it, only in the overlay

  void OnFirstFrame() override;

 private:
  void OnLost(const ScanAREvent::ShowOverlayObjectMarker& event);
  void OnFound(const ScanAREvent::HideOverlayObjectMarker& event);
  void OnClose(const ScanAREvent::CloseOverlayButton& event);
  void ReturnToMarker();
  bool IsInOverlay() const { return parentOverlay_ && Owner().IsChildOf(*parentOverlay_); }

  Ref<SceneObject> parentOverlay_;
  Ref<AssetLoaderQueue> assetLoaderQueue_;
  std::string markerName_;  // empty: it belongs to none
};

// The overlay before a camera, with its close control among the scanner's `controls`.
void AddContentOverlay(Camera& camera, SceneObject& controls, AssetLoaderQueue& queue);

}  // namespace Mokura::Markers
