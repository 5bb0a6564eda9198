/*
 * Shows a spinner or a progress popup and returns a Subscription that hides it again; if the app
 * has no popup layer bound, both functions show nothing.
 */
#include "core/utilities/ShowBusy.h"

#include "core/state/IPopupLayer.h"
#include "engine/scene/App.h"

namespace Mokura {

Subscription ShowBusy(const std::string& text) {
  Ref<IPopupLayer> popups = App::Current().Bindings().Find<IPopupLayer>();
  if (popups) popups->ShowSpinner(0, 0, text, true);
  return Subscription([popups] {
    // Checked again, because the reference may be empty by the time this runs.
    if (popups) popups->HideSpinner();
  });
}

Subscription ShowWaiting(const std::string& text, std::function<void()> cancel) {
  Ref<IPopupLayer> popups = App::Current().Bindings().Find<IPopupLayer>();
  if (popups) popups->ShowProgress(text, IPopupLayer::LoadingType::Spinner, std::move(cancel));
  return Subscription([popups] {
    if (popups) popups->HideProgress();
  });
}

}  // namespace Mokura
