// How long a user waits around the home page. Needs a display: xvfb-run bench_web
#include <benchmark/benchmark.h>

#include <chrono>

#include "app/AppDriver.h"
#include "backend/Backend.h"
#include "backend/Locations.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "site/SiteProcess.h"
#include "web/PlaceARFramework.h"
#include "web/WebInterface.h"

namespace Mokura {

namespace {

double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

bool IsTrue(AppDriver& driver, const std::string& condition) {
  auto answer = std::make_shared<std::optional<bool>>();
  Web::WebInterface::Instance().EvaluateJavaScript(
      "String(Boolean(" + condition + "))", [answer](auto& result) { *answer = result.data == "true"; });
  driver.RunUntil([&] { return answer->has_value(); }, 5);
  return answer->value_or(false);
}

bool IsProjectComplete(AppDriver& driver) {
  auto* model = driver.app.FindComponent<SceneProjectDataManager>();
  return !driver.ShownScene().empty() && model->TweeningCreations.empty() &&
         !driver.app.FindObject("LoadingPanel");
}

// The sample, as a project of this device.
void AddProject() {
  const Locations& where = Locations::Instance();
  (void)Files::Copy(ProjectOpener::Samples().at(0), *where.ProjectFile("little-harbour"));
  (void)Files::Write(*where.ProjectRecord("little-harbour"), ToJson(RoomDB("little-harbour")));
}

// Start: below 2.5 s until the home page is complete. Open: from the tap to the project's first complete
// picture, 3.3 s of which are waits on purpose; below 5.3 s. Back: below 0.3 s until the page begins to show.
void WaitAroundTheHomePage(benchmark::State& state) {
  for (auto _ : state) {
    double start = Now();
    Site::SiteProcess site;
    AppDriver driver({"screen", 1280, 720, 96, 0, 0, true}, AppDriver::Display::Window);
    driver.app.Service<Preferences>().SetText("LocalEndpoint", *site.Start(driver.home.Path()));
    UseSite(driver.app, site);
    driver.app.LoadScene("Splashscreen");
    driver.RunUntil([&] { return driver.IsOn("WebInterface"); });
    const char* isComplete =
        "document.querySelector('.hero') && [...document.images].every(image => image.complete)";
    while (!IsTrue(driver, isComplete)) driver.RunUntil([] { return false; }, 0.02);
    state.counters["start"] = Now() - start;

    AddProject();
    start = Now();
    Web::WebInterface::Instance().EvaluateJavaScript("document.querySelector('.hero .main').click()");
    driver.RunUntil([&] { return IsProjectComplete(driver); });
    state.counters["open"] = Now() - start;

    start = Now();
    driver.app.LoadScene("WebInterface");
    driver.RunUntil([] { return Web::WebInterface::Instance().IsVisible(); });
    state.counters["back"] = Now() - start;
  }
}
BENCHMARK(WaitAroundTheHomePage)->Iterations(1)->Unit(benchmark::kMillisecond);

// With a project's picture in the room, 1280 x 720: 30 frames a second, and below 2 ms of a frame for the
// call that tells the page where the camera is.
void PictureInTheRoom(benchmark::State& state) {
  for (auto _ : state) {
    Site::SiteProcess site;
    AppDriver driver({"screen", 1280, 720, 96, 0, 0, true}, AppDriver::Display::Window);
    driver.app.Service<Preferences>().SetText("LocalEndpoint", *site.Start(driver.home.Path()));
    UseSite(driver.app, site);
    driver.app.LoadScene("Splashscreen");
    driver.RunUntil([&] { return driver.IsOn("WebInterface"); });
    while (!IsTrue(driver, "document.querySelector('[data-here]')"))
      driver.RunUntil([] { return false; }, 0.1);
    auto& page = Web::WebInterface::Instance();
    page.EvaluateJavaScript("document.querySelector('[data-here]').click()");
    while (!IsTrue(driver, "document.querySelector('[data-do=place]:not([hidden])')")) {
      driver.RunUntil([] { return false; }, 0.1);
    }
    page.EvaluateJavaScript("document.querySelector('[data-do=place]').click()");
    driver.RunUntil([] { return false; }, 2);

    constexpr double seconds = 5;
    int frames = 0;
    double calls = 0;
    auto counting = driver.app.On(Phase::Drawing, [&] {
      ++frames;
      double start = Now();
      page.EvaluateJavaScript(
          Web::PlaceARFramework::CameraTransformCall({0, 1.5f, 0}, {45, float(frames), 0}));
      calls += Now() - start;
    });
    driver.RunUntil([] { return false; }, seconds);
    state.counters["frames a second"] = frames / seconds;
    state.counters["call, ms"] = calls / frames * 1000;
  }
}
BENCHMARK(PictureInTheRoom)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Mokura
