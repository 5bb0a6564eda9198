#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Fetches one video for later, when there may be no network. Made for one download: its scene object goes
// when that ends, and lives through changes of the app scene.
class PromoVideoDownloader final : public Component {
 public:
  // `key`: a plain file name, under which the video is kept. One that is there stays as it is.
  void DownlodVideoAds(std::string pathVideoUrl, std::string key);

  void OnComponentCreated() override;

 private:
  Routine Download(std::string address, std::string key);
};

}  // namespace Mokura
