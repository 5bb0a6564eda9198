#pragma once
#include <opencv2/core.hpp>
#include <vector>

namespace Engine {

// Something flat that was photographed from anywhere: finds the plane in which it lies from how it looks in
// further pictures. In OpenCV's frame. Internal to this folder.
class PhotoPlane {
 public:
  using Points = std::vector<cv::Point2f>;

  // The camera's matrix for the photo, and how large what is in its middle is taken to be.
  PhotoPlane(const cv::Matx33d& camera, cv::Point2f middle, float metersPerPixel);

  // One that shows it from another side than those before counts. True when the plane has changed by it.
  bool See(const Points& onPhoto, const Points& inPicture, const cv::Matx33d& camera);
  float Lean() const;  // degrees from the photo's own plane; 0 until it is known

  // Where points of the photo are, in metres from its middle. Until the plane is known, it is the photo's
  // own.
  std::vector<cv::Point3f> OnPlane(const Points& onPhoto) const { return OnPlane(onPhoto, lean_); }

 private:
  struct View {
    Points onPhoto, inPicture;
    cv::Matx33d camera;
    cv::Vec3d side;  // from which it is seen, were the plane the photo's own
  };
  static constexpr size_t enoughViews = 2, mostViews = 7;

  bool IsKnown() const { return views_.size() >= enoughViews; }
  std::vector<cv::Point3f> OnPlane(const Points& onPhoto, cv::Vec2d lean) const;
  double ErrorOf(cv::Vec2d lean) const;
  void FindLean();

  cv::Matx33d toRay_;
  cv::Vec3d middle_;  // metres, from the photo's camera
  cv::Vec2d lean_;    // of the plane, about the photo's x and y: radians
  std::vector<View> views_;
};

}  // namespace Engine
