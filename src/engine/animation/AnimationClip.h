#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Math.h"

namespace Engine {

class SceneObject;

// What happens when a clip's time leaves its length. Stored as these numbers.
enum class WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 };

// One property of one object over time.
struct ClipTrack {
  enum class Property { Position, Rotation, Scale };
  enum class Interpolation { Linear, Step, Cubic };

  std::string path;  // names from the player's object down, joined by "/"; empty: the object itself
  Property property = Property::Position;
  Interpolation interpolation = Interpolation::Linear;
  std::vector<float> times;  // seconds, rising
  std::vector<Vec4> values;  // rotations: x, y, z, w; Cubic: slope in, value, slope out for each time

  Vec4 At(float time) const;  // held before the first and after the last time
};

// A movement by name, shared by all objects that play it.
struct AnimationClip {
  std::string name;
  float length = 0;  // seconds
  WrapMode wrapMode = WrapMode::Default;
  std::vector<ClipTrack> tracks;
  // For clips made in code: sets what no track can, on the player's object.
  std::function<void(SceneObject&, float time)> apply;

  // Where in the clip a player is that has run for `time` seconds.
  float TimeInside(double time, WrapMode mode) const;
};

using ClipPtr = std::shared_ptr<const AnimationClip>;

}  // namespace Engine
