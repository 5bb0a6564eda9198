#pragma once
#include <deque>

#include "backend/upload/UploadPlan.h"
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Saves the user's files on the servers, for a later restore: those that are not there yet. Begins by itself,
// runs once and goes on when the app scene changes.
class ProjectUploader final : public Component {
 public:
  int FailedCount() const { return failedCount_; }
  bool IsDone() const { return hasStarted_ && runningCount_ == 0; }

  void OnComponentCreated() override;
  void OnFirstFrame() override { StartUpload(); }

 private:
  void StartUpload();
  Routine UploadNextItems();
  Routine CheckAsset(UploadItem item);
  Routine UploadingFile(UploadItem item);
  void Fail(const UploadItem& item, const std::string& reason);
  void Finish();

  std::deque<UploadItem> waiting_;
  int runningCount_ = 0;
  int failedCount_ = 0;
  bool hasStarted_ = false;
};

}  // namespace Mokura
