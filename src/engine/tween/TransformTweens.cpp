// The tweens of a scene object's placement.
#include <algorithm>
#include <cmath>
#include <random>
#include <vector>

#include "engine/tween/Tween.h"

namespace Engine {

// Applies a share of the one turn that leads from `from` to `to`, so the speed is even.
Quaternion MixValues(const Quaternion& from, const Quaternion& to, float share) {
  Quaternion turn = to * glm::inverse(from);
  // A quaternion and its negative are the same rotation, but a negative w stands for more than
  // half a turn. A turn of 270 degrees thus becomes one of 90 the other way.
  if (turn.w < 0) turn = -turn;
  Vec3 axis{turn.x, turn.y, turn.z};
  // The axis has the length of the half angle's sine and w is its cosine. Unlike an arc cosine,
  // this stays exact for small angles and bears a w slightly above 1.
  float angle = 2 * std::atan2(glm::length(axis), turn.w);
  return AngleAxis(ToDegrees(angle) * share, axis) * from;
}

// The tween lives no longer than the object, so the calls may hold a reference to it.
Tween Tween::Position(SceneObject& object, Vec3 to, float seconds) {
  return To(
      object, [&object] { return object.Position(); }, [&object](Vec3 v) { object.SetPosition(v); }, to,
      seconds);
}
Tween Tween::LocalPosition(SceneObject& object, Vec3 to, float seconds) {
  return To(
      object, [&object] { return object.LocalPosition(); }, [&object](Vec3 v) { object.SetLocalPosition(v); },
      to, seconds);
}
Tween Tween::LocalScale(SceneObject& object, Vec3 to, float seconds) {
  return To(
      object, [&object] { return object.LocalScale(); }, [&object](Vec3 v) { object.SetLocalScale(v); }, to,
      seconds);
}
Tween Tween::Rotation(SceneObject& object, Quaternion to, float seconds) {
  return To(
      object, [&object] { return object.Rotation(); }, [&object](Quaternion v) { object.SetRotation(v); }, to,
      seconds);
}
Tween Tween::LocalRotation(SceneObject& object, Quaternion to, float seconds) {
  return To(
      object, [&object] { return object.LocalRotation(); },
      [&object](Quaternion v) { object.SetLocalRotation(v); }, to, seconds);
}
// The other modes mix the angles as plain numbers, so going from 0 to 360 makes a full turn, where
// the shortest way would not move at all.
Tween Tween::Rotation(SceneObject& object, Vec3 to, float seconds, RotateMode mode) {
  if (mode == RotateMode::ShortestWay) return Rotation(object, FromEuler(to), seconds);
  return To(
      object, [&object] { return object.EulerAngles(); }, [&object](Vec3 v) { object.SetEulerAngles(v); }, to,
      seconds);
}
Tween Tween::LocalRotation(SceneObject& object, Vec3 to, float seconds, RotateMode mode) {
  if (mode == RotateMode::ShortestWay) return LocalRotation(object, FromEuler(to), seconds);
  return To(
      object, [&object] { return object.LocalEulerAngles(); },
      [&object](Vec3 v) { object.SetLocalEulerAngles(v); }, to, seconds);
}

namespace {

// Goes through offsets from the start value; the first and the last are zero.
class OffsetAnimation final : public TweenAnimation {
 public:
  using Get = Vec3 (SceneObject::*)() const;
  using Set = void (SceneObject::*)(Vec3);
  // Needs at least two offsets, as Apply always mixes a pair; SwingCount sees to that.
  OffsetAnimation(SceneObject& object, Get get, Set set, std::vector<Vec3> offsets)
      : object_(object), get_(get), set_(set), offsets_(std::move(offsets)) {}

  // Read here and not in the constructor, so whatever moved the object in between counts.
  void Begin() override { start_ = (object_.*get_)(); }
  void Apply(float progress, int) override {
    // Some eases go beyond 0 and 1, where there are no offsets.
    float place = std::clamp(progress, 0.0f, 1.0f) * (offsets_.size() - 1);
    // At progress 1 this stays on the last pair with a share of 1, instead of reading past the
    // end. With 5 offsets, progress 0.6 is place 2.4: pair 2 and 3, share 0.4, smoothed to 0.352.
    size_t index = std::min(static_cast<size_t>(place), offsets_.size() - 2);
    float share = place - index;
    (object_.*set_)(start_ +
                    MixValues(offsets_[index], offsets_[index + 1], share * share * (3 - 2 * share)));
  }

