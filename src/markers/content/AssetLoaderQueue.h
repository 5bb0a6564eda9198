#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/events/Reactive.h"

namespace Mokura::Markers {

class MarkerLoader;

// Fetches the markers' projects one after the other, and knows what the scanner's controls show of it.
class AssetLoaderQueue final : public Component {
 public:
  std::vector<Ref<MarkerLoader>> listMarkerToLoad;  // the head is being fetched
  ReactiveList<std::string> MarkerActive;           // ids of the markers in view, in the order found
  Reactive<int> totalMarker{0};                     // projects whose loading has begun
  Reactive<int> progressMarkerDownload{0};          // those that stand on their markers
  Reactive<bool> scanQRActive{false};
  bool VerticalLayoutMarker = false;  // projects stand up on their prints
};

}  // namespace Mokura::Markers
