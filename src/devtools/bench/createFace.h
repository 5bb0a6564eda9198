#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::DevTools {

// A triangle mesh without triangles, for seeing what becomes of one.
class createFace final : public Component {
 public:
  void OnFirstFrame() override { CreateCube(); }

 private:
  void CreateCube();
};

}  // namespace Mokura::DevTools
