/*
 * Checks that HttpFile reads a remote file from any place while the TestServer in the same process
 * breaks off, falls silent, lies or redirects. The fixture holds the served content, the last
 * error and the flags that handlers on the server's threads look at. Open and Read put a failure
 * into `error`; Read also returns it in place of the data, so tests can compare a single text.
 */
#include "engine/net/HttpFile.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "support/TestServer.h"

using namespace Engine;
using namespace std::chrono_literals;

namespace {

struct HttpFileTest : testing::Test {
  HttpFileTest() {
    // Bytes depend on their place, so data from a wrong offset shows: content[100] is 10000 >> 8 =
    // 39, content[200] is 156.
    for (size_t i = 0; i < content.size(); ++i) content[i] = char(i * i >> 8);
  }
  // Frees handlers that wait in KeepSilent. The server is declared last and so is destroyed first,
  // while the content and the flags still exist.
  ~HttpFileTest() override { isOver = true; }
  void KeepSilent() const {
    while (!isOver) std::this_thread::sleep_for(10ms);
  }
  std::unique_ptr<HttpFile> Open(const HttpRequest& request) {
    auto file = HttpFile::Open(request, isCancelled);
    if (!file) return error = file.Error(), nullptr;
    return file.Take();
  }
  // As much as there is from that place on, up to `count`.
  std::string Read(HttpFile& file, int64_t at, size_t count) {
    std::string text;
    while (text.size() < count) {
      uint8_t bytes[5000];
      // Read may give less than was asked for, and zero at the end.
      auto read = file.Read(at + int64_t(text.size()), {bytes, std::min(sizeof bytes, count - text.size())});
      if (!read) return error = read.Error();
      if (*read == 0) break;
      text += AsText({bytes, *read});
    }
    return text;
  }
  // Larger than what the system itself takes in.
  std::string content = std::string(12'000'000, ' ');
  std::atomic<bool> isCancelled = false, isOver = false, isWhole = true;
  std::string error;
  TestServer server;
};

}  // namespace

TEST_F(HttpFileTest, IsReadFromAnyPlaceWithFewRequests) {
  std::vector<std::string> asked;
  server.Get("/film", [&](const httplib::Request& request, httplib::Response& response) {
    asked.push_back(request.get_header_value("Range"));
    response.set_content(content, "video/mp4");
  });
  auto file = Open("H" + server.At("/film").substr(1));
  ASSERT_TRUE(file) << error;
  EXPECT_TRUE(file->CanJump());
  EXPECT_EQ(file->Size(), int64_t(content.size()));
  // Not EXPECT_EQ, which would print megabytes on a failure.
  EXPECT_TRUE(Read(*file, 0, 5'000'000) == content.substr(0, 5'000'000));
  EXPECT_TRUE(Read(*file, 5'200'000, content.size()) == content.substr(5'200'000));
  EXPECT_EQ(Read(*file, file->Size(), 1), "");
  EXPECT_TRUE(Read(*file, 10, 9000) == content.substr(10, 9000));
  EXPECT_TRUE(Read(*file, 11'000'000, 9000) == content.substr(11'000'000, 9000));
  // Going back to 10 and leaping from 9,010 to 11,000,000 take new requests. The gap of 200,000 is
  // read past on the open connection, and the read at the very end asks for nothing.
  EXPECT_EQ(asked, (std::vector<std::string>{"bytes=0-", "bytes=10-", "bytes=11000000-"}));
}

TEST_F(HttpFileTest, ComesAlsoFromServersThatOnlySendFromTheStart) {
  server.Get("/film", [&](auto&, httplib::Response& response) {
    response.set_chunked_content_provider("video/mp4", [&](size_t, httplib::DataSink& sink) {
      for (size_t at = 0; at < content.size(); at += 100'000) sink.write(&content[at], 100'000);
      if (isWhole) sink.done();
      return bool(isWhole);
    });
  });
  HttpRequest request(server.At("/film"));
  request.pauseLimit = 1;
  auto file = Open(request);
  ASSERT_TRUE(file) << error;
  EXPECT_FALSE(file->CanJump());
  EXPECT_EQ(file->Size(), -1);
  std::this_thread::sleep_for(1200ms);  // nobody reads: that isn't the server's silence
  EXPECT_TRUE(Read(*file, 11'000'000, content.size()) == content.substr(11'000'000));
  EXPECT_TRUE(Read(*file, 0, content.size()) == content);
  isWhole = false;
  file = Open(server.At("/film"));
  ASSERT_TRUE(file) << error;
  uint8_t byte;
  // All bytes came but the closing chunk didn't, so this place must be told as a failure and not
  // as zero bytes.
  EXPECT_FALSE(file->Read(int64_t(content.size()), {&byte, 1})) << "broken off isn't the end";
  EXPECT_TRUE(Read(*file, 0, content.size()) == content);
}

