/*
 * Builds six toys for a garden, first as shapes in an ObjectBuilder, then as finished objects that
 * are given their behaviour. Five get components from JSON, put on the object itself, on its child
 * Model or on a single part, depending on what they are to act on; the lawn goes through MakeFloor
 * instead. A name given to MovingPart is used again after Finish, to find the child and to aim a
 * clip at it. Changes to poses and parents come between Finish and AddComponents.
 */
#include <cmath>

#include "ObjectBuilder.h"
#include "Palette.h"
#include "Toys.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

using Property = ClipTrack::Property;

std::vector<Vec2> Ball(Vec2 radii) {
  std::vector<Vec2> profile;
  for (int i = 0; i <= 20; ++i) {
    float angle = Pi * (float(i) / 20 - 0.5f);
    profile.push_back({radii.x * std::cos(angle), radii.y * std::sin(angle)});
  }
  // The cosine of a rounded quarter turn isn't exactly 0, so the ends are put on the axis by hand;
  // otherwise a tiny hole would remain at each pole.
  profile.front().x = profile.back().x = 0;
  return profile;
}

// Opens when one comes near.
SceneObject& Flower() {
  ObjectBuilder flower("14_toys_11_flower");
  flower.Use(Colors().Leaves)
      .At(Zero)
      .Tube(Curve({{0, 0, 0}, {0.03f, 0.3f, 0}, {-0.01f, 0.6f, 0.01f}, {0, 0.86f, 0}}), 0.024f, 12);
  for (float turn : {20.0f, 160.0f, 265.0f}) {
    flower.At({0, 0.05f + turn * 0.0008f, 0}, {0, turn, 0})
        .Leaf(Curve({{0, 0, 0}, {0.14f, 0.17f, 0}, {0.3f, 0.2f, 0}, {0.44f, 0.1f, 0}}), 0.15f);
  }
  flower.At({0, 0.86f, 0}).Lathe({{0, -0.05f}, {0.05f, -0.02f}, {0.075f, 0.03f}, {0, 0.03f}}, 20);
  flower.Use(Colors().Mustard).At({0, 0.9f, 0}).Lathe(Ball({0.075f, 0.045f}), 24);
  struct Ring {
    int count;
    float open, shut, length;
    MaterialPtr paint;
  };
  const Ring rings[] = {{7, 72, -9, 0.36f, Colors().Coral}, {5, 42, -6, 0.28f, Colors().Terracotta}};
  std::vector<std::pair<std::string, Ring>> petals;
  for (const Ring& ring : rings) {
    for (int i = 0; i < ring.count; ++i) {
      // The count runs on through both rings, Petal0 to Petal11, so a name is also the petal's
      // index in petals.
      std::string name = "Petal" + std::to_string(petals.size());
      float turn = 360 * float(i) / float(ring.count) + ring.open;
      Quaternion around = FromEuler({0, turn, 0});
      Vec3 foot = Vec3(0, 0.88f, 0) + around * Vec3(0, 0, 0.05f);
      // Made upright: its frame turns with it about the stem, so that one angle opens it.
      flower.MovingPart(name, foot).Use(ring.paint).At(foot, {-90, turn, 0});
      float length = ring.length;  // made lying, so that it has an upper side all along
      flower.Leaf(Curve({{0, 0, 0}, {0, -0.07f, length * 0.4f}, {0, -0.06f, length * 0.8f}, {0, 0, length}}),
                  0.26f);
      petals.push_back({name, ring});
    }
  }
  SceneObject& object = flower.Finish();
  for (size_t i = 0; i < petals.size(); ++i) {
    auto& [name, ring] = petals[i];
    // The place within the petal's own ring; 7 is the count of the first ring and must change with
    // it. Petal9 is number 2 of the second ring, which gives a turn of 360 * 2 / 5 + 42 = 186
    // degrees, the same as when it was made.
    size_t place = i < 7 ? i : i - 7;
    Quaternion around = FromEuler({0, 360 * float(place) / float(ring.count) + ring.open, 0});
    auto tilted = [&](float degrees) {
      // Tilts the petal about its own sideways axis, but written in the frame of the model: turn
      // back to the front, tilt, turn out again. The petal's shape already contains its turn about
      // the stem, so without the inverse it would be turned a second time.
      Quaternion turn = around * FromEuler({degrees, 0, 0}) * glm::inverse(around);
      return Vec4(turn.x, turn.y, turn.z, turn.w);
    };
    Vec4 shut = tilted(ring.shut), open = tilted(ring.open);
    // Bud has no clip, so the shut pose has to be set here, or the petals would stand upright
    // until the first opening. Quaternion takes w first, while the clip's Vec4 keeps it last.
    object.FindChild("Model/" + name)->SetLocalRotation(Quaternion(shut.w, shut.x, shut.y, shut.z));
    AddClip(object, "Open", Property::Rotation, name, shut, open, 1.1f);
    AddClip(object, "Close", Property::Rotation, name, open, shut, 1.4f);
  }
  // From Bud the only way leads to Open, so "far" does nothing to a flower that hasn't opened yet.
  // Afterwards it goes between Open and Close, with a fade in case one clip is still running.
  AddComponents(object, R"([
    {"kind": "Animator", "parameters": {"near": "trigger", "far": "trigger"},
     "states": [{"name": "Bud"}, {"name": "Open", "clip": "Open"}, {"name": "Close", "clip": "Close"}],
     "transitions": [{"from": "Bud", "to": "Open", "when": {"near": true}}, {"from": "Close", "to": "Open", "when": {"near": true}, "fade": 0.3},
                     {"from": "Open", "to": "Close", "when": {"far": true}, "fade": 0.3}]}])");
  // enterTrigger and exitTrigger must name the two parameters of the Animator above, which is on
  // the object itself and not on Model.
  AddComponents(*object.FindChild("Model"), R"([
    {"kind": "SphereCollider", "isTrigger": true, "radius": 4.5},
    {"kind": "ProximityAnimation", "animator": "", "enterTrigger": "near", "exitTrigger": "far"}])");
  return object;
}

