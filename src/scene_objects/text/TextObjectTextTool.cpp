#include "scene_objects/text/TextObjectTextTool.h"

#include "scene_objects/instances/ObjectFader.h"

namespace Mokura {

namespace {

// The letters are built once with this thickness; their scale makes the rest.
constexpr float builtDepth = 0.25f;
constexpr float bevel = 0.018f;  // catches the light along the edges

}  // namespace

const MaterialPtr& TextObjectTextTool::MaterialInstance() {
  if (!*materialInstance) *materialInstance = std::make_shared<Material>(*defaultMaterial);
  return *materialInstance;
}

void TextObjectTextTool::ShowLetters() {
  textObj->Show(GetRenderText(), {.font = FontFile(), .depth = builtDepth, .bevel = bevel});
}

void TextObjectTextTool::ShowDepth() {
  constexpr float flattest = 0.001f;  // a scale of 0 would leave the letters without light
  float depth = std::max(GetDepth(), flattest);
  SceneObject& letters = textObj->Owner();
  letters.SetLocalScale({1, 1, depth / builtDepth});
  letters.SetLocalPosition(letters.LocalRotation() * Vec3(0, 0, -depth / 2));
}

void TextObjectTextTool::ShowColor() {
  MaterialInstance()->SetColor(SelectedColor);
  textObj->SetMaterial(MaterialInstance());
  if (auto* fader = GetComponent<ObjectFader>()) fader->ReassignFadeMaterial();
}

}  // namespace Mokura
