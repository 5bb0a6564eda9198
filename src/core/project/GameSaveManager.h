#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/project/Instantiable.h"
#include "core/project/RecordList.h"

namespace Mokura {

// One project scene as it is saved: its surroundings and the records of its objects, by kind. The records are
// shared: the file in memory, the model and a running save hold the same ones.
struct GameSaveManager {
  int FileVersion = 1;
  std::string BuildMode = "0";  // "1": written by the single-scene editor
  // 3D objects of the oldest files, one entry of each list for an object; converted when a project is loaded.
  std::vector<VectorValue> positionObject, rotationObject, sizeObject;
  std::vector<std::string> materialNameObject, nameObject, aliasName, uid;
  std::string SaveTime;  // local, "yyyy-MM-dd HH:mm:ss"
  float dayTime = -1;    // -1: the scene has no landscape
  bool skyDome = true;
  int landscapePos = 7;
  bool IsBackgroundOverridden = false;
  Color cameraBackgroudColor{0, 0, 0, 0};
  Vec3 cameraPosition{0}, cameraTarget{0};  // used only when both are set
  RecordList<AnnotationData> annotationData;
  RecordList<WorldTextData> worldTextData;
  RecordList<ImageObjectData> imageData;
  RecordList<VideoObjectData> videoData;
  RecordList<AudioObjectData> audioData;
  RecordList<Object3DData> object3DData;

  RECORD_FIELDS(FileVersion, BuildMode, positionObject, rotationObject, sizeObject, materialNameObject,
                nameObject, aliasName, uid, SaveTime, dayTime, skyDome, landscapePos, IsBackgroundOverridden,
                cameraBackgroudColor, cameraPosition, cameraTarget, annotationData, worldTextData, imageData,
                videoData, audioData, object3DData)

  // A deep copy of everything but `FileVersion` and `BuildMode`.
  void CopyFrom(const GameSaveManager& data);

  // Kinds are searched in this order: annotations, texts, images, videos, 3D objects, audio.
  InstantiablePtr GetObjectWithUID(const std::string& uid) const;
  void RemoveObjectWithUID(const std::string& uid);
  std::vector<InstantiablePtr> GetAllInstantiables() const;

  // Takes the place of the record with the same uid, or comes last.
  void SetAnnotationData(std::shared_ptr<AnnotationData> record) { annotationData.Set(std::move(record)); }
  void SetTextData(std::shared_ptr<WorldTextData> record) { worldTextData.Set(std::move(record)); }
  void SetImageData(std::shared_ptr<ImageObjectData> record) { imageData.Set(std::move(record)); }
  void SetVideoData(std::shared_ptr<VideoObjectData> record) { videoData.Set(std::move(record)); }
  void SetObject3DData(std::shared_ptr<Object3DData> record) { object3DData.Set(std::move(record)); }
  void SetAudioData(std::shared_ptr<AudioObjectData> record) { audioData.Set(std::move(record)); }
  // The same for a record whose kind the caller doesn't know.
  void SetRecord(const InstantiablePtr& record);
};
using GameSaveManagerPtr = std::shared_ptr<GameSaveManager>;

}  // namespace Mokura