SceneObject& Balloon() {
  ObjectBuilder balloon("14_toys_12_balloon");
  const MaterialPtr stripes[] = {Colors().Coral, Colors().Porcelain, Colors().Mustard, Colors().Porcelain};
  const std::vector<Vec2> profile{{0.1f, 0.42f},  {0.2f, 0.52f},  {0.38f, 0.72f}, {0.47f, 0.95f},
                                  {0.46f, 1.15f}, {0.36f, 1.34f}, {0.2f, 1.45f},  {0.02f, 1.48f}};
  constexpr int gores = 16, steps = 5;
  for (int i = 0; i < gores; ++i) {
    std::vector<std::vector<Vec3>> rings;
    for (Vec2 point : profile) {
      std::vector<Vec3> ring;
      for (int k = 0; k <= steps; ++k) {
        float part = float(k) / steps, angle = 2 * Pi * (float(i) + part) / gores;
        // Each strip swells by up to 5 percent in its middle and by nothing at its edges. Its last
        // angle is the first of the next strip, so neighbours meet. At radius 0.47 the points next
        // to the middle come out at 0.492.
        float radius = point.x * (1 + 0.05f * std::sin(Pi * part));
        ring.push_back({radius * std::sin(angle), point.y, radius * std::cos(angle)});
      }
      rings.push_back(ring);
    }
    // Sixteen strips are a multiple of the four stripes, so the pattern closes round the balloon.
    balloon.Use(stripes[i % 4]).At(Zero).Loft(rings);
  }
  balloon.Use(Colors().Brass)
      .At({0, 0.42f, 0})
      .Lathe({{0.095f, 0}, {0.11f, 0}, {0.11f, 0.02f}, {0.095f, 0.02f}, {0.095f, 0}}, 28);
  // The ropes stand on the corners of a square, 0.113 from the middle at the basket, just inside
  // its wall, and 0.107 at the top, within the ring from 0.095 to 0.11.
  for (float x : {-0.08f, 0.08f}) {
    for (float z : {-0.08f, 0.08f})
      balloon.At(Zero).Tube({{x, 0.18f, z}, {x * 0.95f, 0.43f, z * 0.95f}}, 0.005f, 6);
  }
  balloon.Use(Colors().Oak)
      .At({0, 0, 0})
      .Lathe({{0, 0}, {0.11f, 0}, {0.135f, 0.17f}, {0.14f, 0.19f}, {0.12f, 0.19f}, {0.1f, 0.03f}, {0, 0.03f}},
             28);
  balloon.Use(Colors().Terracotta);  // somebody looks out
  balloon.At({0, 0.2f, 0}).Lathe(Ball({0.055f, 0.055f}), 20);
  for (float x : {-0.035f, 0.035f}) balloon.At({x, 0.255f, 0}).Lathe(Ball({0.02f, 0.035f}), 12);
  SceneObject& object = balloon.Finish();
  AddComponents(*object.FindChild("Model"), R"([
    {"kind": "ConstantMoving", "targetPosition": [-0.7, -0.2, -0.4], "randomOffset": [1.4, 0.55, 0.8], "duration": 4.5, "tweenEase": "InOutSine"}])");
  return object;
}

