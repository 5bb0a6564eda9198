#pragma once
#include "engine/ar/PointPairs.h"

namespace Engine {

// Points by which a picture is known again, with what their surroundings look like. Internal to this folder.
struct FeatureSet {
  std::vector<cv::Point2f> points;
  cv::Mat descriptors;

  void Add(const FeatureSet& more);
};

FeatureSet FeaturesOf(const cv::Mat& grey, int count, const cv::Mat& where = {});
// What a target looks like when it is seen from the side: pressed together in that direction.
FeatureSet FeaturesFromTheSide(const cv::Mat& grey, int count, float degrees, float factor);

// A point of the picture belongs to a point of the target when no other place there is nearly as similar.
PointPairs Match(const FeatureSet& target, const FeatureSet& picture);
// For a target that may lie anywhere in the picture, but is seen from straight above. The way there is empty
// when it isn't found.
std::pair<PointPairs, cv::Mat> FindFromAbove(const FeatureSet& target, const FeatureSet& picture,
                                             size_t enough, cv::Size size);

}  // namespace Engine
