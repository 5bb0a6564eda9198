#include "engine/codes/QRCode.h"

#define ZX_USE_UTF8
#include <ZXing/BitMatrix.h>
#include <ZXing/MultiFormatWriter.h>
#include <ZXing/ReadBarcode.h>

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <stdexcept>

namespace Engine {
namespace {

// From its top row downwards.
ZXing::ImageView ViewOf(const Picture& picture) {
  return {picture.Row(picture.height - 1), picture.width, picture.height, ZXing::ImageFormat::RGBX,
          -picture.width * 4};
}

// Nothing if the content of any code makes no sense: ZXing throws then, and the good ones are lost.
std::optional<ZXing::Results> TryToRead(const ZXing::ImageView& view) {
  try {
    return ZXing::ReadBarcodes(view, ZXing::DecodeHints().setFormats(ZXing::BarcodeFormat::QRCode));
  } catch (const std::logic_error&) {
    return std::nullopt;
  }
}

// ZXing doesn't say where the damaged code is: it fills the smallest part that can't be read.
void CoverDamagedCode(Picture& picture) {
  const ZXing::ImageView all = ViewOf(picture);
  int left = 0, top = 0, right = picture.width, bottom = picture.height;
  for (auto [edge, opposite] :
       {std::pair(&left, &right), {&right, &left}, {&top, &bottom}, {&bottom, &top}}) {
    for (int step = (*opposite - *edge) / 2; std::abs(step) > std::abs(*opposite - *edge) / 16; step /= 2) {
      *edge += step;
      if (TryToRead(all.cropped(left, top, right - left, bottom - top))) *edge -= step;
    }
  }
  for (int y = top; y < bottom; ++y) {
    std::fill_n(picture.Row(picture.height - 1 - y) + left * 4, (right - left) * 4, 255);
  }
}

ZXing::Results ReadAll(const Picture& picture) {
  constexpr int mostDamagedCodes = 3;  // each takes as long as several pictures
  std::optional<ZXing::Results> results = TryToRead(ViewOf(picture));
  if (results) return std::move(*results);
  Picture rest = picture;
  for (int i = 0; i < mostDamagedCodes && !results; ++i) {
    CoverDamagedCode(rest);
    results = TryToRead(ViewOf(rest));
  }
  return results.value_or(ZXing::Results());
}

}  // namespace

std::vector<SeenCode> ReadQRCodes(const Picture& picture) {
  if (picture.IsEmpty()) return {};
  std::vector<SeenCode> codes;
  for (const ZXing::Result& result : ReadAll(picture)) {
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
