#pragma once
#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "core/events/EventManager.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Markers {

// Shows the scanner's reset button when a scan begins.
class TrackerUIController final : public Component {
 public:
  Ref<SceneObject> ResetARBBtn;

  void OnFirstFrame() override { Listen(*this, &TrackerUIController::OnScan); }

 private:
  void OnScan(const AREvents::ARStartScanEvent&) {
    if (ResetARBBtn) ResetARBBtn->SetActive(true);
  }
};

}  // namespace Mokura::Markers
