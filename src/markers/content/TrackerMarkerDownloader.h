#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::Markers {

// Keeps the device's markers fit for use before the scanner is opened: those that another version of the
// app left go, and the pictures of new ones can be fetched ahead. One lives as long as the app.
class TrackerMarkerDownloader final : public Component {
 public:
  inline static Ref<TrackerMarkerDownloader> Instance;

  void UpdateMarker(const std::string& json);  // the pictures of a list (ListMarkerData)
  Routine WaitForCheckMarker();                // those of the app's own list, after a while; once

  void OnComponentCreated() override;
  void OnFirstFrame() override;

 private:
  Routine FetchPictures(std::string json);

  bool checkMarker_ = false;
};

}  // namespace Mokura::Markers
