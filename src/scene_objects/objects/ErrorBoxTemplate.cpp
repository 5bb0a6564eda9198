#include "scene_objects/objects/ErrorBoxTemplate.h"

#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "scene_objects/ResourcePicture.h"

namespace Mokura {

namespace {

void AddCube(SceneObject& parent, const char* name, float size, MaterialPtr material) {
  SceneObject& object = CreateObject(name, &parent);
  object.SetLocalScale(Vec3(size));
  auto& renderer = object.AddComponent<MeshRenderer>();
  renderer.mesh = Shapes::Cube();
  renderer.SetMaterial(std::move(material));
}

}  // namespace

void BuildErrorBox(SceneObject& root) {
  root.AddComponent<BoxCollider>();
  SceneObject& looks = CreateObject("Box", &root);
  AddCube(looks, "Sides", 1, std::make_shared<Material>("Standard", "ErrorBox"));
  auto signs = std::make_shared<Material>("Unlit/Transparent", "ErrorSign");
  signs->SetMainTexture(LoadResourcePicture("warning-sign"));
  AddCube(looks, "Signs", 1.004f, signs);
}

}  // namespace Mokura
