/*
 * Fills, reads, resizes and crops pictures of four bytes a pixel, with the rows counted from the
 * bottom. Resized works out the shares for columns and rows once, adds up the source rows for each
 * target row in a line of sums, and then combines that line's columns. The sums stay weighted by
 * alpha until WritePixel divides it out.
 */
#include "engine/images/Picture.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

// Without the clamp, values beyond 0 to 1 would not fit the byte. 0.5 becomes 128.
uint8_t ToByte(float value) { return uint8_t(std::lround(Clamp01(value) * 255)); }

// The source rows or columns that make up one pixel of the result, with their shares.
struct Window {
  int first;
  std::vector<float> shares;  // together 1
};

// A triangle around each target pixel: linear between pixels when enlarging, wide enough to count every
// source pixel when reducing.
std::vector<Window> WindowsFor(int sourceSize, int targetSize) {
  // From 4 pixels to 2, step and reach are 2 and the first center is 0.5. Pixels -1 to 2 weigh
  // 0.25, 0.75, 0.75 and 0.25; -1 counts as 0, so the shares are 0.5, 0.375 and 0.125.
  double step = double(sourceSize) / targetSize;
  double reach = std::max(step, 1.0);
  std::vector<Window> windows(targetSize);
  for (int i = 0; i < targetSize; ++i) {
    double center = (i + 0.5) * step - 0.5;
    // Both ends lie strictly inside the triangle, so no weight is zero or negative.
    int first = int(std::floor(center - reach)) + 1;
    int last = int(std::ceil(center + reach)) - 1;
    Window& window = windows[i];
    window.first = std::clamp(first, 0, sourceSize - 1);
    window.shares.resize(std::clamp(last, 0, sourceSize - 1) - window.first + 1);
    double total = 0;
    for (int at = first; at <= last; ++at) total += 1 - std::abs(at - center) / reach;
    for (int at = first; at <= last; ++at) {  // what lies outside counts as the pixel at the edge
      int inside = std::clamp(at, 0, sourceSize - 1) - window.first;
      window.shares[inside] += float((1 - std::abs(at - center) / reach) / total);
    }
  }
  return windows;
}

// Colours are weighted by their alpha, so that what hides in clear pixels doesn't tint the edges.
void AddRow(std::vector<Vec4>& sum, const uint8_t* row, float share) {
  for (Vec4& pixel : sum) {
    // Opaque red and clear blue in equal shares give pure red with alpha 128, not purple.
    float alpha = row[3] * share;
    pixel += Vec4(row[0] * alpha, row[1] * alpha, row[2] * alpha, alpha);
    row += 4;
  }
}

void WritePixel(uint8_t* target, Vec4 sum) {
  // A fully clear pixel has no colour to divide out; the target keeps its bytes.
  if (sum.w <= 0) return;
  for (int channel = 0; channel < 3; ++channel) {
    target[channel] = uint8_t(std::min(sum[channel] / sum.w + 0.5f, 255.0f));
  }
  target[3] = uint8_t(std::min(sum.w + 0.5f, 255.0f));
}

}  // namespace

Picture::Picture(int width, int height, Color fill)
    : width(width), height(height), pixels(size_t(width) * height * 4) {
  if (fill == Color::Clear || pixels.empty()) return;
  Set(0, 0, fill);
  // The filled part doubles each round: 12 bytes are filled up to 4, 8 and 12. The last copy takes
  // only what is left.
  for (size_t done = 4; done < pixels.size(); done *= 2) {
    std::copy_n(pixels.begin(), std::min(done, pixels.size() - done), pixels.begin() + done);
  }
}

Color Picture::At(int x, int y) const {
  const uint8_t* pixel = Row(y) + size_t(x) * 4;
  return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

// As in At, x and y must lie inside the picture.
void Picture::Set(int x, int y, Color color) {
  uint8_t* pixel = Row(y) + size_t(x) * 4;
  pixel[0] = ToByte(color.r);
  pixel[1] = ToByte(color.g);
  pixel[2] = ToByte(color.b);
  pixel[3] = ToByte(color.a);
}

Picture Resized(const Picture& picture, int width, int height) {
  if (picture.IsEmpty() || width <= 0 || height <= 0) return {};
  if (width == picture.width && height == picture.height) return picture;

  Picture result(width, height);
  auto columns = WindowsFor(picture.width, width);
  auto rows = WindowsFor(picture.height, height);
  std::vector<Vec4> line(picture.width);
  for (int y = 0; y < height; ++y) {
    std::fill(line.begin(), line.end(), Vec4(0));
    for (size_t i = 0; i < rows[y].shares.size(); ++i) {
      AddRow(line, picture.Row(rows[y].first + int(i)), rows[y].shares[i]);
    }
    for (int x = 0; x < width; ++x) {
      Vec4 sum(0);
      for (size_t i = 0; i < columns[x].shares.size(); ++i) {
        // The sums already carry their alpha, so columns can be added without dividing in between.
        sum += line[columns[x].first + i] * columns[x].shares[i];
      }
      WritePixel(result.Row(y) + size_t(x) * 4, sum);
    }
  }
  return result;
}

Picture Cropped(const Picture& picture, int x, int y, int width, int height) {
  int left = std::clamp(x, 0, picture.width), bottom = std::clamp(y, 0, picture.height);
  // Added in 64 bits, since `x + width` may overflow. With x = -10 and width 30, columns 0 to 19
  // remain; a negative width ends at `left` and gives an empty picture.
  int right = int(std::clamp<int64_t>(int64_t(x) + width, left, picture.width));
  int top = int(std::clamp<int64_t>(int64_t(y) + height, bottom, picture.height));
  if (left == right || bottom == top) return {};

  Picture result(right - left, top - bottom);
  for (int row = bottom; row < top; ++row) {
    const uint8_t* from = picture.Row(row) + size_t(left) * 4;
    std::copy_n(from, size_t(result.width) * 4, result.Row(row - bottom));
  }
  return result;
}

}  // namespace Engine
