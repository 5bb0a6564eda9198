#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

namespace Mokura {

// A toggle with its text, for lists that are filled from code.
class ToggleButton final : public Component {
 public:
  Wired<Toggle> toggle{"toggle"};
  Wired<Label> label{"label"};
  Signal<bool> OnToggleChanged;

  void SetLabel(const std::string& labelText) { label->text = labelText; }
  void SetIsOn(bool value) { toggle->SetIsOn(value); }

  void OnFirstFrame() override {
    toggle->ValueChanged.Subscribe(*this, [this](bool isOn) { OnToggleChanged.Raise(isOn); });
  }
};

}  // namespace Mokura
