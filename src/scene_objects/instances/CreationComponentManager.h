#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/project/ComponentMetaData.h"
#include "core/project/RecordList.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/data/Crypto.h"
#include "scene_objects/instances/SceneObjectCreationExtension.h"

namespace Mokura {

// Makes the placed objects of one kind: single ones for the editor, and those of a project's scenes from
// their records. Each app scene that shows projects has one manager for each kind. A kind derives from
// CreationManagerOf.
class CreationComponentManager : public Component {
 public:
  // One new object, as the editor wants it.
  struct ImportSettings {
    bool CalculateColliderBoundaries = true;              // it shall stand on `Position`
    Vec3 Position{0};                                     // in the world
    float Turn = 0;                                       // degrees, about the upright axis
    std::string SceneFileId;                              // empty: it belongs to no project
    std::optional<ComponentMetaData::MetaData> MetaData;  // alias and uid instead of new ones
  };

  // A manager with a `Constructor` of its own calls this one.
  void Constructor(SceneProjectDataManager& dataManager) { this->dataManager = dataManager; }
  // A project is about to be loaded: none of its objects exists yet.
  void ResetLoadedUniqueObjects() { loadDataUniqueObjects.clear(); }

 protected:
  // Where loaded objects go.
  struct LoadSettings {
    bool loadUniqueData = true;  // objects with the same uid are one object, which several scenes share
    SceneInfoDataPtr scene;      // null: they belong to no project
    Ref<SceneObject> parent;
    std::function<void()> onMade = {};  // after each object that didn't exist yet, also when it can't be made
  };

  // --- What kinds differ in
  virtual CreationInstance& AddInstance(SceneObject& object, const SceneInfoDataPtr& scene) = 0;
  // A new object of `Create`, before it is measured, named and recorded.
  virtual void SetUpNew(SceneObject&) {}
  virtual void Place(SceneObject& object, const Instantiable& record);
  virtual void AnnounceNew(SceneObject& object) { AnnounceLoaded(object); }
  virtual void AnnounceLoaded(SceneObject& object);  // raises CreateObjectEvent
  // New objects are lifted until their foot is on the point, wherever their origin is.
  bool standsOnGround = true;
  // The loop reports progress up to this value; 0: it reports none.
  float progressShare = 1;
  // Thousands would stop the picture if they came at once.
  static constexpr size_t objectsInAFrame = 300;

  SceneObject& CreateFrom(const SceneObject& objectTemplate, SceneObject* parent,
                          const ImportSettings& settings);

  // The loop's work on each record.
  SceneObject* FindLoaded(const Instantiable& record, const LoadSettings& settings) const;
  void AddLoaded(SceneObject& object, const Instantiable& record, const LoadSettings& settings);
  void JoinScene(SceneObject& object, bool isNew, const LoadSettings& settings);
  void ReportProgress(size_t index, size_t count) const;

  static std::string Numbered(const std::string& name, size_t number);  // "Img_", 7: "Img_007"

  Ref<SceneProjectDataManager> dataManager;
  std::unordered_map<std::string, Ref<SceneObject>> loadDataUniqueObjects;  // by uid
};

// A kind's manager. `Build` is all that it must have:
//
//   class ImageManager : public CreationManagerOf<CreationInstanceImage, ImageObjectData> {
//     void LoadData(const Records& images, ...) { Load(images, {loadUniqueData, scene, parent}); }
//     SceneObject* Build(ImageObjectData& record, SceneObject& parent, size_t index) override { ... }
template <class Instance, class Record>
class CreationManagerOf : public CreationComponentManager {
 public:
  using Records = RecordList<Record>;
  using RecordPtr = std::shared_ptr<Record>;

 protected:
  // Makes the object for a record, which has a uid by now, and gives it its looks without raising edit
  // events. The loop places it, hides it until its scene is shown, and gives it metadata and instance. Null:
  // the record stays without an object.
  virtual SceneObject* Build(Record& record, SceneObject& parent, size_t index) = 0;
  // Fetches what `Build` needs. Of a kind that doesn't wait, the first hundreds are there when `Load`
  // returns.
  virtual Routine Prepare(RecordPtr) { co_return; }

  // In the order of the records. The handle ends with the last one.
  RoutineHandle Load(const Records& records, LoadSettings settings) {
    return StartRoutine(IELoad({records.begin(), records.end()}, std::move(settings)));
  }
  Routine IELoad(std::vector<RecordPtr> records, LoadSettings settings) {
    for (size_t i = 0; i < records.size(); ++i) {
      Ref<SceneObject> object = FindLoaded(*records[i], settings);
      bool isNew = !object;
      if (isNew) {
        co_await Prepare(records[i]);
        object = MakeObject(*records[i], settings, i);
        if (settings.onMade) settings.onMade();
      }
      if (object) JoinScene(*object, isNew, settings);
      ReportProgress(i, records.size());
      if (i % objectsInAFrame == objectsInAFrame - 1) co_await NextFrame();
    }
  }

  CreationInstance& AddInstance(SceneObject& object, const SceneInfoDataPtr& scene) override {
    return SceneObjectCreationExtension::AddCreationToScene<Instance>(object, scene, *dataManager);
  }

 private:
  SceneObject* MakeObject(Record& record, const LoadSettings& settings, size_t index) {
    if (record.uid.empty()) record.uid = NewGuid();  // saved with the project from now on
    if (!settings.parent) return nullptr;
    SceneObject* object = Build(record, *settings.parent, index);
    if (object) AddLoaded(*object, record, settings);
    return object;
  }
};

}  // namespace Mokura
