/*
 * Checks where Fetcher looks for a file, in which order, and who gets the answer. A source names a
 * place on the device, a list of addresses and perhaps a packed file; a reading function decides
 * whether the bytes found are any good. Fetch() in the test class waits for one answer, while
 * other tests hold the Subscription themselves, because replacing or destroying it ends the wait
 * for that answer.
 */
#include "backend/Fetcher.h"

#include "BackendFixture.h"
#include "backend/Patience.h"

namespace Mokura {

namespace {

using Note = std::shared_ptr<std::string>;

// Good notes begin with "note".
Result<Note> ReadNote(Bytes file) {
  // This text differs from Fetcher's own "error get data", so tests can tell a file that can't be
  // read from one that wasn't found.
  if (!AsText(file).starts_with("note")) return Failure{"no note"};
  return std::make_shared<std::string>(AsText(file));
}

class FetcherTest : public BackendFixture {
 protected:
  Result<Note> Fetch(const FetchSource& source) {
    std::optional<Result<Note>> answer;
    // Has to live until the answer is there. The callback writes to a local variable, so the
    // request must not outlast this function either.
    Subscription request =
        fetcher_.Fetch(source, &ReadNote, [&](const Result<Note>& note) { answer = note; });
    EXPECT_TRUE(RunUntil([&] { return answer.has_value(); }));
    return *answer;
  }
  std::string Address(const std::string& name) { return server.At("/storage/" + name); }
  void Serve(const std::string& name, std::string_view text) {
    ASSERT_TRUE(Files::Write(OnServer("storage/" + name), text));
  }

