/*
 * Builds eight toys and wires up what they do. Each function shapes its parts with the front at
 * -z, and parts added after a MovingPart call belong to that piece until the next such call.
 * Finish must come before the rest: it makes the scene object, whose child Model holds the moving
 * parts. Then come clips, which move parts by name, and JSON components, which refer to clips,
 * parts and parameters by the same names. A part renamed in one place must be renamed in all of
 * them.
 */
#include "Toys.h"

#include <cmath>

#include "ObjectBuilder.h"
#include "Palette.h"
#include "engine/physics/Collider.h"

using namespace Engine;

namespace {

using Property = ClipTrack::Property;

// A lathe profile from the bottom pole to the top one, in 19 points: radii.x is the widest radius
// and radii.y half the height. At i = 9 the angle is 0, which gives the point (radii.x, height).
std::vector<Vec2> Egg(Vec2 radii, float height = 0) {
  std::vector<Vec2> profile;
  for (int i = 0; i <= 18; ++i) {
    float angle = Pi * (float(i) / 18 - 0.5f);
    profile.push_back({radii.x * std::cos(angle), height + radii.y * std::sin(angle)});
  }
  // The cosine of a quarter turn comes out as a tiny number in floats, so the poles are put on the
  // axis exactly and the surface closes.
  profile.front().x = profile.back().x = 0;
  return profile;
}

// Repeats what one says to it.
SceneObject& Parrot() {
  ObjectBuilder parrot("14_toys_01_parrot");
  parrot.Use(Colors().Oak);
  parrot.Lathe({{0, 0}, {0.2f, 0}, {0.21f, 0.02f}, {0.18f, 0.05f}, {0.03f, 0.06f}, {0.022f, 0.3f}, {0, 0.3f}},
               32);
  parrot.At(Zero).Tube({{-0.24f, 0.3f, 0}, {0.24f, 0.3f, 0}}, 0.022f, 14);
  // The pivot lies at the top of the perch, about 0.3 + 0.022, so the bird rocks on its feet.
  parrot.MovingPart("Bird", {0, 0.32f, 0});
  parrot.Use(Colors().Coral).At({0, 0.5f, 0}, {12, 0, 0}).Lathe(Egg({0.13f, 0.2f}), 36);
  parrot.Use(Colors().Sky).At({0, 0.3f, 0.11f}, {18, 0, 0}).Box({0.1f, 0.34f, 0.03f}, 0.015f);
  parrot.Use(Colors().Mustard);
  for (float x : {-0.05f, 0.05f}) parrot.At({x, 0.325f, -0.01f}).Box({0.05f, 0.03f, 0.08f}, 0.012f);
  for (float side : {-1.0f, 1.0f}) {
    parrot.Use(Colors().Teal)
        .At({side * 0.125f, 0.49f, 0.02f}, {14, 0, side * 5})
        .Box({0.05f, 0.27f, 0.16f}, 0.025f);
    parrot.Use(Colors().Mustard)
        .At({side * 0.132f, 0.54f, 0.01f}, {14, 0, side * 5})
        .Box({0.05f, 0.1f, 0.15f}, 0.025f);
  }
  // Head hangs on Model beside Bird, not on Bird, so a movement of Bird doesn't carry it along.
  parrot.MovingPart("Head", {0, 0.66f, -0.02f});
  parrot.Use(Colors().Coral).At({0, 0.74f, -0.03f}).Lathe(Egg({0.125f, 0.12f}), 32);
  parrot.Use(Colors().Mustard);
  for (int i = -1; i <= 1; ++i)
    parrot.At({0.035f * float(i), 0.86f, 0.01f}, {-24, 0, -14 * float(i)}).Lathe(Egg({0.022f, 0.07f}), 12);
  for (float x : {-0.075f, 0.075f}) {
    parrot.Use(Colors().Porcelain).At({x, 0.765f, -0.115f}).Lathe(Egg({0.036f, 0.036f}), 18);
    parrot.Use(Colors().Graphite).At({x * 0.97f, 0.768f, -0.142f}).Lathe(Egg({0.018f, 0.018f}), 14);
  }
  parrot.Use(Colors().Graphite).At(Zero).Loft([] {
    std::vector<std::vector<Vec3>> rings;
    for (auto [place, width] : {std::pair{Vec3(0, 0.735f, -0.13f), 0.05f},
                                {Vec3(0, 0.725f, -0.18f), 0.042f},
                                {Vec3(0, 0.69f, -0.215f), 0.022f},
                                {Vec3(0, 0.655f, -0.215f), 0.001f}}) {
      std::vector<Vec3> ring;
      // Point 14 falls on point 0 and closes the ring, so each ring has 15 points for 14 sides.
      // Loft needs the same number in all of them.
      for (int i = 0; i <= 14; ++i)
        ring.push_back(place + Vec3(width * std::cos(2 * Pi * float(i) / 14),
                                    width * std::sin(2 * Pi * float(i) / 14), 0));
      rings.push_back(ring);
    }
    return rings;
  }());
  SceneObject& object = parrot.Finish();
  AddClip(object, "Idle", Property::Rotation, "Head", Turned({0, -14, 0}), Turned({0, 14, 0}), 3.4f, true);
  AddClip(object, "Listen", Property::Rotation, "Head", Turned({0, 0, 16}), Turned({4, 0, 22}), 1.2f, true);
  AddClip(object, "Talk", Property::Rotation, "Head", Turned({-12, 0, 0}), Turned({10, 0, 0}), 0.28f, true);
  // A second track in the clip Talk. It is as long as the first, so head and body stay in step,
  // and both return to their start, so the loop has no jump.
  AddClip(object, "Talk", Property::Rotation, "Bird", Turned({0, 0, -4}), Turned({0, 0, 4}), 0.28f, true);
  AddComponents(object, R"([
    {"kind": "Animator", "parameters": {"Idle": "trigger", "Listen": "trigger", "Talk": "trigger"},
     "states": [{"name": "Idle", "clip": "Idle", "loops": true}, {"name": "Listen", "clip": "Listen", "loops": true},
                {"name": "Talk", "clip": "Talk", "loops": true}],
     "transitions": [{"to": "Idle", "when": {"Idle": true}, "fade": 0.3}, {"to": "Listen", "when": {"Listen": true}, "fade": 0.2},
                     {"to": "Talk", "when": {"Talk": true}}]},
    {"kind": "ActionTouch", "actions": [[{"target": "Model", "component": "Repeater", "operation": "Listen"}]]}])");
  AddComponents(*object.FindChild("Model"),
                R"([{"kind": "AudioSource"}, {"kind": "Repeater", "animator": [""], "recordLength": 4}])");
  return object;
}

