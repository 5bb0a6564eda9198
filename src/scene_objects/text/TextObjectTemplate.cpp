/*
 * Builds the templates of a text object and of the clear cube that fills the space between its
 * letters. TextBase relies on what is set up here: it takes the first child for the letters and
 * finds the cube by its name.
 */
#include "scene_objects/text/TextObjectTemplate.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/ObjectFader.h"
#include "scene_objects/text/TextObjectTextTool.h"

namespace Mokura {

void BuildTextObject(SceneObject& root) {
  root.SetLocalScale(Vec3(2));  // new ones; as much as new objects from the library
  root.AddComponent<ObjectFader>();
  root.AddComponent<BoxCollider>();
  auto& text = root.AddComponent<TextObjectTextTool>();
  // Created before the cube, so that the letters are child 0.
  text.textObj = CreateObject("Letters", &root).AddComponent<TextRenderer>();
  text.defaultMaterial = std::make_shared<Material>("Standard", "Text");
  text.defaultMaterial->SetFloat("_Glossiness", 0.45f);

  SceneObject& space = Instantiate(*root.GetApp().LoadTemplate("TransparentCube"), &root);
  space.SetName("AdditionalMesh");
  text.SetVersion(2);
  text.InitDefaultFont();
  text.SetRenderText("Text");
  // The value stays the same; the call scales the letters and moves them by half their depth along
  // the rotation that SetVersion gave them.
  text.SetDepth(text.GetDepth());
}

void BuildTransparentCube(SceneObject& root) {
  auto& renderer = root.AddComponent<MeshRenderer>();
  renderer.mesh = Shapes::Cube();
  renderer.SetMaterial(std::make_shared<Material>("Unlit/Transparent", "TransparentCube"));
  renderer.GetMaterial()->SetColor(Color::Clear);
  renderer.castsShadows = false;
}

}  // namespace Mokura
