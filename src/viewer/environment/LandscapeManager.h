#pragma once
#include <vector>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "engine/events/Reactive.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/tween/Tween.h"

namespace Mokura::Viewer {

class ARManager;
class Skydome;

// The surroundings of the 3D view: what the project stands on, its sun, and the colours of the time of day.
// Its object is there only while the view is 3D.
class LandscapeManager final : public Component {
 public:
  struct Landscape {
    Ref<SceneObject> LandscapeObject;  // none: nothing below the project
    int ID = 0;
  };

  Ref<SceneObject> grid;
  std::vector<Landscape> landscapes;
  std::vector<Ref<Light>> sun;
  // Over the day, in even steps from time 0 to time 1: the light from above, and what lies behind everything.
  std::vector<Color> DayAmbients, SkyAmbients;
  std::vector<Ref<Camera>> Cameras;  // they show that background

  int currentLandscapeValue = 0;  // an index; one that there isn't means none
  Reactive<float> dayTime = 0.5f;
  Reactive<Color> CurrentLandscapeColor;  // the background that was last chosen for a project

  void Constructor(Ref<ARManager> arManager, Ref<Skydome> skyDome);

  void LandscapeFunction(int dropdownvalue);  // shows it for now
  void RefreshLandscapeMode() { LandscapeFunction(currentLandscapeValue); }
  void LandscapeChooser(int value);
  void LandscapeLoader(int id);
  void ShowGrid(bool active);

  void SetShadow(int value);  // see LightShadows
  int GetShadow() const;
  void SetAmbientOcclusion(bool) {}  // there is none

  void SetSkyAmbient(float value);
  void SetCameraBackgroundAmbient(float value);
  void SetSunRotation(float value);
  void ChangeColor(Color color);

  void OnComponentCreated() override;
  void OnFirstFrame() override;

 private:
  void OnSkyColor(const BuildModeEvents::SetSkyColorEvent& event) { ChangeColor(event.color); }
  void OnSkyGradient(const BuildModeEvents::SetSkyGradientEvent& event);
  void OnSkyPlain(const BuildModeEvents::SetSkyPlainEvent& event);
  void OnCameraPlaced(const BuildModeEvents::SetCameraPositionAndTarget& event);

  Ref<ARManager> arManager_;
  Ref<Skydome> skyDome_;
  Ref<Camera> mainCamera_;
  PerLife<Tween> look_;
};

}  // namespace Mokura::Viewer
