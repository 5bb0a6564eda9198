#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/Icon.h"
#include "engine/ui/Sprite.h"

namespace Engine {

enum class ImageType {
  Simple,
  Sliced,  // the sprite's border keeps its size
  Tiled,   // repeated
  Filled,  // only `fillAmount` of it is there
};
enum class FillMethod { Horizontal, Vertical, Radial };

struct ImageSettings {
  SpritePtr sprite;        // none: plain colour
  Icon icon = Icon::None;  // in place of a sprite
  ImageType type = ImageType::Simple;
  bool preserveAspect = false;
  FillMethod fillMethod = FillMethod::Horizontal;
  float fillAmount = 1;
  bool isFillReversed = false;  // from the right, from the top, or against the clock
  bool operator==(const ImageSettings&) const = default;
};

// A picture, a symbol or a plain colour.
class Image : public Graphic, public Watched<ImageSettings> {
 public:
  SizeWish WidthWish() const override;
  SizeWish HeightWish(float width) const override;
  void Draw(UIPainter& painter, Rect area) const override;

 protected:
  Change TakeOwnChange() override;
  void DrawPicture(UIPainter& painter, Rect area, float radius, float border) const;

 private:
  Rect Fitted(Rect area) const;
  void DrawSliced(UIPainter& painter, Rect area) const;
  void DrawTiled(UIPainter& painter, Rect area) const;
  Vec2 seenSize_{0};
};

struct RoundedRectSettings {
  float radius = 10;
  float borderWidth = 0;         // only a frame of that width; 0: filled
  Color outline = Color::Clear;  // a fine line around a filled one
  float shadow = 0;              // the width of a soft shadow below it
  Color ring = Color::Clear;     // around it, at a little distance: the focus
  bool operator==(const RoundedRectSettings&) const = default;
};

// An image with round corners: panels, buttons, frames, portraits. Sharp at every size.
class RoundedRect final : public Image, public RoundedRectSettings {
 public:
  void Draw(UIPainter& painter, Rect area) const override;

 protected:
  Change TakeOwnChange() override;

 private:
  RoundedRectSettings seen_;
};

struct RawImageSettings {
  TexturePtr texture;
  Rect part{0, 0, 1, 1};
  bool operator==(const RawImageSettings&) const = default;
};

// A texture as it is: camera pictures, videos.
class RawImage final : public Graphic, public Watched<RawImageSettings> {
 public:
  void Draw(UIPainter& painter, Rect area) const override;

 protected:
  Change TakeOwnChange() override { return {TakeEdits(), false}; }
};

}  // namespace Engine