 private:
  SceneObject& object_;
  Get get_;
  Set set_;
  std::vector<Vec3> offsets_;
  Vec3 start_{0};
};

std::unique_ptr<TweenAnimation> MovePlace(SceneObject& object, std::vector<Vec3> offsets) {
  return std::make_unique<OffsetAnimation>(object, &SceneObject::LocalPosition,
                                           &SceneObject::SetLocalPosition, std::move(offsets));
}
std::unique_ptr<TweenAnimation> MoveScale(SceneObject& object, std::vector<Vec3> offsets) {
  return std::make_unique<OffsetAnimation>(object, &SceneObject::LocalScale, &SceneObject::SetLocalScale,
                                           std::move(offsets));
}

int SwingCount(int vibrato, float seconds) { return std::max(2, static_cast<int>(vibrato * seconds)); }

// Swings alternate and fade, those backwards scaled by the elasticity. For 1, a count of 5 and
// elasticity 0.5: 0, 1, -0.4, 0.6, -0.2, 0.
std::vector<Vec3> PunchOffsets(Vec3 by, int count, float elasticity) {
  std::vector<Vec3> offsets(count + 1, Vec3(0));
  for (int i = 1; i < count; ++i) {
    float strength = 1 - static_cast<float>(i - 1) / count;
    offsets[i] = by * strength * (i % 2 == 1 ? 1 : -elasticity);
  }
  return offsets;
}

std::vector<Vec3> ShakeOffsets(Vec3 strength, int count, float randomness, bool fadeOut) {
  // Shared by all shakes and started from a fixed seed: one shake differs from the next, but the
  // numbers come in the same order on each run.
  static std::minstd_rand random(1);
  std::uniform_real_distribution<float> spread(-1, 1);
  auto anyDirection = [&] {
    Vec3 direction{spread(random), spread(random), spread(random)};
    float length = glm::length(direction);
    // A very short vector has no reliable direction.
    return length > 0.01f ? direction / length : Up;
  };
  std::vector<Vec3> offsets(count + 1, Vec3(0));
  Vec3 direction = anyDirection();
  for (int i = 1; i < count; ++i) {
    float left = fadeOut ? 1 - static_cast<float>(i - 1) / count : 1;
    offsets[i] = direction * strength * left;
    // Swings to the other side, off the straight line by at most `randomness` degrees. The axis is
    // at right angles to the direction, so the whole angle takes effect; with 0 the shake goes
    // back and forth on one line.
    direction = AngleAxis(randomness * spread(random), glm::cross(direction, anyDirection())) * -direction;
  }
  return offsets;
}

}  // namespace

Tween Tween::PunchScale(SceneObject& object, Vec3 by, float seconds, int vibrato, float elasticity) {
  // The duration sets the number of swings too, so a longer punch has more of them, not slower
  // ones.
  auto offsets = PunchOffsets(by, SwingCount(vibrato, seconds), elasticity);
  return Start(object, MoveScale(object, offsets), seconds);
}

Tween Tween::ShakePosition(SceneObject& object, Vec3 strength, float seconds, int vibrato, float randomness,
                           bool fadeOut) {
  // Strength counts for each axis: a 0 keeps the object still along that one.
  auto offsets = ShakeOffsets(strength, SwingCount(vibrato, seconds), randomness, fadeOut);
  return Start(object, MovePlace(object, offsets), seconds);
}
Tween Tween::ShakeScale(SceneObject& object, Vec3 strength, float seconds, int vibrato, float randomness,
                        bool fadeOut) {
  auto offsets = ShakeOffsets(strength, SwingCount(vibrato, seconds), randomness, fadeOut);
  return Start(object, MoveScale(object, offsets), seconds);
}

}  // namespace Engine
