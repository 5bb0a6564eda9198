/*
 * Finds out which colliders touch and tells their listeners. After a step, CollectTouches goes
 * through Bullet's contacts and marks each touching pair with the step's number; SendNotices
 * compares these numbers with the present step to tell a beginning, a lasting and an ended touch
 * apart. Both sides are told, each from its own point of view. CollectTouches has to run first, or
 * lasting touches would look ended.
 */
#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/physics/PhysicsSimulation.h"

namespace Engine {
namespace {

enum class Moment { Enter, Stay, Exit };

template <class Action>
void TellListeners(const Collider& collider, Action action) {
  std::vector<SceneObject*> objects{&collider.Owner()};
  RigidBody* body = collider.AttachedBody();
  if (body && &body->Owner() != objects[0]) objects.push_back(&body->Owner());
  for (SceneObject* object : objects) {
    for (ContactListener* listener : object->GetComponents<ContactListener>()) {
      // Looked at before each listener, since the one before may have destroyed the object or
      // switched it off. The other object still gets its turn.
      if (object->IsDestroyed() || !object->IsActive()) break;
      Guarded(object->Name(), "contact", [&] { action(*listener); });
    }
  }
}

void TellCollision(const Contact& contact, Moment moment) {
  TellListeners(contact.own, [&](ContactListener& listener) {
    switch (moment) {
      case Moment::Enter:
        return listener.OnCollisionEnter(contact);
      case Moment::Stay:
        return listener.OnCollisionStay(contact);
      case Moment::Exit:
        return listener.OnCollisionExit(contact);
    }
  });
}

void TellTrigger(const Collider& own, Collider& other, Moment moment) {
  TellListeners(own, [&](ContactListener& listener) {
    switch (moment) {
      case Moment::Enter:
        return listener.OnTriggerEnter(other);
      case Moment::Stay:
        return listener.OnTriggerStay(other);
      case Moment::Exit:
        return listener.OnTriggerExit(other);
    }
  });
}

// A destroyed collider may still be found for a while, so both are asked.
bool IsGone(const Ref<Collider>& collider) { return !collider || collider->IsDestroyed(); }

}  // namespace

// A contact point inside a hollow mesh carries the number of its triangle, any other the number of the shape.
PhysicsPart& PhysicsSimulation::PartAt(PhysicsActor& actor, int partId, int index) {
  if (actor.parts.size() == 1) return *actor.parts[0];
  const btCollisionShape* found = nullptr;
  for (int i = 0; i < actor.shape.getNumChildShapes(); ++i) {
    const btCollisionShape* shape = actor.shape.getChildShape(i);
    if (partId < 0 ? i == index : shape->isConcave()) found = shape;
  }
  // If only one of several parts has a shape, Bullet may hold that shape directly, and then the
  // contact names no child.
  if (!found) found = actor.shape.getChildShape(0);
  return *static_cast<PhysicsPart*>(found->getUserPointer());
}

void PhysicsSimulation::CollectTouches() {
  for (int i = 0; i < dispatcher_.getNumManifolds(); ++i) {
    const btPersistentManifold& manifold = *dispatcher_.getManifoldByIndexInternal(i);
    // Bullet also keeps entries for pairs whose boxes overlap without a contact.
    if (manifold.getNumContacts() == 0) continue;
    auto& first = *static_cast<PhysicsActor*>(manifold.getBody0()->getUserPointer());
    auto& second = *static_cast<PhysicsActor*>(manifold.getBody1()->getUserPointer());
    const btManifoldPoint& point = manifold.getContactPoint(0);
    AddTouch(PartAt(first, point.m_partId0, point.m_index0), PartAt(second, point.m_partId1, point.m_index1),
             manifold);
  }
}

void PhysicsSimulation::AddTouch(PhysicsPart& first, PhysicsPart& second,
                                 const btPersistentManifold& manifold) {
  uint64_t firstId = first.collider->InstanceId(), secondId = second.collider->InstanceId();
  // Bullet may name the two in either order: 7 and 3 give the key (3, 7) both ways.
  std::pair key(std::min(firstId, secondId), std::max(firstId, secondId));
  if (auto known = touches_.find(key); known != touches_.end()) {
    // A known pair needs no push: as long as Bullet lists a point for it, the touch lasts. So one
    // that trembles at the surface doesn't enter and leave again and again.
    known->second.lastStep = step_;
    return;
  }
  // Bullet also lists points that are only near. A push shows that they touched within the step.
  for (int i = 0; i < manifold.getNumContacts(); ++i) {
    const btManifoldPoint& point = manifold.getContactPoint(i);
    if (point.getDistance() > 0 && point.getAppliedImpulse() <= 0) continue;
    // The first point that counts stands for the whole touch. Normal and velocity are as `first`
    // sees them: if it falls at (0, -5, 0) onto something still, the other comes at (0, 5, 0).
    touches_[key] = {.first = first.collider,
                     .second = second.collider,
                     .point = FromBullet(point.getPositionWorldOnB()),
                     .normal = FromBullet(point.m_normalWorldOnB),
                     .relativeVelocity = second.actor->velocityBefore - first.actor->velocityBefore,
                     .isTrigger = first.isTrigger || second.isTrigger,
                     .firstStep = step_,
                     .lastStep = step_};
    return;
  }
}

void PhysicsSimulation::SendNotices() {
  std::vector<std::pair<Touch, Moment>> notices;  // listeners may change everything
  for (auto& [key, touch] : touches_) {
    // A touch that is new in step 10 enters there, stays in step 11 if it was seen again, and
    // exits in step 12 if it was last seen in 11.
    Moment moment = touch.lastStep != step_    ? Moment::Exit
                    : touch.firstStep == step_ ? Moment::Enter
                                               : Moment::Stay;
    notices.push_back({touch, moment});
  }
  // Ended touches go before anybody is told, so if the two meet again they enter anew.
  std::erase_if(touches_, [this](auto& entry) { return entry.second.lastStep != step_; });

  for (auto& [touch, moment] : notices) {
    for (bool isFirst : {true, false}) {
      // Asked again for the second side, as a listener of the first may have destroyed either.
      if (IsGone(touch.first) || IsGone(touch.second)) break;
      Collider &own = isFirst ? *touch.first : *touch.second, &other = isFirst ? *touch.second : *touch.first;
      if (touch.isTrigger) {
        TellTrigger(own, other, moment);
      } else {
        // The second sees the same touch from the other side, so both directions turn round.
        float side = isFirst ? 1 : -1;
        TellCollision({own, other, touch.point, touch.normal * side, touch.relativeVelocity * side}, moment);
      }
    }
  }
}

}  // namespace Engine
