#pragma once
#include <string>
#include <vector>

#include "backend/loading/IMarkerTarget.h"
#include "core/Engine.h"
#include "engine/ar/ImageTracker.h"
#include "engine/scene/SceneObject.h"
#include "markers/MarkerData.h"

namespace Mokura::Markers {

class MarkerLoader;

// A marker in the scanner's world, on an object that has the marker's id as its name. It moves with its print
// and shows what hangs below it while the print is in view. Its scale is the width of the print.
class TrackerImageTargetController final : public Component, public IMarkerTarget {
 public:
  Ref<MarkerLoader> markerLoader;                            // of the project that stands on it
  Wired<Engine::ImageTracker> ImageTracker{"ImageTracker"};  // it knows the target by the marker's id
  std::string TargetPath;                                    // the picture's file
  int Type = 1;           // 0: TargetPath is a whole path, 1: below the app's resources
  float TargetSize = 1;   // what stands on it is larger by this
  bool xFlip = false;     // as in a mirror
  bool qrmarker = false;  // found by its code
  bool Tracked = false;
  float viewDuration = 0;       // when it was found last, seconds since the app's start
  int customMarkerSession = 0;  // its place among the contents that were ever seen; 0: not seen yet

  void SetTargetFromCloud(ImageTarget target);  // in place of the file's picture
  bool IsBeingLearned() const { return !isRead_ || ImageTracker->IsLearning(Owner().Name()); }

  void OnFound();
  void OnLost();
  void OnTracking(const ARPose& pose);
  void SetXFlip() { xFlip = !xFlip; }
  // Its project's loader is a new one: while the print is out of view, that isn't seen either.
  void ShowOrHideLoader();

  const MarkerData& Marker() const;
  float TargetWidth() const { return Owner().LocalScale().x; }
  float TargetHeight() const { return Owner().LocalScale().y; }

  void OnFirstFrame() override;

 private:
  void LoadImageTarget();
  void AddTarget(std::shared_ptr<const Picture> picture);
  void See(const TrackedImage& image);
  void Reveal();
  void Conceal();
  void ReportFound() const;
  void ReportLost();  // and counts it
  std::string MarkerKind() const;

  bool isGiven_ = false;                // the target, without a file
  bool isRead_ = false;                 // also when that has failed
  float printWidth_ = 1;                // metres
  std::vector<Ref<Component>> hidden_;  // with the last loss
};

}  // namespace Mokura::Markers
