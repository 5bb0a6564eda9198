#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura {

// The looks of a user's own object on its button in the object library. Its template is
// "UserInterface/CustomComponent".
class CustomComponentButton final : public UIComponent {
 public:
  Wired<Image> IconImage{"IconImage"};
  Wired<Label> componentLabel{"componentLabel"};
  Wired<SceneObject> spinner{"spinner"};  // turns while the icon is on its way

  void SetLabel(const std::string& label) { componentLabel->text = label; }
  void SetSpinnerActive(bool visible) { spinner->SetActive(visible); }

  void OnFirstFrame() override { IconImage->preserveAspect = true; }
};

void BuildCustomComponentButton(SceneObject& root);

}  // namespace Mokura
