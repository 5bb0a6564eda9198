#pragma once
#include "engine/text/TextRenderer.h"
#include "scene_objects/text/TextBase.h"

// A text of solid letters.
class TextObjectTextTool final : public TextBase {
 public:
  Ref<TextRenderer> textObj;    // the letters
  MaterialPtr defaultMaterial;  // each text has a copy of its own

  const MaterialPtr& MaterialInstance();

  void OnCheckWiring(WiringCheck& check) const override {
    check.Need("textObj", textObj);
    check.Need("defaultMaterial", defaultMaterial);
  }
  void OnComponentCreated() override { ShowColor(); }

 private:
  void ShowLetters() override;
  void ShowDepth() override;
  void ShowColor() override;

  PerLife<MaterialPtr> materialInstance;
};
