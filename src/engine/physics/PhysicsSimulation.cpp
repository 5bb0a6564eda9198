/*
 * Mirrors the scene's colliders and bodies in a Bullet world, steps it and writes the movement
 * back. A collider is a part of an actor: a running body's actor gathers its solid parts, while
 * triggers, movers and colliders without such a body get one of their own. Step first synchronizes
 * parts, then actors, then joints, because each needs the one before. After Bullet's step the
 * objects follow their bodies, and listeners are told last, since they may change everything.
 * Actors stay at a fixed address, to which Bullet, parts and joints point.
 */
#include "engine/physics/PhysicsSimulation.h"

#include <algorithm>

namespace Engine {
namespace {

PhysicsActor& ActorOf(const btBroadphaseProxy* proxy) {
  auto* object = static_cast<btCollisionObject*>(proxy->m_clientObject);
  return *static_cast<PhysicsActor*>(object->getUserPointer());
}

// What can't push each other and has nothing to report never meets.
struct PairFilter : btOverlapFilterCallback {
  // Two walls don't meet, nor do a trigger and a wall, but a trigger meets a kinematic body.
  // Bullet asks when two boxes begin to overlap, so an actor whose kind changes has to leave the
  // world and come back, as Build has it do.
  bool needBroadphaseCollision(btBroadphaseProxy* first, btBroadphaseProxy* second) const override {
    const PhysicsActor &a = ActorOf(first), &b = ActorOf(second);
    if (a.isTrigger || b.isTrigger) return a.isMover || b.isMover;
    return a.IsDynamic() || b.IsDynamic();
  }
};

bool IsIn(const btVector3& point, const btBroadphaseProxy& box) {
  return TestPointAgainstAabb2(box.m_aabbMin, box.m_aabbMax, point);
}

// Rather in the other one's place than beside it. The box of one that is turned is larger than itself.
bool IsAmid(const PhysicsActor& actor, const btBroadphaseProxy& other) {
  if (!actor.IsDynamic()) return false;
  const btBroadphaseProxy& own = *actor.bullet->getBroadphaseHandle();
  if (IsIn((own.m_aabbMin + own.m_aabbMax) / 2, other) &&
      IsIn((other.m_aabbMin + other.m_aabbMax) / 2, own)) {
    return true;
  }
  // Otherwise more than 30% of its own box must be shared: a unit cube that is 0.4 deep in a wall
  // is amid it, one that is 0.2 deep isn't.
  btVector3 low = own.m_aabbMin, high = own.m_aabbMax, size = high - low;
  low.setMax(other.m_aabbMin);
  high.setMin(other.m_aabbMax);
  btVector3 shared = high - low;
  return shared.x() * shared.y() * shared.z() > 0.3f * size.x() * size.y() * size.z();
}

constexpr int FewNeighbours = 4;

// Looks for what is in a fast body's way; in a crowd that would be everything.
void StopAtWalls(const PhysicsActor& actor) {
  bool isCrowded = actor.crowd > FewNeighbours;
  // A threshold of 0 turns the search off. Otherwise it is half the thinnest side, as the radius
  // is a quarter: a plate 0.2 thick is checked once it moves more than 0.1 in a step.
  actor.bullet->setCcdMotionThreshold(isCrowded ? 0 : actor.bullet->getCcdSweptSphereRadius() * 2);
}

// What it costs to find out where a body touches the other one: as many plain shapes.
int EffortOf(const btBroadphaseProxy& body, const btBroadphaseProxy& other) {
  const auto& object = *static_cast<const btCollisionObject*>(other.m_clientObject);
  if (!object.getCollisionShape()->isConcave()) return 1;
  struct : btTriangleCallback {
    int count = 0;
    void processTriangle(btVector3*, int, int) override { ++count; }
  } triangles;
  btVector3 low, high;
  // The triangles are in the mesh's own space, so the body's box has to be taken there.
  btTransformAabb(body.m_aabbMin, body.m_aabbMax, 0, object.getWorldTransform().inverse(), low, high);
  static_cast<const btConcaveShape*>(object.getCollisionShape())->processAllTriangles(&triangles, low, high);
  constexpr int many = 400;
  // 1000 triangles in the box count as 1 + 2 = 3 shapes.
  return 1 + triangles.count / many;
}

// Counts the other one if the body is in its midst. False: with it they are too many.
bool JoinsCrowd(PhysicsActor& actor, const btBroadphaseProxy& other) {
  if (!IsAmid(actor, other)) return true;
  // The first one is let in whatever it costs, or a body in a detailed mesh would fall through it.
  bool isFirst = actor.crowd == 0;
  // Plain shapes count 1, so four are let in and the fifth brings the crowd to 5, which is too
  // many. Past the limit nothing is added, which also saves counting triangles.
  if (actor.crowd <= FewNeighbours) actor.crowd += EffortOf(*actor.bullet->getBroadphaseHandle(), other);
  return actor.crowd <= FewNeighbours || isFirst;
}

// Where hundreds of things stand in the same place, a few of them are enough to push a body out.
void CollideWithFew(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
  PhysicsActor &first = ActorOf(pair.m_pProxy0), &second = ActorOf(pair.m_pProxy1);
  bool canPush = !first.isTrigger && !second.isTrigger;
  bool isCrowded = canPush && !JoinsCrowd(first, *pair.m_pProxy1);
  // No short cut after the first: JoinsCrowd also counts, and the second body's crowd must grow,
  // too.
  isCrowded |= canPush && !JoinsCrowd(second, *pair.m_pProxy0);
  if (!isCrowded) return btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
  // Step has set this by the crowd of the step before; now that a body proves crowded, its search
  // ends at once.
  for (PhysicsActor* actor : {&first, &second}) StopAtWalls(*actor);
  if (!pair.m_algorithm) return;
  // The dispatcher gave the memory, so the object is ended by hand and the memory handed back.
  // Left in place, its old contacts would go on pushing.
  pair.m_algorithm->~btCollisionAlgorithm();  // with the contacts of earlier steps
  dispatcher.freeCollisionAlgorithm(std::exchange(pair.m_algorithm, nullptr));
}

// Where an object stands in another one above it, as if that one had no scale.
Placement PlaceIn(const SceneObject& ancestor, const SceneObject& object) {
  Placement place;
  // Goes up step by step, so `ancestor` must be the object itself or above it. An object at x = 1
  // whose parent stands at x = 3 with scale 2 is at 3 + 2 * 1 = 5; an ancestor of scale 2 makes
  // that 10.
  for (const SceneObject* step = &object; step != &ancestor; step = step->Parent()) {
    place.position = step->LocalPosition() + step->LocalRotation() * (step->LocalScale() * place.position);
    place.rotation = step->LocalRotation() * place.rotation;
  }
  place.position *= ancestor.WorldScale();
  return place;
}

PhysicsActor::Settings SettingsOf(const RigidBody& body) {
  // Bullet takes a mass of 0 for something that can't be moved, so there is a least one.
  return {.mass = std::max(1e-4f, body.mass),
          .drag = body.drag,
          .angularDrag = body.angularDrag,
          .useGravity = body.useGravity,
          .isKinematic = body.isKinematic,
          .freezePosition = body.freezePosition,
          .freezeRotation = body.freezeRotation};
}

btVector3 FreeAxes(FrozenAxes frozen) {
  return {frozen.x ? 0.0f : 1.0f, frozen.y ? 0.0f : 1.0f, frozen.z ? 0.0f : 1.0f};
}

// Bullet stops fast bodies at walls only when their shape is a plain one.
btCollisionShape& ShapeFor(PhysicsActor& actor) {
  int count = actor.shape.getNumChildShapes();
  if (count == 0) return actor.noShape;
  const btTransform& place = actor.shape.getChildTransform(0);
  // The child's place would be lost if it were used alone, so it must be at the centre and
  // unturned. A body with one unturned part gets there, because BuildShape moves its mass centre
  // to the origin.
  bool isCentred = place.getOrigin().length2() < 1e-10f && place.getRotation() == btQuaternion::getIdentity();
  if (count == 1 && isCentred) return *actor.shape.getChildShape(0);
  return actor.shape;
}

// Bullet keeps this share of the speed over a second.
float Damping(float drag) { return 1 - std::exp(-std::max(0.0f, drag)); }

// A body that is switched off or destroyed counts as none, so its colliders stand on their own.
RigidBody* RunningBody(const Collider& collider) {
  RigidBody* body = collider.AttachedBody();
  return body && body->IsActiveAndEnabled() && !body->IsDestroyed() ? body : nullptr;
}

}  // namespace

btTransform PhysicsPart::WorldTransform() const { return actor->bullet->getWorldTransform() * inActor; }

Bounds PhysicsPart::WorldBounds() const {
  btVector3 low, high;
  bullet.shape->getAabb(WorldTransform(), low, high);
  return {FromBullet(low), FromBullet(high)};
}

PhysicsSimulation::PhysicsSimulation() : pairFilter_(std::make_unique<PairFilter>()) {
  broadphase_.getOverlappingPairCache()->setOverlapFilterCallback(pairFilter_.get());
  dispatcher_.setNearCallback(CollideWithFew);
  world_.setForceUpdateAllAabbs(false);  // of what stands still: there may be thousands
}

PhysicsSimulation::~PhysicsSimulation() {
  // Constraints go first, since they refer to the bodies that leave next.
  for (auto& joint : joints_) EndJoint(*joint);
  for (auto& actor : actors_) {
    if (actor->bullet) world_.removeRigidBody(actor->bullet.get());
  }
}

void PhysicsSimulation::Add(Collider& collider) {
  // It has no actor yet; the next Synchronize finds it one.
  parts_.push_back(std::make_unique<PhysicsPart>(PhysicsPart{.collider = &collider}));
}

void PhysicsSimulation::Remove(Collider& collider) {
  auto found =
      std::find_if(parts_.begin(), parts_.end(), [&](auto& part) { return part->collider == &collider; });
  if (found == parts_.end()) return;
  Detach(**found);
  parts_.erase(found);
}

void PhysicsSimulation::Add(RigidBody& body) {
  *body.actor_ = &AddActor(body.Owner(), &body);
  // Colliders on this object or below it may belong to another actor now, so the next Synchronize
  // looks at all parts again.
  bodiesChanged_ = true;
}

void PhysicsSimulation::Remove(RigidBody& body) {
  PhysicsActor* actor = std::exchange(*body.actor_, nullptr);
  if (!actor) return;
  // The parts outlive the body. Without an actor they are attached anew by the next UpdatePart.
  for (PhysicsPart* part : actor->parts) part->actor = nullptr;
  actor->parts.clear();
  RemoveActor(*actor);
  bodiesChanged_ = true;
}

PhysicsActor& PhysicsSimulation::AddActor(SceneObject& object, RigidBody* body) {
  actors_.push_back(std::make_unique<PhysicsActor>());
  actors_.back()->object = &object;
  actors_.back()->body = body;
  return *actors_.back();
}

void PhysicsSimulation::RemoveActor(PhysicsActor& actor) {
  // Joints and Bullet's world must let go of the body before the last line destroys it with its
  // actor. Callers can't use the reference afterwards.
  EndJointsOf(actor);
  if (actor.bullet) world_.removeRigidBody(actor.bullet.get());
  // What rested on it would hang in the air asleep; Synchronize wakes it.
  if (!actor.isTrigger) hasSceneryMoved_ = true;
  std::erase_if(actors_, [&](auto& known) { return known.get() == &actor; });
}

void PhysicsSimulation::Attach(PhysicsPart& part, RigidBody* body) {
  // A running body must have been added already, as its actor is used without a look. Without a
  // body, the new actor belongs to this one collider.
  PhysicsActor& actor = body ? **body->actor_ : AddActor(part.collider->Owner(), nullptr);
  actor.parts.push_back(&part);
  actor.isTrigger = part.isTrigger;
  part.actor = &actor;
}

void PhysicsSimulation::Detach(PhysicsPart& part) {
  PhysicsActor* actor = std::exchange(part.actor, nullptr);
  if (!actor) return;
  std::erase(actor->parts, &part);
  actor->needsBuilding = true;
  // An actor without a body has no other part, so it goes too.
  if (!actor->body) return RemoveActor(*actor);
  BuildShape(*actor);  // nothing may point to the part's shape any more
}

void PhysicsSimulation::Synchronize() {
  RemoveDestroyed();
  // Read after RemoveDestroyed, which may set it.
  bool bodiesChanged = std::exchange(bodiesChanged_, false);
  for (auto& part : parts_) UpdatePart(*part, bodiesChanged);
  bool gravityChanged = appliedGravity_ != gravity;
  appliedGravity_ = gravity;
  for (auto& actor : actors_) {
    // Bodies carry their own gravity, because the world's is switched off for them in Build; a
    // change has to be handed to each one.
    if (gravityChanged && actor->bullet && actor->IsDynamic()) ApplySettings(*actor);
    UpdateActor(*actor);
  }
  // Joints come last: UpdateActor may have ended some by a rebuild, and new ones need finished
  // Bullet bodies.
  for (auto& joint : joints_) UpdateJoint(*joint);
  // The flag is taken first, so that it is cleared even when gravity has changed as well.
  if (std::exchange(hasSceneryMoved_, false) || gravityChanged) WakeAll();
}

// A destroyed object is out of the scene at once, its components go at the end of the frame.
void PhysicsSimulation::RemoveDestroyed() {
  auto removeFrom = [this](auto& list, auto member) {
    // Backwards, because Remove erases the entry and moves up those behind it, which have been
    // looked at already.
    for (size_t i = list.size(); i-- > 0;) {
      auto* component = (*list[i]).*member;
      if (component && component->IsDestroyed()) Remove(*component);
    }
  };
  removeFrom(joints_, &Joint::joint);
  removeFrom(parts_, &PhysicsPart::collider);
  removeFrom(actors_, &PhysicsActor::body);
}

void PhysicsSimulation::UpdatePart(PhysicsPart& part, bool bodiesChanged) {
  Collider& collider = *part.collider;
  const SceneObject& object = collider.Owner();
  uint32_t version = object.PlacementVersion();
  ColliderShape description = collider.Shape();
  bool isSameShape = description == part.description;
  // The usual case of a part at rest. Everything below is for one that is new, moved or changed.
  if (part.actor && !bodiesChanged && isSameShape && version == part.placementVersion &&
      collider.isTrigger == part.isTrigger) {
    return;
  }
  part.placementVersion = version;

  RigidBody* body = RunningBody(collider);
  // Triggers and movers don't become part of a body even if there is one: they have to be found
  // separately and don't add to its mass.
  bool isAlone = collider.isTrigger || collider.IsMover() || !body;
  bool isMover = body || collider.IsMover();
  if (!part.actor || part.actor->body != (isAlone ? nullptr : body) || collider.isTrigger != part.isTrigger ||
      part.actor->isMover != isMover) {
    Detach(part);
    // Set before Attach, which copies it to the actor.
    part.isTrigger = collider.isTrigger;
    Attach(part, isAlone ? nullptr : body);
    part.actor->isMover = isMover;
  }
  Vec3 scale = object.WorldScale();
  // An actor of its own follows the collider's object, so the part stands at its origin. In a body
  // it keeps its place relative to the body's object.
  Placement place = isAlone ? Placement{} : PlaceIn(body->Owner(), object);
  if (isSameShape && part.bullet.shape && scale == part.scale && place == part.place) return;
  part.description = std::move(description);
  part.scale = scale;
  part.place = place;
  part.actor->needsBuilding = true;
}

void PhysicsSimulation::UpdateActor(PhysicsActor& actor) {
  if (actor.body) {
    auto settings = SettingsOf(*actor.body);
    if (settings != actor.settings) {
      // A change between kinematic and dynamic needs a rebuild: it decides whether meshes may be
      // hollow and which pairs meet.
      bool changesKind = settings.isKinematic != actor.settings.isKinematic;
      actor.settings = settings;
      if (changesKind) {
        actor.needsBuilding = true;
      } else if (!actor.needsBuilding) {
        ApplySettings(actor);
      }
    }
  }
  if (actor.needsBuilding) {
    // Build also moves the actor to its object, so one of the two is enough.
    Build(actor);
  } else if (actor.placementVersion != actor.object->PlacementVersion()) {
    Move(actor);
  }
}

void PhysicsSimulation::Build(PhysicsActor& actor) {
  actor.needsBuilding = false;
  // Before the old shape goes, while the box still shows who lies on it.
  if (actor.bullet) WakeAround(actor);
  // Their frames are measured from the mass centre, which may change now. UpdateJoint makes them
  // again in the same Synchronize.
  EndJointsOf(actor);
  BuildShape(actor);
  bool isNew = !actor.bullet;
  if (isNew) {
    btRigidBody::btRigidBodyConstructionInfo info(0, nullptr, &actor.noShape);
    // The product of two is 0.77 * 0.77, about 0.59.
    info.m_friction = 0.77f;  // two bodies together have the product
    actor.bullet = std::make_unique<btRigidBody>(info);
    actor.bullet->setUserPointer(&actor);
    // Otherwise adding it to the world would replace the gravity that ApplySettings gives it.
    actor.bullet->setFlags(actor.bullet->getFlags() | BT_DISABLE_WORLD_GRAVITY);
  } else {
    world_.removeRigidBody(actor.bullet.get());
  }
  actor.bullet->setCollisionShape(&ShapeFor(actor));
  ApplySettings(actor);
  Move(actor);
  // Bullet works out a kinematic body's speed from its last place. Without this, a new one would
  // seem to have shot here from the origin.
  if (isNew) actor.bullet->setInterpolationWorldTransform(actor.bullet->getWorldTransform());
  // The mask lets everything through, since PairFilter decides.
  world_.addRigidBody(actor.bullet.get(), 1, -1);
  // Bullet doesn't look at two that sleep; a trigger may come to somebody who rests.
  if (actor.isTrigger) actor.bullet->forceActivationState(DISABLE_DEACTIVATION);
}

// Bullet wants the centre of mass in the middle of the shape.
void PhysicsSimulation::BuildShape(PhysicsActor& actor) {
  while (actor.shape.getNumChildShapes() > 0) actor.shape.removeChildShapeByIndex(0);
  float allVolume = 0;
  Vec3 weighted(0);
  for (PhysicsPart* part : actor.parts) {
    // Of moving bodies a mesh becomes convex; the rest may keep it hollow.
    part->bullet = MakeBulletShape(part->description, part->scale, !actor.IsDynamic());
    if (!part->bullet.shape) continue;
    // PartAt finds its way back from a shape to its part by this.
    part->bullet.shape->setUserPointer(part);
    Vec3 center = part->place.position + part->place.rotation * (part->description.center * part->scale);
    part->inActor = Placement{center, part->place.rotation}.ToTransform();
    btVector3 low, high;
    part->bullet.shape->getAabb(part->inActor, low, high);
    // A mesh may lie far from its own origin, so the middle of its box counts instead.
    if (part->description.kind == ColliderShape::Kind::Mesh) center = FromBullet((low + high) / 2);
    btVector3 size = high - low;
    float volume = std::max(1e-9f, size.x() * size.y() * size.z());
    weighted += center * volume;
    allVolume += volume;
  }
  // The mean of the centres, weighted by the volume of their boxes: volume 1 at x = 0 and volume 3
  // at x = 4 give x = 3. Without a body it stays at the object's origin.
  actor.massCenter = actor.body && allVolume > 0 ? weighted / allVolume : Vec3(0);
  for (PhysicsPart* part : actor.parts) {
    if (!part->bullet.shape) continue;
    // Moves the mass centre to the origin. Move adds the same offset and WriteBack takes it off
    // again, so the three must agree.
    part->inActor.setOrigin(part->inActor.getOrigin() - ToBullet(actor.massCenter));
    actor.shape.addChildShape(part->inActor, part->bullet.shape.get());
  }
}

void PhysicsSimulation::ApplySettings(PhysicsActor& actor) {
  btRigidBody& bullet = *actor.bullet;
  const auto& settings = actor.settings;
  int flags = actor.isTrigger ? btCollisionObject::CF_NO_CONTACT_RESPONSE : 0;
  if (!actor.IsDynamic()) {
    // Before the flags: a mass of 0 also marks the body as static, which would be wrong for a
    // kinematic one until the flags are replaced.
    bullet.setMassProps(0, {0, 0, 0});
    flags |= actor.isMover ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_STATIC_OBJECT;
    bullet.setCollisionFlags(flags);
    return;
  }
  // Used without a shape, times the mass: a body of mass 2 gets 0.2 about each axis.
  btVector3 inertia(0.1f, 0.1f, 0.1f);
  if (actor.shape.getNumChildShapes() > 0) {
    actor.shape.calculateLocalInertia(settings.mass, inertia);
    btVector3 low, high;
    actor.shape.getAabb(btTransform::getIdentity(), low, high);
    btVector3 size = high - low;
    float thinnest = size[size.minAxis()];
    bullet.setCcdSweptSphereRadius(thinnest /
                                   4);  // one that moves twice as far in a step could jump through a wall
  } else {
    inertia *= settings.mass;
  }
  bullet.setCollisionFlags(flags);
  bullet.setMassProps(settings.mass, inertia);
  bullet.updateInertiaTensor();
  bullet.setDamping(Damping(settings.drag), Damping(settings.angularDrag));
  bullet.setLinearFactor(FreeAxes(settings.freezePosition));
  bullet.setAngularFactor(FreeAxes(settings.freezeRotation));
  // After the mass, because Bullet turns the acceleration into a force here.
  bullet.setGravity(settings.useGravity ? ToBullet(gravity) : btVector3(0, 0, 0));
  // One that was kinematic may still be forbidden to sleep by Stir, and Bullet's plain setter
  // doesn't end that state.
  bullet.forceActivationState(ACTIVE_TAG);
  bullet.activate(true);
}

// Follows the object.
void PhysicsSimulation::Move(PhysicsActor& actor) {
  actor.placementVersion = actor.object->PlacementVersion();
  Placement place{actor.object->Position(), actor.object->Rotation()};
  // Bullet's place is that of the mass centre, which turns with the object.
  place.position += place.rotation * actor.massCenter;
  btTransform transform = place.ToTransform();
  if (actor.IsDynamic()) {
    // A jump, not a movement: the body keeps the speed it had.
    actor.bullet->setCenterOfMassTransform(transform);
    actor.bullet->activate(true);
  } else {
    bool isInWorld = actor.bullet->isInWorld();
    if (isInWorld && transform == actor.bullet->getWorldTransform()) return;  // moved away and back
    // Before the new place is set, so that those around the old one wake.
    if (actor.isMover) Stir(actor);
    // Only this one: from the other Bullet knows how fast it moves.
    actor.bullet->setWorldTransform(transform);
    if (!actor.isTrigger && !actor.isMover) hasSceneryMoved_ = true;
  }
  // Boxes of what stands still aren't renewed by the step, so it is done here. During Build the
  // body is outside the world and gets its box when it is added.
  if (actor.bullet->isInWorld()) world_.updateSingleAabb(actor.bullet.get());
}

// Bullet lets nothing come to rest that touches a kinematic body which is awake: walls of blocks would creep
// apart. So these sleep, too, once Bullet has seen them stand still.
void PhysicsSimulation::Stir(PhysicsActor& actor) {
  WakeAround(actor);
  // In the first step Bullet sees the movement, in the second that it has ended. Moving again
  // starts the count anew, so something in steady motion stays awake.
  actor.stepsToRest = 2;
  actor.bullet->forceActivationState(DISABLE_DEACTIVATION);
}

void PhysicsSimulation::LetMoversRest() {
  for (auto& actor : actors_) {
    if (actor->IsDynamic() || actor->isTrigger) continue;
    // 0 is already at rest. After a move the count goes from 2 to 1 in the first step, and to 0 in
    // the next, where it falls asleep.
    if (actor->stepsToRest == 0 || --actor->stepsToRest > 0) continue;
    actor->bullet->setLinearVelocity({0, 0, 0});
    actor->bullet->setAngularVelocity({0, 0, 0});
    actor->bullet->forceActivationState(ISLAND_SLEEPING);
  }
}

// What lies on it or hangs from it may be asleep.
void PhysicsSimulation::WakeAround(const PhysicsActor& actor) {
  // Nothing lies on a trigger, and one that isn't in the world yet has no box.
  if (actor.isTrigger || !actor.bullet->isInWorld()) return;
  for (auto& joint : joints_) {
    if (joint->own == &actor || joint->other == &actor) Wake(*joint);
  }
  constexpr float contact = 0.05f;
  const btBroadphaseProxy& box = *actor.bullet->getBroadphaseHandle();  // its shape may have gone
  ForEachIn({FromBullet(box.m_aabbMin) - contact, FromBullet(box.m_aabbMax) + contact},
            [](PhysicsPart& part) {
              if (part.actor->IsDynamic()) part.actor->bullet->activate(true);
            });
}

void PhysicsSimulation::WakeAll() {
  for (auto& actor : actors_) {
    if (actor->IsDynamic()) actor->bullet->activate(true);
  }
}

void PhysicsSimulation::Step(float seconds) {
  Synchronize();
  for (auto& actor : actors_) {
    // Kept for the notices, because the step changes it as the bodies hit each other.
    actor->velocityBefore = FromBullet(actor->bullet->getLinearVelocity());
    // Uses the crowd counted in the last step, so it comes before the reset.
    StopAtWalls(*actor);
    actor->crowd = 0;
  }
  ++step_;
  // With 0 substeps Bullet makes one step of exactly this length.
  world_.stepSimulation(seconds, 0);
  LetMoversRest();
  // Before the notices, so that listeners find the objects in their new places.
  WriteBack();
  CollectTouches();
  BreakJoints();
  SendNotices();
}

void PhysicsSimulation::WriteBack() {
  std::vector<std::pair<int, PhysicsActor*>> moved;
  for (auto& actor : actors_) {
    // A sleeping body hasn't moved, and leaving its object alone keeps the placement version as it
    // is.
    if (!actor->IsDynamic() || !actor->bullet->isActive()) continue;
    int depth = 0;
    for (const SceneObject* above = actor->object->Parent(); above; above = above->Parent()) ++depth;
    moved.push_back({depth, actor.get()});
  }
  // Parents first: moving one takes its children along.
  std::stable_sort(moved.begin(), moved.end(), [](auto& a, auto& b) { return a.first < b.first; });
  for (auto& [depth, actor] : moved) {
    const btTransform& transform = actor->bullet->getWorldTransform();
    Quaternion rotation = FromBullet(transform.getRotation());
    // The reverse of Move: with the mass centre at y = 1 and Bullet's body unturned at y = 5, the
    // object stands at y = 4.
    actor->object->SetPosition(FromBullet(transform.getOrigin()) - rotation * actor->massCenter);
    actor->object->SetRotation(rotation);
  }
  // After all are placed, as moving a parent may also change the versions of those below. A
  // version noted too early would look like a move from outside in the next Synchronize.
  for (auto& [depth, actor] : moved) actor->placementVersion = actor->object->PlacementVersion();
}

void PhysicsSimulation::ForEachIn(const Bounds& bounds, const std::function<void(PhysicsPart&)>& action) {
  struct Collect : btBroadphaseAabbCallback {
    std::vector<PhysicsActor*> actors;
    bool process(const btBroadphaseProxy* proxy) override {
      actors.push_back(&ActorOf(proxy));
      return true;
    }
  } found;
  broadphase_.aabbTest(ToBullet(bounds.min), ToBullet(bounds.max), found);
  // The actions run after the search has ended, so they don't disturb Bullet while it walks
  // through its boxes.
  for (PhysicsActor* actor : found.actors) {
    for (PhysicsPart* part : actor->parts) {
      // An actor's box spans all its parts and may be roomier than they are, so each part is
      // tested by itself. One without a shape takes up no room.
      if (part->bullet.shape && part->WorldBounds().Intersects(bounds)) action(*part);
    }
  }
}

}  // namespace Engine
