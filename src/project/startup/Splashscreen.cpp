/*
 * Prepares the app for the device, then moves on to the next scene. On creation it settles how
 * much is logged and which orientations are allowed; in the first frame it limits the frame rate,
 * has the graphics defaults adjusted, shows the version and starts the copying of default data. A
 * routine then waits for the end of the frame and loads the next scene, whether or not the copying
 * has finished.
 */
#include "project/startup/Splashscreen.h"

#include "assets/objects/DefaultDataCopier.h"
#include "backend/Backend.h"
#include "core/device/TabletDetector.h"
#include "core/events/EventManager.h"
#include "core/events/GraphicSettingEvents.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/MokuraRuntimeSettings.h"
#include "core/state/Settings.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/screen/SetAppVersion.h"

namespace Mokura {

void Splashscreen::OnComponentCreated() {
  SetLogLevel();
  SetOrientations();
}

// Developers set the switch, whatever its value, to see everything.
void Splashscreen::SetLogLevel() {
  std::string debugSwitch = MokuraUtility::MD5Encryption(Settings::Text("debugSwitchWord"));
  bool isDebugging = GetApp().Service<Preferences>().Has(debugSwitch) || MokuraRuntimeSettings::isDevStart;
  // Logged before a filter is set, which might otherwise swallow it.
  Logger::Info(std::string("Debug Log enable = ") + (isDebugging ? "true" : "false"));
  // While debugging, the logger's filter is left as it was; otherwise the kind of build decides.
  if (isDebugging) return;
#ifdef NDEBUG
  Logger::SetFilter(LogLevel::Exception);
#else
  Logger::SetFilter(LogLevel::Info);
#endif
}

void Splashscreen::SetOrientations() {
  if (GetApp().Service<Device>().platform == Platform::Desktop) return;  // its window has any shape
  auto& screen = GetApp().Service<Screen>();
  if (TabletDetector::TabletDevice()) {
    screen.AllowOrientations({});
  } else {
    screen.AllowOrientations({ScreenOrientation::Portrait});
  }
}

void Splashscreen::OnFirstFrame() {
  auto& screen = GetApp().Service<Screen>();
  Logger::Info("Refresh rate = " + std::to_string(int(screen.refreshRate)));
  // A display with 120 Hz gets a limit of 60, while one with 60 Hz keeps the limit it had.
  if (screen.refreshRate >= 90) {
    screen.frameRateLimit = 60;
    Logger::Info("Device model high set framerate to 60fps");
  }
  Logger::Info("target framerate = " + std::to_string(screen.frameRateLimit));
  Raise(GraphicSettingEvent::AdjustDefaultGraphicSetting());
  // MenuManager reads this in its first frame to choose the menu to open. It is separate from the
  // member nextScene, which is the scene loaded from here.
  GameStatic::NextScene = AppScenes::Home;
  SetVersion();
  // Nobody waits for it here.
  DefaultDataCopier::ExecuteCopyDefaultData(Backend::Instance(), true, false, {});
  StartRoutine(IECheckProcess());
}

void Splashscreen::SetVersion() { appVersion->text = SetAppVersion::VersionText(); }

Routine Splashscreen::IECheckProcess() {
  // Gives the splash screen, with its version text, one whole frame before loading starts.
  co_await EndOfFrame();
  Logger::Info("Before call next scene");
  NextScene();
}

void Splashscreen::NextScene() { GetApp().LoadSceneAsync(nextScene); }

void Splashscreen::Disagree() { GetApp().RequestQuit(); }

}  // namespace Mokura
