#pragma once
#include "core/Engine.h"
#include "engine/ui/Label.h"

// A text that a library object carries.
class CustomAnnotation : public Component {
 public:
  Ref<Label> textObject;

  void SetAnnotationText(const std::string& text) { textObject->text = text; }
  void OnCheckWiring(WiringCheck& check) const override { check.Need("textObject", textObject); }
};
