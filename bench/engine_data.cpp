/*
 * Measures writing records as JSON, reading them back, copying them deeply, and parsing the same
 * text into a plain tree without records. All four work on one list of about ten megabytes, built
 * on first use and then shared, so their times can be compared.
 */
#include <benchmark/benchmark.h>

#include "engine/data/Json.h"
#include "engine/data/Record.h"

using namespace Engine;

namespace {

struct Point {
  float x = 0, y = 0, z = 0;
  RECORD_FIELDS(x, y, z)
};
struct Placed {
  std::string name = "Globe", uid = "0f8fad5b-d9cb-469f-a165-70867728950e";
  Point position{0.125f, 1.7320508f, -3.5f}, rotation{0, 90, 0};
  bool hidden = false;
  int version = 1;
  RECORD_FIELDS(name, uid, position, rotation, hidden, version)
};
struct Text : Placed {
  // Contains letters beyond ASCII and quotation marks, so that writing and reading also meet
  // characters that need special care.
  std::string text = "Größe: 12 \"Zoll\"", color = "FFCC00";
  std::vector<std::string> scripts{"Main.lua"};
  RECORD_FIELDS_AFTER(Placed, text, color, scripts)
};
struct Tree {
  std::vector<std::shared_ptr<Text>> texts;
  RECORD_FIELDS(texts)
};

const Tree& TenMegabytes() {
  static const Tree tree = [] {
    Tree made;
    // One default record is written to learn its size: at 250 bytes, there would be 40,000 of
    // them. Commas and brackets come on top.
    size_t count = 10'000'000 / ToJson(Text()).size();
    // Each entry is an object of its own, not one shared pointer repeated.
    for (size_t i = 0; i < count; ++i) made.texts.push_back(std::make_shared<Text>());
    return made;
  }();
  return tree;
}

void WriteRecords(benchmark::State& state) {
  size_t bytes = 0;
  for (auto _ : state) bytes += ToJson(TenMegabytes()).size();
  state.SetBytesProcessed(bytes);
}
BENCHMARK(WriteRecords)->Unit(benchmark::kMillisecond);

void ReadRecords(benchmark::State& state) {
  std::string text = ToJson(TenMegabytes());
  for (auto _ : state) benchmark::DoNotOptimize(FromJson<Tree>(text));
  state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ReadRecords)->Unit(benchmark::kMillisecond);

// Copies the records themselves, with no JSON text made in this function.
void CopyRecords(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(DeepCopy(TenMegabytes()));
}
BENCHMARK(CopyRecords)->Unit(benchmark::kMillisecond);

void ReadTree(benchmark::State& state) {
  std::string text = ToJson(TenMegabytes());
  for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(text));
  state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ReadTree)->Unit(benchmark::kMillisecond);

}  // namespace
