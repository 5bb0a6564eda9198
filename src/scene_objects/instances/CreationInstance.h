#pragma once
#include <functional>
#include <string>
#include <tuple>
#include <vector>

#include "core/events/EventManager.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/events/TransformEvents.h"
#include "core/project/ComponentMetaData.h"
#include "core/project/PlacedObject.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/events/Reactive.h"
#include "scene_objects/instances/Motions.h"
#include "scene_objects/instances/ObjectFader.h"

namespace Mokura {

// Makes a scene object one of a project's placed objects. One object serves all scenes that hold it; each
// scene keeps its own record of it. When the scene changes, the instance brings the object to the state of
// its record there, or hides it; when the user edits the object, it writes the state back. It ends the object
// when no scene holds it any more.
//
// Each kind of object has its own subclass; most derive from CreationInstanceOf.
class CreationInstance : public Component, public PlacedObject {
 public:
  static constexpr float transitionSeconds = 0.35f;
  static constexpr float fadeInSeconds = 1;  // of pictures, videos and texts that come into view

  Reactive<bool> IsHidden;  // in the current scene

  // From now on it follows the project's scenes.
  void Init(SceneProjectDataManager& dataManager);
  // The object was made from a record: it writes nothing before it has shown a scene.
  void WaitForScene() { *isWaitingForScene_ = true; }

  ComponentMetaData* GetComponentMetaData();  // made with a new uid when there is none; null after its end
  std::string GetUID() override;
  std::string GetAliasName();
  ObjectFader& Fader();

  void UpdateSceneData(const SceneInfoDataPtr& scene) override;
  void UpdateSceneData(const std::string& sceneFileId);
  void UpdateObjectProperties(const SceneInfoDataPtr& previousScene, const SceneInfoDataPtr& scene,
                              bool isImmediate) override;
  void UpdateObjectProperties(const std::string& sceneFileId, bool isImmediate);

  // The user's own switch. With `updateSceneData` the object fades and its record is changed.
  void SetHidden(bool isHidden, bool updateSceneData);
  // The editor has taken the object out of the scene.
  void MarkDeleted(const std::string& sceneFileId);

  virtual void FadeObjectInvisible(bool isImmediate);
  void FadeObjectVisible(bool isImmediate) override;
  Subscription PoseFor(const SceneInfoDataPtr& scene) override;
  void FadeTo(float alpha, float duration, float delay = 0, Ease ease = Ease::Linear,
              std::function<void()> onComplete = {});
  bool IsTweening() const { return *isTweening_; }  // it fades on the way to a scene
  // In its scene at once, however far its way still is: somebody is about to put it elsewhere.
  void Arrive();
  Tween Move(Motions::Kind kind, Vec3 vector, bool isRelative, float seconds) {
    return motions_->Begin(kind, *this, vector, isRelative, seconds);
  }
  // In the current scene, and not hidden there.
  bool IsShown() const { return *presence_ == Presence::Shown && !*isWaitingForScene_; }

  // Write the object into that scene's record of it: with its state there, or only what all scenes share.
  void OnUpdateTargetScene(const SceneInfoDataPtr& scene) { Write(scene, true); }
  void OnUpdatePersistentData(const SceneInfoDataPtr& scene) { Write(scene, false); }

  void OnComponentCreated() override;

 protected:
  virtual int VisibleLayer() const { return Layer::Default; }
  // It comes into a scene slowly, and not only as fast as things glide.
  virtual bool FadesInSlowly(const Instantiable& /*record*/) const { return false; }
  virtual void WritePlacement(Instantiable& record) const;

  void Place(const Instantiable& record, bool isImmediate);
  void Glide(Motions::Kind kind, Vec3 to);  // unless something else moves it across the scenes
  void Add(Tween tween) { tweens->push_back(std::move(tween)); }  // part of the transition to a scene
  void ClearTweens();
  // Tag, layer and first child, which holds the object's looks.
  void SetLook(bool isVisible);
  SceneProjectDataManager* DataManager() const { return (*dataManager).Get(); }
  SceneInfoDataPtr CurrentScene() const;  // of its project

  // The object writes itself into the current scene after each such event.
  template <class... Edits>
  void WriteAfter() {
    (Listen(*this, &CreationInstance::OnEdited<Edits>), ...);
  }

 private:
  enum class Presence { Shown, Hidden, Absent };

