/*
 * Builds the marker menus as a tree of interface objects and wires them to the components that run
 * them. AddCustomMarkerMenus creates those components first; the Add functions then build one part
 * each and store the widgets in the components' fields. Buttons hold a target and the name of an
 * operation, which has to match an entry in that target's DescribeOperations. CustomMarkerForm
 * comes last, since it needs the finished panels, and fits them again whenever the screen or the
 * list of pictures changes size.
 */
#include "markers/users/CustomMarkerMenus.h"

#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "markers/users/CustomMarkerUIController.h"
#include "ui/panels/FloatingControls.h"
#include "ui/panels/Spinner.h"
#include "ui/popups/GrowingScroll.h"
#include "ui/screen/ScreenShape.h"

namespace Mokura::Markers {

namespace {

constexpr float edge = 12, sideWidth = 340;
constexpr float topRow = 72;  // of the round buttons, with the gap below them
// Three rows take 3 * 96 + 2 * 12 = 312; the limit of 3 * 108 = 324 adds the gap below them, so it
// ends just where a fourth row would begin.
constexpr float pictureSize = 96, pictureGap = 12, mostPictures = 3 * (pictureSize + pictureGap);

// Phones have the panels below, with pictures in one row; larger screens at the side, with rows of three.
class CustomMarkerForm final : public UIComponent {
 public:
  Wired<CustomMarkerPanels> panels{"panels"};
  Wired<ScrollView> pictures{"pictures"};

  void OnComponentCreated() override {
    Frame().Resized.Subscribe(*this, [this] { Fit(); });
    // The content changes size as markers are added, and the height of the view depends on it.
    pictures->content->Resized.Subscribe(*this, [this] { FitPictures(); });
    Fit();
  }

 private:
  // Asked afresh at each fitting, so a window that changes its width changes its form too.
  bool IsPhone() const { return IsNarrow(Frame().Size()); }

  void Fit() {
    // Both panels get the same place, because CustomMarkerPanels shows one of them at a time.
    // Their heights are passed through unchanged, as they follow from the content.
    for (UIPanel* panel : {&*panels->searchPanel, &*panels->listMarkerPanel}) {
      UIRect& frame = panel->Frame();
      if (IsPhone()) {
        // With the pivot at the bottom, a panel that gets taller grows upwards and keeps its
        // distance from the lower edge.
        frame.Dock(Edge::Bottom, frame.Size().y, {edge, edge, 0, edge}).SetPivot(Anchor::Bottom);
      } else {
        // The y axis points up, so -72 puts the panel below the row of round buttons.
        frame.Pin(Anchor::TopLeft, {sideWidth, frame.Size().y}, {edge, -topRow});
      }
    }
    UIRect& results = panels->resultPanel->Frame();
    if (IsPhone()) {
      // Unlike the other two panels, the results hang from the top on phones as well, and grow
      // downwards.
      results.Dock(Edge::Top, results.Size().y, {edge, edge, topRow, 0}).SetPivot(Anchor::Top);
    } else {
      results.Pin(Anchor::TopLeft, {sideWidth, results.Size().y}, {edge, -topRow});
    }
    FitPictures();
  }

