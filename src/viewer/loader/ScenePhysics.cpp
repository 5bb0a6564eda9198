/*
 * Adds bodies, round colliders and joints to the shown objects for as long as play lasts, and
 * removes them afterwards. IEPlay does the adding and notes each new component in physics_, and
 * each collider it turns off in switchedOff_; EndPhysics works through both lists and then has the
 * objects take their properties from the scene again. Machines start in a second routine, which
 * waits until isFalling_ tells it that bodies and joints are there. A change of scene or a
 * PhysicsInactiveEvent leads to EndPhysics as well.
 */
#include "viewer/loader/ScenePhysics.h"

#include <strings.h>

#include <cmath>
#include <limits>

#include "core/events/EventManager.h"
#include "core/project/ObjectActions.h"
#include "core/state/GameStatic.h"
#include "engine/physics/BodyJoint.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"
#include "interactions/library_objects/LiveReferences.h"
#include "interactions/machines/BuildingBlocks.h"
#include "interactions/machines/ToggleSwitch.h"

namespace Mokura::Viewer {

using Interactions::BaseMechanical;
using Interactions::BlockCategory;
using Interactions::CategoryOf;
using Interactions::ForEachLiving;
using Interactions::IsShown;
using Interactions::ToggleSwitch;

namespace {

// What holds its neighbours.
bool DoesHold(const SceneObject& object) {
  // The tag is compared without regard to case, and the world holds its neighbours whether or not
  // it has a block category.
  return strcasecmp(object.Tag().c_str(), "theWorld") == 0 ||
         (IsShown(object) && CategoryOf(object) != BlockCategory::None &&
          CategoryOf(object) != BlockCategory::Flat);
}

}  // namespace

void ScenePhysics::OnFirstFrame() {
  Listen(*this, &ScenePhysics::OnPhysicsInactive);
  Listen(*this, &ScenePhysics::OnCurrentSceneSet);
  Listen(*this, &ScenePhysics::OnStartScan);
  Listen(*this, &ScenePhysics::OnPressed);
}

void ScenePhysics::PlayGame() {
  // An earlier play is taken down first, so that its additions are not mixed with those of the new
  // one.
  EndPhysics(true);
  play_ = StartRoutine(IEPlay(true));
}

void ScenePhysics::Stop() {
  // The order matters: the machines' routine must not go on once play ends, and EndPhysics leaves
  // isFalling_ alone when nothing was added. EndPhysics also cancels the delayed end that
  // OnPhysicsInactive may have set up for this event.
  start_.Stop();
  isFalling_ = false;
  Raise(BuildModeEvents::PhysicsInactiveEvent());
  EndPhysics(true);
}

void ScenePhysics::StopIfRunning() {
  if (isFalling_ || start_.IsRunning()) Stop();
}

Routine ScenePhysics::IEPlay(bool isFalling) {
  co_await EndOfFrame();
  // The body is noted only if it is added here. It then keeps physics_ from being empty even when
  // no object needs anything, and EndPhysics and OnCurrentSceneSet take a filled list as a sign of
  // play.
  if (!TheWorld->GetComponent<RigidBody>()) physics_->emplace_back(TheWorld->AddComponent<RigidBody>());
  TheWorld->GetComponent<RigidBody>()->isKinematic = true;
  std::vector<SceneObject*> shown;
  for (SceneObject* object : creationHolder->Children()) {
    if (IsShown(*object)) shown.push_back(object);
  }
  ClearTheWay();
  for (SceneObject* object : shown) {
    MakeRound(*object);
    if (isFalling && !object->GetComponent<IPlayable>()) MakeMovable(*object);
  }
  // A second pass, because JointAttacher passes over neighbours without a body: all bodies must
  // exist before the first joint is made.
  if (isFalling) {
    for (SceneObject* object : shown) {
      auto* collider = object->GetComponent<Collider>();
      if (!collider || CategoryOf(*object) == BlockCategory::None) continue;
      // A block 2 wide searches 1.2 around its position. If that is its middle, its side lies at
      // 1, so the search goes 0.2 beyond and finds what touches it there.
      float reach = collider->WorldBounds().Size().x * 0.6f;
      JointAttacher(*object, GetApp().Service<PhysicsWorld>().OverlapSphere(object->Position(), reach));
    }
  }
  // Set last, since IERunMachines waits for it and needs the joints in place.
  isFalling_ = isFalling;
  GameStatic::onPlay = true;
}

// The objects of other scenes stand about unseen.
void ScenePhysics::ClearTheWay() {
  for (const Ref<PlacedObject>& placed : PlacedObjects::All()) {
    if (!placed || IsShown(placed->GetSceneObject())) continue;
    for (Collider* collider : placed->GetSceneObject().GetComponentsInChildren<Collider>()) {
      // Colliders that are already off are not noted, so EndPhysics does not turn them on.
      if (!collider->IsEnabled()) continue;
      collider->SetEnabled(false);
      switchedOff_->emplace_back(*collider);
    }
  }
}

// Balls roll.
void ScenePhysics::MakeRound(SceneObject& object) {
  Vec3 scale = object.LocalScale();
  // Scales of 1, 1.05 and 0.95 still count as even; 1, 1.2 and 1 do not. The name must contain
  // "sphere" in lower case.
  bool isEven = std::abs(scale.x - scale.y) < 0.1f && std::abs(scale.x - scale.z) < 0.1f;
  if (!isEven || object.Name().find("sphere") == std::string::npos) return;
  if (auto* box = object.GetComponent<BoxCollider>()) box->SetEnabled(false);
  // An added sphere is noted; through it EndPhysics finds the box to turn on again.
  if (!object.GetComponent<SphereCollider>()) physics_->emplace_back(object.AddComponent<SphereCollider>());
}

void ScenePhysics::MakeMovable(SceneObject& object) {
  if (!object.GetComponent<RigidBody>()) physics_->emplace_back(object.AddComponent<RigidBody>());
}

void ScenePhysics::JointAttacher(SceneObject& block, const std::vector<Collider*>& connectedBodyName) {
  for (Collider* collider : connectedBodyName) {
    SceneObject& other = collider->Owner();
    auto* body = other.GetComponent<RigidBody>();
    // Comparing names leaves out the block itself, whose own collider lies within the search, and
    // also others of the same name.
    if (!body || !DoesHold(other) || other.Name() == block.Name()) continue;
    auto& joint =
        block.AddComponent<FixedBodyJoint>([&](FixedBodyJoint& joint) { joint.connectedBody = *body; });
    bool isMachine = CategoryOf(other) == BlockCategory::Mechanical;
    // Only the neighbour's category counts here. Force can't tear a block from a machine, but a
    // torque above 500 still can.
    joint.breakForce = isMachine ? std::numeric_limits<float>::infinity() : 500;
    joint.breakTorque = 500;
    physics_->emplace_back(joint);
  }
}

// --- Machines

ScenePhysics::Machines ScenePhysics::FindMachines() const {
  Machines machines;
  for (SceneObject* object : creationHolder->Children()) {
    if (!IsShown(*object)) continue;
    for (auto* machine : object->GetComponentsInChildren<BaseMechanical>()) machines.emplace_back(*machine);
  }
  return machines;
}

void ScenePhysics::RunMachines(Ref<BaseMechanical> pressed) {
  // A second request is dropped while machines are starting or objects are falling.
  if (!isFalling_ && !start_.IsRunning()) start_ = StartRoutine(IERunMachines(pressed));
}

Routine ScenePhysics::IERunMachines(Ref<BaseMechanical> pressed) {
  Machines machines = FindMachines();
  // Machines are initialised while they still stand in their places, before PlayGame lets anything
  // fall.
  ForEachLiving(machines, [](BaseMechanical& machine) { machine.Initialize(); });
  PlayGame();
  co_await Until([this] { return isFalling_; });
  // Switches are connected before listeners hear of the machines and before any machine starts.
  // The pressed one comes last, so a switch already has its machines when it is toggled.
  ForEachLiving(machines, [&](BaseMechanical& machine) {
    if (auto* toggle = dynamic_cast<ToggleSwitch*>(&machine)) Connect(*toggle, machines);
  });
  OnMachinesRun.Raise(machines);
  ForEachLiving(machines, [](BaseMechanical& machine) {
    if (machine.AutoFunctioning) machine.StartFunction();
  });
  if (pressed) pressed->OnToggleSwitch();
}

// Switches among the blocks work all the machines.
void ScenePhysics::Connect(ToggleSwitch& toggle, const Machines& machines) {
  ForEachLiving(machines, [&](BaseMechanical& machine) {
    // Switches are left out, so that no switch works another or itself.
    if (!dynamic_cast<ToggleSwitch*>(&machine)) toggle.AddMechanical(&machine);
  });
  toggle.IsFunctioning = false;
}

void ScenePhysics::OnPressed(const Interactions::MachinePressedEvent& event) {
  // Before play, the tap starts everything and the machine is handed on to be switched at the end
  // of IERunMachines.
  isFalling_ ? event.Machine->OnToggleSwitch() : RunMachines(*event.Machine);
}

// --- The end of it

// The machines have stopped, and taken away what was theirs.
void ScenePhysics::EndPhysics(bool showsScene) {
  play_.Stop();
  // A delayed end that is still waiting could otherwise take down a play begun after this call.
  end_.Stop();
  if (physics_->empty()) return;
  isFalling_ = GameStatic::onPlay = false;
  // The list is emptied before the loop, so a further call finds nothing left to remove.
  for (const Ref<Component>& added : std::exchange(*physics_, {})) {
    if (!added || added->IsDestroyed()) continue;
    auto* box = dynamic_cast<SphereCollider*>(added.Get()) ? added->GetComponent<BoxCollider>() : nullptr;
    if (box) box->SetEnabled(true);
    Destroy(*added);
  }
  for (const Ref<Collider>& collider : std::exchange(*switchedOff_, {})) {
    if (collider) collider->SetEnabled(true);
  }
  // OnCurrentSceneSet passes false, as the scene that was played is no longer the current one.
  auto project = showsScene && model_ ? model_->GetProjectScene() : nullptr;
  SceneInfoDataPtr scene = project ? project->CurrentScene() : nullptr;
  if (!scene) return;
  for (SceneObject* object : creationHolder->Children()) {
    auto* placed = object->GetComponent<PlacedObject>();
    if (placed) placed->UpdateObjectProperties(scene, scene, true);
  }
}

// Also when the view mode changes.
void ScenePhysics::OnPhysicsInactive(const BuildModeEvents::PhysicsInactiveEvent&) {
  ForEachLiving(FindMachines(), [](BaseMechanical& machine) {
    auto* toggle = dynamic_cast<ToggleSwitch*>(&machine);
    if (!toggle) return;
    // Connect fills the list anew at the next run.
    toggle->Mechanicals.clear();
    toggle->IsFunctioning = false;
  });
  end_ = After(0, [this] { EndPhysics(true); });
}

// Nothing falls in the next scene, but what moves by itself goes on, among that scene's objects.
void ScenePhysics::OnCurrentSceneSet(const CurrentSceneSetEvent&) {
  // After a fall, play ends for good. An animation is ended and started again, so that IEPlay
  // collects the new scene's objects. If nothing was added for play, nothing happens.
  bool wasFalling = std::exchange(isFalling_, false);
  if (wasFalling) Raise(BuildModeEvents::PhysicsInactiveEvent());
  bool isPlaying = !wasFalling && !physics_->empty();
  if (wasFalling || isPlaying) EndPhysics(false);
  if (isPlaying) play_ = StartRoutine(IEPlay(false));
}

}  // namespace Mokura::Viewer
