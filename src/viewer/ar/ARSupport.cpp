/*
 * Finds out what AR a device can do and sets the session up for it. PrepareAR asks the session and
 * has it install what is missing; the state it leaves behind is what ModeOf turns into a way of
 * showing projects, and what the support checker reports. ARViewerConfig separately fetches the
 * current project's wishes for occlusion and writes them into the same session.
 */
#include "viewer/ar/ARSupport.h"

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "viewer/ar/ARSystem.h"

namespace Mokura::Viewer {

// The gyroscope counts first: without one, the session's state doesn't matter. States other than
// the two named below give arkit, even one that is still being checked, so the state has to be
// settled before.
ModeAR ModeOf(bool hasGyroscope, ARState state) {
  if (!hasGyroscope) return ModeAR::userdefinetarget;
  bool isMissing = state == ARState::Unsupported || state == ARState::NeedsInstall;  // that install failed
  return isMissing ? ModeAR::arSlam : ModeAR::arkit;
}

Routine PrepareAR() {
  auto& session = App::Current().Service<ARSession>();
  session.CheckAvailability();
  co_await Until([&session] { return session.State() != ARState::CheckingAvailability; });
  session.Install();
  co_await Until([&session] { return session.State() != ARState::Installing; });
}

Routine ARCoreSupportChecker::CheckARCoreSupport(std::function<void(bool)> status) {
  auto& session = GetApp().Service<ARSession>();
  session.CheckAvailability();
  co_await Until([&session] { return session.State() != ARState::CheckingAvailability; });
  // Must be noted before PrepareAR, which changes the state. It tells a fresh install from AR that
  // was there all along, and a failed install from a device without support.
  bool wasMissing = session.State() == ARState::NeedsInstall || session.State() == ARState::Installing;
  co_await PrepareAR();

  bool isReady = session.IsAvailable();
  std::string message = "ARCore is not supported on this device.";
  if (wasMissing) message = isReady ? "ARCore is installed and ready to use." : "Failed to install ARCore.";
  if (isReady && !wasMissing) message = "ARCore is supported and ready.";
  Logger::Info(message);
  Logger::Info("memory = " + std::to_string(GetApp().Service<Device>().memoryMegabytes));
  status(isReady);
}

void ARViewerConfig::OnFirstFrame() {
  auto apply = [&session = GetApp().Service<ARSession>()](const ViewerConfigs& configs) {
    const ViewerConfigItem& wishes = configs.viewer_configs;
    auto set = [](OcclusionMode& mode, const std::string& name) {
      // A name that stands for no mode leaves the session's present mode as it is.
      mode = OcclusionModeNamed(name).value_or(mode);
    };
    set(session.environmentDepth, wishes.envi_depth_mode);
    set(session.humanDepth, wishes.human_depth_mode);
    set(session.humanStencil, wishes.human_stencil_mode);
  };
  bool hasServer = !Locations::Instance().Api("").empty();
  if (CurrentProject().ID.empty() || !hasServer) return;
  Backend::Instance().GetViewerConfigs(CurrentProject().ID, apply, Logger::Info);
}

}  // namespace Mokura::Viewer
