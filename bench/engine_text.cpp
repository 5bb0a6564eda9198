/*
 * Compares laying out a text never seen before, asking again for one that is still held, and
 * turning a finished layout into vertices.
 */
#include <benchmark/benchmark.h>

#include "engine/text/TextLayout.h"

using namespace Engine;

namespace {

const char* Sentence = "Place your <b>first</b> object, then tap it to change how it looks";

void LayOutNewText(benchmark::State& state) {
  int number = 0;
  // The number makes each text a new one.
  for (auto _ : state)
    benchmark::DoNotOptimize(TextLayout::Of(Sentence + std::to_string(number++), {}, {200, 0}));
}
BENCHMARK(LayOutNewText);

void AskForKnownText(benchmark::State& state) {
  // Held through the loop, so the text stays known.
  auto kept = TextLayout::Of(Sentence, {}, {200, 0});
  for (auto _ : state) benchmark::DoNotOptimize(TextLayout::Of(Sentence, {}, {200, 0}));
}
BENCHMARK(AskForKnownText);

void FillList(benchmark::State& state) {
  auto layout = TextLayout::Of(Sentence, {}, {200, 0});
  OverlayList list;
  for (auto _ : state) {
    // Without clearing, the list would grow with each iteration.
    list.vertices.clear();
    list.indices.clear();
    list.batches.clear();
    layout->AppendTo(list, {});
  }
}
BENCHMARK(FillList);

}  // namespace
