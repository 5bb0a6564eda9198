#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Label.h"

namespace Mokura {

// Gives labels the font that the host app asks for, which is kept in the preference "customfont": one font
// for all of them, or a family with "<name>-Regular" and "<name>-Bold".
class CustomFontUpdater final : public Component {
 public:
  std::vector<Ref<Label>> textComponent;

  static void AddTo(SceneObject& root);  // for all labels in it, at once
  void OnFirstFrame() override { UpdateFonts(); }

 private:
  void UpdateFonts();
  void UseFamily(const std::string& name);
};

}  // namespace Mokura
