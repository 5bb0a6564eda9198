#include "Prints.h"

#include <array>

#include "Paints.h"
#include "engine/ui/Widgets.h"

using namespace Engine;

namespace Mokura {

namespace {

constexpr int tiles = 18;     // along an edge
constexpr int sampling = 3;   // points along a pixel's edge, for soft edges
constexpr float margin = 16;  // around the view, pixels
constexpr float frame = (Print::edge - Print::viewWidth) / 2 - margin;  // of the mosaic
constexpr float caption = Print::edge - 2 * frame - margin - Print::viewHeight;

uint32_t Mixed(uint32_t x, uint32_t y, uint32_t seed) {
  uint32_t value = x * 374761393u + y * 668265263u + seed * 2246822519u;
  value = (value ^ value >> 13) * 1274126177u;
  return value ^ value >> 16;
}

// The shapes of a tile, from (0, 0) to (1, 1).
bool IsInShape(uint32_t kind, Vec2 at) {
  Vec2 middle = at - 0.5f;
  switch (kind) {
    case 0:
      return at.x + at.y < 1;  // half of it
    case 1:
      return glm::length(at) < 1;  // a quarter of a disc
    case 2:
      return glm::length(middle) < 0.36f;  // a disc
    case 3:
      return std::abs(middle.x) + std::abs(middle.y) < 0.46f;  // a diamond
    case 4:
      return glm::length(at) < 0.9f && glm::length(at) > 0.45f;  // a bow
    case 5:
      return std::abs(middle.x) < 0.14f || std::abs(middle.y) < 0.14f;  // a cross
    default:
      return int(at.x * 3 + at.y * 3) % 2 == 0;  // stripes
  }
}

class Mosaic {
 public:
  Mosaic(int ground, int accent, uint32_t seed)
      : colors_{Rgb(ground), Rgb(accent), Rgb(0xFAF6EE), Rgb(0x1F3350), Rgb(0xF7C765)}, seed_(seed) {}

  Color At(Vec2 place) const {  // in tiles
    Vec2 cell = glm::floor(place), at = place - cell;
    uint32_t chance = Mixed(uint32_t(cell.x), uint32_t(cell.y), seed_);
    if (chance & 1) at = {at.y, 1 - at.x};
    if (chance & 2) at = Vec2(1) - at;
    size_t below = (chance >> 8) % colors_.size();
    size_t above = (below + 1 + (chance >> 16) % (colors_.size() - 1)) % colors_.size();
    return colors_[IsInShape((chance >> 4) % 7, at) ? above : below];
  }

 private:
  std::array<Color, 5> colors_;
  uint32_t seed_;
};

Picture DrawMosaic(const Mosaic& mosaic) {
  Picture picture(Print::edge, Print::edge);
  constexpr float scale = float(tiles) / (Print::edge * sampling);
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      Vec3 sum(0);
      for (int i = 0; i < sampling * sampling; ++i) {
        Vec2 point(x * sampling + i % sampling + 0.5f, y * sampling + i / sampling + 0.5f);
        Color color = mosaic.At(point * scale);
        sum += Vec3(color.r, color.g, color.b);
      }
      sum /= float(sampling * sampling);
      picture.Set(x, y, {sum.x, sum.y, sum.z});
    }
  }
  return picture;
}

Label& AddLine(Parent parent, const std::string& text, const char* font, float size, Color color) {
  Label& label = AddLabel(parent, text);
  label.font = font;
  label.size = size;
  label.color = color;
  label.alignment = TextAlignment::Center;
  return label;
}

}  // namespace

Picture Print::Draw(const std::string& resources) const {
  Studio studio(resources, edge, edge);
  SceneObject& sheet = studio.camera.GetApp().CreateObject("Print");
  Canvas& canvas = AddCanvas(sheet);
  sheet.GetOrAddComponent<CanvasScaler>().scaleMode = CanvasScaleMode::ConstantPixelSize;
  auto& mosaic = AddElement(canvas, "Mosaic").Fill().Owner().AddComponent<RawImage>();
  mosaic.texture = std::make_shared<Texture>(DrawMosaic(Mosaic(ground, accent, pattern)), "Mosaic");

  auto& card = AddElement(canvas, "Card").Fill(frame).Owner().AddComponent<RoundedRect>();
  card.color = Rgb(0xFAF6EE);
  card.radius = 36;
  card.shadow = 24;
  auto& window = AddPicture(card, MakeSprite(std::make_shared<Texture>(view, "View")), 24);
  window.Frame().Fill({margin, margin, margin, caption});
  AddLine(card, title, "Bangers-Regular", 76, Rgb(accent)).Frame().Dock(Edge::Bottom, 96, {0, 0, 0, 48});
  AddLine(card, line, "Nunito Sans SemiBold", 25, Rgb(0x1F3350))
      .Frame()
      .Dock(Edge::Bottom, 34, {0, 0, 0, 18});
  return studio.Draw();
}

}  // namespace Mokura
