#pragma once
#include <optional>

#include "engine/ar/KnownImage.h"
#include "engine/ar/PhotoPlane.h"

namespace Engine {

// Points of a known image where the picture really shows them, to parts of a pixel. The way there is known to
// some pixels. Few or none for what can't be made out. Internal to this folder.
PointPairs FindExactly(const cv::Mat& print, const cv::Mat& toPicture, const cv::Mat& picture);

// How a known image lies in the world. A flat thing can lean in two ways and look nearly the same: then it
// leans as before, and at first as pictures usually lie or hang.
class FlatPose {
 public:
  // None when it can't be seen like that. The camera's matrix is that of the picture.
  std::optional<ARPose> Find(const ImageFinder::Known& known, const PointPairs& pairs,
                             const cv::Matx33d& camera, const ARPose& cameraPose);
  void LeanLike(const FlatPose& other) { turn_ = other.turn_; }

  // The way to the picture from its plane, in metres from its middle.
  const cv::Matx33d& FromPlane() const { return fromPlane_; }
  float PhotoLean() const { return plane_ ? plane_->Lean() : 0; }

 private:
  std::optional<Quaternion> turn_;   // in the world, when it was seen last
  std::optional<PhotoPlane> plane_;  // of photos
  cv::Matx33d fromPlane_;
};

}  // namespace Engine
