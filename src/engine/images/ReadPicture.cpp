/*
 * Loads the whole file and decodes it under DecodePicture's default limit, passing on either
 * failure.
 */
#include "engine/images/ReadPicture.h"

#include "engine/storage/Files.h"

namespace Engine {

Result<Picture> ReadPicture(const std::string& file) {
  auto content = Files::Read(file);
  return content ? DecodePicture(*content) : content.AsFailure();
}

}  // namespace Engine
