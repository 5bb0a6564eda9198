#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ar/ImageTracker.h"

namespace Engine {

// Finds target images in pictures, one picture after the other. No part of a scene: for any one thread.
class ImageFinder {
 public:
  struct Known;  // what is special about a target
  using KnownPtr = std::shared_ptr<const Known>;
  static KnownPtr Learn(const ImageTarget& target);  // slow; any thread

  struct Sighting {
    KnownPtr target;
    ARPose pose;          // as TrackedImage has it
    std::string code;     // what it says, for codes
    float photoLean = 0;  // as TrackedImage has it
  };

  ImageFinder();
  ~ImageFinder();

  // The targets may change from one picture to the next.
  std::vector<Sighting> Look(const ARSnapshot& snapshot, const std::vector<KnownPtr>& targets);
  // Nothing was found, but some of the targets seem to be there, too far away.
  bool SeesSmallImages() const;

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace Engine
