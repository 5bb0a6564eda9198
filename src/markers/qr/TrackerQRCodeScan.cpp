/*
 * Watches the code of the QR marker found last and acts when its text changes. OnUpdate looks the
 * marker up by name among the tracker's images and hands a new code to Examine, which sorts it
 * into a short link, a project or an app link. Short links are resolved by the backend and then go
 * the way of projects, through BringProject; app links take the project away and may carry an
 * access code. Results leave as events, and examinedCode ties late answers to the code they belong
 * to.
 */
#include "markers/qr/TrackerQRCodeScan.h"

#include <algorithm>
#include <charconv>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/projects/StoredProject.h"
#include "backend/records/AppMarkers.h"
#include "core/events/EventManager.h"
#include "core/events/ScanAREvents.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "engine/base/HasAny.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/base/ReplaceAll.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "markers/targets/TrackerImageTargetController.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Markers {

namespace {

constexpr const char* noProject = AppMarkers::code;  // until a code names one

// ".../<id>?action=scan&origin=shorten"
std::string ProjectOf(const std::string& address) {
  // Without a slash rfind gives npos, and adding one wraps to 0, so the whole address is used.
  return UrlDecode(Locations::WithoutQuery(address.substr(address.rfind('/') + 1)));
}

// The site of this computer may have had another port when the code was made.
bool IsShortLink(const std::string& text) {
  std::string link = LowerCase(text), shortLinks = LowerCase(Settings::Text("shortLinks"));
  if (!shortLinks.empty() && HasAny(link, {shortLinks})) return true;
  for (std::string host : {"http://127.0.0.1", "http://localhost"}) {
    size_t path = link.find('/', host.size());
    bool isHost = link.starts_with(host + ":") || path == host.size();
    if (isHost && path != link.npos && link.compare(path, 3, "/s/") == 0) return true;
  }
  return false;
}

}  // namespace

// Goes through the segments between '&' and returns the first match: in "?a=1&b=2" the key "b"
// passes over "a=1" and gives "2". Segments without '=' are skipped. "b=" gives an empty string, a
// missing key gives nothing.
std::optional<std::string> ParseQueryString(std::string_view query, std::string_view key) {
  if (query.starts_with('?')) query.remove_prefix(1);
  while (!query.empty()) {
    std::string_view segment = query.substr(0, query.find('&'));
    // The last segment has no '&' behind it, and removing more than is left would be undefined
    // behaviour.
    query.remove_prefix(std::min(segment.size() + 1, query.size()));
    size_t equals = segment.find('=');
    if (equals == segment.npos || UrlDecode(segment.substr(0, equals)) != key) continue;
    return UrlDecode(segment.substr(equals + 1));
  }
  return {};
}

void TrackerQRCodeScan::OnFirstFrame() {
  Listen(*this, &TrackerQRCodeScan::OnQRMarker);
  Listen(*this, &TrackerQRCodeScan::OnReset);
}

void TrackerQRCodeScan::OnQRMarker(const MarkerScanEvents::MarkerQREvent& event) {
  if (event.found) {
    if (event.Object) markerQRActive = *event.Object;
  } else if (!event.Object || markerQRActive.Get() == event.Object) {
    // One that gets another project stays in sight.
    auto* target = event.Object ? event.Object->GetComponent<TrackerImageTargetController>() : nullptr;
    if (!target || !target->Tracked) markerQRActive = nullptr;
  }
}

void TrackerQRCodeScan::OnUpdate() {
  if (!markerQRActive) return;
  const auto& images = tracker->Images();
  auto seen = std::find_if(images.begin(), images.end(),
                           [this](auto& image) { return image.name == markerQRActive->Name(); });
  // A code that can't be read at the moment leaves examinedCode as it is, so the same code isn't
  // examined again when it reappears.
  if (seen == images.end() || seen->code.empty() || seen->code == examinedCode) return;
  Examine(*markerQRActive, std::string(seen->code));
}

