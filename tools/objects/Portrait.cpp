/*
 * Renders an object off screen and lays a soft shadow under it. Draw gathers the object's points,
 * lets Aim place the camera, and photographs twice from that one place: the object as it stands,
 * then pressed flat. The alpha of the second picture is blurred and put below the first, so the
 * camera must not move between the two.
 */
#include "Portrait.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/render/Environment.h"
#include "engine/render/Graphics.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/OpenGl.h"

using namespace Engine;

namespace {

constexpr int sampling = 4;  // drawn that much larger, for soft edges
constexpr float margin = 0.07f, shadowStrength = 0.25f;

std::vector<Vec3> PointsOf(const SceneObject& object) {
  std::vector<Vec3> points;
  for (Renderer* renderer : object.GetComponentsInChildren<Renderer>()) {
    const Mesh* mesh = renderer->PickedMesh();
    if (!mesh) continue;
    for (Vec3 position : mesh->positions) points.push_back(renderer->Owner().ToWorld(position));
  }
  return points;
}

// Averages of what lies around each value in its row.
std::vector<float> BlurRows(const std::vector<float>& values, int edge, int reach) {
  std::vector<float> blurred(values.size());
  for (int y = 0; y < edge; ++y) {
    for (int x = 0; x < edge; ++x) {
      float sum = 0;
      for (int i = std::max(0, x - reach); i <= std::min(edge - 1, x + reach); ++i)
        sum += values[y * edge + i];
      // Places beyond the edge count as zero, since the divisor stays 11 for a reach of 5 however
      // few values were summed.
      blurred[x * edge + y] = sum / float(2 * reach + 1);  // turned, so that the next call takes the columns
    }
  }
  return blurred;
}

void PutBelow(Picture& picture, const std::vector<float>& shadow) {
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      Color color = picture.At(x, y);
      float below = shadow[y * picture.width + x] * shadowStrength * (1 - color.a);
      float alpha = color.a + below;
      if (alpha <= 0) continue;
      // With alpha 0.5 over full shadow, below is 0.125 and alpha 0.625, so the object's colour
      // keeps a share of 0.8.
      float share = color.a / alpha;  // the shadow itself is nearly black
      picture.Set(x, y, {color.r * share, color.g * share, color.b * share + 0.1f * (1 - share), alpha});
    }
  }
}

}  // namespace

PortraitStudio::PortraitStudio(App& app, const std::string& shaderFolder)
    : app_(app), camera_(app.CreateObject("Portrait camera").AddComponent<Camera>()) {
  auto context = HeadlessContext::Create();
  if (!context) throw std::runtime_error(context.Error());
  context_ = *context;
  // The callback holds its own reference to the context, so the context lives as long as the
  // callback does.
  app.Service<Graphics>().UseDevice(
      OpenGlDevice::Create(shaderFolder, [context = context_] { context->MakeCurrent(); }));
  camera_.clearMode = ClearMode::Color;
  camera_.background = Color::Clear;
  camera_.fieldOfView = 22;
  camera_.target = std::make_shared<Texture>(edge * sampling, edge * sampling, "portrait");

  auto& sun = app.CreateObject("Portrait light").AddComponent<Light>();
  sun.Owner().SetEulerAngles({48, 215, 0});
  sun.color = {1, 0.97f, 0.92f};
  sun.shadowStrength = 0.6f;
}

// So that all points are seen, as large as they can be.
void PortraitStudio::Aim(const std::vector<Vec3>& points, const Bounds& bounds) {
  SceneObject& eye = camera_.Owner();
  eye.SetEulerAngles({16, 180 + 24, 0});
  Vec3 target = bounds.Center();
  float distance = glm::length(bounds.Size()) * 4;
  for (int round = 0; round < 6; ++round) {  // nearer and to the middle, until it fits
    eye.SetPosition(target - eye.ForwardDirection() * distance);
    Vec2 low(1e9f), high(-1e9f);
    for (Vec3 point : points) {
      Vec2 seen(camera_.WorldToViewport(point));
      low = glm::min(low, seen);
      high = glm::max(high, seen);
    }
    Vec2 off = (low + high) * 0.5f - 0.5f;
    float height = 2 * distance * std::tan(ToRadians(camera_.fieldOfView / 2));
    // The offset is a share of the picture; height turns it into metres at the target's distance.
    // The picture is square, so one height serves both axes.
    target += (eye.RightDirection() * off.x + eye.UpDirection() * off.y) * height;
    // Points that span 0.43 of the picture, where 0.86 is wanted, halve the distance. Perspective
    // makes this inexact, hence the rounds.
    distance *= std::max(high.x - low.x, high.y - low.y) / (1 - 2 * margin);
  }
}

Picture PortraitStudio::Photograph() {
  camera_.Render();
  return Resized(app_.Service<Graphics>().Read(*camera_.target), edge, edge);
}

// The object pressed flat on the ground, blurred.
Picture PortraitStudio::DrawShadow(SceneObject& object, const Bounds& bounds) {
  Vec3 position = object.Position(), scale = object.LocalScale();
  // Scaling works about the object's origin, so the origin goes to the ground and the flattened
  // body lies there.
  object.SetPosition({position.x, bounds.min.y, position.z});
  object.SetLocalScale({scale.x, scale.y * 0.001f, scale.z});
  Picture flat = Photograph();
  object.SetPosition(position);
  object.SetLocalScale(scale);
  return flat;
}

Picture PortraitStudio::Draw(SceneObject& object) {
  object.SetActive(true);
  std::vector<Vec3> points = PointsOf(object);
  Bounds bounds;
  for (Vec3 point : points) bounds.Add(point);
  // The count is fixed beforehand because the loop lengthens the list it reads. The added points
  // make Aim leave room for the shadow.
  for (size_t i = 0, count = points.size(); i < count; ++i) {  // the shadow
    points.push_back({points[i].x, bounds.min.y, points[i].z});
  }
  Aim(points, bounds);
  Picture picture = Photograph(), flat = DrawShadow(object, bounds);
  object.SetActive(false);
  std::vector<float> shadow;
  for (size_t i = 3; i < flat.pixels.size(); i += 4) shadow.push_back(flat.pixels[i] / 255.0f);
  // Each call swaps rows and columns, so the number of rounds must be even. Six blur each way
  // three times, at most 15 pixels out, which stays within the margin of about 18.
  for (int round = 0; round < 6; ++round) shadow = BlurRows(shadow, edge, 5);
  PutBelow(picture, shadow);
  return picture;
}
