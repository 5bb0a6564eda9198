#pragma once
#include "scene_objects/text/TextBase.h"

namespace Mokura {

// A text whose letters something else draws, as meshes of its children.
class TextObjectVText final : public TextBase {
 public:
  void OnFirstFrame() override { RecalculateSize(); }
};

}  // namespace Mokura
