/*
 * Builds the painted sky from pictures computed in code and hands it to Skydome. PaintDay paints a
 * column of colours for each moment, and MakeDome gives all vertices the same u, so the dome shows
 * one column at a time; Skydome shifts the texture by what DomeValue returns. Sun, moon and clouds
 * are transparent quads inside the dome.
 */
#include "viewer/environment/PaintedSky.h"

#include <array>
#include <cmath>

#include "engine/render/Texture.h"

namespace Mokura::Viewer {

namespace {

constexpr float radius = 400;

// The sky's colours over the dome's value, which runs once through the texture: afternoon, night, morning.
struct Hour {
  float value;
  Color horizon, top;
};
const Color dayHorizon{0.86f, 0.92f, 0.97f}, dayTop{0.33f, 0.58f, 0.88f};
const Color nightHorizon{0.12f, 0.16f, 0.29f}, nightTop{0.03f, 0.05f, 0.13f};
// Values must rise from 0 to exactly 1: PaintDay searches them in order and divides by their gaps.
// The first and last colours are equal, so the sky has no seam where the texture repeats.
const std::array<Hour, 10> hours = {{
    {0.00f, dayHorizon, dayTop},
    {0.10f, {0.95f, 0.90f, 0.82f}, {0.34f, 0.54f, 0.82f}},
    {0.17f, {0.98f, 0.68f, 0.45f}, {0.29f, 0.37f, 0.62f}},
    {0.23f, {0.33f, 0.32f, 0.48f}, {0.08f, 0.11f, 0.25f}},
    {0.30f, nightHorizon, nightTop},
    {0.42f, nightHorizon, nightTop},
    {0.47f, {0.95f, 0.70f, 0.58f}, {0.27f, 0.37f, 0.62f}},
    {0.53f, {0.97f, 0.78f, 0.62f}, {0.31f, 0.46f, 0.74f}},
    {0.62f, {0.90f, 0.92f, 0.94f}, {0.33f, 0.56f, 0.85f}},
    {1.00f, dayHorizon, dayTop},
}};

// The sun crosses the sky between morning and evening; the night passes quickly.
float DomeValue(float time) {
  constexpr float morning = 0.25f, evening = 0.75f, lastOfDay = 0.17f, day = 0.667f, night = 0.3f;
  if (time >= morning && time <= evening) {
    // Morning gives 0.17 - 0.667 = -0.497, noon -0.1635, evening 0.17. Values below 0 count on a
    // repeating texture, where -0.1635 is the column at 0.8365.
    return lastOfDay - (evening - time) / (evening - morning) * day;
  }
  float sinceEvening = time > evening ? time - evening : time + 1 - evening;
  // The 0.001 keeps the first moment of night above 0.17, where Skydome::DayNight switches to the
  // moon. Midnight gives 0.171 + 0.25 / 0.5 * 0.3 = 0.321.
  return lastOfDay + 0.001f + sinceEvening / (1 - evening + morning) * night;
}

TexturePtr PaintDay() {
  constexpr int width = 512, height = 64;
  Picture picture(width, height);
  // Only moves on, as the values grow with x; the last one, 511 / 512, is below 1, so hour + 1
  // stays inside the array.
  size_t hour = 0;
  for (int x = 0; x < width; ++x) {
    float value = float(x) / width;
    while (value >= hours[hour + 1].value) ++hour;
    const Hour &from = hours[hour], &to = hours[hour + 1];
    float share = (value - from.value) / (to.value - from.value);
    Color horizon = Lerp(from.horizon, to.horizon, share), top = Lerp(from.top, to.top, share);
    for (int y = 0; y < height; ++y) {
      float up = float(y) / (height - 1);
      // Rises fast and then levels off: half way up it is already 0.75 of the top colour.
      picture.Set(x, y, Lerp(horizon, top, up * (2 - up)));
    }
  }
  return std::make_shared<Texture>(std::move(picture), "Day");
}

// Seen from inside; the texture's height is the height above the horizon.
MeshPtr MakeDome() {
  constexpr uint32_t around = 32, up = 12;
  auto mesh = std::make_shared<Mesh>();
  mesh->name = "Sky";
  SubMesh part;
  for (uint32_t row = 0; row <= up; ++row) {
    float angle = ToRadians(-90 + 180 * float(row) / up);
    for (uint32_t column = 0; column <= around; ++column) {
      float turn = 2 * Pi * float(column) / around;
      Vec3 way{std::cos(angle) * std::sin(turn), std::sin(angle), std::cos(angle) * std::cos(turn)};
      mesh->positions.push_back(way * radius);
      mesh->normals.push_back(-way);
      // Below the horizon the lowest colour goes on; the margin of 0.01 keeps filtering from
      // mixing in the opposite edge of the picture.
      mesh->uvs.push_back({0, std::clamp(way.y, 0.01f, 0.99f)});
      if (row == up || column == around) continue;
      uint32_t here = row * (around + 1) + column, above = here + around + 1;
      part.indices.insert(part.indices.end(), {here, here + 1, above, above, here + 1, above + 1});
    }
  }
  mesh->subMeshes = {part};
  mesh->MarkChanged();
  return mesh;
}

// A disc with a halo; `core`: the disc's share of the picture.
TexturePtr PaintGlow(Color color, float core) {
  constexpr int size = 128;
  Picture picture(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      float distance = glm::length(Vec2(x, y) - Vec2(size / 2.0f)) / (size / 2.0f);
      // With core 0.22 the disc is full up to 0.178 and gone at 0.22, a soft edge. With core 0, as
      // for clouds, only the halo is left, 0.5 at its centre.
      float disc = Clamp01((core - distance) * 24), halo = std::pow(Clamp01(1 - distance), 3.0f) * 0.5f;
      picture.Set(x, y, color.WithAlpha(std::max(disc, halo)));
    }
  }
  return std::make_shared<Texture>(std::move(picture), "Glow");
}

void AddPicture(SceneObject& object, TexturePtr texture, Vec3 place, Vec2 size) {
  SceneObject& picture = object.GetScene().CreateObject("Picture", &object);
  picture.SetLocalPosition(place);
  // Up would be nearly parallel to the direction of a picture high overhead and leave its turn
  // undefined, so Forward takes its place there.
  picture.SetLocalRotation(LookRotation(place, std::abs(place.y) > 0.9f * glm::length(place) ? Forward : Up));
  picture.SetLocalScale({size, 1});
  auto& renderer = picture.AddComponent<MeshRenderer>();
  renderer.mesh = Shapes::Quad();
  auto material = std::make_shared<Material>("Unlit/Transparent");
  material->SetMainTexture(std::move(texture));
  renderer.SetMaterial(material);
  renderer.sortingOrder = -200;
}

void AddClouds(SceneObject& clouds) {
  constexpr int count = 14;
  TexturePtr texture = PaintGlow(Color::White.WithAlpha(0.7f), 0);
  for (int i = 0; i < count; ++i) {
    float turn = 2.4f * float(i);  // the golden angle: evenly spread, never in rows
    for (int puff = -2; puff <= 2; ++puff) {
      float angle = turn + 0.09f * float(puff);
      float height = 45 + 11 * float((i * 7) % 9) + 6 * float(2 - std::abs(puff));
      AddPicture(clouds, texture, {300 * std::sin(angle), height, 300 * std::cos(angle)},
                 Vec2(90, 44) * (1.2f - 0.2f * float(std::abs(puff))));
    }
  }
}

}  // namespace

