/*
 * Builds small scenes of boxes, balls, joints and characters, lets simulated time pass and checks
 * where things end up and who was told about it. Each test gets a fresh App from the fixture,
 * places objects through its helpers and then advances time with app.Run or app.Step. Ray casts
 * and overlap queries are asked without a step in between, so they must see the scene as it was
 * just changed. Expected numbers come from plain mechanics or geometry, with margins for a
 * simulation that moves in steps. Contact and trigger reports are recorded as strings and compared
 * in the order they came.
 */
#include <gtest/gtest.h>

#include "engine/physics/BodyJoint.h"
#include "engine/physics/CharacterController.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ContactListener.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

struct PhysicsTest : testing::Test {
  App app;
  // Taken from app while the fixture is being built, so it must stay declared after app.
  PhysicsWorld& world = app.Service<PhysicsWorld>();

  SceneObject& Place(std::string name, Vec3 position, SceneObject* parent = nullptr) {
    SceneObject& object = app.CreateObject(std::move(name), parent);
    object.SetLocalPosition(position);
    return object;
  }
  SceneObject& Box(std::string name, Vec3 position, Vec3 size = Vec3(1), SceneObject* parent = nullptr) {
    SceneObject& object = Place(std::move(name), position, parent);
    object.AddComponent<BoxCollider>([&](BoxCollider& box) { box.size = size; });
    return object;
  }
  // One unit thick with its centre at -0.5, so the top lies at y = 0 and a thing at rest on it has
  // its own half height as its y.
  SceneObject& Ground() { return Box("Ground", {0, -0.5f, 0}, {100, 1, 100}); }
  RigidBody& Fall(SceneObject& object) { return object.AddComponent<RigidBody>(); }
};

// Writes down what it is told.
struct Witness : Component, ContactListener {
  std::vector<std::string> seen;
  // Overwritten by each new collision, so it holds the speed of the last one.
  float speed = 0;

  void OnCollisionEnter(const Contact& contact) override {
    seen.push_back("hit " + contact.other.Owner().Name());
    speed = glm::length(contact.relativeVelocity);
  }
  void OnCollisionExit(const Contact& contact) override {
    seen.push_back("left " + contact.other.Owner().Name());
  }
  void OnTriggerEnter(Collider& other) override { seen.push_back("in " + other.Owner().Name()); }
  void OnTriggerExit(Collider& other) override { seen.push_back("out " + other.Owner().Name()); }
};

// A miss is turned into a name as well, so a test can assert the name first and only then look
// into the optional for distance or normal.
std::string NameOf(const std::optional<PhysicsHit>& hit) { return hit ? hit->collider->Owner().Name() : ""; }

}  // namespace

TEST_F(PhysicsTest, RaysSeeTheSceneAsItStands) {
  SceneObject& box = Box("Box", {0, 0, 10});
  // The box is 1 deep around z = 10, so its near face is at 9.5 and its normal points back at the
  // ray.
  auto hit = world.Cast({Zero, Forward});
  ASSERT_EQ(NameOf(hit), "Box");
  EXPECT_NEAR(hit->distance, 9.5f, 1e-3);
  EXPECT_NEAR(glm::distance(hit->normal, -Forward), 0, 1e-3);

  box.SetPosition({0, 0, 20000});
  // Floats near 20000 are about 0.002 apart, which is why the margin here is wider than the 1e-3
  // used for short rays.
  EXPECT_NEAR(world.Cast({Zero, Forward})->distance, 19999.5f, 0.01f) << "long rays stay precise";
  EXPECT_FALSE(world.Cast({Zero, Forward}, 100));
  box.SetPosition({0, 0, 10});
  // Scaled to a depth of 4, the box reaches 2 towards the ray: 10 - 2 = 8.
  box.SetLocalScale({1, 1, 4});
  EXPECT_NEAR(world.Cast({Zero, Forward})->distance, 8, 1e-3);

  Box("Near", {0, 0, 5}).SetLayer(Layer::Annotation);
  EXPECT_EQ(NameOf(world.Cast({Zero, Forward})), "Near");
  EXPECT_EQ(NameOf(world.Cast({Zero, Forward}, 100, {.layers = ~Layer::Mask(Layer::Annotation)})), "Box");
  EXPECT_EQ(world.CastAll({Zero, Forward}).size(), 2u);
  EXPECT_EQ(NameOf(world.Cast({{0, 0, 5}, Forward})), "Box") << "not the one the ray starts in";

  // A disabled collider and a destroyed object must vanish from queries at once: first only Near
  // is left, then nothing.
  box.GetComponent<BoxCollider>()->SetEnabled(false);
  EXPECT_EQ(world.CastAll({Zero, Forward}).size(), 1u);
  Destroy(*app.FindObject("Near"));
  EXPECT_FALSE(world.Cast({Zero, Forward}));
}

