// Toggles, sliders, dropdowns, text inputs and scroll views, put together from their parts.
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"

namespace Engine {

namespace {

RoundedRect& AddBox(Parent parent, std::string name, Color color, float radius) {
  auto& box = AddElement(parent, std::move(name)).Owner().AddComponent<RoundedRect>();
  box.color = color;
  box.radius = radius;
  return box;
}

// Catches touches where nothing is drawn.
void AddTouchArea(SceneObject& object) { object.AddComponent<Image>().color = Color::Clear; }

// The toggle sits on the row itself, whose clear image makes the full width react, not only the
// switch or box and its text.
Toggle& AddToggleRow(Parent parent, std::string text) {
  HorizontalLayout& row = AddRow(parent, text);
  AddTouchArea(row.Owner());
  row.Frame().Prefer({-1, CurrentTheme().controlHeight});
  return row.Owner().AddComponent<Toggle>();
}

void AddField(SceneObject& object) {
  const Theme& theme = CurrentTheme();
  auto& field = object.AddComponent<RoundedRect>();
  field.color = theme.field;
  field.radius = theme.radius;
  field.outline = theme.line;
}

}  // namespace

Toggle& AddSwitch(Parent parent, std::string text, bool isOn) {
  const Theme& theme = CurrentTheme();
  Toggle& toggle = AddToggleRow(parent, text);
  // Moved only now, since the row above needed the text for its name.
  AddLabel(toggle, std::move(text)).Frame().Grow();
  constexpr Vec2 size{46, 28};
  RoundedRect& track = AddBox(toggle, "Track", theme.line, size.y / 2);
  // Touches pass through track and knob to the row, which holds the toggle.
  track.catchesTouches = false;
  track.Frame().Prefer(size);
  // Three units free on each side leave 40 by 22 of the 46 by 28 track. The knob is 22 wide, so it
  // has 18 units to travel.
  UIRect& room = AddElement(track, "Knob Room").Fill(3);
  RoundedRect& knob = AddBox(room, "Knob", Color::White, size.y / 2);
  knob.catchesTouches = false;
  knob.shadow = 4;
  knob.Frame().Pin(Anchor::Left, Vec2(size.y - 6));
  toggle.target = track;
  toggle.track = track;
  toggle.knob = knob.Frame();
  // Set last, when the parts that show the state are in place.
  toggle.SetIsOnQuietly(isOn);
  return toggle;
}

Toggle& AddCheckbox(Parent parent, std::string text, bool isOn) {
  const Theme& theme = CurrentTheme();
  Toggle& toggle = AddToggleRow(parent, text);
  constexpr float size = 24, radius = 7;
  RoundedRect& box = AddBox(toggle, "Box", theme.field, radius);
  box.catchesTouches = false;
  box.outline = theme.quietText.WithAlpha(0.6f);
  box.Frame().Prefer(Vec2(size));
  // The tick lies inside the mark, so both appear and vanish together when the mark is switched.
  RoundedRect& mark = AddBox(box, "Mark", theme.accent, radius);
  mark.catchesTouches = false;
  mark.Frame().Fill();
  AddIcon(mark, Icon::Check, 18).color = theme.onAccent;
  AddLabel(toggle, std::move(text)).Frame().Grow();
  toggle.target = box;
  toggle.mark = mark.Frame();
  toggle.mark->Owner().SetActive(false);
  toggle.SetIsOnQuietly(isOn);
  return toggle;
}

// Each tab is a toggle of one group, with a mark behind its text. An empty list gives an empty
// bar.
ToggleGroup& AddTabs(Parent parent, const std::vector<std::string>& texts) {
  const Theme& theme = CurrentTheme();
  RoundedRect& bar = AddBox(parent, "Tabs", theme.field, theme.radius);
  bar.Frame().Prefer({-1, theme.controlHeight});
  auto& row = bar.Owner().AddComponent<HorizontalLayout>();
  row.padding = 4;
  row.expandWidth = row.expandHeight = true;
  auto& group = bar.Owner().AddComponent<ToggleGroup>();
  for (const std::string& text : texts) {
    SceneObject& tab = AddElement(bar, text).Owner();
    AddTouchArea(tab);
    auto& toggle = tab.AddComponent<Toggle>();
    // Made before the label, so that it is drawn behind the text.
    RoundedRect& mark = AddBox(tab, "Mark", theme.panel, theme.radius - 3);
    mark.catchesTouches = false;
    mark.shadow = 5;
    mark.Frame().Fill();
    Label& label = AddLabel(tab, text, TextLook::Heading);
    label.Frame().Fill();
    label.alignment = TextAlignment::Center;
    toggle.target = label;
    toggle.mark = mark.Frame();
    toggle.mark->Owner().SetActive(false);
    toggle.SetGroup(&group);
    // The group holds one toggle only right after the first has joined, so the first tab starts
    // on.
    toggle.SetIsOnQuietly(group.Toggles().size() == 1);
  }
  return group;
}

Slider& AddSlider(Parent parent, float min, float max, float value) {
  const Theme& theme = CurrentTheme();
  constexpr float knobSize = 22, trackHeight = 6;
  SceneObject& object = AddElement(parent, "Slider").Prefer({-1, theme.controlHeight}).Owner();
  AddTouchArea(object);
  auto& slider = object.AddComponent<Slider>();
  // Stretches across the parent at half its height: the width follows the parent, the height is
  // fixed.
  auto dockInMiddle = [](UIRect& frame, float height) -> UIRect& {
    frame.SetAnchors(Anchor::Left, Anchor::Right);
    frame.SetSizeDelta({0, height});
    return frame;
  };
  RoundedRect& track = AddBox(object, "Track", theme.line, trackHeight / 2);
  track.catchesTouches = false;
  dockInMiddle(track.Frame(), trackHeight);
  // The knob stays inside the slider: its middle runs between half a knob from each end.
  UIRect& room = AddElement(object, "Room").Fill({knobSize / 2, 0});
  RoundedRect& fill = AddBox(room, "Fill", theme.accent, trackHeight / 2);
  fill.catchesTouches = false;
  // The room begins half a knob in from the slider's end; the fill reaches back those 11 units to
  // start with the track. The -3 keeps its lower edge where the height of 6 had put it.
  dockInMiddle(fill.Frame(), trackHeight).SetOffsetMin({-knobSize / 2, -trackHeight / 2});
  // In a slider 200 wide the room is 178 wide, and the knob's middle runs from 11 to 189.
  RoundedRect& knob = AddBox(room, "Knob", Color::White, knobSize / 2);
  knob.catchesTouches = false;
  knob.shadow = 6;
  knob.outline = theme.line;
  knob.Frame().SetSizeDelta(Vec2(knobSize));
  slider.target = knob;
  slider.fill = fill.Frame();
  slider.handle = knob.Frame();
  slider.SetRange(min, max);
  slider.SetValueQuietly(value);
  return slider;
}

TextInput& AddTextInput(Parent parent, std::string placeholder) {
  const Theme& theme = CurrentTheme();
  SceneObject& object = AddElement(parent, "Text Input").Prefer({-1, theme.controlHeight}).Owner();
  AddField(object);
  auto& input = object.AddComponent<TextInput>();
  UIRect& window = AddElement(object, "Text Area").Fill({14, 10});
  window.Owner().AddComponent<ClipArea>().margin = {0, -2, 0, 0};  // room for the caret behind the text
  // Both labels fill the same window, so text and placeholder start at the same place. Without
  // wrapping, a long text stays on one line and the clip area cuts it.
  auto addText = [&](std::string text, Color color) -> Label& {
    Label& label = AddLabel(window, std::move(text));
    label.Frame().Fill();
    label.color = color;
    label.wraps = false;
    return label;
  };
  input.placeholder = addText(std::move(placeholder), theme.quietText.WithAlpha(0.8f));
  input.placeholder->overflow = TextOverflow::Ellipsis;
  input.textLabel = addText("", theme.text);
  return input;
}

// Builds the one-line input, then changes it: this relies on AddTextInput having set both labels.
// The later Prefer replaces the height of a single control.
TextInput& AddTextArea(Parent parent, std::string placeholder, float height) {
  TextInput& input = AddTextInput(parent, std::move(placeholder));
  input.lineType = LineType::MultiLineNewLine;
  input.placeholder->verticalAlignment = input.textLabel->verticalAlignment = VerticalAlignment::Top;
  input.placeholder->wraps = input.textLabel->wraps = true;
  input.Frame().Prefer({-1, height});
  return input;
}

ScrollView& AddScrollView(Parent parent, std::string name) {
  const Theme& theme = CurrentTheme();
  SceneObject& object = AddElement(parent, std::move(name)).Owner();
  AddTouchArea(object);
  // Room for the ring around a field; at the right is the bar.
  object.AddComponent<ClipArea>().margin = {-4, 0, 0, 0};
  auto& view = object.AddComponent<ScrollView>();
  view.horizontal = false;
  VerticalLayout& content = AddColumn(object, "Content");
  // As high as its entries; with the pivot at the top it grows downwards and its beginning stays
  // in place.
  content.Frame().Dock(Edge::Top, 0).FitContent(false, true).SetPivot(Anchor::Top);
  view.content = content.Frame();

  // Added after the content, so it lies on top where they overlap.
  SceneObject& bar = AddElement(object, "Bar").Dock(Edge::Right, 8, {0, 2, 4, 4}).Owner();
  AddTouchArea(bar);
  RoundedRect& handle = AddBox(bar, "Handle", theme.quietText.WithAlpha(0.45f), 2);
  // Two units free on each side make the handle 4 wide, while the whole bar of 8 catches touches.
  handle.Frame().Fill({2, 0});
  auto& scrollBar = bar.AddComponent<ScrollBar>();
  scrollBar.handle = handle.Frame();
  scrollBar.target = handle;
  view.verticalBar = scrollBar;
  return view;
}

Dropdown& AddDropdown(Parent parent, const std::vector<std::string>& options) {
  auto& dropdown = AddElement(parent, "Dropdown").Owner().AddComponent<Dropdown>();
  // The parts come first: options are added to a dropdown that already has its caption and list.
  Furnish(dropdown);
  dropdown.AddOptions(options);
  return dropdown;
}

// Gives a bare dropdown its parts: caption, arrow and a hidden list with a single item. Call it
// once for each dropdown, as every call adds new elements.
void Furnish(Dropdown& dropdown) {
  const Theme& theme = CurrentTheme();
  dropdown.Frame().Prefer({-1, theme.controlHeight});
  AddField(dropdown.Owner());
  Label& caption = AddLabel(dropdown, "");
  // The 40 on the right keep the text off the arrow, which takes 20 and stands 12 from the edge: 8
  // stay free.
  caption.Frame().Fill({14, 40, 0, 0});
  caption.wraps = false;
  caption.overflow = TextOverflow::Ellipsis;
  dropdown.caption = caption;
  AddIcon(dropdown, Icon::ChevronDown, 20).Frame().Pin(Anchor::Right, Vec2(20), {-12, 0});

  constexpr float listHeight = 260, listPadding = 6;
  RoundedRect& list = AddBox(dropdown, "List", theme.panel, theme.radius + 2);
  list.shadow = theme.shadowBlur;
  list.outline = theme.line;
  list.Frame().SetSizeDelta({200, listHeight});
  ScrollView& view = AddScrollView(list, "Items");
  view.Frame().Fill(listPadding);
  view.movement = ScrollMovement::Clamped;
  // Works because AddScrollView's content is a column and so has this layout.
  view.content->GetComponent<VerticalLayout>()->spacing = 2;

  RoundedRect& item = AddBox(*view.content, "Item", theme.panel, theme.radius - 3);
  item.Frame().Prefer({-1, 40});
  auto& row = item.Owner().AddComponent<HorizontalLayout>();
  row.padding = {10, 8, 0, 0};
  auto& toggle = item.Owner().AddComponent<Toggle>();
  toggle.target = item;
  // A tint, multiplied with the panel's colour: red loses 7 percent, blue 2.
  toggle.colors.hovered = {0.93f, 0.95f, 0.98f};
  AddLabel(item, "").Frame().Grow();
  Image& mark = AddIcon(item, Icon::Check, 18);
  mark.color = theme.accent;
  toggle.mark = mark.Frame();
  mark.Owner().SetActive(false);
  list.Owner().SetActive(false);
  dropdown.list = list.Frame();
}

}  // namespace Engine
