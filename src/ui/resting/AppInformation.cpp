/*
 * Fetches the maintenance message for a label and opens the store or education pages. Addresses
 * come from Settings, and MokuraUtility opens the pages; the request reports to a callback, so the
 * first frame does not wait for the answer.
 */
#include "ui/resting/AppInformation.h"

#include "core/state/Settings.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/ui/Button.h"

namespace Mokura {

namespace {

std::string Explain(const HttpResponse& response) {
  switch (response.outcome) {
    case HttpOutcome::HttpError:
      // For example "Status Code: 503-Service Unavailable Message: " and then the body.
      return "Request finished Successfully, but the server sent an error. Status Code: " +
             std::to_string(response.status) + "-" + response.statusMessage +
             " Message: " + std::string(response.Text());
    case HttpOutcome::TimedOut:
      return "Processing the request Timed Out!";
    default:
      return "Request Finished with Error! " + response.error;
  }
}

}  // namespace

void MaintenanceStatus::OnFirstFrame() {
  HttpRequest request(Settings::Text("realtimeDatabase") + "/Maintenance/Message.json");
  request.headers.push_back({"Cache-Control", "no-cache"});
  request.timeLimit = 3;
  SendRequest(*this, std::move(request), [this](HttpResponse& response) {
    // On failure the label keeps its text and the reason goes to the log.
    if (!response.Ok()) {
      Logger::Info(Explain(response));
    } else if (statusMaintenance) {
      statusMaintenance->text = response.Text();
    }
  });
}

void CheckUpdateApp::OnFirstFrame() {
  if (auto* button = GetComponent<Button>()) button->Clicked.Subscribe(*this, [this] { OpenAppStore(); });
}

void CheckUpdateApp::OpenAppStore() {
  // Platforms other than iOS get the Android page.
  bool isIos = GetApp().Service<Device>().platform == Platform::Ios;
  MokuraUtility::OpenPage(Settings::Text(isIos ? "iosStorePage" : "androidStorePage"));
}

void SetChromeAsDefault::OpenUrlInChrome() {
  MokuraUtility::OpenPage(url.empty() ? Settings::Text("educationAddress") : url);
}

}  // namespace Mokura
