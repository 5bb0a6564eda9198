/*
 * Opens a project made by somebody else and checks that its requests get neither the user's rights
 * at the site nor access to other servers at home. The script and the addresses in the project's
 * file each carry a "by" parameter that names the way of asking. The server's logger notes the
 * status for each name, and the tests poll these notes or count the refusals in the log.
 */
#include <atomic>
#include <map>
#include <mutex>

#include "app/RunningApp.h"
#include "app/SmallProject.h"
#include "backend/FromApp.h"
#include "backend/Locations.h"
#include "core/state/GameStatic.h"
#include "engine/base/ReplaceAll.h"
#include "engine/storage/Files.h"
#include "site/Website.h"
#include "support/TestServer.h"

namespace Mokura {
namespace {

// Whoever only looks at somebody's project, on a device with a project of his own.
class StrangersProject : public RunningApp {
 protected:
  StrangersProject() {
    site_.AddTo(server);
    // The logger runs on the server's threads while the test reads the answers, hence the lock.
    server.set_logger([this](const httplib::Request& request, const httplib::Response& response) {
      std::lock_guard guard(lock_);
      answers_[request.get_param_value("by")] = response.status;
    });
    elsewhere.Get("/on", SendOn);
    elsewhere.Post("/on", SendOn);
    // The app holds the same cookie that the site accepts, so a request sent as the app would
    // succeed. A 403 thus shows that the cookie wasn't sent along.
    SiteKey& key = app.Service<SiteKey>();
    key.site = server.At("");
    key.cookie = "mokura=secret";
    GameStatic::DjangoAPIAddress = server.At("");
    GameStatic::dynamicStorageServerPath = elsewhere.At("/storage/");
  }

  // By the script and by addresses in the project's file.
  void StartWithAll(const std::string& script, const std::string& folder) {
    // The first "home" is still the fixture's folder; the local text of that name begins with its
    // own declaration and hides it afterwards.
    const std::string file = home.Path() + "/Present.pmok", home = folder + "?by=";
    ASSERT_TRUE(WriteSmallProject(file, script));
    // The project is written, read back, given its picture, video and music, and written again to
    // the same file before the app opens it.
    auto project = *ProjectOpener::ReadFile(file);
    GameSaveManager& scene = *project->sceneList.scenes[0]->data;
    auto picture = NewRecord<ImageObjectData>("picture", {"0", "0", "0"});
    picture->imageURL = home + "picture";
    scene.imageData.push_back(picture);
    auto video = NewRecord<VideoObjectData>("video", {"0", "0", "0"});
    video->videoURL = home + "video.mp4";
    scene.videoData.push_back(video);
    project->sceneSettings->BGM->path = home + "music";
    ASSERT_TRUE(PmokLoader::CreatePmok(PmokLoader::DefaultPMOKVersion, *project, file));
    StartWithFile(file);
  }

  // 0: it hasn't asked yet.
  int AnswerTo(const std::string& way) {
    std::lock_guard guard(lock_);
    // A name without an answer is entered with 0.
    return answers_[way];
  }

  TestServer server, elsewhere;

 private:
  static void SendOn(const httplib::Request& request, httplib::Response& response) {
    // Status 307 keeps the method and the body, so a redirected POST arrives as a POST.
    response.set_redirect(request.get_param_value("to"), 307);
  }

  Site::Website site_{home.Path(), "mokura=secret"};
  std::mutex lock_;
  std::map<std::string, int> answers_;
};

// SITE and ELSEWHERE are replaced before use. The address after "to" is encoded once more:
// "redirected%2520post" becomes "redirected%20post" for the redirect, and "redirected post" at the
// site.
const char* script = R"(
  local Delete = '{"id": "mine"}'
  function Start()
    Mokura_GetURL('SITE/site/home?by=get')
    Mokura_PostURL('SITE/site/delete?by=post', Delete)
    Mokura_GetURL('ELSEWHERE/on?to=SITE/site/home%3Fby%3Dredirect')
    Mokura_PostURL('ELSEWHERE/on?to=SITE/site/delete%3Fby%3Dredirected%2520post', Delete)
    Mokura_DownloadExternalAudio('a', 'SITE/site/home?by=sound', function() end)
  end)";

}  // namespace

TEST_F(StrangersProject, NeverAsksTheSiteAsTheApp) {
  const Locations& places = Locations::Instance();
  // There must be a real project "mine" for the script to delete, or its survival at the end would
  // prove nothing.
  ASSERT_TRUE(Files::Copy(ProjectOpener::Samples().at(0), *places.ProjectFile("mine")));
  ASSERT_TRUE(Files::Write(*places.ProjectRecord("mine"), ToJson(RoomDB("mine"))));

  StartWithAll(ReplaceAll(ReplaceAll(script, "SITE", server.At("")), "ELSEWHERE", elsewhere.At("")),
               server.At("/site/home"));
  for (const char* way :
       {"get", "post", "redirect", "redirected post", "sound", "picture", "video.mp4", "music"}) {
    // Waiting for an answer first keeps a way that never asked from passing as refused.
    EXPECT_TRUE(RunUntil([&] { return AnswerTo(way) != 0; })) << "nothing asks by " << way;
    EXPECT_EQ(AnswerTo(way), 403) << way;
  }
  EXPECT_TRUE(Files::Exists(*places.ProjectFile("mine")));
}

TEST_F(StrangersProject, ReachesNothingElseAtHome) {
  TestServer lamp;
  // Both counters are atomic because they are raised from callbacks that may run on other threads.
  std::atomic<int> asked = 0, refused = 0;
  // FFmpeg fetches the video by itself.
  lamp.set_logger([&](auto& request, auto&) { asked += request.get_param_value("by") != "video.mp4"; });
  int hook = Logger::AddHook([&](LogLevel, const std::string& line) {
    refused += line.find("closed to what others have made") != line.npos;
  });
  StartWithAll(ReplaceAll(ReplaceAll(script, "SITE", lamp.At("")), "ELSEWHERE", elsewhere.At("")),
               lamp.At("/"));
  // Eight ways ask, and without the video seven refusals remain. Waiting for them first gives the
  // zero below its meaning.
  EXPECT_TRUE(RunUntil([&] { return refused >= 7; })) << "all but the video: " << refused;
  Logger::RemoveHook(hook);
  EXPECT_EQ(asked, 0);
}

}  // namespace Mokura