// Its membranes, a row of bars and a rope dance to the music. A tap starts and stops it.
SceneObject& Loudspeaker() {
  ObjectBuilder speaker("14_toys_02_loudspeaker");
  speaker.Use(Colors().Walnut).At({0, 0.55f, 0.1f}).Box({0.62f, 1.1f, 0.42f}, 0.04f);
  speaker.Use(Colors().Linen).At({0, 0.55f, -0.112f}).Box({0.54f, 1.02f, 0.02f}, 0.01f);
  // The profile ends where it began and never touches the axis, so it makes a closed ring with a
  // hole. Its inner radius of 0.19 is the membrane's outer one.
  const std::vector<Vec2> ring{
      {0.19f, -0.015f}, {0.225f, -0.015f}, {0.225f, 0.015f}, {0.19f, 0.015f}, {0.19f, -0.015f}};
  auto scaled = [](std::vector<Vec2> profile, float factor) {
    for (Vec2& point : profile) point.x *= factor;
    return profile;
  };
  speaker.Use(Colors().Brass).At({0, 0.34f, -0.125f}, {90, 0, 0}).Lathe(ring, 44);
  speaker.At({0, 0.8f, -0.125f}, {90, 0, 0}).Lathe(scaled(ring, 0.56f), 36);
  const std::vector<Vec2> membrane{
      {0, 0.012f}, {0.06f, 0.006f}, {0.08f, -0.01f}, {0.17f, 0.012f}, {0.19f, 0}};
  for (auto [name, height, size] : {std::tuple{"Woofer", 0.34f, 1.0f}, {"Tweeter", 0.8f, 0.56f}}) {
    speaker.MovingPart(name, {0, height, -0.13f});
    speaker.Use(Colors().Graphite).At({0, height, -0.13f}, {90, 0, 0}).Lathe(scaled(membrane, size), 40);
  }
  const MaterialPtr colours[] = {Colors().Coral,  Colors().Terracotta, Colors().Mustard, Colors().Mint,
                                 Colors().Leaves, Colors().Teal,       Colors().Sky,     Colors().Plum};
  std::string bars;
  for (int i = 0; i < 8; ++i) {
    std::string name = "Bar" + std::to_string(i);
    // Four bars on each side of the cabinet: x runs from -1.13 to -0.53, then from 0.53 to 1.13.
    // The foot is on top of the stands, and the box's middle lies 0.5 above it, so a bar scaled in
    // y grows upwards from its foot.
    Vec3 foot((i < 4 ? -1.13f : 0.53f) + 0.2f * float(i % 4), 0.06f, 0);
    speaker.MovingPart(name, foot).Use(colours[i]).At(foot + Vec3(0, 0.5f, 0)).Box({0.09f, 1, 0.09f}, 0.03f);
    // Gathered in the same loop that builds the bars, so that names and channels match: Model/Bar0
    // gets channel 0, and a comma goes before each entry but the first.
    bars += std::string(i ? ", " : "") + R"({"ObjectTransform": "Model/)" + name + R"(", "Channel": )" +
            std::to_string(i) + "}";
  }
  // Nothing moves this piece. It is there because parts go to the last piece: without it the
  // stands and poles would belong to Bar7 and shrink with it.
  speaker.MovingPart("Stands", Zero).Use(Colors().Oak);
  for (float x : {-0.83f, 0.83f}) speaker.At({x, 0.03f, 0}).Box({0.86f, 0.06f, 0.3f}, 0.025f);
  for (float x : {-1.28f, 1.28f})
    speaker.At({x, 0, 0}).Lathe(
        {{0, 0}, {0.06f, 0}, {0.05f, 0.03f}, {0.016f, 0.04f}, {0.016f, 1.3f}, {0, 1.3f}}, 16);
  for (float x : {-1.28f, 1.28f}) {  // the rope's last point lies an eighth short of its end
    // The poles stand 2.56 apart, and that is to be seven eighths of the rope's span. So Right
    // lies 2.56 / 7 = 0.366 beyond its pole: the span is 2.926, and an eighth less ends at x =
    // 1.28. Only the pivot is moved; the knob stays on the pole.
    speaker.MovingPart(x < 0 ? "Left" : "Right", {x < 0 ? x : x + 2.56f / 7, 1.32f, 0});
    speaker.Use(Colors().Brass).At({x, 1.32f, 0}).Lathe(Egg({0.04f, 0.04f}), 18);
  }
  SceneObject& object = speaker.Finish();
  for (int i = 0; i < 8; ++i) object.FindChild("Model/Bar" + std::to_string(i))->SetLocalScale({1, 0.08f, 1});
  // Narrows the touch box from the whole width between the poles to the cabinet, and keeps the
  // height that Finish gave it.
  object.GetComponent<BoxCollider>()->size = {0.62f, object.GetComponent<BoxCollider>()->size.y, 0.5f};
  AddComponents(object, R"([{"kind": "ActionTouch", "actions": [[
    {"target": "Model", "component": "InteractiveObject", "operation": "TriggerNextAction"}]]}])");
  // Membranes and bars have visualizations of their own because each such component has one
  // freqModifier for all its transforms, 25 for the first and 160 for the second. Another one
  // draws the rope from Left to Right.
  AddComponents(*object.FindChild("Model"), R"([
    {"kind": "AudioSource", "clip": "Sounds/BGM/workshop", "loops": true, "volume": 0.7},
    {"kind": "AudioProcessor"},
    {"kind": "InteractiveObject", "actions": [
      {"description": "Each colour dances to its own tones, from the deep drum at the left to the bright rattle at the right.",
       "action": [{"target": "Model", "component": "AudioSource", "operation": "Play"}]},
      {"description": "Quiet, please!", "action": [{"target": "Model", "component": "AudioSource", "operation": "Stop"}]}]},
    {"kind": "LineRenderer", "width": 0.035, "color": [0.93, 0.48, 0.42]},
    {"kind": "AudioVisualization", "audioProcessor": "Model", "lineRenderer": "Model", "lineStartPosition": "Model/Left",
     "lineEndPosition": "Model/Right", "freqModifier": 1.3},
    {"kind": "AudioVisualization", "audioProcessor": "Model", "freqModifier": 25, "transformVisualizations": [
      {"ObjectTransform": "Model/Woofer", "Channel": 0}, {"ObjectTransform": "Model/Tweeter", "Channel": 5}]},
    {"kind": "AudioVisualization", "audioProcessor": "Model", "freqModifier": 160, "transformVisualizations": [)" +
                                                bars + "]}]");
  return object;
}

