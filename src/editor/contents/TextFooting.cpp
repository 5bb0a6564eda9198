/*
 * Changes a text's font and letters and then moves it along its own up direction by as much as its
 * lower edge has shifted. The edge is in the object's own units, hence the scale; without a
 * collider nothing moves.
 */
#include "editor/contents/TextFooting.h"

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura::Editor {

void KeepFooting(TextBase& text, const std::string& newLetters, const std::string& newFont) {
  SceneObject& object = text.Owner();
  auto* box = object.GetComponent<BoxCollider>();  // around the letters
  auto foot = [&] { return box ? box->center.y - box->size.y / 2 : 0; };
  float before = foot();
  text.SetFontName(newFont);
  text.SetRenderText(newLetters);
  float height = (before - foot()) * object.LocalScale().y;
  if (height != 0) object.SetPosition(object.Position() + object.UpDirection() * height);
}

}  // namespace Mokura::Editor
