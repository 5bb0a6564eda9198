#pragma once
#include <vector>

#include "engine/data/Record.h"
#include "interactions/machines/BaseMechanical.h"

namespace Mokura::Interactions {

// Swings a part of itself to and fro, with the blocks that stand on it.
class Flap final : public BaseMechanical {
 public:
  float Rotation = 0;        // degrees
  float TargetRotation = 0;  // of the way that is under way
  float Duration = 1;        // seconds for each way
  bool Test = false;         // starts it in the next frame
  RECORD_FIELDS_AFTER(BaseMechanical, Rotation, Duration)
  Ref<SceneObject> FlapObject;
  Vec3 InitRotation{0};
  std::vector<Ref<SceneObject>> Flaps;  // its children; blocks above them hold on to them

  void Initialize() override;
  void StartFunction() override;
  void StopFunction() override;
  void OnToggleSwitch() override { IsFunctioning ? StopFunction() : StartFunction(); }
  void Restart();  // the next way
  void AddJointFlap();
  void RemoveJoints();

  void OnUpdate() override;
  void OnPhysicsStep() override;
  static void DescribeOperations(OperationTable& table);

 private:
  float Angle() const;

  PerLife<bool> hasStarted_;
  float from_ = 0, way_ = 0;  // where this way began, and how much of it is done: 0 to 1
};

}  // namespace Mokura::Interactions
