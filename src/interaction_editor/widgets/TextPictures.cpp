/*
 * Draws two icons as pictures 64 pixels in size and registers them by name for use in texts.
 */
#include "interaction_editor/widgets/TextPictures.h"

#include "core/Engine.h"
#include "engine/text/RichText.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UIAtlas.h"

namespace Mokura::InteractionEditor {

void RegisterTextPictures() {
  struct TextPicture {
    const char* name;
    Icon icon;
    Color color;
  };
  constexpr int pixels = 64;
  // Texts give the box its colour.
  for (auto& [name, icon, color] : {TextPicture{"mokuraAtlas7/box", Icon::Cube, Color::White},
                                    {"mokuraAtlas10/tapIcon", Icon::Target, CurrentTheme().quietText}}) {
    // A registered name isn't drawn again, so its colour stays that of the theme at the first
    // call.
    if (TextSprites::Find(name)) continue;
    auto picture = DrawIcon(icon, pixels);
    for (int y = 0; y < picture.height; ++y) {
      for (int x = 0; x < picture.width; ++x) {
        // Of the drawn icon only the alpha is kept, which gives the shape; the colour is replaced.
        picture.Set(x, y, color.WithAlpha(picture.At(x, y).a));
      }
    }
    TextSprites::Register(name, std::move(picture));
  }
}

}  // namespace Mokura::InteractionEditor
