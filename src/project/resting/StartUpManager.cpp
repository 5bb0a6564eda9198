/*
 * Takes a scene from its loading panel to a loaded project. The layout for the other kind of
 * device is destroyed on creation; then one routine waits for the copying of default data, fetches
 * the bundles if the device has none, has the editor load the current project and hides the panel.
 * When bundles are there but out of date, the update runs after the panel has gone, so it doesn't
 * hold up the user.
 */
#include "project/resting/StartUpManager.h"

#include "assets/objects/DefaultDataCopier.h"
#include "backend/Backend.h"
#include "backend/projects/CurrentProject.h"
#include "core/device/TabletDetector.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "project/resting/BuiltInBundles.h"

namespace Mokura {

void StartUpManager::OnComponentCreated() {
  bool isTablet = TabletDetector::TabletDevice();
  // A tablet keeps entry 0 and loses entry 1; a phone keeps 1 and loses 0.
  auto& shown = canvasMode[isTablet ? 0 : 1];
  auto& other = canvasMode[isTablet ? 1 : 0];
  if (shown) shown->SetActive(true);
  if (other) Destroy(*other);
}

Routine StartUpManager::IEStart() {
  if (LoadingBackButton) LoadingBackButton->SetActive(false);
  GameStatic::onPlay = true;
  FadePanel();
  co_await Until([] { return !DefaultDataCopier::IsCopyingDefaultData(); });
  auto& bundles = GetApp().Service<BuiltInBundles>();
  // This and EmptySlots() must come before Update(), since a complete update makes the device
  // count as up to date.
  bool isUpdateDue = bundles.IsUpdateDue();
  EmptySlots();
  ShowLoading("Loading assets");
  // Without a network the project is shown with what there is.
  if (!bundles.IsOnDevice()) {
    co_await bundles.Update();
    // The fetch has just been tried, so the one at the end would only repeat it.
    isUpdateDue = false;
  }

  ShowLoading("");
  GameStatic::onPlay = false;
  Ref<IEditorManager> editor = GetApp().FindComponent<IEditorManager>();
  if (editor) {
    // Set before LoadGame(), so that the wait below can't mistake a load that hasn't begun for one
    // that is done.
    editor->loadingData = true;
    editor->LoadGame(CurrentProject().ID);
    // Also true once the editor is gone, or the routine would wait forever.
    auto isLoaded = [editor] { return !editor || !editor->loadingData; };
    co_await Until(isLoaded);
  }
  loadingPanel->SetActive(false);
  if (isUpdateDue) co_await bundles.Update();
}

void StartUpManager::ShowLoading(const char* message) {
  if (loadingContent) loadingContent->text = message;
  if (LoadingAnimator && !GameStatic::LoadingType.empty()) LoadingAnimator->Play(GameStatic::LoadingType);
}

void StartUpManager::FadePanel() {
  Image* image = loadingPanel->GetComponent<Image>();
  if (!image) return;
  Tween::Between(*image, 1.0f, 0.75f, 1, [image](float alpha) { image->color.a = alpha; });
}

// When the app has another version now.
void StartUpManager::EmptySlots() {
  if (GetApp().Service<Preferences>().GetText("versionapp") == Settings::Text("appVersion")) return;
  std::string slots = Backend::Instance().saveDataPath + "slot";
  auto emptied = Files::Delete(slots);
  // The folder is made again only after a successful deletion, and one log line serves for either
  // failure.
  if (emptied) emptied = Files::MakeFolder(slots);
  if (!emptied) Logger::Error(emptied.Error());
}

}  // namespace Mokura
