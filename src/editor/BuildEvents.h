#pragma once
#include <string>

namespace Mokura {

class CreationInstance;

namespace BuildModeEvents {

// A picture was chosen for the image that is being made or edited.
struct Create2DItemTemplate {
  std::string url;
};

struct FinishLoadAsset {
  std::string message;
};

struct RemoveCreationFromSceneEvent {
  CreationInstance* Creation;
  std::string SceneFileId;
};

}  // namespace BuildModeEvents

// What the page for sharing asks for.
namespace ShareEvents {

struct CaptureOrRecordEvent {
  bool IsCapture;  // a picture, else a video
};

struct AddOrRemoveThumbnailEvent {
  bool IsAdd;
};

struct GenerateQREvent {};

}  // namespace ShareEvents

}  // namespace Mokura
