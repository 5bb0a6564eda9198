#include "engine/codes/QRCode.h"

#define ZX_USE_UTF8
#include <ZXing/BitMatrix.h>
#include <ZXing/MultiFormatWriter.h>
#include <ZXing/ReadBarcode.h>

#include <stdexcept>

namespace Engine {

std::vector<SeenCode> ReadQRCodes(const Picture& picture) {
  if (picture.IsEmpty()) return {};
  // From its top row downwards.
  ZXing::ImageView view(picture.Row(picture.height - 1), picture.width, picture.height,
                        ZXing::ImageFormat::RGBX, -picture.width * 4);
  auto hints = ZXing::DecodeHints().setFormats(ZXing::BarcodeFormat::QRCode);
  std::vector<SeenCode> codes;
  for (const ZXing::Result& result : ZXing::ReadBarcodes(view, hints)) {
    if (!result.isValid()) continue;
    SeenCode& code = codes.emplace_back();
    code.text = result.text();
    for (size_t i = 0; i < 4; ++i) {
      ZXing::PointI corner = result.position()[int(i)];
      code.corners[i] = {corner.x, picture.height - corner.y};
    }
  }
  return codes;
}

Result<Picture> MakeQRCode(const std::string& text, int size) {
  if (text.empty()) return Failure{"a QR code needs a text"};
  constexpr int quietZone = 2, mostCorrection = 8;  // of ZXing's levels 0 to 8
  try {
    auto writer = ZXing::MultiFormatWriter(ZXing::BarcodeFormat::QRCode)
                      .setEncoding(ZXing::CharacterSet::UTF8)
                      .setEccLevel(mostCorrection)
                      .setMargin(quietZone);
    ZXing::BitMatrix modules = writer.encode(text, size, size);
    Picture picture(size, size, Color::White);
    for (int y = 0; y < size; ++y) {
      for (int x = 0; x < size; ++x) {
        if (modules.get(x, y)) picture.Set(x, size - 1 - y, Color::Black);
      }
    }
    return picture;
  } catch (const std::exception& failure) {
    return Failure{failure.what()};
  }
}

}  // namespace Engine
