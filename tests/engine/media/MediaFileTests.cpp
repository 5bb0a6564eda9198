/*
 * Opens videos made on the spot, or damaged ones from the test data, and checks the pictures that
 * come out, the way files are fetched from servers, and the processes that do the reading. Make()
 * gives each frame its own brightness, so LevelAt() tells whether the right frame arrived whole.
 * The reading happens in helper processes, which the later tests look up by name, inspect and
 * kill.
 */
#include "engine/media/MediaFile.h"

#include <gtest/gtest.h>

#include <csignal>
#include <fstream>
#include <iterator>
#include <thread>

#include "engine/media/MediaDecoder.h"
#include "support/ChildProcess.h"
#include "support/MakeMedia.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

using namespace Engine;

namespace {

struct MediaFileTests : testing::Test {
  // Pictures tell their number by their brightness.
  std::string Make(const std::string& name, int width, AVCodecID soundCodec = AV_CODEC_ID_NONE) {
    MediaRecipe recipe{.soundCodec = soundCodec, .tones = {441, 441, 441, 441}};
    recipe.pictureCodec = AV_CODEC_ID_H264;
    recipe.width = width;
    recipe.color = [](int frame) {
      // Frame 0 has level 100 and frame 9 has 190. From frame 16 on, the value would overflow the
      // byte.
      auto level = uint8_t(100 + frame * 10);
      return std::array{level, level, level};
    };
    MediaMaker::Make(home.Path() + "/" + name, recipe);
    return home.Path() + "/" + name;
  }
  static int LevelAt(const Picture& picture, int x, int y) {
    // Undoes the scaling to 0..1, so the result compares directly with the level given in Make().
    return int(std::lround(picture.At(x, y).g * 255));
  }

  TemporaryHome home;
  std::atomic<bool> isCancelled = false;
};

}  // namespace

TEST_F(MediaFileTests, PicturesOfAnyWidthAreWholeAndStayInTheirMemory) {
  // Most of these widths are no multiple of 16, the block size of H.264, so decoded rows can be
  // longer than the visible picture.
  for (int width : {2, 18, 64, 360, 426, 540, 606, 1080}) {
    SCOPED_TRACE(width);
    auto file = MediaFile::Open(Make("video.mp4", width), MediaFile::Pictures, isCancelled);
    ASSERT_TRUE(file) << file.Error();
    for (int frame = 0; frame < 3; ++frame) {
      MediaFile::Piece piece = (*file)->Next();
      ASSERT_TRUE(std::holds_alternative<MediaFrame>(piece));
      Picture picture = std::get<MediaFrame>(piece).ToPicture();
      ASSERT_EQ(picture.width, width);
      int wrong = 0;
      for (int y = 0; y < picture.height; ++y) {
        // Allows a difference of 4, since the compression is lossy.
        for (int x = 0; x < width; ++x) wrong += std::abs(LevelAt(picture, x, y) - 100 - frame * 10) > 4;
      }
      EXPECT_EQ(wrong, 0);
    }
  }
}

TEST_F(MediaFileTests, ServersThatOnlySendFromTheStartAreEnough) {
  TestServer server;
  // Closes the connection after one request, so a further request needs a new one.
  server.set_keep_alive_max_count(1);
  server.Get("/(.*)", [&](const httplib::Request& request, httplib::Response& response) {
    std::ifstream file(home.Path() + "/" + request.matches[1].str(), std::ios::binary);
    std::string content(std::istreambuf_iterator<char>(file), {});
    // A chunked answer tells no length and offers no ranges, so the reader can't jump to an index
    // at the end. The content is captured by value because the provider runs after this handler
    // has returned.
    response.set_chunked_content_provider("video/mp4", [content](size_t, httplib::DataSink& sink) {
      sink.write(content.data(), content.size());
      sink.done();
      return true;
    });
  });
  // Uncompressed sound makes them larger than all buffers.
  for (auto& [name, sound] : {std::pair{"index-at-its-end.mov", AV_CODEC_ID_PCM_S16LE},
                              {"index-on-the-way.mkv", AV_CODEC_ID_PCM_S16LE},
                              {"without-index.ts", AV_CODEC_ID_NONE}}) {
    SCOPED_TRACE(name);
    Make(name, 64, sound);
    // Replaces the first letter of the address by a capital, since the case of a scheme must not
    // matter.
    auto file = MediaFile::Open("H" + server.At("/").substr(1) + name, MediaFile::Pictures, isCancelled);
    ASSERT_TRUE(file) << file.Error();
    // The second round reads everything again after Seek(0), although the server can only send
    // from the start.
    for (int round = 0; round < 2; ++round) {
      std::vector<int> levels;
      for (auto piece = (*file)->Next(); auto* frame = std::get_if<MediaFrame>(&piece);
           piece = (*file)->Next()) {
        levels.push_back(LevelAt(frame->ToPicture(), 20, 20));
      }
      // Ten frames, so the last level is 100 + 9 * 10 = 190.
      ASSERT_EQ(levels.size(), 10u);
      EXPECT_NEAR(levels.front(), 100, 4);
      EXPECT_NEAR(levels.back(), 190, 4);
      EXPECT_TRUE((*file)->Seek(0));
    }
  }
}

