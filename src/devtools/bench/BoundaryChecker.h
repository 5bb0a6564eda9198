#pragma once
#include <vector>

#include "core/Engine.h"
#include "core/project/MeshBoundaryFinder.h"
#include "engine/scene/Component.h"

namespace Mokura::DevTools {

// Marks the outermost points of an object: balls at its front, top and left, cubes opposite.
class BoundaryChecker final : public Component {
 public:
  enum class CheckMethod { BoxCollider, Mesh };
  CheckMethod CurrentCheckMethod = CheckMethod::Mesh;
  MeshBoundaryFinder::BoundaryData boundaryData;
  Ref<SceneObject> target;  // its own object unless set

  void OnLateUpdate() override;
  void OnComponentDisabled() override;

 private:
  std::vector<Ref<SceneObject>> marks_;
};

}  // namespace Mokura::DevTools
