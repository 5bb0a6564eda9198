// EditorManager: the play modes.
#include <cmath>
#include <limits>

#include "backend/analytics/Analytics.h"
#include "core/events/EventManager.h"
#include "core/project/ObjectActions.h"
#include "core/state/GameStatic.h"
#include "engine/physics/BodyJoint.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"
#include "viewer/loader/EditorManager.h"

namespace Mokura::Viewer {

namespace {

bool HasTag(const SceneObject& object, std::initializer_list<const char*> parts) {
  return std::any_of(parts.begin(), parts.end(),
                     [&](const char* part) { return object.Tag().find(part) != std::string::npos; });
}

// Balls roll.
void MakeRound(SceneObject& object) {
  Vec3 scale = object.LocalScale();
  bool isEven = std::abs(scale.x - scale.y) < 0.1f && std::abs(scale.x - scale.z) < 0.1f;
  if (!isEven || object.Name().find("sphere") == std::string::npos) return;
  if (auto* box = object.GetComponent<BoxCollider>()) box->SetEnabled(false);
  object.GetOrAddComponent<SphereCollider>();
}

}  // namespace

void EditorManager::PlayGame() {
  Analytics::LogScreen("Creation Viewer Play Physics Mode");
  StartRoutine(IEPlay(true));
}

void EditorManager::PlayAnimation(bool active) {
  Raise(BuildModeEvents::PhysicsInactiveEvent());
  Raise(BuildModeEvents::PlayModeEvent(active));
  if (!active) return StopGame();
  Analytics::LogScreen("Creation Viewer Play Animation Mode");
  StartRoutine(IEPlay(false));
}

void EditorManager::StopGame() {
  Analytics::LogLastScreen();
  if (GameStatic::onPlay && !TheWorld->IsActive()) TheWorld->SetParent(nullptr);
}

Routine EditorManager::IEPlay(bool isFalling) {
  co_await EndOfFrame();
  TheWorld->GetOrAddComponent<RigidBody>().isKinematic = true;
  for (SceneObject* object : creationHolder->Children()) {
    MakeRound(*object);
    if (isFalling && !object->GetComponent<IPlayable>()) object->GetOrAddComponent<RigidBody>();
  }
  if (isFalling) {
    for (SceneObject* object : creationHolder->Children()) {
      auto* collider = object->GetComponent<Collider>();
      if (!collider || !HasTag(*object, {"basic", "flat", "architectural", "mechanical"})) continue;
      float reach = collider->WorldBounds().Size().x * 0.6f;
      JointAttacher(*object, GetApp().Service<PhysicsWorld>().OverlapSphere(object->Position(), reach));
    }
  }
  GameStatic::onPlay = true;
}

void EditorManager::JointAttacher(SceneObject& block, const std::vector<Collider*>& connectedBodyName) {
  for (Collider* collider : connectedBodyName) {
    SceneObject& other = collider->Owner();
    auto* body = other.GetComponent<RigidBody>();
    bool doesHold = HasTag(other, {"basic", "architectural", "theWorld", "mechanical"});
    if (!body || !doesHold || other.Name() == block.Name()) continue;
    auto& joint =
        block.AddComponent<FixedBodyJoint>([&](FixedBodyJoint& joint) { joint.connectedBody = *body; });
    joint.breakForce = HasTag(other, {"mechanical"}) ? std::numeric_limits<float>::infinity() : 500;
    joint.breakTorque = 500;
  }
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
