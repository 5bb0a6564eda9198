/*
 * Turns a rough way from a known image to the picture into exact point pairs, and such pairs into
 * a pose in the world. FindExactly draws the print as the camera should show it and tracks points
 * from that drawing to the real picture and back. FlatPose::Find lays the points on a plane in
 * metres, gets the leans that fit them from FindLeans and picks one. It keeps the turn and the
 * plane for the next call, so each FlatPose must stay with one known image.
 */
#include "engine/ar/FlatPose.h"

#include <algorithm>
#include <cmath>
#include <opencv2/calib3d.hpp>
#include <opencv2/imgproc.hpp>
#include <opencv2/video/tracking.hpp>

namespace Engine {
namespace {

// --- Exact places

// What the picture should show in a place, and where it does.
struct Expected {
  cv::Mat look, inside;
};

Expected Lay(const cv::Mat& print, const cv::Mat& toPlace, cv::Size place) {
  Expected expected;
  std::vector<cv::Point2f> corners = CornersOf(print.size(), toPlace);
  // A print of 400 x 400 that covers 10000 pixels has a size of 0.25, so it is first shrunk to
  // 0.3125, or 125 x 125. Averaging that far keeps fine detail from flickering in the warp, which
  // samples only a few pixels.
  double size = std::sqrt(cv::contourArea(corners) / double(print.total()));  // of its pixels there
  double smaller = std::min(size * 1.25, 1.0);
  cv::Mat fitting;
  cv::resize(print, fitting, {}, smaller, smaller, cv::INTER_AREA);
  cv::warpPerspective(fitting, expected.look, toPlace * cv::Mat(Resizing(1 / smaller)), place,
                      cv::INTER_LINEAR, cv::BORDER_REPLICATE);
  expected.inside = cv::Mat::zeros(place, CV_8U);
  cv::fillConvexPoly(expected.inside, std::vector<cv::Point>(corners.begin(), corners.end()), 255);
  // Takes two pixels off the print's rim, so that what lies behind it affects neither the light
  // measured nor the points chosen.
  cv::erode(expected.inside, expected.inside, cv::Mat::ones(5, 5, CV_8U));
  return expected;
}

// In the light and with the softness of the camera.
void MakeAlike(Expected& expected, const cv::Mat& real) {
  cv::Scalar middle, spread, realMiddle, realSpread;
  cv::meanStdDev(expected.look, middle, spread, expected.inside);
  cv::meanStdDev(real, realMiddle, realSpread, expected.inside);
  // With a drawn middle of 120 and spread of 60, and a real 100 and 30, contrast is 0.5 and 40 is
  // added: 120 becomes 100, 180 becomes 130. The floor of 1 keeps a plain print from dividing by
  // zero.
  double contrast = realSpread[0] / std::max(spread[0], 1.0);
  expected.look.convertTo(expected.look, CV_8U, contrast, realMiddle[0] - middle[0] * contrast);
  cv::GaussianBlur(expected.look, expected.look, {}, 0.7);
}

}  // namespace

PointPairs FindExactly(const cv::Mat& print, const cv::Mat& toPicture, const cv::Mat& picture) {
  constexpr int margin = 8, most = 90;
  constexpr double sameWayBack = 0.4, largestMove = 5;  // pixels
  cv::Rect place = cv::boundingRect(CornersOf(print.size(), toPicture));
  place -= cv::Point(margin, margin);
  place += cv::Size(2 * margin, 2 * margin);
  place &= cv::Rect({}, picture.size());
  // Also catches a print wholly outside the picture, whose cut place is empty.
  if (place.width < 40 || place.height < 40) return {};
  const cv::Mat real = picture(place);
  const cv::Mat toPlace(cv::Matx33d(1, 0, -place.x, 0, 1, -place.y, 0, 0, 1) * cv::Matx33d(toPicture));
  Expected expected = Lay(print, toPlace, place.size());
  MakeAlike(expected, real);

  std::vector<cv::Point2f> from, to, back;
  cv::goodFeaturesToTrack(expected.look, from, most, 0.01, 5, expected.inside);
  if (from.empty()) return {};
  std::vector<uchar> isGood, isGoodBack;
  cv::calcOpticalFlowPyrLK(expected.look, real, from, to, isGood, cv::noArray(), {13, 13}, 1);
  cv::calcOpticalFlowPyrLK(real, expected.look, to, back, isGoodBack, cv::noArray(), {13, 13}, 1);
  PointPairs pairs{{}, to};
  cv::perspectiveTransform(from, pairs.onTarget, toPlace.inv());
  for (size_t i = 0; i < from.size(); ++i) {
    // All of these are still places within the cut-out; only the copies in the pairs are moved to
    // the whole picture.
    isGood[i] = isGood[i] && isGoodBack[i] && cv::norm(back[i] - from[i]) < sameWayBack &&
                cv::norm(to[i] - from[i]) < largestMove;
    pairs.inPicture[i] += cv::Point2f(place.tl());
  }
  pairs.Keep(isGood);
  return pairs;
}

// --- The pose

namespace {

struct Lean {   // one of the two
  ARPose pose;  // in the world
  double error;
  cv::Matx33d fromPlane;
};

// Flipping y on both sides of the rotation changes the sign of entries with just one index at y;
// the one at (1, 1) flips twice and stays. GLM takes the column first.
ARPose ToPose(const cv::Matx33d& turn, const cv::Vec3d& place) {
  glm::mat3 rotation;
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      rotation[column][row] = float(turn(row, column)) * ((row == 1) != (column == 1) ? -1.0f : 1.0f);
    }
  }
  return {{place[0], -place[1], place[2]}, glm::quat_cast(rotation)};
}

