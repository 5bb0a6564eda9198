/*
 * Moves the painted sky with the time of day and decides whether the dome or the gradient is
 * shown. Changes of LandscapeManager's dayTime or of IsDomeActive lead through ShowTimeOfDay and
 * dayTimeOffset to DayNight, which sets sun, moon, clouds and texture from one value. Entering AR
 * mode hides both skies.
 */
#include "viewer/environment/Skydome.h"

#include "core/events/EventManager.h"
#include "engine/scene/App.h"
#include "viewer/environment/LandscapeManager.h"
#include "viewer/modes/ARManager.h"

namespace Mokura::Viewer {

void Skydome::Constructor(Ref<LandscapeManager> landscapeManager, Ref<ARManager> arManager) {
  landscapeManager_ = landscapeManager;
  arManager_ = arManager;
}

void Skydome::OnCheckWiring(WiringCheck& check) const { check.Need("dayTimeOffset", dayTimeOffset); }

void Skydome::OnFirstFrame() {
  if (landscapeManager_) {
    landscapeManager_->dayTime.Subscribe(*this, [this](float) { ShowTimeOfDay(); });
  }
  IsDomeActive.Subscribe(*this, [this](bool) { ShowTimeOfDay(); });
  if (arManager_) arManager_->isARModeActive.Subscribe(*this, [this](bool isAR) { ShowInView(isAR); });
  Listen(*this, &Skydome::OnSkyGradient);
  Listen(*this, &Skydome::OnSkyColor);
}

void Skydome::ShowTimeOfDay() {
  // A hidden dome is not moved; IsDomeActive being set again brings it up to date.
  if (IsDomeActive && landscapeManager_) DayNight(dayTimeOffset(landscapeManager_->dayTime));
}

void Skydome::DayNight(float value) {
  constexpr float lastOfDay = 0.17f, start = 0.2f;
  dayValue = value;
  // DomeValue ends the day at exactly 0.17, so the limit itself still belongs to the sun.
  bool isNight = value > lastOfDay;
  sun->SetActive(!isNight);
  moon->SetActive(isNight);
  MoveTexture(value);
  Vec3 own = Owner().EulerAngles();
  // Noon's value of -0.1635 gives 0.0365 * 270, about 10 degrees.
  Vec3 turn{GetAngle(value + start), own.y, own.z};
  sun->SetLocalEulerAngles(turn);
  moon->SetLocalEulerAngles(turn);
  Vec3 place = clouds->LocalPosition();
  clouds->SetLocalPosition({GetPosition(value + start), place.y, place.z});
}

// OnComponentDestroyed comes here too, to put the material back to its first column.
void Skydome::MoveTexture(float value) {
  auto* renderer = SkydomeContainer ? SkydomeContainer->GetComponent<MeshRenderer>() : nullptr;
  if (renderer && renderer->GetMaterial()) renderer->GetMaterial()->SetTextureOffset("_MainTex", {value, 0});
}

void Skydome::SetActive(bool value) {
  IsDomeActive = value;
  // In AR only the wish is kept in IsDomeActive; ShowInView reads it when AR ends.
  if (IsAR()) return;
  gradientSkyDome->SetActive(useGradient && value);
  SkydomeContainer->SetActive(!useGradient && value);
}

void Skydome::ShowInView(bool isAR) {
  SkydomeContainer->SetActive(!isAR && IsDomeActive);
  if (isAR || IsDomeActive) {
    gradientSkyDome->SetActive(false);
  } else if (useGradient) {
    gradientSkyDome->SetActive(true);
  }
}

bool Skydome::IsAR() const { return arManager_ && arManager_->isARModeActive; }

void Skydome::OnSkyGradient(const BuildModeEvents::SetSkyGradientEvent&) {
  gradientSkyDome->SetActive(true);
  SkydomeContainer->SetActive(false);
  useGradient = true;
}

void Skydome::OnSkyColor(const BuildModeEvents::SetSkyColorEvent&) { gradientSkyDome->SetActive(false); }

}  // namespace Mokura::Viewer
