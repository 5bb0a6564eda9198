/*
 * Finds points on a square code and where they lie in a grey picture, given the code's four
 * corners there. It tries each possible number of modules, keeps the one whose alternating rows
 * fit best, projects the corners of the marks for that size and moves them to the nearest corners
 * in the picture. Both lists of the result go together by index.
 */
#include "engine/ar/CodeCorners.h"

#include <cmath>
#include <opencv2/imgproc.hpp>

namespace Engine {
namespace {

using Points = std::vector<cv::Point2f>;

constexpr int FewestModules = 21, MostModules = 177, Step = 4;  // on one side of a code

// How well the two rows of dark and light modules between the position marks fit.
float Fit(const cv::Mat& grey, const cv::Mat& toPicture, int modules) {
  Points places;
  for (int i = 8; i < modules - 8; ++i) {
    // The rows run through the seventh module from the edge, whose middle is at 6.5.
    float along = (float(i) + 0.5f) / float(modules), across = 6.5f / float(modules);
    places.insert(places.end(), {{along, across}, {across, along}});
  }
  cv::perspectiveTransform(places, places, toPicture);
  float difference = 0;
  for (size_t i = 0; i < places.size(); ++i) {
    cv::Point at(cvRound(places[i].x), cvRound(places[i].y));
    // A size with a place outside the picture can't win; if that goes for all sizes, the result is
    // empty.
    if (!cv::Rect({}, grey.size()).contains(at)) return -INFINITY;
    // Places come in pairs, one for each row, so i / 2 counts modules; the first, number 8, is
    // dark.
    bool isDark = i / 2 % 2 == 0;
    difference += float(grey.at<uchar>(at)) * (isDark ? -1.0f : 1.0f);
  }
  return difference / float(places.size());
}

// The corners of squares within each other, each one module smaller on all sides.
void AddSquares(Points& points, int left, int top, int size) {
  for (; size > 0; ++left, ++top, size -= 2) {
    float x = float(left), y = float(top), side = float(size);
    points.insert(points.end(), {{x, y}, {x + side, y}, {x + side, y + side}, {x, y + side}});
  }
}

}  // namespace

// The corners must come in the order of `unit`, around the code from its origin.
CodeCorners FindCodeCorners(const cv::Mat& grey, const Points& corners) {
  const Points unit{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  cv::Mat toPicture = cv::getPerspectiveTransform(unit, corners);
  int modules = 0;
  float best = -INFINITY;
  for (int count = FewestModules; count <= MostModules; count += Step) {
    float fit = Fit(grey, toPicture, count);
    if (fit <= best) continue;
    best = fit;
    modules = count;
  }
  CodeCorners found;
  if (modules == 0) return found;

  AddSquares(found.onCode, 0, 0, 7);
  AddSquares(found.onCode, modules - 7, 0, 7);
  AddSquares(found.onCode, 0, modules - 7, 7);
  // The smallest size has no such mark. With 25 modules it spans 16 to 21 both ways.
  if (modules > FewestModules) AddSquares(found.onCode, modules - 9, modules - 9, 5);
  for (cv::Point2f& point : found.onCode) point /= float(modules);
  cv::perspectiveTransform(found.onCode, found.inPicture, toPicture);

  // An area of 10000 with 25 modules makes 4 pixels a module and a reach of 2.
  double moduleSize = std::sqrt(cv::contourArea(corners)) / modules;  // pixels
  int reach = std::clamp(int(moduleSize * 0.6), 1, 6);                // the next corner is a module away
  cv::cornerSubPix(grey, found.inPicture, {reach, reach}, {-1, -1},
                   {cv::TermCriteria::COUNT | cv::TermCriteria::EPS, 20, 0.02});
  return found;
}

}  // namespace Engine
