/*
 * Draws a texture of one by two pixels and gives it to the image as its sprite.
 */
#include "ui/resting/GradientColor.h"

namespace Mokura {

void GradientColor::OnFirstFrame() {
  SetColor({36 / 255.0f, 185 / 255.0f, 225 / 255.0f}, {113 / 255.0f, 102 / 255.0f, 196 / 255.0f});
}

void GradientColor::SetColor(Color color1, Color color2) {
  Picture picture(1, 2);
  picture.Set(0, 0, color2);
  // This row is the midpoint, not color1 itself: the first frame's reds of 36 and 113 give 74.5 of
  // 255.
  picture.Set(0, 1, Lerp(color2, color1, 0.5f));
  auto texture = std::make_shared<Texture>(std::move(picture), "Gradient");
  texture->wrap = TextureWrap::Clamp;
  GetComponent<Image>()->sprite = MakeSprite(std::move(texture));
}

}  // namespace Mokura
