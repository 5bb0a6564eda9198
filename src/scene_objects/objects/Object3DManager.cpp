/*
 * Brings 3D objects into a scene, from a project's records or from a picked template. For records,
 * each distinct `nameObject` gets one shared Opening in `openings_`, whose routine finds the
 * template in a package or among the built-in objects. IELoadData starts these together, Prepare
 * waits for the one a record needs, and Build copies its source or puts up a warning box. Create
 * bypasses the openings, as its caller already has the template.
 */
#include "scene_objects/objects/Object3DManager.h"

#include <algorithm>
#include <cstring>

#include "core/events/ProjectEvents.h"
#include "core/events/UIEvents.h"
#include "core/project/NameUtility.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/IPopupLayer.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/render/MeshLevels.h"
#include "engine/render/Renderer.h"
#include "engine/scene/App.h"
#include "scene_objects/objects/PredefinedObjects.h"

namespace Mokura {

namespace {

bool IsMarkerScanner(App& app) { return app.ActiveScene().Name() == AppScenes::Scanner; }

}  // namespace

void Object3DManager::Constructor(SceneProjectDataManager& dataManager, CustomComponentController& controller,
                                  Ref<IEditorHub> hub) {
  CreationComponentManager::Constructor(dataManager);
  customCompController = controller;
  creationManager = hub;
}

// --- Objects of a project

RoutineHandle Object3DManager::LoadData(const Records& data, std::function<void()> OnFinished,
                                        bool loadUniqueData, const SceneInfoDataPtr& sceneInfoData,
                                        SceneObject* holder) {
  LoadSettings settings{loadUniqueData, sceneInfoData, holder ? holder : object3DHolder.Get(),
                        std::move(OnFinished)};
  // The records are copied and the settings moved into the routine, because it goes on after this
  // call has returned and `data` may be gone by then.
  return StartRoutine(IELoadData({data.begin(), data.end()}, std::move(settings)));
}

Routine Object3DManager::IELoadData(std::vector<RecordPtr> records, LoadSettings settings) {
  // All that the scene needs is on its way before the first object is waited for.
  for (const RecordPtr& record : records) {
    // Records whose object is already loaded need no template. Several with the same name share
    // one opening.
    if (!FindLoaded(*record, settings)) Open(record->nameObject);
  }
  co_await IELoad(records, settings);
  // Drops what has ended, so that a later load tries a failed object again. Openings still running
  // stay, since another load may be waiting for them.
  std::erase_if(openings_, [](auto& entry) { return !entry.second->routine.IsRunning(); });
  if (IsMarkerScanner(GetApp())) co_return;
  if (auto* popups = GetApp().Bindings().Find<IPopupLayer>()) popups->HideProgress();
}

Object3DManager::OpeningPtr Object3DManager::Open(const std::string& nameObject) {
  // A new name gets an empty pointer here, which tells it from one that is already being opened.
  OpeningPtr& opening = openings_[nameObject];
  if (!opening) {
    opening = std::make_shared<Opening>();
    opening->routine = StartRoutine(IEOpen(opening, nameObject));
  }
  return opening;
}

// Built-in objects may be kept as packages too; those that the device has as bundles aren't looked for
// elsewhere.
Routine Object3DManager::IEOpen(OpeningPtr opening, std::string nameObject) {
  auto& predefined = GetApp().Service<PredefinedObjects>();
  std::string itemId = NameUtility::GetItemID(nameObject);
  // An object that is on the device and isn't a package by its name skips this step. Any other is
  // tried as a package first.
  if (NameUtility::isMokObject(nameObject) || !predefined.IsOnDevice(itemId)) {
    opening->id = NameUtility::ExtractInventoryId(nameObject);
    // The callbacks share ownership of the opening, so it stays valid for them even when its entry
    // has left the map.
    auto onOpen = [opening](const LoadedCustomObject& object) { opening->source = object.sceneObjectData; };
    auto onError = [opening, nameObject](const std::string& message) {
      // The text must match exactly: with any other message Build shows the box for a missing
      // object instead of the one for a newer version.
      opening->isUnsupported = message == "Unsupported Model Version";
      Logger::Warning("no package for \"" + nameObject + "\": " + message);
    };
    auto onProgress = [this, nameObject](float progress) {
      if (!IsMarkerScanner(GetApp())) return;
      Raise(ProjectEvents::PlacingObjectARProgress(progress, NameUtility::DisplayName(nameObject)));
    };
    co_await EndOf(customCompController->OpenMokFromId(opening->id, onOpen, onError, onProgress));
  }
  // Reached without a package, or after one failed. The id changes as well, because Build names
  // the copies after it. If nothing is found here either, `source` stays null and Build deals with
  // that.
  if (!opening->source) {
    opening->id = itemId;
    co_await predefined.Load(itemId);
    opening->source = predefined.Find(itemId);
  }
  if (!opening->source) co_return;
  // Done on the template, whose meshes the copies share, so once per opening and not for each
  // object placed.
  for (Renderer* renderer : opening->source->GetComponentsInChildren<Renderer>(true)) {
    if (const Mesh* mesh = renderer->PickedMesh()) MeshLevels::Prepare(*mesh);
  }
}

Routine Object3DManager::Prepare(RecordPtr record) {
  co_await MokuraUtility::WaitForStableFps();
  Raise(UIEvents::ShowHideLoaderPanel(false));
  ShowProgress(record->nameObject);
  // Normally joins the routine that IELoadData has started, and so waits only for what is left of
  // it.
  co_await EndOf(Open(record->nameObject)->routine);
}

void Object3DManager::ShowProgress(const std::string& nameObject) const {
  auto& waiting = GameStatic::listObjectToPlace;
  if (!waiting) waiting.emplace();
  // Takes out one entry per object: with "a", "a", "b" in the list, two copies of "a" are reported
  // separately, and a third raises nothing.
  auto place = std::find(waiting->begin(), waiting->end(), nameObject);
  if (place == waiting->end()) return;
  // Reports the position before it is raised: from 0 with three objects, the events carry 0, 1 and
  // 2.
  Raise(ProjectEvents::PlacingObjectProgress(NameUtility::DisplayName(nameObject), GameStatic::placingPos++,
                                             GameStatic::totalObjectToPlace));
  waiting->erase(place);
}

SceneObject* Object3DManager::Build(Object3DData& record, SceneObject& parent, size_t) {
  // Prepare has waited for this opening, so here it is just looked up again.
  const Opening& opening = *Open(record.nameObject);
  if (!opening.source) {
    Logger::Error("The object \"" + record.nameObject + "\" can't be shown");
    return showsMissingObjects ? &BuildErrorBox(record.nameObject, parent, opening.isUnsupported) : nullptr;
  }
  SceneObject& object = Instantiate(*opening.source, &parent);
  object.SetName(opening.id + NextSuffix());
  // Keeps the id without the suffix, which can't be told from the object's name alone.
  object.GetOrAddComponent<ComponentMetaData>().metaData.originalName = opening.id;
  if (object.ChildCount() > 0) object.Child(0)->SetActive(true);
  return &object;
}

SceneObject& Object3DManager::BuildErrorBox(const std::string& nameObject, SceneObject& parent,
                                            bool isUnsupported) {
  SceneObject& box =
      Instantiate(*GetApp().LoadTemplate(isUnsupported ? "Error505Box" : "Error404Box"), &parent);
  // Carries the record's full name, without a new suffix, so the box still tells which object it
  // stands for.
  box.SetName(nameObject);
  box.GetOrAddComponent<ComponentMetaData>().metaData.originalName = nameObject;
  return box;
}

std::string Object3DManager::NextSuffix() {
  // The editor's hub hands out the numbers if there is one. The manager's own count rises before
  // use, so it starts at 1.
  return creationManager ? creationManager->NextIdCreation() : Numbered("_id", ++madeCount_);
}

// --- New objects

void Object3DManager::Create(const SceneObject& objectTemplate, const ImportSettings& settings,
                             const std::function<void(SceneObject&)>& onFinish) {
  SceneObject& object = CreateFrom(objectTemplate, object3DHolder.Get(), settings);
  // Without an open project the copy still exists, but its activity isn't set and `onFinish` isn't
  // called.
  auto project = dataManager->GetProjectScene();
  if (!project) return;
  // An object made for another scene file than the current one stays hidden.
  object.SetActive(project->currentSceneFileId == settings.SceneFileId);
  if (onFinish) onFinish(object);
}

void Object3DManager::SetUpNew(SceneObject& object) {
  std::string id = object.Name();
  // A copy's name may end in this mark, which isn't part of the id: "chair(Clone)" has 12
  // characters, less 7 leaves "chair".
  if (id.ends_with("(Clone)")) id.resize(id.size() - strlen("(Clone)"));
  object.GetOrAddComponent<ComponentMetaData>().metaData.originalName = id;
  object.SetLocalScale(Vec3(2));
  if (object.ChildCount() > 0) object.Child(0)->SetActive(true);
}

Routine Object3DManager::LoadPredefineObject(std::string objectName, std::function<void()> onStartDownload,
                                             Fetcher::OnProgress onProgress,
                                             std::function<void(SceneObject*)> onFinished) {
  auto& predefined = GetApp().Service<PredefinedObjects>();
  co_await predefined.Load(objectName, onStartDownload, onProgress);
  // Called after failures too, then with null. An object loaded earlier gets here without
  // `onStartDownload`.
  if (onFinished) onFinished(predefined.Find(objectName));
}

}  // namespace Mokura