SceneObject& Card() {
  ObjectBuilder card("14_toys_13_card");
  card.Use(Colors().Oak);
  for (float x : {-0.52f, 0.52f}) card.At({x, 0.42f, 0.03f}).Box({0.07f, 0.84f, 0.05f}, 0.015f);
  card.Use(Colors().Walnut).At({0, 0.78f, 0}).Box({1.5f, 0.84f, 0.05f}, 0.03f);
  card.Use(Colors().Porcelain).At({0, 0.78f, -0.028f}).Box({1.4f, 0.74f, 0.012f}, 0.006f);
  card.Use(Colors().Coral).At({0.62f, 1.1f, -0.04f}, {90, 0, 0}).Lathe(Ball({0.035f, 0.02f}), 16);
  card.At({-0.62f, 1.1f, -0.04f}, {90, 0, 0}).Lathe(Ball({0.035f, 0.02f}), 16);
  SceneObject& object = card.Finish();
  // The label's place counts from the middle of the card's height, while 0.78 counts from the
  // ground. With a collider from 0 to 1.2 this gives 0.18. It needs the BoxCollider to be on the
  // object after Finish.
  float middle = 0.78f - object.GetComponent<BoxCollider>()->size.y / 2;
  AddComponents(object, R"([{"kind": "LabeledContent", "parent": "Model", "position": [0, )" +
                            std::to_string(middle) + R"(, -0.037], "size": [1.36, 0.7],
    "type": 0, "label": "The toy garden", "content": "Come closer, and the<br/>flower says hello."}])");
  return object;
}

