/*
 * Runs machines in simulated physics and checks how they find their neighbours, join them, move
 * them and return to rest. The fixture builds blocks with a collider and a body, and puts a
 * machine on such a block. A test sets the machine's fields, initialises or starts it, runs the
 * app for some time and compares positions, angles and speeds, mostly with a tolerance. Names
 * matter, because neighbours are recognised by the category in them. Raising PhysicsInactiveEvent
 * is what ends a run for a machine that has been initialised.
 */
#include <gtest/gtest.h>

#include "core/events/EventManager.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "interactions/machines/BuildingBlocks.h"
#include "interactions/machines/Explosive.h"
#include "interactions/machines/Flap.h"
#include "interactions/machines/FlatJoint.h"
#include "interactions/machines/Magnet.h"
#include "interactions/machines/MeshCombiner.h"
#include "interactions/machines/Spawner.h"
#include "interactions/machines/Spinner.h"
#include "interactions/machines/Spring.h"

namespace Mokura::Interactions {

namespace {

// Blocks of one metre, as a playing project has them: with a body, and with the tag and layer of a placed
// object.
struct Machines : testing::Test {
  // A held block is kinematic: neither gravity nor a push moves it, so it can serve as a fixed
  // support.
  SceneObject& Block(const std::string& name, Vec3 position, bool isHeld = false) {
    SceneObject& block = app.CreateObject(name);
    block.SetPosition(position);
    block.AddComponent<BoxCollider>();
    block.AddComponent<RigidBody>().isKinematic = isHeld;
    return block;
  }
  // The counter makes the names differ: the first cube ends in id101, the next in id102. The
  // category in the name lets machines take it for a neighbour.
  SceneObject& Cube(Vec3 position, bool isHeld = false) {
    return Block("01_basicgeometry_01_cube_id" + std::to_string(100 + ++count), position, isHeld);
  }
  // The body and the machine are told the same about being held, so the two agree when the machine
  // starts.
  template <class Machine>
  Machine& Add(const std::string& name, Vec3 position, bool isHeld = true) {
    auto& machine = Block("13_mechanical_01_" + name, position, isHeld).AddComponent<Machine>();
    machine.IsKinematic = isHeld;
    return machine;
  }
  // The leaf carries the load with a collider of its own. The block's collider shrinks to 0.2
  // metres, or the load would rest on the block instead of following the leaf. All of this is in
  // place before Initialize is called.
  Flap& AddFlap(Vec3 position) {
    auto& flap = Add<Flap>("Flap", position);
    SceneObject& leaf = app.CreateObject("Model", &flap.Owner());
    leaf.SetLocalEulerAngles({0, -90, 90});
    leaf.AddComponent<BoxCollider>();
    flap.GetComponent<BoxCollider>()->size = Vec3(0.2f);
    flap.FlapObject = leaf;
    flap.Rotation = 40;
    flap.Initialize();
    return flap;
  }