// Opens, plays its tune while the dancer turns, and shuts.
SceneObject& MusicBox() {
  ObjectBuilder box("14_toys_03_music-box");
  box.Use(Colors().Walnut);
  for (float x : {-0.27f, 0.27f}) box.At({x, 0.15f, 0}).Box({0.04f, 0.3f, 0.42f}, 0.012f);
  for (float z : {-0.19f, 0.19f}) box.At({0, 0.15f, z}).Box({0.56f, 0.3f, 0.04f}, 0.012f);
  box.At({0, 0.02f, 0}).Box({0.62f, 0.04f, 0.46f}, 0.015f);
  box.Use(Colors().Coral).At({0, 0.2f, 0}).Box({0.5f, 0.02f, 0.36f}, 0.006f);
  box.Use(Colors().Brass).At({0, 0.17f, -0.212f}).Box({0.07f, 0.08f, 0.015f}, 0.006f);
  box.Tube(Curve({{0.29f, 0.14f, 0},
                  {0.36f, 0.14f, 0},
                  {0.37f, 0.14f, 0},
                  {0.37f, 0.2f, 0},
                  {0.37f, 0.22f, 0},
                  {0.42f, 0.22f, 0}}),
           0.011f);
  box.At({0.43f, 0.22f, 0}, {0, 0, 90}).Lathe(Egg({0.025f, 0.03f}), 14);
  // The hinge: the upper edge of the walls at the back, as the front is at -z.
  box.MovingPart("Lid", {0, 0.3f, 0.2f});
  box.Use(Colors().Walnut).At({0, 0.325f, 0}).Box({0.6f, 0.05f, 0.44f}, 0.02f);
  box.Use(Colors().Mustard).At({0, 0.352f, 0}).Box({0.36f, 0.008f, 0.2f}, 0.004f);
  const Vec3 foot(0, 0.21f, 0);
  box.MovingPart("Dancer", foot);
  box.Use(Colors().Brass).At(foot).Lathe({{0, 0}, {0.07f, 0}, {0.07f, 0.012f}, {0, 0.012f}}, 28);
  box.Use(Colors().Porcelain).At(foot).Lathe({{0, 0.01f}, {0.008f, 0.012f}, {0.016f, 0.11f}, {0, 0.11f}}, 12);
  box.Use(Colors().Mint)
      .At(foot)
      .Lathe({{0, 0.12f},
              {0.1f, 0.1f},
              {0.104f, 0.106f},
              {0.035f, 0.135f},
              {0.022f, 0.16f},
              {0.03f, 0.2f},
              {0, 0.21f}},
             28);
  box.Use(Colors().Porcelain).At(foot + Vec3(0, 0.245f, 0)).Lathe(Egg({0.032f, 0.036f}), 20);
  for (float side : {-1.0f, 1.0f}) {
    box.At(foot).Tube(Curve({{side * 0.026f, 0.195f, 0},
                             {side * 0.075f, 0.23f, 0},
                             {side * 0.06f, 0.3f, 0},
                             {side * 0.012f, 0.34f, 0}}),
                      0.008f, 8);
  }
  box.Use(Colors().Earth).At(foot + Vec3(0, 0.262f, 0.008f)).Lathe(Egg({0.034f, 0.03f}), 18);
  box.At(foot + Vec3(0, 0.3f, 0.008f)).Lathe(Egg({0.016f, 0.016f}), 12);
  SceneObject& object = box.Finish();
  // At full size she reaches 0.35 above her foot, far over the lid. At a fifth that is 0.07, so
  // from 0.21 she ends at 0.28, just below the lid's underside at 0.3.
  object.FindChild("Model/Dancer")->SetLocalScale(Vec3(0.2f));
  // Both clips are made from the same end values, swapped, so Close ends exactly where Open began.
  for (auto [clip, isOpening] : {std::pair{"Open", true}, {"Close", false}}) {
    Vec4 shut = Turned(Zero), open = Turned({-105, 0, 0}), small(0.2f), whole(1);
    AddClip(object, clip, Property::Rotation, "Lid", isOpening ? shut : open, isOpening ? open : shut, 0.8f);
    AddClip(object, clip, Property::Scale, "Dancer", isOpening ? small : whole, isOpening ? whole : small,
            0.8f);
  }
  AddComponents(object, R"([
    {"kind": "Animator", "parameters": {"isOpen": false},
     "states": [{"name": "Shut"}, {"name": "Open", "clip": "Open"}, {"name": "Close", "clip": "Close"}],
     "transitions": [{"from": "Shut", "to": "Open", "when": {"isOpen": true}, "fade": 0},
                     {"from": "Open", "to": "Close", "when": {"isOpen": false}, "fade": 0},
                     {"from": "Close", "to": "Open", "when": {"isOpen": true}, "fade": 0}]},
    {"kind": "ActionTouch", "actions": [[{"target": "Model", "component": "CustomAction", "operation": "TriggerAction"}]]}])");
  // A tap sets isOpen, plays audio 0 and starts a delay of 12.5 seconds, after which isOpen is
  // cleared and the box shuts. The flag is also cleared on disabling. Its name must be that of the
  // Animator's parameter above.
  AddComponents(*object.FindChild("Model"), R"([
    {"kind": "AudioSource", "volume": 0.8},
    {"kind": "CustomBehaviour", "audio_clip": ["Sounds/SFX/musicbox"], "audio_source": "Model", "anim": ""},
    {"kind": "CustomAction", "customActionFunction": true,
     "customActionFunctionActions": [[{"target": "Model", "component": "CustomBehaviour", "operation": "SetBoolAnimTrue", "argument": "isOpen"}],
                                     [{"target": "Model", "component": "CustomBehaviour", "operation": "PlayAudio", "argument": 0}],
                                     [{"target": "Model", "component": "CustomAction", "operation": "ActionOnDelay", "argument": 12.5}]],
     "delayedActions": [[{"target": "Model", "component": "CustomBehaviour", "operation": "SetBoolAnimFalse", "argument": "isOpen"}]],
     "onDisableAction": true,
     "onDisableActions": [[{"target": "Model", "component": "CustomBehaviour", "operation": "SetBoolAnimFalse", "argument": "isOpen"}]]}])");
  // The clips only scale the dancer, so this rotation can run on without a track that works
  // against it.
  AddComponents(*object.FindChild("Model/Dancer"), R"([{"kind": "SimpleRotation", "angularVelocity": 70}])");
  return object;
}

