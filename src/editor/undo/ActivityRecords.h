#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/events/CreationTypes.h"
#include "core/project/EditorHub.h"
#include "engine/render/Texture.h"

namespace Mokura::Editor {

enum class ActivityType {
  Create,
  Delete,
  Transform,
  Annotation,
  WorldText,
  Video,
  Image,
  MetaData,
  AddToScene,
  RemoveFromScene,
  CreateScene,
  DeleteScene,
  DuplicateScene,
  MoveScene,
  SceneMetaData,
  BreakSceneLink,  // heads what replaced a shared object by a copy in one scene
  DuplicateToScene,
  Hide
};

// One object in the state to which undoing, or doing again, returns. The kinds of objects follow below.
struct ActivityRecord {
  // What a scene had recorded of the object then.
  struct SceneCopy {
    std::string SceneFileId;
    InstantiablePtr Record;
  };

  Ref<SceneObject> SelectedObject;
  std::string ObjectName;                   // of a 3D object: what it is loaded by
  Vec3 Position{0}, Rotation{0}, Scale{1};  // position and Euler angles in the world, the scale local
  ActivityType Activity = ActivityType::Create;
  Mokura::CreationType CreationType = Mokura::CreationType::Object;
  uint64_t InstanceID = 0;  // of the object; records follow it when the object is made anew
  std::string UID, AliasName;
  std::string SceneFileId;             // the scene in which it was done
  std::vector<SceneCopy> SceneCopies;  // of all scenes that show the object
  bool HasFailed = false;              // the object couldn't be had when it was wanted back

  virtual ~ActivityRecord() = default;
  InstantiablePtr CopyIn(const std::string& sceneFileId) const;  // null when the scene had none
};
using ActivityRecordPtr = std::shared_ptr<ActivityRecord>;
using ActivityGroup = std::vector<ActivityRecordPtr>;  // what one action of the user has done

struct WorldTextActivityRecord : ActivityRecord {
  std::string Text, Font;
  float Depth = 0;
  Color TextColor = Color::White;
};

struct AnnotationActivityRecord : ActivityRecord {
  std::string Text, Label;
  Color NativeColor = Color::Clear;
};

struct VideoActivityRecord : ActivityRecord {
  std::string Url;
  bool Loop = false, GreenScreen = false, Autoplay = false;
  float GreenScreenSensitivity = 0;
};

struct ImageActivityRecord : ActivityRecord {
  TexturePtr Texture;
  std::string imageURL, imageHash;
};

// One scene of the project; its place in the list is in its information.
struct SceneActivityRecord : ActivityRecord {
  Mokura::SceneMoveDirection SceneMoveDirection = Mokura::SceneMoveDirection::Left;
  SceneInfoDataPtr Scene;  // a copy with all its records, where the scene goes; else its information only
  TexturePtr Thumbnail;
};

}  // namespace Mokura::Editor
