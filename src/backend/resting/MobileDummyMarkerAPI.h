/*
 * Fulfils the marker interface without doing any work. The throw leaves the call at once, so
 * neither the success callback nor `OnError` runs, and a caller has to catch the exception
 * instead.
 */
#pragma once
#include "backend/NotImplementedError.h"
#include "backend/api/IMokuraMarkerAPI.h"

namespace Mokura {

// For apps without markers: every operation throws NotImplementedError.
class MobileDummyMarkerAPI final : public IMokuraMarkerAPI {
 public:
  void GetFeaturedUserMarker(OnFeatured, OnError) override {
    throw NotImplementedError("GetFeaturedUserMarker");
  }
  void LoadUserMarkerData(const std::string&, OnMarkers, OnError, bool) override {
    throw NotImplementedError("LoadUserMarkerData");
  }
  void LoadProjectMarkerData(const std::string&, OnMarkers, OnError, bool) override {
    throw NotImplementedError("LoadProjectMarkerData");
  }
};

}  // namespace Mokura
