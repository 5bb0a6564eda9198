/*
 * Builds the two warning boxes, which differ just in colour: a collider on the root, and below it
 * a coloured cube inside a slightly larger, transparent one that carries the signs.
 */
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

void BuildBox(SceneObject& root, Color color) {
  root.AddComponent<BoxCollider>();
  SceneObject& looks = CreateObject("Box", &root);
  auto sides = std::make_shared<Material>("Standard", "ErrorBox");
  sides->SetColor(color);
  AddCube(looks, "Sides", 1, sides);
  auto signs = std::make_shared<Material>("Unlit/Transparent", "ErrorSign");
  signs->SetMainTexture(LoadResourcePicture("warning-sign"));
  // Stands out by 0.002 on each side. At the same size both cubes' faces would lie in one plane
  // and flicker.
  AddCube(looks, "Signs", 1.004f, signs);
}

}  // namespace

void BuildErrorBox(SceneObject& root) { BuildBox(root, Color::White); }
void BuildUnsupportedBox(SceneObject& root) { BuildBox(root, {1, 0.85f, 0.4f}); }

}  // namespace Mokura
