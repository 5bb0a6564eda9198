/*
 * Copies what a page, link or host app sent into the preferences, one named value at a time, and
 * readies a request to open the viewer. The writers are chained so that the first unreadable value
 * stops the rest, which leaves the values before it changed and those after it as they were.
 * PrepareViewer records the request before it touches a preference and announces loading only once
 * its own value is stored.
 */
#include "project/ViewerOptions.h"

#include "backend/analytics/Analytics.h"
#include "core/events/EventManager.h"
#include "core/events/WebInterfaceEvents.h"
#include "core/state/RequestProject.h"
#include "engine/base/LowerCase.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

namespace {

Preferences& Stored() { return App::Current().Service<Preferences>(); }

// An unreadable value returns before SetInt, so the number stored earlier stays.
bool WriteInteger(const TextArguments& sent, const std::string& name) {
  int value = 0;
  if (!ReadArgument(sent, name, value)) return false;
  Stored().SetInt(name, value);
  return true;
}

// `missing` goes in as the fallback and comes out as the value to store: unless ReadArgument
// overwrites it, the fallback itself is written.
bool WriteNumber(const TextArguments& sent, const std::string& name, float missing) {
  if (!ReadArgument(sent, name, missing)) return false;
  Stored().SetFloat(name, missing);
  return true;
}

// What the user is to see first. Other words than these aren't reported.
ProjectRequest::Mode OpenMode(const TextArguments& sent) {
  std::string mode = sent.contains("mode") ? LowerCase(sent.at("mode")) : "3d";
  bool isAR = mode == "ar";
  // "projectId" must be in `sent` for both modes, also when no "mode" came, as that counts as
  // "3d". "AR" is lowered and opens AR; a word like "vr" opens 3D.
  if (isAR || mode == "3d") Analytics::LogScreen(sent.at("projectId"), isAR ? "view_ar" : "view_3d");
  return isAR ? ProjectRequest::Mode::AR : ProjectRequest::Mode::ThreeD;
}

}  // namespace

void ViewerOptions::Reset() {
  for (const char* name : {"hideswitchmode", "slamsetting", "disableshadowreceiver"})
    Stored().SetInt(name, 0);
  Stored().SetFloat("minimumareascanned", 0);
  Stored().SetFloat("arstartsize", 1);
}

void ViewerOptions::ForgetHost() {
  Reset();
  Stored().SetInt("onlyAR", 0);
  for (const char* name : {"customfont", "deeplinkCustomLoader"}) Stored().Delete(name);
}

bool ViewerOptions::WriteSurfaceSearch(const TextArguments& sent) {
  if (!WriteInteger(sent, "slamsetting")) return false;
  // Reads back the number that was just written. For 2 the area falls back to 1; for the others it
  // is set to 0, so that an area from an earlier request doesn't linger.
  if (Stored().GetInt("slamsetting") == 2) return WriteNumber(sent, "minimumareascanned", 1);
  Stored().SetFloat("minimumareascanned", 0);
  return true;
}

bool ViewerOptions::WriteForScanner(const TextArguments& sent) {
  return WriteInteger(sent, "slamsetting") && WriteInteger(sent, "hideswitchmode");
}

bool ViewerOptions::Write(const TextArguments& sent) {
  return WriteSurfaceSearch(sent) && WriteInteger(sent, "disableshadowreceiver") &&
         WriteInteger(sent, "hideswitchmode") && WriteNumber(sent, "arstartsize", 1);
}

bool ViewerOptions::PrepareViewer(const TextArguments& sent) {
  RequestProject({.mode = OpenMode(sent)});
  // On failure the project request above stands already, but no loading event is raised.
  if (!WriteInteger(sent, "onlyAR")) return false;
  using namespace WebInterfaceEvents;
  Raise(StartLoadingEvent(LoadingTypeAnim::LiftBox));
  return true;
}

}  // namespace Mokura