SceneObject& Windmill() {
  ObjectBuilder mill("14_toys_14_windmill");
  mill.Use(Colors().Porcelain).Lathe({{0, 0}, {0.46f, 0}, {0.47f, 0.03f}, {0.3f, 1.3f}, {0, 1.3f}}, 40);
  mill.Use(Colors().Terracotta)
      .At({0, 1.3f, 0})
      .Lathe({{0, 0}, {0.35f, 0}, {0.34f, 0.05f}, {0.2f, 0.26f}, {0.03f, 0.38f}, {0, 0.39f}}, 32);
  // The wall narrows by 0.17 over a height of 1.27, a slope of about 7.5 degrees, so the door is
  // tilted to lie flat on it.
  mill.Use(Colors().Teal).At({0, 0.24f, -0.435f}, {7.5f, 0, 0}).Box({0.22f, 0.46f, 0.04f}, 0.015f);
  mill.Use(Colors().Sky);
  // The factor 0.134 is that same 0.17 / 1.27: the higher a window, the nearer it moves to the
  // middle, and it stays in the wall.
  for (float height : {0.72f, 1.05f})
    mill.At({0, height, -0.465f + 0.134f * height}, {7.5f, 0, 0}).Box({0.14f, 0.16f, 0.03f}, 0.012f);
  mill.Use(Colors().Oak)
      .At({0, 1.4f, -0.36f}, {90, 0, 0})
      .Lathe({{0, -0.1f}, {0.04f, -0.1f}, {0.04f, 0.16f}, {0, 0.16f}}, 16);
  const Vec3 hub(0, 1.4f, -0.5f);
  mill.MovingPart("Sails", hub);
  mill.Use(Colors().Brass).At(hub, {90, 0, 0}).Lathe(Ball({0.065f, 0.05f}), 20);
  for (int i = 0; i < 4; ++i) {
    Vec3 turn(0, 0, 90 * float(i) + 20);
    Quaternion rotation = FromEuler(turn);
    // The offset is turned by the same angles as the box, so the spar points away from the hub.
    // For the first one, (0, 0.46, 0) at 20 degrees becomes about (-0.16, 0.43, 0).
    mill.Use(Colors().Oak).At(hub + rotation * Vec3(0, 0.46f, 0), turn).Box({0.035f, 0.9f, 0.025f}, 0.008f);
    mill.Use(i % 2 ? Colors().Mustard : Colors().Coral)
        .At(hub + rotation * Vec3(0.12f, 0.55f, 0.004f), turn)
        .Box({0.2f, 0.66f, 0.012f}, 0.005f);
  }
  SceneObject& object = mill.Finish();
  // Things turn about the upright axis of their parent: this one lies.
  SceneObject& model = *object.FindChild("Model");
  SceneObject& sails = *model.FindChild("Sails");
  SceneObject& axle = CreateObject("Axle", &model);
  // Has to come before SetParent: as long as both are children of Model, their local positions
  // mean the same. The quarter turn then lays the axle's upright axis along the shaft, and the
  // sails turn about that.
  axle.SetLocalPosition(sails.LocalPosition());
  axle.SetLocalEulerAngles({90, 0, 0});
  sails.SetParent(&axle);
  AddComponents(sails, R"([{"kind": "SimpleRotation", "angularVelocity": 38}])");
  return object;
}

// Looks at who places it in their room.
SceneObject& Sunflower() {
  ObjectBuilder sunflower("14_toys_15_sunflower");
  sunflower.Use(Colors().Leaves)
      .At(Zero)
      .Tube(Curve({{0, 0, 0}, {0.04f, 0.5f, 0.02f}, {0.01f, 1, 0.03f}, {0, 1.34f, 0}}), 0.034f, 12);
  for (auto [turn, height] : {std::pair{10.0f, 0.4f}, {190.0f, 0.62f}, {100.0f, 0.2f}, {285.0f, 0.85f}}) {
    sunflower.At({0.02f, height, 0.02f}, {0, turn, 0})
        .Leaf(Curve({{0, 0, 0}, {0.16f, 0.1f, 0}, {0.34f, 0.08f, 0}, {0.48f, -0.08f, 0}}), 0.24f);
  }
  const Vec3 neck(0, 1.36f, 0);
  sunflower.MovingPart("Head", neck);
  for (int ring : {0, 1}) {
    for (int i = 0; i < 16; ++i) {
      // The second ring is shifted by half a step, 11.25 degrees, so that its petals fill the gaps
      // of the first.
      float turn = 22.5f * (float(i) + 0.5f * float(ring));
      sunflower.Use(ring ? Colors().Mustard : Paint("Petals", 0xF2BE45, 0.1f));
      // The petal is made lying along z: -89 degrees about x raise it almost upright, then the
      // turn about z swings it to its place round the face. The order matters, and the product
      // goes back to angles because At takes those.
      Vec3 upright = ToEuler(FromEuler({0, 0, turn}) * FromEuler({-89, 0, 0}));
      float length = 0.5f - 0.05f * float(ring);
      sunflower.At(neck + Vec3(0, 0, -0.05f - 0.012f * float(ring)), upright);
      sunflower.Leaf(Curve({{0, 0, 0.15f}, {0, 0.03f, 0.3f}, {0, 0.02f, 0.42f}, {0, -0.02f, length}}, 4),
                     0.15f);
    }
  }
  // Its radius of 0.23 covers the inner ends of the petals, which begin 0.15 from the middle.
  sunflower.Use(Colors().Earth).At(neck + Vec3(0, 0, -0.06f), {90, 0, 0}).Lathe(Ball({0.23f, 0.07f}), 40);
  sunflower.Use(Colors().Leaves).At(neck + Vec3(0, 0, 0), {90, 0, 0}).Lathe(Ball({0.2f, 0.05f}), 28);
  for (float x : {-0.075f, 0.075f}) {
    sunflower.Use(Colors().Porcelain).At(neck + Vec3(x, 0.045f, -0.115f)).Lathe(Ball({0.037f, 0.045f}), 18);
    sunflower.Use(Colors().Graphite).At(neck + Vec3(x, 0.045f, -0.142f)).Lathe(Ball({0.019f, 0.024f}), 14);
  }
  sunflower.Use(Colors().Coral)
      .At(neck)
      .Tube(Curve({{-0.07f, -0.045f, -0.128f}, {0, -0.085f, -0.13f}, {0.07f, -0.045f, -0.128f}}), 0.012f, 10);
  SceneObject& object = sunflower.Finish();
  TurnFrame(*object.FindChild("Model/Head"), {0, 180, 0});  // its face is its own front
  AddComponents(*object.FindChild("Model/Head"), R"([{"kind": "ViewCameraPlaceAR"}])");
  return object;
}