TEST_F(PhysicsTest, EveryShapeFollowsItsParentsScale) {
  SceneObject& parent = Place("Parent", {0, 0, 10});
  parent.SetLocalScale(Vec3(2));
  parent.SetEulerAngles({0, 90, 0});
  // The parent's scale makes the offset (2, 0, 0), its quarter turn about y points that to (0, 0,
  // -2), and 10 - 2 gives 8.
  SceneObject& child = Place("Child", {1, 0, 0}, &parent);  // at (0, 0, 8)
  // Casts first and then disables the collider, so that the next shape on the same child is
  // measured alone. A miss gives -1, which fails the comparison instead of reading an empty
  // optional.
  auto distanceAfter = [&](auto& collider) {
    auto hit = world.Cast({Zero, Forward});
    collider.SetEnabled(false);
    return hit ? hit->distance : -1;
  };
  // Half a unit doubled by the parent's scale reaches 1 towards the ray, hence 8 - 1 = 7.
  EXPECT_NEAR(distanceAfter(child.AddComponent<BoxCollider>()), 7, 1e-3);
  EXPECT_NEAR(distanceAfter(child.AddComponent<SphereCollider>()), 7, 1e-3);
  // Axis 0 is the child's x, which the parent's turn has laid along the ray. The capsule is hit at
  // its round end, 2 before the centre: 8 - 2 = 6.
  EXPECT_NEAR(distanceAfter(child.AddComponent<CapsuleCollider>([](auto& capsule) { capsule.axis = 0; })), 6,
              1e-3);
  // The mesh colliders below are given no mesh of their own, so they have to take this one from
  // the renderer.
  child.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  EXPECT_NEAR(distanceAfter(child.AddComponent<MeshCollider>()), 7, 1e-3);
  EXPECT_NEAR(distanceAfter(child.AddComponent<MeshCollider>([](auto& mesh) { mesh.isConvex = true; })), 7,
              1e-2);
}

TEST_F(PhysicsTest, OverlapsAndSweepsFindWhatIsThere) {
  Box("A", {0, 0, 0});
  Box("B", {3, 0, 0}).SetEulerAngles({0, 45, 0});
  SceneObject& hollow = Place("Hollow", {0, 10, 0});
  hollow.AddComponent<MeshCollider>([](auto& collider) { collider.mesh = Shapes::Sphere(); });
  // A's face is 1.2 - 0.5 = 0.7 away. B is turned by 45 degrees, so its nearest corner lies at 3 -
  // 0.707 = 2.293, which is 1.093 away. A radius of 0.5 therefore reaches neither, 0.8 only A, and
  // 1.2 both.
  EXPECT_EQ(world.OverlapSphere({1.2f, 0, 0}, 0.5f).size(), 0u);
  EXPECT_EQ(world.OverlapSphere({1.2f, 0, 0}, 0.8f).size(), 1u);
  EXPECT_EQ(world.OverlapSphere({1.2f, 0, 0}, 1.2f).size(), 2u);
  EXPECT_EQ(world.OverlapBox({0, 9.4f, 0}, Vec3(0.2f)).size(), 1u);
  EXPECT_EQ(world.OverlapBox({2, 0, 0}, {0.2f, 1, 1}).size(), 0u) << "the turned box only comes near";
  // The sphere's centre stops one radius before A's face at -0.5, so it travels from -5 to -1.
  auto hit = world.CastSphere({{-5, 0, 0}, Right}, 0.5f);
  ASSERT_EQ(NameOf(hit), "A");
  EXPECT_NEAR(hit->distance, 4, 0.01f);
}

