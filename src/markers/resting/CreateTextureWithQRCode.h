#pragma once
#include <string>

#include "engine/ui/Image.h"
#include "markers/qr/QRMarkerDesign.h"

namespace Mokura::Markers {

// Puts a code with any text over a picture and keeps the result as "MokuraTempImage.jpg". Its object goes
// afterwards.
class CreateTextureWithQRCode final : public Component {
 public:
  Wired<QRMarkerDesign> design{"design"};

  // The result is also shown in `imageContainer`, if there is one.
  void CreateTexture(const std::string& tempIdProject, TexturePtr tempImage, RoundedRect* imageContainer);

 private:
  Routine Create(std::string text, Ref<RoundedRect> container);
};

// The template "QR/TextureWithQRCode".
void RegisterTextureWithQRCode(App& app);

}  // namespace Mokura::Markers