void TrackerQRCodeScan::Examine(SceneObject& marker, const std::string& text) {
  // Set before the branches, since the answer to a short link is accepted only while this holds
  // the link.
  examinedCode = text;
  Logger::Info("detected : " + text);
  if (IsShortLink(text)) {
    ResolveShortLink(marker, text);
  } else if (!HasAny(text, {"applink?"})) {
    std::string prefix = Backend::Instance().Config.mainHostAddress + "?action=scan&data=";
    // The prefix followed by "p1" becomes "p1"; a text without the prefix is taken whole as a
    // project id.
    BringProject(marker, ReplaceAll(text, prefix, ""));
  } else {
    TakeProjectAway(marker);
    if (HasAny(text, {"action=scanaccess"})) TakeAccessCode(text);
  }
}

void TrackerQRCodeScan::ResolveShortLink(SceneObject& marker, const std::string& link) {
  // When the answer comes, the marker may be out of view or gone, or there may be another code.
  auto isWaiting = [self = Ref(*this), marker = Ref(marker), link] {
    return self && marker && self->examinedCode == link;
  };
  auto bring = [this, isWaiting, marker = Ref(marker)](const std::string& address) {
    if (isWaiting()) BringProject(*marker, ProjectOf(address));
  };
  auto fail = [this, isWaiting, marker = Ref(marker)](const std::string& reason) {
    if (isWaiting()) TellFailure(*marker, reason);
  };
  Backend::Instance().MokuraAPI->GetProjectURL(link, bring, fail);
}

void TrackerQRCodeScan::TellFailure(SceneObject& marker, const std::string& reason) {
  Logger::Error("a QR code: " + reason);
  WidgetProxy::Root().ShowNotice("This QR code leads to no project.");
  TakeProjectAway(marker);
}

// The one that the code before has brought. That code may come back.
void TrackerQRCodeScan::TakeProjectAway(SceneObject& marker) {
  // Forgotten, or BringProject would take the same project for one that is still on the marker and
  // do nothing.
  lastqrprojectID.clear();
  Raise(MarkerScanEvents::ReloadProjectQREvent{&marker, noProject});
}

void TrackerQRCodeScan::BringProject(SceneObject& marker, const std::string& namedId) {
  if (auto place = Locations::Instance().ProjectFolder(namedId); !place) {
    return TellFailure(marker, place.Error());
  }
  // The code may be older than the publishing, which has given the project another id.
  std::string projectId = StoredProject::Find(namedId).Id();
  // Both must match: the same project on another marker is brought there too.
  if (projectId == lastqrprojectID && marker.Name() == lastMarkerQRID) return;
  lastqrprojectID = projectId;
  lastMarkerQRID = marker.Name();
  Raise(MarkerScanEvents::ReloadProjectQREvent{&marker, projectId});
}

void TrackerQRCodeScan::TakeAccessCode(const std::string& text) {
  std::string user = ParseQueryString(text, "user").value_or("");
  std::string type = ParseQueryString(text, "type").value_or("");
  int number = 0;
  auto [end, error] = std::from_chars(type.data(), type.data() + type.size(), number);
  // The user taken up last isn't taken up again. The type has to be a whole number: an empty one,
  // "12a" and one too large for an int are all refused.
  if (user == GameStatic::deeplinkUser || error != std::errc() || end != type.data() + type.size()) return;
  GameStatic::deeplinkData = ParseQueryString(text, "data").value_or("");
  GameStatic::deeplinkId = "";
  GameStatic::deeplinkUser = user;
  GameStatic::depplinkType = number;
  constexpr float rest = 30;  // seconds
  Raise(ScanAREvent::TemporaryDisableMarkerEvent{"activateqr", rest});
  Raise(ScanAREvent::ShowScanAccessUserEvent{GameStatic::deeplinkData});
}

}  // namespace Mokura::Markers
