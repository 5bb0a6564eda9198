#pragma once
#include <string>

namespace Mokura {

// Shows that the user's files are being saved. Bound in the app's container by the web shell, whose page
// shows it.
class ISyncProgress {
 public:
  virtual ~ISyncProgress() = default;
  virtual void ShowSyncProgress(const std::string& message) = 0;
  virtual void HideSyncProgress() = 0;
};

}  // namespace Mokura
