/*
 * Lists a joint with the simulation while it is enabled; creation has made sure before that its
 * object has a body.
 */
#include "engine/physics/BodyJoint.h"

#include "engine/physics/PhysicsSimulation.h"
#include "engine/scene/App.h"

namespace Engine {

void BodyJoint::OnComponentCreated() { Owner().GetOrAddComponent<RigidBody>(); }
void BodyJoint::OnComponentEnabled() { GetApp().Service<PhysicsWorld>().Simulation().Add(*this); }
void BodyJoint::OnComponentDisabled() { GetApp().Service<PhysicsWorld>().Simulation().Remove(*this); }

}  // namespace Engine
