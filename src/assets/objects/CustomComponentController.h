#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "assets/package/MokRecords.h"
#include "engine/scene/SceneObject.h"

// An opened 3D object. The controller owns it: copy `sceneObjectData`, an inactive template, and don't
// destroy it.
struct LoadedCustomObject {
  Ref<SceneObject> sceneObjectData;
  std::shared_ptr<FileAccessor::LoadedMokData> mokData;  // without the model file and the pictures
};

struct OpenMokSettings {
  bool ForceLocalData = false;  // only the device's file
};

// Opens user-made and public 3D objects by their id: from memory, from the device, else from the object
// storage. One in each app scene that shows objects.
class CustomComponentController : public Component {
 public:
  using OnOpen = std::function<void(const LoadedCustomObject&)>;
  using OnError = std::function<void(const std::string&)>;
  using OnProgress = std::function<void(float)>;  // 0 to 1, of a download

  // One of the first two callbacks runs, once; for an object that is open already before this returns. The
  // handle ends after that. Any callback may be empty.
  RoutineHandle OpenMokFromId(const std::string& mokObjectId, OnOpen onOpen, OnError onError = {},
                              OnProgress onProgress = {}, const OpenMokSettings& settings = {});
  bool IsLocalDataExist(const std::string& fileName) const;  // whether the device has the package
};
