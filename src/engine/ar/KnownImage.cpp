/*
 * Prepares targets for the finder and measures how much a part of a picture looks like one. Learn
 * makes a small grey print, takes features from it as seen from the front and from four sides, and
 * keeps a tiny square `look`. LikenessAt later cuts the supposed place out of a picture in that
 * same square form, and LikenessOf compares the two.
 */
#include "engine/ar/KnownImage.h"

#include <algorithm>
#include <opencv2/imgproc.hpp>

namespace Engine {
namespace {

constexpr int Features = 800;

}  // namespace

cv::Mat GreyOf(const Picture& picture, int longerSide) {
  // Only wraps the picture's pixels, which are read and not written; the grey copy is the first
  // with memory of its own.
  cv::Mat colors(picture.height, picture.width, CV_8UC4, const_cast<uint8_t*>(picture.pixels.data()));
  cv::Mat grey, upright, small;
  cv::cvtColor(colors, grey, cv::COLOR_RGBA2GRAY);
  cv::flip(grey, upright, 0);
  double factor = double(longerSide) / std::max(picture.width, picture.height);
  // Small pictures are not enlarged.
  if (factor >= 1) return upright;
  cv::resize(upright, small, {}, factor, factor, cv::INTER_AREA);
  return small;
}

cv::Matx33d CameraMatrix(const ARLens& lens, int width) {
  // The centre's y is counted from the other edge, to match the flip in GreyOf.
  cv::Matx33d matrix(lens.focalLength.x, 0, lens.center.x, 0, lens.focalLength.y, lens.size.y - lens.center.y,
                     0, 0, 1);
  double factor = width / lens.size.x;
  return cv::Matx33d::diag({factor, factor, 1}) * matrix;
}

ImageFinder::KnownPtr ImageFinder::Learn(const ImageTarget& target) {
  constexpr int side = Known::LongerSide;
  // Returns before the picture is touched, so a code may come without one.
  if (target.isCode) return std::make_shared<Known>(Known{{side, side}, target.width, true});
  cv::Mat grey = GreyOf(*target.picture, side);
  Known known{grey.size(), target.width, false, grey};
  cv::resize(grey, known.look, {Known::LookSide, Known::LookSide}, 0, 0, cv::INTER_AREA);
  known.features = FeaturesOf(grey, Features);
  for (float degrees : {0.0f, 45.0f, 90.0f, 135.0f}) {
    known.features.Add(FeaturesFromTheSide(grey, Features * 3 / 4, degrees, 0.55f));
  }
  if (target.takenWith) known.takenWith = CameraMatrix(*target.takenWith, grey.cols);
  return std::make_shared<Known>(std::move(known));
}

bool HasEnoughToSee(const Picture& picture) {
  constexpr size_t enough = 150;  // points; fewer are left when it is small or seen from the side
  return FeaturesOf(GreyOf(picture, ImageFinder::Known::LongerSide), Features).points.size() >= enough;
}

double ImageFinder::Known::LikenessAt(const cv::Mat& toPicture, const cv::Mat& grey) const {
  constexpr int finer = 4, enough = LookSide * LookSide / 8;  // pixels
  auto straightened = [&](const cv::Mat& picture, int side, int way) {
    // Leads from the square to the target's pixels: with a size of 420 x 315 and a side of 48, by
    // 8.75 and 6.5625.
    cv::Mat toTarget(cv::Matx33d::diag({double(size.width) / side, double(size.height) / side, 1})), straight;
    cv::warpPerspective(picture, straight, toPicture * toTarget, {side, side}, way | cv::WARP_INVERSE_MAP);
    return straight;
  };
  // A white picture warped the same way stays white just where the square lies inside the picture.
  // Fewer than 288 such pixels are too little to judge by.
  cv::Mat seen, isSeen = straightened(cv::Mat(grey.size(), CV_8U, 255), LookSide, cv::INTER_NEAREST);
  if (cv::countNonZero(isSeen) < enough) return 0;
  // Sampled at 192 x 192 and then averaged, as `look` was averaged too; single samples would bring
  // in noise.
  cv::resize(straightened(grey, LookSide * finer, cv::INTER_LINEAR), seen, look.size(), 0, 0, cv::INTER_AREA);
  return LikenessOf(seen, isSeen);
}

double ImageFinder::Known::LikenessOf(const cv::Mat& seen, const cv::Mat& isSeen) const {
  cv::Mat product;
  cv::Scalar middle, spread, lookMiddle, lookSpread;
  cv::meanStdDev(seen, middle, spread, isSeen);
  cv::meanStdDev(look, lookMiddle, lookSpread, isSeen);
  cv::multiply(seen, look, product, 1, CV_32F);
  // The covariance over both spreads is the correlation: brighter light cancels in the first,
  // stronger contrast in the division. The floor of 1 keeps an even grey area from dividing by
  // zero.
  double together = cv::mean(product, isSeen)[0] - middle[0] * lookMiddle[0];
  return together / std::max(spread[0] * lookSpread[0], 1.0);
}

}  // namespace Engine
