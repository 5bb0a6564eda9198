#pragma once
#include <cstdint>
#include <functional>
#include <span>
#include <string>

namespace Engine {

// Where the bytes of a media file come from.
struct MediaSource {
  std::function<size_t(int64_t place, std::span<uint8_t> to)> read;  // how many; 0 at the end
  int64_t size = -1;                                                 // -1: unknown
  bool canJump = true;  // else its end is not to be had before the rest, and only asked for in need
  std::string name;
};

}  // namespace Engine
