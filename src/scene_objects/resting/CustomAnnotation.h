#pragma once
#include "core/Engine.h"
#include "engine/ui/Label.h"

namespace Mokura {

// A text that a library object carries.
class CustomAnnotation : public Component {
 public:
  Wired<Label> textObject{"textObject"};

  void SetAnnotationText(const std::string& text) { textObject->text = text; }
};

}  // namespace Mokura
