#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupGauge.h"

namespace Mokura {

// Sets the look of one button.
class ButtonView final : public Component {
 public:
  Wired<Label> label{"label"};
  Wired<RoundedRect> background{"background"};

  void SetText(const std::string& text) { label->text = text; }
  void SetLabelColor(Color color) { label->color = color; }
  void SetBGColor(Color color) { background->color = color; }
  void SetBorderWidth(float width) { background->borderWidth = width; }
};

// A row of buttons.
class ButtonWell final : public Component {
 public:
  Wired<Button> buttonTemplate{"buttonTemplate"};  // inactive; with a ButtonView

  ButtonView& CreateButton(const std::string& buttonLabel, std::function<void()> onClick);
  void ClearButtons();

 private:
  std::vector<Ref<Button>> instantiatedButtons_;
};

// A popup that its caller puts together: titles, texts, rows of buttons and gauges, one below the other in
// the order in which they are made. They go when it is hidden.
class FlexiButtonPopup final : public Popup {
 public:
  Wired<Button> closeButton{"closeButton"};
  // Inactive originals of the parts.
  Wired<Label> titleTextTemplate{"titleTextTemplate"}, detailTextTemplate{"detailTextTemplate"};
  Wired<ButtonWell> buttonWellTemplate{"buttonWellTemplate"};
  Wired<PopupGauge> popupGaugeTemplate{"popupGaugeTemplate"};

  Label& CreateTitle(const std::string& text);
  Label& CreateDetail(const std::string& text);
  ButtonWell& CreateButtonWell() { return AddPart(buttonWellTemplate); }
  PopupGauge& CreatePopupGauge() { return AddPart(popupGaugeTemplate); }

  void Show() { Open(); }
  void Hide() { Close(); }

  static void DescribeOperations(OperationTable& table) { table.Add("Hide", &FlexiButtonPopup::Hide); }

 protected:
  Button* WayOut() const override { return closeButton.Get(); }
};

}  // namespace Mokura
