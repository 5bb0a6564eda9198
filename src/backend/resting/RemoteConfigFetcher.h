#pragma once
#include <string>
#include <utility>

namespace Mokura {

// Stands in for a service of remote settings. It fetches nothing: Backend::GetRemoteConfigData does that.
class RemoteConfigFetcher {
 public:
  // What such a service would be told about the user and the app: nothing.
  struct userAttributes {};
  struct appAttributes {};

  explicit RemoteConfigFetcher(std::string enviId) : enviId(std::move(enviId)) {}
  void Initialize() {}
  bool IsFetched() const { return isFetched; }

  bool isFetched = false;
  std::string enviId;  // the environment
};

}  // namespace Mokura
