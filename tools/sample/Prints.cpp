/*
 * Draws a print as a small user interface: a mosaic over the full square, and on it a card with
 * the view and two lines of text. Draw sets up its own Studio on each call, adds the elements from
 * back to front and returns the finished picture. The constants below tie the card's size to that
 * of the view.
 */
#include "Prints.h"

#include "Paints.h"
#include "engine/images/Mosaic.h"
#include "engine/ui/Widgets.h"

using namespace Engine;

namespace Mokura {

namespace {

constexpr float margin = 16;                                            // around the view, pixels
// (1024 - 768) / 2 - 16 = 112, so the card is 1024 - 224 = 800 pixels wide.
constexpr float frame = (Print::edge - Print::viewWidth) / 2 - margin;  // of the mosaic
// The height left for the text below the view: 1024 - 224 - 16 - 634 = 150.
constexpr float caption = Print::edge - 2 * frame - margin - Print::viewHeight;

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
  // Keeps one unit of the layout at one pixel, which the constants above count on.
  sheet.GetOrAddComponent<CanvasScaler>().scaleMode = CanvasScaleMode::ConstantPixelSize;
  auto& mosaic = AddElement(canvas, "Mosaic").Fill().Owner().AddComponent<RawImage>();
  // Two colours vary from print to print, the other three are fixed. The first fixed one is also
  // that of the card, the second that of the small text.
  mosaic.texture = std::make_shared<Texture>(
      DrawMosaic(edge, {Rgb(ground), Rgb(accent), Rgb(0xFAF6EE), Rgb(0x1F3350), Rgb(0xF7C765)}, pattern),
      "Mosaic");

  auto& card = AddElement(canvas, "Card").Fill(frame).Owner().AddComponent<RoundedRect>();
  card.color = Rgb(0xFAF6EE);
  card.radius = 36;
  card.shadow = 24;
  auto& window = AddPicture(card, MakeSprite(std::make_shared<Texture>(view, "View")), 24);
  // Leaves 800 - 32 = 768 by 800 - 16 - 150 = 634 pixels, just the size of the view, so it isn't
  // stretched.
  window.Frame().Fill({margin, margin, margin, caption});
  AddLine(card, title, "Bangers-Regular", 76, Rgb(accent)).Frame().Dock(Edge::Bottom, 96, {0, 0, 0, 48});
  AddLine(card, line, "Nunito Sans SemiBold", 25, Rgb(0x1F3350))
      .Frame()
      .Dock(Edge::Bottom, 34, {0, 0, 0, 18});
  return studio.Draw();
}

}  // namespace Mokura
