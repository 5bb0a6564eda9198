/*
 * Shows and hides the loading panel as project events come in, and writes the progress on it. Show
 * and Hide both work with a delay, and each stops the other's waiting routine, so the later
 * request counts. A hide ends in FadeOut, which switches the panel off once its alpha has reached
 * 0.
 */
#include "loading/LoadingProject.h"

#include "core/events/EventManager.h"
#include "core/state/NativeBridge.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/text/RichText.h"

namespace Mokura {

namespace {

constexpr float fadeSeconds = 0.25f;

}  // namespace

void LoadingProject::OnFirstFrame() {
  // The panel is there from the first frame, without the delay that Show has.
  loadingPanel->SetActive(true);
  Listen(*this, &LoadingProject::OnPlacingObjectTriggered);
  Listen(*this, &LoadingProject::OnLoadingFinished);
  Listen(*this, &LoadingProject::OnFinishLoadProjectTriggered);
  Listen(*this, &LoadingProject::OpenLoadingPopupTriggered);
  Listen(*this, &LoadingProject::CloseLoadingPopupTriggered);
}

void LoadingProject::OnPlacingObjectTriggered(const ProjectEvents::PlacingObjectProgress& e) {
  bool isLast = e.posObject < 0;  // all are placed
  // The preview asset counts as one more: 4 objects and a preview make 5. The last event leaves
  // the total alone, so its text reads "Placing 5 of 5".
  if (!isLast) totalObject = e.totalObject + HasPreviewAsset();
  if (_progressPlacingObject) {
    int position = isLast ? totalObject : e.posObject;
    _progressPlacingObject->text =
        "Placing " + std::to_string(position) + " of " + std::to_string(totalObject);
  }
  if (_nameObject) _nameObject->text = WithoutTags(e.nameObject);
}

void LoadingProject::OnLoadingFinished(const ProjectEvents::PlacingObjectFinished& e) {
  if (e.Progress >= 1) Hide();
}

void LoadingProject::OnFinishLoadProjectTriggered(const BuildModeEvents::FinishLoadProjectEvent&) { Hide(); }

void LoadingProject::OpenLoadingPopupTriggered(const ProjectEvents::OpenLoadingPopup&) {
  Logger::Info("OpenLoadingPopupTriggered");
  Show();
}

void LoadingProject::CloseLoadingPopupTriggered(const ProjectEvents::CloseLoadingPopup&) { Hide(); }

void LoadingProject::BackButton() { NativeBridge::BackToNativeBridge(); }

void LoadingProject::Show() {
  hide_.Stop();
  // If Hide stops this within the half second, the panel never appears, which spares short work a
  // flash.
  show_ = After(0.5, [this] {
    // A fade still under way would go on lowering the alpha and then switch off the panel just
    // shown. A finished one has left the alpha at 0, hence the 1 below.
    fade_->Kill();
    loadingPanel->GetOrAddComponent<CanvasGroup>().alpha = 1;
    loadingPanel->SetActive(true);
  });
}

void LoadingProject::Hide() {
  // As long as the preferences hold "previewAsset", no event hides the panel. A hide already
  // waiting isn't started again, so several closing events in a row don't put off the end.
  if (HasPreviewAsset() || hide_.IsRunning()) return;
  show_.Stop();
  // Waits 0.75 seconds and then fades for 0.25.
  hide_ = After(1 - fadeSeconds, [this] { FadeOut(); });  // a second later it has gone
}

void LoadingProject::FadeOut() {
  auto& group = loadingPanel->GetOrAddComponent<CanvasGroup>();
  fade_ = Tween::Between(group, 1.0f, 0.0f, fadeSeconds, [&group](float alpha) {
            group.alpha = alpha;
          }).OnComplete([this] { loadingPanel->SetActive(false); });
}

bool LoadingProject::HasPreviewAsset() const { return GetApp().Service<Preferences>().Has("previewAsset"); }

}  // namespace Mokura
