// How the developers' canvas looks, and what it offers.
#include "core/state/AppScenes.h"
#include "devtools/canvas/DevModeCanvas.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura::DevTools {

namespace {

constexpr float sheetWidth = 300;

// The operation is bound by its text, so the compiler doesn't notice one that
// DevModeCanvasController::DescribeOperations lacks.
struct Row {
  Icon icon;
  const char *title, *detail;
  const char* operation;  // of the controller
};
// The rows appear in this order. "App scenes" has to stay the last one, because the list that it
// unfolds is added after all rows and should open right below it.
constexpr Row rows[] = {
    {Icon::Warning, "Report", "Log and picture of the screen", "ShowReport"},
    {Icon::Link, "Addresses", "Servers that the app talks to", "OpenAddresses"},
    {Icon::Settings, "Settings", "Signing in, a fresh start", "ShowSettings"},
    {Icon::Cube, "Bundles", "Fetch them, then to the bench", "FetchBundles"},
    {Icon::Edit, "Bench", "Tools for blocks and materials", "OpenBench"},
    {Icon::Menu, "App scenes", "All by name", "FoldScenes"},
};

// Those that nothing else opens are among them.
constexpr const char* appScenes[] = {
    AppScenes::Start,         AppScenes::Home,         AppScenes::HostApp,     AppScenes::Loading,
    AppScenes::Viewer,        AppScenes::Scanner,      AppScenes::Menus,       AppScenes::LandingPage,
    AppScenes::LetterTracing, AppScenes::TreasureHunt, AppScenes::ARCollector, AppScenes::Bench,
    AppScenes::Addresses,     AppScenes::Editor};

// The detail label is handed out along with the button, so that a row can use it to show progress.
struct RowParts {
  Button& button;
  Label& detail;
};

// AddButton brings a label even for an empty text. It is destroyed here, and an icon and a column
// with two labels take its place; the object is named after the title instead.
RowParts AddToolRow(Parent column, const Row& row) {
  Button& button = AddButton(column, "", ButtonLook::Plain);
  Destroy(button.Owner().GetComponentInChildren<Label>(true)->Owner());
  button.Owner().SetName(row.title);
  button.Frame().Prefer({-1, 60});
  auto& layout = *button.GetComponent<HorizontalLayout>();
  layout.padding = {12, 8, 0, 0};
  layout.spacing = 14;
  layout.alignment = Anchor::Left;
  AddIcon(button, row.icon).color = CurrentTheme().accent;
  VerticalLayout& texts = AddColumn(button);
  texts.spacing = 2;
  texts.Frame().Grow();
  AddLabel(texts, row.title, TextLook::Heading);
  return {button, AddLabel(texts, row.detail, TextLook::Small)};
}

// Each button hands its scene's name to OpenScene. The list comes back folded, and FoldScenes
// switches it from then on.
SceneObject& AddSceneList(Parent column, DevModeCanvasController& controller) {
  VerticalLayout& list = AddColumn(column, "Scenes");
  list.spacing = 0;
  list.padding = {40, 0, 0, 0};
  for (const char* name : appScenes) {
    // OpenScene passes the name on to LoadScene without asking whether there is such a scene, so
    // those that the app lacks get no button.
    if (!list.GetApp().HasScene(name)) continue;
    Button& button = AddButton(list, name, ButtonLook::Plain);
    button.GetComponent<HorizontalLayout>()->alignment = Anchor::Left;
    button.Frame().Prefer({-1, 40});
    button.OnClick.Add(controller, "OpenScene", std::string(name));
  }
  list.Owner().SetActive(false);
  return list.Owner();
}

// The width of 18 equals tabWidth in DevModeCanvas.cpp, by which KeepEdgeFree moves the safe area
// inwards. The offset of -18 puts the tab into the strip that this frees, so the numbers have to
// change together.
Button& AddTab(Parent safeArea) {
  const Theme& theme = CurrentTheme();
  auto& tab =
      AddElement(safeArea, "Tab").Pin(Anchor::Left, {18, 64}, {-18, 0}).Owner().AddComponent<RoundedRect>();
  tab.color = theme.accent;
  tab.radius = 6;
  Label& label = AddLabel(tab, "DEV", TextLook::Small);
  label.color = theme.onAccent;
  label.alignment = TextAlignment::Center;
  // Laid out 64 wide and 18 high; the quarter turn below makes it cover the tab's 18 by 64.
  label.Frame().Pin(Anchor::Center, {64, 18});
  label.Owner().SetLocalEulerAngles({0, 0, 90});
  return tab.Owner().AddComponent<Button>();
}

}  // namespace

void BuildDevModeCanvas(SceneObject& root) {
  AddCanvas(root, 900);  // below the popups
  SceneObject& safeArea = AddElement(root, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  Button& tab = AddTab(safeArea);

  // Added after the tab and before the panel, so that it covers the one and lies beneath the
  // other. The controller subscribes to the veil's Button, which closes the sheet on a tap beside
  // it.
  Image& veil = AddVeil(root);
  veil.Owner().AddComponent<Button>();
  veil.Owner().SetActive(false);
  VerticalLayout& panel = AddPanel(root, "DevSheet");
  panel.Frame().Dock(Edge::Left, sheetWidth, {8, 0, 8, 8});
  auto& sheet = panel.Owner().AddComponent<UIPanel>();
  // Read after Dock, which determines the panel's place. The hidden place lies 300 + 40 = 340
  // units further left, more than the panel's width and its margin of 8.
  sheet.showData.position = panel.Frame().AnchoredPosition();
  sheet.hideData.position = sheet.showData.position - Vec2(sheetWidth + 40, 0);
  HorizontalLayout& head = AddRow(panel);
  AddLabel(head, "For developers", TextLook::Title).Frame().Grow();
  Button& close = AddIconButton(head, Icon::Close);
  sheet.wayOut = close;
  ScrollView& list = AddScrollView(panel, "Tools");
  list.Frame().Prefer({-1, 0}).Grow(0, 1);
  list.content->GetComponent<VerticalLayout>()->spacing = 2;

  // OnFirstFrame and the operations use these members without checking them, so each has to be set
  // here.
  root.AddComponent<DevModeCanvasController>([&](DevModeCanvasController& controller) {
    controller.tab = tab;
    controller.closeButton = close;
    controller.sheet = sheet;
    controller.veil = veil.Owner();
    for (const Row& row : rows) {
      auto [button, detail] = AddToolRow(*list.content, row);
      button.OnClick.Add(controller, row.operation);
      // The string_view makes this compare the letters; two plain pointers would be compared by
      // address.
      if (row.operation != std::string_view("FetchBundles")) continue;
      controller.bundles = button.Owner();
      controller.bundleProgress = detail;
    }
    controller.scenes = AddSceneList(*list.content, controller);
  });
}

}  // namespace Mokura::DevTools