// Opens by a tap, and by itself once a project has its place in a room.
SceneObject& Present() {
  ObjectBuilder present("14_toys_04_present");
  present.Use(Colors().Sky);
  for (float side : {-0.29f, 0.29f}) {
    present.At({side, 0.28f, 0}).Box({0.02f, 0.56f, 0.6f}, 0.008f);
    present.At({0, 0.28f, side}).Box({0.6f, 0.56f, 0.02f}, 0.008f);
  }
  present.At({0, 0.01f, 0}).Box({0.6f, 0.02f, 0.6f}, 0.008f);
  present.Use(Colors().Mustard);
  // The walls' outer faces lie at 0.3, and the ribbon reaches from 0.298 to 0.304, so it stands
  // out by 4 mm instead of sharing the surface.
  for (float side : {-0.301f, 0.301f}) {
    present.At({side, 0.28f, 0}).Box({0.006f, 0.56f, 0.1f}, 0.002f);
    present.At({0, 0.28f, side}).Box({0.1f, 0.56f, 0.006f}, 0.002f);
  }
  present.MovingPart("Lid", {0, 0.56f, 0.3f});
  present.Use(Colors().Sky).At({0, 0.59f, 0}).Box({0.66f, 0.1f, 0.66f}, 0.015f);
  present.Use(Colors().Mustard).At({0, 0.59f, 0}).Box({0.1f, 0.106f, 0.668f}, 0.006f);
  present.Box({0.668f, 0.106f, 0.1f}, 0.006f);
  for (float side : {-1.0f, 1.0f}) {
    present.At({0, 0.65f, 0})
        .Tube(Curve({{0, 0, 0},
                     {side * 0.12f, 0.1f, 0},
                     {side * 0.2f, 0.07f, 0},
                     {side * 0.14f, 0, 0},
                     {0, 0, 0}}),
              0.026f, 12);
  }
  // All parts of the bear are placed from here, so one value moves it and its pivot together.
  const Vec3 seat(0, 0.12f, 0);
  present.MovingPart("Surprise", seat);
  present.Use(Colors().Terracotta);
  present.At(seat + Vec3(0, 0.16f, 0)).Lathe(Egg({0.14f, 0.16f}), 32);  // a bear
  present.At(seat + Vec3(0, 0.39f, -0.01f)).Lathe(Egg({0.125f, 0.115f}), 32);
  for (float x : {-0.09f, 0.09f}) {
    present.At(seat + Vec3(x, 0.485f, 0)).Lathe(Egg({0.045f, 0.045f}), 18);
    present.At(seat + Vec3(x * 1.6f, 0.25f, -0.03f), {0, 0, x > 0 ? 40.0f : -40.0f})
        .Lathe(Egg({0.045f, 0.1f}), 18);
    present.At(seat + Vec3(x, 0.05f, -0.12f), {70, 0, 0}).Lathe(Egg({0.055f, 0.09f}), 18);
  }
  present.Use(Colors().Linen).At(seat + Vec3(0, 0.36f, -0.105f)).Lathe(Egg({0.055f, 0.042f}), 20);
  present.At(seat + Vec3(0, 0.16f, -0.06f)).Lathe(Egg({0.095f, 0.115f}), 24);
  present.Use(Colors().Graphite).At(seat + Vec3(0, 0.38f, -0.157f)).Lathe(Egg({0.018f, 0.013f}), 12);
  for (float x : {-0.045f, 0.045f})
    present.At(seat + Vec3(x, 0.42f, -0.115f)).Lathe(Egg({0.014f, 0.014f}), 12);
  SceneObject& object = present.Finish();
  // Finish has centred the object, so the height to start from is read back and not taken from
  // seat.
  Vec3 rest = object.FindChild("Model/Surprise")->LocalPosition();
  auto at = [&](float height) { return Vec4(rest + Vec3(0, height, 0), 0); };
  AddClip(object, "Open", Property::Rotation, "Lid", Turned(Zero), Turned({-112, 0, 0}), 0.7f);
  // As built, the ears reach 0.12 + 0.485 + 0.045 = 0.65, above the lid's top at 0.64, so the bear
  // waits 0.1 lower. It rises for 0.2 seconds longer than the lid takes to open.
  AddClip(object, "Open", Property::Position, "Surprise", at(-0.1f), at(0.3f), 0.9f);
  AddClip(object, "Close", Property::Position, "Surprise", at(0.3f), at(-0.1f), 0.5f);
  AddClip(object, "Close", Property::Rotation, "Lid", Turned({-112, 0, 0}), Turned(Zero), 0.7f);
  const std::string show =
      R"({"target": "Model", "component": "CustomBehaviour", "operation": "ActiveSceneObject", "argument": {"target": "Model/Surprise"}})";
  const std::string open =
      R"({"component": "Animator", "operation": "Play", "argument": "Open"}, {"target": "Model", "component": "SoundPlayer", "operation": "PlaySFX", "argument": "cheer"})";
  AddComponents(object, R"([
    {"kind": "Animator", "states": [{"name": "Shut"}, {"name": "Open", "clip": "Open"}, {"name": "Close", "clip": "Close"}]},
    {"kind": "ActionTouch", "actions": [[)" +
                            show + ", " + open +
                            R"(], [{"component": "Animator", "operation": "Play", "argument": "Close"}]]}])");
  // Surprise is made inactive at the start, which is why the tap's list begins with show. In a
  // room, ShowObjectOnPlaceAR names it instead.
  AddComponents(*object.FindChild("Model"), R"([
    {"kind": "CustomBehaviour"}, {"kind": "SoundPlayer"},
    {"kind": "CustomAction", "onStartActions": [[{"target": "Model", "component": "CustomBehaviour", "operation": "DeactiveSceneObject",
                                                  "argument": {"target": "Model/Surprise"}}]]},
    {"kind": "ShowObjectOnPlaceAR", "activeObject": ["Model/Surprise"], "activeObj": true},
    {"kind": "PlayOnPlaceAR", "actions": [[)" + open +
                                                "]]}]");
  return object;
}

// Explains itself.
SceneObject& Lantern() {
  ObjectBuilder lantern("14_toys_05_lantern");
  lantern.Use(Colors().Teal);
  lantern.Lathe({{0, 0}, {0.2f, 0}, {0.21f, 0.02f}, {0.2f, 0.1f}, {0.13f, 0.13f}, {0.12f, 0.16f}, {0, 0.16f}},
                36);
  lantern.At({0, 0.52f, 0})
      .Lathe({{0, 0}, {0.14f, 0}, {0.17f, 0.02f}, {0.08f, 0.11f}, {0.08f, 0.15f}, {0.05f, 0.18f}, {0, 0.18f}},
             36);
  for (int i = 0; i < 4; ++i) {
    // Posts at 45, 135, 225 and 315 degrees. They run from 0.12 to 0.54, a little into foot and
    // roof, so no gap shows at their ends.
    Vec3 post = FromEuler({0, 45 + 90 * float(i), 0}) * Vec3(0, 0, 0.135f);
    lantern.At(Zero).Tube({post + Vec3(0, 0.12f, 0), post + Vec3(0, 0.54f, 0)}, 0.009f);
  }
  lantern.Use(Colors().Brass)
      .Tube(Curve({{-0.17f, 0.5f, 0},
                   {-0.22f, 0.66f, 0},
                   {-0.12f, 0.84f, 0},
                   {0, 0.89f, 0},
                   {0.12f, 0.84f, 0},
                   {0.22f, 0.66f, 0},
                   {0.17f, 0.5f, 0}}),
            0.009f);
  lantern.Use(Colors().Linen).At({0, 0.16f, 0}).Lathe({{0, 0}, {0.02f, 0}, {0.018f, 0.06f}, {0, 0.06f}}, 14);
  // A paint of its own: a glow set on one from Colors() would light up every object that shares
  // it.
  MaterialPtr light = Paint("Flame", 0xFFD27A, 0.3f);
  light->SetColor("_EmissionColor", {0.95f, 0.62f, 0.2f, 1});
  // The pivot is the top of the candle, 0.16 + 0.06, so the flame grows upwards from there.
  lantern.MovingPart("Flame", {0, 0.22f, 0})
      .Use(light)
      .At({0, 0.22f, 0})
      .Lathe({{0, 0}, {0.05f, 0.04f}, {0.055f, 0.08f}, {0.03f, 0.15f}, {0.008f, 0.21f}, {0, 0.23f}}, 24);
  lantern.MovingPart("Wheel", {0.21f, 0.07f, 0})
      .Use(Colors().Brass)
      .At({0.2f, 0.07f, 0}, {0, 0, 90})
      .Lathe({{0, -0.03f}, {0.012f, -0.03f}, {0.012f, 0.02f}, {0.045f, 0.02f}, {0.045f, 0.035f}, {0, 0.035f}},
             12);
  SceneObject& object = lantern.Finish();
  // This is the scale from which Bright and Flicker begin and at which Dim ends, so the flame
  // doesn't jump when the first clip starts.
  object.FindChild("Model/Flame")->SetLocalScale(Vec3(0.35f));
  AddClip(object, "Bright", Property::Scale, "Flame", Vec4(0.35f), Vec4(1), 0.8f);
  AddClip(object, "Bright", Property::Rotation, "Wheel", Turned(Zero), Turned({170, 0, 0}), 0.8f);
  AddClip(object, "Dim", Property::Scale, "Flame", Vec4(1), Vec4(0.35f), 0.8f);
  AddClip(object, "Dim", Property::Rotation, "Wheel", Turned({170, 0, 0}), Turned(Zero), 0.8f);
  AddClip(object, "Flicker", Property::Scale, "Flame", Vec4(0.35f), {0.45f, 0.55f, 0.45f, 0}, 0.5f, true);
  // Text and state go into the JSON as they are, so neither may hold a bare quotation mark.
  auto step = [](const std::string& text, const std::string& state) {
    return R"({"description": ")" + text +
           R"(", "action": [{"component": "Animator", "operation": "Play", "argument": ")" + state +
           R"("}]})";
  };
  AddComponents(object, R"([{"kind": "Animator", "states": [
    {"name": "Rest"}, {"name": "Bright", "clip": "Bright"}, {"name": "Dim", "clip": "Dim"}, {"name": "Flicker", "clip": "Flicker", "loops": true}]}])");
  AddComponents(
      *object.FindChild("Model"),
      R"([{"kind": "InteractiveObject", "AutoStart": true, "actions": [)" +
          step("Good evening! I am the garden lantern. My flame is small, so that the flowers can sleep.",
               "Flicker") +
          ", " +
          step("The brass wheel at my side turns the wick up. Now you can read by my light.", "Bright") +
          ", " + step("And down again. Good night!", "Dim") + "]}]");
  return object;
}

