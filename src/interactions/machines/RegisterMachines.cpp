/*
 * Ties each machine component to the name that bundle data uses for it. Components with references
 * to parts of their model, or with a direction, also get a loader that reads these from the JSON;
 * the rest are registered by name alone. ObjectSpawnDestroyer isn't among them, since Explosive
 * and Spawner add it in code.
 */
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

void LoadExplosive(Explosive& explosive, const Json& json) {
  // The pieces stay parts of the model; Explosive copies them when it goes off.
  explosive.pieces = PartFinder(explosive).Objects(json["pieces"]);
}

void LoadFlap(Flap& flap, const Json& json) {
  // Flap checks FlapObject before it starts or turns, so a flap without one stays still.
  flap.FlapObject = PartFinder(flap).Optional(json["FlapObject"]);
}

void LoadSpawner(Spawner& spawner, const Json& json) {
  // Without an object to copy, Spawn returns at once and nothing is thrown.
  spawner.objectSpawn = PartFinder(spawner).Optional(json["objectSpawn"]);
}

void LoadSpinner(Spinner& spinner, const Json& json) {
  // With the fallback of Zero, a spinner still joins its neighbours but doesn't turn.
  spinner.RotateDirection = PointFromJson(json["RotateDirection"], Zero);
}

}  // namespace

// The strings are keys, independent of the class names: a class that is renamed has to keep its
// string, or data that uses it no longer matches.
void RegisterMachines() {
  RegisterBundleComponent<DestroyerMechanical>("DestroyerMechanical");
  RegisterBundleComponent<ToggleSwitch>("ToggleSwitch");
  RegisterBundleComponent<Explosive>("Explosive", LoadExplosive);
  RegisterBundleComponent<Flap>("Flap", LoadFlap);
  RegisterBundleComponent<FlatJoint>("FlatJoint");
  RegisterBundleComponent<Magnet>("Magnet");
  RegisterBundleComponent<Spawner>("Spawner", LoadSpawner);
  RegisterBundleComponent<Spinner>("Spinner", LoadSpinner);
  RegisterBundleComponent<Spring>("Spring");
  RegisterBundleComponent<MeshCombiner>("MeshCombiner");
}

}  // namespace Mokura::Interactions
