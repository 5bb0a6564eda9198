#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Makes one mesh, with a collider and a body, of its object and all below it.
class MeshCombiner final : public Component {
 public:
  void CombineMesh(SceneObject* block);  // which has been put below its object, and ends

  static void DescribeOperations(OperationTable& table) {
    table.Add("CombineMesh", &MeshCombiner::CombineMesh);
  }
};

}  // namespace Mokura::Interactions
