/*
 * Slides a question in from below the screen and out again while an overlay behind it fades to
 * half black and back. All moves go through one tween for the panel and one for the overlay, and a
 * new call kills the running one before it starts its own. AddConfirmation builds the elements and
 * ties each button to Confirm, which raises OnConfirmEvent with the button's index.
 */
#include "ui/notices/Confirmation.h"

#include "engine/ui/Widgets.h"
#include "ui/motion/RectTweens.h"

namespace Mokura {

namespace {

constexpr float seconds = 0.5f, belowScreen = -1000;

}  // namespace

void Confirmation::SetButton(bool active) {
  for (auto& button : Buttons) button->Owner().SetActive(active);
}

void Confirmation::SetButtonInteractable(bool interactable) {
  for (auto& button : Buttons) button->interactable = interactable;
}

void Confirmation::ShowPanel(const std::string& message) {
  Overlay->Owner().SetActive(true);
  ConfirmationText->text = message;
  // An overlay that carries a button can be pressed only once the panel has arrived.
  MovePanel(0, [this] { SetOverlayInteractable(true); });
  FadeOverlay(0.5f);
}

void Confirmation::HidePanel() {
  // The overlay is switched off on arrival and not at once, or its fade would not be seen. Both
  // tweens last the same half second.
  MovePanel(belowScreen, [this] {
    SetOverlayInteractable(false);
    Overlay->Owner().SetActive(false);
  });
  FadeOverlay(0);
}

void Confirmation::HideMessageOnly() {
  // No fade is started here, so the overlay stays active and keeps its darkness. Only its button
  // stops working.
  MovePanel(belowScreen, [this] { SetOverlayInteractable(false); });
}

void Confirmation::MovePanel(float y, std::function<void()> onArrival) {
  // Two live tweens would both write the panel's position, so the old one has to end first.
  move_->Kill();
  move_ = TweenAnchoredPosition(*Panel, {0, y}, seconds).OnComplete(std::move(onArrival));
}

void Confirmation::FadeOverlay(float alpha) {
  fade_->Kill();
  fade_ = TweenAlphaOf(*Overlay, alpha, seconds);
}

void Confirmation::SetOverlayInteractable(bool interactable) {
  if (auto* button = Overlay->GetComponent<Button>()) button->interactable = interactable;
}

Confirmation& AddConfirmation(SceneObject& parent, const std::vector<std::string>& answers) {
  SceneObject& area = AddElement(parent, "Confirmation").Fill().Owner();
  Image& overlay = AddVeil(area);
  overlay.color = Color::Black.WithAlpha(0);
  VerticalLayout& panel = AddPanel(area, "Question");
  panel.Frame().Pin(Anchor::Center, {320, 0}, {0, belowScreen}).FitContent(false, true).StayInParent(20);
  Label& text = AddLabel(panel, "");
  text.alignment = TextAlignment::Center;
  HorizontalLayout& row = AddRow(panel);
  auto& made = area.AddComponent<Confirmation>([&](Confirmation& confirmation) {
    confirmation.Panel = panel.Frame();
    confirmation.Overlay = overlay;
    confirmation.ConfirmationText = text;
  });
  for (int i = 0; i < int(answers.size()); ++i) {
    // The last answer stands out. With {"No", "Yes"}, "Yes" gets the primary look and raises 1,
    // while "No" raises 0.
    bool isLast = i + 1 == int(answers.size());
    Button& button = AddButton(row, answers[i], isLast ? ButtonLook::Primary : ButtonLook::Quiet);
    button.Frame().Grow();
    button.OnClick.Add(made, "Confirm", i);
    made.Buttons.emplace_back(button);
  }
  overlay.Owner().SetActive(false);
  return made;
}

}  // namespace Mokura
