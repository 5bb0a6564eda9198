/*
 * Renders what an AR camera would photograph of flat pictures standing in space, by sending rays
 * through the lens and taking the colour of the nearest sheet. A picture becomes a sheet with a
 * size and a pose, and a list of sheets becomes a snapshot that carries the lens it was taken
 * with. The same input gives the same pixels.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <random>
#include <vector>

#include "engine/ar/ARDevice.h"

namespace Engine {

// Something flat before the camera; its pose is that of a TrackedImage.
struct Sheet {
  Picture picture;
  float width = 0.2f;  // metres
  ARPose pose;
};

// A sheet as the camera sees it from `distance` when it looks at its middle: turned first, then tilted back.
inline Sheet Before(Picture picture, float distance, float tilt = 0, float turn = 0, float width = 0.2f) {
  // The right factor of the product acts first, so the turn about z comes before the tilt about x.
  return {std::move(picture), width, {{0, 0, distance}, FromEuler({tilt, 0, 0}) * FromEuler({0, 0, turn})}};
}

// With a focal length of 1000, a sheet 0.2 m wide is 200 pixels wide at a distance of 1 m.
inline const ARLens ViewLens{{1280, 720}, Vec2(1000), {640, 360}};

// What a camera sees that looks along z from the origin. `light` darkens it as a dim room does.
inline ARSnapshot Photograph(const std::vector<Sheet>& sheets, float light = 1) {
  // What the rays need of a sheet, worked out once. `back` turns directions into the sheet's own
  // space, where it lies in the plane z = 0 around the origin, and `eye` is the camera's place
  // there. `sheet` points into the caller's list.
  struct Seen {
    const Sheet* sheet;
    std::vector<Picture> levels;  // each half as large as the one before
    Quaternion back;
    Vec3 eye;
  };
  std::vector<Seen> all;
  for (const Sheet& sheet : sheets) {
    Seen seen{&sheet, {sheet.picture}, glm::conjugate(sheet.pose.rotation), Zero};
    seen.eye = seen.back * -sheet.pose.position;
    // Halves until the shorter side is 8 or less: 64 x 48 is followed by 32 x 24, 16 x 12 and 8 x
    // 6.
    while (std::min(seen.levels.back().width, seen.levels.back().height) > 8) {
      const Picture& last = seen.levels.back();
      seen.levels.push_back(Resized(last, last.width / 2, last.height / 2));
    }
    all.push_back(std::move(seen));
  }
  ARSnapshot snapshot{Picture(int(ViewLens.size.x), int(ViewLens.size.y)), ViewLens, {}};
  constexpr int samples = 2;  // along a pixel's edge
  for (int y = 0; y < snapshot.picture.height; ++y) {
    uint8_t* row = snapshot.picture.Row(y);
    for (int x = 0; x < snapshot.picture.width; ++x, row += 4) {
      Vec3 sum(0);
      for (int i = 0; i < samples * samples; ++i) {
        Vec2 place(float(x) + (float(i % samples) + 0.5f) / samples,
                   float(y) + (float(i / samples) + 0.5f) / samples);
        // A ray that meets no sheet keeps this grey.
        Vec3 direction = ViewLens.ToDirection(place), color(170);
        float nearest = INFINITY;
        for (const Seen& seen : all) {
          Vec3 along = seen.back * direction;
          float distance = -seen.eye.z / along.z;
          // Negated so that NaN is skipped too, which 0 / 0 gives for a ray within the sheet's
          // plane. Sheets behind the camera have a negative distance.
          if (!(distance > 0 && distance < nearest)) continue;
          float pixels = float(seen.levels[0].width) / seen.sheet->width;  // for each metre
          Vec2 at = Vec2(seen.eye + along * distance) * pixels +
                    Vec2(seen.levels[0].width, seen.levels[0].height) * 0.5f;
          if (at.x < 0 || at.y < 0 || at.x >= float(seen.levels[0].width) ||
              at.y >= float(seen.levels[0].height)) {
            continue;
          }
          // Set only after the test of the borders, or a near sheet would hide a farther one even
          // where the ray passes beside it.
          nearest = distance;
          // How many of the picture's pixels lie between two samples. At 5000 pixels a metre and a
          // distance of 1 m it is 5000 / 1000 / 2 = 2.5; its logarithm 1.32 plus 0.5 selects level
          // 1, which keeps fine detail from flickering.
          float each = pixels * distance / ViewLens.focalLength.x / samples;
          auto level = size_t(std::clamp(std::log2(each) + 0.5f, 0.0f, float(seen.levels.size() - 1)));
          const Picture& picture = seen.levels[level];
          at *= Vec2(picture.width, picture.height) / Vec2(seen.levels[0].width, seen.levels[0].height);
          const uint8_t* pixel = picture.Row(std::min(int(at.y), picture.height - 1)) +
                                 4 * std::min(int(at.x), picture.width - 1);
          color = {pixel[0], pixel[1], pixel[2]};
        }
        sum += color;
      }
      // `light` must not be above 1, or bright colours no longer fit into a byte.
      sum *= light / float(samples * samples);
      for (int i = 0; i < 3; ++i) row[i] = uint8_t(sum[i]);
      row[3] = 255;
    }
  }
  return snapshot;
}

// Boards of all lengths with their grain.
inline Picture MakeBoards(uint32_t seed, int size = 1400) {
  std::mt19937 dice(seed);
  Picture floor(size, size);
  constexpr int width = 46;
  for (int left = 0; left < size; left += width) {
    // Each column starts up to 299 pixels above the edge, so the joints don't line up. Boards are
    // 180 to 499 long, and one that ends above the edge draws nothing.
    for (int end = -int(dice() % 300), start = end; end < size; start = end) {
      end += 180 + int(dice() % 320);
      float shade = 0.35f + float(dice() % 100) / 300.0f, wave = float(dice() % 100);
      for (int y = std::max(start, 0); y < std::min(end, size); ++y) {
        for (int x = left; x < std::min(left + width, size); ++x) {
          float grain = 0.05f * std::sin(wave + float(x) * 0.9f + 2.5f * std::sin(float(y) * 0.02f + wave));
          // Two dark pixels at the left and the start of each board are the gaps between them.
          float light = x - left < 2 || y - start < 2 ? 0.12f : shade + grain;
          floor.Set(x, y, {light, light * 0.75f, light * 0.5f});
        }
      }
    }
  }
  return floor;
}

}  // namespace Engine