TEST_F(PhysicsTest, BodiesFallAndComeToRest) {
  Ground();
  SceneObject& ball = Place("Ball", {0, 5, 0});
  ball.AddComponent<SphereCollider>();
  Fall(ball);
  SceneObject& tower = Place("Tower", {5, 3, 0});  // its place is its foot, its shape lies above
  // The collider sits on a child while the body is on the tower itself, so the body must gather
  // shapes from below it. The box spans 0 to 2 above the foot, hence a resting height of 0.
  Box("Middle", {0, 1, 0}, {1, 2, 1}, &tower);
  Fall(tower);
  app.Run(0.5);
  // Free fall for half a second covers 0.5 * 9.81 * 0.25 = 1.23, leaving the ball near 3.77. The
  // margin allows for integration in steps.
  EXPECT_NEAR(ball.Position().y, 5 - 0.5f * 9.81f * 0.25f, 0.15f);
  app.Run(3);
  EXPECT_NEAR(ball.Position().y, 0.5f, 0.02f);
  EXPECT_NEAR(tower.Position().y, 0, 0.02f);
  EXPECT_NEAR(AngleBetween(tower.Rotation(), Identity), 0, 1);

  // A position set on the object has to reach the simulated body too, or the next step would put
  // the ball back where it rested.
  ball.SetPosition({0, 5, 5});  // from code
  app.Run(0.1);
  EXPECT_NEAR(ball.Position().z, 5, 0.01f);
  EXPECT_GT(ball.Position().y, 4);
  // Time for everything to settle again, so that the tower is at rest when its support vanishes
  // and has to notice that by itself.
  app.Run(3);
  Destroy(*app.FindObject("Ground"));
  app.Run(0.5);
  EXPECT_LT(tower.Position().y, -0.5f) << "what stood on it falls";
}

TEST_F(PhysicsTest, ManyBodiesInOnePlaceComeApart) {
  Ground();
  std::vector<SceneObject*> boxes;
  for (int i = 0; i < 30; ++i) {
    // All thirty share one centre, so no pair has a direction in which it would naturally part.
    boxes.push_back(&Box("Box", {0, 0.5f, 0}));
    Fall(*boxes.back());
  }
  app.Run(10);
  for (SceneObject* box : boxes) {
    EXPECT_GT(box->Position().y, 0.4f);
    for (SceneObject* other : boxes) {
      // Unit cubes that don't overlap have centres at least 1 apart, however they are turned. The
      // limit of 0.9 leaves a tenth for slight overlap.
      if (box != other) EXPECT_GT(glm::distance(box->Position(), other->Position()), 0.9f);
    }
  }
}

TEST_F(PhysicsTest, AWallOnAKinematicTableStandsUntilTheTableMoves) {
  SceneObject& table = Box("Table", {0, -0.5f, 0}, {6, 1, 6});
  Fall(table).isKinematic = true;
  std::vector<std::pair<SceneObject*, Vec3>> blocks;
  for (int i = 0; i < 16; ++i) {
    // Four columns and four rows: the remainder of i picks the column, the whole division the row.
    // Block 6 stands at x = 0.72 and y = 0.17 + 0.341 = 0.511. Blocks are 0.34 wide, which leaves
    // gaps of 0.02 sideways and 0.001 upwards, and the lowest row touches the table's top at 0.
    Vec3 place(0.36f * float(i % 4), 0.17f + 0.341f * float(i / 4), 0);
    blocks.emplace_back(&Box("Block", place, Vec3(0.34f)), place);
    Fall(*blocks.back().first);
  }
  // A whole minute, so that even a slow creep would add up to more than the 0.03 allowed.
  app.Run(60);
  for (auto& [block, place] : blocks) EXPECT_LT(glm::distance(block->Position(), place), 0.03f);
  // The table is gone from under the blocks in one move, without pushing or pulling them. Resting
  // blocks must start to fall all the same, about 1.2 in the half second.
  table.SetPosition({0, -5, 0});  // at once
  app.Run(0.5);
  for (auto& [block, place] : blocks) EXPECT_LT(block->Position().y, place.y - 0.5f);
}

TEST_F(PhysicsTest, ABodyGetsAnotherCollider) {
  Ground();
  SceneObject& ball = Box("Ball", {0, 0.5f, 0});
  Fall(ball);
  app.Run(0.1);
  // The body has already been simulated with its box. Taking that away and adding a smaller sphere
  // must change the shape of the living body, so it sinks from 0.5 to 0.3.
  Destroy(*ball.GetComponent<BoxCollider>());
  ball.AddComponent<SphereCollider>().radius = 0.3f;
  app.Run(1);
  EXPECT_NEAR(ball.Position().y, 0.3f, 0.02f);
}

