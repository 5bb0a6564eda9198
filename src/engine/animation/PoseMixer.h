#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "engine/scene/Object.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Puts the poses of one or more clips on the objects below a root, mixed by weight. Finds each object once.
class PoseMixer {
 public:
  void Add(SceneObject& root, const ClipPtr& clip, float time, float weight);
  void Apply();
  // Back to where each object was when a clip first moved it.
  void Reset();

 private:
  struct Part {
    Vec3 position{0}, scale{0};
    Vec4 rotation{0};
    float positionWeight = 0, scaleWeight = 0, rotationWeight = 0;
  };
  struct Target {
    Ref<SceneObject> object;
    Vec3 firstPosition, firstScale;
    Quaternion firstRotation;
    Part mixed;
  };

  const std::vector<size_t>& TargetsOf(SceneObject& root, const ClipPtr& clip);
  size_t TargetAt(SceneObject& root, const std::string& path);

  static constexpr size_t None = SIZE_MAX;
  std::vector<Target> targets_;
  std::map<std::string, size_t> targetsByPath_;
  std::map<ClipPtr, std::vector<size_t>> targetsByClip_;  // for each track
};

}  // namespace Engine
