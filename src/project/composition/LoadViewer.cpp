#include "project/composition/LoadViewer.h"

#include "core/events/EventManager.h"
#include "core/events/WebInterfaceEvents.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "project/MokInterface.h"

namespace Mokura {

namespace {

// 0 for what is no number.
template <class Number>
Number Read(const std::string& text, bool (*parse)(std::string_view, Number&)) {
  Number number = 0;
  if (text.empty() || parse(text, number)) return number;
  GameStatic::Logger::Error("the host app sent \"" + text + "\" for a number");
  return 0;
}

}  // namespace

void LoadViewer::OpenProject(const std::string& projectID, const std::string& slamsetting,
                             const std::string& minimumareascanned, const std::string& UID) {
  int setting = Read<int>(slamsetting, ParseInteger);
  float area = minimumareascanned.empty() ? 1 : Read<float>(minimumareascanned, ParseNumber);
  GameStatic::Logger::Info("OpenProject of the host app");
  GameStatic::isViewMode = true;
  GameStatic::UserID = UID;
  GetApp().Service<Preferences>().SetInt("slamsetting", setting);
  GetApp().Service<Preferences>().SetFloat("minimumareascanned", setting == 2 ? area : 0);
  if (projectID.empty()) return;

  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::ThreeD;
  GameStatic::SetPreviousScene("WebInterface");
  GameStatic::NextScene = "CreationViewerAR";
  GameStatic::Logger::Info("view creation");
  using namespace WebInterfaceEvents;
  Raise(StartLoadingEvent(LoadingTypeAnim::LiftBox));
  MokInterface::ViewProject(projectID, false);
  GameStatic::ProjectId = projectID;
}

void LoadViewer::OpenScanScene() {
  GameStatic::NextScene = "ARMarkerScan";
  GetApp().LoadSceneAsync("LoadingScene");
}

}  // namespace Mokura
