#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/events/Reactive.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Editor {

// The objects that are selected besides the anchor, and how the whole selection moves, turns, grows and is
// mirrored about its centre. Owned by the CreationManager, which refreshes it when the selection changes and
// before each gesture.
class MultiSelectManager {
 public:
  struct SelectedObjectModel {
    Ref<SceneObject> TargetObject;
    Vec3 InitialToAnchorDirection{0};  // from the selection's centre, in the world
    Vec3 InitialRotation{0};           // local, in degrees
    Vec3 InitialScale{0};
  };

  Reactive<int> Count;  // of the objects below

  void Add(SceneObject& targetObject);
  bool Contains(const SceneObject& targetObject) const;
  void Remove(SceneObject& targetObject);
  void Clear();
  const std::vector<SelectedObjectModel>& SelectedObjects() const { return selectedObjects_; }
  std::vector<SceneObject*> GetSelectedObjects() const;  // in the order of selection

  // Takes the present placement of anchor and objects as the one from which changes count.
  void RefreshInitialProperties(SceneObject* anchor);
  void SetAnchorObject(SceneObject& anchorObject);
  const SelectedObjectModel& AnchorObject() const { return anchorObject_; }  // as of the last refresh
  Vec3 CenterPoint() const { return centerPoint_; }
  Vec3 GetCenterPoint(const SceneObject& anchor) const;  // now

  void MoveByAnchor(Vec3 targetPosition);                             // the new centre
  void RotateAroundAnchor(float deltaAngle, Vec3 rotationAxis);       // since the refresh
  void RotateAroundAnchorDelta(float deltaAngle, Vec3 rotationAxis);  // further
  // One object grows by that much, several in proportion to their sizes. Mirrored ones stay so, and nothing
  // gets smaller than `smallestSize`.
  void ScaleDeltaAroundAnchor(float scale);
  static constexpr float smallestSize = 0.01f;
  void FlipAroundAnchor(Vec3 modifier);
  void RotateAndReparentOnAnchor(Vec3 rotationValue);
  void ScaleAndReparentOnAnchor(Vec2 scaleValue);
  void ScaleAndReparentOnAnchor(Vec3 scaleValue);

 private:
  std::vector<SelectedObjectModel> selectedObjects_;
  SelectedObjectModel anchorObject_;
  Vec3 centerPoint_{0};
  float grown_ = 0;  // since the refresh, in the unit of ScaleDeltaAroundAnchor

  std::vector<SelectedObjectModel*> Items();  // the selected objects, then the anchor
  template <class Change>
  void ChangeAsOne(Change change);
};

}  // namespace Mokura::Editor
