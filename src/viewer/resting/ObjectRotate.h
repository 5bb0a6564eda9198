#pragma once
#include <array>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Viewer {

// Turns an object by three handles, one for each axis: dragging one along its axis turns the object about it.
class ObjectRotate final : public Component {
 public:
  Wired<SceneObject> x{"x"}, y{"y"}, z{"z"};  // the handles, below this object, with these names
  Ref<SceneObject> SelectedObject;
  uint32_t GizmoLayer = Layer::All;  // of the handles
  float DragSensitivity = 10;        // degrees for each unit

  void ActivateGizmo(SceneObject* selectedObject);
  void SetSelectedObject(SceneObject* selectedObject);
  void DeactivateGizmo();
  void MoveObject();
  void Reset();  // the handles stand around the selected object again

  void OnFirstFrame() override;
  void OnUpdate() override;

 private:
  static constexpr int noAxis = 3;

  std::array<SceneObject*, 3> Handles() const { return {x.Get(), y.Get(), z.Get()}; }
  void ShowHandles(bool isShown);
  int FindAxis(Vec2 point) const;
  void Drag(Vec3 place);
  void Release();

  bool isActive_ = false;
  bool startDrag_ = false;
  int currentAxis_ = noAxis;
  Vec3 touchBegin_{0};
  std::array<Vec3, 3> initialPositions_{};
};

// The settings of a tool that moves objects by handles.
class ObjectMover final : public Component {
 public:
  Ref<SceneObject> x, y, z, SelectedObject;
  uint32_t GizmoLayer = Layer::All;
  float DragSensitivity = 10;
};

}  // namespace Mokura::Viewer
