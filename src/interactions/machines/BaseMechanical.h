#pragma once
#include <string>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "engine/data/Record.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// A machine: it stands still until a switch, a script or another machine starts it, and again when the
// physics of the project end.
class BaseMechanical : public Component {
 public:
  bool IsFunctioning = false;
  bool AutoFunctioning = false;  // runs from the start; a switch that it is added to is on then
  bool IsKinematic = false;      // while it runs, others don't push it
  std::string sound;             // the effect that is heard when it does something
  RECORD_FIELDS(AutoFunctioning, IsKinematic, sound)

  virtual void Initialize();  // once, before the first start
  virtual void StartFunction();
  virtual void StopFunction() { IsFunctioning = false; }
  virtual void OnToggleSwitch() { IsFunctioning = !IsFunctioning; }
  void Press();  // a tap on it

  static void DescribeOperations(OperationTable& table);

 protected:
  void Sound() const;

 private:
  void OnPhysicsInactive(const BuildModeEvents::PhysicsInactiveEvent&) { StopFunction(); }
};

// Somebody wants to switch it. Whoever runs the machines does so, and has them run for it if need be.
struct MachinePressedEvent {
  BaseMechanical* Machine;
};

}  // namespace Mokura::Interactions
