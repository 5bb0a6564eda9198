#pragma once
#include <memory>
#include <string>
#include <utility>

namespace Engine {
class Texture;
}

namespace Mokura {

// The address and hash of an image object's picture.
namespace ImageEditEvents {

struct SetImageHashEvent {
  std::string Hash;
};

struct SetImageUrlEvent {
  std::string Url;
};

}  // namespace ImageEditEvents

namespace ImageEvents {

struct ImageTextureLoaded {
  std::shared_ptr<Engine::Texture> texture;
};

}  // namespace ImageEvents

}  // namespace Mokura
