/*
 * Models nine objects out of simple shapes and attaches the components that give them their
 * behaviour. Each function fills an ObjectBuilder, calls Finish, and only then adds clips and
 * components, because these need the finished box and the named child objects. Material and place
 * stay in force in the builder from call to call, so the order of the calls matters. Behaviour is
 * written as JSON text with plain strings for kinds, fields and paths such as Model/Jaw, so a part
 * renamed in MovingPart must be renamed there as well.
 */
#include "Machines.h"

#include <cmath>

#include "ObjectBuilder.h"
#include "Palette.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"

using namespace Engine;

namespace {

using Property = ClipTrack::Property;

// A tap switches the machine.
constexpr const char* press =
    R"([{"kind": "ActionTouch", "actions": [[{"component": "%", "operation": "Press"}]]}])";

// Those that aren't pushed have a body of their own from the start, so that they stand firm at rest, too.
void AddMachine(SceneObject& object, const std::string& kind, const std::string& fields) {
  // The search wants this exact spelling, with one space after the colon. Written without the
  // space, the field would still be valid JSON, but no RigidBody would be added here.
  if (fields.find(R"("IsKinematic": true)") != std::string::npos) {
    AddComponents(object, R"([{"kind": "RigidBody", "isKinematic": true}])");
  }
  AddComponents(object, R"([{"kind": ")" + kind + R"(", )" + fields + "}]");
  // The kind takes the place of the percent sign, so the tap calls Press on the component added
  // just above.
  std::string tap = press;
  AddComponents(object, tap.replace(tap.find('%'), 1, kind));
}

std::vector<Vec2> Ball(float radius, float height = 0) {
  std::vector<Vec2> profile;
  // The points run upwards, from -90 to 90 degrees, because Lathe takes the right-hand side of a
  // profile for the outside. With radius 0.1 they start at y = -0.1, reach x = 0.1 at i = 8 and
  // end at y = 0.1.
  for (int i = 0; i <= 16; ++i) {
    float angle = Pi * (float(i) / 16 - 0.5f);
    profile.push_back({radius * std::cos(angle), height + radius * std::sin(angle)});
  }
  // In floats the cosine of a quarter turn isn't quite 0, so both ends are put on the axis by hand
  // to close the ball at its poles.
  profile.front().x = profile.back().x = 0;
  return profile;
}

// Only the lower part of the object, from its floor up, is solid.
void MakeSolid(SceneObject& object, float height, Vec2 width = Vec2(0)) {
  auto& box = *object.GetComponent<BoxCollider>();
  object.AddComponent<BoxCollider>([&](BoxCollider& all) {  // for those who want to know its size
    all.size = box.size;
    all.isTrigger = true;
  });
  // The origin is in the middle of the object, so the floor lies half the height below it. With a
  // height of 0.95 and a solid part of 0.36, the floor is at -0.475 and the centre of the solid
  // box at -0.295.
  float floor = -box.size.y / 2;
  if (width.x > 0) box.size = {width.x, box.size.y, width.y};
  box.size.y = height;
  box.center = {0, floor + height / 2, 0};
}

// A crocodile that opens and shuts its mouth.
SceneObject& Crocodile() {
  ObjectBuilder croc("13_mechanical_01_flap");
  croc.Use(Colors().Leaves);
  croc.At({-0.1f, 0.2f, 0}).Box({1.0f, 0.2f, 0.42f}, 0.08f);
  croc.At({-0.36f, 0.31f, 0}).Box({0.5f, 0.22f, 0.4f}, 0.09f);
  croc.At({-0.74f, 0.21f, 0}, {0, 0, 6}).Box({0.4f, 0.13f, 0.2f}, 0.06f);
  croc.At({0.34f, 0.19f, 0}).Box({0.52f, 0.12f, 0.34f}, 0.05f);
  for (float x : {-0.42f, 0.12f}) {
    for (float z : {-0.19f, 0.19f}) croc.At({x, 0.07f, z}).Box({0.17f, 0.14f, 0.13f}, 0.05f);
  }
  croc.Use(Colors().Mustard);
  for (int i = 0; i < 5; ++i) {
    croc.At({-0.18f - 0.14f * float(i), 0.41f - 0.045f * float(i * i) / 3, 0}, {0, 0, 45})
        .Box({0.09f, 0.09f, 0.06f}, 0.02f);
  }
  croc.Use(Colors().Coral).At({0.3f, 0.25f, 0}).Box({0.42f, 0.02f, 0.22f}, 0.01f);
  croc.Use(Colors().Porcelain);
  // Adds two rows of four to the current piece in the current material. Called before MovingPart,
  // the teeth belong to the body; called after it, they move with the jaw, and a turn of 180
  // degrees points them down.
  auto teeth = [&](float height, float turn) {
    for (int i = 0; i < 4; ++i) {
      for (float z : {-0.13f, 0.13f}) {
        croc.At({0.2f + 0.11f * float(i), height, z}, {turn, 0, 0})
            .Lathe({{0, 0}, {0.024f, 0}, {0.006f, 0.05f}, {0, 0.052f}}, 12);
      }
    }
  };
  teeth(0.245f, 0);

  // Later shapes go into the jaw, whose origin will be this point near its back end. Their
  // positions are still given in the coordinates of the whole crocodile; Finish makes them
  // relative to the pivot.
  croc.MovingPart("Jaw", {-0.02f, 0.3f, 0});
  croc.Use(Colors().Leaves);
  croc.At({0.28f, 0.36f, 0}).Box({0.68f, 0.1f, 0.36f}, 0.045f);
  for (float z : {-0.1f, 0.1f}) croc.At({0.04f, 0.43f, z}).Box({0.15f, 0.13f, 0.13f}, 0.06f);
  for (float z : {-0.07f, 0.07f}) croc.At({0.56f, 0.41f, z}).Box({0.06f, 0.05f, 0.05f}, 0.02f);
  croc.Use(Colors().Porcelain);
  for (float z : {-0.1f, 0.1f}) croc.At({0.1f, 0.45f, z}).Lathe(Ball(0.045f), 16);
  teeth(0.315f, 180);
  croc.Use(Colors().Graphite);
  for (float z : {-0.1f, 0.1f}) croc.At({0.13f, 0.455f, z * 1.08f}).Lathe(Ball(0.024f), 12);
  SceneObject& object = croc.Finish();
  MakeSolid(object, 0.26f, {0.9f, 0.4f});
  SceneObject& jaw = *object.FindChild("Model/Jaw");
  // Has to come before the box is measured: it rewrites the vertices from which GetBounds takes
  // its numbers.
  TurnFrame(jaw, {0, -90, 90});
  jaw.AddComponent<BoxCollider>([&](BoxCollider& box) {
    Bounds bounds = jaw.GetComponent<MeshRenderer>()->mesh->GetBounds();
    box.center = bounds.Center();
    box.size = bounds.Size();
  });
  AddMachine(object, "Flap",
             R"("FlapObject": "Model/Jaw", "Rotation": 38, "Duration": 0.55, "IsKinematic": true)");
  return object;
}

// A sign that turns between the blocks above and below it.
SceneObject& Plate() {
  ObjectBuilder plate("13_mechanical_02_plate");
  plate.Use(Colors().Teal).Box({1.1f, 0.56f, 0.07f}, 0.03f);
  plate.Use(Colors().Brass);
  for (float y : {-0.29f, 0.29f})
    plate.At({0, y, 0}).Lathe({{0, -0.03f}, {0.05f, -0.03f}, {0.05f, 0.03f}, {0, 0.03f}}, 20);
  // The board reaches 0.035 from its middle. Decorations 0.02 thick and centred at 0.036 reach
  // 0.046, so they stand out by 0.011 while their backs stay sunk in the board.
  for (float face : {-1.0f, 1.0f}) {
    std::vector<Vec2> star;
    for (int i = 0; i < 10; ++i) {
      float angle = Pi / 2 + Pi * float(i) / 5, radius = i % 2 ? 0.085f : 0.19f;
      star.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    for (int i = 0; i < 10; i += 2) {  // its points, and its middle
      // Each point of the star is a slab with four corners: for i = 0 these are corners 9, 0 and 1
      // and the middle. Adding 9 instead of subtracting 1 keeps the index from going below zero.
      // The corners run counterclockwise, so that the walls of the slab face outwards.
      Vec2 before = star[size_t(i + 9) % 10], after = star[size_t(i + 1) % 10];
      plate.Use(Colors().Mustard)
          .At({0, 0, face * 0.036f})
          .Slab({before, star[size_t(i)], after, {0, 0}}, 0.02f);
    }
    for (float x : {-0.4f, 0.4f}) {
      plate.Use(Colors().Coral)
          .At({x, 0, face * 0.036f}, {90, 0, 0})
          .Lathe({{0, -0.01f}, {0.07f, -0.01f}, {0.07f, 0.01f}, {0, 0.01f}}, 24);
    }
  }
  SceneObject& object = plate.Finish();
  AddMachine(object, "FlatJoint", R"("Angle": 1)");
  return object;
}

SceneObject& Magnet() {
  ObjectBuilder magnet("13_mechanical_03_magnet");
  magnet.Use(Colors().Oak).At({0, 0.04f, 0}).Box({0.62f, 0.08f, 0.34f}, 0.03f);
  magnet.Use(Colors().Brass).At({0, 0.1f, 0}).Box({0.16f, 0.1f, 0.2f}, 0.03f);
  const float middle = 0.42f, radius = 0.24f;
  std::vector<Vec3> bow;
  for (int i = 0; i <= 24; ++i) {
    float angle = Pi + Pi * float(i) / 24;
    bow.push_back({radius * std::cos(angle), middle + radius * std::sin(angle), 0});
  }
  auto leg = [&](float x, float from, float to) { return std::vector<Vec3>{{x, from, 0}, {x, to, 0}}; };
  // The tubes are measured from the floor, so the place left over from the brass box has to be
  // reset.
  magnet.Use(Colors().Coral).At(Zero).Tube(bow, 0.085f, 20);
  for (float x : {-radius, radius}) {
    magnet.Use(Colors().Coral).Tube(leg(x, middle, middle + 0.14f), 0.085f, 20);
    magnet.Use(Colors().Steel).Tube(leg(x, middle + 0.14f, middle + 0.28f), 0.087f, 20);
  }
  SceneObject& object = magnet.Finish();
  AddMachine(object, "Magnet",
             R"("IsKinematic": true, "innerRadius": 0.55, "outerRadius": 1.35, "magnetForce": 9)");
  return object;
}

// Tea cups that go round.
SceneObject& Roundabout() {
  ObjectBuilder wheel("13_mechanical_04_spinner");
  wheel.Use(Colors().Teal)
      .Lathe({{0, 0}, {0.5f, 0}, {0.52f, 0.02f}, {0.52f, 0.06f}, {0.5f, 0.08f}, {0, 0.08f}}, 48);
  wheel.Use(Colors().Mustard)
      .At({0, 0.08f, 0})
      .Lathe({{0.47f, 0}, {0.47f, 0.012f}, {0.43f, 0.012f}, {0.43f, 0}}, 48);
  wheel.Use(Colors().Porcelain)
      .Lathe({{0, 0}, {0.1f, 0}, {0.05f, 0.05f}, {0.028f, 0.1f}, {0.028f, 0.5f}, {0, 0.5f}}, 24);
  const MaterialPtr stripes[] = {Colors().Coral, Colors().Porcelain};
  for (int i = 0; i < 12; ++i) {  // the canopy
    float from = 2 * Pi * float(i) / 12, to = 2 * Pi * float(i + 1) / 12;
    auto rim = [](float angle, float radius, float height) {
      return Vec3(radius * std::sin(angle), height, radius * std::cos(angle));
    };
    Vec3 top(0, 0.72f, 0), a = rim(from, 0.42f, 0.52f), b = rim(to, 0.42f, 0.52f);
    Vec3 c = rim(from, 0.42f, 0.47f), d = rim(to, 0.42f, 0.47f), under(0, 0.5f, 0);
    // The point at 0.55 lies between the underside at 0.5 and the tip at 0.72, so Facets can tell
    // from it which side of a triangle is outside, whatever the order of the corners.
    wheel.Use(stripes[i % 2]).At(Zero).Facets({top, a, b, a, c, b, b, c, d, under, c, d}, {0, 0.55f, 0});
  }
  wheel.Use(Colors().Mustard).At({0, 0.745f, 0}).Lathe(Ball(0.04f), 16);
  const MaterialPtr cups[] = {Colors().Sky, Colors().Mint, Colors().Plum, Colors().Terracotta};
  for (int i = 0; i < 4; ++i) {
    // The half step puts the cups at 45, 135, 225 and 315 degrees. Turning each by the same angle
    // points its z axis, and with it the handle, away from the mast.
    float angle = Pi / 2 * (float(i) + 0.5f);
    wheel.Use(cups[i]).At({0.29f * std::sin(angle), 0.08f, 0.29f * std::cos(angle)},
                          {0, ToDegrees(angle), 0});
    wheel.Lathe({{0, 0},
                 {0.07f, 0},
                 {0.075f, 0.015f},
                 {0.1f, 0.06f},
                 {0.12f, 0.14f},
                 {0.108f, 0.14f},
                 {0.088f, 0.065f},
                 {0, 0.03f}},
                28);
    wheel.Tube(Curve({{0, 0.115f, 0.11f}, {0, 0.12f, 0.165f}, {0, 0.06f, 0.16f}, {0, 0.05f, 0.09f}}), 0.012f);
  }
  SceneObject& object = wheel.Finish();
  AddMachine(object, "Spinner", R"("RotateDirection": [0, 2, 0], "IsKinematic": true)");
  return object;
}

SceneObject& Spring() {
  ObjectBuilder spring("13_mechanical_05_spring");
  spring.Use(Colors().Oak).At({0, 0.05f, 0}).Box({0.72f, 0.1f, 0.72f}, 0.03f);
  // The pivot is the top of the wooden base, so stretching this part lifts the seat while the foot
  // of the coil stays near the base.
  spring.MovingPart("Coil", {0, 0.1f, 0});
  std::vector<Vec3> coil;
  for (int i = 0; i <= 72; ++i) {
    float angle = 2 * Pi * float(i) / 18;
    coil.push_back({0.2f * std::cos(angle), 0.12f + 0.2f * float(i) / 72, 0.2f * std::sin(angle)});
  }
  spring.Use(Colors().Steel).At(Zero).Tube(coil, 0.022f, 10);
  spring.Use(Colors().Coral)
      .At({0, 0.365f, 0})
      .Lathe({{0, -0.03f}, {0.3f, -0.03f}, {0.33f, -0.015f}, {0.33f, 0.015f}, {0.3f, 0.035f}, {0, 0.045f}},
             40);
  spring.Use(Colors().Porcelain);
  for (int i = 0; i < 5; ++i) {
    float angle = 2 * Pi * float(i) / 5;
    spring.At({0.19f * std::cos(angle), 0.4f, 0.19f * std::sin(angle)})
        .Lathe({{0, 0}, {0.045f, 0}, {0.04f, 0.01f}, {0, 0.012f}}, 20);
  }
  SceneObject& object = spring.Finish();
  float top = object.GetComponent<BoxCollider>()->size.y / 2;
  AddClip(object, "Spring", Property::Scale, "Coil", {1, 1, 1, 0}, {0.94f, 1.7f, 0.94f, 0}, 0.35f, true);
  // The trigger is 0.2 high and centred 0.09 above the top, so it reaches from 0.01 below the seat
  // to 0.19 above it. The Animator goes from Rest to Spring on its parameter and back again at the
  // end of the clip, ready for the next time.
  AddComponents(object, R"([
    {"kind": "BoxCollider", "isTrigger": true, "center": [0, )" +
                            std::to_string(top + 0.09f) + R"(, 0], "size": [0.6, 0.2, 0.6]},
    {"kind": "Animator", "parameters": {"spring": "trigger"},
     "states": [{"name": "Rest"}, {"name": "Spring", "clip": "Spring"}],
     "transitions": [{"from": "Rest", "to": "Spring", "when": {"spring": true}, "fade": 0},
                     {"from": "Spring", "to": "Rest", "atEnd": true}]}])");
  AddMachine(object, "Spring", R"("Force": 2.0, "IsKinematic": true, "sound": "boing")");
  return object;
}

// Throws the balls of its bowl about. They come out of its middle, where it isn't solid.
SceneObject& BallMachine() {
  ObjectBuilder machine("13_mechanical_06_spawner");
  machine.Use(Colors().Coral)
      .Lathe({{0, 0}, {0.3f, 0}, {0.31f, 0.02f}, {0.24f, 0.36f}, {0.22f, 0.38f}, {0, 0.38f}}, 40);
  machine.Use(Colors().Brass).At({0, 0.38f, 0}).Lathe({{0, 0}, {0.25f, 0}, {0.25f, 0.035f}, {0, 0.035f}}, 40);
  machine.At({0, 0.2f, -0.27f}, {82, 0, 0}).Lathe({{0, 0}, {0.07f, 0}, {0.07f, 0.02f}, {0, 0.02f}}, 24);
  machine.Tube({{0, 0.02f, 0}, {0, 0.05f, 0}}, 0.02f);
  machine.Use(Colors().Porcelain)
      .At({0, 0.41f, 0})
      .Lathe({{0, 0},
              {0.12f, 0.005f},
              {0.26f, 0.07f},
              {0.34f, 0.19f},
              {0.36f, 0.33f},
              {0.375f, 0.34f},
              {0.36f, 0.35f},
              {0.34f, 0.34f},
              {0.32f, 0.2f},
              {0.24f, 0.09f},
              {0, 0.03f}},
             48);
  const MaterialPtr colours[] = {Colors().Sky, Colors().Mustard, Colors().Mint, Colors().Plum,
                                 Colors().Coral};
  int count = 0;
  for (auto [ring, radius, height] : {std::tuple{11, 0.25f, 0.7f}, {6, 0.13f, 0.75f}, {1, 0.0f, 0.79f}}) {
    for (int i = 0; i < ring; ++i) {
      float angle = 2 * Pi * float(i) / float(ring) + radius * 3;
      // Steps of three through five colours visit them all before one repeats: 0, 3, 1, 4, 2. The
      // count runs on from ring to ring.
      machine.Use(colours[size_t(count++ * 3) % 5])
          .At({radius * std::cos(angle), height, radius * std::sin(angle)})
          .Lathe(Ball(0.065f), 20);
    }
  }
  machine.MovingPart("Ball", {0, 0.88f, 0}).Use(Colors().Coral).At({0, 0.88f, 0}).Lathe(Ball(0.07f), 28);
  SceneObject& object = machine.Finish();
  // With the ball on top the object is 0.95 high, so its middle is at 0.475, above the solid part
  // that ends at 0.36.
  MakeSolid(object, 0.36f, {0.5f, 0.5f});
  AddMachine(
      object, "Spawner",
      R"("objectSpawn": "Model/Ball", "time": 0.9, "objectSpawnLifeTime": 9, "power": 215, "IsKinematic": true, "sound": "pop")");
  return object;
}

// A monster that eats balls.
SceneObject& Glutton() {
  ObjectBuilder glutton("13_mechanical_07_destroyer");
  // The profile climbs the outside, crosses the lip at 0.57 and comes down inside to 0.45, leaving
  // the mouth open at the top. The next profile closes it from below; it runs inwards, so its
  // normals point up.
  glutton.Use(Colors().Plum)
      .Lathe({{0, 0},
              {0.3f, 0},
              {0.38f, 0.06f},
              {0.43f, 0.22f},
              {0.42f, 0.4f},
              {0.36f, 0.55f},
              {0.33f, 0.57f},
              {0.3f, 0.55f},
              {0.3f, 0.45f}},
             48);
  glutton.Use(Colors().Terracotta).Lathe({{0.31f, 0.47f}, {0.2f, 0.42f}, {0, 0.4f}}, 36);
  glutton.Use(Colors().Coral)
      .At({0, 0.45f, -0.1f}, {-14, 0, 0})
      .Box({0.26f, 0.05f, 0.4f}, 0.025f);  // its tongue
  glutton.Use(Colors().Porcelain);
  for (int i = 0; i < 14; ++i) {
    float angle = 360 * float(i) / 14;
    Vec3 place = FromEuler({0, angle, 0}) * Vec3(0, 0.55f, 0.315f);
    glutton.At(place, {0, angle, 0}).Lathe({{0, 0}, {0.032f, 0}, {0.008f, 0.07f}, {0, 0.072f}}, 10);
  }
  // Eyes and feet are on the -z side. Finish turns the model half round, so the face ends up
  // towards the object's +z.
  for (float x : {-0.15f, 0.15f}) {
    glutton.Use(Colors().Porcelain).At({x, 0.33f, -0.36f}).Lathe(Ball(0.1f), 24);
    glutton.Use(Colors().Graphite).At({x * 0.9f, 0.35f, -0.425f}).Lathe(Ball(0.05f), 20);
    glutton.Use(Colors().Plum).At({x * 1.9f, 0.04f, -0.3f}).Box({0.16f, 0.08f, 0.2f}, 0.04f);
  }
  SceneObject& object = glutton.Finish();
  AddMachine(object, "DestroyerMechanical", R"("IsKinematic": true, "sound": "pop")");
  return object;
}

// Full of confetti.
SceneObject& Bomb() {
  ObjectBuilder bomb("13_mechanical_08_explosive");
  bomb.Use(Colors().Graphite).At({0, 0.32f, 0}).Lathe(Ball(0.32f), 48);
  bomb.Use(Colors().Mustard)
      .At({0, 0.6f, 0})
      .Lathe({{0, 0}, {0.09f, 0}, {0.1f, 0.015f}, {0.1f, 0.07f}, {0, 0.075f}}, 24);
  bomb.Use(Colors().Linen)
      .At(Zero)
      .Tube(Curve({{0, 0.66f, 0}, {0.02f, 0.74f, 0}, {0.1f, 0.78f, 0}, {0.16f, 0.74f, 0}}), 0.016f);
  MaterialPtr glow = Paint("Spark", 0xFFB347, 0.2f);
  glow->SetColor("_EmissionColor", {0.9f, 0.5f, 0.1f, 1});
  bomb.Use(glow).At({0.17f, 0.73f, 0}).Lathe(Ball(0.035f), 12);
  for (float x : {-0.11f, 0.11f}) {
    bomb.Use(Colors().Porcelain).At({x, 0.38f, -0.27f}).Lathe(Ball(0.075f), 20);
    bomb.Use(Colors().Graphite).At({x * 0.9f, 0.385f, -0.325f}).Lathe(Ball(0.035f), 16);
  }
  bomb.Use(Colors().Coral)
      .At(Zero)
      .Tube(Curve({{-0.09f, 0.26f, -0.315f}, {0, 0.215f, -0.31f}, {0.09f, 0.26f, -0.315f}}), 0.012f);
  const MaterialPtr colours[] = {Colors().Coral, Colors().Mustard, Colors().Mint, Colors().Sky,
                                 Colors().Plum};
  std::string pieces;
  constexpr int count = 25;
  for (int i = 0; i < count; ++i) {
    std::string name = "Confetti" + std::to_string(i);
    // Successive pieces are 137.5 degrees apart and climb from 0.2 to 0.416, close to the axis.
    // That spreads them out and keeps them hidden inside the ball of radius 0.32.
    Vec3 place = FromEuler({0, 137.5f * float(i), 0}) * Vec3(0, 0.2f + 0.009f * float(i), 0.12f);
    bomb.MovingPart(name, place)
        .Use(colours[i % 5])
        .At(place, {40.0f * float(i), 60.0f * float(i), 0})
        .Box({0.15f, 0.01f, 0.1f}, 0.003f);
    pieces += (i ? ", \"Model/" : "\"Model/") + name + "\"";
  }
  SceneObject& object = bomb.Finish();
  AddMachine(
      object, "Explosive",
      R"("Radius": 1.5, "Power": 330, "ImpactVelocity": 4, "sound": "boom", "pieces": [)" + pieces + "]");
  return object;
}

// Lists its components itself instead of calling AddMachine, because its tap does three things: it
// plays the Press state, plays a sound and presses the ToggleSwitch. The RigidBody therefore has
// to be listed here, too.
SceneObject& Switch() {
  ObjectBuilder button("13_mechanical_09_switch");
  button.Use(Colors().Mustard).At({0, 0.09f, 0}).Box({0.66f, 0.18f, 0.66f}, 0.05f);
  button.Use(Colors().Graphite)
      .At({0, 0.18f, 0})
      .Lathe({{0, 0}, {0.27f, 0}, {0.26f, 0.025f}, {0, 0.025f}}, 40);
  // The pivot is the underside of the button, so the clip, which squeezes its height from 0.14 to
  // 0.063, lowers the top and leaves the bottom in place.
  button.MovingPart("Button", {0, 0.2f, 0});
  button.Use(Colors().Coral)
      .At({0, 0.2f, 0})
      .Lathe({{0, 0}, {0.22f, 0}, {0.225f, 0.06f}, {0.2f, 0.1f}, {0.12f, 0.13f}, {0, 0.14f}}, 44);
  SceneObject& object = button.Finish();
  float top = object.GetComponent<BoxCollider>()->size.y / 2;
  AddClip(object, "Press", Property::Scale, "Button", {1, 1, 1, 0}, {1, 0.45f, 1, 0}, 0.3f, true);
  AddComponents(object, R"([
    {"kind": "BoxCollider", "isTrigger": true, "center": [0, )" +
                            std::to_string(top + 0.08f) + R"(, 0], "size": [0.4, 0.1, 0.4]},
    {"kind": "SoundPlayer"},
    {"kind": "Animator", "states": [{"name": "Rest"}, {"name": "Press", "clip": "Press"}]},
    {"kind": "RigidBody", "isKinematic": true},
    {"kind": "ToggleSwitch", "IsKinematic": true},
    {"kind": "ActionTouch", "actions": [[
      {"component": "Animator", "operation": "Play", "argument": "Press"},
      {"component": "SoundPlayer", "operation": "PlaySFX", "argument": "click"},
      {"component": "ToggleSwitch", "operation": "Press"}]]}])");
  return object;
}

}  // namespace

std::vector<SceneObject*> MakeMachines() {
  // A braced list is evaluated from left to right, so the objects are also created in this order,
  // which agrees with the numbers in their names.
  return {&Crocodile(),   &Plate(),   &Magnet(), &Roundabout(), &Spring(),
          &BallMachine(), &Glutton(), &Bomb(),   &Switch()};
}
