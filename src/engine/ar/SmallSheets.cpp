#include "engine/ar/SmallSheets.h"

#include <algorithm>
#include <opencv2/imgproc.hpp>

namespace Engine {
namespace {

using Outline = std::vector<cv::Point>;

constexpr double Smallest = 25, Largest = 120;  // pixels of a side

// What has a pattern grows together into a spot; the white around a print keeps it apart.
std::vector<Outline> FindSpots(const cv::Mat& grey) {
  cv::Mat soft, edges;
  cv::GaussianBlur(grey, soft, {}, 1);
  cv::Canny(soft, edges, 40, 100);
  cv::morphologyEx(edges, edges, cv::MORPH_CLOSE, cv::getStructuringElement(cv::MORPH_ELLIPSE, {3, 3}));
  std::vector<Outline> spots;
  cv::findContours(edges, spots, cv::RETR_LIST, cv::CHAIN_APPROX_SIMPLE);
  return spots;
}

// Clockwise; empty for what has another shape or size.
Outline CornersOf(const Outline& spot) {
  Outline hull, corners;
  cv::convexHull(spot, hull);
  double area = cv::contourArea(hull), length = cv::arcLength(hull, true);
  if (area < Smallest * Smallest || area > Largest * Largest) return {};
  for (double rough = 0.02; corners.size() != 4 && rough < 0.12; rough += 0.01)
    cv::approxPolyDP(hull, corners, rough * length, true);
  bool isFilled = corners.size() == 4 && cv::contourArea(corners) > 0.8 * area;
  return isFilled ? corners : Outline();
}

}  // namespace

std::vector<cv::Mat> FindSmallSheets(const cv::Mat& grey, int side) {
  constexpr int finer = 4;  // before it is made smaller
  const float edge = float(side * finer);
  const std::vector<cv::Point2f> square{{0, 0}, {edge, 0}, {edge, edge}, {0, edge}};
  std::vector<cv::Mat> sheets;
  for (const Outline& spot : FindSpots(grey)) {
    Outline corners = CornersOf(spot);
    if (corners.empty()) continue;
    cv::Mat large, sheet;
    std::vector<cv::Point2f> inPicture(corners.begin(), corners.end());
    cv::warpPerspective(grey, large, cv::getPerspectiveTransform(inPicture, square),
                        {side * finer, side * finer});
    cv::resize(large, sheet, {side, side}, 0, 0, cv::INTER_AREA);
    sheets.push_back(sheet);
  }
  return sheets;
}

}  // namespace Engine
