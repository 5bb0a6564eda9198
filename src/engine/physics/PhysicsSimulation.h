#pragma once
#include <BulletCollision/CollisionShapes/btEmptyShape.h>
#include <btBulletDynamicsCommon.h>

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/physics/BodyJoint.h"
#include "engine/physics/BulletShapes.h"
#include "engine/physics/ContactListener.h"
#include "engine/physics/PhysicsWorld.h"

namespace Engine {

struct PhysicsActor;

// A collider in the simulation.
struct PhysicsPart {
  Collider* collider;
  uint32_t placementVersion = 0;
  ColliderShape description;
  bool isTrigger = false;
  Vec3 scale{0};
  Placement place;  // from the actor's object, in its rotation
  BulletShape bullet;
  btTransform inActor;
  PhysicsActor* actor = nullptr;

  btTransform WorldTransform() const;
  Bounds WorldBounds() const;
};

// One body for Bullet: a RigidBody with its colliders, or a single collider that belongs to none.
struct PhysicsActor {
  SceneObject* object;  // whose place it has
  RigidBody* body = nullptr;
  std::vector<PhysicsPart*> parts;
  btCompoundShape shape;
  btEmptyShape noShape;  // for bodies without colliders
  std::unique_ptr<btRigidBody> bullet;

  Vec3 massCenter{0};  // from the object's position, in its rotation
  uint32_t placementVersion = 0;
  bool needsBuilding = true;
  bool isTrigger = false;
  bool isMover = false;  // has a RigidBody somewhere or moves by itself: triggers notice it
  int stepsToRest = 0;   // of a kinematic one that has moved
  int crowd = 0;  // the others that it was found in the midst of, in this step; detailed ones count more
  Vec3 velocityBefore{0};

  struct Settings {
    float mass, drag, angularDrag;
    bool useGravity, isKinematic;
    FrozenAxes freezePosition, freezeRotation;
    bool operator==(const Settings&) const = default;
  } settings{};

  bool IsDynamic() const { return body && !settings.isKinematic; }
};

// Keeps Bullet's world and the scene's colliders, bodies and joints alike, and runs the steps.
class PhysicsSimulation {
 public:
  PhysicsSimulation();
  ~PhysicsSimulation();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void Add(RigidBody& body);
  void Remove(RigidBody& body);
  void Add(BodyJoint& joint);
  void Remove(BodyJoint& joint);

  // Brings Bullet's world up to date with the scene. Cheap when little has changed.
  void Synchronize();
  void Step(float seconds);

  Vec3 gravity{0, -9.81f, 0};
  btDiscreteDynamicsWorld& World() { return world_; }
  // Calls back for every collider whose box meets the given one.
  void ForEachIn(const Bounds& bounds, const std::function<void(PhysicsPart&)>& action);
  // Which of the actor's colliders a contact point belongs to.
  static PhysicsPart& PartAt(PhysicsActor& actor, int partId, int index);

 private:
  struct Joint {
    BodyJoint* joint;
    PhysicsActor *own = nullptr, *other = nullptr;
    std::unique_ptr<btTypedConstraint> constraint;
    btJointFeedback feedback;
  };
  struct Touch {
    Ref<Collider> first, second;
    Vec3 point, normal, relativeVelocity;  // as the first one sees it
    bool isTrigger;
    int64_t firstStep, lastStep;
  };

  void RemoveDestroyed();
  void UpdatePart(PhysicsPart& part, bool bodiesChanged);
  void Attach(PhysicsPart& part, RigidBody* body);
  void Detach(PhysicsPart& part);
  PhysicsActor& AddActor(SceneObject& object, RigidBody* body);
  void RemoveActor(PhysicsActor& actor);
  void UpdateActor(PhysicsActor& actor);
  void Build(PhysicsActor& actor);
  void BuildShape(PhysicsActor& actor);
  void ApplySettings(PhysicsActor& actor);
  void Move(PhysicsActor& actor);
  void Stir(PhysicsActor& actor);
  void LetMoversRest();
  void WakeAround(const PhysicsActor& actor);
  void WakeAll();

  void UpdateJoint(Joint& joint);
  std::unique_ptr<btTypedConstraint> MakeConstraint(const Joint& joint) const;
  static void Wake(const Joint& joint);
  void EndJoint(Joint& joint);
  void EndJointsOf(const PhysicsActor& actor);
  void BreakJoints();

  void WriteBack();
  void CollectTouches();
  void AddTouch(PhysicsPart& first, PhysicsPart& second, const btPersistentManifold& manifold);
  void SendNotices();

  btDefaultCollisionConfiguration configuration_;
  btCollisionDispatcher dispatcher_{&configuration_};
  btDbvtBroadphase broadphase_;
  btSequentialImpulseConstraintSolver solver_;
  btDiscreteDynamicsWorld world_{&dispatcher_, &broadphase_, &solver_, &configuration_};
  std::unique_ptr<btOverlapFilterCallback> pairFilter_;

  std::vector<std::unique_ptr<PhysicsPart>> parts_;
  std::vector<std::unique_ptr<PhysicsActor>> actors_;
  std::vector<std::unique_ptr<Joint>> joints_;
  bool bodiesChanged_ = false;
  Vec3 appliedGravity_{0};
  bool hasSceneryMoved_ = false;

  std::map<std::pair<uint64_t, uint64_t>, Touch> touches_;  // by the colliders' ids
  int64_t step_ = 0;
};

}  // namespace Engine
