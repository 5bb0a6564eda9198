#include "editor/contents/Footing.h"

#include "engine/physics/Collider.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura::Editor {

Footing::Footing(SceneObject& object) : object_(object), before_(Foot()) {}

float Footing::Foot() const {
  auto* box = object_->GetComponent<BoxCollider>();  // around all that is seen
  return box ? box->center.y - box->size.y / 2 : 0;
}

void Footing::Keep() const {
  if (!object_) return;
  float height = (before_ - Foot()) * object_->LocalScale().y;
  if (height != 0) object_->SetPosition(object_->Position() + object_->UpDirection() * height);
}

void KeepFooting(TextBase& text, const std::string& newLetters, const std::string& newFont) {
  Footing footing(text.Owner());
  text.SetFontName(newFont);
  text.SetRenderText(newLetters);
  footing.Keep();
}

}  // namespace Mokura::Editor
