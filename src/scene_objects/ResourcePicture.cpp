/*
 * Loads a PNG from the app's Images folder by its name, without folder or ending, and gives
 * callers a usable texture even when reading fails.
 */
#include "scene_objects/ResourcePicture.h"

#include "core/state/Resources.h"
#include "engine/base/Logger.h"
#include "engine/images/ReadPicture.h"

namespace Mokura {

TexturePtr LoadResourcePicture(const std::string& name) {
  Result<Picture> picture = ReadPicture(Resources::Path("Images/" + name + ".png"));
  if (!picture) Logger::Error(picture.Error());
  auto texture = std::make_shared<Texture>(picture.ValueOr(Picture(1, 1, Color::White)), name);
  texture->wrap = TextureWrap::Clamp;
  return texture;
}

}  // namespace Mokura