// A kinematic floor of planks between two beams, built with the planks' upper side at y = 0.
SceneObject& Workbench() {
  ObjectBuilder bench("14_toys_06_workbench");
  const Vec2 size(5.4f, 5.6f);
  bench.Use(Colors().Oak);
  constexpr int planks = 7;
  for (int i = 0; i < planks; ++i) {
    // 5.6 / 7 gives 0.8 for each plank, with middles from -2.4 to 2.4; the 12 mm taken off the
    // depth leave the grooves.
    float depth = size.y / planks;
    bench.At({0, -0.1f, -size.y / 2 + depth * (float(i) + 0.5f)}).Box({size.x, 0.2f, depth - 0.012f}, 0.03f);
  }
  bench.Use(Colors().Walnut);
  for (float x : {-1.0f, 1.0f})
    bench.At({x * (size.x / 2 + 0.04f), -0.1f, 0}).Box({0.12f, 0.24f, size.y + 0.04f}, 0.04f);
  SceneObject& object = bench.Finish();
  // The beams rise to -0.1 + 0.12 = 0.02, above the planks at 0. The box's top goes down by that,
  // so things stand on the planks.
  MakeFloor(object, 0.02f);
  return object;
}

// A block with a colour on each side. It isn't held by others, so that walls of it fall apart.
SceneObject& Brick() {
  ObjectBuilder brick("14_toys_08_brick");
  brick.Use(Colors().Oak).Box(Vec3(0.34f), 0.022f);
  const std::tuple<MaterialPtr, Vec3, Vec3> sides[] = {
      {Colors().Coral, {0, 0, -1}, {1, 1, 0}},   {Colors().Sky, {0, 0, 1}, {1, 1, 0}},
      {Colors().Mustard, {-1, 0, 0}, {0, 1, 1}}, {Colors().Mint, {1, 0, 0}, {0, 1, 1}},
      {Colors().Plum, {0, 1, 0}, {1, 0, 1}},     {Colors().Teal, {0, -1, 0}, {1, 0, 1}}};
  for (auto& [paint, side, area] : sides) {
    // For Coral the size is 0.26, 0.26, 0.008; abs keeps the thickness positive for sides that
    // face down an axis. The block ends at 0.17 and the panel at 0.1675 + 0.004 = 0.1715, so 1.5
    // mm stands out.
    brick.Use(paint).At(side * 0.1675f).Box(area * 0.26f + glm::abs(side) * 0.008f, 0.003f);
  }
  return brick.Finish();
}

