/*
 * Tests the local website of Mokura over real connections, first inside the test and then as a
 * process of its own. The fixture joins a temporary home, the site and a server, puts projects
 * into the home as the app would leave them, and asks with or without the app's cookie. Most tests
 * go through accounts, publishing, pictures and markers and compare what different askers get. The
 * last ones start the site through SiteProcess and check that it stays reachable, ends requests
 * that go on forever, keeps its port and ends together with the app.
 */
#include "site/Website.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/fsuid.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "backend/projects/StoredProject.h"
#include "core/state/Resources.h"
#include "engine/data/Crypto.h"
#include "engine/images/Picture.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "site/SiteProcess.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

namespace Mokura::Site {
namespace {

class WebsiteTest : public testing::Test {
 protected:
  WebsiteTest() { site.AddTo(server); }

  // A new client each time, so no connection or header is carried from one request to the next.
  httplib::Client Browser() const {
    httplib::Client browser(server.At(""));
    browser.set_read_timeout(120);  // making a marker takes long on a busy machine
    // The cookie stands behind another one, so the site has to find it among several.
    if (isApp) browser.set_default_headers({{"Cookie", "a=b; mokura=secret"}});
    return browser;
  }
  // No answer and any status but 200 all become the same word, also a redirect. A test that needs
  // the exact status has to ask through Browser.
  std::string Get(const std::string& path, httplib::Headers headers = {}) {
    auto answer = Browser().Get(path, headers);
    return answer && answer->status == 200 ? answer->body : "refused";
  }
  std::string Post(const std::string& path, const std::string& body, httplib::Headers headers = {}) {
    auto answer = Browser().Post(path, headers, body, "application/json");
    return answer && answer->status == 200 ? answer->body : "refused";
  }
  // A refusal is no JSON, so it turns into an empty value here; reading a text from it gives ""
  // rather than an error.
  Json Ask(const std::string& path) { return Json::Parse(Get(path)).ValueOr({}); }
  Json Ask(const std::string& path, const Json& body) {
    return Json::Parse(Post(path, body.Write())).ValueOr({});
  }

  // The new account is also chosen, so after several calls the last one is signed in.
  std::string AddAccount(const std::string& name) {
    std::string id = Ask("/site/account", Json::Object({{"name", name}}))["id"].AsText();
    Choose(id);
    return id;
  }
  void Choose(const std::string& id) { Post("/site/current-account", Json::Object({{"id", id}}).Write()); }

  // Leaves both halves of a project, its record and its file. An empty owner stands for a project
  // that belongs to no account. The file is the same sample each time, so projects differ only by
  // their records.
  void AddProject(const std::string& id, const std::string& name, const std::string& owner) {
    RoomDB record(name, owner);
    record.ID = id;
    ASSERT_TRUE(Files::Copy(Resources::Path("sampleProjects/Little Harbour.pmok"),
                            DeviceFile("Creations/", id, ".pmok")));
    ASSERT_TRUE(Files::Write(home.Path() + "/AssetData/DBrooms/" + id + ".mokura", ToJson(record)));
  }
  // DeviceFile("Creations/", "a", ".pmok") is AssetData/Creations/a/a.pmok in the home. The folder
  // has to bring its own slash.
  std::string DeviceFile(const std::string& folder, const std::string& id, const std::string& ending) {
    return home.Path() + "/AssetData/" + folder + id + "/" + id + ending;
  }

  // The names in a list of the home page.
  std::vector<std::string> Listed(const char* list) {
    std::vector<std::string> names;
    Json home = Ask("/site/home");
    for (const Json& project : home[list].Elements()) names.push_back(project["name"].AsText());
    return names;
  }

