#pragma once
#include "core/Engine.h"
#include "core/events/TransformEvents.h"
#include "editor/gizmo/GizmoGeometry.h"
#include "editor/gizmo/PlaneGizmo.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"

namespace Mokura::Editor {

class CreationManager;
class TransformTool;

// Where the selection is while it moves: a grid at its foot, or upright behind it while it is lifted, and a
// plumb line down to a mark on the ground. In its other style, three lines from where the way began.
class MovementGizmo final : public Component {
 public:
  enum class MovementGizmoType { PLANE, ARROW };

  MovementGizmoType GizmoType = MovementGizmoType::PLANE;
  bool TrackCameraDistance = true;  // the grid is wider from afar
  float CameraDistanceRatio = 1, LerpRatio = 2;
  float StartTransparencyDistance = 0.75f, FullTransparencyDistance = 7.16f;  // in sizes of the anchor
  Wired<PlaneGizmo> planeGizmo{"planeGizmo"};
  Wired<SceneObject> groundIndicator{"groundIndicator"};
  Wired<LineRenderer> lineIndicator{"lineIndicator"};
  Ref<SceneObject> grid;                    // lies on the ground; without one, that is at height 0
  Ref<SceneObject> xGizmo, yGizmo, zGizmo;  // 1 m long, for the style ARROW

  void Constructor(CreationManager& creationManager, TransformTool& transformTool);

  void Show();
  void Hide();
  void SetTopSide(GizmoSide side) { topSide_ = side; }
  // The plane on which something moves that way.
  static Axis PlaneAxis(bool isLevel, bool isLifting, Axis facedAxis, GizmoSide topSide);
  // Distances between the lines that fit a camera so far away: whole multiples of the closest ones, so that
  // lines stay where they are.
  static float GridSpacing(float closest, float cameraDistance);

  void OnComponentCreated() override;
  void OnLateUpdate() override;

 private:
  void OnLiftStart(const TransformEvents::TransformLiftStartEvent&) { isLifting_ = true; }
  void OnLiftFinish(const TransformEvents::TransformLiftFinishEvent&) { isLifting_ = false; }
  void MoveToAnchor();
  void SetGizmoActive(bool isActive);
  void SetGizmoSize(Vec3 way);
  void FollowAnchor(SceneObject& anchor);
  void UpdateSpacing(SceneObject& anchor, Camera& camera);
  void UpdateLineWidth(Camera& camera);

  Ref<CreationManager> creationManager_;
  Ref<TransformTool> transformTool_;
  Vec3 startingPoint_{0};
  GizmoSide topSide_ = GizmoSide::Up;
  bool isMoving_ = false, isLifting_ = false;
  float distanceToCamera_ = 1;
};

}  // namespace Mokura::Editor
