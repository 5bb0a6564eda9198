/*
 * Makes the stands for the app's own markers, round pieces of sea whose waves differ from stand to
 * stand. Make looks up the id, lets AddSea lay the base into a builder and hands that to the
 * function of the stand, which adds its shapes, finishes the builder and attaches any components,
 * described in JSON. Question, Whale and Gull belong to one quiz, joined by the id "harbour".
 */
#include "MarkerStands.h"

#include <cmath>
#include <map>

#include "Paints.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/text/TextMesh.h"
#include "objects/ObjectBuilder.h"

using namespace Engine;

namespace Mokura::MarkerStands {

namespace {

constexpr const char* turning = R"([{"kind": "SimpleRotation", "angularVelocity": 40}])";

// No two seas have the same waves: the scanner has to tell their pictures apart.
void AddSea(ObjectBuilder& stand, float turn) {
  stand.Use(Colours().Wood).Lathe({{0, 0}, {2.6f, 0}, {2.75f, 0.06f}, {2.75f, 0.34f}, {2.66f, height}}, 64);
  stand.Use(Colours().Gold).Lathe({{2.752f, 0.15f}, {2.78f, 0.18f}, {2.78f, 0.22f}, {2.752f, 0.25f}}, 64);
  stand.Use(Colours().Sea).Lathe({{2.66f, height - 0.02f}, {0, height - 0.02f}}, 64);
  stand.Use(Colours().Foam);
  for (float radius : {0.9f, 1.55f, 2.25f}) {  // broken rings of little waves
    // The turn shifts the radius of a ring as well as the start of its waves, so two stands differ
    // by more than a rotation.
    radius += 0.2f * std::sin(turn * radius * 5);
    for (int i = 0; i < 5; ++i) {
      // Dividing by the radius keeps the crests 0.55 long on each ring: at radius 1.1 that is 0.5
      // radians.
      float from = 2 * Pi * (i / 5.0f) + radius * 2 + turn, length = 0.55f / radius;
      std::vector<Vec3> wave;
      for (int k = 0; k <= 6; ++k) {
        float angle = from + length * k / 6;
        wave.push_back({radius * std::cos(angle), height - 0.02f, radius * std::sin(angle)});
      }
      stand.Tube(wave, 0.018f, 5);
    }
  }
}

SceneObject& Finish(ObjectBuilder& stand, const char* components) {
  SceneObject& object = stand.Finish();
  // The components go on the first child, not on the root, so the builder has to be finished
  // before.
  AddComponents(*object.Child(0), components);
  return object;
}

SceneObject& Question(ObjectBuilder& stand) {
  SceneObject& object =
      Finish(stand, R"([{"kind": "TriggerDisplayQuiz", "idQuiz": "harbour", "answer": "Whale",
                                           "question": "Who sings at the bottom of the sea?"}])");
  // The mark is an object of its own, so that it turns while the sea stands still.
  SceneObject& mark = CreateObject("Mark", object.Child(0));
  mark.SetLocalPosition({0, 2.1f, 0});
  mark.SetLocalScale(Vec3(4));
  auto& letter = mark.AddComponent<MeshRenderer>();
  letter.mesh = MakeTextMesh("?", {.font = "Bangers-Regular", .depth = 0.2f, .bevel = 0.02f});
  letter.materials = {Colours().Yellow, Colours().Marigold};
  AddComponents(mark, turning);
  return object;
}

SceneObject& Whale(ObjectBuilder& stand) {
  return Finish(stand, R"([{"kind": "AnswerQuizWithMarker", "idQuiz": "harbour", "answer": "Whale"}])");
}

SceneObject& Gull(ObjectBuilder& stand) {
  for (float x : {-1.2f, -0.75f}) {  // posts to rest on
    stand.Use(Colours().DarkWood)
        .At({x, 0, 0.5f + x})
        .Lathe({{0.12f, height}, {0.11f, 1.3f - x * 0.3f}, {0, 1.32f - x * 0.3f}}, 12);
  }
  return Finish(stand, R"([{"kind": "AnswerQuizWithMarker", "idQuiz": "harbour", "answer": "Gull"}])");
}

SceneObject& Rock(ObjectBuilder& stand) {
  std::vector<std::vector<Vec3>> rings;
  const float radii[] = {1.5f, 1.25f, 1.0f, 0.85f, 0.01f};
  for (int ring = 0; ring < 5; ++ring) {
    auto& points = rings.emplace_back();
    for (int i = 0; i <= 14; ++i) {
      float angle = 2 * Pi * i / 14;
      // i % 14 gives the last point the bump of the first, so the ring closes. Bumps end with the
      // third ring; the last two are round, share the height 0.78 and make the flat top.
      float radius = radii[ring] * (1 + 0.1f * std::sin(i % 14 * 2.4f + ring) * (ring < 3));
      points.push_back(
          {radius * std::sin(angle), height - 0.1f + 0.16f * std::min(ring, 3), radius * std::cos(angle)});
    }
  }
  stand.Use(Colours().Rock).At(Zero).Loft(rings);
  return stand.Finish();
}

SceneObject& Key(ObjectBuilder& stand) {
  constexpr Vec3 middle{0, 2.3f, 0};
  stand.MovingPart("Key", middle).Use(Colours().Gold).At(middle);
  std::vector<Vec3> bow;
  for (int i = 0; i <= 28; ++i) {
    float angle = 2 * Pi * i / 28;
    bow.push_back({0.55f * std::sin(angle), 0.85f + 0.55f * std::cos(angle), 0});
  }
  stand.Tube(bow, 0.14f, 12);
  stand.Tube({{0, 0.35f, 0}, {0, -1.4f, 0}}, 0.13f, 12);
  stand.At(middle + Vec3(0.3f, -1.2f, 0)).Box({0.5f, 0.2f, 0.16f}, 0.03f);
  stand.At(middle + Vec3(0.24f, -0.85f, 0)).Box({0.38f, 0.18f, 0.16f}, 0.03f);
  SceneObject &object = stand.Finish(), &key = *object.FindDescendant("Key");
  // Place stays where the key hung at first and is the overlay's parentMarker; the key becomes its
  // child.
  SceneObject& place = CreateObject("Place", object.Child(0));
  place.SetLocalPosition(key.LocalPosition());
  key.SetParent(&place);
  AddComponents(key, turning);
  // Whoever looks away takes it along.
  AddComponents(key, R"([{"kind": "ObjectMarkerOverlay", "parentMarker": "Model/Place", "objectToShow": [],
                          "sizeObjectView": [0.2, 0.2, 0.2]}])");
  return object;
}

}  // namespace

SceneObject* Make(const std::string& id) {
  static const std::map<std::string, SceneObject& (*)(ObjectBuilder&)> makers = {
      {ids[0], Question}, {ids[1], Whale}, {ids[2], Gull}, {ids[3], Rock}, {ids[4], Key}};
  auto maker = makers.find(id);
  if (maker == makers.end()) return nullptr;
  ObjectBuilder stand(id);
  // The index follows the sorted ids: the gull's is 2, so its turn is 1.8. A new id that sorts
  // earlier would change the waves, and so the pictures, of those after it. The sea goes in first,
  // as the maker finishes the builder.
  AddSea(stand, 0.9f * float(std::distance(makers.begin(), maker)));
  return &maker->second(stand);
}

}  // namespace Mokura::MarkerStands
