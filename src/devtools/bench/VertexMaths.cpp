#include "devtools/bench/VertexMaths.h"

#include <algorithm>

#include "engine/render/MeshRenderer.h"

namespace Mokura::DevTools {

// The point is compared without the object's scale, so that far corners of large blocks count as nearer than
// they are.
Vec3 ClosestVertex(const SceneObject& object, Vec3 worldPoint) {
  auto* renderer = object.GetComponent<MeshRenderer>();
  if (!renderer || !renderer->mesh || renderer->mesh->positions.empty()) return Zero;
  Vec3 point = glm::inverse(object.Rotation()) * (worldPoint - object.Position());
  auto isNearer = [&](Vec3 a, Vec3 b) {
    return glm::dot(a - point, a - point) < glm::dot(b - point, b - point);
  };
  const auto& corners = renderer->mesh->positions;
  return object.Rotation() *
         (*std::min_element(corners.begin(), corners.end(), isNearer) * object.WorldScale());
}

}  // namespace Mokura::DevTools
