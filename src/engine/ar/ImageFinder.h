#pragma once
#include <memory>
#include <vector>

#include "engine/ar/ImageTracker.h"

namespace Engine {

// Finds target images in pictures, one picture after the other. No part of a scene: for any one thread.
class ImageFinder {
 public:
  struct Sighting {
    size_t target;  // its number in the list
    ARPose pose;    // as TrackedImage has it
  };

  explicit ImageFinder(
      const std::vector<ImageTarget>& targets);  // slow: it looks for what is special in them
  ~ImageFinder();

  std::vector<Sighting> Look(const ARSnapshot& snapshot);

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace Engine
