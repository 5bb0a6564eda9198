/*
 * Sets shadows, texture detail and edge smoothing, either from a device level or from explicit
 * settings. On creation it applies the settings kept from an earlier run, if there are any. After
 * that two events drive it: AdjustDefault rates the device unless a level has been applied
 * already, while Adjust stores the new settings and applies them at once.
 */
#include "core/device/QualitySettingsManager.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/render/Graphics.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

using GraphicSettingEvent::AdjustGraphicSetting;

namespace {

// What was asked for, in the preferences.
constexpr std::pair<const char*, int AdjustGraphicSetting::*> keptSettings[] = {
    {"pictureQuality", &AdjustGraphicSetting::quality},
    {"pictureShadow", &AdjustGraphicSetting::shadow},
    {"pictureTexture", &AdjustGraphicSetting::texture},
    {"pictureAntiAlias", &AdjustGraphicSetting::antiAlias}};

struct Quality {
  const char* name;
  LightShadows shadows;
  int textureHalvings;
};
// Indexed by device level, so the order must match DeviceLevel: Low, Medium, High.
constexpr Quality qualities[] = {
    {"Low", LightShadows::None, 1}, {"Medium", LightShadows::Hard, 0}, {"High", LightShadows::Soft, 0}};

// 0 or less gives None, 1 and 2 give Quick, and 4, say, gives Best.
EdgeSmoothing SmoothingFor(int samples) {
  return samples <= 0 ? EdgeSmoothing::None : samples <= 2 ? EdgeSmoothing::Quick : EdgeSmoothing::Best;
}

}  // namespace

void QualitySettingsManager::ApplyQualitySettings(int deviceLevel) {
  // Levels out of range go to the nearest end: 5 is treated as High, -1 as Low.
  const Quality& quality = qualities[std::clamp(deviceLevel, 0, 2)];
  Logger::Info(std::string("device level = ") + quality.name);
  auto& graphics = App::Current().Service<Graphics>();
  graphics.maxShadows = quality.shadows;
  graphics.textureHalvings = quality.textureHalvings;
}

void QualitySettingsManager::OnComponentCreated() {
  Listen(*this, &QualitySettingsManager::AdjustDefault);
  Listen(*this, &QualitySettingsManager::Adjust);
  auto& preferences = GetApp().Service<Preferences>();
  AdjustGraphicSetting kept{};
  for (auto& [key, field] : keptSettings) kept.*field = preferences.GetInt(key);
  // Adjust writes the four keys together, so the first one stands for all. Without it the values
  // read above are no one's choice and must not be applied.
  if (preferences.Has(keptSettings[0].first)) Apply(kept);
}

void QualitySettingsManager::AdjustDefault(const GraphicSettingEvent::AdjustDefaultGraphicSetting&) {
  if (initialized_) return;
  Logger::Info("OnAdjustDefaultGraphicSettingTriggered");
  ApplyDeviceLevel();
  initialized_ = true;
}

void QualitySettingsManager::Adjust(const AdjustGraphicSetting& event) {
  auto& preferences = GetApp().Service<Preferences>();
  for (auto& [key, field] : keptSettings) preferences.SetInt(key, event.*field);
  Apply(event);
}

void QualitySettingsManager::Apply(const AdjustGraphicSetting& wanted) {
  // A negative quality means no level: `initialized_` is left alone, so a later AdjustDefault may
  // still rate the device.
  if (wanted.quality >= 0) {
    initialized_ = true;
    ApplyQualitySettings(wanted.quality);
  }
  auto& graphics = GetApp().Service<Graphics>();
  // These come after the level's preset, so explicit shadow and texture values override it:
  // quality 2 with shadow 0 ends without shadows.
  graphics.maxShadows = LightShadows(std::clamp(wanted.shadow, 0, 2));
  graphics.textureHalvings = std::max(wanted.texture, 0);
  graphics.SetSmoothing(SmoothingFor(wanted.antiAlias));
}

void QualitySettingsManager::ApplyDeviceLevel() {
  int level = int(DeviceSpec::CheckDeviceLevel());
  ApplyQualitySettings(level);
  Logger::Info("_deviceLevel = " + std::to_string(level));
  GetApp().Service<Preferences>().SetInt("DeviceLevel", level);
}

}  // namespace Mokura
