/*
 * Checks HTTP calls from request to response against a TestServer in the same process, and the
 * rule for private addresses that limits requests made for strangers. Send starts an HttpCall and
 * runs the app until it is done; other tests use SendRequest with a component as owner, or await
 * calls in a routine. Handlers run on the server's threads and report through atomics or through
 * their reply. Two tests set http_proxy, which holds for the whole process, and take it away at
 * their end.
 */
#include "engine/net/Http.h"

#include <gtest/gtest.h>

#include <chrono>
#include <sstream>
#include <thread>

#include "engine/net/PrivateAddress.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

using namespace Engine;

namespace {

class Visitor : public Component {};

class HttpTest : public testing::Test {
 protected:
  bool RunUntil(const std::function<bool()>& condition) { return Engine::RunUntil(app, condition); }
  // Failed requests come back like others, with the failure in the outcome. The call ends with
  // this function, so its response is moved out.
  HttpResponse Send(HttpRequest request) {
    HttpCall call(std::move(request));
    EXPECT_TRUE(RunUntil([&] { return call.IsDone(); }));
    return std::move(call.Response());
  }

  // The order matters: visitor is made from app, and app is destroyed before the server that its
  // calls may still talk to.
  TemporaryHome home;
  TestServer server;
  App app;
  Visitor& visitor = app.CreateObject("visitor").AddComponent<Visitor>();
};

// What the server got, in one text.
void Echo(const httplib::Request& request, httplib::Response& response) {
  response.set_content(request.method + " " + request.get_header_value("Content-Type") + " " +
                           request.get_header_value("Origin") + " " + request.body,
                       "text/plain");
}

}  // namespace

TEST_F(HttpTest, BodiesAndHeadersArriveAsGiven) {
  server.Get("/echo", Echo);
  server.Post("/echo", Echo);
  server.Put("/echo", Echo);
  HttpRequest post = HttpRequest::Post(server.At("/echo"), "{\"a\":1}", "application/json");
  // A line break in a header value would start a new header. The breaks are dropped and the rest
  // stays, so all of it arrives as one Origin.
  post.origin = "https://a.b\r\nInjected: yes";

  HttpResponse response = Send(post);
  EXPECT_TRUE(response.Ok()) << response.error;
  EXPECT_EQ(response.Text(), "POST application/json https://a.bInjected: yes {\"a\":1}");
  EXPECT_EQ(response.Header("content-type"), "text/plain");
  // No content type, the origin "null" when none is given, and no body: hence two spaces in the
  // middle and one at the end.
  EXPECT_EQ(Send(HttpRequest(server.At("/echo"))).Text(), "GET  null ");
  EXPECT_EQ(Send(HttpRequest::Put(server.At("/echo"), ToBytes("x"), "a/b")).Text(), "PUT a/b null x");
  // Text is percent-encoded as UTF-8, so é gives its two bytes C3 A9. The & inside a value becomes
  // %26, the one between pairs stays.
  EXPECT_EQ(Send(HttpRequest::PostForm(server.At("/echo"), {{"a b", "c&d"}, {"e", "é"}})).Text(),
            "POST application/x-www-form-urlencoded null a%20b=c%26d&e=%C3%A9");
}

TEST_F(HttpTest, CookiesAreForTheServerThatWasAskedOnly) {
  TestServer other;
  other.set_keep_alive_max_count(1);  // it ends without waiting for more
  auto tell = [](auto& request, auto& response) {
    response.set_content("cookie: " + request.get_header_value("Cookie"), "text/plain");
  };
  server.Get("/tell", tell);
  other.Get("/tell", tell);
  server.Get("/on", [&](auto&, auto& response) { response.set_redirect(other.At("/tell")); });
  HttpRequest request(server.At("/tell"));
  request.headers.emplace_back("Cookie", "key=secret");
  EXPECT_EQ(Send(request).Text(), "cookie: key=secret");
  // The redirect leads to another server, which must not get the cookie. The request before showed
  // that it is sent at all.
  request.address = server.At("/on");
  EXPECT_EQ(Send(request).Text(), "cookie: ");
}

TEST_F(HttpTest, MultipartBodiesCarryFieldsAndFiles) {
  server.Post("/upload", [](const httplib::Request& request, httplib::Response& response) {
    auto file = request.get_file_value("file");
    response.set_content(request.get_file_value("key").content + "|" + file.filename + "|" + file.content,
                         "text/plain");
  });
  // The length 3 is given because a plain C string would end at the zero byte: \000 is one
  // character and the 2 another. The 13 below is 3 + 1 + 5 + 1 + 3 for the same reason.
  auto request = HttpRequest::PostMultipart(
      server.At("/upload"),
      {{"key", ToBytes("a/b"), "", ""}, {"file", ToBytes(std::string("1\0002", 3)), "c.png", "image/png"}});
  EXPECT_EQ(Send(request).Text(), std::string("a/b|c.png|1\0002", 13));
}

