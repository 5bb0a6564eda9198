/*
 * Builds the sample pages for the app's own widgets and hands them out as a table of names and
 * build functions. A caller gives a build function an empty canvas and then has to run the app for
 * a while, because some pages open their popup or unfold a part a moment after they are built. One
 * page sets single parts out in the gallery's columns; the others lay a sheet, question, message
 * or panel over the full gallery, which serves as a busy background. The parts are wired by hand
 * here: each component is given the objects it works on.
 */
#include "support/ui_gallery/WidgetPages.h"

#include "assets/resting/MaterialPanel.h"
#include "assets/resting/SwipeDetector.h"
#include "core/events/EventManager.h"
#include "core/resting/AppEvents.h"
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "support/ui_gallery/UIGallery.h"
#include "ui/notices/Confirmation.h"
#include "ui/resting/BaseTweening.h"
#include "ui/resting/FoldingPanel.h"
#include "ui/resting/GradientColor.h"
#include "ui/resting/InputFieldLabel.h"
#include "ui/resting/LivelyParts.h"
#include "ui/resting/NotificationMessage.h"
#include "ui/resting/PullUpSheet.h"
#include "ui/resting/SnappingSlide.h"
#include "ui/resting/ToggleExpand.h"
#include "ui/resting/TutorialVideoController.h"
#include "ui/resting/UIPopupMessage.h"
#include "ui/resting/URLLinkButton.h"
#include "ui/slides/CustomBulletIndicator.h"