TEST_F(PhysicsTest, FrozenAndKinematicBodiesStay) {
  RigidBody& frozen = Fall(Box("Frozen", {0, 5, 0}));
  frozen.freezePosition.y = true;
  frozen.freezeRotation = {true, true, true};
  RigidBody& kinematic = Fall(Box("Kinematic", {5, 5, 0}));
  kinematic.isKinematic = true;
  RigidBody& floating = Fall(Box("Floating", {10, 5, 0}));
  floating.useGravity = false;
  // A change of velocity ignores mass, so each body that can move gets 3 units a second and covers
  // 3 in the one second run.
  for (RigidBody* body : {&frozen, &kinematic, &floating})
    body->AddForce({3, 0, 0}, ForceMode::VelocityChange);
  app.Run(1);
  EXPECT_NEAR(frozen.Owner().Position().y, 5, 1e-3);
  EXPECT_NEAR(frozen.Owner().Position().x, 3, 0.1f);
  // Compared exactly: neither gravity nor the push may move a kinematic body even a little.
  EXPECT_EQ(kinematic.Owner().Position(), Vec3(5, 5, 0));
  EXPECT_NEAR(floating.Owner().Position().x, 13, 0.1f);
  // Turned back into an ordinary body it falls about 1.2 in half a second, from 5 to below 4.
  kinematic.isKinematic = false;
  app.Run(0.5);
  EXPECT_LT(kinematic.Owner().Position().y, 4);
}

TEST_F(PhysicsTest, ForcesFollowTheirMode) {
  world.SetGravity(Zero);
  struct Case {
    ForceMode mode;
    float speed;  // of 2 kilograms after one step
  };
  // With a push of 10, a mass of 2 and a step of 0.02: Force gives 10 / 2 * 0.02 = 0.1,
  // Acceleration 10 * 0.02 = 0.2, Impulse 10 / 2 = 5, and VelocityChange the 10 itself.
  for (Case c : {Case{ForceMode::Force, 0.1f}, Case{ForceMode::Acceleration, 0.2f},
                 Case{ForceMode::Impulse, 5}, Case{ForceMode::VelocityChange, 10}}) {
    // Bodies of earlier rounds stay at the same place, but none has a collider, so they can't push
    // one another.
    RigidBody& body = Fall(Place("Body", {0, 0, 0}));
    body.mass = 2;
    body.AddForce({10, 0, 0}, c.mode);
    app.Step(0.02f);
    EXPECT_NEAR(body.Velocity().x, c.speed, 1e-3) << int(c.mode);
  }
  RigidBody& near = Fall(Box("Near", {2, 0, 0}));
  RigidBody& far = Fall(Box("Far", {0, 0, 6}));
  // Near is 2 from the centre of a blast with radius 5, so it gets 10 * (1 - 2 / 5) = 6. The lift
  // of 2 acts as if the blast came from 2 below, which splits the push evenly between x and y. Far
  // lies outside the radius and gets nothing. The velocities are read without a step, so the
  // impulse has to count at once.
  for (RigidBody* body : {&near, &far}) body->AddExplosionForce(10, Zero, 5, 2, ForceMode::Impulse);
  EXPECT_NEAR(near.Velocity().x, 6 / std::sqrt(2.0f), 1e-3);
  EXPECT_NEAR(near.Velocity().y, 6 / std::sqrt(2.0f), 1e-3);
  EXPECT_EQ(far.Velocity(), Zero);
}

TEST_F(PhysicsTest, TellsWhoTouchesWhom) {
  auto& ground = Ground().AddComponent<Witness>();
  SceneObject& box = Box("Box", {0, 2.5f, 0});
  auto& falling = box.AddComponent<Witness>();
  Fall(box);
  app.Run(2);
  // One entry only, although the box goes on touching the ground after landing: entering is told
  // once for each contact, to both sides.
  EXPECT_EQ(falling.seen, std::vector<std::string>{"hit Ground"});
  EXPECT_EQ(ground.seen, std::vector<std::string>{"hit Box"});
  // The underside falls from 2 to 0, which gives the square root of 2 * 9.81 * 2, about 6.26. It
  // must be the speed before the impact, not what is left after it.
  EXPECT_NEAR(falling.speed, std::sqrt(2 * 9.81f * 2), 0.4f);
  box.SetPosition({0, 50, 0});
  app.Run(0.1);
  EXPECT_EQ(falling.seen.back(), "left Ground");
}

