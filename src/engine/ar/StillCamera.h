#pragma once
#include <memory>
#include <string>

#include "engine/ar/ARDevice.h"

namespace Engine {

// A webcam, or a video file in its place, which starts over at its end. It doesn't know where it is. One that
// is pulled out or in use elsewhere gives no picture until it is back.
class StillCamera : public ARDevice {
 public:
  // "/dev/video0" or the path of a video. `focalLength` is a part of the picture's longer side.
  explicit StillCamera(std::string source, float focalLength = 0.8f);
  ~StillCamera() override;

  bool TracksMotion() const override { return false; }
  Result<void> Begin(App& app) override;
  void End() override;
  void Update(ARFrame& frame, float seconds) override;
  Picture ReadPicture() override;

 private:
  class Reader;

  std::string source_;
  float focalLength_;
  std::shared_ptr<Reader> reader_;
  TexturePtr picture_;
  float withoutPicture_ = 0;  // seconds
};

}  // namespace Engine
