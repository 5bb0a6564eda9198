/*
 * Finds ORB features and pairs those of a target with those of a picture by how many descriptor
 * bits differ. Row i of the descriptors belongs to point i, so both must grow and be reordered
 * together. Match needs no idea of where the target is; FindFromAbove gets a first way from its
 * pairs, then lets MatchAlong and Agree improve it in turns.
 */
#include "engine/ar/ImageFeatures.h"

#include <algorithm>
#include <cmath>
#include <opencv2/calib3d.hpp>
#include <opencv2/features2d.hpp>
#include <opencv2/imgproc.hpp>

namespace Engine {
namespace {

// The number of bits in which a descriptor differs from each of many. OpenCV's own search takes ten times as
// long.
#ifdef __x86_64__
__attribute__((target_clones("popcnt", "default")))
#endif
void Compare(const uint64_t* wanted, const uint64_t* all, size_t count, int* differences) {
  // Each descriptor is four words, 256 bits, and the rows must follow each other without gaps.
  for (size_t i = 0; i < count; ++i, all += 4) {
    differences[i] = __builtin_popcountll(wanted[0] ^ all[0]) + __builtin_popcountll(wanted[1] ^ all[1]) +
                     __builtin_popcountll(wanted[2] ^ all[2]) + __builtin_popcountll(wanted[3] ^ all[3]);
  }
}

// Once the way to the picture is known, more pairs show than those that are unlike all others.
PointPairs MatchAlong(const cv::Mat& toPicture, const FeatureSet& target, const FeatureSet& picture) {
  constexpr float samePlace = 6;  // pixels
  constexpr int mostDifferent = 64;
  std::vector<cv::Point2f> expected;
  cv::perspectiveTransform(target.points, expected, toPicture);
  PointPairs pairs;
  for (size_t i = 0; i < picture.points.size(); ++i) {
    int best = -1, least = mostDifferent;
    for (size_t k = 0; k < expected.size(); ++k) {
      cv::Point2f away = expected[k] - picture.points[i];
      // An offset of (3, 4) gives 25 and is near enough, (5, 4) gives 41 and is not. Place already
      // rules out most mistakes, so no comparison with the second best is needed.
      if (away.dot(away) > samePlace * samePlace) continue;
      int difference = 0;
      Compare(picture.descriptors.ptr<uint64_t>(int(i)), target.descriptors.ptr<uint64_t>(int(k)), 1,
              &difference);
      if (difference >= least) continue;
      least = difference;
      best = int(k);
    }
    if (best < 0) continue;
    pairs.onTarget.push_back(target.points[best]);
    pairs.inPicture.push_back(picture.points[i]);
  }
  return pairs;
}

}  // namespace

void FeatureSet::Add(const FeatureSet& more) {
  points.insert(points.end(), more.points.begin(), more.points.end());
  descriptors.push_back(more.descriptors);
}

FeatureSet FeaturesOf(const cv::Mat& grey, int count, const cv::Mat& where) {
  std::vector<cv::KeyPoint> found;
  FeatureSet features;
  // Eight levels, each 1.2 times smaller, cover sizes up to about 3.6 to 1. Comparing two points
  // per bit is what makes counting differing bits a fair measure.
  cv::ORB::create(count, 1.2f, 8, 20, 0, 2, cv::ORB::HARRIS_SCORE, 31, 12)
      ->detectAndCompute(grey, where, found, features.descriptors);
  cv::KeyPoint::convert(found, features.points);
  return features;
}

FeatureSet FeaturesFromTheSide(const cv::Mat& grey, int count, float degrees, float factor) {
  cv::Point2f middle(grey.cols / 2.0f, grey.rows / 2.0f);
  cv::Mat turn = cv::getRotationMatrix2D(middle, degrees, 1);
  double reach = std::hypot(grey.cols, grey.rows);
  // The diagonal as canvas side keeps every corner in at any angle. For 300 x 400 it is 500, and
  // the middle goes to (250, 250). Scaling the row afterwards also scales this shift: with a
  // factor of 0.5 the middle is at (250, 125) of 500 x 250.
  turn.at<double>(0, 2) += reach / 2 - middle.x;
  turn.at<double>(1, 2) += reach / 2 - middle.y;
  turn.row(1) *= factor;
  cv::Mat soft, pressed, back;
  cv::GaussianBlur(grey, soft, {}, 0.6, 0.6);
  cv::warpAffine(soft, pressed, turn, {int(reach), int(reach * factor)}, cv::INTER_AREA,
                 cv::BORDER_REPLICATE);
  FeatureSet features = FeaturesOf(pressed, count);
  cv::invertAffineTransform(turn, back);
  if (!features.points.empty()) cv::transform(features.points, features.points, back);
  return features;
}

PointPairs Match(const FeatureSet& target, const FeatureSet& picture) {
  constexpr float samePlace = 12;  // pixels: the views from the side show each place again
  constexpr int mostDifferent = 72;
  PointPairs pairs;
  std::vector<int> differences(target.points.size());
  for (size_t i = 0; i < picture.points.size(); ++i) {
    Compare(picture.descriptors.ptr<uint64_t>(int(i)), target.descriptors.ptr<uint64_t>(), differences.size(),
            differences.data());
    auto best = std::min_element(differences.begin(), differences.end());
    if (best == differences.end() || *best > mostDifferent) continue;
    cv::Point2f place = target.points[best - differences.begin()];
    bool isUnlike = true;
    for (size_t k = 0; k < differences.size() && isUnlike; ++k) {
      // With a best of 40 bits, a point at 45 is a rival, as 36 is below 40, and one at 60 is not.
      // A rival spoils the match only if it lies elsewhere on the target.
      if (0.8f * float(differences[k]) >= float(*best)) continue;
      cv::Point2f away = target.points[k] - place;
      isUnlike = away.dot(away) < samePlace * samePlace;
    }
    if (!isUnlike) continue;
    pairs.onTarget.push_back(place);
    pairs.inPicture.push_back(picture.points[i]);
  }
  return pairs;
}

std::pair<PointPairs, cv::Mat> FindFromAbove(const FeatureSet& target, const FeatureSet& picture,
                                             size_t enough, cv::Size size) {
  PointPairs pairs = Match(target, picture);
  if (pairs.Count() < enough) return {};
  // Turn, one size and shift are four unknowns, which two pairs settle, so RANSAC copes with many
  // wrong pairs.
  cv::Mat toPicture = cv::estimateAffinePartial2D(pairs.onTarget, pairs.inPicture, cv::noArray(), cv::RANSAC);
  if (toPicture.empty()) return {};
  toPicture.push_back(cv::Mat(cv::Matx13d(0, 0, 1)));
  // A better way brings more true pairs within reach, and these a better way. If Agree fails, the
  // loop ends with an empty way but perhaps some pairs, so callers must check the way and not the
  // count.
  for (int time = 0; time < 3 && !toPicture.empty(); ++time) {
    pairs = MatchAlong(toPicture, target, picture);
    toPicture = Agree(pairs, enough, size);
  }
  return {pairs, toPicture};
}

}  // namespace Engine
