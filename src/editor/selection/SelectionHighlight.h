#pragma once
#include <unordered_map>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Renderer.h"

namespace Mokura::Editor {

// Shows objects with a bright rim. They keep their colours and pictures, and get their own materials back.
class SelectionHighlight {
 public:
  static bool Suits(const SceneObject& object);  // texts, pictures, videos and notes have none

  void Show(SceneObject& object, const Material& highlight);
  void Remove(SceneObject& object);
  bool IsShownOn(const SceneObject& object) const;

 private:
  struct Materials {
    std::vector<MaterialPtr> own, shown;
  };
  std::unordered_map<Ref<Renderer>, Materials> highlighted_;
};

}  // namespace Mokura::Editor
