/*
 * Builds the welcome screen from a table of pages: a sideways scroll view with one cell per page,
 * and below it a bar with Skip, Next and a dot for each page. It makes the objects and hands them
 * to the controller, which does the scrolling and answers the buttons. What the controller uses in
 * its first frame is wired here, so a part that is dropped or renamed has to change there too. The
 * number of columns and dots follows from the table.
 */
#include "tutorials/landing/LandingPage.h"

#include "engine/ui/Widgets.h"
#include "tutorials/landing/LandingPageController.h"
#include "ui/menus/BackKey.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura::Tutorials {

namespace {

struct Page {
  Icon icon;
  Color color;
  const char* title;
  const char* text;
};
// The order here is the order on the screen. The last entry gets the buttons that lead into the
// app, and the controller hides Skip and Next there, so a new page belongs before it.
const Page pages[] = {
    {Icon::Cube,
     {0.06f, 0.47f, 0.92f},
     "Things you can walk around",
     "Mokura shows projects that stand in a room: models, pictures, videos, sounds and notes."},
    {Icon::Camera,
     {0.16f, 0.62f, 0.48f},
     "In your own room",
     "Point the camera at the floor or at a marker, and a project appears right there."},
    {Icon::Edit,
     {0.95f, 0.55f, 0.18f},
     "Made by you",
     "Place things, arrange them in scenes, and let them answer to a tap. No code needed."},
    {Icon::Play, {0.55f, 0.36f, 0.85f}, "Where to first?", "You can do all of it later, too."},
};

// The bar's height is used twice, for the bar and for the room the pages leave free, so that the
// two don't overlap.
constexpr float barHeight = 76, textWidth = 300;

// Returns the column, so that the caller can put buttons below the text of the last page.
VerticalLayout& AddPage(LandingPageController& landing, Parent list, const Page& page) {
  SceneObject& cell = AddElement(list, page.title).Owner();
  VerticalLayout& column = AddColumn(cell);
  column.Frame().Pin(Anchor::Center, {textWidth, 0}).FitContent(false, true);
  column.spacing = 16;
  auto& disc = AddElement(column, "Picture").Prefer({-1, 132}).Owner();
  // The whole picture element is handed over, so that on a low screen the controller can switch it
  // off and the column closes the gap.
  landing.pictures.emplace_back(disc);
  auto& circle = AddElement(disc, "Disc").Pin(Anchor::Center, Vec2(132)).Owner().AddComponent<RoundedRect>();
  circle.color = page.color;
  // Half of 132, which turns the square into a circle.
  circle.radius = 66;
  Image& icon = AddIcon(circle, page.icon, 60);
  icon.Frame().Pin(Anchor::Center, Vec2(60));
  icon.color = Color::White;
  Label& title = AddLabel(column, page.title, TextLook::Title);
  Label& text = AddLabel(column, page.text);
  text.color = CurrentTheme().quietText;
  title.alignment = text.alignment = TextAlignment::Center;
  return column;
}

// The element takes touches on 20 by 44, while the dot drawn in its middle is just 10 wide. The
// accent mark is added after the resting dot and so lies over it.
void AddDot(Parent row, ToggleGroup& group, bool isOn) {
  SceneObject& object = AddElement(row, "Dot").Prefer({20, 44}).Owner();
  auto add = [&](const char* name, Color color) -> UIRect& {
    auto& dot = AddElement(object, name).Pin(Anchor::Center, Vec2(10)).Owner().AddComponent<RoundedRect>();
    dot.radius = 5;
    dot.color = color;
    return dot.Frame();
  };
  UIRect& rest = add("Rest", CurrentTheme().line);
  auto& toggle = object.AddComponent<Toggle>();
  toggle.target = rest.GetComponent<Graphic>();
  toggle.mark = add("Mark", CurrentTheme().accent);
  toggle.SetGroup(&group);
  toggle.SetIsOnQuietly(isOn);
}

}  // namespace

void BuildLandingPage(AppScene& scene) {
  Canvas& canvas = AddCanvas(scene.CreateObject("Canvas"));
  auto& background = AddElement(canvas, "Background").Fill().Owner().AddComponent<Image>();
  background.color = CurrentTheme().panel;
  SceneObject& safeArea = AddElement(canvas, "SafeArea").Fill().Owner();
  safeArea.AddComponent<SafeAreaController>();
  auto& landing = safeArea.AddComponent<LandingPageController>();
  // The operation is found by its name, which has to match the one in the controller's
  // DescribeOperations.
  safeArea.AddComponent<BackKey>().OnBack.Add(landing, "LookAround");

  SceneObject& viewport = AddElement(safeArea, "Pages").Fill({0, 0, 0, barHeight}).Owner();
  viewport.AddComponent<Image>().color = Color::Clear;  // catches drags
  viewport.AddComponent<ClipArea>();
  auto& view = viewport.AddComponent<ScrollView>();
  // The controller glides to a page itself once a drag ends; movement left over from the drag
  // would work against that.
  view.vertical = view.inertia = false;
  view.wheelStep = 0;  // it would stop between two pages
  landing.scrollRectInfo = view;
  SceneObject& list = AddElement(viewport, "List").Dock(Edge::Left, 0).FitContent(true, false).Owner();
  view.content = list.GetComponent<UIRect>();
  landing.listInfoLanding = list.AddComponent<GridLayout>();
  // As many columns as pages put them all in one row. Without spacing, and with cells as wide as
  // the view, four pages lie at the scroll positions 0, 1/3, 2/3 and 1, as the controller reckons.
  landing.listInfoLanding->columns = int(std::size(pages));
  landing.listInfoLanding->spacing = Vec2(0);
  VerticalLayout* last = nullptr;
  // After the loop, `last` is the column of the final page; the table must not be empty.
  for (const Page& page : pages) last = &AddPage(landing, list, page);
  landing.QR = AddButton(*last, "Scan", ButtonLook::Primary, Icon::QrCode);
  landing.NoLogin = AddButton(*last, "Look around", ButtonLook::Quiet);
  landing.Login = AddButton(*last, "Sign in", ButtonLook::Plain);

  HorizontalLayout& bar = AddRow(safeArea, "Bar");
  bar.Frame().Dock(Edge::Bottom, barHeight, {20, 20, 0, 12});
  landing.Skip = AddButton(bar, "Skip", ButtonLook::Plain);
  landing.Next = AddButton(bar, "Next");
  // Both are pinned to the ends of the bar and not laid out in the row, so the dots stay in the
  // middle when the controller hides them.
  for (auto* button : {&landing.Skip, &landing.Next}) {
    (*button)->Frame().GetComponent<LayoutElement>()->ignoreLayout = true;
  }
  landing.Skip->Frame().Pin(Anchor::Left, {96, 44});
  landing.Next->Frame().Pin(Anchor::Right, {96, 44});
  HorizontalLayout& dots = AddRow(bar, "Dots");
  dots.Owner().AddComponent<LayoutElement>().ignoreLayout = true;
  dots.Frame().Pin(Anchor::Center, {0, 44}).FitContent(true, false);
  dots.spacing = 0;
  landing.posInfoLandingObj = dots.Owner();
  auto& group = dots.Owner().AddComponent<ToggleGroup>();
  // The controller numbers the toggles as it finds them, so the dots are made in the order of the
  // pages.
  for (size_t i = 0; i < std::size(pages); ++i) AddDot(dots, group, i == 0);
}

}  // namespace Mokura::Tutorials
