#pragma once
#include <string>

#include "backend/loading/IMarkerTarget.h"
#include "core/Engine.h"
#include "engine/ar/ImageTracker.h"
#include "markers/MarkerData.h"

namespace Mokura::Markers {

class MarkerLoader;

enum class TargetType { LocalImage, LocalTargetData, Cloud };

// A marker in the scanner's world, on an object that has the marker's id as its name. It moves with its print
// and shows what hangs below it while the print is in view.
class TrackerImageTargetController final : public Component, public IMarkerTarget {
 public:
  Ref<MarkerLoader> markerLoader;  // of the project that stands on it
  std::string TargetName, TargetPath;
  float TargetSize = 1;
  int Type = 1;  // 0: TargetPath is a whole path, 1: below the app's resources
  Ref<Engine::ImageTracker> ImageTracker;
  TargetType targetType = TargetType::LocalImage;
  bool xFlip = false;
  bool qrmarker = false;  // found by its code
  bool Tracked = false;
  float viewDuration = 0;       // when it was found last, seconds since the app's start
  int customMarkerSession = 0;  // its place among the contents that were ever seen; 0: not seen yet

  void OnFound();
  void OnLost();
  void OnTracking(const ARPose& pose);
  void SetXFlip() { xFlip = !xFlip; }
};

}  // namespace Mokura::Markers
