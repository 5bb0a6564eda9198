#pragma once
#include <memory>
#include <vector>

#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
struct Sprite;
}  // namespace Engine

namespace Mokura {

enum class ImageCode { ARIcon };

struct OSBasedImage {
  std::shared_ptr<const Sprite> ImageSprite;
  ImageCode Code = ImageCode::ARIcon;
};

// Pictures that differ between platforms.
struct ImageData {
  std::vector<OSBasedImage> AndroidImages, IosImages;

  // From the Android list, which this platform shares.
  std::shared_ptr<const Sprite> GetImageByCode(ImageCode code) const {
    for (auto& image : AndroidImages) {
      if (image.Code == code) return image.ImageSprite;
    }
    return nullptr;
  }
};

}  // namespace Mokura
