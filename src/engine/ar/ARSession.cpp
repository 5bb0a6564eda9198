/*
 * Takes an AR device through its states, from the first check to tracking. Requests only change
 * the state or the count of users; Update then does the work with the device once a frame and
 * fills the one frame that Cast and TakeSnapshot read. The camera begins when there is a user and
 * the state is Ready, and ends with the last user. Comparisons of states rely on their order in
 * ARState.
 */
#include "engine/ar/ARSession.h"

#include <array>

#include "engine/ar/SimulatedRoom.h"
#include "engine/base/Logger.h"
#include "engine/input/Input.h"
#include "engine/render/TriangleTree.h"

namespace Engine {

std::string NameOf(ARState state) {
  // In the order of ARState, whose value is the index.
  constexpr std::array names{"None",       "Unsupported", "CheckingAvailability", "NeedsInstall",
                             "Installing", "Ready",       "SessionInitializing",  "SessionTracking"};
  return names[size_t(state)];
}

std::optional<OcclusionMode> OcclusionModeNamed(std::string_view name) {
  constexpr std::array names{"Disabled", "Fastest", "Medium", "Best"};
  for (size_t i = 0; i < names.size(); ++i) {
    if (names[i] == name) return OcclusionMode(i);
  }
  return {};
}

ARSession::ARSession(App& app) : app_(app) {
  app.Service<Input>();  // it hears of the frame first
  updating_ = app.On(Phase::Gestures, [this] { Update(); });
}

ARSession::~ARSession() { End(); }

// The old device is ended while it is still there. State None has the new one checked, in the next
// update if there are users.
void ARSession::UseDevice(std::unique_ptr<ARDevice> device) {
  End();
  device_ = std::move(device);
  state_ = ARState::None;
}

SimulatedRoom* ARSession::Room() const { return dynamic_cast<SimulatedRoom*>(device_.get()); }

void ARSession::CheckAvailability() {
  if (state_ == ARState::None) state_ = ARState::CheckingAvailability;
}

void ARSession::Install() {
  if (state_ == ARState::NeedsInstall) state_ = ARState::Installing;
}

Subscription ARSession::Run() {
  ++users_;
  return Subscription([this, alive = std::weak_ptr(isAlive_)] {
    // The subscription may outlive the session; the weak pointer is tested first, so the count is
    // then left alone.
    if (alive.lock() && --users_ == 0) End();
  });
}

void ARSession::End() {
  // Only the two session states come after Ready, and they are reached only with a device that has
  // begun.
  if (state_ <= ARState::Ready) return;
  device_->End();
  frame_ = {};
  state_ = ARState::Ready;
}

void ARSession::Reset() {
  frame_.planes.clear();
  frame_.points.clear();
  if (device_) device_->Forget();
}

// The wish is kept in the device, so it has to be repeated for a new one.
void ARSession::SetFindsPlanes(bool finds) {
  if (device_) device_->findsPlanes = finds;
}
void ARSession::SetFindsPoints(bool finds) {
  if (device_) device_->findsPoints = finds;
}

void ARSession::Update() {
  using Support = ARDevice::Support;
  // Acts on None only, so a device found Unsupported, or one that failed to begin, isn't tried
  // again each frame. A device that is ready goes from None through Ready to its first frame
  // within this one call.
  if (users_ > 0) CheckAvailability();
  if (state_ == ARState::CheckingAvailability) {
    Support support = device_ ? device_->CheckSupport() : Support::Unsupported;
    state_ = support == Support::Ready          ? ARState::Ready
             : support == Support::NeedsInstall ? ARState::NeedsInstall
                                                : ARState::Unsupported;
  } else if (state_ == ARState::Installing) {
    Result<void> installed = device_->Install();
    if (!installed) Logger::Error("AR can't be installed: " + installed.Error());
    state_ = installed ? ARState::Ready : ARState::NeedsInstall;
  }
  if (users_ == 0) return;
  if (state_ == ARState::Ready) {
    Result<void> begun = device_->Begin(app_);
    if (!begun) Logger::Error("AR can't begin: " + begun.Error());
    state_ = begun ? ARState::SessionInitializing : ARState::Unsupported;
  }
  if (state_ < ARState::SessionInitializing) return;
  // The frame is used again each time; without this, old surfaces would be raised once more.
  frame_.newlySeen = 0;
  device_->Update(frame_, float(app_.Time().RealDelta()));
  // Goes back to SessionInitializing when the device loses its place.
  state_ = frame_.isTracking ? ARState::SessionTracking : ARState::SessionInitializing;
  if (frame_.newlySeen > 0) SurfaceSeen.Raise(frame_.newlySeen);
}

std::optional<ARHit> ARSession::Cast(const Ray& ray) const {
  std::optional<ARHit> nearest;
  for (const ARPlane& plane : frame_.planes) {
    // Each hit limits the search in the planes that follow, so a farther one doesn't replace it.
    float farthest = nearest ? nearest->distance : INFINITY;
    auto hit = TriangleTree::Of(*plane.seen).Cast(ray, TriangleTree::Sides::Front, farthest);
    if (!hit) continue;
    nearest = ARHit{{ray.At(hit->distance), FromTo(Up, plane.surface.normal)}, hit->distance, plane.id};
  }
  return nearest;
}

ARSnapshot ARSession::TakeSnapshot() {
  if (!frame_.picture) return {};
  ARSnapshot snapshot{device_->ReadPicture(), frame_.lens, frame_.camera};
  // The picture read may differ in size from the frame's: at 640 pixels instead of 1280 the factor
  // is 0.5, and a focal length of 1000 becomes 500.
  Vec2 factor = Vec2(snapshot.picture.width, snapshot.picture.height) / snapshot.lens.size;
  snapshot.lens.size *= factor;
  snapshot.lens.focalLength *= factor;
  snapshot.lens.center *= factor;
  return snapshot;
}

}  // namespace Engine
