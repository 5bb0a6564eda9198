#pragma once
#include <limits>
#include <optional>

#include "engine/physics/RigidBody.h"

namespace Engine {

// Holds the body of its object to another body, or to the world when there is none. Adds a RigidBody where
// one is missing. A joint that is pulled or twisted too hard breaks: it is destroyed.
class BodyJoint : public Component {
 public:
  Ref<RigidBody> connectedBody;
  float breakForce = std::numeric_limits<float>::infinity();
  float breakTorque = std::numeric_limits<float>::infinity();

  void OnComponentCreated() override;
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
};

// The two keep the distance and the angle that they have when the joint starts.
class FixedBodyJoint : public BodyJoint {};

// The two turn about one axis, like a door. What it is set to when it starts holds.
class HingeBodyJoint : public BodyJoint {
 public:
  Vec3 anchor{0};                       // in this object's space
  Vec3 axis{0, 1, 0};                   // in this object's space
  std::optional<Vec3> connectedAnchor;  // in the other's space; unset: where the anchor is at the start
  bool useLimits = false;
  float minimumAngle = 0, maximumAngle = 0;  // degrees from where it starts
};

}  // namespace Engine
