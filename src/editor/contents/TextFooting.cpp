#include "editor/contents/TextFooting.h"

#include <cmath>

#include "engine/scene/SceneObject.h"
#include "engine/text/TextLayout.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura::Editor {

namespace {

float HeightOf(const std::string& letters, const std::string& font) {
  TextStyle style;
  style.font = font;
  style.size = 100;  // any: only the proportion counts
  style.isRich = false;
  return TextLayout::Of(letters, style)->Size().y / style.size;
}

}  // namespace

void KeepFooting(TextBase& text, const std::string& newLetters, const std::string& newFont) {
  SceneObject& object = text.Owner();
  float growth = HeightOf(newLetters, newFont) - HeightOf(text.GetRenderText(), text.GetFontName());
  float height = growth * std::abs(object.LocalScale().y);
  if (height != 0) object.SetPosition(object.Position() + object.UpDirection() * (height / 2));
}

}  // namespace Mokura::Editor
