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

Result<Picture> MakeQRCode(const std::string& text) {
  if (text.empty()) return Failure{"a QR code needs a text"};
  // Of ZXing's levels. Medium, so that it stays coarse enough to read from afar; but the smallest codes lack
  // the mark by which they are read from the side, and more correction makes them larger.
  constexpr int mediumCorrection = 2, mostCorrection = 8, smallest = 21;
  try {
    ZXing::BitMatrix modules;
    for (int level = mediumCorrection; level <= mostCorrection && modules.width() <= smallest; level += 3) {
      modules = ZXing::MultiFormatWriter(ZXing::BarcodeFormat::QRCode)
                    .setEncoding(ZXing::CharacterSet::UTF8)
                    .setEccLevel(level)
                    .setMargin(0)
                    .encode(text, 0, 0);
    }
    Picture picture(modules.width(), modules.height(), Color::White);
    for (int y = 0; y < picture.height; ++y) {
      for (int x = 0; x < picture.width; ++x) {
        if (modules.get(x, y)) picture.Set(x, picture.height - 1 - y, Color::Black);
      }
    }
    return picture;
  } catch (const std::exception& failure) {
    return Failure{failure.what()};
  }
}

}  // namespace Engine
