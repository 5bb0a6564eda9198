#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/ar/ARDevice.h"
#include "engine/events/Signal.h"
#include "engine/scene/App.h"

namespace Engine {

class SimulatedRoom;

enum class ARState {
  None,  // nobody has asked yet
  Unsupported,
  CheckingAvailability,
  NeedsInstall,
  Installing,
  Ready,
  SessionInitializing,
  SessionTracking,
};
std::string NameOf(ARState state);

// A place on a surface: y points away from it.
struct ARHit {
  ARPose pose;
  float distance = 0;
  int plane = 0;  // its id
};

// What is asked of devices that can hide things behind real ones.
enum class OcclusionMode { Disabled, Fastest, Medium, Best };
std::optional<OcclusionMode> OcclusionModeNamed(std::string_view name);

// Augmented reality on this device; an app service. Everything is in the session's space, in metres: see
// ARCamera for the way into the scene. Until it is given a device, there is none.
class ARSession {
 public:
  explicit ARSession(App& app);
  ~ARSession();
  void UseDevice(std::unique_ptr<ARDevice> device);  // while it doesn't run
  SimulatedRoom* Room() const;                       // null when there is a real camera

  ARState State() const { return state_; }
  // The answers come in a later frame: wait until the state has left CheckingAvailability or Installing. Both
  // do nothing where there is nothing to check or install. An install that fails leads back to NeedsInstall.
  void CheckAvailability();
  void Install();
  // Ready, or running already.
  bool IsAvailable() const { return state_ >= ARState::Ready; }
  bool TracksMotion() const { return device_ && device_->TracksMotion(); }

  // The camera is on while somebody holds on to this; ARCamera does. It begins when it is available, after a
  // check if need be.
  Subscription Run();
  bool IsWanted() const { return users_ > 0; }
  void Reset();  // forgets planes and points and looks anew
  void SetFindsPlanes(bool finds);
  void SetFindsPoints(bool finds);

  const ARFrame& Frame() const { return frame_; }
  std::optional<ARHit> Cast(const Ray& ray) const;  // the nearest plane, where it has been seen
  ARSnapshot TakeSnapshot();                        // of this frame; the picture is empty while there is none
  Signal<float> SurfaceSeen;                        // square metres that were never seen before

  // Only kept: no device here hides anything.
  OcclusionMode environmentDepth = OcclusionMode::Disabled;
  OcclusionMode humanDepth = OcclusionMode::Disabled;
  OcclusionMode humanStencil = OcclusionMode::Disabled;

 private:
  void Update();
  void End();

  App& app_;
  std::unique_ptr<ARDevice> device_;
  ARFrame frame_;
  ARState state_ = ARState::None;
  int users_ = 0;
  std::shared_ptr<bool> isAlive_ = std::make_shared<bool>(true);
  Subscription updating_;
};

}  // namespace Engine
