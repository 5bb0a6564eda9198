#include "engine/ar/StillCamera.h"

#include <dlfcn.h>

#include <chrono>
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
// Uncompressed pictures of this size come only ten times a second from many.
constexpr int MotionJpeg = 'M' | 'J' << 8 | 'P' << 16 | 'G' << 24;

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
  explicit Reader(std::string source)
      : source_(std::move(source)), isFile_(std::filesystem::is_regular_file(source_)) {}

  static std::shared_ptr<Reader> Begin(const std::string& source) {
    auto reader = std::make_shared<Reader>(source);
    std::thread([reader] {
      reader->Read();
      std::lock_guard guard(reader->lock_);
      reader->hasEnded_ = true;
      reader->changed_.notify_all();
    }).detach();
    return reader;
  }
  // The camera is free then, but nobody waits for one that doesn't answer.
  void End() {
    constexpr auto patience = std::chrono::milliseconds(500);
    std::unique_lock guard(lock_);
    ends_ = true;
    changed_.notify_all();
    changed_.wait_for(guard, patience, [this] { return hasEnded_; });
  }

  bool IsFile() const { return isFile_; }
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

  void Read() {
    auto capture = NewCapture();
    if (!capture) return;
    cv::VideoCapture& camera = *capture;
    try {
      bool isLost = false;
      cv::Mat frame;
      while (WaitUntilDue()) {
        bool wasLost = std::exchange(isLost, !camera.grab() && !(Open(camera) && camera.grab()));
        if (isLost) {
          if (!wasLost) Logger::Error("the camera " + source_ + " gives no picture");
          if (isFile_) return;
          WaitForCamera();
          continue;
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
      Logger::Error("the camera " + source_ + ": " + failure.what());
    }
  }

  bool Open(cv::VideoCapture& camera) {
    camera.release();  // one that was pulled out gets its name back only when nobody holds it
    std::error_code error;
    // Others than the one for webcams would only try it, and may keep it open.
    int way = std::filesystem::is_character_file(source_, error) ? cv::CAP_V4L2 : cv::CAP_ANY;
    if (!std::filesystem::exists(source_, error) || !camera.open(source_, way)) return false;
    if (!isFile_) {
      camera.set(cv::CAP_PROP_FOURCC, MotionJpeg);  // before the size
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

  // Another program may have it, or it was pulled out.
  void WaitForCamera() {
    std::unique_lock guard(lock_);
    changed_.wait_for(guard, std::chrono::seconds(1), [&] { return ends_; });
  }

  const std::string source_;
  const bool isFile_;
  std::mutex lock_;  // for what follows
  std::condition_variable changed_;
  std::optional<Picture> newest_;
  double rate_ = UsualRate, clock_ = 0;
  int64_t framesRead_ = 0;
  bool ends_ = false, hasEnded_ = false;
};

StillCamera::StillCamera(std::string source, float focalLength)
    : source_(std::move(source)), focalLength_(focalLength) {}
StillCamera::~StillCamera() { End(); }

Result<void> StillCamera::Begin(App&) {
  reader_ = Reader::Begin(source_);
  withoutPicture_ = 0;
  return {};
}

void StillCamera::End() {
  if (reader_) reader_->End();
  reader_.reset();
  picture_.reset();
}

void StillCamera::Update(ARFrame& frame, float seconds) {
  constexpr float patience = 2;  // webcams may pause to adapt to the light
  auto picture = reader_->Take(seconds);
  withoutPicture_ = picture ? 0 : withoutPicture_ + seconds;
  if (withoutPicture_ > patience && !reader_->IsFile()) frame.picture = nullptr;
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
