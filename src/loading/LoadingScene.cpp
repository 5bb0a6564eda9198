/*
 * Builds the loading screen on one canvas and gives its parts to the two components that sit
 * there. A column holds four states, of which only the first starts active; the ProjectDownloader
 * keeps references to them and switches them later. Building fetches nothing: the opening begins
 * when the LoadingSceneController raises its event in its first frame.
 */
#include "loading/LoadingScene.h"

#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"
#include "loading/LoadingLook.h"
#include "loading/LoadingSceneController.h"
#include "loading/ProjectDownloader.h"
#include "ui/menus/BackKey.h"

namespace Mokura {

namespace {

// One of the things that the screen can say; the downloader shows one at a time.
VerticalLayout& AddState(Parent parent, const std::string& name, const std::string& title,
                         const std::string& explanation, bool isActive = false) {
  VerticalLayout& state = AddColumn(parent, name);
  AddCentredLabel(state, title, TextLook::Title);
  if (!explanation.empty())
    AddCentredLabel(state, explanation, TextLook::Body).color = CurrentTheme().quietText;
  state.Owner().SetActive(isActive);
  return state;
}

Button& AddWideButton(Parent parent, const std::string& text, Icon icon) {
  AddElement(parent, "Space").Prefer({-1, 4});
  return AddButton(parent, text, ButtonLook::Primary, icon);
}

void AddStates(Parent column, ProjectDownloader& downloader) {
  // The title is chosen once, while the scene is built, so GameStatic::NextScene has to be set
  // before this scene is loaded.
  bool isForScanner = GameStatic::NextScene == AppScenes::Scanner;
  auto& start =
      AddState(column, "Start", isForScanner ? "Opening the scanner" : "Opening your project", "", true);
  AddLoadingRing(start);
  downloader.initialProgress = start.Owner();

  auto& downloads = AddState(column, "Downloads", "Opening your project", "");
  downloader.loaderImg = AddProgressBar(downloads);
  downloader.assetCounter = AddCentredLabel(downloads, "", TextLook::Body);
  downloader.statusText = AddCentredLabel(downloads, "", TextLook::Small);
  downloader.panelLoader = downloads.Owner();

  auto& error = AddState(column, "Error", "This project can't be opened",
                         "It may be gone, or there is no connection to the server.");
  downloader.reloadBtn = AddWideButton(error, "Try again", Icon::Refresh);
  downloader.connectionErrorPanel = error.Owner();

  auto& viewing = AddState(column, "Only for viewing", "Made in another editor",
                           "You can look at this project here, but not change it.");
  downloader.viewProjectButton = AddWideButton(viewing, "View project", Icon::Visible);
  downloader.velkProjectPanel = viewing.Owner();
}

void BuildLoadingScene(AppScene& scene) {
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  auto [safeArea, column] = AddLoadingLook(canvas, LoadingMark::Project);
  // The downloader listens from its creation on, while the controller raises LoadProject in its
  // first frame at the earliest, so the request finds its listener.
  AddStates(column, canvas.Owner().AddComponent<ProjectDownloader>());

  auto& controller = canvas.Owner().AddComponent<LoadingSceneController>();
  controller._closeButton = AddWayBack(safeArea);
  // The operation is found by its text, which has to match the entry in the controller's
  // DescribeOperations; the compiler doesn't notice a difference.
  canvas.Owner().AddComponent<BackKey>().OnBack.Add(controller, "BackButton");
}

}  // namespace

void RegisterLoadingScene(App& app) { app.RegisterScene(AppScenes::Loading, BuildLoadingScene); }

}  // namespace Mokura