SceneObject& Lawn() {
  ObjectBuilder lawn("14_toys_16_lawn");
  MaterialPtr grass = Paint("Grass", 0x8CBF6A, 0.05f), path = Paint("Gravel", 0xE3D3B0, 0.05f);
  lawn.Use(Colors().Earth)
      .Lathe({{0, -0.3f}, {3.1f, -0.3f}, {3.55f, -0.16f}, {3.6f, -0.07f}, {0, -0.07f}}, 72);
  lawn.Use(grass).Lathe({{3.55f, -0.1f}, {3.66f, -0.07f}, {3.66f, -0.03f}, {3.58f, 0}, {0, 0}}, 72);
  lawn.Use(path);
  for (int i = 0; i < 9; ++i) {
    float along = float(i) / 8;
    // The stones wind from z = -3.1 to 1.0, with x between about -0.58 and 0.45. With their radius
    // of 0.25 they stay inside the strip that the daisies below leave free.
    Vec3 place(0.55f * std::sin(along * 4.2f) - 0.1f, 0.005f, -3.1f + 4.1f * along);
    lawn.At(place, {0, 40 * float(i), 0})
        .Lathe({{0, -0.01f}, {0.25f, -0.01f}, {0.24f, 0.02f}, {0.2f, 0.028f}, {0, 0.03f}}, 7);
  }
  const MaterialPtr daisies[] = {Colors().Porcelain, Colors().Coral, Colors().Plum, Colors().Mustard};
  for (int i = 0; i < 46; ++i) {
    // About 137.5 degrees from one daisy to the next, so they never line up in rows. The square
    // root keeps them from crowding in the middle; the radius goes from 0.7 to 3.37, short of the
    // lawn's edge at 3.58.
    float angle = 2.39996f * float(i), radius = 0.7f + 2.7f * std::sqrt(float(i) / 46);
    Vec3 place(radius * std::cos(angle), 0, radius * std::sin(angle));
    // Skipping doesn't shift the others, since place and colour depend on i alone.
    if (std::abs(place.x) < 0.9f && place.z < 1.2f) continue;  // the path
    lawn.Use(Colors().Leaves).At(place).Tube({{0, 0, 0}, {0.01f, 0.09f, 0}}, 0.006f, 5);
    lawn.Use(daisies[i % 4])
        .At(place + Vec3(0.01f, 0.09f, 0))
        .Lathe({{0, -0.008f}, {0.045f, 0}, {0.04f, 0.012f}, {0, 0.014f}}, 9);
  }
  SceneObject& object = lawn.Finish();
  MakeFloor(object, 0.104f);
  return object;
}

}  // namespace

std::vector<SceneObject*> MakeGardenToys() {
  return {&Flower(), &Balloon(), &Card(), &Windmill(), &Sunflower(), &Lawn()};
}
