#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/ar/ARDevice.h"
#include "engine/events/Reactive.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A flat picture to look for.
struct ImageTarget {
  std::string name;  // no two of a tracker have the same
  std::shared_ptr<const Picture> picture;
  float width = 0.3f;  // of the print, metres
  // Stands for whatever QR code is in sight, one code each; its picture doesn't matter, and its width is that
  // of the code.
  bool isCode = false;
  // For a photo of something flat that was taken from anywhere. Its plane is found from the first views.
  std::optional<ARLens> takenWith{};
};

// Whether a camera could recognise it. Slow; any thread.
bool HasEnoughToSee(const Picture& picture);

// Where one is, in the session's space. The print lies in its x-y plane, y is the picture's top, and its face
// looks back (-z).
struct TrackedImage {
  std::string name;
  Vec2 size{0};  // metres
  ARPose pose;
  bool isTracked = false;  // in sight now
  std::string code;        // what the QR code says, for targets that are codes
  float photoLean = 0;  // degrees between a photo's own plane and that of what it shows, once that is known

  // The same place with y away from the print's face and z to its top, for things that stand on it.
  ARPose Standing() const;
};

// Recognises pictures in what the session's camera shows, on other threads. It works while it is active.
class ImageTracker : public Component {
 public:
  // Takes the place of the one with the same name. Others stay in sight.
  void AddTarget(ImageTarget target);
  void RemoveTarget(const std::string& name);         // loses it first when it is in sight
  void SetTargets(std::vector<ImageTarget> targets);  // in place of all
  bool IsLearning(const std::string& name) const;     // it can't be found yet

  // Those of the targets that were ever found.
  const std::vector<TrackedImage>& Images() const { return *images_; }
  Signal<const TrackedImage&> Found, Moved, Lost;
  Reactive<bool> isAnyTooFar{false};  // nothing is in sight, but targets seem to be farther away
  float patience = 0.4f;              // seconds without a sight until a look that misses it loses it

  void OnUpdate() override;
  void OnComponentDisabled() override;

 private:
  struct Target;
  struct Work;
  void See(Target& target, const ARPose& pose, const std::string& code, float photoLean);
  void Lose(TrackedImage& image);
  void LoseUnseen(double lookedAt);

  PerLife<std::vector<TrackedImage>> images_;
  PerLife<std::shared_ptr<Work>> work_;
};

}  // namespace Engine