TEST_F(HttpTest, OutcomesAreToldApart) {
  server.Get("/missing", [](auto&, httplib::Response& response) {
    response.status = 404;
    response.set_content("no such thing", "text/plain");
  });
  server.Get("/slow", [](auto&, auto&) { std::this_thread::sleep_for(std::chrono::milliseconds(400)); });
  server.Get("/pausing", [](auto&, httplib::Response& response) {
    response.set_content_provider(1000, "a/b", [](size_t offset, size_t, httplib::DataSink& sink) {
      if (offset > 0) std::this_thread::sleep_for(std::chrono::milliseconds(400));
      return sink.write(std::string(500, 'x').data(), 500);
    });
  });
  server.Get("/broken", [](auto&, httplib::Response& response) {
    // The header promises gzip and the body isn't: the transfer succeeds and the decoding fails,
    // which has to be told apart from a broken connection.
    response.set_header("Content-Encoding", "gzip");
    response.set_content("this is not gzip", "text/plain");
  });
  server.Get("/moved", [](auto&, httplib::Response& response) { response.set_redirect("/missing"); });

  HttpResponse missing = Send(HttpRequest(server.At("/moved")));
  EXPECT_EQ(missing.outcome, HttpOutcome::HttpError);
  EXPECT_EQ(missing.status, 404);
  EXPECT_EQ(missing.Text(), "no such thing");
  EXPECT_EQ(missing.error, "HTTP 404 Not Found");

  // Three limits are tried: on the call as a whole, on the wait for an answer, and on a gap within
  // the body. Handlers wait 0.4 s, well beyond each limit of 0.1 s.
  HttpRequest slow(server.At("/slow"));
  slow.timeLimit = 0.1;
  EXPECT_EQ(Send(slow).outcome, HttpOutcome::TimedOut);
  HttpRequest silent(server.At("/slow"));
  silent.answerLimit = 0.1;
  EXPECT_EQ(Send(silent).outcome, HttpOutcome::TimedOut);
  HttpRequest pausing(server.At("/pausing"));
  pausing.pauseLimit = 0.1;
  EXPECT_EQ(Send(pausing).outcome, HttpOutcome::TimedOut);
  EXPECT_EQ(Send(HttpRequest(server.At("/broken"))).outcome, HttpOutcome::DataError);
  EXPECT_EQ(Send(HttpRequest("http://127.0.0.1:1/")).outcome, HttpOutcome::ConnectionError);
  EXPECT_EQ(Send(HttpRequest("not an address")).outcome, HttpOutcome::ConnectionError);
}

TEST_F(HttpTest, DownloadsReachTheirFileOnlyWhole) {
  std::string large(3'000'000, 'x'), path = home.Path() + "/new/file.bin";
  server.Get("/file", [&](auto&, httplib::Response& response) { response.set_content(large, "a/b"); });
  server.Get("/empty", [](auto&, auto&) {});
  server.Get("/half", [&](auto&, httplib::Response& response) {
    response.set_content_provider(large.size(), "a/b", [&](size_t, size_t, httplib::DataSink& sink) {
      sink.write(large.data(), 1000);
      return false;
    });
  });
  auto save = [&](const std::string& address) {
    HttpRequest request(server.At(address));
    request.savePath = path;
    return Send(request);
  };

  // These two come before the first success, since they check that a failure leaves no file,
  // neither a part of one nor the error page.
  EXPECT_EQ(save("/half").outcome, HttpOutcome::ConnectionError);
  EXPECT_EQ(save("/none").status, 404);
  EXPECT_TRUE(Files::ListBelow(home.Path()).empty());
  HttpResponse saved = save("/file");
  EXPECT_TRUE(saved.Ok()) << saved.error;
  EXPECT_TRUE(saved.body.empty());
  EXPECT_EQ(*Files::ReadText(path), large);
  HttpRequest limited(server.At("/file"));
  for (const std::string& target : {std::string(), path}) {
    limited.savePath = target;
    // One byte below the reply's length is refused and the exact length is allowed, both in memory
    // and with a file.
    limited.maxReply = int64_t(large.size()) - 1;
    EXPECT_EQ(Send(limited).error, "the reply is too large");
    limited.maxReply++;
    EXPECT_TRUE(Send(limited).Ok());
  }
  EXPECT_TRUE(save("/empty").Ok());
  EXPECT_EQ(*Files::Size(path), 0);
  // file.bin is a file, so no folder can be made below it: the server answers well and the writing
  // fails.
  path += "/below/a/file";
  EXPECT_EQ(save("/file").outcome, HttpOutcome::DataError);
}

