#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/popups/Popup.h"
#include "ui/popups/PopupGauge.h"

// Sets the look of one button.
class ButtonView final : public Component {
 public:
  Ref<Label> label;
  Ref<RoundedRect> background;

  void SetText(const std::string& text) { label->text = text; }
  void SetLabelColor(Color color) { label->color = color; }
  void SetBGColor(Color color) { background->color = color; }
  void SetBorderWidth(float width) { background->borderWidth = width; }

  void OnCheckWiring(WiringCheck& check) const override;
};

// A row of buttons.
class ButtonWell final : public Component {
 public:
  Ref<Button> buttonTemplate;  // inactive; with a ButtonView

  ButtonView& CreateButton(const std::string& buttonLabel, std::function<void()> onClick);
  void ClearButtons();

  void OnCheckWiring(WiringCheck& check) const override { check.Need("buttonTemplate", buttonTemplate); }

 private:
  std::vector<Ref<Button>> instantiatedButtons_;
};

// A popup that its caller puts together: titles, texts, rows of buttons and gauges, one below the other in
// the order in which they are made. They go when it is hidden.
class FlexiButtonPopup final : public Mokura::Widget::Popup {
 public:
  Ref<Button> closeButton;
  // Inactive originals of the parts.
  Ref<Label> titleTextTemplate, detailTextTemplate;
  Ref<ButtonWell> buttonWellTemplate;
  Ref<Mokura::Widget::PopupGauge> popupGaugeTemplate;

  Label& CreateTitle(const std::string& text);
  Label& CreateDetail(const std::string& text);
  ButtonWell& CreateButtonWell() { return AddPart(buttonWellTemplate); }
  Mokura::Widget::PopupGauge& CreatePopupGauge() { return AddPart(popupGaugeTemplate); }

  void Show() { Open(); }
  void Hide() { Close(); }

  void OnCheckWiring(WiringCheck& check) const override;
  static void DescribeOperations(OperationTable& table) { table.Add("Hide", &FlexiButtonPopup::Hide); }

 protected:
  Button* WayOut() const override { return closeButton.Get(); }
};