TEST_F(PhysicsTest, TriggersReportMoversAndStopNothing) {
  SceneObject& gate = Box("Gate", {0, 5, 0});
  gate.GetComponent<BoxCollider>()->isTrigger = true;
  auto& seen = gate.AddComponent<Witness>().seen;
  Box("Wall", {0.5f, 5, 0});  // stands in the gate all the time
  SceneObject& hand = Box("Hand", {9, 5, 0});
  // The hand has a body and counts as a mover even though it is kinematic. The wall has none, so
  // its standing in the gate goes unreported.
  Fall(hand).isKinematic = true;
  app.Run(0.1);
  EXPECT_TRUE(seen.empty());
  hand.SetPosition({0, 5, 0.5f});
  app.Run(0.1);
  hand.SetPosition({9, 5, 0});
  app.Run(0.1);
  EXPECT_EQ(seen, (std::vector<std::string>{"in Hand", "out Hand"}));

  // The wall covers x from 0 to 1 and would catch the ball, which falls along x = 0.
  Destroy(*app.FindObject("Wall"));
  SceneObject& ball = Box("Ball", {0, 8, 0}, Vec3(0.2f));
  Fall(ball);
  app.Run(2);
  EXPECT_LT(ball.Position().y, 0);
  EXPECT_EQ(seen.back(), "out Ball");
  // In and out for the hand, then in and out for the ball.
  EXPECT_EQ(seen.size(), 4u);
}

TEST_F(PhysicsTest, ATriggerThatComesToARestingBodyReportsIt) {
  SceneObject& player = Box("Player", {0, 0, 0});
  Fall(player).isKinematic = true;
  SceneObject& ghost = Box("Ghost", {5, 0, 0});
  ghost.GetComponent<BoxCollider>()->isTrigger = true;
  auto& witness = ghost.AddComponent<Witness>();
  app.Run(3);
  // Fifty moves of 0.1 bring the ghost from x = 5 to 0, right into the player. Only the trigger
  // moves here, and it has no body, while the player has been still for three seconds.
  for (int i = 0; i < 50; ++i) {
    ghost.SetPosition(ghost.Position() - Vec3(0.1f, 0, 0));
    app.Run(0.02);
  }
  // While both stand still inside each other, neither a second "in" nor an early "out" may come.
  app.Run(3);
  EXPECT_EQ(witness.seen, std::vector<std::string>{"in Player"});
  ghost.SetPosition({5, 0, 0});
  app.Run(0.1);
  EXPECT_EQ(witness.seen.back(), "out Player");
}

TEST_F(PhysicsTest, JointsHoldAndBreak) {
  SceneObject& block = Box("Block", {0, 5, 0});
  Fall(block).isKinematic = true;
  SceneObject& held = Box("Held", {0, 4, 0});
  auto& joint = held.AddComponent<FixedBodyJoint>([&](FixedBodyJoint& made) {
    // No RigidBody is added to the held box by hand, yet one is fetched from it further down, so
    // adding the joint has to bring it along.
    made.connectedBody = block.GetComponent<RigidBody>();
    made.breakForce = 500;
  });
  app.Run(1);
  EXPECT_NEAR(held.Position().y, 4, 0.05f);
  Ref<FixedBodyJoint> remembered = joint;
  // The weight alone is far below the breaking force of 500. Stopping an impulse of 100 within a
  // step of 0.02 would take 5000, so the joint gives way.
  held.GetComponent<RigidBody>()->AddForce({0, -100, 0}, ForceMode::Impulse);
  app.Run(1);
  // The reference turns false because the broken joint is destroyed, not merely switched off.
  EXPECT_FALSE(remembered);
  EXPECT_LT(held.Position().y, 0);
}