  App app;
  int count = 0;
};

// The height of a unit up vector is the cosine of its tilt: 1 gives 0 degrees, 0.766 gives about
// 40. Rounding can lift it slightly above 1, where acos has no result, hence the limit.
float Tilt(const SceneObject& object) {
  return glm::degrees(std::acos(std::min(1.0f, object.UpDirection().y)));
}

}  // namespace

TEST_F(Machines, FindTheirNeighboursByTheCategoryInTheName) {
  SceneObject& own = Cube({0, 0, 0});
  struct {
    const char* name;
    const char* tag;
    bool isNeighbour;
  } cases[] = {
      {"01_basicgeometry_01_cube", "Untagged", true},   {"12_architectural_01_wall", "Untagged", true},
      {"13_mechanical_04_Spinner", "joint", true},      {"11_furnitures_03_table-01", "basic", false},
      {"1_user_1_mokf-mechanical.mok", "basic", false}, {"01_basicgeometry_01_cube", "hidden", false}};
  for (auto& test : cases) {
    // One centimetre more than the blocks' size, so a neighbour is found across a small gap.
    SceneObject& other = Block(test.name, {0, 1.01f, 0});
    other.SetTag(test.tag);
    EXPECT_EQ(FindNeighbour(own, Up) != nullptr, test.isNeighbour) << test.name << " " << test.tag;
    EXPECT_FALSE(FindNeighbour(own, Right));
    Destroy(other);
    // Lets the removal take effect without any time passing, so that the next case doesn't find
    // this block.
    app.Step(0);
  }
}

TEST_F(Machines, TwoFlapsSwingWithWhatStandsOnThem) {
  // Two at once, five metres apart, so that one flap taking the other's load or state would show.
  Flap* flaps[] = {&AddFlap({0, 0, 0}), &AddFlap({5, 0, 0})};
  SceneObject* loads[] = {&Cube({0, 1, 0}), &Cube({5, 1, 0})};
  for (Flap* flap : flaps) flap->StartFunction();
  // Each starts at the far end of its range, so that the first measured value replaces it.
  float most[2] = {0, 0}, least[2] = {90, 90};
  for (int i = 0; i < 240; ++i) {
    app.Step(1 / 60.0f);
    for (int k : {0, 1}) {
      most[k] = std::max(most[k], Tilt(*loads[k]));
      // The load starts out level, which would count as having come back. So the first 91 frames,
      // about 1.5 seconds, are left out.
      if (i > 90) least[k] = std::min(least[k], Tilt(*loads[k]));
    }
  }
  for (int k : {0, 1}) {
    EXPECT_NEAR(most[k], 40, 3) << k;
    EXPECT_LT(least[k], 4) << "and back";
    // Switching off puts the leaf back at once, with no frame in between, and takes away its body.
    flaps[k]->OnToggleSwitch();
    EXPECT_LT(AngleBetween(flaps[k]->FlapObject->LocalRotation(), FromEuler({0, -90, 90})), 0.01f);
    EXPECT_FALSE(flaps[k]->FlapObject->GetComponent<RigidBody>());
  }
  // Something still running would move the leaf again within this half second.
  app.Run(0.5);
  EXPECT_LT(AngleBetween(flaps[0]->FlapObject->LocalRotation(), FromEuler({0, -90, 90})), 0.01f) << "at rest";
}

TEST_F(Machines, APlateTurnsBetweenTheBlocksAboveAndBelow) {
  // The plate itself isn't held, so these two have to be, or the three would fall together.
  Cube({0, 0, 0}, true);
  Cube({0, 2, 0}, true);
  auto& plate = Add<FlatJoint>("Plate", {0, 1, 0}, false);
  // The second number is how far the plate gets to the side it is pushed: 90 degrees for _180, 180
  // degrees for _360.
  for (auto [angle, expected] :
       {std::pair{FlatJoint::JointAngle::_180, 90.0f}, {FlatJoint::JointAngle::_360, 180.0f}}) {
    plate.Angle = angle;
    plate.StartFunction();
    ASSERT_TRUE(plate.HingeJointTop && plate.HingeJointBot);
    // Nothing stands beside the plate, so there must be no joints to the sides; they would keep it
    // from turning.
    EXPECT_FALSE(plate.FixedLeft || plate.FixedRight || plate.FixedForward || plate.FixedBack);
    float most = 0;
    for (int i = 0; i < 120; ++i) {
      // Pushes on in every frame for two seconds, so the plate comes up against its limit.
      plate.GetComponent<RigidBody>()->AddTorque({0, 2, 0});
      app.Step(1 / 60.0f);
      most = std::max(most, std::abs(AngleBetween(plate.Owner().Rotation(), Identity)));
    }
    EXPECT_NEAR(most, expected, 8);
    EXPECT_NEAR(plate.Owner().Position().y, 1, 0.05f) << "it hangs in its hinges";
    // This plate was started without Initialize, so the event passes it by and it has to be
    // stopped by hand.
    Raise(BuildModeEvents::PhysicsInactiveEvent());
    EXPECT_TRUE(plate.IsFunctioning) << "nobody initialised it";
    plate.StopFunction();
    EXPECT_FALSE(plate.GetComponent<BodyJoint>());
    // The next round measures its angle from the unturned position too.
    plate.Owner().SetRotation(Identity);
  }
}

TEST_F(Machines, ASpinnerTakesAlongWhatStandsOnItAndComesToRest) {
  Cube({0, 0, 0}, true);
  auto& spinner = Add<Spinner>("Spinner", {0, 1, 0});
  SceneObject& load = Cube({0, 2, 0});
  spinner.RotateDirection = {0, 2, 0};
  spinner.Initialize();
  // Initialised but not switched on, the spinner must leave its load still.
  app.Run(0.3);
  EXPECT_LT(AngleBetween(load.Rotation(), Identity), 1);
  spinner.OnToggleSwitch();
  EXPECT_EQ(spinner.ConnectedObject.Get(), &load);
  app.Run(1.5);
  EXPECT_GT(AngleBetween(load.Rotation(), Identity), 20);
  // The load turns on the spot; if it were flung off or slid away, it would be more than 0.1
  // metres from its place.
  EXPECT_NEAR(glm::length(load.Position() - Vec3(0, 2, 0)), 0, 0.1f);
  spinner.OnToggleSwitch();
  // Switched off, the spinner runs down first, so its state is checked after a while. Its joints
  // outlast that and go with the event below.
  app.Run(1.1);
  EXPECT_FALSE(spinner.IsFunctioning);
  EXPECT_TRUE(spinner.HingeJoint) << "the joints stay";
  Raise(BuildModeEvents::PhysicsInactiveEvent());
  EXPECT_FALSE(spinner.GetComponent<BodyJoint>());
}

TEST_F(Machines, AMagnetPullsWhatIsntVeryNear) {
  auto& magnet = Add<Magnet>("Magnet", {0, 0, 0});
  // One is too near, one within reach and one too far away, in different directions so that they
  // don't get in each other's way.
  SceneObject* things[] = {&Cube({1.5f, 0, 0}), &Cube({0, 0, 5}), &Cube({0, 0, -20})};
  // Without gravity just the magnet could move them, which is why the untouched ones can be
  // compared exactly.
  for (SceneObject* thing : things) thing->GetComponent<RigidBody>()->useGravity = false;
  magnet.StartFunction();
  app.Run(0.3);
  EXPECT_EQ(things[0]->Position().x, 1.5f);
  EXPECT_LT(things[1]->Position().z, 4.8f);
  EXPECT_EQ(things[2]->Position().z, -20);
}

TEST_F(Machines, ASpawnerThrowsThingsUntilTheyEndOrAreEaten) {
  auto& spawner = Add<Spawner>("Spawner", {0, 0, 0});
  // Moves the block's own collider two metres down, out of the way of what is thrown.
  spawner.GetComponent<BoxCollider>()->center = {0, -2, 0};
  SceneObject& model = app.CreateObject("Model", &spawner.Owner());
  model.AddComponent<MeshRenderer>().mesh = Shapes::Sphere();
  spawner.objectSpawn = model;
  spawner.time = 2;
  spawner.objectSpawnLifeTime = 3;
  // The things thrown become children of the spawner, next to the model, which is not counted.
  auto thrown = [&] { return spawner.Owner().ChildCount() - 1; };
  app.Run(3);
  EXPECT_EQ(thrown(), 0u) << "it isn't switched on";
  spawner.StartFunction();
  // Counted from the start, things are thrown at 2 and 4 seconds and last 3 seconds. So there is
  // none at 1.9, one at 2.1 and two at 4.2; at 5.2 the first has ended and the third isn't due
  // before 6.
  app.Run(1.9);
  EXPECT_EQ(thrown(), 0u);
  app.Run(0.2);
  ASSERT_EQ(thrown(), 1u);
  EXPECT_GT(spawner.Owner().Child(1)->GetComponent<RigidBody>()->Velocity().y, 0);
  app.Run(2.1);
  EXPECT_EQ(thrown(), 2u);
  app.Run(1);
  EXPECT_EQ(thrown(), 1u) << "the first one has gone";

  // Child 0 is the model, so child 1 is the remaining thing, and the eater is put right where that
  // is.
  auto& eater = Add<DestroyerMechanical>("Destroyer", spawner.Owner().Child(1)->Position());
  // Stands against the eater as well but wasn't thrown by a spawner, so it must be spared.
  SceneObject& bystander = Cube(eater.Owner().Position() + Up);
  app.Run(0.2);
  EXPECT_EQ(thrown(), 0u);
  EXPECT_FALSE(bystander.IsDestroyed());
  // Takes the time to 6.9 seconds, past the third throw, before the event clears up.
  app.Run(1.5);
  Raise(BuildModeEvents::PhysicsInactiveEvent());
  EXPECT_EQ(spawner.Owner().Child(0), &model) << "only what it has thrown";
  EXPECT_EQ(thrown(), 0u);
}

TEST_F(Machines, AnExplosiveGoesOffByAHardHitAndComesBack) {
  auto& explosive = Add<Explosive>("explosive", {0, 0, 0}, false);
  auto& quiet = Add<Explosive>("explosive", {0, 0, 50});
  SceneObject &near = Cube({2, 0, 0}), &far = Cube({9, 0, 0});
  explosive.pieces = {app.CreateObject("Piece", &explosive.Owner())};
  for (auto* machine : {&explosive, &quiet}) machine->Initialize();
  explosive.Power = 200;
  // Hands the machine a made-up collision, so that the speed is exact and no real crash is needed.
  // A speed of 2 must still be too little, while 2.1 is enough.
  auto hit = [&](float speed) {
    explosive.OnCollisionEnter(
        {*explosive.GetComponent<Collider>(), *near.GetComponent<Collider>(), Zero, Up, {speed, 0, 0}});
    return explosive.IsExploded;
  };
  EXPECT_FALSE(hit(9)) << "it isn't running";
  explosive.StartFunction();
  EXPECT_FALSE(hit(2));
  EXPECT_TRUE(hit(2.1f));
  EXPECT_FALSE(explosive.Owner().IsActive());
  EXPECT_TRUE(app.FindObject("Piece(Clone)")) << "pieces fly";
  app.Run(0.2);
  // The blast pushes the cube at two metres away but doesn't reach the one at nine.
  EXPECT_GT(near.Position().x, 2.3f);
  EXPECT_EQ(far.Position().x, 9);

  // The event may bring back what has exploded, but not an object that was hidden for another
  // reason.
  quiet.Owner().SetActive(false);  // this scene doesn't have it
  Raise(BuildModeEvents::PhysicsInactiveEvent());
  EXPECT_TRUE(explosive.Owner().IsActive());
  EXPECT_FALSE(explosive.IsExploded);
  EXPECT_FALSE(quiet.Owner().IsActive());
  EXPECT_FALSE(app.FindObject("Piece(Clone)"));
}

TEST_F(Machines, ASpringThrowsBackWhatFallsOnIt) {
  auto& spring = Add<Spring>("Spring", {0, 0, 0});
  // A second collider on the same block, which merely notices things. It reaches from 0.4 to 0.8
  // metres, so it sticks out 0.3 above the block's top and meets the ball first.
  auto& lid = spring.Owner().AddComponent<BoxCollider>();
  lid.isTrigger = true;
  lid.center = {0, 0.6f, 0};
  lid.size = {0.8f, 0.4f, 0.8f};
  SceneObject& project = app.CreateObject("Project");
  project.SetEulerAngles({0, 180, 0});  // as it may stand in AR
  spring.Owner().SetParent(&project);
  // Makes the spring take over the half turn of its project. A throw reckoned in its own axes
  // would then send the ball back instead of onwards.
  spring.Owner().SetLocalEulerAngles(Zero);
  spring.Initialize();
  SceneObject& ball = Cube({0, 3, 0});
  ball.GetComponent<RigidBody>()->SetVelocity({0.2f, 0, 0});
  // The ball's underside falls about 1.7 metres to the trigger, which takes some 0.6 seconds at
  // usual gravity. So by now it must be on its way up.
  app.Run(0.9);
  EXPECT_GT(ball.GetComponent<RigidBody>()->Velocity().y, 1);
  EXPECT_GT(ball.GetComponent<RigidBody>()->Velocity().x, 0.1f) << "onwards";
  EXPECT_GT(ball.Position().y, 1.5f);
}

TEST_F(Machines, MeshesAreCombinedWhereTheyStand) {
  SceneObject& whole = app.CreateObject("Whole");
  // Moved and turned, so that a part placed by its world position instead of its position within
  // the whole would end up elsewhere.
  whole.SetPosition({7, 0, 0});
  whole.SetEulerAngles({0, 90, 0});
  SceneObject& part = app.CreateObject("Part", &whole);
  part.SetLocalPosition({0, 2, 0});
  part.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  whole.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  whole.AddComponent<MeshCombiner>().CombineMesh(&part);
  Bounds bounds = whole.GetComponent<MeshRenderer>()->WorldBounds();
  // The whole reaches from -0.5 to 0.5 in height and the part from 1.5 to 2.5. Together that is 3
  // metres with the middle at 1.
  EXPECT_NEAR(glm::length(bounds.Center() - Vec3(7, 1, 0)), 0, 0.001f);
  EXPECT_NEAR(glm::length(bounds.Size() - Vec3(1, 3, 1)), 0, 0.001f);
  EXPECT_EQ(whole.GetComponent<MeshRenderer>()->mesh->subMeshes.size(), 1u);
  EXPECT_TRUE(whole.GetComponent<RigidBody>()->isKinematic);
  EXPECT_EQ(whole.GetComponent<RigidBody>()->mass, 2);
  EXPECT_TRUE(part.IsDestroyed());
}

}  // namespace Mokura::Interactions