  Fetcher& fetcher_ = app->Service<Fetcher>();
  std::string path_ = folder.Path() + "/kept/note.txt";
};

TEST_F(FetcherTest, AnAnswerThatCantBeReadIsNeverKept) {
  Serve("bad.txt", "<html>Sign in</html>");
  Serve("good.txt", "note 1");
  EXPECT_EQ(Fetch({path_, {Address("none.txt")}}).Error(), "error get data");
  EXPECT_EQ(Fetch({path_, {Address("bad.txt")}}).Error(), "no note");
  EXPECT_FALSE(Files::Exists(path_));

  // Addresses are tried in their order, and one that fails or can't be read leads on to the next.
  // Only the readable answer lands at path_.
  EXPECT_EQ(**Fetch({path_, {Address("none.txt"), Address("bad.txt"), Address("good.txt")}}), "note 1");
  EXPECT_EQ(Files::ReadText(path_).ValueOr(""), "note 1");
  server.ForgetRequests();
  EXPECT_EQ(**Fetch({path_, {Address("good.txt")}}), "note 1");  // from the device
  EXPECT_TRUE(server.Requests().empty());

  // A damaged copy is left alone until something readable can replace it: with no address, or with
  // useless ones, it stays and its own error "no note" is reported.
  ASSERT_TRUE(Files::Write(path_, std::string_view("half a fi")));
  EXPECT_EQ(Fetch({path_, {}}).Error(), "no note");
  EXPECT_TRUE(Files::Exists(path_)) << "nobody else has it";
  EXPECT_EQ(Fetch({path_, {Address("none.txt"), Address("bad.txt")}}).Error(), "no note");
  EXPECT_EQ(Files::ReadText(path_).ValueOr(""), "half a fi") << "it may be all that there is";
  EXPECT_EQ(**Fetch({path_, {Address("good.txt")}}), "note 1");
  EXPECT_EQ(Files::ReadText(path_).ValueOr(""), "note 1");
}

TEST_F(FetcherTest, WhatCameWithTheAppServesWithoutANetwork) {
  std::string packed = folder.Path() + "/packed.txt";
  ASSERT_TRUE(Files::Write(packed, std::string_view("note from the box")));
  EXPECT_EQ(**Fetch({path_, {Address("none.txt")}, packed}), "note from the box");
  ASSERT_TRUE(Files::Write(packed, std::string_view("damaged")));
  // The good note from the box was not copied to path_, or it would be found there now. The
  // damaged one is refused but not deleted.
  EXPECT_FALSE(Fetch({path_, {}, packed}));
  EXPECT_TRUE(Files::Exists(packed));
}

TEST_F(FetcherTest, AddressesOfTheAppsOwnFilesLeadNowhereElse) {
  EXPECT_TRUE(
      Locations::PackedFile("app://box/note.txt").ValueOr("").ends_with("/AssetData/media/box/note.txt"));
  for (const char* address : {"app://note.txt", "app://../note.txt", "app://box/../note.txt",
                              "app://box/a/note.txt", "file:///box/note.txt", "https://app/box/note.txt"}) {
    EXPECT_FALSE(Locations::PackedFile(address)) << address;
  }
  EXPECT_EQ(Fetch({path_, {"app://box/none.txt"}}).Error(), "error get data");
}

TEST_F(FetcherTest, EqualRequestsShareOneAnswerWhileItIsInUse) {
  Serve("note.txt", "note 1");
  std::vector<Note> notes;
  auto keep = [&](const Result<Note>& note) { notes.push_back(*note); };
  // An empty path means that nothing is kept on the device, so a repeated answer can only come
  // from memory.
  FetchSource source{"", {Address("note.txt")}};
  Subscription first = fetcher_.Fetch(source, &ReadNote, keep),
               second = fetcher_.Fetch(source, &ReadNote, keep);
  ASSERT_TRUE(RunUntil([&] { return notes.size() == 2; }));
  Subscription third = fetcher_.Fetch(source, &ReadNote, keep);
  ASSERT_EQ(notes.size(), 3u);  // at once
  EXPECT_TRUE(notes[0] == notes[1] && notes[1] == notes[2]);
  EXPECT_EQ(server.Requests().size(), 1u);

  // The subscriptions are still alive; what goes here are the notes. With nobody holding the
  // answer any more, the next request asks the server and gets "note 2".
  notes.clear();
  Serve("note.txt", "note 2");
  EXPECT_EQ(**Fetch(source), "note 2");
}

TEST_F(FetcherTest, AnOldAnswerNeverArrivesAfterANewerRequest) {
  Serve("slow.txt", "note slow");
  Serve("fast.txt", "note fast");
  server.Tell("/storage/slow.txt", {.delay = 0.3});
  std::string shown;
  auto show = [&](const Result<Note>& note) { shown += **note + ";"; };
  Subscription picture = fetcher_.Fetch({"", {Address("slow.txt")}}, &ReadNote, show);
  // Makes sure that the slow request is really under way before it is replaced.
  RunUntil([&] { return !server.Requests().empty(); });
  picture = fetcher_.Fetch({"", {Address("fast.txt")}}, &ReadNote, show);
  // Never true, so the app runs for the full 0.5 seconds, longer than the delay of 0.3 after which
  // the slow answer would come.
  RunUntil([] { return false; }, 0.5);
  EXPECT_EQ(shown, "note fast;");
}

TEST_F(FetcherTest, AReportOfProgressMayEndTheWaitOfOthers) {
  Serve("note.txt", "note 1");
  server.Tell("/storage/note.txt", {.delay = 0.3});
  FetchSource source{"", {Address("note.txt")}};
  std::vector<Subscription> requests;
  int reports = 0, answers = 0;
  auto report = [&](const FetchProgress&) {
    if (requests.size() < 3) return;  // the first one comes at once
    ++reports;
    // Ends all three requests from within a report to one of them, its own included. Fetcher must
    // then neither report to the other two nor deliver answers, hence one report and no answer.
    requests.clear();
  };
  for (int i = 0; i < 3; ++i) {
    requests.push_back(fetcher_.Fetch(
        source, &ReadNote, [&](const Result<Note>&) { ++answers; }, report));
  }
  RunUntil([] { return false; }, 0.5);
  EXPECT_EQ(reports, 1);
  EXPECT_EQ(answers, 0);
}

TEST_F(FetcherTest, LargeFilesAreCheckedBeforeTheyTakeTheirPlace) {
  Serve("film", "note film");
  Serve("bad", "half");
  // Gets the path of the downloaded file instead of its bytes and runs before the file moves to
  // path_. After a refusal the folder must be empty, without even a partial download.
  auto check = [](const std::string& path) -> Result<void> {
    Result<Note> note = ReadNote(Files::Read(path).ValueOr({}));
    return note ? Result<void>() : note.AsFailure();
  };
  auto fetch = [&](const std::string& name) {
    std::optional<Result<std::string>> answer;
    Subscription request =
        fetcher_.FetchFile({path_, {Address(name)}}, check, [&](auto& path) { answer = path; });
    EXPECT_TRUE(RunUntil([&] { return answer.has_value(); }));
    return *answer;
  };
  EXPECT_FALSE(fetch("bad"));
  EXPECT_TRUE(Files::List(folder.Path() + "/kept").empty());
  EXPECT_EQ(fetch("film").ValueOr(""), path_);
  EXPECT_EQ(Files::ReadText(path_).ValueOr(""), "note film");
}

// The address is given up, also for those who ask next; others of its server are not.
TEST_F(FetcherTest, ASilentAddressIsAskedOnce) {
  auto& patience = app->Service<Patience>();
  patience.seconds = 0.2;
  Serve("silent.txt", "note 1");
  Serve("good.txt", "note 2");
  server.Tell("/storage/silent.txt", {.isSilent = true});
  for (int i = 0; i < 2; ++i) EXPECT_EQ(Fetch({"", {Address("silent.txt")}}).Error(), "error get data");
  // The second round failed without a request: the address had been given up after 0.2 seconds of
  // silence. Renew() below makes it worth asking again.
  EXPECT_EQ(server.Requests().size(), 1u);
  EXPECT_EQ(**Fetch({"", {Address("silent.txt"), Address("good.txt")}}), "note 2");
  server.BehaveWell();
  patience.Renew();
  EXPECT_EQ(**Fetch({"", {Address("silent.txt")}}), "note 1");
}

}  // namespace

}  // namespace Mokura