TEST_F(PhysicsTest, HingesTurnWithinTheirLimits) {
  // A door along x, hung at its left edge, turning about y.
  SceneObject& door = Box("Door", {0.5f, 0, 0}, {1, 2, 0.1f});
  door.SetEulerAngles({0, 0, 0});
  Fall(door).useGravity = false;
  door.AddComponent<HingeBodyJoint>([](HingeBodyJoint& hinge) {
    // In the door's own space: half a width left of its centre at x = 0.5 is the world's origin,
    // where the last check expects the edge to have stayed.
    hinge.anchor = {-0.5f, 0, 0};
    hinge.useLimits = true;
    hinge.minimumAngle = 0;
    hinge.maximumAngle = 60;
  });
  // Pushes the free edge for 60 steps, 1.2 seconds. Direction and point are taken anew in each
  // step, so the force stays square to the door as it turns.
  auto push = [&](float force) {
    for (int i = 0; i < 60; ++i) {
      door.GetComponent<RigidBody>()->AddForceAt(door.ForwardDirection() * force, door.ToWorld({0.5f, 0, 0}));
      app.Step(0.02f);
    }
    return door.EulerAngles().y;
  };
  // A push against the door's forward side turns it towards larger angles, up to the limit of 60;
  // the opposite push brings it back to 0. DeltaAngle keeps a reading such as 359 from looking far
  // away from 0.
  EXPECT_NEAR(DeltaAngle(0, push(-2)), 60, 3);
  EXPECT_NEAR(DeltaAngle(0, push(2)), 0, 3);
  EXPECT_NEAR(glm::distance(door.ToWorld({-0.5f, 0, 0}), Zero), 0, 0.02f);
}

TEST_F(PhysicsTest, CharactersWalkUpStepsAndStopAtWalls) {
  Ground();
  Box("Step", {3, 0.1f, 0}, {2, 0.2f, 4});
  Box("Wall", {6, 2, 0}, {1, 4, 10});
  SceneObject& walker = Place("Walker", {0, 1.5f, 0});
  auto& character = walker.AddComponent<CharacterController>();
  for (int i = 0; i < 60; ++i) {
    character.MoveWithGravity(Zero);
    app.Step(1 / 60.0f);
  }
  EXPECT_TRUE(character.IsGrounded());
  EXPECT_NEAR(walker.Position().y, 1, 0.03f);
  float highest = 0;
  // Four seconds at 2 along x would lead to 8, but the wall's face at 5.5 stops the walker at 5.
  // The 0.5 along z goes on unhindered and adds up to 2.
  for (int i = 0; i < 240; ++i) {
    character.MoveWithGravity({2, 0, 0.5f});
    app.Step(1 / 60.0f);
    highest = std::max(highest, walker.Position().y);
  }
  // The step is 0.2 high, so the centre rises from 1 to 1.2 on it and is back at 1 before the
  // wall.
  EXPECT_NEAR(highest, 1.2f, 0.05f);
  EXPECT_NEAR(walker.Position().x, 5, 0.05f);
  EXPECT_NEAR(walker.Position().y, 1, 0.03f);
  EXPECT_NEAR(walker.Position().z, 2, 0.1f) << "it slides along the wall";
}

TEST_F(PhysicsTest, FastBodiesDoNotPassThroughWalls) {
  Box("Wall", {5, 0, 0}, {0.1f, 10, 10});
  SceneObject& bullet = Place("Bullet", {0, 0, 0});
  bullet.AddComponent<SphereCollider>().radius = 0.1f;
  Fall(bullet).useGravity = false;
  // With steps of 0.02 the bullet moves 2 at a time, from 4 to 6, and would never be found inside
  // a wall only 0.1 thick. The path between the steps has to be checked as well.
  bullet.GetComponent<RigidBody>()->SetVelocity({100, 0, 0});
  app.Run(0.5);
  EXPECT_LT(bullet.Position().x, 5);
}

TEST_F(PhysicsTest, CopiesAreBodiesOfTheirOwn) {
  SceneObject& box = Box("Box", {0, 5, 0});
  Fall(box);
  // The original already has a simulated body when it is copied, so the copy must get a new one
  // rather than share it.
  app.Step(0.1f);
  SceneObject& copy = app.Instantiate(box);
  copy.SetPosition({10, 50, 0});
  box.SetActive(false);
  float height = box.Position().y;
  app.Run(1);
  // An inactive object keeps its exact height while the copy, with a body of its own, falls about
  // 4.9 from 50.
  EXPECT_EQ(box.Position().y, height);
  EXPECT_LT(copy.Position().y, 46);
}
