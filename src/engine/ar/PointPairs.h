#pragma once
#include <opencv2/core.hpp>
#include <vector>

namespace Engine {

// Points of something flat, and where a picture shows each of them. In OpenCV's frame, as all that follows.
// Internal to this folder.
struct PointPairs {
  std::vector<cv::Point2f> onTarget, inPicture;

  size_t Count() const { return onTarget.size(); }
  void Keep(const std::vector<uchar>& isGood);
  // A part of a target tells little of where the rest is, and may be on other pictures too.
  bool AreSpread(cv::Size target, float least) const;
};

// Only pairs that agree stay. The way from the target to the picture, as a homography: the matrix that leads
// from each point of something flat to where a camera sees it. Empty when there are too few pairs, or the
// target would be folded over.
cv::Mat Agree(PointPairs& pairs, size_t enough, cv::Size target, double largestError = 3);  // pixels

std::vector<cv::Point2f> CornersOf(cv::Size target, const cv::Mat& toPicture);

// The way to the same picture in another size.
cv::Matx33d Resizing(double factor);

}  // namespace Engine
