#include "app/ProjectOpener.h"
#include "app/scenes/AppScenes.h"
#include "app/scenes/ProjectList.h"
#include "engine/scene/App.h"
#include "ui/popups/GrowingScroll.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura {

namespace {

constexpr float widest = 560;

void AddHeader(Parent parent) {
  const Theme& theme = CurrentTheme();
  Label& name = AddLabel(parent, "Mokura", TextLook::Title);
  name.size = 34;
  AddLabel(parent, "Your projects").color = theme.quietText;
  AddElement(parent, "Space").Prefer({-1, 8});
}

void AddFooter(Parent parent) {
  AddElement(parent, "Space").Prefer({-1, 8});
  AddLabel(parent, "This list stands in for the web page that will be the app's home.", TextLook::Small);
}

}  // namespace

void BuildHomeScene(AppScene& scene) {
  auto& opener = scene.GetApp().Service<ProjectOpener>();
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  auto& background = AddElement(canvas, "Background").Fill().Owner().AddComponent<Image>();
  background.color = CurrentTheme().background;
  if (auto open = std::exchange(opener.atStart, nullptr)) return open();

  UIRect& safeArea = AddElement(canvas, "SafeArea").Fill();
  safeArea.Owner().AddComponent<SafeAreaController>();
  ScrollView& scroll = AddScrollView(safeArea);
  scroll.Frame().SetAnchors(Anchor::Bottom, Anchor::Top);
  scroll.Frame().SetSizeDelta({0, 0});
  scroll.Frame().FitContent(true, false).StayInParent(0).Prefer({widest, -1});
  auto& page = *scroll.content->Owner().GetComponent<VerticalLayout>();
  page.padding = {20, 20, 48, 32};
  AddHeader(page);
  Button& create = AddButton(page, "New project", ButtonLook::Primary, Icon::Plus);
  create.Clicked.Subscribe(create, [&opener] { opener.CreateProject(); });
  AddElement(page, "Space").Prefer({-1, 4});
  auto& projects = page.Owner().AddComponent<ProjectList>();
  projects.rows = AddColumn(page, "Projects");
  AddButton(page, "Open a file", ButtonLook::Quiet).Clicked.Subscribe(projects, [&projects] {
    projects.ChooseFile();
  });
  AddFooter(page);
}

}  // namespace Mokura
