/*
 * Turns a letter's strokes into the objects that tracing needs: a picture, one TracingPart for
 * each stroke, numbered checkpoints, and spheres along the smooth path for the finger to touch.
 * Depth decides what a finger meets: checkpoints lie before the letter, and the letter before the
 * page's background. Tags tell these apart. Letters and round dots are handed over inactive, so
 * the caller has to switch them on.
 */
#include "games/letters/LetterBuilder.h"

#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/text/TextRenderer.h"
#include "games/letters/TracingHandler.h"

namespace Mokura::Games {

namespace {

// Away from the camera. The finger meets the nearest first.
constexpr float numberDepth = 6, dotDepth = 6.5f, pointDepth = 8, letterDepth = 11, pictureDepth = 12,
                backgroundDepth = 14;
// Has to equal the height that DrawLetter maps onto its pixels. With another value the picture
// would no longer lie under its checkpoints and touch areas.
constexpr float pictureSize = 8.2f;
// A child's finger may stray a little.
constexpr float letterReach = 0.62f, pointReach = 0.6f;
constexpr Color letterColor{0.8f, 0.85f, 0.92f}, pointColor{1, 1, 1};

MaterialPtr Flat(Color color, TexturePtr texture = nullptr) {
  auto material = std::make_shared<Material>("Unlit/Transparent");
  material->SetColor(color);
  material->SetMainTexture(std::move(texture));
  return material;
}

void AddTouchArea(SceneObject& letter, const char* tag, Vec2 place, float depth, float reach) {
  SceneObject& area = letter.GetApp().CreateObject(tag, &letter);
  area.SetTag(tag);
  area.SetLocalPosition({place, depth});
  // The sphere reaches towards the camera too: a checkpoint at depth 8 begins at 7.4, a part of
  // the letter at 11 begins at 10.38, so the checkpoint still comes first.
  area.AddComponent<SphereCollider>().radius = reach;
}

void AddCheckpoint(SceneObject& letter, Vec2 place, int number, bool isDot) {
  AddTouchArea(letter, TracingTags::Point, place, pointDepth, pointReach);
  // The touch area just made is the letter's last child, so no other child may be created between
  // these two lines.
  SceneObject& point = *letter.Children().back();
  auto& checkpoint = point.AddComponent<TracingPoint>();
  checkpoint.index = number;
  // A stroke of a single point has no way to follow, so touching it has to be enough.
  checkpoint.single_touch = isDot;

  SceneObject& dot = AddRoundDot(letter, "Dot", 0.56f, pointColor);
  dot.SetLocalPosition({place, dotDepth});
  // AddRoundDot returns its dots inactive; this one belongs to the letter and shows together with
  // it.
  dot.SetActive(true);
  SceneObject& label = letter.GetApp().CreateObject("Number", &letter);
  label.SetLocalPosition({place, numberDepth});
  label.SetLocalScale(Vec3(0.42f));
  auto& text = label.AddComponent<TextRenderer>();
  text.Show(std::to_string(number), {.font = "Nunito Sans ExtraBold", .depth = 0.01f});
  // Both material slots share one material, so the whole number has one color.
  text.materials.assign(2, Flat({0.2f, 0.3f, 0.5f}));
}

void AddPicture(SceneObject& letter, const LetterShape& shape) {
  SceneObject& picture = letter.GetApp().CreateObject("Picture", &letter);
  picture.SetLocalPosition({0, 0, pictureDepth});
  picture.SetLocalScale(Vec3(pictureSize));
  picture.AddComponent<MeshRenderer>([&](MeshRenderer& renderer) {
    renderer.mesh = Shapes::Quad();
    // The drawn letter is white, and the material gives it its color. At 512 pixels for 8.2 units,
    // a unit gets about 62 pixels.
    renderer.materials = {Flat(letterColor, std::make_shared<Texture>(DrawLetter(shape, 512), shape.name))};
  });
}

}  // namespace

SceneObject& AddLetter(SceneObject& page, const LetterShape& shape) {
  SceneObject& letter = page.GetApp().CreateObject(shape.name, &page);
  AddPicture(letter, shape);
  // Counts on through all strokes. The A has five points and then two, so its parts hold 1 to 5
  // and 6 to 7, and no number appears twice in a letter.
  int number = 0;
  for (const LetterStroke& stroke : shape.strokes) {
    auto& part = letter.AddComponent<TracingPart>();
    part.priority = stroke.priority;
    for (Vec2 point : stroke.points) {
      part.order.push_back(++number);
      AddCheckpoint(letter, point, number, stroke.IsDot());
    }
    // These spheres follow the smooth path instead of the checkpoints, because the straight line
    // between two checkpoints can leave the drawn curve.
    for (Vec2 place : stroke.Path()) {
      AddTouchArea(letter, TracingTags::Letter, place, letterDepth, letterReach);
    }
  }
  // The letters of a page share one origin and would cover each other if they began active.
  letter.SetActive(false);
  return letter;
}

void AddPageBackground(SceneObject& page) {
  SceneObject& background = page.GetApp().CreateObject(TracingTags::Background, &page);
  background.SetTag(TracingTags::Background);
  background.SetLocalPosition({0, 0, backgroundDepth});
  background.AddComponent<BoxCollider>().size = {100, 100, 0.1f};
}

SceneObject& AddRoundDot(SceneObject& parent, const char* name, float size, Color color) {
  // Drawn at the first call and shared by all dots after that. It is white, so that each dot's
  // material can color it.
  static const TexturePtr disc = [] {
    constexpr int pixels = 64;
    Picture picture(pixels, pixels, Color::White);
    for (int y = 0; y < pixels; ++y) {
      for (int x = 0; x < pixels; ++x) {
        // Distance to the rim in pixels, which becomes the opacity: a pixel 31.5 from the middle
        // gets 32 - 31.5 = 0.5, and those further in than 31 are full.
        float inside = pixels / 2 - glm::distance(Vec2(x, y) + 0.5f, Vec2(pixels / 2));
        picture.Set(x, y, Color::White.WithAlpha(Clamp01(inside)));
      }
    }
    return std::make_shared<Texture>(std::move(picture), "Disc");
  }();
  SceneObject& dot = parent.GetApp().CreateObject(name, &parent);
  dot.SetLocalScale(Vec3(size));
  dot.AddComponent<MeshRenderer>([&](MeshRenderer& renderer) {
    renderer.mesh = Shapes::Quad();
    renderer.materials = {Flat(color, disc)};
  });
  dot.SetActive(false);
  return dot;
}

}  // namespace Mokura::Games
