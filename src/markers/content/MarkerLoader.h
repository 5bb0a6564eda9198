#pragma once
#include <string>

#include "core/Engine.h"
#include "markers/MarkerData.h"

namespace Mokura::Markers {

class AssetLoaderQueue;

// Brings a marker's project onto it. Below its object, in `AssetDataParent`, stands what the project shows.
class MarkerLoader final : public Component {
 public:
  // The template "ARMode/MarkerLoader"; its root sleeps until the marker is found.
  static void Register(App& app);

  MarkerDataPtr _markerData;
  Ref<AssetLoaderQueue> assetLoaderQueue;
  Ref<SceneObject> AssetDataParent;
  Ref<SceneObject> progressPanel;  // gone once the project stands there
  bool _isLoadDataFailed = false;
  bool finishedLoadingObject = false;
  bool isMarkerFound = false;
  bool fixedLayout = false;

  void SetContentActive(bool active);  // with the marker's coming and going
  bool ContentLoadingEnabled() const { return _contentLoadingEnabled; }
  void SetContentLoadingEnabled(bool enabled);
  void UpdateProject();  // tries anew
  void OnErrorLoadData();

 private:
  bool _contentLoadingEnabled = true;
};

}  // namespace Mokura::Markers
