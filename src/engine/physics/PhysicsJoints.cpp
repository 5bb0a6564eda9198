/*
 * Keeps Bullet's constraints in line with the scene's joints. Adding a joint only lists it;
 * UpdateJoint makes the constraint once its bodies have actors, and makes it anew when one of them
 * changes. Whoever rebuilds or removes an actor must first call EndJointsOf, because a constraint
 * refers to Bullet's bodies. After a step, BreakJoints reads the forces that Bullet has noted in
 * the feedback.
 */
#include <algorithm>

#include "engine/physics/PhysicsSimulation.h"
#include "engine/scene/App.h"

namespace Engine {
namespace {

btVector3 ScaledBy(const SceneObject& object, Vec3 point) { return ToBullet(point * object.WorldScale()); }

}  // namespace

void PhysicsSimulation::Add(BodyJoint& joint) {
  joints_.push_back(std::make_unique<Joint>());
  joints_.back()->joint = &joint;
}

void PhysicsSimulation::Remove(BodyJoint& joint) {
  auto found =
      std::find_if(joints_.begin(), joints_.end(), [&](auto& known) { return known->joint == &joint; });
  if (found == joints_.end()) return;
  EndJoint(**found);
  joints_.erase(found);
}

void PhysicsSimulation::Wake(const Joint& joint) {
  for (PhysicsActor* actor : {joint.own, joint.other}) {
    if (actor && actor->IsDynamic()) actor->bullet->activate(true);
  }
}

void PhysicsSimulation::EndJoint(Joint& joint) {
  if (!joint.constraint) return;
  // Bodies that hung asleep from the joint have to notice that it has gone.
  Wake(joint);
  world_.removeConstraint(joint.constraint.get());
  joint.constraint = nullptr;
}

void PhysicsSimulation::EndJointsOf(const PhysicsActor& actor) {
  for (auto& joint : joints_) {
    if (joint->own == &actor || joint->other == &actor) EndJoint(*joint);
  }
}

void PhysicsSimulation::UpdateJoint(Joint& joint) {
  const Ref<RigidBody>& connected = joint.joint->connectedBody;
  // A reference that was never set means the world. One that is set but finds no body has another
  // key, and then the joint holds nothing.
  bool isToWorld = connected.Key() == Ref<RigidBody>().Key();
  RigidBody* body = joint.joint->GetComponent<RigidBody>();
  PhysicsActor* own = body ? *body->actor_ : nullptr;
  PhysicsActor* other = connected ? *connected->actor_ : nullptr;
  // A constraint that EndJointsOf has taken away is missing here, so it is made again even between
  // the same two actors.
  if (joint.constraint && own == joint.own && other == joint.other) return;

  EndJoint(joint);
  joint.own = own;
  joint.other = other;
  if (!own || own == other || (!other && !isToWorld)) return;
  joint.constraint = MakeConstraint(joint);
  joint.constraint->setJointFeedback(&joint.feedback);
  joint.constraint->enableFeedback(true);
  // With true, the two joined bodies don't collide with each other.
  world_.addConstraint(joint.constraint.get(), true);
  own->bullet->activate(true);
}

std::unique_ptr<btTypedConstraint> PhysicsSimulation::MakeConstraint(const Joint& joint) const {
  btRigidBody& own = *joint.own->bullet;
  btRigidBody& other = joint.other ? *joint.other->bullet : btTypedConstraint::getFixedBody();
  btTransform fromWorld = other.getWorldTransform().inverse();
  auto* hinge = dynamic_cast<const HingeBodyJoint*>(joint.joint);
  // The other body's frame is where this one is now, so the present pose is the one to keep: at x
  // = 5 beside another at x = 2, both unturned, it is x = 3.
  if (!hinge) {
    return std::make_unique<btFixedConstraint>(own, other, btTransform::getIdentity(),
                                               fromWorld * own.getWorldTransform());
  }
  // Bullet's hinges turn about z. With both frames equal at the start, that is angle 0.
  Quaternion toAxis = FromTo(Forward, glm::normalize(hinge->axis));
  // Bullet measures from the centre of mass and knows no scale: an anchor at x = 0.5 at scale 2,
  // with the centre at x = 0.2, lies at x = 0.8.
  btTransform ownFrame(ToBullet(toAxis),
                       ScaledBy(*joint.own->object, hinge->anchor) - ToBullet(joint.own->massCenter));
  btTransform otherFrame = fromWorld * own.getWorldTransform() * ownFrame;
  if (hinge->connectedAnchor) {
    // Only the place changes. The turn stays, so the angle still starts at 0. Bullet's fixed body
    // stands at the origin, so without another body the anchor is a place in the world.
    otherFrame.setOrigin(joint.other ? ScaledBy(*joint.other->object, *hinge->connectedAnchor) -
                                           ToBullet(joint.other->massCenter)
                                     : ToBullet(*hinge->connectedAnchor));
  }
  auto made = std::make_unique<btHingeConstraint>(own, other, ownFrame, otherFrame);
  if (hinge->useLimits) made->setLimit(ToRadians(hinge->minimumAngle), ToRadians(hinge->maximumAngle));
  return made;
}

void PhysicsSimulation::BreakJoints() {
  for (auto& joint : joints_) {
    if (!joint->constraint) continue;
    float force = joint->feedback.m_appliedForceBodyA.length();
    float torque = joint->feedback.m_appliedTorqueBodyA.length();
    // The default limit is infinity, which no finite force exceeds.
    if (force <= joint->joint->breakForce && torque <= joint->joint->breakTorque) continue;
    // The entry stays in the list, so the loop can go on; Remove takes it out later.
    EndJoint(*joint);
    Destroy(*joint->joint);
  }
}

}  // namespace Engine
