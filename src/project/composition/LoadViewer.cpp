/*
 * Takes the texts of a host app, stores the options and the user, and opens a project or the
 * scanner through MokInterface. Numbers pass through Add first, so that a text that is no number
 * can't stop the writing of the options.
 */
#include "project/composition/LoadViewer.h"

#include "core/events/EventManager.h"
#include "core/events/WebInterfaceEvents.h"
#include "core/state/GameStatic.h"
#include "core/state/RequestProject.h"
#include "engine/base/Logger.h"
#include "engine/math/Math.h"
#include "project/MokInterface.h"
#include "project/ViewerOptions.h"

namespace Mokura {

namespace {

// "0" for what is no number.
void Add(TextArguments& sent, const std::string& name, const std::string& text) {
  float number;
  // An empty text leaves the name out, so that reading it later meets a missing value and not a
  // zero. "2" is kept as it is, "abc" is logged and becomes "0".
  if (text.empty()) return;
  bool isNumber = ParseNumber(text, number);
  if (!isNumber) Logger::Error("the host app sent \"" + text + "\" for a number");
  sent[name] = isNumber ? text : "0";
}

}  // namespace

void LoadViewer::OpenProject(const std::string& projectID, const std::string& slamsetting,
                             const std::string& minimumareascanned, const std::string& UID) {
  TextArguments sent;
  Add(sent, "slamsetting", slamsetting);
  Add(sent, "minimumareascanned", minimumareascanned);
  Logger::Info("OpenProject of the host app");
  GameStatic::UserID = UID;
  ViewerOptions::WriteSurfaceSearch(sent);
  // Without a project the call still has an effect: the surface options and the user's ID are
  // stored, and nothing is opened.
  if (projectID.empty()) return;

  RequestProject();
  Logger::Info("view creation");
  using namespace WebInterfaceEvents;
  Raise(StartLoadingEvent(LoadingTypeAnim::LiftBox));
  MokInterface::ViewProject(projectID, false);
}

void LoadViewer::OpenScanScene() { MokInterface::OpenScanner(); }

}  // namespace Mokura
