#pragma once
#include <string>
#include <utility>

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

}  // namespace Mokura
