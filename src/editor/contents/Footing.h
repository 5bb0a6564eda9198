#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {
class TextBase;
}

namespace Mokura::Editor {

// Letters and pictures spread about the middle of their object. This moves it after their change, so that
// they stand where the former ones stood.
class Footing {
 public:
  explicit Footing(SceneObject& object);  // before the change
  const SceneObject* Object() const { return object_.Get(); }
  void Keep() const;

 private:
  float Foot() const;

  Ref<SceneObject> object_;
  float before_;
};

// Neither further lines nor a comma sink into the ground. Nobody is told yet.
void KeepFooting(TextBase& text, const std::string& newLetters, const std::string& newFont);

}  // namespace Mokura::Editor
