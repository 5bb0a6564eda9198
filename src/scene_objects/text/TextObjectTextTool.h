#pragma once
#include "engine/text/TextRenderer.h"
#include "scene_objects/text/TextBase.h"

namespace Mokura {

// A text of solid letters.
class TextObjectTextTool final : public TextBase {
 public:
  Wired<TextRenderer> textObj{"textObj"};  // the letters
  MaterialPtr defaultMaterial;             // each text has a copy of its own

  const MaterialPtr& MaterialInstance();

  void OnCheckWiring(WiringCheck& check) const override { check.Need("defaultMaterial", defaultMaterial); }
  void OnComponentCreated() override { ShowColor(); }

 private:
  void ShowLetters() override;
  void ShowDepth() override;
  void ShowColor() override;

  PerLife<MaterialPtr> materialInstance;
};

}  // namespace Mokura
