/*
 * Sums up the weighted values of all clips for each object, then divides by the total weight and
 * moves the object. Add comes once for each clip, then Apply, which also empties the sums for the
 * next round. Objects are remembered by path and by clip, so one mixer must keep to one root, and
 * a clip's tracks must not change once it has been added.
 */
#include "engine/animation/PoseMixer.h"

namespace Engine {

// The entry starts as None, so a path that isn't found is remembered too and not searched for
// again.
size_t PoseMixer::TargetAt(SceneObject& root, const std::string& path) {
  auto [place, isNew] = targetsByPath_.try_emplace(path, None);
  if (!isNew) return place->second;
  SceneObject* object = path.empty() ? &root : root.FindChild(path);
  if (!object) return None;
  targets_.push_back({object, object->LocalPosition(), object->LocalScale(), object->LocalRotation(), {}});
  return place->second = targets_.size() - 1;
}

const std::vector<size_t>& PoseMixer::TargetsOf(SceneObject& root, const ClipPtr& clip) {
  auto [place, isNew] = targetsByClip_.try_emplace(clip);
  if (isNew) {
    // Missing objects get an entry as well: index i here must belong to track i in Add.
    for (const ClipTrack& track : clip->tracks) place->second.push_back(TargetAt(root, track.path));
  }
  return place->second;
}

void PoseMixer::Add(SceneObject& root, const ClipPtr& clip, float time, float weight) {
  if (weight <= 0) return;
  const std::vector<size_t>& found = TargetsOf(root, clip);
  for (size_t i = 0; i < found.size(); ++i) {
    if (found[i] == None) continue;
    Part& mixed = targets_[found[i]].mixed;
    Vec4 value = clip->tracks[i].At(time);
    switch (clip->tracks[i].property) {
      case ClipTrack::Property::Position:
        mixed.position += Vec3(value) * weight;
        mixed.positionWeight += weight;
        break;
      case ClipTrack::Property::Scale:
        mixed.scale += Vec3(value) * weight;
        mixed.scaleWeight += weight;
        break;
      case ClipTrack::Property::Rotation:
        // A rotation and its negative are the same; the nearer one mixes well.
        mixed.rotation += value * (glm::dot(mixed.rotation, value) < 0 ? -weight : weight);
        mixed.rotationWeight += weight;
        break;
    }
  }
  // Called at once and without the weight, so what it does is not mixed.
  if (clip->apply) clip->apply(root, time);
}

void PoseMixer::Apply() {
  for (Target& target : targets_) {
    // Emptied before the object is checked, so nothing piles up for one that is gone.
    Part mixed = std::exchange(target.mixed, {});
    SceneObject* object = target.object.Get();
    if (!object) continue;
    // Weights needn't add up to 1: positions 2 and 5 with weights 1 and 0.5 give 4.5 / 1.5 = 3.
    if (mixed.positionWeight > 0) object->SetLocalPosition(mixed.position / mixed.positionWeight);
    if (mixed.scaleWeight > 0) object->SetLocalScale(mixed.scale / mixed.scaleWeight);
    // Rotations can cancel each other out; a sum of zero has no direction, so the object keeps its
    // own.
    if (mixed.rotationWeight > 0 && glm::dot(mixed.rotation, mixed.rotation) > 0) {
      object->SetLocalRotation({mixed.rotation.w, mixed.rotation.x, mixed.rotation.y, mixed.rotation.z});
    }
  }
}

void PoseMixer::Reset() {
  for (Target& target : targets_) {
    if (!target.object) continue;
    target.object->SetLocalPosition(target.firstPosition);
    target.object->SetLocalRotation(target.firstRotation);
    target.object->SetLocalScale(target.firstScale);
  }
}

}  // namespace Engine
