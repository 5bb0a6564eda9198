#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/popups/Popup.h"

namespace Mokura {

// A small box with a turning mark and one line of text, as wide as that needs.
class PopupSpinner final : public Popup {
 public:
  Wired<Label> labelText{"labelText"};
  Wired<Image> overlay{"overlay"};  // over the whole screen; keeps touches from what lies behind

  void Show(float posX, float posY, const std::string& text, bool isBlocking);
  void Hide() { Close(); }
};

}  // namespace Mokura
