/*
 * Shows one landscape at a time and colours the scene by the time of day. A change of dayTime runs
 * through its subscription to the light from above, the sun and, under an active dome, the
 * background of the cameras. Build mode events set the background colour, choose the landscape and
 * place the camera.
 */
#include "viewer/environment/LandscapeManager.h"

#include <optional>

#include "core/events/EventManager.h"
#include "engine/render/Environment.h"
#include "engine/scene/App.h"
#include "viewer/environment/Skydome.h"
#include "viewer/modes/ARManager.h"

namespace Mokura::Viewer {

namespace {

constexpr int projectLandscape = 1;  // below projects that choose their own background

// The colour at that time of a day of `count` steps; nothing from the last one on.
std::optional<Color> ColorAt(const std::vector<Color>& colors, size_t count, float time) {
  // With 5 steps, time 0.6 gives place 2.4: four tenths of the way from colour 2 to colour 3. Time
  // 1 gives place 4, which has no next colour.
  float place = float(count - 1) * time;
  // Written as a negation so that NaN is turned away together with negative times; neither may be
  // converted to an index.
  if (count == 0 || !(place >= 0)) return {};
  auto index = size_t(place);
  if (index + 1 >= count || index + 1 >= colors.size()) return {};
  return Lerp(colors[index], colors[index + 1], place - float(index));
}

}  // namespace

void LandscapeManager::Constructor(Ref<ARManager> arManager, Ref<Skydome> skyDome) {
  arManager_ = arManager;
  skyDome_ = skyDome;
}

void LandscapeManager::OnComponentCreated() {
  dayTime.Subscribe(*this, [this](float time) {
    if (skyDome_ && skyDome_->IsDomeActive) SetCameraBackgroundAmbient(time);
    SetSkyAmbient(time);
    SetSunRotation(time);
  });
  if (skyDome_) {
    // The background for the present time is set whichever way the dome is switched.
    skyDome_->IsDomeActive.Subscribe(*this, [this](bool) { SetCameraBackgroundAmbient(dayTime); });
  }
  RefreshLandscapeMode();
}

void LandscapeManager::OnFirstFrame() {
  mainCamera_ = Camera::Main(GetApp());  // in AR it is another one
  Listen(*this, &LandscapeManager::OnSkyColor);
  Listen(*this, &LandscapeManager::OnSkyGradient);
  Listen(*this, &LandscapeManager::OnSkyPlain);
  Listen(*this, &LandscapeManager::OnCameraPlaced);
  if (!arManager_) return;
  arManager_->isARModeActive.Subscribe(*this, [this](bool isAR) { Owner().SetActive(!isAR); });
}

void LandscapeManager::LandscapeFunction(int dropdownvalue) {
  // All go off first, so an index outside the list leaves none shown. The stored choice isn't
  // touched, and RefreshLandscapeMode can bring it back.
  for (Landscape& landscape : landscapes) {
    if (landscape.LandscapeObject) landscape.LandscapeObject->SetActive(false);
  }
  if (dropdownvalue < 0 || size_t(dropdownvalue) >= landscapes.size()) return;
  auto& chosen = landscapes[size_t(dropdownvalue)].LandscapeObject;
  if (chosen) chosen->SetActive(true);
}

void LandscapeManager::LandscapeChooser(int value) {
  currentLandscapeValue = value;
  RefreshLandscapeMode();
}

void LandscapeManager::LandscapeLoader(int id) {
  // Finds the index for an ID; the first match wins, and an unknown ID leaves the present
  // landscape.
  for (size_t i = 0; i < landscapes.size(); ++i) {
    if (landscapes[i].ID == id) return LandscapeChooser(int(i));
  }
}

void LandscapeManager::ShowGrid(bool active) {
  if (grid) grid->SetActive(active);
}

void LandscapeManager::SetShadow(int value) {
  for (auto& light : sun) {
    if (light) light->shadows = LightShadows(value);
  }
}

int LandscapeManager::GetShadow() const {
  for (auto& light : sun) {
    if (light && light->shadows != LightShadows::None) return int(light->shadows);
  }
  return 0;
}

void LandscapeManager::SetSkyAmbient(float value) {
  if (auto color = ColorAt(DayAmbients, DayAmbients.size(), value)) {
    GetApp().Service<Environment>().ambient.above = *color;
  }
}

void LandscapeManager::SetCameraBackgroundAmbient(float value) {
  // The steps are those of DayAmbients, so both lists change colour at the same times. Where
  // SkyAmbients is shorter, the cameras keep what they have.
  auto color = ColorAt(SkyAmbients, DayAmbients.size(), value);
  if (!color) return;
  for (auto& camera : Cameras) {
    if (camera) camera->background = *color;
  }
}

void LandscapeManager::SetSunRotation(float value) {
  for (auto& light : sun) {
    if (!light) continue;
    SceneObject& object = light->Owner();
    // Which way a light is turned about its own axis makes no difference.
    object.SetLocalEulerAngles(
        {180 * value + 20, object.LocalRotation().y + 20, object.LocalEulerAngles().z + 20});
  }
}

void LandscapeManager::ChangeColor(Color color) {
  // Holds until the time of day next writes a background to the same cameras.
  for (auto& camera : Cameras) {
    if (camera) camera->background = color;
  }
  CurrentLandscapeColor = color;
}

void LandscapeManager::OnSkyGradient(const BuildModeEvents::SetSkyGradientEvent&) {
  LandscapeChooser(projectLandscape);
}

void LandscapeManager::OnSkyPlain(const BuildModeEvents::SetSkyPlainEvent& event) {
  ChangeColor(event.color);
  LandscapeChooser(projectLandscape);
}

// Records have their z axis the other way round.
void LandscapeManager::OnCameraPlaced(const BuildModeEvents::SetCameraPositionAndTarget& event) {
  if (!mainCamera_) return;
  auto mirrored = [](Vec3 point) { return Vec3(point.x, point.y, -point.z); };
  SceneObject& object = mainCamera_->Owner();
  Vec3 place = mirrored(event.cameraPosition);
  // The camera jumps to its place and only the turn takes time. The direction is measured from the
  // new place, with both points mirrored: a z of 5 becomes -5.
  object.SetPosition(place);
  // Two turns at once would both write the camera's rotation.
  look_->Kill();
  look_ = Tween::Rotation(object, LookRotation(mirrored(event.cameraTarget) - place), 0.3f)
              .SetEase(Ease::InOutQuad);
}

}  // namespace Mokura::Viewer
