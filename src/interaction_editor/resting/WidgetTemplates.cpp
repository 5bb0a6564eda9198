/*
 * Builds widgets in code: a Furnish function adds layouts, surfaces, labels and buttons below the
 * widget it is given and stores in its fields the parts that the widget works with later. Children
 * are added in the order in which they appear, so moving a line can also move a part on the
 * screen. Widgets that repeat a part, such as tabs or checkboxes, get one hidden sample of it,
 * which their own methods copy for a new entry.
 */
#include "interaction_editor/resting/WidgetTemplates.h"

#include "interaction_editor/widgets/WidgetParts.h"

namespace Mokura::InteractionEditor {

void Furnish(TopLabelInputItem& item) {
  MakeColumn(item);
  item.canvasGroup = item.Owner().AddComponent<CanvasGroup>();
  item.Frame().Grow();
  // Added before the field, and so stands above it.
  item.label = AddLabel(item, "", TextLook::Small);
  item.InputField = AddField(item);
}

namespace Widgets {

// --- Texts

void Furnish(FieldDescription& widget) { AddText(widget, TextLook::Small); }
void Furnish(SectionDescription& widget) { AddText(widget, TextLook::Heading); }

void Furnish(TriangleLabel& widget) {
  MakeRow(widget);
  AddIcon(widget, Icon::ChevronDown, 18).color = CurrentTheme().quietText;
  widget.labelText = AddLabel(widget, "", TextLook::Heading);
  widget.labelText->Frame().Grow();
}

void Furnish(SectionDivider& widget) {
  MakeColumn(widget).padding = {0, 6};
  AddDivider(widget);
}

// Builds no children; it only keeps a place as high as one control.
void Furnish(AnimationChooser& widget) { widget.Frame().Prefer({-1, CurrentTheme().controlHeight}); }

void Furnish(StaticContainer& widget) { MakeColumn(widget, CurrentTheme().spacing); }

void Furnish(LinkInfo& widget) {
  widget.Owner().AddComponent<VerticalLayout>().spacing = 4;
  Engine::Label& line = AddLabel(widget, "", TextLook::Small);
  // ObjectLinkInfo sits on the label's own object and gets its label while it is being added.
  widget.objectLinkInfoTemplate =
      line.Owner().AddComponent<ObjectLinkInfo>([&](ObjectLinkInfo& info) { info.label = line; });
}

// --- Buttons

namespace {

// Fills the button and label fields that the button widgets share. The label is searched for
// because AddButton makes it and returns only the button; callers fetch further parts from that
// button in the same way.
Button& AddWideButton(ButtonWidget& widget, ButtonLook look, Icon icon = Icon::None) {
  MakeColumn(widget);
  Button& button = AddButton(widget, "", look, icon);
  widget.button = button;
  widget.label = *button.Owner().GetComponentInChildren<Engine::Label>();
  return button;
}

}  // namespace

void Furnish(GenericButton& widget) { AddWideButton(widget, ButtonLook::Quiet); }

void Furnish(CustomButton& widget) {
  widget.background = *AddWideButton(widget, ButtonLook::Primary).GetComponent<RoundedRect>();
}

void Furnish(IconedButton& widget) {
  // Passing an icon here gives the button its "Icon" child, which the next line has to find; the
  // cube itself is only the first picture.
  Button& button = AddWideButton(widget, ButtonLook::Quiet, Icon::Cube);
  widget.icon = *button.Owner().FindChild("Icon")->GetComponent<Image>();
}

void Furnish(ActionsBarButton& button) {
  button.background = MakeSurface(button.Owner(), CurrentTheme().panel);
  auto& column = MakeColumn(button, 2);
  column.alignment = Anchor::Center;
  column.padding = 4;
  column.expandWidth = false;
  // The button is the widget's own object rather than a child, so a tap anywhere on its surface
  // counts.
  button.button = button.Owner().AddComponent<Button>();
  button.buttonImage = AddIcon(button, Icon::Cube);
  button.label = AddLabel(button, "", TextLook::Small);
  button.label->size = 11;
  button.label->wraps = false;
}

void Furnish(ActionsBar& widget) {
  widget.background = MakeSurface(widget.Owner(), CurrentTheme().field);
  MakeRow(widget).padding = 6;
  widget.buttonTemplate = AddWidget<ActionsBarButton>(widget, "Button");
  SetHidden(*widget.buttonTemplate);
}

// --- Choices

void Furnish(Checkbox& widget) {
  const Theme& theme = CurrentTheme();
  constexpr float size = 24;
  widget.Frame().Prefer({-1, theme.controlHeight});
  MakeRow(widget);
  widget.Owner().AddComponent<Image>().color = Color::Clear;  // the whole row can be touched
  widget.ToggleButton = widget.Owner().AddComponent<Button>();
  // Both boxes let touches through, so that a tap on them reaches the row's clear image and its
  // button. Checkbox shows one box at a time, which makes them look like a single box that
  // changes.
  auto addBox = [&](const char* name, Color color) -> RoundedRect& {
    RoundedRect& box = MakeSurface(AddElement(widget, name).Prefer(Vec2(size)).Owner(), color);
    box.radius = 7;
    box.catchesTouches = false;
    return box;
  };
  RoundedRect& active = addBox("On", theme.accent);
  AddIcon(active, Icon::Check, 18).color = theme.onAccent;
  widget.ActiveRect = active.Frame();
  RoundedRect& inactive = addBox("Off", theme.field);
  inactive.outline = theme.quietText.WithAlpha(0.6f);
  widget.InactiveRect = inactive.Frame();
  widget.Label = AddLabel(widget, "");
  widget.Label->Frame().Grow();
}

void Furnish(MultiCheckbox& widget) {
  MakeColumn(widget, 0);
  widget.label = AddLabel(widget, "", TextLook::Small);
  // CreateCheckbox copies this sample and has to activate the copy, since the sample is hidden.
  widget.checkboxTemplate = AddWidget<Checkbox>(widget, "Checkbox");
  SetHidden(*widget.checkboxTemplate);
}

void Furnish(TabButton& tab) {
  const Theme& theme = CurrentTheme();
  RoundedRect& surface = MakeSurface(tab.Owner(), theme.panel.WithAlpha(0));
  surface.radius = theme.radius - 3;
  tab.Background = surface;
  tab.ActiveColor = theme.panel;
  // The colour of ActiveColor without its opacity. The surface starts with it too, so a new tab
  // looks inactive until it is selected.
  tab.InactiveColor = theme.panel.WithAlpha(0);
  tab.Button = tab.Owner().AddComponent<Engine::Button>();
  tab.Text = AddLabel(tab, "", TextLook::Heading);
  tab.Text->Frame().Fill();
  tab.Text->alignment = TextAlignment::Center;
}

void Furnish(TabbedPane& widget) {
  const Theme& theme = CurrentTheme();
  MakeSurface(widget.Owner(), theme.field);
  widget.Frame().Prefer({-1, theme.controlHeight});
  HorizontalLayout& row = MakeRow(widget);
  row.padding = 4;
  row.expandWidth = row.expandHeight = true;
  widget.tabTemplate = AddWidget<TabButton>(widget, "Tab");
  SetHidden(*widget.tabTemplate);
}

// --- Values and texts

void Furnish(SliderInput& widget) {
  MakeRow(widget);
  widget.label = AddCaption(widget);
  widget.slider = AddSlider(widget);
  widget.slider->Frame().Grow();
  widget.value = AddTextInput(widget);
  // Limits the typing to decimal numbers, as SliderInput parses the text when editing ends.
  widget.value->SetContentType(ContentType::DecimalNumber);
  widget.value->Frame().Prefer({68, CurrentTheme().controlHeight});
}

void Furnish(TextArea& widget) {
  MakeColumn(widget);
  widget.label = AddLabel(widget, "", TextLook::Small);
  widget.InputField = AddTextArea(widget, "", 84);
}

void Furnish(TextAreaWide& widget) {
  MakeColumn(widget);
  HorizontalLayout& header = AddRow(widget, "Header");
  // A set height, since TextAreaWide hides EditButton during editing and the row could otherwise
  // shrink to its label and shift the field below.
  header.Frame().Prefer({-1, CurrentTheme().controlHeight});
  widget.label = AddLabel(header, "", TextLook::Small);
  widget.label->Frame().Grow();
  widget.EditButton = AddIconButton(header, Icon::Edit);
  widget.InputField = AddTextArea(widget, "", 84);
  // Between edits TextAreaWide keeps the field not interactable, so the disabled look is its usual
  // one.
  widget.InputField->colors.disabled = Color::White;
  widget.InputField->colors.disabledAlpha = 1;  // to be read, not only to be edited
}

void Furnish(PasteableTextInput& widget) {
  MakeColumn(widget);
  widget.label = AddLabel(widget, "", TextLook::Small);
  HorizontalLayout& row = AddRow(widget);
  row.spacing = 8;
  widget.inputField = AddTextInput(row);
  widget.inputField->Frame().Grow();
  widget.pasteButton = AddButton(row, "Paste", ButtonLook::Quiet);
}

// --- Pictures

namespace {

// Stacks three layers in one frame of the given size: the surface with the button, the icon for
// the empty state and the picture on top. The picture covers the whole surface but lets touches
// pass, so a tap on it still reaches imageButton.
void AddPictureFile(ImageFileChooser& widget, Vec2 size) {
  const Theme& theme = CurrentTheme();
  MakeColumn(widget);
  widget.label = AddLabel(widget, "", TextLook::Small);
  HorizontalLayout& row = AddRow(widget);
  RoundedRect& surface = MakeSurface(AddElement(row, "Picture").Prefer(size).Owner(), theme.field);
  widget.imageButton = surface.Owner().AddComponent<Button>();
  Image& nothing = AddIcon(surface, Icon::Picture);
  nothing.color = theme.quietText;
  nothing.Frame().Pin(Anchor::Center, Vec2(theme.iconSize));
  widget.emptyImageInfo = nothing.Frame();
  RoundedRect& picture = AddPicture(surface, nullptr, theme.radius);
  // A 400 by 200 picture thus shows as 72 by 36 in the square frame and as 144 by 72 in the long
  // one, instead of being stretched.
  picture.preserveAspect = true;
  picture.catchesTouches = false;
  picture.Frame().Fill();
  widget.imagePreview = picture;
  widget.resetButton = AddIconButton(row, Icon::Delete);
}

// Makes a row of icon and text, inactive until it is needed, and returns the text. The caller
// reaches the row as the text's parent, so the text has to stay a direct child of it.
Engine::Label& AddMessage(Parent parent, Icon icon, Color color) {
  HorizontalLayout& row = AddRow(parent, "Message");
  row.spacing = 8;
  AddIcon(row, icon).color = color;
  Engine::Label& text = AddLabel(row, "", TextLook::Small);
  text.Frame().Grow();
  row.Owner().SetActive(false);
  return text;
}

}  // namespace

void Furnish(ImageFileChooser& widget) { AddPictureFile(widget, {72, 72}); }
void Furnish(ImageFileChooserLong& widget) { AddPictureFile(widget, {220, 72}); }

void Furnish(CustomMarkerBar& widget) {
  MakeColumn(widget, 8);
  widget.label = AddLabel(widget, "", TextLook::Small);
  // Groups the picture and its change button in one frame that can be hidden as a whole, while
  // openImageButton stays outside and can be shown in its place.
  VerticalLayout& container = AddColumn(widget, "Marker");
  container.spacing = 8;
  widget.customMarkerContainer = container.Frame();
  widget.customMarkerImage = AddMarker(container);
  widget.changeImageButton = AddButton(container, "Change picture", ButtonLook::Quiet, Icon::Picture);
  widget.openImageButton = AddButton(widget, "Choose a picture", ButtonLook::Quiet, Icon::Picture);
  widget.loadingInfoText = AddMessage(widget, Icon::Upload, CurrentTheme().quietText);
  // The row, not just the text, so that hiding it takes the icon away too.
  widget.loadingRect = *widget.loadingInfoText->Owner().Parent()->GetComponent<UIRect>();
  widget.errorCreateInfoText = AddMessage(widget, Icon::Warning, CurrentTheme().danger);
  widget.errorCreateCustomMarker = *widget.errorCreateInfoText->Owner().Parent()->GetComponent<UIRect>();
  HorizontalLayout& commands = AddRow(widget, "Commands");
  widget.retryUploadButton = AddButton(commands, "Retry", ButtonLook::Primary);
  widget.downloadButton = AddIconButton(commands, Icon::Download);
  widget.resetImageButton = AddIconButton(commands, Icon::Delete);
}

}  // namespace Widgets

}  // namespace Mokura::InteractionEditor
