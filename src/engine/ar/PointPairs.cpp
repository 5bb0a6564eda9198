/*
 * Sorts out matching points and the homography that they agree on. Agree fits it, drops the pairs
 * that contradict it, and refuses results that no real view could give.
 */
#include "engine/ar/PointPairs.h"

#include <opencv2/calib3d.hpp>
#include <opencv2/imgproc.hpp>

namespace Engine {

void PointPairs::Keep(const std::vector<uchar>& isGood) {
  size_t kept = 0;
  for (size_t i = 0; i < isGood.size(); ++i) {
    if (!isGood[i]) continue;
    // Moves good pairs forwards in place; `kept` can't overtake `i`, so none is overwritten before
    // it is read.
    onTarget[kept] = onTarget[i];
    inPicture[kept++] = inPicture[i];
  }
  onTarget.resize(kept);
  inPicture.resize(kept);
}

bool PointPairs::AreSpread(cv::Size target, float least) const {
  cv::Rect2f reach = cv::boundingRect(onTarget);
  return reach.width > least * float(target.width) && reach.height > least * float(target.height);
}

cv::Mat Agree(PointPairs& pairs, size_t enough, cv::Size target, double largestError) {
  if (pairs.Count() < enough) return {};
  std::vector<uchar> isGood;
  cv::Mat toPicture = cv::findHomography(pairs.onTarget, pairs.inPicture, cv::RANSAC, largestError, isGood);
  if (toPicture.empty()) return {};
  pairs.Keep(isGood);
  // Counted again, since the fit may have dropped many.
  if (pairs.Count() < enough) return {};
  std::vector<cv::Point2f> seen = CornersOf(target, toPicture);
  // The signed area also refuses mirrored targets, whose area is negative, and those smaller than
  // about 17 x 17 pixels.
  return cv::isContourConvex(seen) && cv::contourArea(seen, true) > 300 ? toPicture : cv::Mat();
}

std::vector<cv::Point2f> CornersOf(cv::Size target, const cv::Mat& toPicture) {
  float width = float(target.width), height = float(target.height);
  std::vector<cv::Point2f> corners{{0, 0}, {width, 0}, {width, height}, {0, height}}, seen;
  cv::perspectiveTransform(corners, seen, toPicture);
  return seen;
}

cv::Matx33d Resizing(double factor) {
  // With a factor of 0.5 this is -0.25: pixels 0 and 1, with their middle at 0.5, become pixel 0.
  const double half = factor / 2 - 0.5;  // a pixel's place is that of its middle
  return {factor, 0, half, 0, factor, half, 0, 0, 1};
}

}  // namespace Engine
