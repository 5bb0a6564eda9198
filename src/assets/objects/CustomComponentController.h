#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "assets/objects/UserObjectInfo.h"
#include "assets/package/MokRecords.h"
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Mokura {

// An opened 3D object. The controller owns it: copy `sceneObjectData`, an inactive template, and don't
// destroy it.
struct LoadedCustomObject {
  Ref<SceneObject> sceneObjectData;
  std::shared_ptr<LoadedMokData> mokData;  // without the model file and the pictures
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
  // The icon of a user's object, for its button in the object library; without an address the one that lies
  // in its package. While it is on its way, the image asked for last gets it. `onFinish` doesn't run when
  // there is none.
  using OnImage = std::function<void(Image&)>;
  void DownloadButtonImage(const UserObjectInfoModel& data, Image& targetImage, OnImage onFinish);

  void Clear();  // ends all opened objects

  void OnComponentDestroyed() override { Clear(); }

 private:
  struct Package;

  Routine Open(std::string name, OnOpen onOpen, OnError onError, OnProgress onProgress, bool onlyLocal);
  void Build(const std::string& name, const Package& package);
  void WarnOfVersion(int version, const std::string& name);
  void Notify(const std::string& message);

  Routine DownloadIcon(UserObjectInfoModel data, OnImage onFinish);
  void KeepIcon(const UserObjectInfoModel& data, const Result<TexturePtr>& icon, const OnImage& onFinish);
  void ShowIcon(const std::string& id, const OnImage& onFinish);

  std::map<std::string, LoadedCustomObject> openedCustomObject_;
  std::set<std::string> checkedMokFiles_;  // whose version the user has been warned of
  std::map<std::string, UserObjectButtonModel> loadedUserInfoButtons_;
  std::map<std::string, Ref<Image>> buttonImageTargets_;
  std::set<std::string> iconsOnTheirWay_;
};

}  // namespace Mokura
