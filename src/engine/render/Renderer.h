#pragma once
#include <optional>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

struct DrawItem;
struct ViewPoint;

// What draws something at its object's place in the world: MeshRenderer, SkinnedMeshRenderer, LineRenderer.
class Renderer : public Component {
 public:
  // One for each sub-mesh, shared with other renderers. The last one serves the sub-meshes that have none of
  // their own; further ones draw the last sub-mesh again, over what is there.
  std::vector<MaterialPtr> materials;

  // The material in that place as this renderer's own copy: made by the first call, named
  // "<name> (Instance)".
  Material& OwnMaterial(size_t index = 0);
  void SetMaterial(MaterialPtr material) { materials = {std::move(material)}; }
  Material* GetMaterial() const { return materials.empty() ? nullptr : materials[0].get(); }

  bool castsShadows = true;
  bool receivesShadows = true;
  int sortingOrder = 0;        // among transparent things: lower ones are drawn first, then far ones
  std::optional<Color> color;  // stands in for the materials' "_Color" while it is set

  virtual Bounds WorldBounds() const = 0;

  // Adds what a camera there has to draw. The pointers in the items hold until the next call.
  virtual void Collect(const ViewPoint& from, std::vector<DrawItem>& items) = 0;

  // What a ray can hit, in this object's space; null: nothing.
  virtual const Mesh* PickedMesh() const { return nullptr; }

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;

 protected:
  Renderer() = default;
  Renderer(const Renderer&) = default;
  void CollectMesh(const Mesh& mesh, const Matrix4& toWorld, const Bounds& bounds,
                   std::vector<DrawItem>& items);

 private:
  PerLife<std::vector<const Material*>> ownMaterials_;
};

}  // namespace Engine
