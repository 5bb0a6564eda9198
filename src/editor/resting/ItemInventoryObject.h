#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Editor {

// A row for a list of what somebody owns.
class ItemInventoryObject final : public UIComponent {
 public:
  Wired<Image> objectImage{"objectImage"};
  Wired<Label> objectName{"objectName"}, objectQuantity{"objectQuantity"};

  void SetImage(SpritePtr sprite) { objectImage->sprite = std::move(sprite); }
  void SetData(const std::string& name, const std::string& quantity);
};

}  // namespace Mokura::Editor