  void FitPictures() {
    bool isPhone = IsPhone();
    pictures->horizontal = isPhone;
    pictures->vertical = !isPhone;
    UIRect& content = *pictures->content;
    if (isPhone) {
      // Anchored to a single point, the content has a width of its own, which FitContent below
      // sets to that of all the cells in one row.
      content.SetAnchors(Anchor::TopLeft, Anchor::TopLeft);
    } else {
      content.SetAnchors(Anchor::TopLeft, Anchor::TopRight);
      // Anchored to both upper corners with no extra width, the content is as wide as the view, so
      // the grid has to wrap. The panel's 340 less a padding of 14 on both sides leaves 312, which
      // is exactly three pictures of 96 with two gaps of 12.
      content.SetSizeDelta({0, content.Size().y});
    }
    content.FitContent(isPhone, true);
    // The view is as tall as its content up to a limit. On larger screens, 7 markers make three
    // rows and a height of 312; 10 make four rows of 420 in all, so the view stops at 324 and
    // scrolls.
    pictures->Frame().Prefer({-1, std::min(content.Size().y, isPhone ? pictureSize : mostPictures)});
  }
};

// A view in which cells of one size stand side by side, in as many rows as are needed where it is not as wide
// as its content.
ScrollView& AddCells(Parent parent, const char* name, Vec2 size, float gap) {
  SceneObject& object = AddElement(parent, name).Owner();
  object.AddComponent<ClipArea>();
  auto& touches = object.AddComponent<Image>();
  // Invisible, but it takes touches, so that a drag that begins between two cells still moves the
  // view.
  touches.color = Color::Clear;
  auto& view = object.AddComponent<ScrollView>();
  view.vertical = false;
  auto& cells = AddElement(object, "Content").Owner().AddComponent<GridLayout>();
  cells.cellSize = size;
  cells.spacing = Vec2(gap);
  // Fitted both ways, the cells form a single row. The list of markers gets its rows from
  // CustomMarkerForm later; the featured users keep this one.
  cells.Frame().Pin(Anchor::TopLeft, {0, size.y}).FitContent(true, true);
  view.content = cells.Frame();
  view.Frame().Prefer({-1, size.y});
  return view;
}

UIPanel& AddMenuPanel(SceneObject& parent, const char* name) {
  VerticalLayout& sheet = AddPanel(parent, name);
  sheet.padding = 14;
  sheet.spacing = 10;
  return sheet.Owner().AddComponent<UIPanel>();
}

// The portrait in a circle, over a symbol for those who have none.
RoundedRect& AddPortrait(Parent parent, float size) {
  auto& ground = AddElement(parent, "Portrait").Owner().AddComponent<RoundedRect>();
  ground.color = CurrentTheme().field;
  // Half the size as radius turns the square into a circle.
  ground.radius = size / 2;
  // Neither the ground nor the picture takes touches, so a tap on the portrait reaches the button
  // around it.
  ground.catchesTouches = false;
  ground.Frame().SetSize(Vec2(size));
  ground.Frame().Prefer(Vec2(size));
  // Added before the picture, so that the picture covers it.
  AddIcon(ground, Icon::User).color = CurrentTheme().quietText;
  RoundedRect& picture = AddPicture(ground, nullptr, size / 2);
  picture.Frame().Fill();
  picture.catchesTouches = false;
  return picture;
}

// A button without a face of its own.
Button& AddTouchable(Parent parent, const char* name) {
  auto& surface = AddElement(parent, name).Owner().AddComponent<RoundedRect>();
  // The panel's own colour keeps the surface from standing out, while the button still has an area
  // to press.
  surface.color = CurrentTheme().panel;
  surface.radius = CurrentTheme().radius;
  return surface.Owner().AddComponent<Button>();
}

UserSearchResultObject& AddUser(Button& button, float portraitSize) {
  auto& user = button.Owner().AddComponent<UserSearchResultObject>();
  user.setUserButton = button;
  user.image = AddPortrait(button, portraitSize);
  user.username = AddLabel(button, "");
  // A long name stays on one line and is cut with an ellipsis, so that cells and rows keep their
  // size.
  user.username->wraps = false;
  user.username->overflow = TextOverflow::Ellipsis;
  // Both callers store the result as a template, which must not be seen itself.
  button.Owner().SetActive(false);
  return user;
}

Label& AddQuietText(Parent parent, const char* text) {
  Label& label = AddLabel(parent, text, TextLook::Small);
  label.alignment = TextAlignment::Center;
  return label;
}

// The target need not be the panel: the list of markers is closed through
// CustomMarkerUIController, the preview through CustomMarkerPanels. The same button also becomes
// the panel's way out.
void AddHead(Parent parent, const char* title, UIPanel& panel, Component& target, const char* onClose) {
  HorizontalLayout& head = AddRow(parent, "Head");
  AddLabel(head, title, TextLook::Heading).Frame().Grow();
  Button& close = AddIconButton(head, Icon::Close);
  close.OnClick.Add(target, onClose);
  panel.wayOut = close;
}

// --- The panels

void AddSearchBar(SceneObject& parent, CustomMarkerPanels& panels, MarkerOwnerSearch& search) {
  panels.searchPanel = AddMenuPanel(parent, "SearchPanel");
  panels.searchPanel->Frame().FitContent(false, true);
  HorizontalLayout& row = AddRow(*panels.searchPanel, "Bar");
  Button& button = AddButton(row, "Whose markers?", ButtonLook::Quiet, Icon::Search);
  button.OnClick.Add(panels, "ShowSearchUserPanel");
  button.Frame().Grow();
  AddIconButton(row, Icon::Close).OnClick.Add(panels, "CloseCustomMarkerMenu");

  // Of the height of 80, the portrait takes 52 and the spacing 4, which leaves 24 for the name.
  constexpr Vec2 cell{72, 80};
  ScrollView& featured = AddCells(*panels.searchPanel, "Featured", cell, 6);
  search.featuredRow = featured.Owner();
  Button& user = AddTouchable(*featured.content, "User");
  VerticalLayout& column = user.Owner().AddComponent<VerticalLayout>();
  column.alignment = Anchor::Center;
  // Keeps the portrait at its width of 52 instead of stretching it to the cell's 72.
  column.expandWidth = false;
  column.spacing = 4;
  search.userFeaturedTemplate = AddUser(user, 52);
  search.userFeaturedTemplate->username->size = CurrentTheme().smallTextSize;

  panels.markerInfoBtn = AddButton(*panels.searchPanel, "What is a marker?", ButtonLook::Plain, Icon::Help);
  panels.markerInfoBtn->OnClick.Add(panels, "ShowMarkerInfo");
}

void AddResults(SceneObject& parent, CustomMarkerPanels& panels, MarkerOwnerSearch& search) {
  panels.resultPanel = AddMenuPanel(parent, "ResultPanel");
  UIPanel& panel = *panels.resultPanel;
  // The panel has to leave 72 above and 12 below. StayInParent takes one margin, so it gets the
  // mean, (72 + 12) / 2 = 42, which makes the same 84 on both sides together.
  panel.Frame().FitContent(false, true).StayInParent((topRow + edge) / 2);
  HorizontalLayout& row = AddRow(panel, "Bar");
  row.spacing = 8;
  Button& back = AddIconButton(row, Icon::Back);
  back.OnClick.Add(panels, "ShowSearchBar");
  panel.wayOut = back;
  search.searchQuery = AddTextInput(row, "Name");
  search.searchQuery->Frame().Grow();
  search.clearBtnSearch = AddIconButton(row, Icon::Close);
  search.resultSearchButton = AddIconButton(row, Icon::Search, ButtonLook::Primary);

  search.recentSearchText =
      AddQuietText(panel, "Find people by their names, and scan their markers.").Owner();
  search.noResultText = AddQuietText(panel, "Nobody was found.").Owner();
  HorizontalLayout& waiting = AddRow(panel, "Loading");
  waiting.alignment = Anchor::Center;
  AddSpinner(waiting.Owner(), 32);
  search.loadingIcon = waiting.Owner();

  ScrollView& list = AddScrollView(panel, "Users");
  list.Owner().AddComponent<GrowingScroll>();
  list.content->GetComponent<VerticalLayout>()->spacing = 4;
  Button& user = AddTouchable(*list.content, "User");
  user.Frame().Prefer({-1, 56});
  user.Owner().AddComponent<HorizontalLayout>().spacing = 12;
  search.resultTemplate = AddUser(user, 44);
  // The name takes the width that the portrait leaves, which also decides where it is cut.
  search.resultTemplate->username->Frame().Grow();
}

// Fills fields of two components, and reaches the panels through `menus`, whose `panels` must
// therefore be set before. The view is returned because CustomMarkerForm has to fit it.
ScrollView& AddMarkerList(SceneObject& parent, CustomMarkerUIController& menus) {
  CustomMarkerPanels& panels = *menus.panels;
  panels.listMarkerPanel = AddMenuPanel(parent, "ListMarkerPanel");
  panels.listMarkerPanel->Frame().FitContent(false, true);
  UIPanel& panel = *panels.listMarkerPanel;
  AddHead(panel, "Markers", panel, menus, "CloseListMarkerMenu");
  menus.noMarkersText = AddQuietText(*panels.listMarkerPanel, "Markers appear here as they arrive.").Owner();
  ScrollView& pictures = AddCells(*panels.listMarkerPanel, "Markers", Vec2(pictureSize), pictureGap);
  menus.listPreviewMarkerPanel = pictures.Owner();

  Button& marker = AddTouchable(*pictures.content, "Marker");
  RoundedRect& picture = AddPicture(marker, nullptr, CurrentTheme().radius);
  // The grid gives the button its size of 96 by 96, so the picture only has to fill it.
  picture.Frame().Fill();
  picture.color = CurrentTheme().field;
  picture.catchesTouches = false;
  AddSpinner(picture.Owner(), 28);
  auto& note = AddElement(marker, "TooPlain").Dock(Edge::Bottom, 30).Owner().AddComponent<Image>();
  note.color = CurrentTheme().panel;
  // Like the picture above, the note lets touches through to the marker's button.
  note.catchesTouches = false;
  Label& text = AddLabel(note, "Too little to recognise");
  text.Frame().Fill(2);
  text.size = 10;
  text.wraps = true;
  text.alignment = TextAlignment::Center;
  // Hidden in the template, so a copy starts without the note until it is switched on.
  note.Owner().SetActive(false);
  menus.markerTemplate = marker.Owner();
  marker.Owner().SetActive(false);
  return pictures;
}

// Over all of the screen, so that a camera can see it.
void AddPreview(SceneObject& parent, CustomMarkerUIController& menus) {
  CustomMarkerPanels& panels = *menus.panels;
  Image& veil = AddVeil(parent);
  veil.Owner().SetName("PreviewMarker");
  panels.previewMarker = veil.Owner().AddComponent<UIPanel>();
  VerticalLayout& sheet = AddPanel(veil, "Sheet");
  sheet.padding = 14;
  // The larger inset at the top leaves the row of round buttons free.
  sheet.Frame().Fill({edge, edge, topRow, edge});
  AddHead(sheet, "Mokura finds the project by this picture", *panels.previewMarker, panels,
          "HidePreviewMarker");
  menus.markerPreview = AddPicture(sheet, nullptr);
  menus.markerPreview->preserveAspect = true;
  // The picture asks for no size of its own and grows both ways, so it takes what the head leaves
  // over, whatever its resolution; preserveAspect keeps its proportions within that space.
  menus.markerPreview->Frame().Prefer({0, 0}).Grow(1, 1);
}

void AddExplanation(SceneObject& parent, CustomMarkerPanels& panels) {
  Image& veil = AddVeil(parent);
  veil.Owner().SetName("InfoMarkerPanel");
  panels.infoMarkerPanel = veil.Owner().AddComponent<UIPanel>();
  VerticalLayout& sheet = AddPanel(veil, "Sheet");
  // The height of 0 is only a start: FitContent replaces it with that of the content, while the
  // width stays at 340.
  sheet.Frame().Pin(Anchor::Center, {sideWidth, 0}).FitContent(false, true);
  HorizontalLayout& symbols = AddRow(sheet, "Symbols");
  symbols.alignment = Anchor::Center;
  // Read from left to right: a picture, seen by a camera, becomes a model. The arrows between are
  // smaller and quieter than the three steps.
  for (Icon icon : {Icon::Picture, Icon::Forward, Icon::Camera, Icon::Forward, Icon::Cube}) {
    Image& symbol = AddIcon(symbols, icon, icon == Icon::Forward ? 18.0f : 40.0f);
    symbol.color = icon == Icon::Forward ? CurrentTheme().quietText : CurrentTheme().accent;
  }
  AddLabel(sheet, "What is a marker?", TextLook::Title).alignment = TextAlignment::Center;
  AddLabel(
      sheet,
      "A picture that your camera recognises. Point the camera at it, on paper or on another screen, and "
      "a project comes alive on top of it.")
      .alignment = TextAlignment::Center;
  panels.neverShowMarkerInfo = AddCheckbox(sheet, "Don't show this again");
  Button& close = AddButton(sheet, "Got it");
  close.OnClick.Add(panels, "HideMarkerInfo");
  panels.infoMarkerPanel->wayOut = close;
}

// Between the round buttons at the upper edge.
void AddScanNote(SceneObject& parent, CustomMarkerUIController& menus) {
  // Insets of 72 on the left and right keep the note clear of the buttons in both corners. This
  // outer object is what CustomMarkerPanels switches on and off; the pill inside fits itself to
  // its text.
  SceneObject& note = AddElement(parent, "ScanNote").Dock(Edge::Top, 48, {topRow, topRow, edge, 0}).Owner();
  menus.panels->scanNote = note;
  FloatingNote pill = AddFloatingNote(note);
  pill.frame.Pin(Anchor::Top, {0, 0}).FitContent(true, true).StayInParent(0);
  menus.scanInstructionText = pill.text;
}

}  // namespace

void AddCustomMarkerMenus(SceneObject& parent) {
  SceneObject& object = AddElement(parent, "CustomMarkerMenus").Fill().Owner();
  auto& markers = object.AddComponent<CustomMarkerController>();
  // Makes this instance the one that the scene hands out for the type.
  object.GetScene().Bindings().Bind<CustomMarkerController>().ToInstance(markers);
  auto& panels = object.AddComponent<CustomMarkerPanels>();
  auto& search = object.AddComponent<MarkerOwnerSearch>();
  auto& menus = object.AddComponent<CustomMarkerUIController>();
  // Has to come before AddScanNote, AddMarkerList and AddPreview, which get at the panels through
  // `menus`.
  menus.panels = panels;
  menus.search = search;
  menus.qRMarkerGenerator = QRMarkerGenerator::Build(object);

  Button& open = AddRoundButton(object, Icon::Search);
  open.Frame().Pin(Anchor::TopLeft, open.Frame().Size(), {edge, -topRow});
  open.OnClick.Add(panels, "ShowLastOpenedPanel");
  panels.openButton = open;
  AddScanNote(object, menus);
  AddSearchBar(object, panels, search);
  AddResults(object, panels, search);
  ScrollView& pictures = AddMarkerList(object, menus);
  // The preview and the explanation are added after the panels, so that their veils lie over them.
  AddPreview(object, menus);
  AddExplanation(object, panels);

  // The fields are filled in the callback because OnComponentCreated fits the panels at once and
  // needs them by then.
  object.AddComponent<CustomMarkerForm>([&](CustomMarkerForm& form) {
    form.panels = panels;
    form.pictures = pictures;
  });
}

}  // namespace Mokura::Markers
