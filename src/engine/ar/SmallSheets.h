#pragma once
#include <opencv2/core.hpp>
#include <vector>

namespace Engine {

// What lies flat before the camera, has four corners, and is so small in the picture that its points tell
// nothing: each as a square of `side` pixels, one corner or another at its top left. In OpenCV's frame.
// Internal to this folder.
std::vector<cv::Mat> FindSmallSheets(const cv::Mat& grey, int side);

}  // namespace Engine
