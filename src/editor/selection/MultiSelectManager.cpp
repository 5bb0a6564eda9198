/*
 * Transforms a group of objects about a common centre. The list holds the objects besides the
 * anchor, and Items() joins both for the changes. RefreshInitialProperties records centre and
 * placements; RotateAroundAnchor and ScaleDeltaAroundAnchor count from that record, while moves,
 * further turns and flips start from the present placement. A refresh is therefore due after the
 * selection changes and before a gesture.
 */
#include "editor/selection/MultiSelectManager.h"

#include <algorithm>
#include <cmath>

#include "core/events/EventManager.h"
#include "core/events/TransformEvents.h"

namespace Mokura::Editor {

// --- Which objects

void MultiSelectManager::Add(SceneObject& targetObject) {
  if (Contains(targetObject)) return;
  // The initial values of a new entry are zero until the next RefreshInitialProperties; turning or
  // scaling before that would start from zeros.
  selectedObjects_.push_back({.TargetObject = targetObject});
  // Set after the list, so whoever reacts to the count finds the list already changed.
  Count = int(selectedObjects_.size());
}

bool MultiSelectManager::Contains(const SceneObject& targetObject) const {
  return std::any_of(selectedObjects_.begin(), selectedObjects_.end(),
                     [&](const SelectedObjectModel& model) { return model.TargetObject == &targetObject; });
}

void MultiSelectManager::Remove(SceneObject& targetObject) {
  auto found =
      std::find_if(selectedObjects_.begin(), selectedObjects_.end(),
                   [&](const SelectedObjectModel& model) { return model.TargetObject == &targetObject; });
  if (found == selectedObjects_.end()) return;
  auto next = selectedObjects_.erase(found);
  // If the removed object is also the recorded anchor, the entry after it takes over, or the last
  // one if there is none: removing C from A, B, C makes B the anchor.
  if (anchorObject_.TargetObject == &targetObject && !selectedObjects_.empty()) {
    const auto& follower = next == selectedObjects_.end() ? selectedObjects_.back() : *next;
    if (follower.TargetObject) SetAnchorObject(*follower.TargetObject);
  }
  Count = int(selectedObjects_.size());
}

void MultiSelectManager::Clear() {
  // The recorded anchor stays as it is.
  selectedObjects_.clear();
  Count = 0;
}

std::vector<SceneObject*> MultiSelectManager::GetSelectedObjects() const {
  std::vector<SceneObject*> objects;
  for (const SelectedObjectModel& model : selectedObjects_) {
    if (model.TargetObject) objects.push_back(model.TargetObject.Get());
  }
  return objects;
}

// --- From where changes count

namespace {

void Remember(MultiSelectManager::SelectedObjectModel& model, Vec3 center) {
  if (!model.TargetObject) return;
  const SceneObject& object = *model.TargetObject;
  // The offset is in world space but rotation and scale are local, so RotateAroundAnchor has to
  // bring in the parent's rotation.
  model.InitialToAnchorDirection = object.Position() - center;
  model.InitialRotation = object.LocalEulerAngles();
  model.InitialScale = object.LocalScale();
}

}  // namespace

void MultiSelectManager::RefreshInitialProperties(SceneObject* anchor) {
  if (!anchor) return;
  // The centre comes first, because Remember measures the offsets from it. A null anchor leaves
  // the former record untouched.
  centerPoint_ = GetCenterPoint(*anchor);
  grown_ = 0;
  for (SelectedObjectModel& model : selectedObjects_) Remember(model, centerPoint_);
  SetAnchorObject(*anchor);
}

// Measures against the centre already stored and doesn't compute a new one.
void MultiSelectManager::SetAnchorObject(SceneObject& anchorObject) {
  anchorObject_ = {.TargetObject = anchorObject};
  Remember(anchorObject_, centerPoint_);
}

Vec3 MultiSelectManager::GetCenterPoint(const SceneObject& anchor) const {
  Vec3 sum = anchor.Position();
  auto others = GetSelectedObjects();
  for (SceneObject* object : others) sum += object->Position();
  // The anchor adds one to the count: at x = 0 with others at 3 and 6, the centre is 9 / 3 = 3. It
  // should not be in the list as well, or it would weigh double.
  return sum / float(others.size() + 1);
}

// --- Changes

std::vector<MultiSelectManager::SelectedObjectModel*> MultiSelectManager::Items() {
  // The pointers lead into the vector, so they are void once an object is added or removed.
  std::vector<SelectedObjectModel*> items;
  for (SelectedObjectModel& model : selectedObjects_) {
    if (model.TargetObject) items.push_back(&model);
  }
  if (anchorObject_.TargetObject) items.push_back(&anchorObject_);
  return items;
}

void MultiSelectManager::MoveByAnchor(Vec3 targetPosition) {
  Vec3 movement = targetPosition - centerPoint_;
  // The centre moves along, so repeated calls and later turns need no refresh; the offsets from
  // the centre are unchanged.
  centerPoint_ = targetPosition;
  for (SelectedObjectModel* item : Items()) {
    item->TargetObject->SetPosition(item->TargetObject->Position() + movement);
  }
}

// The angle is the total since the refresh: calls with 10 and then 20 end at 20 degrees.
void MultiSelectManager::RotateAroundAnchor(float deltaAngle, Vec3 rotationAxis) {
  Quaternion turn = AngleAxis(deltaAngle, rotationAxis);
  for (SelectedObjectModel* item : Items()) {
    SceneObject& object = *item->TargetObject;
    Quaternion parent = object.Parent() ? object.Parent()->Rotation() : Identity;
    object.SetPosition(centerPoint_ + turn * item->InitialToAnchorDirection);
    // The initial world rotation is parent times local, and the turn goes in front because its
    // axis is in the world.
    object.SetRotation(turn * parent * FromEuler(item->InitialRotation));
  }
}

// Here the angles add up: 10 and then 20 end at 30 degrees. The record isn't updated, so a later
// RotateAroundAnchor without a refresh starts from the old placement.
void MultiSelectManager::RotateAroundAnchorDelta(float deltaAngle, Vec3 rotationAxis) {
  for (SelectedObjectModel* item : Items()) {
    item->TargetObject->RotateAround(centerPoint_, rotationAxis, deltaAngle);
  }
}

void MultiSelectManager::ScaleDeltaAroundAnchor(float scale) {
  bool isGroup = !selectedObjects_.empty();
  // The largest side of a single object, and a group as a whole, stop at the smallest size too: growing again
  // begins at once, and the proportions come back.
  Vec3 single = glm::abs(anchorObject_.InitialScale);
  float largest = isGroup ? 1 : std::max({single.x, single.y, single.z});
  float before = grown_;
  // The lower bound is -0.99 for a group, and -1.99 for a single object whose largest side is 2.
  // The inner min keeps the bound from rising above zero when the object is already below the
  // smallest size.
  grown_ = std::max(grown_ + scale, std::min(smallestSize - largest, 0.0f));
  // The ratio to the previous step, since positions are changed from where they are now: two steps
  // of 0.5 give 1.5 and then 2 / 1.5, together 2. The bound keeps 1 + before at 0.01 or more for a
  // group, so the division is never by zero.
  float spread = isGroup ? (1 + grown_) / (1 + before) : 1;

  for (SelectedObjectModel* item : Items()) {
    SceneObject& object = *item->TargetObject;
    Vec3 initial = glm::abs(item->InitialScale);
    Vec3 size = glm::max(initial + grown_ * (isGroup ? initial : Vec3(1)), Vec3(smallestSize));
    Vec3 now = object.LocalScale();
    // Sizes are computed without sign. The sign is taken from the present scale and not the
    // initial one, so a flip since the refresh survives.
    for (int i = 0; i < 3; ++i) size[i] = std::copysign(size[i], now[i]);
    object.SetLocalScale(size);
    object.SetPosition(centerPoint_ + (object.Position() - centerPoint_) * spread);
  }
}

void MultiSelectManager::FlipAroundAnchor(Vec3 modifier) {
  for (SelectedObjectModel* item : Items()) {
    SceneObject& object = *item->TargetObject;
    object.SetLocalScale(object.LocalScale() * modifier);
    // With a modifier of -1 in x and the centre at 3, an object at 5 goes to 3 + 2 * -1 = 1.
    object.SetPosition(centerPoint_ + (object.Position() - centerPoint_) * modifier);
  }
  Raise(TransformEvents::TransformScaleFinishEvent());  // the objects write themselves into the project
}

// The others hang on the anchor while it changes.
template <class Change>
void MultiSelectManager::ChangeAsOne(Change change) {
  if (!anchorObject_.TargetObject) return;
  SceneObject& anchor = *anchorObject_.TargetObject;
  auto others = GetSelectedObjects();
  // The anchor can't become its own child, so it is dropped in case it is in the list.
  std::erase(others, &anchor);
  for (SceneObject* object : others) object->SetParent(&anchor);
  change(anchor);
  // The others end up under the anchor's parent, whichever parent they had before.
  for (SceneObject* object : others) object->SetParent(anchor.Parent());
  // The recorded placements are out of date after the change; without this the next turn or
  // scaling would jump back to them.
  RefreshInitialProperties(&anchor);
}

void MultiSelectManager::RotateAndReparentOnAnchor(Vec3 rotationValue) {
  ChangeAsOne([&](SceneObject& anchor) { anchor.SetEulerAngles(rotationValue); });
}

void MultiSelectManager::ScaleAndReparentOnAnchor(Vec2 scaleValue) {
  // The depth is kept: (2, 3) on an anchor with z = 1 gives (2, 3, 1).
  ChangeAsOne([&](SceneObject& anchor) { anchor.SetLocalScale({scaleValue, anchor.LocalScale().z}); });
}

void MultiSelectManager::ScaleAndReparentOnAnchor(Vec3 scaleValue) {
  ChangeAsOne([&](SceneObject& anchor) { anchor.SetLocalScale(scaleValue); });
}

}  // namespace Mokura::Editor
