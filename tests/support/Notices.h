/*
 * Stands in for the popup layer: ShowNotice() appends each message to `shown`, in order and with
 * repeats, while the spinner, progress and popup calls do nothing and HasHiddenProgress() answers
 * false.
 */
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/state/IPopupLayer.h"

namespace Mokura {

// Remembers the notices that a user would see.
struct Notices : IPopupLayer {
  void ShowSpinner(float, float, const std::string&, bool) override {}
  void HideSpinner() override {}
  void ShowProgress(const std::string&, LoadingType, std::function<void()>) override {}
  void SetProgress(float, const std::string&) override {}
  void HideProgress() override {}
  bool HasHiddenProgress() const override { return false; }
  void ShowNotice(const std::string& message) override { shown.push_back(message); }
  void HidePopup() override {}
  std::vector<std::string> shown;
};

}  // namespace Mokura
