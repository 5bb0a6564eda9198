#pragma once
#include <vector>

#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/events/Signal.h"
#include "engine/physics/Collider.h"
#include "interactions/machines/BaseMechanical.h"

namespace Mokura::Interactions {
class ToggleSwitch;
}

namespace Mokura::Viewer {

// Plays with the objects of the scene that is shown: they fall, those that touch hold together, and a tap on
// a machine runs it. In the end all are back in their places.
class ScenePhysics : public Component {
 public:
  using Machines = std::vector<Ref<Interactions::BaseMechanical>>;

  Wired<SceneObject> TheWorld{"TheWorld"};              // the root of all that is loaded
  Wired<SceneObject> creationHolder{"creationHolder"};  // below it: the 3D objects

  Signal<const Machines&> OnMachinesRun;  // they can be switched from now on

  void Constructor(SceneProjectDataManager& model) { model_ = model; }

  virtual void PlayGame();                                           // from the next frame on
  void RunMachines(Ref<Interactions::BaseMechanical> pressed = {});  // the same; switches that one then
  void Stop();
  void StopIfRunning();
  bool IsFalling() const { return isFalling_; }
  Machines FindMachines() const;
  void JointAttacher(SceneObject& block, const std::vector<Collider*>& connectedBodyName);

  void OnFirstFrame() override;

 protected:
  Routine IEPlay(bool isFalling);
  void EndPhysics(bool showsScene);

  Ref<SceneProjectDataManager> model_;
  RoutineHandle play_, end_;

 private:
  Routine IERunMachines(Ref<Interactions::BaseMechanical> pressed);
  static void Connect(Interactions::ToggleSwitch& toggle, const Machines& machines);
  void MakeRound(SceneObject& object);
  void MakeMovable(SceneObject& object);
  void ClearTheWay();
  void OnPressed(const Interactions::MachinePressedEvent& event);
  void OnPhysicsInactive(const BuildModeEvents::PhysicsInactiveEvent&);
  // The project has no place for a while, and no size.
  void OnStartScan(const AREvents::ARStartScanEvent&) { StopIfRunning(); }
  void OnCurrentSceneSet(const CurrentSceneSetEvent&);

  bool isFalling_ = false;
  RoutineHandle start_;                           // of the machines
  PerLife<std::vector<Ref<Component>>> physics_;  // what was added to play
  PerLife<std::vector<Ref<Collider>>> switchedOff_;
};

}  // namespace Mokura::Viewer
