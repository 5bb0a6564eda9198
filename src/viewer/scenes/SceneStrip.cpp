/*
 * Builds the scene strip element by element and hands the parts to SceneScrollRect, whose fields
 * the helpers fill. AddSceneStrip is the way in: it makes the root, a container that can be
 * hidden, the row of thumbnails and the button template, and for the viewer also the step buttons
 * and the popup with a scene's texts. The sizes at the top are shared, so that the popup ends
 * above the thumbnails. What happens to the parts later is up to the components added here.
 */
#include "viewer/scenes/SceneStrip.h"

#include "core/device/DeviceChange.h"
#include "engine/ui/Widgets.h"
#include "ui/panels/FloatingControls.h"
#include "ui/popups/GrowingScroll.h"
#include "viewer/scenes/SceneInfoPopup.h"
#include "viewer/scenes/SceneListSnapSelected.h"

namespace Mokura::Viewer {

namespace {

// The strip takes 104 + 10 = 114 from the lower edge. The popup's area begins another 10 above
// that, at 124, so a change here moves both.
constexpr float rowHeight = 104, bottomMargin = 10, stripHeight = rowHeight + bottomMargin;
constexpr float topMargin = 76;  // for the controls along the upper edge
// The larger size still fits into the row's height of 104. It is wider than the template's 80, so
// a current button reaches 5.5 beyond its place on either side.
constexpr Vec2 currentSize(91), otherSize(80);

CanvasGroup& AddGroup(SceneObject& parent, const char* name) {
  return AddElement(parent, name).Fill().Owner().AddComponent<CanvasGroup>();
}

RoundedRect& AddBox(SceneObject& parent, const char* name, Color color, Vec2 size) {
  auto& box = AddElement(parent, name).Pin(Anchor::Center, size).Owner().AddComponent<RoundedRect>();
  box.color = color;
  box.radius = thumbnailRadius;
  return box;
}

// A frame around a thumbnail.
RoundedRect& AddRing(SceneObject& parent, const char* name, Color color) {
  RoundedRect& ring = AddBox(parent, name, color, otherSize);
  ring.borderWidth = 3;
  // The ring covers the card that carries the button, so it has to let touches through to it.
  ring.catchesTouches = false;
  return ring;
}

SceneButton& AddButtonTemplate(SceneObject& parent) {
  const Theme& theme = CurrentTheme();
  SceneObject& root = AddElement(parent, "SceneButton").Pin(Anchor::Center, {otherSize.x, rowHeight}).Owner();
  // The template itself is never meant to be seen; it only serves as a model for the real buttons.
  root.SetActive(false);
  auto& button = root.AddComponent<SceneButton>();
  RoundedRect& card = AddBox(root, "Card", theme.panel, otherSize);
  card.shadow = theme.shadowBlur * 0.6f;
  Label& alias = AddLabel(card, "", TextLook::Small);
  alias.Frame().Fill(8);
  alias.alignment = TextAlignment::Center;
  alias.overflow = TextOverflow::Ellipsis;
  RoundedRect& image = AddBox(card.Owner(), "Thumbnail", Color::White, otherSize);
  image.catchesTouches = false;
  RoundedRect& ring = AddRing(card.Owner(), "CurrentMark", theme.accent);

  button.switchSceneButton = card.Owner().AddComponent<Button>();
  button.sceneAliasLabel = alias;
  button.sceneImage = image;
  button.imageRect = image.Frame();
  button.containerRT = card.Frame();
  // One ring plays both parts, so whatever shows or hides one of them does the same to the other.
  button.selectedRectContainer = button.currentEditMark = ring.Frame();
  // These two rects draw nothing. They only hold the measures of a card, 91 for the current scene
  // and 80 for the others.
  button.selectedRect = AddElement(root, "CurrentSize").Pin(Anchor::Center, currentSize);
  button.unselectedRect = AddElement(root, "OtherSize").Pin(Anchor::Center, otherSize);
  ring.Owner().SetActive(false);
  return button;
}

void AddThumbnails(SceneScrollRect& strip, SceneObject& parent) {
  SceneObject& view =
      AddElement(parent, "Thumbnails").Dock(Edge::Bottom, rowHeight, {0, 0, 0, bottomMargin}).Owner();
  strip.scrollView = view.AddComponent<CanvasGroup>();
  auto& scroll = view.AddComponent<ScrollView>();
  scroll.vertical = false;
  HorizontalLayout& row = AddRow(view, "Content");
  row.controlWidth = row.controlHeight = false;  // the buttons see to their size
  row.padding = {8, 0};
  row.Owner().AddComponent<Image>().color = Color::Clear;  // the wheel turns between the pictures, too
  // The anchors span the height of the view, so with a size delta of 0 the row is as tall as the
  // view. Its width comes from FitContent below and grows evenly to both sides of the middle.
  row.Frame().SetAnchors(Anchor::Bottom, Anchor::Top);     // what fits lies in the middle
  row.Frame().SetPivot(Anchor::Center);
  row.Frame().SetSizeDelta({0, 0});
  row.Frame().SetAnchoredPosition({0, 0});
  row.Frame().FitContent(true, false);
  // The scroll view and the strip share this rect: what is put into the strip's content is what
  // scrolls.
  scroll.content = strip.content = row.Frame();

  auto& snap = view.AddComponent<SceneListSnapSelected>();
  snap.sceneScrollRect = strip;
  snap.scrollRect = scroll;
  snap.content = row.Frame();
  // A mark without size in the middle of the view, the point that snapping refers to.
  snap.targetCenterPosition = AddElement(view, "Middle").Pin(Anchor::Center, {0, 0});
}

void AddStepButtons(SceneScrollRect& strip, SceneObject& parent) {
  // With the middles at -38 and 38 and a width of 56, the inner edges lie at -10 and 10, which
  // leaves a gap of 20.
  constexpr float size = 56, fromMiddle = 38;
  auto add = [&](const char* name, Icon icon, float x) -> Button& {
    Button& button = AddRoundButton(parent, icon, size);
    button.Owner().SetName(name);
    // Each button starts hidden, and so does the container in the viewer: both must be active
    // before a button can be seen.
    button.Owner().SetActive(false);
    button.Frame().Pin(Anchor::Bottom, Vec2(size), {x, bottomMargin + 16});
    return button;
  };
  strip.prevButton = add("PreviousScene", Icon::ChevronLeft, -fromMiddle);
  strip.nextButton = add("NextScene", Icon::ChevronRight, fromMiddle);
}

// --- The popup with the scene's texts

void AddPositions(SceneInfoPopup& popup) {
  constexpr float sheetWidth = 440, sideWidth = 240, besideButtons = 84;
  auto add = [&](const char* name) -> UIRect& { return AddElement(popup, name); };
  // The rects have no height: they only give a place and a width. With the pivot at the bottom,
  // what takes such a place grows upwards, away from the strip.
  UIRect& acrossPhone = add("Above the strip").Dock(Edge::Bottom, 0);
  acrossPhone.SetPivot(Anchor::Bottom);
  UIRect& inTheMiddle = add("Above the strip on large screens").Pin(Anchor::Bottom, {sheetWidth, 0});
  UIRect& beside = add("Beside the picture").Pin(Anchor::BottomRight, {sideWidth, 0}, {-besideButtons, 0});
  // Five cases share three rects, so moving one rect changes each case that refers to it.
  popup.mainLayoutPortraitPosition = popup.mainLayoutPrevNextPortraitPosition = acrossPhone;
  popup.mainLayoutLandscapeTabletPosition = popup.mainLayoutPrevNextPortraitTabletPosition = inTheMiddle;
  popup.mainLayoutLandscapePosition = beside;
}

void AddSheet(SceneInfoPopup& popup, RectPointArea& pointer) {
  const Theme& theme = CurrentTheme();
  VerticalLayout& sheet = AddPanel(popup, "Sheet");
  sheet.padding = {20, 10, 10, 18};
  sheet.spacing = 2;
  // The width is left to the chosen position, while the height follows the texts.
  sheet.Frame().FitContent(false, true).StayInParent(0);

  constexpr float arrowSize = 18;
  // The arrow is a square turned by 45 degrees, its centre 1 above the sheet's lower edge. Half
  // its diagonal is about 12.7, so a tip of a little less than 12 shows below the sheet, shortened
  // slightly by the round corner; the rest merges with the panel of the same colour.
  auto& arrow =
      AddElement(sheet, "Arrow").Pin(Anchor::Bottom, Vec2(arrowSize)).Owner().AddComponent<RoundedRect>();
  arrow.Frame().SetPivot(Anchor::Center);
  arrow.Frame().SetAnchoredPosition({0, 1});
  arrow.Owner().SetLocalEulerAngles({0, 0, 45});
  arrow.color = theme.panel;
  arrow.radius = 4;
  // Otherwise the sheet would line the arrow up with the title and the description.
  arrow.Owner().AddComponent<LayoutElement>().ignoreLayout = true;
  pointer.trianglePoint = arrow.Frame();
  popup.trianglePoints = {arrow.Frame()};

  HorizontalLayout& head = AddRow(sheet, "Head");
  popup.sceneAlias = AddLabel(head, "", TextLook::Heading);
  popup.sceneAlias->size = 18;
  popup.sceneAlias->Frame().Grow();
  Button& close = AddIconButton(head, Icon::ChevronDown);
  // The minimum keeps a long title, which takes all the width it can get, from squeezing the
  // button.
  close.Frame().Prefer({36, 36}).GetComponent<LayoutElement>()->minWidth = 36;
  close.OnClick.Add(popup, "Close");

  ScrollView& scroll = AddScrollView(sheet, "Description");
  scroll.Owner().AddComponent<GrowingScroll>();
  scroll.content->GetComponent<VerticalLayout>()->padding.right = 12;  // for the bar
  popup.sceneDescription = AddLabel(*scroll.content, "");
  popup.sceneDescription->color = theme.quietText;
  popup.mainLayoutGroup = sheet;
}

void AddInfoPopup(SceneScrollRect& strip) {
  CanvasGroup& container = AddGroup(strip.Owner(), "SceneInfoContainer");
  SceneObject& object =
      AddElement(container, "SceneInfoPopup").Fill({16, 16, topMargin, stripHeight + 10}).Owner();
  auto& pointer = object.AddComponent<RectPointArea>();
  auto& popup = object.AddComponent<SceneInfoPopup>();
  popup.sceneScrollRect = strip;
  AddPositions(popup);
  AddSheet(popup, pointer);
  Button& small = AddPillButton(object, Icon::Info, "");
  small.Owner().SetName("ViewInfoButton");
  small.Frame().SetAnchors(Anchor::Bottom, Anchor::Bottom);
  small.Frame().SetPivot(Anchor::Bottom);
  small.Frame().SetAnchoredPosition({0, 0});
  popup.viewInfoButton = small;
  popup.sceneAliasSmallButton = small.Owner().GetComponentInChildren<Label>(true);
  strip.sceneInfoContainer = container;
  strip.infoPopup = popup;
}

}  // namespace

SceneScrollRect& AddSceneStrip(SceneObject& parent, StripKind kind) {
  SceneObject& root = AddGroup(parent, "SceneStrip").Owner();
  root.AddComponent<DeviceChange>();
  auto& strip = root.AddComponent<SceneScrollRect>();
  strip.IsOnlyViewer = kind == StripKind::Viewer;
  SceneObject& container = AddGroup(root, "SceneInspectorContainer").Owner();
  strip.sceneInspectorContainer = container.GetComponent<UIRect>();
  AddThumbnails(strip, container);
  strip.sceneButtonTemplate = AddButtonTemplate(root);
  if (kind == StripKind::Viewer) {
    container.SetActive(false);  // until there is something to choose
    AddStepButtons(strip, container);
    // The popup hangs on the root, not in the container, so hiding the container doesn't hide it.
    // In the editor the popup and step button fields stay empty, and code for both kinds has to
    // check them.
    AddInfoPopup(strip);
  }
  return strip;
}

}  // namespace Mokura::Viewer
