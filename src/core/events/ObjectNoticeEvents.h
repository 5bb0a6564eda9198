#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

namespace Engine {
class Texture;
}

namespace Mokura {

class CreationInstanceVideo;

// Notices of 3D objects.
namespace Object3DEvents {

struct ComponentDownloaded {
  std::string ComponentId;
  int64_t Size;
};

struct ObjectCreated {
  std::string ObjectOriginId;
};

struct ObjectDestroyed {
  std::string ObjectOriginId;
};

}  // namespace Object3DEvents

// Notices of image objects.
namespace ImageEvents {

struct ImageTextureLoaded {
  std::shared_ptr<Engine::Texture> texture;
};

}  // namespace ImageEvents

// Notices of text objects.
namespace TextEvents {

struct TextRecalculated {};

}  // namespace TextEvents

// Notices of video objects.
namespace VideoEvents {

struct VideoDestroyed {
  CreationInstanceVideo* CreationInstanceVideo;
};

}  // namespace VideoEvents

}  // namespace Mokura
