// What sounds and videos cost, whichever threads and processes decode them. The column "CPU" knows the main
// thread alone; "processor_ms" counts all.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>
#include <thread>

#include "engine/media/MediaDecoder.h"
#include "engine/storage/Files.h"
#include "support/MakeMedia.h"
#include "support/ProcessUsage.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

using namespace Engine;

namespace {

// One film has 5 * 30 = 150 pictures, the number that SecondOfFilm checks.
constexpr int FilmSeconds = 5, FrameRate = 30;
// Initializers of one file run from top to bottom, so the preparation is done before main starts
// and before any benchmark opens a file.
const bool isPrepared = (MediaFile::Prepare(), true);  // as by the app's window

// Patterns that pass at different speeds, under grain that never repeats.
void Paint(AVFrame& picture, int number) {
  // The seed is the picture's number, so the same number gives the same grain again, while the
  // state runs on through all rows and planes.
  auto random = uint32_t(number);
  for (int plane = 0; plane < 3; ++plane) {
    // The two colour planes have half the width and half the height of the brightness plane.
    int shrunk = plane ? 2 : 1;
    for (int y = 0; y < picture.height / shrunk; ++y) {
      // Rows are linesize bytes apart, which can be more than the width, so the step can't be
      // taken from the width.
      uint8_t* row = picture.data[plane] + ptrdiff_t(y) * picture.linesize[plane];
      // Bands of 90 brightness rows move at 1 to 5 pixels a picture: row 100 gives 1 + 100 / 90 %
      // 5 = 2, and row 450 is back at 1. Colour rows count double, so their bands lie at the same
      // height.
      int moved = number * (1 + y * shrunk / 90 % 5);
      for (int x = 0; x < picture.width / shrunk; ++x) {
        random = random * 1664525 + 1013904223;
        // The pattern adds 0 to 127 and the top three random bits add 0 to 7, so values stay
        // between 60 and 194 and never wrap around in a byte.
        row[x] = uint8_t(60 + ((x + moved) ^ y) % 128 + (random >> 29));
      }
    }
  }
}

// Makes a file on the first request and afterwards returns the path of the one that is there. Only
// the name is compared, so two recipes must not share a name. The folder is static because all
// benchmarks here use it until the program ends.
std::string Made(const std::string& name, const MediaRecipe& recipe) {
  static const TemporaryHome folder;
  std::string path = folder.Path() + "/" + name;
  if (!Files::Exists(path)) MediaMaker::Make(path, recipe);
  return path;
}

std::string Film(int height) {
  MediaRecipe recipe{.seconds = FilmSeconds, .soundCodec = AV_CODEC_ID_AAC, .tones = {441, 600}};
  recipe.pictureCodec = AV_CODEC_ID_H264;
  // Whole numbers: 720 gives 1280 and 1080 gives 1920.
  recipe.width = height * 16 / 9;
  recipe.height = height;
  recipe.frameRate = FrameRate;
  recipe.paint = Paint;
  recipe.adjust = [](AVCodecContext& codec) {
    // In bits a second, so 1280 x 720 gets 2,304,000 and 1920 x 1080 gets 5,184,000.
    codec.bit_rate = codec.height * codec.width * 5 / 2;
    // At most 60 pictures, or two seconds, from one key picture to the next; the jumps below aim
    // between two of them.
    codec.gop_size = 2 * FrameRate;
    codec.thread_count = 0;  // as many as there are processors
    av_opt_set(codec.priv_data, "preset", "veryfast", 0);
  };
  return Made(std::to_string(height) + ".mp4", recipe);
}

// Splits the path at its last slash: the folder is mounted as the root, and the rest, such as
// "/720.mp4", becomes the address on the server.
std::string Served(const std::string& path) {
  static TestServer server;
  server.set_mount_point("/", path.substr(0, path.rfind('/')));
  return server.At(path.substr(path.rfind('/')));
}

// The whole file is read before any timing. Openings share the bytes through the pointer, so no
// copy of them is measured.
std::shared_ptr<const Bytes> Sound(const std::string& name, AVCodecID codec, double seconds) {
  std::string path = Made(name, {.seconds = seconds, .soundCodec = codec, .tones = {441, 600}});
  return std::make_shared<const Bytes>(Files::Read(path).Take());
}
auto ShortSound() { return Sound("short.ogg", AV_CODEC_ID_VORBIS, 1); }
auto LongSound() { return Sound("long.mp3", AV_CODEC_ID_MP3, 180); }

std::unique_ptr<MediaFile> Open(std::shared_ptr<const Bytes> sound) {
  return MediaFile::Open(std::move(sound), MediaFile::Sound).Take();
}
std::unique_ptr<MediaFile> Open(const std::string& film) {
  // Stays false. It is static so that a reference to it remains valid as long as the returned file
  // may live.
  static const std::atomic<bool> isCancelled = false;
  return MediaFile::Open(film, MediaFile::Sound | MediaFile::Pictures, isCancelled).Take();
}

// None at the end.
template <class Kind>
std::optional<Kind> Next(MediaFile& file) {
  // Pieces of the other kind are taken and dropped, so their cost belongs to the result. The end
  // stops the loop too, and then get_if finds nothing.
  auto piece = file.Next();
  while (!std::holds_alternative<Kind>(piece) && !std::holds_alternative<MediaEnd>(piece))
    piece = file.Next();
  auto* found = std::get_if<Kind>(&piece);
  return found ? std::optional(std::move(*found)) : std::nullopt;
}
std::optional<Picture> NextPicture(MediaFile& file) {
  auto frame = Next<MediaFrame>(file);
  return frame ? std::optional(frame->ToPicture()) : std::nullopt;
}

// As sounds are loaded that play often.
std::optional<std::vector<int16_t>> WholeSound(MediaFile& file) {
  // Samples of all channels, rounded up by one frame: one second at 44,100 Hz in stereo gives
  // 44,101 * 2 = 88,202. Reserving them avoids moving the samples while they grow.
  auto expected = size_t(file.Length() * file.SampleRate() + 1) * size_t(file.Channels());
  std::vector<int16_t> samples;
  samples.reserve(expected);
  while (auto sound = Next<MediaSound>(file)) {
    samples.insert(samples.end(), sound->samples.begin(), sound->samples.end());
  }
  // Up to one percent may be missing, as lengths are not exact. With less there is no result, and
  // value() in Until throws.
  return samples.size() > expected * 0.99 ? std::optional(std::move(samples)) : std::nullopt;
}

// Replaces the library's own clock for this iteration, so it counts only with UseManualTime. The
// time is divided by "per", which turns a whole film into one second of it.
void Measure(benchmark::State& state, double per, auto work) {
  using Time = std::chrono::steady_clock;
  auto start = Time::now();
  work();
  state.SetIterationTime(std::chrono::duration<double>(Time::now() - start).count() / per);
}
void InMilliseconds(benchmark::internal::Benchmark* each) {
  each->UseManualTime()->Unit(benchmark::kMillisecond);
}

// From opening a file until that has come.
void Until(benchmark::State& state, const auto& media, auto take) {
  for (auto _ : state) {
    // Declared outside the measured work, so that closing the file isn't counted.
    std::unique_ptr<MediaFile> file;
    Measure(state, 1, [&] { benchmark::DoNotOptimize(take(*(file = Open(media))).value()); });
  }
}
// Benchmarks run in the order of registration, so this stays ahead of the others here, and its
// single iteration keeps the costs of a first time visible. Film(720) is evaluated on each run of
// the benchmark, but before its loop.
BENCHMARK_CAPTURE(Until, VeryFirstPicture, Film(720), NextPicture)->Iterations(1)->Apply(InMilliseconds);

void Memory(benchmark::State& state) {
  std::string film = Film(1080);
  // Has to follow Film, which may have just encoded the file.
  malloc_trim(0);  // what the encoders have left
  double most = 0;
  for (auto _ : state) {
    auto file = Open(film);
    for (int i = 0; auto picture = NextPicture(*file); ++i) {
      // Asks at every tenth picture, 15 times in a film of 150; a peak between two of them isn't
      // seen.
      if (i % 10 == 0) most = std::max(most, ProcessUsage::Now().megabytes);
    }
  }
  state.counters["megabytes"] = most;
}
BENCHMARK(Memory)->Iterations(1);  // its time says nothing

BENCHMARK_CAPTURE(Until, PictureOnDisk, Film(720), NextPicture)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(Until, PictureOnServer, Served(Film(720)), NextPicture)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(Until, SoundOnDisk, Film(720), Next<MediaSound>)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(Until, SoundOnServer, Served(Film(720)), Next<MediaSound>)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(Until, SoundInMemory, LongSound(), Next<MediaSound>)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(Until, WholeShortSound, ShortSound(), WholeSound)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(Until, WholeLongSound, LongSound(), WholeSound)->Apply(InMilliseconds);

// Several films at once, with all pictures in pixels.
void SecondOfFilm(benchmark::State& state, const std::string& film, int count) {
  // Each thread opens the film for itself. An exception that leaves a thread ends the program, so
  // a film with missing pictures can't give a result.
  auto play = [&] {
    auto file = Open(film);
    int pictures = 0;
    while (auto picture = NextPicture(*file)) pictures += !picture->IsEmpty();
    if (pictures != FilmSeconds * FrameRate) throw std::runtime_error("pictures are missing");
  };
  double before = ProcessUsage::Now().processorSeconds;
  for (auto _ : state) {
    Measure(state, FilmSeconds, [&] {
      // The threads are joined when the vector is destroyed at the end of this work, so the time
      // lasts until the slowest is done.
      std::vector<std::jthread> threads;
      for (int i = 0; i < count; ++i) threads.emplace_back(play);
    });
  }
  // For one second of film but for all "count" films together; the counter then divides by the
  // iterations.
  double used = (ProcessUsage::Now().processorSeconds - before) * 1000 / FilmSeconds;
  state.counters["processor_ms"] = {used, benchmark::Counter::kAvgIterations};
}
BENCHMARK_CAPTURE(SecondOfFilm, 720p, Film(720), 1)->Iterations(6)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(SecondOfFilm, 1080p, Film(1080), 1)->Iterations(6)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(SecondOfFilm, Eight720p, Film(720), 8)->Iterations(4)->Apply(InMilliseconds);

void Jump(benchmark::State& state) {
  auto file = Open(Film(720));
  for (auto _ : state) {
    Measure(state, 1, [&] {
      // Back to 2.5 s each time in the same open file, so opening costs nothing here.
      file->Seek(FilmSeconds / 2.0);
      benchmark::DoNotOptimize(NextPicture(*file).value());
    });
  }
}
BENCHMARK(Jump)->Apply(InMilliseconds);

// To a moment between two pictures, half a second behind a key picture.
void JumpOfPlayer(benchmark::State& state) {
  MediaDecoder decoder([film = Film(720)](const std::atomic<bool>& isCancelled) {
    return MediaFile::Open(film, MediaFile::Sound | MediaFile::Pictures, isCancelled);
  });
  // Declared after the decoder, so it is joined while the decoder still exists. Cancel has to come
  // before that, as the join waits for Run to return.
  std::jthread thread([&] { decoder.Run(); });
  while (!decoder.TakeAnswer()) std::this_thread::yield();
  for (auto _ : state) {
    Measure(state, 1, [&] {
      // 2.51 s lies between picture 75 at 2.5 s and picture 76 at 2.533 s.
      decoder.JumpTo(FilmSeconds / 2.0 + 0.01);
      while (!decoder.TakePicture(0, 0.01)) std::this_thread::sleep_for(std::chrono::microseconds(100));
    });
  }
  decoder.Cancel();
}
BENCHMARK(JumpOfPlayer)->Apply(InMilliseconds);

}  // namespace
