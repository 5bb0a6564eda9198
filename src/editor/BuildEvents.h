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

// The user wants to be led through the editor.
struct ScreenGuideEvent {};

struct RemoveCreationFromSceneEvent {
  CreationInstance* Creation;
  std::string SceneFileId;
};

}  // namespace BuildModeEvents

}  // namespace Mokura