void BuildPaintedSky(AppScene& scene, Skydome& dome) {
  SceneObject& container = scene.CreateObject("SkydomeContainer", &dome.Owner());
  auto& renderer = container.AddComponent<MeshRenderer>();
  renderer.mesh = MakeDome();
  auto material = std::make_shared<Material>("Unlit/Texture", "Sky");
  material->SetMainTexture(PaintDay());
  renderer.SetMaterial(material);
  renderer.castsShadows = false;
  dome.SkydomeContainer = container;
  dome.dayTimeOffset = DomeValue;

  // Turned by the dome, the sun rises and sets behind and in front of the project; the moon stays high.
  const Vec3 horizon{0, 0, -350};
  dome.sun = scene.CreateObject("Sun", &container);
  // Skydome adds about -80 degrees in the morning, 10 at noon and 100 in the evening, so the sun
  // goes from 0 over 90 to 180. The moon's -50 becomes 50 to 131 at night.
  AddPicture(*dome.sun, PaintGlow({1, 0.96f, 0.82f}, 0.22f), FromEuler({80, 0, 0}) * horizon, Vec2(90));
  dome.moon = scene.CreateObject("Moon", &container);
  AddPicture(*dome.moon, PaintGlow({0.93f, 0.95f, 1}, 0.3f), FromEuler({-50, 0, 0}) * horizon, Vec2(44));
  dome.clouds = scene.CreateObject("Clouds", &container);
  AddClouds(*dome.clouds);
}

}  // namespace Mokura::Viewer
