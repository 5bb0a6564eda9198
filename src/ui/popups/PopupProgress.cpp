/*
 * Writes text and progress to both the ring and the bar and lets the type pick which is seen, so a
 * switch between them needs no new values. The cancel action also decides whether the button is
 * there and the veil catches touches.
 */
#include "ui/popups/PopupProgress.h"

namespace Mokura {

void PopupProgress::Show(const std::string& message, LoadingType type, std::function<void()> onCancel) {
  SetLoadingType(type);
  SetProgress(0, "");
  spinnerMessageText->text = barMessageText->text = message;
  // An empty onCancel keeps the former action, so showing the popup again doesn't take the button
  // away; Hide clears it.
  if (onCancel) onCancel_ = std::move(onCancel);
  cancelButton->Owner().SetActive(onCancel_ != nullptr);
  cancelButton->interactable = true;
  veil->catchesTouches = onCancel_ != nullptr;  // else a way back may lie behind
  Open();
}

void PopupProgress::Hide() {
  onCancel_ = nullptr;
  Close();
}

void PopupProgress::SetLoadingType(LoadingType type) {
  spinnerContainerPopup->Owner().SetActive(type == LoadingType::Spinner);
  barContainerPopup->Owner().SetActive(type == LoadingType::ProgressBar);
}

void PopupProgress::SetProgress(float progress, const std::string& message) {
  spinnerProgressImage->fillAmount = barProgressImage->fillAmount = progress;
  turningMark->SetActive(progress <= 0);
  if (!message.empty()) spinnerMessageText->text = barMessageText->text = message;
}

void PopupProgress::CancelButton_OnClick() {
  cancelButton->interactable = false;
  // Taken out before the call: it runs once at most, and may itself call Hide or Show.
  if (auto cancel = std::exchange(onCancel_, nullptr)) cancel();
}

}  // namespace Mokura
