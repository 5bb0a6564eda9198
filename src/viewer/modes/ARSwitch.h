#pragma once
#include <functional>

#include "core/events/AREvents.h"
#include "viewer/environment/LandscapeManager.h"
#include "viewer/modes/IARSystem.h"

namespace Mokura::Viewer {

// Takes a screen's world from the 3D view into AR and back. The screens' own classes add what else changes.
//
// A switch takes some frames. One that is asked for meanwhile follows it, unless the next wish takes it back.
// The 3D view stays until the device's camera shows something.
class ARSwitch : public Component {
 public:
  enum class State { AR, ThreeD };

  Wired<SceneObject> mokuraWorldGO{"mokuraWorldGO"};  // the world root
  Ref<Camera> mainCamera;                             // of the 3D view; the main one unless set

  ModeAR modeAR = ModeAR::arkit;       // what the device can do, once it was asked
  State CurrentState = State::ThreeD;  // or the one that a switch under way leads to
  Ref<ARGestures> arControl;           // while the world is shown in AR

  void Constructor(Ref<IARSystem> arSystem, Ref<LandscapeManager> landscapeManager);

  // Asks the device; the answer may take a while.
  void ARFrameworkSupported(std::function<void(bool)> isSupported);

  // From now on projects stand on pictures that the user chooses, or again on what the device finds.
  void SwitchARUserDefineTarget() { SwitchARTo(ModeAR::userdefinetarget); }
  void SwitchARToSurfaces() { SwitchARTo(deviceMode_); }
  bool CanFindSurfaces() const { return deviceMode_ != ModeAR::userdefinetarget; }

  void OnFirstFrame() override;

 protected:
  void SwitchTo(State state);

  virtual void EnterAR(const IARSystem::View& view);
  virtual void LeaveAR();
  virtual void StayIn3D(bool hasFailed);  // AR was taken back, or can't be had, before it began
  virtual void OnPlaced() {}
  virtual float SizeInAR() const { return 1; }
  virtual const char* NameOf(State state) const = 0;  // for the statistics

 private:
  void SwitchARTo(ModeAR mode);
  Routine FollowWish();
  Routine SwitchARModeFcn();
  Routine DetectARKitSupport(std::function<void(ModeAR)> onCheckComplete);
  void LogSwitch(State state);
  void SetLighting(Light& light);
  void MindSurroundings();
  void OnARObjectPlaced(const AREvents::ARPlaceObjectEvent& event);

  bool isWorldInAR_ = false;  // follows CurrentState at the end of a switch
  bool isSwitching_ = false;
  bool isDeviceKnown_ = false;
  ModeAR deviceMode_ = ModeAR::arkit;
  bool comesFromAR_ = false;  // of another kind
  Ref<IARSystem> arSystem_;
  Ref<LandscapeManager> landscapeManager_;
};

}  // namespace Mokura::Viewer
