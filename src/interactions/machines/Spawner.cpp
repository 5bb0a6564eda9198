/*
 * Throws out copies of an object at regular intervals and clears them away again. OnPhysicsStep
 * counts the time and calls Spawn, which builds, pushes and records a copy. A copy ends by its own
 * lifetime, by hitting a DestroyerMechanical or when StopFunction empties the list. Spawn and
 * DestroyerMechanical share the tag constant, by which thrown copies are recognised.
 */
#include "interactions/machines/Spawner.h"

#include "engine/base/Logger.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"

namespace Mokura::Interactions {

namespace {

constexpr const char* spawnTag = "spawnObject";

// What stands for the thing in a spawner's looks isn't in the way of others; its copies are.
void MakeSolid(SceneObject& object) {
  if (object.GetComponent<Collider>()) return;
  auto* renderer = object.GetComponent<MeshRenderer>();
  Vec3 size = renderer && renderer->mesh ? renderer->mesh->GetBounds().Size() : Vec3(1);
  // Half the longest side: a mesh of 1 x 2 x 3 gets a radius of 1.5, and an object without a mesh
  // 0.5.
  object.AddComponent<SphereCollider>().radius = std::max({size.x, size.y, size.z}) / 2;
}

}  // namespace

void Spawner::OnFirstFrame() {
  counter = 0;
  Initialize();
}

void Spawner::OnPhysicsStep() {
  if (!IsFunctioning) return;
  // With time 2 and steps of 0.02 s, about 100 steps only count, and the next one throws.
  if (counter < time) {
    counter += GetApp().Time().PhysicsStep();
    return;
  }
  counter = 0;
  Spawn();
}

void Spawner::Spawn() {
  if (!objectSpawn) return;
  auto aside = [] { return RandomBetween(0, 0.5f); };
  // Copies that have ended leave null references, which would pile up with every throw.
  std::erase_if(*spawned_, [](const Ref<SceneObject>& object) { return !object; });

  SceneObject& thing = Instantiate(*objectSpawn, &Owner());
  // Stays off until place, tag and collider are set, so that it can't touch anything half finished
  // or in the wrong place.
  thing.SetActive(false);
  thing.SetPosition(Owner().Position());
  thing.SetRotation(Identity);
  thing.SetWorldScale(objectSpawn->WorldScale());
  thing.SetTag(spawnTag);
  thing.AddComponent<ObjectSpawnDestroyer>().lifeTime = objectSpawnLifeTime;
  MakeSolid(thing);
  thing.SetActive(true);
  // In AR the project may be turned.
  Quaternion project = Owner().Parent() ? Owner().Parent()->Rotation() : Identity;
  // With power 100 this is 20 along x, 100 up and 0 to 50 along z, in the axes of the project.
  thing.GetOrAddComponent<RigidBody>().AddForce(project * Vec3(0.2f * power, power, aside() * power));
  spawned_->emplace_back(thing);
  Sound();
}

void Spawner::StopFunction() {
  IsFunctioning = false;
  Logger::Info("stop");
  RemoveSpawn();
}

void Spawner::RemoveSpawn() {
  for (const Ref<SceneObject>& thing : std::exchange(*spawned_, {})) {
    if (thing) Destroy(*thing);
  }
}

void Spawner::DescribeOperations(OperationTable& table) {
  BaseMechanical::DescribeOperations(table);
  table.Add("RemoveSpawn", &Spawner::RemoveSpawn);
}

void DestroyerMechanical::OnCollisionEnter(const Contact& contact) {
  SceneObject& thing = contact.other.Owner();
  // Other things may touch it and stay; only thrown copies have this tag from Spawn.
  if (thing.Tag() != spawnTag) return;
  Destroy(thing);
  Sound();
}

}  // namespace Mokura::Interactions
