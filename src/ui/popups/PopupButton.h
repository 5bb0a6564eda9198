#pragma once
#include <functional>
#include <memory>
#include <string>

#include "core/Engine.h"
#include "engine/math/Color.h"

namespace Mokura {

// A button of a popup, as its caller describes it. Copies share whether the button was clicked, so that the
// caller can wait for it:
//   PopupButton next("Next");
//   WidgetProxy::Root().ShowPopup("Well done!", {next});
//   co_await Until([next] { return next.Clicked(); });
class PopupButton {
 public:
  using Action = std::function<void()>;

  explicit PopupButton(std::string label, Action buttonAction = {}, bool isHidePopup = true)
      : Label(std::move(label)), ButtonAction(std::move(buttonAction)), IsHidePopup(isHidePopup) {}
  PopupButton(std::string label, Color buttonColor, Color labelColor, Action buttonAction = {},
              bool isHidePopup = true)
      : PopupButton(std::move(label), std::move(buttonAction), isHidePopup) {
    ButtonColor = buttonColor;
    LabelColor = labelColor;
  }

  std::string Label;
  Action ButtonAction;
  bool IsHidePopup;  // a click hides the popup, after the action
  static constexpr Color DefaultColor{0, 0.7f, 1};
  Color ButtonColor = DefaultColor;
  Color LabelColor = Color::White;

  bool Clicked() const { return *clicked_; }  // since it was shown last
  void Init() const { *clicked_ = false; }
  void Click() const { *clicked_ = true; }

 private:
  std::shared_ptr<bool> clicked_ = std::make_shared<bool>(false);
};

// A button of the styled message popup.
class PopupButtonMokUI : public PopupButton {
 public:
  enum class PopupButtonType {
    Default,  // in the record's colours
    Color,    // in the popup's own
    Close,
  };

  explicit PopupButtonMokUI(std::string label, Action buttonAction = {}, bool isHidePopup = true,
                            PopupButtonType buttonType = PopupButtonType::Default)
      : PopupButton(std::move(label), std::move(buttonAction), isHidePopup), popupButtonType(buttonType) {}
  PopupButtonMokUI(std::string label, Engine::Color buttonColor, Engine::Color labelColor,
                   Action buttonAction = {}, bool isHidePopup = true,
                   PopupButtonType buttonType = PopupButtonType::Default)
      : PopupButton(std::move(label), buttonColor, labelColor, std::move(buttonAction), isHidePopup),
        popupButtonType(buttonType) {}

  PopupButtonType popupButtonType;
};

}  // namespace Mokura
