/*
 * Moves an object between its marker and a slot before the camera, driven by events. A loss brings
 * it into the slot if that is empty and no other marker is in view; a find or the close control
 * takes it back. The slot's child count is the shared state that tells whether it is taken.
 * AddContentOverlay has to run before an object's first frame, since the slot is looked up just
 * once, and without it the object stays on its marker.
 */
#include "markers/content/ObjectMarkerOverlay.h"

#include "core/events/EventManager.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "interactions/library_objects/LiveReferences.h"
#include "markers/content/AssetLoaderQueue.h"
#include "ui/panels/FloatingControls.h"

namespace Mokura::Markers {

namespace {

constexpr const char* overlayTag = "PopUpParent";

// The search starts at the parent, so the object's own tag doesn't count, and the nearest marker
// wins.
std::string MarkerAbove(const SceneObject& object) {
  for (SceneObject* parent = object.Parent(); parent; parent = parent->Parent()) {
    if (parent->Tag() == "marker") return parent->Name();
  }
  return "";
}

}  // namespace

void ObjectMarkerOverlay::OnFirstFrame() {
  // Child 0 is the slot. It is the slot that gets switched on and off, so the tagged object above
  // it stays awake.
  if (SceneObject* overlay = GetApp().FindWithTag(overlayTag)) parentOverlay_ = overlay->Child(0);
  assetLoaderQueue_ = GetApp().FindComponent<AssetLoaderQueue>();
  // Read now, while the object still hangs below its marker; from within the overlay no marker
  // could be found above it.
  markerName_ = MarkerAbove(Owner());
  Listen(*this, &ObjectMarkerOverlay::OnLost);
  Listen(*this, &ObjectMarkerOverlay::OnFound);
  Listen(*this, &ObjectMarkerOverlay::OnClose);
}

// The lost marker still counts as in view.
void ObjectMarkerOverlay::OnLost(const ScanAREvent::ShowOverlayObjectMarker& event) {
  bool isFree = parentOverlay_ && parentOverlay_->ChildCount() == 0;
  // When the last marker is lost the count is still 1 and the object may move; with a second one
  // in view it is 2 and the object stays.
  bool isLastMarker = assetLoaderQueue_ && assetLoaderQueue_->MarkerActive.Count() < 2;
  if (!isFree || !isLastMarker || markerName_.empty() || event.markerName != markerName_) return;
  parentOverlay_->ResetLocalPlacement();
  parentOverlay_->SetActive(true);
  Owner().SetParent(parentOverlay_.Get(), false);
  // These are relative to the slot, so they are set after the change of parent.
  Owner().SetLocalPosition(positionObject);
  Owner().SetLocalEulerAngles(rotationObject);
  Owner().SetLocalScale(sizeObjectView);
  Interactions::SetAllActive(objectToShow, true);
  Raise(ScanAREvent::ShowOverlayButton{});
}

void ObjectMarkerOverlay::OnFound(const ScanAREvent::HideOverlayObjectMarker&) {
  if (!IsInOverlay()) return;
  ReturnToMarker();
  // Raised after the return, so that OnClose, which listens for this too, finds the object outside
  // the overlay and does nothing.
  Raise(ScanAREvent::CloseOverlayButton{});
}

void ObjectMarkerOverlay::OnClose(const ScanAREvent::CloseOverlayButton&) {
  if (IsInOverlay()) ReturnToMarker();
}

void ObjectMarkerOverlay::ReturnToMarker() {
  Interactions::SetAllActive(objectToShow, false);
  // Done even if parentMarker is gone, so that the slot is empty again for the next object.
  Owner().SetParent(parentMarker.Get(), false);
  parentOverlay_->SetActive(false);
  if (!parentMarker) return Destroy(Owner());  // its marker has another project by now
  Owner().ResetLocalPlacement();
}

// --- The overlay

namespace {

// Keeps what it holds as wide on narrow screens as on wide ones.
class FitToScreen final : public Component {
 public:
  void OnFirstFrame() override {
    Fit();
    GetApp().Service<Screen>().Changed.Subscribe(*this, [this] { Fit(); });
  }

 private:
  void Fit() {
    Vec2 screen = GetApp().Service<Screen>().Size();
    // A screen of 1000 by 2000 gives 0.5 * 0.1515, about 0.076; one of 2000 by 1000 gives 0.303.
    Owner().SetLocalScale(Vec3(screen.x / screen.y * 0.1515f));
  }
};

}  // namespace

// Each of the three nested objects has one task: the outer one keeps the distance, the middle one
// the scale for the screen, and the slot holds the content. OnLost can therefore reset the slot's
// placement without losing distance or scale.
void AddContentOverlay(Camera& camera, SceneObject& controls, AssetLoaderQueue& queue) {
  constexpr float distance = 0.25f;  // metres
  SceneObject& place = CreateObject("Overlay", &camera.Owner());
  place.SetLocalPosition(Forward * distance);
  SceneObject& overlay = CreateObject("PopUpParent", &place);
  overlay.SetTag(overlayTag);
  overlay.AddComponent<FitToScreen>();
  CreateObject("Slot", &overlay).SetActive(false);
  queue.overlayObjectParent = overlay;

  Button& close = AddRoundButton(controls, Icon::Close);
  close.Owner().SetName("CloseOverlay");
  close.Frame().Pin(Anchor::Bottom, close.Frame().Size(), {0, 24});
  close.OnClick.Add(queue, "HideOverlayButton");
  close.Owner().SetActive(false);
  queue.closeButtonOverlayObject = close.Owner();
}

}  // namespace Mokura::Markers
