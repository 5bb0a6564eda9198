#pragma once
#include <functional>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "engine/events/Reactive.h"
#include "engine/render/MeshRenderer.h"

namespace Mokura::Viewer {

class ARManager;
class LandscapeManager;

// The sky of the 3D view: a painted dome with sun, moon and clouds that follow the time of day, or an even
// gradient.
class Skydome final : public Component {
 public:
  Wired<SceneObject> SkydomeContainer{
      "SkydomeContainer"};  // the painted dome; its material's texture moves with the day
  Wired<SceneObject> gradientSkyDome{"gradientSkyDome"};
  Wired<SceneObject> sun{"sun"}, moon{"moon"}, clouds{"clouds"};
  std::function<float(float)> dayTimeOffset;  // from the time of day to the dome's value

  bool useGradient = false;
  float dayValue = 0;
  float PositionMultiplier = 20;  // how far the clouds travel
  Reactive<bool> IsDomeActive = true;

  void Constructor(Ref<LandscapeManager> landscapeManager, Ref<ARManager> arManager);

  void SetActive(bool value);
  void DayNight(float value);
  static float GetAngle(float SliderValue) { return SliderValue * 270; }
  float GetPosition(float SliderValue) const { return PositionMultiplier * SliderValue; }

  void OnCheckWiring(WiringCheck& check) const override;
  void OnFirstFrame() override;
  void OnComponentDestroyed() override { MoveTexture(0); }

 private:
  void ShowTimeOfDay();
  void MoveTexture(float value);
  void ShowInView(bool isAR);
  bool IsAR() const;
  void OnSkyGradient(const BuildModeEvents::SetSkyGradientEvent& event);
  void OnSkyColor(const BuildModeEvents::SetSkyColorEvent& event);

  Ref<LandscapeManager> landscapeManager_;
  Ref<ARManager> arManager_;
};

}  // namespace Mokura::Viewer
