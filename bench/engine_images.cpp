/*
 * Measures encoding, decoding and resizing pictures. Photo makes the same artificial picture for a
 * given size each time, and every benchmark prepares its input before the loop, so only the named
 * operation is timed.
 */
#include <benchmark/benchmark.h>

#include "engine/images/Picture.h"

using namespace Engine;

// A photo's size and something to compress: a soft gradient with grain.
static Picture Photo(int width, int height) {
  Picture picture(width, height);
  uint32_t noise = 1;
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      // Unsigned arithmetic wraps at 32 bits, which this generator relies on. With the fixed
      // start, the grain is the same in each run.
      noise = noise * 1664525 + 1013904223;
      // The top four bits give 0 to 15, so the grain adds at most 15 / 255, about 0.06: enough to
      // disturb the gradient without hiding it.
      float grain = float(noise >> 28) / 255;
      picture.Set(x, y, {float(x) / width + grain, float(y) / height, 0.5f + grain});
    }
  }
  return picture;
}

static void EncodePngOfOneMegapixel(benchmark::State& state) {
  Picture picture = Photo(1024, 1024);
  for (auto _ : state) benchmark::DoNotOptimize(EncodePng(picture));
}
BENCHMARK(EncodePngOfOneMegapixel)->Unit(benchmark::kMillisecond);

static void DecodePngOfOneMegapixel(benchmark::State& state) {
  Bytes file = EncodePng(Photo(1024, 1024));
  for (auto _ : state) benchmark::DoNotOptimize(DecodePicture(file).Ok());
}
BENCHMARK(DecodePngOfOneMegapixel)->Unit(benchmark::kMillisecond);

static void DecodeJpegOf12Megapixels(benchmark::State& state) {
  Bytes file = EncodeJpeg(Photo(4000, 3000), 90);
  for (auto _ : state) benchmark::DoNotOptimize(DecodePicture(file).Ok());
}
BENCHMARK(DecodeJpegOf12Megapixels)->Unit(benchmark::kMillisecond);

static void Resize12MegapixelsTo1024(benchmark::State& state) {
  Picture picture = Photo(4000, 3000);
  for (auto _ : state) benchmark::DoNotOptimize(Resized(picture, 1024, 768));
}
BENCHMARK(Resize12MegapixelsTo1024)->Unit(benchmark::kMillisecond);
