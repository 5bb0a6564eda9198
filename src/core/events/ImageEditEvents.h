#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"

// The address and hash of an image object's picture.
namespace ImageEditEvents {

struct SetImageHashEvent : Qvx::Events::Event {
  std::string Hash;

  explicit SetImageHashEvent(std::string Hash) : Hash(std::move(Hash)) {}
};

struct SetImageUrlEvent : Qvx::Events::Event {
  std::string Url;

  explicit SetImageUrlEvent(std::string Url) : Url(std::move(Url)) {}
};

}  // namespace ImageEditEvents
