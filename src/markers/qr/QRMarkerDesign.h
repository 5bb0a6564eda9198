#pragma once
#include "core/Engine.h"
#include "engine/base/Result.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"

namespace Mokura::Markers {

// What a printed marker looks like: a code on a card, on a plain ground or over a picture. It has a camera of
// its own and stands where no other one sees it.
class QRMarkerDesign final : public Component {
 public:
  // The code's part of the print's width, and then its middle is the print's.
  static constexpr float CodeShare = 0.54f;

  Wired<Camera> camera{"camera"};
  Wired<RawImage> code{"code"};
  Wired<RawImage> background{"background"};       // a picture that the code lies over, cut to a square
  Wired<SceneObject> card{"card"};                // around the code
  Wired<SceneObject> plainGround{"plainGround"};  // in place of the picture

  static QRMarkerDesign& Build(SceneObject& root);

  Result<void> SetCode(const std::string& text);
  void SetBackground(TexturePtr picture);  // null: plain

  // As of the last layout: wait for the end of the frame first.
  Picture Draw(int size);

 private:
  void PlaceCard(bool isOverPicture);
};

}  // namespace Mokura::Markers