TEST_F(HttpFileTest, GoesOnAfterABreakAndASilence) {
  std::atomic<int> asked = 0;
  server.Get("/film", [&](auto&, httplib::Response& response) {
    response.set_content_provider(
        content.size(), "video/mp4",
        [&, number = ++asked](size_t offset, size_t length, httplib::DataSink& sink) {
          sink.write(content.data() + offset, number < 4 ? length / 2 : length);
          if (number == 2) KeepSilent();
          return number > 3;
        });
  });
  HttpRequest request(server.At("/film"));
  request.pauseLimit = 0.5;
  auto file = Open(request);
  ASSERT_TRUE(file) << error;
  EXPECT_TRUE(Read(*file, 0, content.size()) == content);
  EXPECT_GE(asked, 4);
}

TEST_F(HttpFileTest, EndsWhereTheServerAlwaysBreaksOff) {
  const size_t broken = 6'000'000;
  server.Get("/film", [&](auto&, httplib::Response& response) {
    response.set_content_provider(
        content.size(), "video/mp4", [&](size_t offset, size_t length, httplib::DataSink& sink) {
          // A request that starts at the break gets nothing, so asking again makes no progress and
          // must end in an error.
          return offset != broken && sink.write(content.data() + offset, std::min(length, broken - offset));
        });
  });
  auto file = Open(server.At("/film"));
  ASSERT_TRUE(file) << error;
  Read(*file, broken - 10, 20);
  EXPECT_NE(error, "");
  EXPECT_EQ(Read(*file, 100, 10), content.substr(100, 10));
}

TEST_F(HttpFileTest, NothingElseIsTakenForItsBytes) {
  server.Get("/liar", [&](auto&, httplib::Response& response) {
    // Whatever range is asked, the reply claims to start at 0, and its body has no end.
    response.set_header("Content-Range", "bytes 0-11999999/12000000");
    response.set_chunked_content_provider("video/mp4", [&](size_t, httplib::DataSink& sink) {
      return sink.write(content.data(), content.size());
    });
  });
  EXPECT_FALSE(Open(server.At("/missing")));
  EXPECT_EQ(error, "HTTP 404 Not Found");
  auto file = Open(server.At("/liar"));
  ASSERT_TRUE(file) << error;
  // The second round makes sure that a refusal leaves no state in which wrong bytes are taken.
  for (int round = 0; round < 2; ++round) {
    EXPECT_EQ(Read(*file, 9'000'000, 10), "the server doesn't send the part that it was asked for");
  }
}

TEST_F(HttpFileTest, StrangersFilesDoNotLeadToPrivateServers) {
  TestServer other;
  std::atomic<int> reached = 0;
  other.Get("/", [&](auto&, auto&) { ++reached; });
  server.Get("/film", [&](const httplib::Request& request, httplib::Response& response) {
    // Later requests are led elsewhere, so addresses have to be checked on each request and
    // redirect, not just at opening.
    if (request.get_header_value("Range") != "bytes=0-") return response.set_redirect(other.At("/"));
    response.set_content(content, "video/mp4");
  });
  HttpRequest request(server.At("/film"));
  request.privateServers = {server.At("")};
  auto file = Open(request);
  ASSERT_TRUE(file) << error;
  EXPECT_EQ(Read(*file, 9'000'000, 10), "private addresses are closed to what others have made");
  request.address = other.At("/");
  EXPECT_FALSE(Open(request));
  EXPECT_EQ(reached, 0);
}

TEST_F(HttpFileTest, ASilentServerIsLeftSoonWhenCancelled) {
  server.Get("/silent", [&](auto&, auto&) { KeepSilent(); });
  server.Get("/pausing", [&](auto&, httplib::Response& response) {
    response.set_content_provider(1000, "video/mp4", [&](size_t offset, size_t, httplib::DataSink& sink) {
      if (offset > 0) KeepSilent();
      return sink.write(content.data(), 500);
    });
  });
  auto file = Open(server.At("/pausing"));
  ASSERT_TRUE(file) << error;
  for (auto& wait :
       {std::function([&] { Open(server.At("/silent")); }), std::function([&] { Read(*file, 0, 1000); })}) {
    isCancelled = false;
    // Joined at the end of the round, so it can't set the flag after the next round has cleared
    // it.
    std::jthread cancelling([&] { std::this_thread::sleep_for(100ms), isCancelled = true; });
    auto start = std::chrono::steady_clock::now();
    wait();
    EXPECT_EQ(error, "cancelled");
    EXPECT_LT(std::chrono::steady_clock::now() - start, 1s);
    // Or the second round could pass with the first one's message.
    error.clear();
  }
}
