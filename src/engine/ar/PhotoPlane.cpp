/*
 * Estimates how a photographed plane leans from matching points in later pictures. See keeps views
 * from sufficiently different sides, and from the second on each new one starts a search for the
 * lean whose points, laid out by OnPlane, fit all views best. OnPlane then uses that lean for its
 * callers.
 */
#include "engine/ar/PhotoPlane.h"

#include <algorithm>
#include <cmath>
#include <opencv2/calib3d.hpp>

namespace Engine {
namespace {

constexpr double Degree = CV_PI / 180;

}  // namespace

// The middle is put at the depth where a pixel covers `metersPerPixel`: a focal length of 500
// pixels and 0.001 m give 0.5 m.
PhotoPlane::PhotoPlane(const cv::Matx33d& camera, cv::Point2f middle, float metersPerPixel)
    : toRay_(camera.inv()),
      middle_(toRay_ * cv::Vec3d(middle.x, middle.y, 1) * camera(0, 0) * metersPerPixel) {}

std::vector<cv::Point3f> PhotoPlane::OnPlane(const Points& onPhoto, cv::Vec2d lean) const {
  cv::Matx33d turn;
  cv::Rodrigues(cv::Vec3d(lean[0], lean[1], 0), turn);
  // The plane's normal. Each ray is stretched until it meets the plane through `middle_`, then
  // turned back into the plane's own axes, where z is 0.
  cv::Vec3d away = turn * cv::Vec3d(0, 0, 1);
  std::vector<cv::Point3f> places;
  for (cv::Point2f point : onPhoto) {
    cv::Vec3d ray = toRay_ * cv::Vec3d(point.x, point.y, 1);
    cv::Vec3d place = turn.t() * (ray * (away.dot(middle_) / away.dot(ray)) - middle_);
    places.emplace_back(float(place[0]), float(place[1]), 0.0f);
  }
  return places;
}

bool PhotoPlane::See(const Points& onPhoto, const Points& inPicture, const cv::Matx33d& camera) {
  constexpr double another = 8 * Degree;  // in less, noise counts as a turn
  constexpr size_t points = 40;           // more don't tell more
  if (views_.size() == mostViews || onPhoto.size() < 12) return false;
  cv::Vec3d turn, way;
  cv::Matx33d rotation;
  if (!cv::solvePnP(OnPlane(onPhoto, {0, 0}), inPicture, camera, cv::noArray(), turn, way, false,
                    cv::SOLVEPNP_IPPE))
    return false;
  cv::Rodrigues(turn, rotation);
  // The last value is the direction from the plane's middle to the camera.
  View view{{}, {}, camera, cv::normalize(rotation.t() * -way)};
  auto isNear = [&](const cv::Vec3d& side) { return side.dot(view.side) > std::cos(another); };
  // The photo itself counts as a view, from `-middle_`: a picture from nearly the same side tells
  // nothing new.
  if (isNear(cv::normalize(-middle_)) || std::ranges::any_of(views_, isNear, &View::side)) return false;
  // Takes points from the whole list: 130 give a step of 3 and 44 points.
  size_t step = std::max<size_t>(1, onPhoto.size() / points);
  for (size_t i = 0; i < onPhoto.size(); i += step) {
    view.onPhoto.push_back(onPhoto[i]);
    view.inPicture.push_back(inPicture[i]);
  }
  views_.push_back(std::move(view));
  if (IsKnown()) FindLean();
  return IsKnown();
}

float PhotoPlane::Lean() const { return float(cv::norm(lean_) / Degree); }

// How badly a plane fits what was seen.
double PhotoPlane::ErrorOf(cv::Vec2d lean) const {
  double sum = 0;
  for (const View& view : views_) {
    std::vector<cv::Vec3d> turns, ways;
    std::vector<double> errors;
    cv::solvePnPGeneric(OnPlane(view.onPhoto, lean), view.inPicture, view.camera, cv::noArray(), turns, ways,
                        false, cv::SOLVEPNP_IPPE, cv::noArray(), cv::noArray(), errors);
    // A view without a solution costs much, so that a lean can't win by making views fail.
    sum += errors.empty() ? 1e6 : *std::ranges::min_element(errors);
  }
  return sum;
}

void PhotoPlane::FindLean() {
  cv::Vec2d best = lean_;
  double least = ErrorOf(best);
  auto attempt = [&](cv::Vec2d lean) {
    // Closer to edge-on, rays run almost along the plane and OnPlane would divide by nearly
    // nothing.
    if (cv::norm(lean) > 75 * Degree) return false;
    double error = ErrorOf(lean);
    if (error >= least) return false;
    least = error;
    best = lean;
    return true;
  };
  // A coarse round of 60 attempts first, so that the fine search doesn't settle in a poor dip near
  // the old lean.
  for (double slant = 0; slant < 75; slant += 15) {
    for (double side = 0; side < 360; side += 30) {
      attempt({std::cos(side * Degree) * slant * Degree, std::sin(side * Degree) * slant * Degree});
    }
  }
  // Tries four neighbours and halves the step when none is better: 8, 4, 2, 1, 0.5 degrees, then
  // it ends.
  for (double step = 8 * Degree; step > 0.3 * Degree;) {
    cv::Vec2d from = best;
    bool isBetter = false;
    for (cv::Vec2d way : {cv::Vec2d(step, 0), {-step, 0}, {0, step}, {0, -step}})
      isBetter |= attempt(from + way);
    if (!isBetter) step /= 2;
  }
  lean_ = best;
}

}  // namespace Engine
