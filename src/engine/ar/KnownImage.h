#pragma once
#include <optional>

#include "engine/ar/ImageFeatures.h"
#include "engine/ar/ImageFinder.h"

namespace Engine {

// What ImageFinder knows of its targets, and how pictures are made ready for it. Internal to this folder.

// Upright, and made smaller until no side is longer.
cv::Mat GreyOf(const Picture& picture, int longerSide);

// In OpenCV's frame, for a picture that is made as wide as this.
cv::Matx33d CameraMatrix(const ARLens& lens, int width);

struct ImageFinder::Known {
  static constexpr int LongerSide = 420;  // pixels
  static constexpr int LookSide = 48;

  cv::Size size;                           // pixels
  float width;                             // metres
  bool isCode;                             // then there is nothing more
  cv::Mat print{};                         // the picture itself
  cv::Mat look{};                          // small and square
  FeatureSet features{};                   // also as seen from the side
  std::optional<cv::Matx33d> takenWith{};  // of photos, the camera's matrix

  // How much that place in a picture looks like the target, in whatever light: 1 is the same, 0 is chance.
  // Points alone don't tell it, since patterns have many that are alike.
  double LikenessAt(const cv::Mat& toPicture, const cv::Mat& grey) const;
  // The same of what has been cut out and is as large as `look`.
  double LikenessOf(const cv::Mat& seen, const cv::Mat& isSeen = {}) const;
};

}  // namespace Engine