// A round kinematic floor with lights along its front edge. While it is built, the wood ends at
// height 0, the cloth at 0.014, the ring at 0.02 and the bulbs at 0.135.
SceneObject& Stage() {
  ObjectBuilder stage("14_toys_07_stage");
  stage.Use(Colors().Walnut)
      .At({0, -0.1f, 0})
      .Lathe({{0, -0.1f}, {3.5f, -0.1f}, {3.6f, -0.04f}, {3.6f, 0.05f}, {3.52f, 0.1f}, {0, 0.1f}}, 72);
  stage.Use(Colors().Terracotta)
      .At({0, 0.002f, 0})
      .Lathe({{0, 0}, {3.2f, 0}, {3.2f, 0.012f}, {0, 0.012f}}, 72);
  stage.Use(Colors().Mustard).Lathe({{3.05f, 0.01f}, {3.1f, 0.01f}, {3.1f, 0.018f}, {3.05f, 0.018f}}, 72);
  MaterialPtr bulb = Paint("Bulb", 0xFFE9C4, 0.3f);
  bulb->SetColor("_EmissionColor", {0.6f, 0.45f, 0.2f, 1});
  for (int i = 0; i < 9; ++i) {  // footlights
    // Angles run from 198 to 342 degrees in steps of 18, so the sine is negative and all the
    // lights stand on the -z half; i = 4 is at 270, the middle of the front.
    float angle = Pi + Pi * float(i + 1) / 10;
    Vec3 place(3.34f * std::cos(angle), 0, 3.34f * std::sin(angle));
    stage.Use(Colors().Brass).At(place).Lathe({{0, 0}, {0.1f, 0}, {0.08f, 0.03f}, {0, 0.03f}}, 20);
    stage.Use(bulb).At(place + Vec3(0, 0.075f, 0)).Lathe(Egg({0.06f, 0.06f}), 18);
  }
  SceneObject& object = stage.Finish();
  // The box reaches up to the bulbs at 0.135; 0.121 less brings its top to the cloth at 0.014.
  MakeFloor(object, 0.121f);
  return object;
}

}  // namespace

void MakeFloor(SceneObject& object, float below) {
  auto& box = *object.GetComponent<BoxCollider>();
  box.size.y -= below;
  box.center.y -= below / 2;
  AddComponents(object, R"([{"kind": "RigidBody", "isKinematic": true}])");
}

// Each call builds all eight anew, in this order, as a braced list is evaluated from left to
// right.
std::vector<SceneObject*> MakeToys() {
  return {&Parrot(), &Loudspeaker(), &MusicBox(), &Present(), &Lantern(), &Workbench(), &Brick(), &Stage()};
}