namespace Mokura {

namespace {

// The size is set twice: as a wish for a parent with a layout, and directly for a parent without
// one, like the folding area below.
RoundedRect& AddTile(Parent parent, Vec2 size, Color color, float radius = 8) {
  auto& tile = AddElement(parent, "Tile").Prefer(size).Owner().AddComponent<RoundedRect>();
  tile.Frame().SetSizeDelta(size);
  tile.color = color;
  tile.radius = radius;
  return tile;
}

// Builds a sliding row of pages with dots under it, and a separate row of bullets. The scroll view
// is put together by hand, so it has to be given its clipping area and its content here.
void AddSlide(Parent column) {
  const Theme& theme = CurrentTheme();
  VerticalLayout& panel = AddGallerySection(column, "Slide");
  SceneObject& view = AddElement(panel, "Slide").Prefer({-1, 130}).Owner();
  view.AddComponent<ClipArea>();
  auto& scroll = view.AddComponent<ScrollView>();
  scroll.vertical = false;
  HorizontalLayout& row = AddRow(view);
  row.spacing = 0;
  row.expandHeight = true;
  // Holds the row at the left edge over the full height of the view; fitting its content then lets
  // it become wider than the view, so there is something to slide.
  row.Frame().SetAnchors(Anchor::BottomLeft, Anchor::TopLeft);
  row.Frame().SetPivot(Anchor::Left);
  row.Frame().SetSizeDelta({0, 0});
  row.Frame().SetAnchoredPosition({0, 0});
  row.Frame().FitContent(true, false);
  scroll.content = row.Frame();
  for (int i = 0; i < 4; ++i) {
    RoundedRect& page = AddTile(row, {100, 130}, theme.accent.WithAlpha(0.1f + 0.1f * float(i)), 12);
    // Page 0 is switched off before the slide is initialized, so the sample also covers a row with
    // a hidden page.
    page.Owner().SetActive(i > 0);
    AddLabel(page, "Page " + std::to_string(i)).Frame().Fill(12);
  }
  HorizontalLayout& marker = AddRow(panel, "Dots");
  marker.spacing = 6;
  marker.alignment = Anchor::Center;
  RoundedRect& dot = AddTile(marker, {8, 8}, theme.line, 4);
  dot.Owner().AddComponent<PageDot>([&](PageDot& made) {
    // The lit tile lies inside the grey one and fills it. PageDot is given the lit one, so the
    // grey one can stay visible beneath it.
    RoundedRect& lit = AddTile(dot, {8, 8}, theme.accent, 4);
    lit.Frame().Fill();
    made.dot = lit.Owner();
  });
  auto& slide = view.AddComponent<SnappingSlide>([&](SnappingSlide& made) {
    made.scrollRect = scroll;
    made.PageMarker = marker.Owner();
  });
  // The pages, the row and the dot have to be there before this, and a page can be chosen only
  // after it.
  slide.Initialize();
  slide.ShowPage(1);

  HorizontalLayout& bullets = AddRow(panel, "Bullets");
  // The row leaves the widths alone, or it would undo the 24 that the active bullet is given
  // below.
  bullets.controlWidth = false;
  bullets.spacing = 6;
  bullets.alignment = Anchor::Center;
  RoundedRect& bullet = AddTile(bullets, {8, 8}, theme.accent, 4);
  // It serves as the template for the bullets, so it is switched off and doesn't show as one
  // itself.
  bullet.Owner().SetActive(false);
  auto& indicator = bullets.Owner().AddComponent<CustomBulletIndicator>([&](CustomBulletIndicator& made) {
    made.templateObject = bullet.Frame();
    made.activeTransform.SizeDelta = {24, 8};
  });
  indicator.InitBullet(4);
  indicator.ActivateBullet(2);
}

// Two samples, each worked by a switch: a row of tiles that folds up, and a box that grows.
void AddFolding(Parent column) {
  const Theme& theme = CurrentTheme();
  VerticalLayout& panel = AddGallerySection(column, "Folding");
  Toggle& unfolded = AddSwitch(panel, "Unfolded", true);
  SceneObject& area = AddElement(panel, "Area").Prefer({-1, 48}).Owner();
  std::vector<Ref<UIRect>> tiles;
  for (int i = 0; i < 4; ++i) {
    RoundedRect& tile = AddTile(area, Vec2(44), theme.accent.WithAlpha(0.25f + 0.2f * float(i)));
    // Tiles 44 wide stand 56 apart, at 0, 56, 112 and 168, which leaves gaps of 12. They are
    // pinned because the area has no layout.
    tile.Frame().Pin(Anchor::Left, Vec2(44), {float(i) * 56, 0});
    tiles.emplace_back(tile.Frame());
  }
  auto& folding = area.AddComponent<FoldingPanel>([&](FoldingPanel& made) { made.Panels = tiles; });
  // The switch begins on because the tiles begin spread out; the two have to agree at the start.
  unfolded.ValueChanged.Subscribe(folding, [&folding](bool isOn) { folding.ToggleFoldViewModeButton(isOn); });

  Toggle& more = AddSwitch(panel, "More");
  // Higher than the box of 40, so the box can grow inside it without pushing the section around.
  UIRect& place = AddElement(panel, "Place").Prefer({-1, 110});
  RoundedRect& box = AddTile(place, {200, 40}, theme.field);
  box.Frame().Pin(Anchor::TopLeft, {200, 40});
  Label& detail = AddLabel(box, "It grows to show this.");
  detail.Frame().Pin(Anchor::Bottom, {180, 50});
  more.Owner().AddComponent<ToggleExpand>([&](ToggleExpand& made) {
    made.rectTransform = box.Frame();
    made.toggle = more;
    made.objectsToEnable = {detail.Frame()};
  });
  // Turned on a moment later instead of at once, so that ToggleExpand is in place and the picture
  // shows the box unfolded.
  more.After(0.1, [&more] { more.SetIsOn(true); });
}

// Adds one line of news. The message starts with a space because the name is set apart from it and
// comes before it.
void AddNotification(Parent column, const std::string& name, int count, const std::string& time) {
  HorizontalLayout& row = AddRow(column, name);
  RoundedRect& picture = AddTile(row, Vec2(40), CurrentTheme().accent.WithAlpha(0.2f), 20);
  VerticalLayout& texts = AddColumn(row);
  texts.spacing = 2;
  texts.Frame().Grow();
  auto& notification = row.Owner().AddComponent<NotificationMessage>([&](NotificationMessage& made) {
    made.Image = picture;
    made.Message = AddLabel(texts, "");
    made.MessageTime = AddLabel(texts, "", TextLook::Small);
  });
  notification.NotifCount = count;
  notification.SetMessage(" liked \"Forest house\"", nullptr, time);
  notification.SetName(name);
}

void AddControls(Parent column) {
  const Theme& theme = CurrentTheme();
  VerticalLayout& panel = AddGallerySection(column, "Controls");
  TextInput& field = AddTextInput(panel);
  // Leaves room for the label, which stands inside the field above the text.
  field.Frame().Prefer({-1, 64});
  Label& name = AddLabel(field, "Name of the project", TextLook::Small);
  name.Frame().Fill({14, 14, 0, 0});
  field.Owner().AddComponent<InputFieldLabel>([&](InputFieldLabel& made) {
    made.Label = name;
    made.offset = {0, 18};
    made.NullColor = made.ValColor = theme.quietText;
  });
  // Set after the label's component has been added, so it is there when the text changes.
  field.SetText("Forest house");
  AddButton(panel, "Open a page", ButtonLook::Quiet, Icon::Link).Owner().AddComponent<URLLinkButton>().URL =
      "https://example.org";
  HorizontalLayout& row = AddRow(panel);
  auto& gradient = AddElement(row, "Gradient").Prefer({64, 44}).Owner().AddComponent<Image>();
  gradient.Owner().AddComponent<GradientColor>();
  AddIcon(row, Icon::Refresh, 32).Owner().AddComponent<RotateAnimation>();
  AddIcon(row, Icon::Heart, 32).Owner().AddComponent<PulsatingObject>();
  auto& tint = AddTile(row, Vec2(32), theme.line).Owner().AddComponent<TweenColor>();
  tint.targetColor = theme.accent;
  // These run without end, so what a picture shows of them depends on how long the app has run.
  // Yoyo takes the colour to the target and back again.
  tint.PlayOnStart = tint.Loop = true;
  tint.LoopType = LoopType::Yoyo;
  auto& shake = AddTile(row, Vec2(32), theme.accent).Owner().AddComponent<TweenShakeScale>();
  shake.strength = Vec3(0.3f);
  shake.PlayOnStart = shake.Loop = true;
}

void BuildParts(Canvas& canvas) {
  auto all = AddGalleryColumns(canvas);
  size_t count = all.size();
  AddSlide(*all[0]);
  // The remainder keeps the index within the columns there are: with two, the controls go back to
  // the first; with one, everything stands in it.
  AddFolding(*all[1 % count]);
  AddControls(*all[2 % count]);
  VerticalLayout& news = AddGallerySection(*all[0], "News");
  // One piece of news from a single person with a plain word for the time, and one with a count of
  // 3 and a full date, to show both forms.
  AddNotification(news, "Sofa", 1, "now");
  AddNotification(news, "Tama", 3, "2024-03-01 14:05:00");
}

void BuildSheet(Canvas& canvas) {
  BuildGallery(canvas);
  PullUpSheet sheet = AddPullUpSheet(canvas.Owner(), "Objects");
  GridLayout& grid = AddGrid(*sheet.content, 3, 110);
  // 30 tiles in 3 columns make 10 rows of 110, at least 1100 high, so there is enough to scroll in
  // the sheet.
  for (int i = 0; i < 30; ++i) AddTile(grid, {0, 110}, CurrentTheme().field, 12);
}

void BuildQuestion(Canvas& canvas) {
  BuildGallery(canvas);
  Confirmation& question = AddConfirmation(canvas.Owner(), {"No", "Yes"});
  question.ShowPanel("This project can't be loaded. Leave the editor?");
}

// The box is an ordinary panel; the component that shows it sits on the canvas and is given the
// box, its label and its button.
void BuildMessage(Canvas& canvas) {
  BuildGallery(canvas);
  VerticalLayout& box = AddPanel(canvas, "Message");
  box.Frame().Pin(Anchor::Top, {300, 0}, {0, 100}).FitContent(false, true);
  // Has to be added before the popup, which looks it up on the box while it is being filled in.
  box.Owner().AddComponent<CanvasGroup>();
  auto& message = canvas.Owner().AddComponent<UIPopupMessage>([&](UIPopupMessage& made) {
    made.PopupCanvas = box.GetComponent<CanvasGroup>();
    made.PopupRT = box.Frame();
    made.Message = AddLabel(box, "");
    made.OKButton = AddButton(box, "OK");
    made.ShowPosition = {0, -24};
  });
  // Opened shortly after the build, when the app is already running and can play it.
  message.After(0.05, [&message] {
    message.ShowPopup(UIPopupMessage::PopupType::MESSAGE_OK, "Your picture is in the gallery.");
  });
}

// Sets up a list of videos with a screen above it. The controller sits on the canvas and is given
// the player, the panel and a row for each title.
void BuildTutorialVideos(Canvas& canvas) {
  const Theme& theme = CurrentTheme();
  BuildGallery(canvas);
  // Added before the panel, so it lies over the gallery but under the panel.
  auto& overlay = AddElement(canvas, "Overlay").Fill().Owner().AddComponent<Image>();
  VerticalLayout& panel = AddPanel(canvas, "Tutorials");
  panel.Frame().Pin(Anchor::Center, {340, 0}).FitContent(false, true);
  auto& screen = AddElement(panel, "Screen").Prefer({-1, 170}).Owner().AddComponent<RawImage>();
  screen.color = theme.field;
  Label& description = AddLabel(panel, "");
  UIRect& marker = AddTile(panel, {300, 40}, theme.accent.WithAlpha(0.14f)).Frame();
  // Takes the marker out of the panel's layout, so it gets no row of its own and can be moved over
  // the current entry. The element exists because AddTile asked for a size.
  marker.GetComponent<LayoutElement>()->ignoreLayout = true;
  auto& videos = canvas.Owner().AddComponent<TutorialVideoController>([&](TutorialVideoController& made) {
    for (const char* title : {"First steps", "Place an object", "Share"}) {
      // The rows are added while the controller is filled in, which puts them under the
      // description that is already in the panel.
      HorizontalLayout& entry = AddRow(panel, title);
      entry.padding = {12, 8};
      AddLabel(entry, "").Frame().Grow();
      made.Tutorials.push_back({"", title, std::string(title) + ", in a minute.", entry.Frame()});
    }
    made.Player = screen.Owner().AddComponent<VideoPlayer>();
    made.Screen = screen;
    made.Overlay = overlay;
    made.CurrentTutorial = marker;
    made.Description = description;
    made.tutorialPanel = panel.Owner().AddComponent<UIPanel>();
  });
  videos.After(0.05, [&videos] { videos.ShowPanel(false); });
}

// Shows the material panel with a label to swipe on and a button for each category.
void BuildMaterials(Canvas& canvas) {
  BuildGallery(canvas);
  VerticalLayout& panel = AddPanel(canvas, "Materials");
  panel.Frame().Pin(Anchor::Bottom, {340, 0}, {0, 24}).FitContent(false, true);
  Label& handle = AddLabel(panel, "Swipe up or down here", TextLook::Small);
  handle.alignment = TextAlignment::Center;
  // The label has to take touches itself, or there would be nothing to swipe on.
  handle.catchesTouches = true;
  handle.Owner().SetTag("material");
  HorizontalLayout& categories = AddRow(panel);
  MaterialPanel& materials = AddMaterialPanel(panel.Owner());
  panel.Owner().AddComponent<SwipeDetector>([&](SwipeDetector& swipe) { swipe.materialManager = materials; });
  // Shows or hides the materials when a request event comes. The panel owns the subscription, so
  // it can't outlive the panel that the handler refers to.
  materials.Own(Listen<UIEvents::MaterialPanelRequestEvent>(
      [&materials](auto& event) { materials.materialContainer->SetActive(event.IsOpen); }));
  for (const char* category : {"bricks", "woods", "tiles"}) {
    Button& button = AddButton(categories, category, ButtonLook::Quiet);
    // The category is captured as a pointer to a literal, which lasts as long as the program, so
    // the handler can use it after this loop has ended.
    button.Clicked.Subscribe(materials, [&materials, category] { materials.LoadMaterials(category); });
  }
  // Comes last, once the listener and the buttons are in place.
  materials.initializeMaterial();
}

}  // namespace

// The table is static because the span only points to it and would otherwise outlive it. The names
// become file names in the widget gallery, so they must differ; a new page needs just a build
// function and an entry here.
std::span<const WidgetPage> WidgetPages() {
  static constexpr WidgetPage pages[] = {{"materials", BuildMaterials}, {"parts", BuildParts},
                                         {"sheet", BuildSheet},         {"question", BuildQuestion},
                                         {"message", BuildMessage},     {"videos", BuildTutorialVideos}};
  return pages;
}

}  // namespace Mokura
