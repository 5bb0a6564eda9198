#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "assets/objects/CustomComponentController.h"
#include "backend/Fetcher.h"
#include "scene_objects/instances/CreationComponentManager.h"
#include "scene_objects/instances/CreationInstanceObject3D.h"

namespace Mokura {

// Makes the 3D objects. They come from users' packages or from the app's built-in bundles; see
// CustomComponentController and PredefinedObjects. All copies of one object share its meshes and materials.
class Object3DManager : public CreationManagerOf<CreationInstanceObject3D, Object3DData> {
 public:
  Wired<SceneObject> object3DHolder{"object3DHolder"};  // their parent
  bool showsMissingObjects = false;  // as boxes with a warning sign; else nothing stands in their places

  void Constructor(SceneProjectDataManager& dataManager, CustomComponentController& customCompController,
                   Ref<IEditorHub> creationManager);

  // `OnFinished` is called for each object that didn't exist yet, also when it can't be had. The handle ends
  // with the last one. Without a holder they go into the manager's own.
  RoutineHandle LoadData(const Records& data, std::function<void()> OnFinished, bool loadUniqueData,
                         const SceneInfoDataPtr& sceneInfoData, SceneObject* holder);
  // Copies a template that the user has picked. `onFinish` is called before this returns, if a project is
  // open.
  void Create(const SceneObject& objectTemplate, const ImportSettings& settings,
              const std::function<void(SceneObject&)>& onFinish);
  // Makes a built-in object available for `Create`; null when it can't be had.
  Routine LoadPredefineObject(std::string objectName, std::function<void()> onStartDownload,
                              Fetcher::OnProgress onProgress,
                              std::function<void(SceneObject*)> onFinished);

  Object3DManager() { progressShare = 0; }

 private:
  // A template on its way.
  struct Opening {
    Ref<SceneObject> source;
    std::string id;  // without the suffixes of placed objects
    bool isUnsupported = false;  // its package is of a newer version
    RoutineHandle routine;
  };
  using OpeningPtr = std::shared_ptr<Opening>;

  void SetUpNew(SceneObject& object) override;
  // The editor announces the object itself, once it has given it its properties.
  void AnnounceNew(SceneObject&) override {}
  Routine Prepare(RecordPtr record) override;
  SceneObject* Build(Object3DData& record, SceneObject& parent, size_t index) override;
  SceneObject& BuildErrorBox(const std::string& nameObject, SceneObject& parent, bool isUnsupported);

  Routine IELoadData(std::vector<RecordPtr> records, LoadSettings settings);
  OpeningPtr Open(const std::string& nameObject);
  Routine IEOpen(OpeningPtr opening, std::string nameObject);
  void ShowProgress(const std::string& nameObject) const;
  std::string NextSuffix();

  Ref<CustomComponentController> customCompController;
  Ref<IEditorHub> creationManager;
  std::map<std::string, OpeningPtr> openings_;  // by object id, while projects are loaded
  int madeCount_ = 0;
};

}  // namespace Mokura
