#include "interactions/machines/RegisterMachines.h"

#include "interactions/library_objects/PartFinder.h"
#include "interactions/machines/Explosive.h"
#include "interactions/machines/Flap.h"
#include "interactions/machines/FlatJoint.h"
#include "interactions/machines/Magnet.h"
#include "interactions/machines/MeshCombiner.h"
#include "interactions/machines/Spawner.h"
#include "interactions/machines/Spinner.h"
#include "interactions/machines/Spring.h"
#include "interactions/machines/ToggleSwitch.h"

namespace Mokura::Interactions {

namespace {

void LoadNothing(BaseMechanical&, const Json&) {}

// With the fields that all machines have.
template <class Machine, class Load>
void Register(const char* kind, Load load) {
  RegisterBundleComponent<Machine>(kind, [load](Machine& machine, const Json& json) {
    machine.AutoFunctioning = json["AutoFunctioning"].AsBool();
    machine.IsKinematic = json["IsKinematic"].AsBool();
    machine.sound = json["sound"].AsText();
    load(machine, json);
  });
}

void LoadExplosive(Explosive& explosive, const Json& json) {
  explosive.Radius = json["Radius"].AsFloat(explosive.Radius);
  explosive.Power = json["Power"].AsFloat(explosive.Power);
  explosive.ImpactVelocity = json["ImpactVelocity"].AsFloat(explosive.ImpactVelocity);
  explosive.ExplosionLift = json["ExplosionLift"].AsFloat(explosive.ExplosionLift);
  explosive.pieces = PartFinder(explosive).Objects(json["pieces"]);
}

void LoadFlap(Flap& flap, const Json& json) {
  flap.Rotation = json["Rotation"].AsFloat();
  flap.Duration = json["Duration"].AsFloat(flap.Duration);
  flap.FlapObject = PartFinder(flap).Optional(json["FlapObject"]);
}

void LoadMagnet(Magnet& magnet, const Json& json) {
  magnet.magnetForce = json["magnetForce"].AsFloat(magnet.magnetForce);
  magnet.isAttracted = json["isAttracted"].AsBool(true);
  magnet.innerRadius = json["innerRadius"].AsFloat(magnet.innerRadius);
  magnet.outerRadius = json["outerRadius"].AsFloat(magnet.outerRadius);
}

void LoadSpawner(Spawner& spawner, const Json& json) {
  spawner.objectSpawn = PartFinder(spawner).Optional(json["objectSpawn"]);
  spawner.time = json["time"].AsFloat(spawner.time);
  spawner.objectSpawnLifeTime = json["objectSpawnLifeTime"].AsFloat(spawner.objectSpawnLifeTime);
  spawner.power = json["power"].AsFloat(spawner.power);
}

}  // namespace

void RegisterMachines() {
  Register<DestroyerMechanical>("DestroyerMechanical", LoadNothing);
  Register<ToggleSwitch>("ToggleSwitch", LoadNothing);
  Register<Explosive>("Explosive", LoadExplosive);
  Register<Flap>("Flap", LoadFlap);
  Register<Magnet>("Magnet", LoadMagnet);
  Register<Spawner>("Spawner", LoadSpawner);
  Register<FlatJoint>("FlatJoint", [](FlatJoint& plate, const Json& json) {
    plate.Angle = static_cast<FlatJoint::JointAngle>(json["Angle"].AsInt());
  });
  Register<Spinner>("Spinner", [](Spinner& spinner, const Json& json) {
    spinner.RotateDirection = PointFromJson(json["RotateDirection"], Zero);
  });
  Register<Spring>(
      "Spring", [](Spring& spring, const Json& json) { spring.Force = json["Force"].AsFloat(spring.Force); });
  RegisterBundleComponent<MeshCombiner>("MeshCombiner", [](MeshCombiner&, const Json&) {});
}

}  // namespace Mokura::Interactions