TEST_F(MediaFileTests, EncryptedFilesComeThroughAProxyButNotFromAServerThatProvesNothing) {
  TestServer proxy;
  std::string asked;
  // Answers every request itself with an error, as only the method asked for matters. CONNECT
  // shows that the proxy was asked for a tunnel.
  proxy.set_pre_routing_handler([&](const httplib::Request& request, httplib::Response& response) {
    asked = request.method;
    response.status = 502;
    return httplib::Server::HandlerResponse::Handled;
  });
  setenv("https_proxy", proxy.At("").c_str(), true);
  EXPECT_FALSE(MediaFile::Open("https://video.example/", MediaFile::Pictures, isCancelled));
  // The variable holds for the whole process, and the next connection must go straight to the
  // local server.
  unsetenv("https_proxy");
  EXPECT_EQ(asked, "CONNECT");

  std::string certificate = home.Path() + "/certificate.pem", key = home.Path() + "/key.pem";
  std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -subj /CN=localhost -keyout " + key +
                     " -out " + certificate + " 2>/dev/null";
  // The certificate carries the right name but is signed by itself, so no authority vouches for
  // it.
  ASSERT_EQ(std::system(make.c_str()), 0);
  httplib::SSLServer server(certificate.c_str(), key.c_str());
  server.Get("/", [](auto&, auto& response) { response.set_content("video", "video/mp4"); });
  // Binding before the thread starts makes the port known here.
  int port = server.bind_to_any_port("127.0.0.1");
  std::thread thread([&] { server.listen_after_bind(); });
  auto file = MediaFile::Open("https://localhost:" + std::to_string(port), MediaFile::Pictures, isCancelled);
  server.stop();
  // The check of the file comes after this, because leaving the test with a running thread would
  // end the whole program.
  thread.join();
  ASSERT_FALSE(file);
  EXPECT_EQ(file.Error(), "can't open the media file: there is no safe connection to its server");
}

// By these, FFmpeg writes outside its memory. What they do to its process is nobody else's concern.
TEST_F(MediaFileTests, DamagedFilesHarmNoOthers) {
  // Opened before the damaged files and read after them, so it shows whether their failures reach
  // another open file.
  auto good = MediaFile::Open(Make("video.mp4", 64), MediaFile::Pictures, isCancelled);
  ASSERT_TRUE(good) << good.Error();
  for (const char* name : {"/lengths.mp4", "/rows.avi"}) {
    // A damaged file may be refused at once or end early. Both are fine, so neither is checked.
    auto bad = MediaFile::Open(MOKURA_TEST_DATA + std::string(name), MediaFile::Pictures, isCancelled);
    while (bad && !std::holds_alternative<MediaEnd>((*bad)->Next())) continue;
  }
  int frames = 0;
  while (std::holds_alternative<MediaFrame>((*good)->Next())) ++frames;
  EXPECT_EQ(frames, 10);
}

TEST_F(MediaFileTests, FilesAreReadWhereNothingElseIs) {
  const std::string path = Make("video.mp4", 64);
  auto program = [] { return ChildProcess("mokura_media"); };
  // Readers are looked up below the helper program, and anew at each call, because they come and
  // go.
  auto reader = [&] { return ChildProcess("mokura_media", std::to_string(program())); };
  auto file = MediaFile::Open(path, MediaFile::Pictures, isCancelled);
  ASSERT_TRUE(file) << file.Error();
  ASSERT_GT(reader(), 0);
  std::string folder;
  long openFiles = 0;
  // Waits up to 500 * 10 ms = 5 seconds.
  for (int i = 0; i < 500 && openFiles == 0; ++i) {  // those of the last test may still be ending
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    folder = "/proc/" + std::to_string(reader());
    std::error_code hasEnded;
    // With the error code, a process that ended meanwhile gives an empty listing instead of an
    // exception, and the loop tries again.
    openFiles = std::distance(std::filesystem::directory_iterator(folder + "/fd", hasEnded), {});
  }
  EXPECT_EQ(openFiles, 1) << "by which it talks with the app";
  std::ifstream status(folder + "/status");
  std::string text(std::istreambuf_iterator<char>(status), {});
  // Mode 2 in the Linux status file means that a filter is installed.
  EXPECT_NE(text.find("Seccomp:\t2"), text.npos) << "its system calls are filtered";

  Picture picture = std::get<MediaFrame>((*file)->Next()).ToPicture();
  EXPECT_FALSE(picture.IsEmpty());
  while (int process = reader()) kill(process, SIGKILL);  // also the one that waits for the next file
  // Losing the reader ends the file like its normal end, and seeking reports failure.
  EXPECT_TRUE(std::holds_alternative<MediaEnd>((*file)->Next()));
  EXPECT_FALSE((*file)->Seek(0));
  // With the helper program gone too, the next Open has to start a new one.
  kill(program(), SIGKILL);
  file = MediaFile::Open(path, MediaFile::Pictures, isCancelled);
  ASSERT_TRUE(file) << file.Error();
  EXPECT_TRUE(std::holds_alternative<MediaFrame>((*file)->Next()));
}

TEST_F(MediaFileTests, WhatIsNoLongerPlayedIsClosed) {
  std::ifstream file(Make("video.mp4", 64), std::ios::binary);
  auto bytes =
      std::make_shared<const Bytes>(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
  // Watches the bytes without keeping them alive. The decoder's opener gives away the only strong
  // pointer of this test.
  std::weak_ptr<const Bytes> open = bytes;
  MediaDecoder decoder(
      [&](auto&) { return MediaFile::Open(std::exchange(bytes, nullptr), MediaFile::Pictures); });
  std::thread thread([&] { decoder.Run(); });
  // Waits until some of the video is decoded, so that the cancelling meets an open file.
  for (int i = 0; i < 500 && decoder.ReadyUntil() < 0.1; ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  decoder.Cancel();
  thread.join();
  // The decoder itself still exists here, so it must have let go of the file when Run() ended.
  EXPECT_TRUE(open.expired());
}
