#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura {

// A question that slides up from below, on an app scene's own canvas. Whoever asks listens for the answer.
class Confirmation final : public UIComponent {
 public:
  inline static Signal<int> OnConfirmEvent;  // 0: no

  Wired<UIRect> Panel{"Panel"};
  Wired<Image> Overlay{"Overlay"};  // behind the panel; may carry a button
  Wired<Label> ConfirmationText{"ConfirmationText"};
  std::vector<Ref<Button>> Buttons;  // each calls Confirm

  void Confirm(int confirmStatus) { OnConfirmEvent.Raise(confirmStatus); }
  void SetButton(bool active);
  void SetButtonInteractable(bool interactable);

  void ShowPanel(const std::string& message);
  void HidePanel();
  void HideMessageOnly();  // the overlay stays

  static void DescribeOperations(OperationTable& table) {
    table.Add("Confirm", &Confirmation::Confirm);
    table.Add("HidePanel", &Confirmation::HidePanel);
  }

 private:
  void MovePanel(float y, std::function<void()> onArrival);
  void FadeOverlay(float alpha);
  void SetOverlayInteractable(bool interactable);

  PerLife<Tween> move_, fade_;
};

// The panel with its overlay, hidden; the answers' numbers are their places in the list.
Confirmation& AddConfirmation(SceneObject& parent, const std::vector<std::string>& answers);

}  // namespace Mokura
