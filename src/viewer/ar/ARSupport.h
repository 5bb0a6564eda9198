#pragma once
#include <functional>

#include "core/Engine.h"
#include "engine/ar/ARSession.h"
#include "engine/scene/Component.h"

namespace Mokura::Viewer {

// How a device can show things in AR.
enum class ModeAR {
  userdefinetarget,  // on a picture that the user chooses; devices that don't feel how they are moved
  arkit,             // on surfaces that the device's own AR finds
  groundplane,
  arSlam,  // on surfaces that the app finds by itself
};

// `state`: what the session says once it was asked, see PrepareAR.
ModeAR ModeOf(bool hasGyroscope, ARState state);

// What people are told before they walk about with their device.
inline constexpr const char* mindSurroundings =
    "While using this app, please be aware of your surroundings.\n"
    "It is recommended that younger children have supervision while using Augmented Reality.";

// Waits until it is known whether the session can run, and has it installed where it is missing.
Routine PrepareAR();

// Answers pages that ask whether this device can do AR.
class ARCoreSupportChecker final : public Component {
 public:
  Routine CheckARCoreSupport(std::function<void(bool)> status);
};

// Asks the session for what the project's page on the web says about hiding things behind real ones.
class ARViewerConfig final : public Component {
 public:
  void OnFirstFrame() override;
};

}  // namespace Mokura::Viewer
