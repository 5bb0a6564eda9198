// EditorManager: the play modes.
#include <strings.h>

#include <cmath>
#include <limits>

#include "backend/analytics/Analytics.h"
#include "core/events/EventManager.h"
#include "core/project/ObjectActions.h"
#include "core/state/GameStatic.h"
#include "engine/physics/BodyJoint.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"
#include "interactions/machines/BuildingBlocks.h"
#include "viewer/loader/EditorManager.h"

namespace Mokura::Viewer {

using Interactions::BlockCategory;
using Interactions::CategoryOf;
using Interactions::IsShown;

namespace {

// What holds its neighbours.
bool DoesHold(const SceneObject& object) {
  return strcasecmp(object.Tag().c_str(), "theWorld") == 0 ||
         (IsShown(object) && CategoryOf(object) != BlockCategory::None &&
          CategoryOf(object) != BlockCategory::Flat);
}

}  // namespace

void EditorManager::PlayGame() {
  Analytics::LogScreen("Creation Viewer Play Physics Mode");
  EndPhysics(true);
  StartRoutine(IEPlay(true));
}

void EditorManager::PlayAnimation(bool active) {
  isFalling_ = false;
  Raise(BuildModeEvents::PhysicsInactiveEvent());
  Raise(BuildModeEvents::PlayModeEvent(active));
  if (!active) return StopGame();
  EndPhysics(true);
  Analytics::LogScreen("Creation Viewer Play Animation Mode");
  StartRoutine(IEPlay(false));
}

void EditorManager::StopGame() {
  Analytics::LogLastScreen();
  if (GameStatic::onPlay && !TheWorld->IsActive()) TheWorld->SetParent(nullptr);
  EndPhysics(true);
}

Routine EditorManager::IEPlay(bool isFalling) {
  co_await EndOfFrame();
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
  if (isFalling) {
    for (SceneObject* object : shown) {
      auto* collider = object->GetComponent<Collider>();
      if (!collider || CategoryOf(*object) == BlockCategory::None) continue;
      float reach = collider->WorldBounds().Size().x * 0.6f;
      JointAttacher(*object, GetApp().Service<PhysicsWorld>().OverlapSphere(object->Position(), reach));
    }
  }
  isFalling_ = isFalling;
  GameStatic::onPlay = true;
}

// The objects of other scenes stand about unseen.
void EditorManager::ClearTheWay() {
  for (const Ref<PlacedObject>& placed : PlacedObjects::All()) {
    if (!placed || IsShown(placed->GetSceneObject())) continue;
    for (Collider* collider : placed->GetSceneObject().GetComponentsInChildren<Collider>()) {
      if (!collider->IsEnabled()) continue;
      collider->SetEnabled(false);
      switchedOff_->emplace_back(*collider);
    }
  }
}

// Balls roll.
void EditorManager::MakeRound(SceneObject& object) {
  Vec3 scale = object.LocalScale();
  bool isEven = std::abs(scale.x - scale.y) < 0.1f && std::abs(scale.x - scale.z) < 0.1f;
  if (!isEven || object.Name().find("sphere") == std::string::npos) return;
  if (auto* box = object.GetComponent<BoxCollider>()) box->SetEnabled(false);
  if (!object.GetComponent<SphereCollider>()) physics_->emplace_back(object.AddComponent<SphereCollider>());
}

void EditorManager::MakeMovable(SceneObject& object) {
  if (!object.GetComponent<RigidBody>()) physics_->emplace_back(object.AddComponent<RigidBody>());
}

void EditorManager::JointAttacher(SceneObject& block, const std::vector<Collider*>& connectedBodyName) {
  for (Collider* collider : connectedBodyName) {
    SceneObject& other = collider->Owner();
    auto* body = other.GetComponent<RigidBody>();
    if (!body || !DoesHold(other) || other.Name() == block.Name()) continue;
    auto& joint =
        block.AddComponent<FixedBodyJoint>([&](FixedBodyJoint& joint) { joint.connectedBody = *body; });
    bool isMachine = CategoryOf(other) == BlockCategory::Mechanical;
    joint.breakForce = isMachine ? std::numeric_limits<float>::infinity() : 500;
    joint.breakTorque = 500;
    physics_->emplace_back(joint);
  }
}

// --- The end of it

// The machines have stopped, and taken away what was theirs.
void EditorManager::EndPhysics(bool showsScene) {
  if (physics_->empty()) return;
  isFalling_ = GameStatic::onPlay = false;
  for (const Ref<Component>& added : std::exchange(*physics_, {})) {
    if (!added || added->IsDestroyed()) continue;
    auto* box = dynamic_cast<SphereCollider*>(added.Get()) ? added->GetComponent<BoxCollider>() : nullptr;
    if (box) box->SetEnabled(true);
    Destroy(*added);
  }
  for (const Ref<Collider>& collider : std::exchange(*switchedOff_, {})) {
    if (collider) collider->SetEnabled(true);
  }
  auto project = showsScene && model_ ? model_->GetProjectScene() : nullptr;
  SceneInfoDataPtr scene = project ? project->CurrentScene() : nullptr;
  if (!scene) return;
  for (SceneObject* object : creationHolder->Children()) {
    auto* placed = object->GetComponent<PlacedObject>();
    if (placed) placed->UpdateObjectProperties(scene, scene, true);
  }
}

// Also when the view mode changes.
void EditorManager::OnPhysicsInactive(const BuildModeEvents::PhysicsInactiveEvent&) {
  if (isFalling_) After(0, [this] { EndPhysics(true); });
}

void EditorManager::OnCurrentSceneSet(const CurrentSceneSetEvent&) {
  if (!std::exchange(isFalling_, false)) return;
  Raise(BuildModeEvents::PhysicsInactiveEvent());
  EndPhysics(false);
}

void EditorManager::DescribeOperations(OperationTable& table) {
  table.Add("PlayGame", &EditorManager::PlayGame);
  table.Add("PlayAnimation", &EditorManager::PlayAnimation);
  table.Add("StopGame", &EditorManager::StopGame);
  table.Add("ScreenShot", &EditorManager::ScreenShot);
  table.Add("ExitEditor", &EditorManager::ExitEditor);
  table.Add("CancelLoading", &EditorManager::CancelLoading);
}

}  // namespace Mokura::Viewer