std::vector<Lean> FindLeans(const std::vector<cv::Point3f>& onPlane,
                            const std::vector<cv::Point2f>& inPicture, const cv::Matx33d& camera,
                            const ARPose& cameraPose) {
  std::vector<Lean> leans;
  std::vector<cv::Vec3d> turns, places;
  cv::solvePnPGeneric(onPlane, inPicture, camera, cv::noArray(), turns, places, false, cv::SOLVEPNP_IPPE);
  for (size_t i = 0; i < turns.size(); ++i) {
    cv::solvePnPRefineLM(onPlane, inPicture, camera, cv::noArray(), turns[i], places[i]);
    cv::Matx33d turn;
    cv::Rodrigues(turns[i], turn);
    ARPose pose = ToPose(turn, places[i]);
    // Still in the camera's frame: drops leans behind the camera and those that would show it
    // their back.
    if (pose.position.z <= 0 || (pose.rotation * Forward).z <= 0) continue;
    std::vector<cv::Point2f> seen;
    cv::projectPoints(onPlane, turns[i], places[i], camera, cv::noArray(), seen);
    // Points on the plane have z = 0, so the third column is free to hold the place, which makes
    // this a 3 x 3 way from plane to picture. ToPose must have read the rotation before.
    for (int row = 0; row < 3; ++row) turn(row, 2) = places[i][row];
    leans.push_back({{cameraPose.ToWorld(pose.position), cameraPose.rotation * pose.rotation},
                     cv::norm(seen, inPicture),
                     camera * turn});
  }
  return leans;
}

// Degrees between the direction in which a picture faces and the usual ones: upwards, or to any side.
float Unusual(const Quaternion& turn) {
  float height = glm::degrees(std::asin(std::clamp(-(turn * Forward).y, -1.0f, 1.0f)));
  // Facing 70 degrees up gives 20, 30 gives 30, and straight down gives 90, the worst.
  return std::min(std::abs(height), 90 - height);
}

}  // namespace

std::optional<ARPose> FlatPose::Find(const ImageFinder::Known& known, const PointPairs& pairs,
                                     const cv::Matx33d& camera, const ARPose& cameraPose) {
  const float meters = known.width / float(known.size.width);
  const cv::Point2f middle = cv::Point2f(known.size) * 0.5f;
  std::vector<cv::Point3f> onPlane;
  if (known.takenWith) {
    if (!plane_) plane_.emplace(*known.takenWith, middle, meters);
    // Without a turn to compare with, the choice below falls back on Unusual.
    if (plane_->See(pairs.onTarget, pairs.inPicture, camera)) turn_.reset();
    onPlane = plane_->OnPlane(pairs.onTarget);
  } else {
    for (cv::Point2f point : pairs.onTarget) {
      onPlane.emplace_back((point.x - middle.x) * meters, (point.y - middle.y) * meters, 0.0f);
    }
  }
  // Times the other's error. What many points say of two ways is seldom chance.
  const double nearlyTheSame = std::sqrt(1 + 4.0 / double(pairs.Count()));
  auto unlikeliness = [&](const Lean& lean) {
    return turn_ ? AngleBetween(lean.pose.rotation * Forward, *turn_ * Forward) : Unusual(lean.pose.rotation);
  };
  std::vector<Lean> leans = FindLeans(onPlane, pairs.inPicture, camera, cameraPose);
  if (leans.empty()) return {};
  std::ranges::sort(leans, {}, &Lean::error);
  // With 16 points the second lean stays open below 1.12 times the first's error, with 100 only
  // below 1.02. The index is then 1 only if the second is also the likelier; a tie keeps the
  // smaller error.
  bool isOpen = leans.size() > 1 && leans[1].error < nearlyTheSame * leans[0].error;
  const Lean& best = leans[isOpen && unlikeliness(leans[1]) < unlikeliness(leans[0])];
  turn_ = best.pose.rotation;
  fromPlane_ = best.fromPlane;
  return best.pose;
}

}  // namespace Engine
