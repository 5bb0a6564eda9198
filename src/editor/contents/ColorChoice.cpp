/*
 * Builds a row of round colour buttons and rings the current one. A click just raises Chosen; the
 * ring stays where it is until the listener calls Show.
 */
#include "editor/contents/ColorChoice.h"

namespace Mokura::Editor {

void ColorChoice::Show(Color color) {
  // Compared by their HtmlRgb text. Without a match every ring goes off.
  for (Swatch& swatch : swatches_) swatch.mark->SetActive(HtmlRgb(swatch.color) == HtmlRgb(color));
}

ColorChoice& AddColorChoice(Parent parent, std::span<const Color> colors) {
  // The ring reaches (38 - 30) / 2 = 4 beyond the disc on each side and leaves 1 above and below
  // in the row.
  constexpr float discSize = 30, ringSize = 38, height = 40;
  GridLayout& row = AddGrid(parent, int(colors.size()), height, "Colors");
  row.spacing = {0, 0};
  auto& choice = row.Owner().AddComponent<ColorChoice>();
  for (const Color& color : colors) {
    // The whole cell takes the touch.
    SceneObject& cell = AddElement(row, "Color " + HtmlRgb(color)).Owner();
    cell.AddComponent<Image>().color = Color::Clear;
    auto addDisc = [&](const char* name, float size) -> RoundedRect& {
      auto& disc = AddElement(cell, name).Pin(Anchor::Center, Vec2(size)).Owner().AddComponent<RoundedRect>();
      disc.radius = size / 2;
      disc.catchesTouches = false;
      return disc;
    };
    RoundedRect& ring = addDisc("Mark", ringSize);
    ring.color = CurrentTheme().accent;
    ring.borderWidth = 2.5f;
    ring.Owner().SetActive(false);
    RoundedRect& disc = addDisc("Disc", discSize);
    disc.color = color;
    disc.outline = CurrentTheme().quietText.WithAlpha(0.35f);
    auto& button = cell.AddComponent<Button>();
    button.target = disc;
    // The colour is captured by value, since the span may be gone by the time of a click.
    button.Clicked.Subscribe(choice, [&choice, color] { choice.Chosen.Raise(color); });
    choice.swatches_.push_back({color, ring.Owner()});
  }
  return choice;
}

}  // namespace Mokura::Editor