TEST_F(HttpTest, LocalFilesAreReadOnlyWhenAllowed) {
  std::string path = home.Path() + "/a b é.txt";
  ASSERT_TRUE(Files::Write(path, "content"));
  HttpRequest request(FileAddress(path));
  EXPECT_EQ(Send(request).outcome, HttpOutcome::ConnectionError);
  request.allowsFiles = true;
  EXPECT_EQ(Send(request).Text(), "content");
  request.address = "file://" + path;
  EXPECT_EQ(Send(request).Text(), "content");
  request.address += "x";
  EXPECT_EQ(Send(request).status, 404);
}

TEST_F(HttpTest, ProgressRunsBothWays) {
  std::atomic<bool> goOn = false;
  std::string half(100'000, 'x');
  server.Post("/slow", [&](auto&, httplib::Response& response) {
    // The handler holds back the second half until goOn, so progress stands still at 100,000 /
    // 200,000 = 0.5 and can be compared exactly.
    response.set_content_provider(half.size() * 2, "a/b",
                                  [&](size_t offset, size_t, httplib::DataSink& sink) {
                                    while (offset && !goOn) std::this_thread::yield();
                                    return sink.write(half.data(), half.size());
                                  });
  });
  HttpCall call(HttpRequest::Post(server.At("/slow"), half, "a/b"));
  EXPECT_TRUE(RunUntil([&] { return call.Progress().received == 0.5f; }));
  EXPECT_EQ(call.Progress().sentBytes, int64_t(half.size()));
  EXPECT_EQ(call.Progress().sent, 1);
  EXPECT_FALSE(call.IsDone());
  // The handler loops until this is set. The checks above are EXPECT and not ASSERT, so a failed
  // one still gets here.
  goOn = true;
  EXPECT_TRUE(RunUntil([&] { return call.IsDone(); }));
  EXPECT_EQ(call.Progress().received, 1);
}

TEST_F(HttpTest, RequestsEndWithTheirOwner) {
  std::atomic<bool> hasBegun = false, wasCancelled = false;
  server.Get("/endless", [&](auto&, httplib::Response& response) {
    // Sends single bytes without end. The last function learns whether the reply was completed,
    // and a client that leaves makes that false.
    response.set_chunked_content_provider(
        "a/b", [&](size_t, httplib::DataSink& sink) { return hasBegun = true, sink.write("x", 1); },
        [&](bool success) { wasCancelled = !success; });
  });
  server.Get("/quick", [](auto&, auto&) {});
  int arrived = 0;
  SendRequest(visitor, HttpRequest(server.At("/quick")), [&](HttpResponse&) { ++arrived; });
  EXPECT_TRUE(RunUntil([&] { return arrived == 1; }));
  SendRequest(visitor, HttpRequest(server.At("/endless")), [&](HttpResponse&) { ++arrived; });
  EXPECT_TRUE(RunUntil([&] { return hasBegun.load(); }));
  // Its owner goes before the app runs again, so even a quick reply must not reach the callback
  // any more.
  SendRequest(visitor, HttpRequest(server.At("/quick")), [&](HttpResponse&) { ++arrived; });
  Destroy(visitor.Owner());
  app.Run(0.1);
  EXPECT_TRUE(RunUntil([&] { return wasCancelled.load(); }));
  EXPECT_EQ(arrived, 1);
}

// The address is taken by value, because the routine goes on after the caller's temporary is gone.
// What `texts` points to must outlive the routine.
static Routine FetchTwice(std::string address, std::string* texts) {
  HttpResponse first = co_await HttpCall(HttpRequest(address));
  HttpCall second{HttpRequest(address)};
  *texts = std::string(first.Text()) + std::string((co_await second).Text());
}

TEST_F(HttpTest, RoutinesWaitForRequests) {
  server.Get("/text", [](auto&, httplib::Response& response) { response.set_content("text", "text/plain"); });
  std::string texts;
  auto routine = visitor.StartRoutine(FetchTwice(server.At("/text"), &texts));
  EXPECT_TRUE(RunUntil([&] { return !routine.IsRunning(); }));
  EXPECT_EQ(texts, "texttext");
}

TEST_F(HttpTest, AProxyIsNotAskedForThisMachine) {
  // Nothing is expected to answer at port 1, so the text arrives just when the proxy is passed
  // over for a local address.
  setenv("http_proxy", "http://127.0.0.1:1", 1);
  server.Get("/text", [](auto&, httplib::Response& response) { response.set_content("text", "text/plain"); });
  EXPECT_EQ(Send(HttpRequest(server.At("/text"))).Text(), "text");
  unsetenv("http_proxy");
}

TEST(PrivateAddress, IsWhateverThePublicInternetDoesNotHave) {
  std::istringstream privateOnes(
      "0.0.0.0 10.1.2.3 100.64.0.1 127.0.0.1 127.9.9.9 169.254.169.254 172.16.0.1 172.31.255.255 192.168.1.1 "
      "224.0.0.251 255.255.255.255 :: ::1 fe80::1 fe80::1%eth0 fd00::1 fc00::1 ff02::1 ::ffff:192.168.1.1 "
      "64:ff9b::c0a8:101 2002:c0a8:101::1 10.5 0x0a.5 167772165");
  // Neighbours of private ranges, such as 172.15 and 172.32 around 172.16 to 172.31, and names
  // that merely begin like numbers.
  std::istringstream others(
      "1.1.1.1 11.0.0.1 100.128.0.1 172.15.0.1 172.32.0.1 192.169.0.1 2606:4700::1111 ::ffff:1.1.1.1 "
      "64:ff9b::101:101 example.org 1.1 3com.example 10.0.0.5.example");
  for (std::string address; privateOnes >> address;) EXPECT_TRUE(IsPrivateAddress(address)) << address;
  for (std::string address; others >> address;) EXPECT_FALSE(IsPrivateAddress(address)) << address;
  EXPECT_TRUE(IsPrivateAddress("1.1.1.1", "1.1.1.1")) << "this computer";
  // The second argument is an address of this computer. The same first 64 bits mean the same
  // network: 2606:4700:0:1 matches, 2606:4700:0:2 does not.
  EXPECT_TRUE(IsPrivateAddress("2606:4700:0:1::1", "2606:4700:0:1:a:b:c:d")) << "a router";
  EXPECT_FALSE(IsPrivateAddress("2606:4700:0:2::1", "2606:4700:0:1:a:b:c:d"));
}

TEST_F(HttpTest, StrangersReachOnlyThePrivateServersThatTheyMay) {
  TestServer other;
  other.set_keep_alive_max_count(1);
  std::atomic<int> asked = 0;
  other.Get("/.*", [&](auto&, auto&) { ++asked; });
  server.Get("/text", [](auto&, auto& response) { response.set_content("text", "text/plain"); });
  server.Get("/on", [&](auto&, auto& response) { response.set_redirect(other.At("/")); });
  auto ask = [&](const std::string& address) {
    HttpRequest request(address);
    // The path of an entry doesn't count: /text is allowed below although this one ends in
    // /storage/.
    request.privateServers = {server.At("/storage/")};
    return Send(request);
  };
  EXPECT_EQ(ask(server.At("/text")).Text(), "text");
  std::string port = other.At("").substr(other.At("").rfind(':'));
  // Some of these write this machine's address in another way: as a name, as the number 127 * 2^24
  // + 1 = 2130706433, and as IPv4 inside IPv6. The last has to get the same error, not that of a
  // refused connection, so the check must come before connecting.
  for (const std::string& address :
       {other.At("/"), server.At("/on"), "http://localhost" + port, "http://2130706433" + port,
        "http://[::ffff:127.0.0.1]" + port, std::string("http://127.0.0.1:1")}) {
    HttpResponse response = ask(address);
    EXPECT_EQ(response.outcome, HttpOutcome::ConnectionError) << address;
    EXPECT_EQ(response.error, "private addresses are closed to what others have made") << address;
  }
  EXPECT_EQ(asked, 0);
}

TEST_F(HttpTest, StrangersMayUseAProxyAtHomeButNotToReachIt) {
  server.set_pre_routing_handler([](auto&, auto& response) {  // the whole address stands where the path is
    response.set_content("by proxy", "text/plain");
    return httplib::Server::HandlerResponse::Handled;
  });
  setenv("http_proxy", server.At("").c_str(), 1);
  HttpRequest request("http://example.org/");
  // An empty list closes all private addresses, while no list at all closes none. The proxy has a
  // private address itself, but it comes from the environment and not from the request.
  request.privateServers.emplace();
  EXPECT_EQ(Send(request).Text(), "by proxy");
  // One address in three spellings: plain, with a dot at the end, and as a hexadecimal number. The
  // proxy would answer for each, so the refusal must come before it is asked.
  for (const char* router : {"http://192.168.1.1/", "http://192.168.1.1./", "http://0xc0a80101/"}) {
    request.address = router;
    EXPECT_EQ(Send(request).outcome, HttpOutcome::ConnectionError) << router;
  }
  unsetenv("http_proxy");
}
