#pragma once
#include <opencv2/core.hpp>
#include <vector>

namespace Engine {

// Corners within a QR code: where they are on it, from (0, 0) at the top left to (1, 1), and in a picture.
struct CodeCorners {
  std::vector<cv::Point2f> onCode, inPicture;
};

// Finds those of the code's position marks to parts of a pixel, from its own four to within one. In OpenCV's
// frame; the corners go clockwise from the top left. Internal to this folder.
CodeCorners FindCodeCorners(const cv::Mat& grey, const std::vector<cv::Point2f>& corners);

}  // namespace Engine