  // For kinds that have records; see CreationInstanceOf.
  virtual bool HasRecords() const { return false; }
  virtual InstantiablePtr NewRecord() const { return nullptr; }
  virtual InstantiablePtr FindRecord(const GameSaveManager& /*scene*/, const std::string& /*uid*/) const {
    return nullptr;
  }
  // `before`: what the object wrote then; only what has changed since is written. Null: all is.
  virtual void WriteSharedFields(Instantiable& /*record*/, const Instantiable* /*before*/) {}
  virtual void WriteStateFields(Instantiable& /*record*/) {}
  virtual void ApplyRecord(const Instantiable& /*record*/, bool /*isImmediate*/) {}

  template <class Edit>
  void OnEdited(const Edit&) {
    UpdateSceneData(CurrentScene());
  }
  template <class Transformation>
  void OnTransformed(const Transformation&) {
    WriteTransformation();
  }
  void WriteTransformation();
  void OnCurrentSceneSet(const CurrentSceneSetEvent& event);
  void WatchOwners();
  SceneInfoDataPtr FindScene(const std::string& fileId) const;  // of its project
  bool Owns(const SceneInfoDataPtr& scene) const;
  void Show(const SceneInfoDataPtr& previousScene, const Instantiable* record, bool isImmediate);
  void TakeOn(const Instantiable& record, bool isImmediate);
  void FadeForScene(float alpha, float duration);
  void SetTweening(bool isTweening);
  void Write(const SceneInfoDataPtr& scene, bool withState);
  void WriteShared(Instantiable& record, const Instantiable* before);
  bool IsPreviewed() const { return DataManager() && DataManager()->isPreviewing; }
  InstantiablePtr SharedNow();
  InstantiablePtr RecordIn(const SceneInfoDataPtr& scene);
  InstantiablePtr AnyRecord();
  bool HasStateToWrite() const;
  bool HasMoved() const { return Owner().PlacementVersion() != *writtenPlacement_; }
  void RememberPlacement() { *writtenPlacement_ = Owner().PlacementVersion(); }

  Ref<ComponentMetaData> componentMetaData;
  Ref<ObjectFader> objectFader;
  // These belong to one life: a copied object is on its own until its `Init`.
  PerLife<Ref<SceneProjectDataManager>> dataManager;
  PerLife<SceneInfoDataPtr> currentSceneInfoData;
  PerLife<Presence> presence_;
  PerLife<bool> isLookHidden_;
  PerLife<bool> isTweening_;
  PerLife<bool> isWaitingForScene_;
  PerLife<size_t> watchedOwnerCount_;
  PerLife<uint32_t> writtenPlacement_;      // the version that the shown scene's record has
  PerLife<InstantiablePtr> writtenShared_;  // what all scenes share, as the records had it last
  PerLife<std::vector<Tween>> tweens;
  PerLife<Motions> motions_;
  RoutineHandle ownerWatch_;
};

// The scene's records of one kind.
template <class Record>
const RecordList<Record>& RecordsOf(const GameSaveManager& scene) {
  return std::get<const RecordList<Record>&>(std::tie(scene.annotationData, scene.worldTextData,
                                                      scene.imageData, scene.videoData, scene.audioData,
                                                      scene.object3DData));
}

// Takes what an object shares with all its scenes into the record of one. Scenes may differ in it: they keep
// what they have until the user changes the object.
template <class Record>
class SharedFields {
 public:
  SharedFields(Record& record, const Record* before) : record_(record), before_(before) {}

  template <class T>
  void Set(T Record::*field, const T& value) {
    if (!before_ || before_->*field != value) record_.*field = value;
  }

 private:
  Record& record_;
  const Record* before_;
};

// A kind whose objects are kept as records of one class. Records keep every field that the kind doesn't
// write.
template <class Record>
class CreationInstanceOf : public CreationInstance {
 protected:
  // What all scenes share; uid and alias are written already.
  virtual void WriteShared(SharedFields<Record>) {}
  // What each scene has for itself; the placement is written already.
  virtual void WriteState(Record&) {}
  // Gives the object, which is visible already, the looks of a record, at once or in a transition.
  virtual void OnVisible(const Record& record, bool isImmediate) { Place(record, isImmediate); }

 private:
  bool HasRecords() const final { return true; }
  InstantiablePtr NewRecord() const final { return std::make_shared<Record>(); }
  InstantiablePtr FindRecord(const GameSaveManager& scene, const std::string& uid) const final {
    return RecordsOf<Record>(scene).Find(uid);
  }
  void WriteSharedFields(Instantiable& record, const Instantiable* before) final {
    WriteShared({dynamic_cast<Record&>(record), dynamic_cast<const Record*>(before)});
  }
  void WriteStateFields(Instantiable& record) final { WriteState(dynamic_cast<Record&>(record)); }
  void ApplyRecord(const Instantiable& record, bool isImmediate) final {
    OnVisible(dynamic_cast<const Record&>(record), isImmediate);
  }
};

}  // namespace Mokura
