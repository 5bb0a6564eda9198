/*
 * Builds the object trees of the popups in code and registers each builder under a path.
 * BeginPopup makes a root that fills the screen, can fade and starts inactive; the other helpers
 * hang a veil, a box, texts and buttons below it. Builders add parts in the order in which the
 * layouts shall place them, and assign them to the fields through which the popup reaches them.
 * Parts that serve as templates are switched off, since just their copies are shown.
 */
#include "ui/popups/PopupTemplates.h"

#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "ui/panels/Spinner.h"
#include "ui/popups/ButtonRowLayout.h"
#include "ui/popups/GrowingScroll.h"
#include "ui/popups/StudioSettings.h"
#include "ui/popups/WidgetRoot.h"
#include "ui/screen/SafeAreaController.h"

namespace Mokura {

namespace {

constexpr float boxWidth = 320, edgeMargin = 20;
const Insets besideClose{32, 24};   // texts keep clear of the close button
constexpr float beyondEdges = 500;  // veils go on below notches and system bars

// Parts that several popups share.

template <class T>
T& BeginPopup(SceneObject& root) {
  root.SetLayer(Layer::UI);
  root.AddComponent<UIRect>().Fill();
  root.AddComponent<CanvasGroup>();
  // Stays off until Popup::Open switches it on.
  root.SetActive(false);
  return root.AddComponent<T>();
}

Image& AddDimmer(Parent popup) {
  Image& veil = AddVeil(popup);
  // The inset is negative, so the veil reaches 500 past each edge of its popup.
  veil.Frame().Fill(-beyondEdges);
  return veil;
}

VerticalLayout& AddBox(Popup& popup) {
  VerticalLayout& box = AddPanel(popup, "Box");
  box.Frame().Pin(Anchor::Center, {boxWidth, 0}).FitContent(true, true).StayInParent(edgeMargin);
  // The box fits its content, so without a preferred width it would follow its texts instead of
  // keeping to 320; -1 leaves the height open.
  box.Frame().Prefer({boxWidth, -1});
  box.spacing = 16;
  // Popup scales this rectangle as it fades. The veil lies outside it, so it fades but keeps its
  // size.
  popup.ContainerPopup = box.Frame();
  return box;
}

Button& AddButtonTemplate(Parent row) {
  Button& button = AddButton(row, "Button");
  button.target->color = PopupButton::DefaultColor;
  button.GetComponent<LayoutElement>()->minHeight = CurrentTheme().controlHeight;
  button.Owner().SetActive(false);
  return button;
}

ButtonRowLayout& AddButtonRow(Parent box) {
  return AddElement(box, "Buttons").Owner().AddComponent<ButtonRowLayout>();
}

// The row that a popup fills from records.
void AddButtonRow(Parent box, ButtonPopup& popup) {
  ButtonRowLayout& row = AddButtonRow(box);
  popup.buttonContainer = row.Frame();
  popup.buttonTemplate = AddButtonTemplate(row);
}

// A text that scrolls when it is too long for the screen.
Label& AddMessage(Parent box) {
  ScrollView& view = AddScrollView(box, "Message");
  // Passes the height of the content on as the preferred one, so the view grows with its text and
  // scrolls once there is no more room. Popup::AddPart also looks for this component, to copy the
  // whole view along with its label.
  view.Owner().AddComponent<GrowingScroll>();
  view.content->GetComponent<VerticalLayout>()->padding = {8, 0};  // beside the scroll bar
  Label& label = AddLabel(*view.content, "");
  label.alignment = TextAlignment::Center;
  label.lineSpacing = 1.1f;
  return label;
}

Image& AddTopImage(Parent box, float height) {
  auto& image = AddElement(box, "Picture").Prefer({-1, height}).Owner().AddComponent<Image>();
  image.preserveAspect = true;
  image.catchesTouches = false;
  image.Owner().SetActive(false);
  return image;
}

Image& AddRing(Parent parent, float size) {
  Image& ring = AddProgressRing(parent, size);
  ring.color = PopupButton::DefaultColor;
  return ring;
}

Image& AddBar(Parent parent) {
  Image& bar = AddProgressBar(parent);
  bar.color = PopupButton::DefaultColor;
  return bar;
}

Image& AddTurningMark(Parent parent, float size) {
  Image& arc = AddRing(parent, size);
  // An arc of 0.3 * 360 = 108 degrees; a full ring would seem to stand still while it turns.
  arc.fillAmount = 0.3f;
  // The arc's parent turns and takes the arc along.
  arc.Owner().Parent()->AddComponent<Spinner>();
  return arc;
}

Button& AddCloseButton(Parent box, Color color) {
  Button& button = AddIconButton(box, Icon::Close);
  button.Frame().Pin(Anchor::TopRight, Vec2(44));
  // The icon is the button's first child. Its colour comes from the caller, as the button lies on
  // a dark card in one popup and on themed boxes in others.
  button.Owner().Child(0)->GetComponent<Image>()->color = color;
  // Keeps the button pinned to the corner; otherwise the layout would place it as one more entry
  // of the column.
  button.GetComponent<LayoutElement>()->ignoreLayout = true;
  return button;
}

// The templates.

void BuildWidgetRoot(SceneObject& root) {
  AddCanvas(root, 1000);
  AddElement(root, "SafeArea").Fill().Owner().AddComponent<SafeAreaController>();
  root.AddComponent<WidgetRoot>();
}

Image& AddLoadingRing(Image& picture) {
  Image& ring = AddRing(picture, 30);
  ring.Owner().Parent()->GetComponent<Graphic>()->color = Color::Clear;  // nothing to see once it is empty
  return ring;
}

void BuildPopupMessage(SceneObject& root) {
  auto& popup = BeginPopup<PopupMessage>(root);
  popup.veil = AddDimmer(popup);
  VerticalLayout& box = AddBox(popup);
  popup.topImage = AddTopImage(box, 150);
  popup.imageLoadingProgress = AddLoadingRing(*popup.topImage);
  popup.messageText = AddMessage(box);
  AddButtonRow(box, popup);
}

void BuildPopupSpinner(SceneObject& root) {
  auto& popup = BeginPopup<PopupSpinner>(root);
  // PopupSpinner::Show switches this on for a blocking spinner; without it just the box is there.
  popup.overlay = AddVeil(popup);
  popup.overlay->Frame().Fill(-beyondEdges);
  VerticalLayout& panel = AddPanel(popup, "Box");
  panel.padding = 0;
  panel.GetComponent<RoundedRect>()->outline = CurrentTheme().line;
  // Unlike AddBox this sets no preferred width, so the box is as wide as its line of text.
  panel.Frame().Pin(Anchor::Center, {0, 0}).FitContent(true, true).StayInParent(edgeMargin);
  popup.ContainerPopup = panel.Frame();
  HorizontalLayout& row = AddRow(panel);
  row.padding = {18, 16};
  AddTurningMark(row, 28);
  popup.labelText = AddLabel(row, "", TextLook::Heading);
  // Without wrapping, a long text widens the box up to the margin of the screen, and from there on
  // the ellipsis shortens it.
  popup.labelText->wraps = false;
  popup.labelText->overflow = TextOverflow::Ellipsis;
}

void BuildPopupProgress(SceneObject& root) {
  auto& popup = BeginPopup<PopupProgress>(root);
  popup.veil = AddDimmer(popup);
  VerticalLayout& box = AddBox(popup);

  HorizontalLayout& ringLook = AddRow(box, "Ring");
  popup.spinnerContainerPopup = ringLook.Frame();
  popup.spinnerProgressImage = AddRing(ringLook, 36);
  // The ring's parent holds the whole ring. The turning mark goes inside and fills it, so the two
  // lie exactly on each other.
  SceneObject& ring = *popup.spinnerProgressImage->Owner().Parent();
  // Steps from the arc to the object that turns: SetProgress switches that one off as soon as the
  // progress is above 0, and the arc goes with it.
  popup.turningMark = *AddTurningMark(ring, 36).Owner().Parent();
  popup.turningMark->GetComponent<UIRect>()->Fill();
  popup.spinnerMessageText = AddLabel(ringLook, "");
  popup.spinnerMessageText->Frame().Grow();

  // Both looks are built, one below the other in the same box; SetLoadingType shows the one that
  // is wanted.
  VerticalLayout& barLook = AddColumn(box, "Bar");
  popup.barContainerPopup = barLook.Frame();
  popup.barMessageText = AddLabel(barLook, "");
  popup.barProgressImage = AddBar(barLook);

  popup.cancelButton = AddButton(box, "Cancel", ButtonLook::Quiet);
  // Bound by name: the string has to match the entry that PopupProgress::DescribeOperations adds
  // to its table.
  popup.cancelButton->OnClick.Add(popup, "CancelButton_OnClick");
}

void BuildPointMarker(SceneObject& root) {
  root.SetLayer(Layer::UI);
  root.AddComponent<UIRect>().Fill();
  auto& marker = root.AddComponent<PointMarker>();
  // The covers get no size here, since PointMarker::OnLateUpdate lays them out around the spot.
  for (auto* blocker :
       {&marker.topBlocker, &marker.leftBlocker, &marker.bottomBlocker, &marker.rightBlocker}) {
    *blocker = AddElement(root, "Cover").Owner().AddComponent<Image>();
    (*blocker)->color = CurrentTheme().veil.WithAlpha(0.62f);
  }
  // Has to hang from the top left corner, because the covers are reckoned from there.
  marker.middlePoint = AddElement(root, "Spot").Pin(Anchor::TopLeft, {0, 0});
  constexpr float border = 3;
  // The frame goes 3 beyond the spot on each side, to leave room for its border: a spot of 80 by
  // 40 gets a frame of 86 by 46.
  auto& frame = AddElement(*marker.middlePoint, "Frame").Fill(-border).Owner().AddComponent<RoundedRect>();
  frame.color = PopupButton::DefaultColor;
  frame.radius = 8;
  frame.borderWidth = border;
  marker.MarkerImage = frame;
  // Switches off the covers and the spot but not the root, so Show has no need to wake the root
  // first.
  marker.Hide();
}

void BuildPopupOnboard(SceneObject& root) {
  auto& popup = BeginPopup<PopupOnboard>(root);
  // Replaces the Fill of BeginPopup: the card is its own box and has no veil, so SetPosition and
  // the scaling of Popup act on the whole root.
  popup.ContainerPopup = popup.GetComponent<UIRect>()->Pin(Anchor::Top, {boxWidth, 185}, {0, -15});
  auto& card = root.AddComponent<RoundedRect>();
  card.color = {0.02f, 0.1f, 0.24f, 1};
  card.radius = CurrentTheme().panelRadius;
  card.shadow = CurrentTheme().shadowBlur;
  card.catchesTouches = false;  // the pointer still rests on it after a button, and the wheel shall zoom

  popup.title = AddLabel(root, "", TextLook::Heading);
  // The title runs from 20 to 20 + 250 = 270, while the close button, 44 wide, begins at 320 - 44
  // = 276.
  popup.title->Frame().Pin(Anchor::TopLeft, {boxWidth - 70, 44}, {20, -12});
  popup.title->verticalAlignment = VerticalAlignment::Top;
  popup.title->color = Color::White;

  VerticalLayout& content = AddColumn(root, "Content");
  content.padding = {20, 0};
  popup.content = content.Frame().Dock(Edge::Top, 0).FitContent(false, true);
  // With the pivot at the top, the content grows downwards and its upper edge stays 48 below that
  // of the card.
  popup.content->SetPivot(Anchor::Top);
  popup.content->SetAnchoredPosition({0, -48});
  HorizontalLayout& row = AddRow(content);
  popup.topImage = AddTopImage(row, 64);
  // The minimum holds the picture at 64 when a long text beside it asks for the room.
  popup.topImage->Frame().Prefer({64, 64}).GetComponent<LayoutElement>()->minWidth = 64;
  popup.imageLoadingProgress = AddLoadingRing(*popup.topImage);
  popup.messageText = AddLabel(row, "");
  popup.messageText->Frame().Grow();
  AddButtonRow(content, popup);
  popup.messageText->color = Color::White;

  popup.closeButton = AddCloseButton(root, Color::White);
  RoundedRect& done = AddElement(root, "Done").Pin(Anchor::Top, Vec2(36)).Owner().AddComponent<RoundedRect>();
  done.color = {0.16f, 0.72f, 0.42f};
  // Half of the side of 36, which turns the square into a disc.
  done.radius = 18;
  // ShowDone places the middle of the disc: its default end (65.5, -140) lies 65.5 to the right of
  // the card's middle and 140 below its top.
  done.Frame().SetPivot(Anchor::Center);
  AddIcon(done, Icon::Check).color = Color::White;
  popup.doneMark = done.Owner().AddComponent<CanvasGroup>();
  popup.doneMark->alpha = 0;
  // The mark's object stays active at alpha 0, so it must let touches through to what lies below
  // even while it can't be seen.
  popup.doneMark->blocksTouches = false;
}

void BuildGestureTutor(SceneObject& root) {
  root.SetLayer(Layer::UI);
  root.AddComponent<UIRect>().Fill();
  auto& tutor = root.AddComponent<GestureTutor>();
  // Pinned to the middle, from which the start and end of a gesture count.
  auto& finger = AddElement(root, "Finger").Pin(Anchor::Center, Vec2(52)).Owner().AddComponent<RoundedRect>();
  finger.radius = 26;
  finger.color = PopupButton::DefaultColor.WithAlpha(0.8f);
  finger.outline = Color::White;
  finger.shadow = 12;
  finger.Owner().SetActive(false);
  tutor.GestureMarkTemplate = finger.Owner().AddComponent<CanvasGroup>();
  // The copies take this over, so a moving mark doesn't get in the way of the gesture that it
  // shows.
  tutor.GestureMarkTemplate->blocksTouches = false;
}

void BuildPopupInputMessage(SceneObject& root) {
  auto& popup = BeginPopup<PopupInputMessage>(root);
  popup.veil = AddDimmer(popup);
  VerticalLayout& box = AddBox(popup);
  popup.messageText = AddMessage(box);
  popup.inputField = AddTextInput(box);
  AddButtonRow(box, popup);
}

void BuildFlexiButtonPopup(SceneObject& root) {
  auto& popup = BeginPopup<FlexiButtonPopup>(root);
  AddDimmer(popup);
  VerticalLayout& box = AddBox(popup);
  box.padding = besideClose;
  popup.titleTextTemplate = AddLabel(box, "", TextLook::Title);
  popup.titleTextTemplate->Owner().SetActive(false);
  popup.detailTextTemplate = AddMessage(box);
  popup.detailTextTemplate->alignment = TextAlignment::Left;
  // The nearest layout above the label is that of the scrolled content, so this replaces the
  // padding that AddMessage gave it, not the padding of the box.
  popup.detailTextTemplate->Owner().GetComponentInParent<VerticalLayout>()->padding = {0, 16, 0, 0};
  popup.detailTextTemplate->Owner().GetComponentInParent<ScrollView>()->Owner().SetActive(false);

  ButtonRowLayout& row = AddButtonRow(box);
  auto& well = row.Owner().AddComponent<ButtonWell>();
  well.buttonTemplate = AddButtonTemplate(row);
  auto& view = well.buttonTemplate->Owner().AddComponent<ButtonView>();
  // The template is already switched off here, hence `true`, which finds labels in inactive
  // objects too.
  view.label = view.Owner().GetComponentInChildren<Label>(true);
  view.background = view.GetComponent<RoundedRect>();
  // A template within a template: the inactive button lies inside a row that is itself inactive
  // and copied as a whole.
  well.Owner().SetActive(false);
  popup.buttonWellTemplate = well;

  VerticalLayout& column = AddColumn(box, "Gauge");
  column.spacing = 6;
  auto& gauge = column.Owner().AddComponent<PopupGauge>();
  HorizontalLayout& texts = AddRow(column);
  gauge.gaugeInfo = AddLabel(texts, "", TextLook::Small);
  // The caption takes the free width, which pushes the value to the right end of the row.
  gauge.gaugeInfo->Frame().Grow();
  gauge.gaugeValue = AddLabel(texts, "", TextLook::Small);
  gauge.gaugeBar = AddBar(column);
  column.Owner().SetActive(false);
  popup.popupGaugeTemplate = gauge;

  popup.closeButton = AddCloseButton(box, CurrentTheme().quietText);
  // Bound by name as well, whereas the card and the styled popup subscribe to their close buttons
  // in OnComponentCreated.
  popup.closeButton->OnClick.Add(popup, "Hide");
}

void BuildPopupMessageMokUI(SceneObject& root) {
  auto& popup = BeginPopup<PopupMessageMokUI>(root);
  popup.veil = AddDimmer(popup);
  VerticalLayout& box = AddBox(popup);
  box.padding = besideClose;
  popup.topImage = AddTopImage(box, 150);
  popup.titleText = AddLabel(box, "", TextLook::Title);
  popup.titleText->alignment = TextAlignment::Center;
  popup.titleText->Owner().SetActive(false);
  popup.messageText = AddMessage(box);
  // The view is switched off, not the label: AddPart activates just the topmost object of its
  // copy, so an inactive label inside would stay hidden.
  popup.messageText->Owner().GetComponentInParent<ScrollView>()->Owner().SetActive(false);
  popup.lineSeperator = AddDivider(box).Frame();
  popup.lineSeperator->Owner().SetActive(false);
  AddButtonRow(box, popup);
  // Comes after AddButtonRow, which sets the container that this second template hangs in.
  popup.buttonTemplateColor = AddButtonTemplate(*popup.buttonContainer);
  // Active from the start, so Escape presses it until EnableCloseButton(false) is called.
  popup.closeButton = AddCloseButton(box, CurrentTheme().quietText);
}

}  // namespace

void RegisterPopupTemplates(App& app) {
  // Messages hold names that users gave: tags in them mustn't change the letters' size.
  auto add = [&app](const char* path, void (*build)(SceneObject&)) {
    // The function pointer is captured by value, since the registered lambda may outlive this
    // call.
    app.RegisterTemplate(path, [build](SceneObject& root) {
      build(root);
      // Runs after the builder, when the labels exist; `true` includes those in inactive
      // templates, from which later texts are copied.
      for (Label* label : root.GetComponentsInChildren<Label>(true)) label->hasOneSize = true;
    });
  };
  add("Widgets/WidgetRoot", BuildWidgetRoot);
  add("Widgets/PopupMessage", BuildPopupMessage);
  add("Widgets/PopupSpinner", BuildPopupSpinner);
  add("Widgets/PopupProgress", BuildPopupProgress);
  add("Widgets/PointMarker", BuildPointMarker);
  add("Widgets/PopupOnboard", BuildPopupOnboard);
  add("Widgets/GestureTutor", BuildGestureTutor);
  add("Widgets/PopupInputMessage", BuildPopupInputMessage);
  add("Widgets/FlexiButtonPopup", BuildFlexiButtonPopup);
  add("Widgets/PopupMessageMokUI", BuildPopupMessageMokUI);
  add("Widgets/StudioSettings", BuildStudioSettings);
}

}  // namespace Mokura
