/*
 * Paints a cartoon hand from thick lines and shows it on a quad. For each pixel, the distance to
 * the nearest line decides whether it is empty, outline or skin, with soft borders of one pixel.
 * The quad is then shifted so that the fingertip, not the picture's middle, lies at the parent's
 * origin.
 */
#include "games/letters/HandPicture.h"

#include <algorithm>

#include "engine/images/Picture.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "games/letters/LetterShapes.h"

namespace Mokura::Games {

namespace {

struct Limb {  // a thick line with round ends
  Vec2 from, to;
  float radius;
};
// In units of the picture; the tip of the index finger is at (0, 0).
const Limb limbs[] = {
    {{0, -0.32f}, {0, -2.2f}, 0.32f},          // index finger
    {{0.62f, -1.62f}, {0.62f, -2.2f}, 0.31f},  // the others are bent
    {{1.2f, -1.72f}, {1.2f, -2.2f}, 0.3f},     {{1.74f, -1.95f}, {1.74f, -2.3f}, 0.26f},
    {{-0.55f, -1.95f}, {0.1f, -2.75f}, 0.27f},  // thumb
    {{0.5f, -2.55f}, {1.2f, -2.55f}, 0.8f},     // palm
    {{0.85f, -2.9f}, {0.85f, -3.4f}, 0.62f},
};
// The gaps between the fingers: lines without a radius, drawn in the outline's color on top of the
// skin.
const Limb folds[] = {{{0.31f, -1.7f}, {0.31f, -2.3f}, 0},
                      {{0.91f, -1.8f}, {0.91f, -2.3f}, 0},
                      {{1.48f, -2}, {1.48f, -2.35f}, 0}};
constexpr Color skin{1, 0.87f, 0.7f}, outline{0.25f, 0.2f, 0.3f};
constexpr float size = 4.5f, lineWidth = 0.09f;
constexpr Vec2 middle{0.75f, -2.05f};

float DistanceTo(Vec2 point, const Limb& limb) {
  // Negative inside the limb: on the middle line of the index finger it is -0.32, at its border 0.
  return DistanceToLine(point, limb.from, limb.to) - limb.radius;
}

template <size_t count>
float DistanceTo(Vec2 point, const Limb (&all)[count]) {
  // A cap more than a starting value: this far from a line, a pixel isn't covered anyway.
  float distance = size;
  for (const Limb& limb : all) distance = std::min(distance, DistanceTo(point, limb));
  return distance;
}

Picture DrawHand(int pixels) {
  float pixel = size / float(pixels);
  Picture picture(pixels, pixels, outline);
  for (int y = 0; y < pixels; ++y) {
    for (int x = 0; x < pixels; ++x) {
      Vec2 place = middle + (Vec2(x, y) + 0.5f) * pixel - size / 2;
      // How much of a pixel lies inside: 1 from half a pixel within the border, 0.5 on it, 0 from
      // half a pixel outside.
      auto covers = [pixel](float distance) { return Clamp01(0.5f - distance / pixel); };
      float outside = DistanceTo(place, limbs);
      // Skin begins lineWidth inside the border. At a distance of -0.05 the first term sees +0.04,
      // more than half a pixel of a 256 pixel picture, so the outline shows there. The second term
      // cuts out the folds, 0.03 to either side.
      float inside = covers(outside + lineWidth) * (1 - covers(DistanceTo(place, folds) - lineWidth / 3));
      picture.Set(x, y, Lerp(outline, skin, inside).WithAlpha(covers(outside)));
    }
  }
  return picture;
}

}  // namespace

SceneObject& AddPointingHand(SceneObject& parent) {
  constexpr float scale = 0.6f, tilt = 28, inFront = -11;  // of all lines
  SceneObject& hand = parent.GetApp().CreateObject("Picture", &parent);
  Quaternion turn = AngleAxis(tilt, Forward);
  hand.SetLocalRotation(turn);
  // In the picture the fingertip lies at -middle from the center. Moving the quad by the turned
  // and scaled middle cancels that, so the tip stays put when scale or tilt change.
  hand.SetLocalPosition(turn * Vec3(middle * scale, 0) + Forward * inFront);
  hand.SetLocalScale(Vec3(size * scale));
  hand.AddComponent<MeshRenderer>([](MeshRenderer& renderer) {
    auto material = std::make_shared<Material>("Unlit/Transparent");
    material->SetMainTexture(std::make_shared<Texture>(DrawHand(256), "Hand"));
    renderer.mesh = Shapes::Quad();
    renderer.materials = {material};
  });
  return hand;
}

}  // namespace Mokura::Games
