/*
 * Builds the screen that is shown while a project opens: a badge, a column of four states below
 * it, and a back button. The elements are handed to two components on the canvas's object by
 * setting their fields. From then on ProjectDownloader switches the states and fills in the
 * progress, while LoadingSceneController shows the back button and leaves the scene.
 */
#include "backend/loading/LoadingScene.h"

#include "backend/loading/LoadingSceneController.h"
#include "backend/loading/ProjectDownloader.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "ui/panels/Spinner.h"
#include "ui/screen/SafeAreaController.h"

namespace {

constexpr float columnWidth = 300, badgeSize = 104;

Label& AddCentredLabel(Parent parent, const std::string& text, TextLook look) {
  Label& label = AddLabel(parent, text, look);
  label.alignment = TextAlignment::Center;
  return label;
}

// The app's mark, with a glow around it.
void AddBadge(Parent parent) {
  const Theme& theme = CurrentTheme();
  // Prefers a height of 104 + 28 = 132: the badge is pinned to the top, which leaves 28 free below
  // it.
  UIRect& place = AddElement(parent, "Badge").Prefer({-1, badgeSize + 28});
  RoundedRect& badge = AddPicture(place, nullptr, badgeSize * 0.3f);
  badge.Frame().Pin(Anchor::Top, Vec2(badgeSize));
  badge.color = theme.accent;
  badge.shadow = theme.shadowBlur * 1.5f;
  Image& mark = AddIcon(badge, Icon::Cube, badgeSize * 0.5f);
  mark.Frame().Pin(Anchor::Center, Vec2(badgeSize * 0.5f));
  mark.color = theme.onAccent;
}

// One of the things that the screen can say; the downloader shows one at a time.
VerticalLayout& AddState(Parent parent, const std::string& name, const std::string& title,
                         const std::string& explanation, bool isActive = false) {
  VerticalLayout& state = AddColumn(parent, name);
  AddCentredLabel(state, title, TextLook::Title);
  // Without an explanation no label is made, so no empty line is left under the title.
  if (!explanation.empty())
    AddCentredLabel(state, explanation, TextLook::Body).color = CurrentTheme().quietText;
  // Hidden states are built at once as well, so the downloader has nothing to create and only
  // switches them.
  state.Owner().SetActive(isActive);
  return state;
}

Button& AddWideButton(Parent parent, const std::string& text, Icon icon) {
  // A strip of height 4 keeps the button off the text above it.
  AddElement(parent, "Space").Prefer({-1, 4});
  return AddButton(parent, text, ButtonLook::Primary, icon);
}

void AddStates(Parent column, ProjectDownloader& downloader) {
  auto& start = AddState(column, "Start", "Opening your project", "", true);
  Image& ring = AddProgressRing(AddElement(start, "Ring").Prefer({-1, 36}));
  // Only an arc, since the turning of a full ring couldn't be seen.
  ring.fillAmount = 0.3f;
  ring.Owner().Parent()->AddComponent<Mokura::UI::Spinner>();
  downloader.initialProgress = start.Owner();

  // Has the same title as "Start", so the headline stays when one gives way to the other.
  auto& downloads = AddState(column, "Downloads", "Opening your project", "");
  downloader.loaderImg = AddProgressBar(downloads);
  // Both texts stay empty until the downloader sets them for its first file.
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
  auto& background = AddElement(canvas, "Background").Fill().Owner().AddComponent<Image>();
  background.color = CurrentTheme().background;
  UIRect& safeArea = AddElement(canvas, "SafeArea").Fill();
  safeArea.Owner().AddComponent<SafeAreaController>();

  VerticalLayout& column = AddColumn(safeArea);
  // Held by its top, so that the badge stays where it is when the state below changes.
  column.Frame().Pin(Anchor::Center, {columnWidth, 0}).FitContent(false, true).SetPivot(Anchor::Top);
  // The column's top lies 1.5 * 104 = 156 above the middle of the safe area, and its content grows
  // down from there.
  column.Frame().SetAnchoredPosition({0, badgeSize * 1.5f});
  AddBadge(column);
  // The downloader listens for LoadProject from its creation; the controller raises that event
  // only some time after its first frame.
  AddStates(column, canvas.Owner().AddComponent<ProjectDownloader>());

  Button& back = AddIconButton(safeArea, Icon::Back);
  back.Frame().Pin(Anchor::TopLeft, Vec2(CurrentTheme().controlHeight), {8, -8});
  // The controller hides this button in its first frame and shows it again on ShowCloseButton.
  canvas.Owner().AddComponent<LoadingSceneController>()._closeButton = back;
}

}  // namespace

void RegisterLoadingScene(App& app) { app.RegisterScene("LoadingScene", BuildLoadingScene); }