  TemporaryHome home;
  // The order matters: the site needs the folder that home has made, and the server, declared
  // after the site, is gone before the site whose routes it calls.
  Website site{home.Path(), "mokura=secret"};
  TestServer server;
  bool isApp = true;  // who asks
};

using Names = std::vector<std::string>;

TEST_F(WebsiteTest, AnswersOnlyItselfAndTheApp) {
  std::string own = server.At(""), host = own.substr(7), port = host.substr(host.find(':'));
  struct Case {
    httplib::Headers headers;
    bool isOwn;
  };
  // The first three rows are accepted. The others come close on purpose: a host that merely begins
  // like the own one, the own address at another port, a cookie one letter too short or too long.
  // Comparing only beginnings would let some of them in.
  for (const Case& c : std::vector<Case>{{{}, true},
                                         {{{"Host", "localhost" + port}}, true},
                                         {{{"Origin", own}}, true},
                                         {{{"Host", "evil.example.org" + port}}, false},
                                         {{{"Host", "127.0.0.1.example.org" + port}}, false},
                                         {{{"Origin", "https://evil.example.org"}}, false},
                                         {{{"Origin", "http://127.0.0.1:1"}}, false},
                                         {{{"Origin", "null"}}, false},
                                         {{{"Cookie", ""}}, false},
                                         {{{"Cookie", "mokura=secre"}}, false},
                                         {{{"Cookie", "mokura=secret2"}}, false}}) {
    std::string told = c.headers.empty() ? "" : c.headers.begin()->second;
    for (const char* path : {"/", "/site/home", "/site/account", "/api/v2/markers/detail/a"}) {
      EXPECT_EQ(Get(path, c.headers) != "refused", c.isOwn) << path << " " << told;
    }
    EXPECT_EQ(Post("/site/account", R"({"name": "Eve"})", c.headers) != "refused", c.isOwn) << told;
  }
  isApp = false;
  // Who asks for a page, as a browser does, gets a sentence to read with the 403.
  auto page = Browser().Get("/settings", {{"Accept", "text/html,*/*"}});
  EXPECT_EQ(page->status, 403);
  EXPECT_EQ(page->body, "This page of Mokura opens in Mokura itself, not from elsewhere.");
}

TEST_F(WebsiteTest, WhoeverElseAsksSeesWhatWasPublishedForAll) {
  if (geteuid() != 0) GTEST_SKIP() << "only root can be somebody else";
  struct SomebodyElse {  // as the owner of this thread's connections
    // The user id for file access also becomes the owner of sockets made from now on, while the
    // process itself remains root. The destructor sets it back, also when a test ends early.
    SomebodyElse() { setfsuid(65534); }
    ~SomebodyElse() { setfsuid(0); }
  };
  AddProject("open", "Garden", "");
  AddProject("closed", "Diary", "");
  AddProject("draft", "Ideas", "");
  Choose(AddAccount("Mira"));
  std::string open =
      Ask("/site/publish", *Json::Parse(R"({"id": "open", "isPrivate": false})"))["id"].AsText();
  // Without isPrivate a project is published as private, as the refusals below show.
  std::string closed = Ask("/site/publish", *Json::Parse(R"({"id": "closed"})"))["id"].AsText();
  // Publishing gave new ids, and the files now lie under these too. Those under the first ids
  // stay, so that the loop below can check that they aren't handed out either.
  AddProject(open, "Garden", "");
  AddProject(closed, "Diary", "");

  isApp = false;
  auto file = [](const std::string& id) { return "/storage/UserProject/x/" + id + "/" + id + ".pmok"; };
  // Without the cookie, but as the same user, the page of a private project opens by its link,
  // while its file stays closed.
  EXPECT_NE(Get("/site/project/" + closed), "refused") << "its link, in a browser of the same user";
  EXPECT_EQ(Get(file(closed)), "refused");
  // From here to the end of the test each request comes from the other user.
  SomebodyElse now;
  for (std::string path :
       {"/Viewer/" + open, std::string("/assets/site.css"), "/site/project/" + open,
        "/picture/project/" + open, "/api/v2/creations/" + open, file(open), file("little-harbour")}) {
    EXPECT_NE(Get(path), "refused") << path;
  }
  for (std::string id : {closed, std::string("open"), std::string("closed"), std::string("draft")}) {
    for (std::string path : {"/site/project/" + id, "/picture/project/" + id, "/picture/thumbnail/" + id,
                             "/api/v2/creations/" + id, file(id)}) {
      EXPECT_EQ(Get(path), "refused") << path;
    }
  }
  EXPECT_EQ(Get("/site/home"), "refused");
  EXPECT_EQ(Get("/site/account"), "refused");
  EXPECT_EQ(Post("/site/publish", R"({"id": "draft", "isPrivate": false})"), "refused");
}

TEST_F(WebsiteTest, KeepsItsSettingsFromWhatIsNone) {
  Post("/site/settings", R"({"music": true})");
  // None of these is a JSON object. Each is refused, and what was saved before stays, as the next
  // line shows.
  for (const char* body : {"", "[]", "null", "{", "1"}) EXPECT_EQ(Post("/site/settings", body), "refused");
  EXPECT_EQ(Get("/site/settings"), R"({"music":true})");
}

TEST_F(WebsiteTest, NoIdLeadsOutOfItsFolder) {
  // Real files lie just outside the folders that are served, so a path that leads out would find
  // something. Without them a refusal could simply mean that nothing is there.
  ASSERT_TRUE(Files::Write(home.Path() + "/secret.json", R"({"ID": "x"})"));
  ASSERT_TRUE(Files::Write(home.Path() + "/secret.jpg", "secret"));
  // Slashes come plain and encoded, with one or two steps up, as an absolute path, and there is a
  // zero byte. Each is tried behind each of the twelve addresses, 72 requests in all.
  for (std::string id : {"..%2F..%2Fsecret", "../../secret", "..%2Fsecret", "%2Fetc%2Fpasswd", "..", "%00"}) {
    for (std::string path : {"/site/project/", "/api/v2/creations/", "/api/", "/storage/",
                             "/storage/UserProject/x/", "/s/", "/storage/Markers/", "/picture/account/",
                             "/picture/project/", "/picture/thumbnail/", "/assets/", "/fonts/"}) {
      EXPECT_EQ(Get(path + id), "refused") << path << id;
    }
    EXPECT_EQ(Post("/site/thumbnail/" + id, "x"), "refused") << id;
    EXPECT_EQ(Post("/site/publish", R"({"id": "../../secret"})"), "refused");
    EXPECT_EQ(Post("/site/current-account", R"({"id": "../../secret"})"), "refused");
  }
}

TEST_F(WebsiteTest, AccountsSeeTheirProjectsAndWhatOthersPublishForAll) {
  std::string mira = AddAccount("Mira"), jonas = AddAccount(" Jonas ");
  // The spaces around the name are gone, and the account added last is the current one.
  EXPECT_EQ(Ask("/site/account")["current"]["name"].AsText(), "Jonas");
  AddProject("a", "Garden", mira);
  AddProject("b", "Railway", jonas);
  AddProject("c", "From before", "");
  EXPECT_EQ(Listed("samples"), (Names{"Little Harbour", "Toy Workshop"}));
  // An account sees its own projects and those without an owner; Mira's garden is in neither list
  // until she publishes it for all.
  EXPECT_EQ(Listed("projects"), (Names{"Railway", "From before"}));
  EXPECT_EQ(Listed("shared"), Names{});
  EXPECT_EQ(Post("/site/publish", R"({"id": "a", "isPrivate": false})"), "refused");  // it's Mira's

  Choose(mira);
  Ask("/site/publish", Json::Object({{"id", "a"}, {"isPrivate", false}}));
  Choose(jonas);
  EXPECT_EQ(Listed("shared"), Names{"Garden"});
  Choose("");
  EXPECT_EQ(Listed("projects").size(), 3);  // nobody is signed in: nothing is kept apart
}

TEST_F(WebsiteTest, CopiesOfASynchronisedFolderCountForNothing) {
  std::string mira = AddAccount("Mira");
  AddProject("a", "Garden", mira);
  std::string id = Ask("/site/publish", Json::Object({{"id", "a"}, {"isPrivate", false}}))["id"].AsText();
  // Such copies are what a synchronised folder leaves when two devices write the same file. They
  // hold valid data, so only their names tell that they don't count.
  for (const std::string& file : {"published/" + id, "api/user-profile/" + mira}) {
    std::string path = home.Path() + "/Site/" + file;
    ASSERT_TRUE(Files::Copy(path + ".json", path + " (conflict).json"));
  }
  // The copy still says that the project is public. If it were read as well, the change to private
  // could be lost, and Mira would appear twice.
  Ask("/site/publish", Json::Object({{"id", "a"}, {"isPrivate", true}}));
  EXPECT_TRUE(Ask("/site/project/a")["isPrivate"].AsBool());
  EXPECT_EQ(Ask("/site/account")["all"].Elements().size(), 1u);
  EXPECT_EQ(Ask("/api/user-profile/search/?q=mira").Elements().size(), 1u);
}

TEST_F(WebsiteTest, AProjectFromTheFutureShowsItsNewPicture) {
  AddProject("a", "Garden", "");
  std::string file = DeviceFile("Creations/", "a", ".pmok");
  // The file's time lies a year ahead, so an address that relied on later writes having later
  // times would not change.
  auto later = std::filesystem::file_time_type::clock::now() + std::chrono::hours(24 * 365);
  std::filesystem::last_write_time(file, later);
  std::string before = Ask("/site/project/a")["picture"].AsText();
  StoredProject project("a", Locations(home.Path(), "", nullptr));
  ASSERT_TRUE(project.Write({.file = *Files::Read(file)}, project.Version()));
  EXPECT_NE(Ask("/site/project/a")["picture"].AsText(), before);
}

TEST_F(WebsiteTest, SaysWhichFolderCantBeUsed) {
  // Asks anew each time, so the answer follows what happens to the folders in between.
  auto problem = [this] { return Ask("/site/problem")["problem"].AsText(); };
  EXPECT_EQ(problem(), "");
  std::string records = home.Path() + "/AssetData/DBrooms";
  // A plain file now stands where the folder of the records should be, and the message has to name
  // that path.
  ASSERT_TRUE(Files::Write(records, "no folder"));
  EXPECT_NE(problem().find(records), std::string::npos) << problem();
  ASSERT_TRUE(Files::Delete(home.Path()));
  // With the whole home gone the message names the home itself; the full stop behind it tells it
  // from a path further below.
  EXPECT_NE(problem().find(home.Path() + "."), std::string::npos) << problem();
  ASSERT_TRUE(Files::MakeFolder(home.Path()));
  EXPECT_EQ(problem(), "");
}

TEST_F(WebsiteTest, AProjectWithoutANameIsUntitled) {
  AddProject("one", " ", "");
  EXPECT_EQ(Listed("projects"), Names{"Untitled"});
}

TEST_F(WebsiteTest, AnAccountsPictureIsKnownToTheRestApi) {
  std::string id = AddAccount("Mira");
  Bytes picture = EncodePng(Picture(40, 20, Color::White));
  Post("/site/account/" + id + "/picture", std::string(AsText(picture)));
  std::string address = Ask("/api/user-profile/" + id)["ProfilePictureURL"].AsText();
  ASSERT_TRUE(address.starts_with(server.At("/"))) << address;
  // The address in the profile is a whole one, while Get wants only the path, so the server's part
  // is cut off.
  EXPECT_TRUE(DecodePicture(AsBytes(Get(address.substr(server.At("").size())))));
  EXPECT_EQ(Post("/site/account/" + id + "/picture", "no picture"), "refused");
}

TEST_F(WebsiteTest, PeopleAreFoundHoweverTheirNamesAreTyped) {
  for (const char* name : {"Jürgen Weiß", "Ольга", "Σοφός", "田中太郎"}) AddAccount(name);
  struct Case {
    const char *typed, *found;
  };
  // The rows cover a beginning in small or capital letters, u with a separate mark for ü, SS for
  // ß, a capital Σ for the ς at the end of a word, and a part from the middle of a name. Names
  // aren't carried over into other alphabets, so olga finds nobody, and neither does a byte that
  // isn't UTF-8.
  for (auto [typed, found] :
       {Case{"jürg", "Jürgen Weiß"}, Case{"JÜRGEN", "Jürgen Weiß"}, Case{"ju\u0308rgen ", "Jürgen Weiß"},
        Case{"WEISS", "Jürgen Weiß"}, Case{"ольга", "Ольга"}, Case{"ΣΟΦΌΣ", "Σοφός"},
        Case{"太郎", "田中太郎"}, Case{"olga", ""}, Case{"\xff", ""}}) {
    Json people = Ask("/api/user-profile/search/?q=" + UrlEncode(typed));
    // An empty found means that nobody is expected; reading the first of no people then gives an
    // empty name as well.
    EXPECT_EQ(people.Count(), *found ? 1 : 0) << typed;
    EXPECT_EQ(people[0]["Name"].AsText(), found) << typed;
  }
}

TEST_F(WebsiteTest, NamesAreCountedInLetters) {
  std::string longest;
  // This letter takes two bytes in UTF-8, so 60 letters are 120 bytes. A limit in bytes would cut
  // or refuse the name; one more letter is too many.
  for (int i = 0; i < 60; ++i) longest += "Ж";
  EXPECT_EQ(Ask("/site/account", Json::Object({{"name", longest}}))["name"].AsText(), longest);
  EXPECT_EQ(Post("/site/account", Json::Object({{"name", longest + "a"}}).Write()), "refused");
}

TEST_F(WebsiteTest, APictureTakenForPublishingHoldsUntilTheProjectHasANewOne) {
  AddProject("a", "Garden", "");
  // The id in the address is "captured" followed by that of the project, here a.
  Post("/site/thumbnail/captureda", std::string(AsText(EncodePng(Picture(8, 8, Color::White)))));
  Json asked = Json::Object({{"id", "a"}, {"isPrivate", true}, {"usingCapturedThumbnail", true}});
  std::string id = Ask("/site/publish", asked)["id"].AsText();
  Bytes fromElsewhere = EncodeJpeg(Picture(16, 16, Color::White));
  ASSERT_TRUE(Files::Write(DeviceFile("Creations/", "a", ".jpg"), AsText(fromElsewhere)));
  // The widths tell the pictures apart: 8 is the one taken for publishing, 16 the one that came
  // later beside the project. That one alone doesn't replace the taken one; a new project file
  // does, as the next step shows.
  EXPECT_EQ(DecodePicture(AsBytes(Get("/picture/project/" + id)))->width, 8);
  ASSERT_TRUE(Files::Copy(Resources::Path("sampleProjects/Toy Workshop.pmok"),
                          DeviceFile("Creations/", "a", ".pmok")));
  EXPECT_GT(DecodePicture(AsBytes(Get("/picture/project/" + id)))->width, 8);

  std::string formerMark = Sha256Hex(fromElsewhere);  // as earlier versions left it
  ASSERT_TRUE(Files::Write(home.Path() + "/Site/thumbnails/" + id + ".replaced", formerMark));
  // The mark holds the hash of the picture that still lies beside the project, and with it the
  // taken picture counts again.
  EXPECT_EQ(DecodePicture(AsBytes(Get("/picture/project/" + id)))->width, 8);
}

TEST_F(WebsiteTest, CampaignsHaveSettingsAndTakeScores) {
  for (const char* campaign : {"treasure-hunt", "Toyfair"}) {
    std::string address = std::string("/api/campaign/") + campaign;
    EXPECT_GT(Ask(address + "/settings")["playtime"].AsInt(), 0) << campaign;
    EXPECT_EQ(Post(address + "/score", R"({"id": "me", "score": 10})"), "{}");
  }
  EXPECT_EQ(Get("/api/campaign/unknown/settings"), "refused");
}

TEST_F(WebsiteTest, PublishingGivesAFinalIdOnce) {
  AddProject("draft", "Garden", "");
  Json asked = Json::Object({{"id", "draft"}, {"isPrivate", true}});
  std::string final = Ask("/site/publish", asked)["id"].AsText();
  EXPECT_NE(final, "draft");
  // Publishing a second time with the draft's id leads to the same final id and makes no second
  // project.
  EXPECT_EQ(Ask("/site/publish", asked)["id"].AsText(), final);
  EXPECT_EQ(Ask("/site/project/" + final)["name"].AsText(), "Garden");  // the app hasn't moved it yet

  // From here the project is moved as the app does it: nothing is left under the draft's id, and
  // record and file lie under the final one. The old id must still lead there, both for reading
  // and for publishing.
  ASSERT_TRUE(Files::Delete(home.Path() + "/AssetData/DBrooms/draft.mokura"));
  ASSERT_TRUE(Files::Delete(DeviceFile("Creations/", "draft", ".pmok")));
  AddProject(final, "Garden", "");
  Json published = Ask("/site/project/draft");
  EXPECT_EQ(published["id"].AsText(), final);
  EXPECT_TRUE(published["isPublished"].AsBool());
  EXPECT_EQ(Ask("/site/publish", asked)["id"].AsText(), final);
  EXPECT_EQ(Post("/site/publish", R"({"id": "unknown"})"), "refused");
}

TEST_F(WebsiteTest, ACopyUnderADraftsIdIsAProjectOfItsOwn) {
  AddProject("draft", "Garden", "");
  Json asked = Json::Object({{"id", "draft"}, {"isPrivate", true}});
  std::string first = Ask("/site/publish", asked)["id"].AsText();
  AddProject(first, "Garden", "");  // the app has moved it; what is still there came in later
  // Both ids now have files of their own, so the draft's id can no longer stand for the published
  // project. It is shown as unpublished and gets another final id.
  AddProject("draft", "Backup", "");
  EXPECT_FALSE(Ask("/site/project/draft")["isPublished"].AsBool());
  std::string second = Ask("/site/publish", asked)["id"].AsText();
  EXPECT_NE(second, first);
  AddProject(second, "Backup", "");
  ASSERT_TRUE(Files::Delete(home.Path() + "/AssetData/DBrooms/draft.mokura"));
  ASSERT_TRUE(Files::Delete(DeviceFile("Creations/", "draft", ".pmok")));
  // Once the second project has moved too, the draft's id leads to the one that was published from
  // it last, and the first stays published under its own.
  EXPECT_EQ(Ask("/site/project/draft")["id"].AsText(), second);
  EXPECT_TRUE(Ask("/site/project/" + first)["isPublished"].AsBool());
}

TEST_F(WebsiteTest, DeletingEndsWhatBelongsToAProject) {
  std::string mira = AddAccount("Mira"), jonas = AddAccount("Jonas");
  AddProject("a", "Garden", mira);
  // A further file in the project's folder, which shows that deleting takes the whole folder and
  // not just the known files.
  std::string picture = home.Path() + "/AssetData/Creations/a/images/b.mokura";
  ASSERT_TRUE(Files::Write(picture, "picture"));
  Choose(mira);
  Post("/site/thumbnail/captureda", std::string(AsText(EncodePng(Picture(8, 8, Color::White)))));
  Ask("/site/publish", *Json::Parse(R"({"id": "a", "usingCapturedThumbnail": true})"));
  Choose(jonas);
  // Neither another account nor anybody can delete here: the first project is Mira's, the second a
  // sample. The picture checked below must have survived both attempts.
  EXPECT_EQ(Post("/site/delete", R"({"id": "a"})"), "refused");
  EXPECT_EQ(Post("/site/delete", R"({"id": "little-harbour"})"), "refused");
  EXPECT_TRUE(Files::Exists(picture));
  Choose(mira);
  EXPECT_EQ(Post("/site/delete", R"({"id": "a"})"), "{}");
  EXPECT_FALSE(Files::Exists(picture));
  // What publishing and the taken picture left in the site's own folders has to go too.
  EXPECT_TRUE(Files::ListBelow(home.Path() + "/Site/published").empty());
  EXPECT_TRUE(Files::ListBelow(home.Path() + "/Site/thumbnails").empty());
}

TEST_F(WebsiteTest, TheAppGetsProjectsFromTheDevicesOwnFiles) {
  AddProject("garden", "Garden", "mira");
  EXPECT_EQ(Ask("/api/v2/creations/garden")["HostID"].AsText(), "mira");
  std::string file = Get("/storage/UserProject/mira/garden/garden.pmok");
  EXPECT_EQ(file, Files::ReadText(DeviceFile("Creations/", "garden", ".pmok")).ValueOr(""));
  // The sample comes with the site and isn't in the device's folders. Its file equals the one
  // above because AddProject copies this very sample.
  Json sample = Ask("/api/v2/creations/little-harbour");
  std::string id = "little-harbour";
  EXPECT_EQ(Get("/storage/UserProject/" + sample["HostID"].AsText() + "/" + id + "/" + id + ".pmok"), file);
}

TEST_F(WebsiteTest, ASampleBecomesAProjectWhenItIsChanged) {
  AddProject("little-harbour", "Little Harbour", "samples");  // as the app keeps what it has shown
  EXPECT_EQ(Listed("projects"), Names{});
  RoomDB record("My harbour", "samples");
  // The two times are equal, so they don't betray a change; the new name is enough to make it a
  // project.
  record.UpdatedTime = record.CreatedTime;
  ASSERT_TRUE(Files::Write(home.Path() + "/AssetData/DBrooms/little-harbour.mokura", ToJson(record)));
  EXPECT_EQ(Listed("projects"), Names{"My harbour"});
  EXPECT_EQ(Ask("/api/v2/creations/little-harbour")["Name"].AsText(), "My harbour");
}

TEST_F(WebsiteTest, PublishedProjectsAreMarkersOfTheirOwners) {
  std::string mira = AddAccount("Mira"), jonas = AddAccount("Jonas");
  AddProject("a", "Garden", mira);
  AddProject("b", "Secret garden", mira);
  AddProject("c", "Not published", mira);
  // Without a marker the answer is an empty object, not a refusal.
  EXPECT_EQ(Get("/api/v2/markers/detail/a"), "{}");
  Choose(mira);
  std::string garden =
      Ask("/site/publish", *Json::Parse(R"({"id": "a", "isPrivate": false})"))["id"].AsText();
  Ask("/site/publish", *Json::Parse(R"({"id": "b", "isPrivate": true})"));

  // The garden's marker is made an hour older than that of the second project. Otherwise both
  // could be of nearly the same time and their order would be left to chance.
  std::filesystem::last_write_time(home.Path() + "/Site/markers/" + garden + ".jpg",
                                   std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
  Json own = Ask("/api/v2/markers/retrieve/all/" + mira);
  ASSERT_EQ(own.Count(), 2);
  EXPECT_EQ(own[1]["id_project"].AsText(), garden) << "the newest comes first";
  Choose(jonas);
  // Others see only the public marker, while Mira's own list above had the private one as well.
  Json markers = Ask("/api/v2/markers/retrieve/all/" + mira);
  ASSERT_EQ(markers.Count(), 1);
  EXPECT_EQ(markers[0]["id_project"].AsText(), garden);
  EXPECT_EQ(Ask("/api/v2/markers/detail/" + garden), markers[0]);
  std::string picture = markers[0]["path"].AsText();
  ASSERT_TRUE(picture.starts_with(server.At("/"))) << picture;
  std::string printed = Get(picture.substr(server.At("").size()));
  EXPECT_TRUE(DecodePicture(AsBytes(printed)));
  // A file name may follow the address without changing the picture.
  EXPECT_EQ(Get(picture.substr(server.At("").size()) + "/My%20garden.jpg"), printed) << "to be kept";
  Bytes red = EncodePng(Picture(64, 64, Color::Red));
  // Taking a picture isn't tied to the owner: Jonas is signed in here. It is used only when Mira
  // publishes with it.
  EXPECT_NE(Post("/site/thumbnail/captureda", std::string(red.begin(), red.end())), "refused");
  Choose(mira);
  Ask("/site/publish",
      Json::Object({{"id", garden}, {"isPrivate", false}, {"usingCapturedThumbnail", true}}));
  // Compares the bytes with the marker as it was first fetched, so even a marker made anew with
  // the same look would have to match exactly.
  auto isPrinted = [&] { return Get(picture.substr(server.At("").size())) == printed; };
  EXPECT_TRUE(isPrinted()) << "there may be prints of it";
  EXPECT_EQ(Ask("/api/v2/markers/detail/" + garden), markers[0]);
  std::string renew = Json::Object({{"id", garden}}).Write();
  Choose(jonas);
  EXPECT_EQ(Post("/site/marker", renew), "refused") << "it is Mira's";
  Choose(mira);
  // Only this request makes a new marker, and only for the owner. Publishing again, even with
  // another picture, left the old one as it was.
  EXPECT_NE(Post("/site/marker", renew), "refused");
  EXPECT_FALSE(isPrinted());
  // With the picture gone, asking for it makes one, so the address in the marker goes on working.
  ASSERT_TRUE(Files::Delete(home.Path() + "/Site/markers/" + garden + ".jpg"));
  EXPECT_TRUE(DecodePicture(AsBytes(Get(picture.substr(server.At("").size())))))
      << "earlier versions made none";
  Choose(jonas);

  Json featured = Ask("/api/marker/featured/usermarker/app/");
  ASSERT_EQ(featured.Count(), 1);
  EXPECT_EQ(featured.Members()[0].second["uid"].AsText(), mira);
  EXPECT_EQ(Get("/api/v2/markers/retrieve/all/" + jonas), "[]");
  AddProject("d", "Nobody's", "");
  const Json publish = *Json::Parse(R"({"id": "d", "isPrivate": false})");
  // With nobody signed in, the project is published without an owner. It then shows up for whoever
  // signs in, until it is published again from an account, which binds it to that one.
  Choose("");
  Ask("/site/publish", publish);
  EXPECT_EQ(Get("/api/v2/markers/retrieve/all/" + jonas), "[]");
  Choose(jonas);
  EXPECT_EQ(Ask("/api/v2/markers/retrieve/all/" + jonas).Count(), 1) << "whoever signs in has it";
  Ask("/site/publish", publish);
  Choose(mira);
  EXPECT_EQ(Ask("/api/v2/markers/retrieve/all/" + jonas).Count(), 1) << "it belongs to whoever published it";
}

TEST_F(WebsiteTest, AShortLinkIsAWholeAddressThatLeadsOn) {
  std::string address = server.At("/Viewer/p?action=scan");
  std::string link = Ask("/api/shorten_link/", Json::Object({{"url", address}}))["url_hash"].AsText();
  ASSERT_TRUE(link.starts_with(server.At("/s/"))) << link;
  // Three characters are the "/s/"; the rest is the key that the other request takes.
  std::string path = link.substr(server.At("").size()), key = path.substr(3);
  EXPECT_EQ(Ask("/api/shorten_link/get_data", Json::Object({{"url_hash", key}}))["url"].AsText(), address);
  auto answer = Browser().Get(path);
  // The client doesn't follow redirects unless told to, so the target can be read from the header.
  EXPECT_EQ(answer->get_header_value("Location"), address);
}

TEST_F(WebsiteTest, TheStudioHasPagesAndTheSampleALogo) {
  for (const char* page : {"/studio", "/studio/Creation/p", "/PublicProfile/ann"})
    EXPECT_NE(Get(page).find("studio.js"), std::string::npos) << page;
  // The logo's id comes from the list on the home page, so both must agree for the picture to be
  // found.
  std::string logo = Ask("/site/home")["samples"][0]["logo"].AsText();
  auto picture = DecodePicture(AsBytes(Get("/storage/Asset/CustomLoader/" + logo + "-whiteloader.png")));
  EXPECT_TRUE(picture);
}

TEST_F(WebsiteTest, HasTheBuiltInBundlesAndTheirList) {
  const std::string folder = "/storage/assets-2020-12-28/android/";
  // PK is how zip archives begin, so a page with an error text wouldn't pass.
  for (const char* name : {"android", "basicGeometry22.mokura"})
    EXPECT_TRUE(Get(folder + name).starts_with("PK")) << name;
}

// By `connect`, or `bind` for who wants to be there.
int OpenAt(const std::string& address, int (*open)(int, const sockaddr*, socklen_t)) {
  sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  place.sin_port = htons(uint16_t(std::stoi(address.substr(address.rfind(':') + 1))));
  int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0), yes = 1;
  // Without this a bind could fail merely because former connections of the port are still winding
  // down, and the port would look taken.
  setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  // The caller gets an open socket and has to close it; on failure it is closed here and -1 comes
  // back.
  if (open(socket, reinterpret_cast<sockaddr*>(&place), sizeof place) == 0) return socket;
  close(socket);
  return -1;
}

int Connect(const std::string& address) {
  int socket = OpenAt(address, connect);
  EXPECT_GE(socket, 0);
  return socket;
}

// Sends it as it is, and returns whatever comes until the other side ends.
std::string Exchange(const std::string& address, const std::string& text) {
  int socket = Connect(address);
  std::string answer;
  char part[1000];
  (void)!write(socket, text.data(), text.size());
  // Ends at a closed connection or an error. As long as the other side holds the connection open,
  // this waits.
  for (ssize_t count; (count = read(socket, part, sizeof part)) > 0;) answer.append(part, size_t(count));
  close(socket);
  return answer;
}

// A start that fails gives an empty address, on which the tests then fail.
std::string Begin(SiteProcess& site, const std::string& home) { return site.Start(home).ValueOr(""); }

TEST(SiteProcess, HasTimeForTheAppWhateverOthersDo) {
  TemporaryHome home;
  SiteProcess site;
  std::string address = Begin(site, home.Path());
  std::vector<int> silent;
  // These connections never send a word and stay open while the app asks. A site that gave each of
  // them a waiting thread from a small pool would have none left, and the app would run into its
  // two seconds.
  for (int i = 0; i < 300; ++i) silent.push_back(Connect(address));
  httplib::Client app(address);
  app.set_read_timeout(2);
  EXPECT_TRUE(app.Get("/"));
  std::for_each(silent.begin(), silent.end(), close);

  std::string host = "Host: " + address.substr(7) + "\r\n", account = R"({"name": "Eve"})";
  // Writes a whole request with the right cookie and a length that fits the body; more is for
  // further header lines, each with its own line end.
  auto post = [&](const std::string& more, const std::string& body) {
    return "POST /site/account HTTP/1.1\r\n" + host + "Cookie: " + site.Cookie() + "\r\n" + more +
           "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
  };
  std::string foreign = "Origin: http://evil.example.org\r\n";
  // The body is itself a complete request with the right cookie. The outer one comes from a
  // foreign origin and is answered with 403.
  EXPECT_NE(Exchange(address, post(foreign, post("", account))).find(" 403 "), std::string::npos);
  EXPECT_NE(Exchange(address, post("Content-Encoding: gzip\r\n", account)).find(" 415 "), std::string::npos);
  EXPECT_EQ(app.Get("/site/account")->body.find("Eve"), std::string::npos);
  // The same request without the extra header is accepted, so the refusals above come from that
  // header and not from the way the request is written.
  EXPECT_NE(Exchange(address, post("", account)).find(" 200 "), std::string::npos);
}

TEST(SiteProcess, EndsARequestThatDoesNotEnd) {
  TemporaryHome home;
  SiteProcess site;
  std::string address = Begin(site, home.Path());
  struct Case {
    const char* name;
    std::string part;  // sent again and again
    useconds_t pause;
  };
  // The request line is followed by headers without end, by one header without end, or by a single
  // byte every ten milliseconds. The last sends at most about 1500 bytes in the 15 seconds, so a
  // limit on size alone wouldn't stop it.
  for (const Case& c : {Case{"headers", "X: " + std::string(1000, 'x') + "\r\n", 0},
                        Case{"one header", std::string(1000, 'x'), 0}, Case{"a slow sender", "x", 10'000}}) {
    int socket = Connect(address);
    std::string part = "GET / HTTP/1.1\r\n";
    size_t sent = 0;
    auto latest = std::chrono::steady_clock::now() + std::chrono::seconds(15);
    bool isOpen = true;
    while (isOpen && std::chrono::steady_clock::now() < latest) {
      // Sending fails once the other side has closed the connection. Without the flag the system
      // would answer that with a signal that ends the test.
      isOpen = send(socket, part.data(), part.size(), MSG_NOSIGNAL) > 0;
      sent += part.size();
      part = c.part;
      usleep(c.pause);
    }
    close(socket);
    EXPECT_FALSE(isOpen) << c.name;
    // 20u << 20 is 20 MiB. Much more would mean that the site goes on reading what it should have
    // ended.
    EXPECT_LT(sent, 20u << 20) << c.name << ": no more than the system holds ready";
  }
  std::string ranges = "Range: bytes=0-";
  // Makes 1001 ranges that each ask for the whole file. The answer has to be as long as one
  // without ranges, not a thousand times the file.
  for (int i = 0; i < 1000; ++i) ranges += ",0-";
  std::string request = "GET /assets/site.css HTTP/1.1\r\nHost: " + address.substr(7) + "\r\n";
  EXPECT_EQ(Exchange(address, request + ranges + "\r\n\r\n").size(),
            Exchange(address, request + "\r\n").size());
}

TEST(SiteProcess, IsStartedAgainAndNobodyElseGetsItsPort) {
  TemporaryHome home;
  SiteProcess site;
  std::string address = Begin(site, home.Path());
  int process = 0;
  // The number of the main thread is that of the process, so this lists the children which that
  // thread has started; the first is the site.
  std::ifstream("/proc/self/task/" + std::to_string(getpid()) + "/children") >> process;
  // Nothing but a real child may be killed: 0 would mean the test's own process group, and 1 the
  // first process of the system.
  ASSERT_GT(process, 1);
  kill(process, SIGKILL);
  httplib::Client app(address);
  // A short wait, so that the loop tries the port many times while the site is coming back.
  app.set_read_timeout(0, 50'000);
  bool isThere = false, isTaken = false;
  for (int i = 0; i < 600 && !isThere && !isTaken; ++i) {
    // In each round a stranger tries to take the port before the site is looked after. Were the
    // port free for a moment between the end and the new start, the bind could succeed.
    int stranger = OpenAt(address, bind);
    isTaken = stranger >= 0;
    if (isTaken) close(stranger);
    site.KeepRunning();
    isThere = bool(app.Get("/"));
  }
  EXPECT_FALSE(isTaken);
  EXPECT_TRUE(isThere);
}

TEST(SiteProcess, ThatCannotStartLeavesNobodyWaitingUntilItIsTriedAgain) {
  TemporaryHome home;
  // This program ends at once without answering, so each start fails.
  SiteProcess first("/bin/false"), second("/bin/false");  // at least one has a port that the system chose
  std::string addresses[] = {Begin(first, home.Path()), Begin(second, home.Path())};
  auto isAnswered = [](const std::string& address) {
    int socket = OpenAt(address, connect);
    // Closing gives 0, so a connection that came about is closed and counts as true in one step.
    return socket >= 0 && close(socket) == 0;
  };
  // At first connections are still accepted, in the hope that a start succeeds. The loop gives the
  // sites at least 30 seconds to stop that.
  for (int i = 0; i < 3000 && (isAnswered(addresses[0]) || isAnswered(addresses[1])); ++i) {
    first.KeepRunning();
    second.KeepRunning();
    usleep(10'000);
  }
  for (const std::string& address : addresses) {
    EXPECT_FALSE(isAnswered(address));
    // Nobody listens any more, yet the port remains held, so binding it has to fail.
    EXPECT_LT(OpenAt(address, bind), 0) << "nobody else gets the port";
  }
  first.TryAgain();
  second.TryAgain();
  // Connections are accepted again right after the call, without waiting for the program to run.
  EXPECT_TRUE(isAnswered(addresses[0]) && isAnswered(addresses[1]));
}

TEST(SiteProcess, EndsWithTheAppAlsoWhenThatCrashes) {
  TemporaryHome home;
  std::string address;
  {
    SiteProcess site;
    address = Begin(site, home.Path());
    EXPECT_TRUE(httplib::Client(address).Get("/"));
  }
  EXPECT_FALSE(httplib::Client(address).Get("/"));

  int told[2];
  ASSERT_EQ(pipe(told), 0);
  pid_t app = fork();
  // The child plays the app: it starts a site, tells the address through the pipe and kills
  // itself. No destructor runs then, so the site has to notice the end by other means.
  if (app == 0) {
    SiteProcess site;
    std::string started = Begin(site, home.Path());
    (void)!write(told[1], started.data(), started.size());
    raise(SIGKILL);
  }
  waitpid(app, nullptr, 0);
  char text[100];
  // A failed read gives -1, which would become a huge length; it is counted as 0, and the check
  // below then fails with an empty address.
  address.assign(text, size_t(std::max<ssize_t>(read(told[0], text, sizeof text), 0)));
  ASSERT_TRUE(address.starts_with("http://127.0.0.1:")) << address;
  bool isThere = true;
  // The end may take a moment, so it asks again for at least 100 seconds before giving up.
  for (int i = 0; i < 5000 && isThere; ++i) {
    isThere = bool(httplib::Client(address).Get("/"));
    usleep(20'000);
  }
  EXPECT_FALSE(isThere);
}

}  // namespace
}  // namespace Mokura::Site
