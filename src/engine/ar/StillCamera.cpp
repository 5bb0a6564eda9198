#include "engine/ar/StillCamera.h"

#include <dlfcn.h>

#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <opencv2/imgproc.hpp>
#include <opencv2/videoio.hpp>
#include <thread>

#include "engine/base/Logger.h"

namespace Engine {
namespace {

constexpr int WantedWidth = 1280, WantedHeight = 720;  // of webcams
constexpr double UsualRate = 30;                       // for files that don't tell theirs

Picture ToPicture(const cv::Mat& frame) {
  Picture picture(frame.cols, frame.rows);
  cv::Mat pixels(frame.rows, frame.cols, CV_8UC4, picture.pixels.data());
  cv::Mat upsideDown;
  cv::flip(frame, upsideDown, 0);
  cv::cvtColor(upsideDown, pixels, cv::COLOR_BGR2RGBA);
  return picture;
}

// See NewVideoCapture.cpp. It stays loaded.
std::unique_ptr<cv::VideoCapture> NewCapture() {
  void* library = dlopen(MOKURA_VIDEO_CAPTURE, RTLD_NOW);
  void* make = library ? dlsym(library, "NewVideoCapture") : nullptr;
  if (!make) Logger::Error(std::string("no cameras and videos: ") + dlerror());
  return std::unique_ptr<cv::VideoCapture>(make ? reinterpret_cast<cv::VideoCapture* (*)()>(make)()
                                                : nullptr);
}

}  // namespace

// Reads on a thread of its own: a webcam as fast as it gives pictures, so that the newest is never an old
// one; a file up to the picture that is due.
class StillCamera::Reader {
 public:
  explicit Reader(const std::string& source) : isFile_(std::filesystem::is_regular_file(source)) {
    thread_ = std::thread([this, source] { Read(source); });
  }
  ~Reader() {
    {
      std::lock_guard guard(lock_);
      ends_ = true;
    }
    changed_.notify_all();
    thread_.join();
  }

  // The newest picture since the last call, if there is one.
  std::optional<Picture> Take(float seconds) {
    std::lock_guard guard(lock_);
    // A slow reader holds the time of a file up.
    if (framesRead_ >= FramesDue()) clock_ += seconds;
    changed_.notify_all();
    return std::exchange(newest_, {});
  }

 private:
  int64_t FramesDue() const { return int64_t(clock_ * rate_) + 1; }

  void Read(const std::string& source) {
    auto capture = NewCapture();
    if (!capture) return;
    cv::VideoCapture& camera = *capture;
    try {
      if (!Open(camera, source)) return Logger::Error("the camera " + source + " can't be opened");
      cv::Mat frame;
      while (WaitUntilDue()) {
        if (!camera.grab()) {
          if (!isFile_ || !Open(camera, source) || !camera.grab()) {
            return Logger::Error("the camera " + source + " gives no more pictures");
          }
        }
        std::unique_lock guard(lock_);
        ++framesRead_;
        if (isFile_ && framesRead_ < FramesDue()) continue;  // late already
        guard.unlock();
        if (!camera.retrieve(frame) || frame.empty()) continue;
        Picture picture = ToPicture(frame);
        guard.lock();
        newest_ = std::move(picture);
      }
    } catch (const cv::Exception& failure) {
      Logger::Error("the camera " + source + ": " + failure.what());
    }
  }

  bool Open(cv::VideoCapture& camera, const std::string& source) {
    if (!camera.open(source)) return false;
    if (!isFile_) {
      camera.set(cv::CAP_PROP_FRAME_WIDTH, WantedWidth);
      camera.set(cv::CAP_PROP_FRAME_HEIGHT, WantedHeight);
      return true;
    }
    double rate = camera.get(cv::CAP_PROP_FPS);
    std::lock_guard guard(lock_);
    rate_ = rate > 0 ? rate : UsualRate;
    return true;
  }

  bool WaitUntilDue() {
    std::unique_lock guard(lock_);
    changed_.wait(guard, [&] { return ends_ || !isFile_ || framesRead_ < FramesDue(); });
    return !ends_;
  }

  const bool isFile_;
  std::mutex lock_;  // for what follows
  std::condition_variable changed_;
  std::optional<Picture> newest_;
  double rate_ = UsualRate, clock_ = 0;
  int64_t framesRead_ = 0;
  bool ends_ = false;

  std::thread thread_;
};

StillCamera::StillCamera(std::string source, float focalLength)
    : source_(std::move(source)), focalLength_(focalLength) {}
StillCamera::~StillCamera() = default;

ARDevice::Support StillCamera::CheckSupport() {
  std::error_code error;
  return std::filesystem::exists(source_, error) ? Support::Ready : Support::Unsupported;
}

Result<void> StillCamera::Begin(App&) {
  reader_ = std::make_unique<Reader>(source_);
  return {};
}

void StillCamera::End() {
  reader_.reset();
  picture_.reset();
}

void StillCamera::Update(ARFrame& frame, float seconds) {
  auto picture = reader_->Take(seconds);
  if (!picture) return;
  Vec2 size(picture->width, picture->height);
  if (!picture_ || size != frame.lens.size) {
    picture_ = std::make_shared<Texture>(std::move(*picture), "Camera");
    picture_->wrap = TextureWrap::Clamp;
    picture_->hasMipmaps = false;
  } else {
    picture_->SetPixels(std::move(*picture));
  }
  frame.picture = picture_;
  frame.lens = {size, Vec2(std::max(size.x, size.y) * focalLength_), size * 0.5f};
  frame.isTracking = true;  // there is nothing to wait for
}

Picture StillCamera::ReadPicture() { return picture_ ? picture_->Pixels() : Picture(); }

}  // namespace Engine
