// What happens when an object of the library was chosen.
#include <cstdio>

#include "backend/Backend.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/project/NameUtility.h"
#include "editor/library/ObjectLibrary.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "ui/menus/MenuIds.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Editor {

namespace {

using LoadingType = IPopupLayer::LoadingType;

// The verb tells whether the item already lies on the device: "Loading Chair" if it does,
// "Downloading Chair" if it must be fetched first.
std::string LoadingText(const std::string& label, const std::string& itemId) {
  return (Backend::Instance().checkLocalItemExist(itemId) ? "Loading " : "Downloading ") + label;
}

void ShowFailure(const std::string& label) {
  WidgetProxy::Root().ShowNotice("\"" + label +
                                 "\" can't be loaded now. Check your connection and try again.");
}

}  // namespace

// The total alone picks the unit, for both numbers, so that they can be compared: 200,000 of
// 4,000,000 gives "(0.2 MB/4.0 MB)". A total of exactly 1,000,000 doesn't count as large yet and
// reads "1000.0 KB".
std::string DownloadText(const std::string& label, const FetchProgress& progress) {
  bool isLarge = progress.total > 1'000'000;
  double unit = isLarge ? 1e6 : 1e3;
  const char* name = isLarge ? "MB" : "KB";
  char sizes[64];
  std::snprintf(sizes, sizeof sizes, "\n(%.1f %s/%.1f %s)", double(progress.received) / unit, name,
                double(progress.total) / unit, name);
  return "Downloading " + label + sizes;
}

// Built-in and users' objects both end here once they are loaded. The drawer is closed before the
// creation menu is opened, and the type comes last, so that the menu's label speaks of an object
// even if something else was placed before.
void ObjectLibrary::Announce(SceneObject& objectTemplate, const std::string& name) {
  Raise(MenuEvents::MenuCloseEvent{MenuIds::SimpleObjectDrawerMenu});
  Raise(BuildModeEvents::ObjectLibrarySelectedEvent{&objectTemplate});
  RecordPick(name);
  Raise(MenuEvents::MenuOpenEvent{MenuIds::CreationMenu});
  Raise(BuildModeEvents::ChangeCreationTypeEvent{CreationType::Object});
}

// --- Built-in objects

void ObjectLibrary::LoadPredefined(const std::string& name, const std::string& label, OnLoaded onLoaded) {
  // The callbacks hold copies of label and onLoaded, as they may run after this method has
  // returned.
  auto onStart = [label] {
    WidgetProxy::Root().ShowProgress("Downloading " + label, LoadingType::ProgressBar);
  };
  auto onProgress = [label](const FetchProgress& progress) {
    WidgetProxy::Root().SetProgress(progress.share, DownloadText(label, progress));
  };
  // The progress is hidden on failure too, and before onLoaded runs, which must expect null.
  auto onFinished = [onLoaded](SceneObject* objectTemplate) {
    WidgetProxy::Root().HideProgress();
    onLoaded(objectTemplate);
  };
  StartRoutine(object3DManager->LoadPredefineObject(name, onStart, onProgress, onFinished));
}

void ObjectLibrary::LoadTemplate(const std::string& name) {
  auto shown = loadedObjectButtons.find(name);
  // Without a button for this name there is no label to show, and nothing is loaded.
  if (shown == loadedObjectButtons.end()) return;
  std::string label = shown->second->TextInfo->text;
  LoadPredefined(name, label, [this, name, label](SceneObject* objectTemplate) {
    objectTemplate ? Announce(*objectTemplate, name) : ShowFailure(label);
  });
}

// Needs no button, unlike LoadTemplate: the label comes from the name itself. A failed load
// doesn't end in a notice but in a box that is announced in place of the object.
void ObjectLibrary::LoadTemplateFromDeeplink(const std::string& name) {
  LoadPredefined(name, NameUtility::DisplayName(name), [this, name](SceneObject* objectTemplate) {
    if (!objectTemplate) {
      // The box of an earlier failure goes first, so that at most one is kept. The new one stays
      // inactive and bears the requested name.
      if (errorBox_) Destroy(*errorBox_);
      errorBox_ = Instantiate(*GetApp().LoadTemplate("Error404Box"), &Owner());
      errorBox_->SetActive(false);
      errorBox_->SetName(name);
      objectTemplate = errorBox_.Get();
    }
    Announce(*objectTemplate, name);
  });
}

// --- Users' objects

void ObjectLibrary::OnClick_ObjectButton(ObjectButton& button, const UserObjectInfoModel& record) {
  const std::string label = button.TextInfo->text;
  WidgetProxy::Root().ShowProgress(LoadingText(label, record.Id), LoadingType::Spinner);
  button.SetDownloading(true);
  // Shared by success and failure. The button may be gone when the load ends, so its Ref is
  // tested, while the progress is hidden in either case.
  auto finish = [card = Ref(button)] {
    WidgetProxy::Root().HideProgress();
    if (card) card->SetDownloading(false);
  };
  auto onOpen = [this, finish](const LoadedCustomObject& loaded) {
    finish();
    Announce(*loaded.sceneObjectData, loaded.sceneObjectData->Name());
  };
  auto onError = [finish, label](const std::string&) {
    finish();
    ShowFailure(label);
  };
  auto onProgress = [card = Ref(button)](float progress) {
    WidgetProxy::Root().SetProgress(progress);
    if (card) card->DownloadProgress->fillAmount = progress;
  };
  customComponentController->OpenMokFromId(record.Id, onOpen, onError, onProgress);
}

void ObjectLibrary::LoadCustomComponentFromDeeplink(const std::string& itemId) {
  WidgetProxy::Root().ShowProgress(LoadingText(NameUtility::DisplayName(itemId), itemId),
                                   LoadingType::ProgressBar);
  auto onOpen = [this](const LoadedCustomObject& loaded) {
    WidgetProxy::Root().HideProgress();
    Announce(*loaded.sceneObjectData, loaded.sceneObjectData->Name());
  };
  // There is no button to reset here, and the message itself is logged and shown, where
  // OnClick_ObjectButton shows a general notice.
  auto onError = [](const std::string& message) {
    Logger::Error(message);
    Raise(MenuEvents::MenuCloseEvent{MenuIds::SimpleObjectDrawerMenu});
    WidgetProxy::Root().HideProgress();
    WidgetProxy::Root().ShowNotice(message);
  };
  auto onProgress = [](float progress) { WidgetProxy::Root().SetProgress(progress); };
  customComponentController->OpenMokFromId(itemId, onOpen, onError, onProgress);
}

// An empty id is ignored; for others isMokObject decides between the users' objects and the
// built-in ones.
void ObjectLibrary::LoadTemplateOnRequest(const BuildEvents::Create3DItemTemplate& event) {
  if (event.itemId.empty()) return;
  NameUtility::isMokObject(event.itemId) ? LoadCustomComponentFromDeeplink(event.itemId)
                                         : LoadTemplateFromDeeplink(event.itemId);
}

}  // namespace Mokura::Editor
