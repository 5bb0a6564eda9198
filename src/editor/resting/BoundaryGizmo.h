#pragma once
#include "core/Engine.h"
#include "core/project/MeshBoundaryFinder.h"
#include "editor/resting/LineSquareRenderer.h"

namespace Mokura::Editor {

// Keeps an outline fitted around a model.
class BoundaryGizmo final : public Component {
 public:
  Wired<LineSquareRenderer> colliderMarker{"colliderMarker"};
  Ref<SceneObject> targetModel;
  bool UpdateEveryFrame = true;
  MeshBoundaryFinder::BoundaryData boundaryData;
  Vec3 colliderSize{0};
  std::vector<Vec3> vertices;  // of the model's skinned meshes as they stand now

  void UpdatePosition();
  void OnUpdate() override;
};

}  // namespace Mokura::Editor
