#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/popups/Popup.h"

namespace Mokura::Widget {

// A small box with a turning mark and one line of text, as wide as that needs.
class PopupSpinner final : public Popup {
 public:
  Ref<Label> labelText;
  Ref<Image> overlay;  // over the whole screen; keeps touches from what lies behind

  void Show(float posX, float posY, const std::string& text, bool isBlocking);
  void Hide() { Close(); }

  void OnCheckWiring(WiringCheck& check) const override;
};

}  // namespace Mokura::Widget
