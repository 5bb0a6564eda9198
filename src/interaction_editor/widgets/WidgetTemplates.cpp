#include "interaction_editor/widgets/WidgetTemplates.h"

namespace Mokura::InteractionEditor {

namespace {

constexpr float captionWidth = 84;

HorizontalLayout& MakeRow(Component& widget) {
  auto& row = widget.Owner().AddComponent<HorizontalLayout>();
  row.spacing = 8;
  return row;
}

VerticalLayout& MakeColumn(Component& widget, float spacing = 4) {
  auto& column = widget.Owner().AddComponent<VerticalLayout>();
  column.spacing = spacing;
  return column;
}

RoundedRect& MakeSurface(SceneObject& object, Color color) {
  auto& surface = object.AddComponent<RoundedRect>();
  surface.color = color;
  surface.radius = CurrentTheme().radius;
  return surface;
}

// Short numbers stand side by side, so the field leaves them all the room it has.
TextInput& AddField(Parent parent) {
  TextInput& field = AddTextInput(parent);
  field.textLabel->Frame().Owner().Parent()->GetComponent<UIRect>()->Fill({8, 10});
  field.Frame().Grow();
  return field;
}

Label& AddQuietLabel(Parent parent) {
  Label& label = AddLabel(parent, "");
  label.color = CurrentTheme().quietText;
  label.wraps = false;
  return label;
}

void SetHidden(Component& part) { part.Owner().SetActive(false); }

}  // namespace

// --- Input items

void Furnish(InlineLabelInputItem& item) {
  MakeRow(item).spacing = 6;
  item.canvasGroup = item.Owner().AddComponent<CanvasGroup>();
  item.Frame().Grow();
  item.label = AddQuietLabel(item);
  item.InputField = AddField(item);
  item.unit = AddQuietLabel(item);
  SetHidden(*item.label);
  SetHidden(*item.unit);
}

void Furnish(TopLabelInputItem& item) {
  MakeColumn(item);
  item.canvasGroup = item.Owner().AddComponent<CanvasGroup>();
  item.Frame().Grow();
  item.label = AddLabel(item, "", TextLook::Small);
  item.InputField = AddField(item);
}

namespace Widgets {

void Furnish(ObjectPickerInputItem& item) {
  MakeRow(item);
  item.canvasGroup = item.Owner().AddComponent<CanvasGroup>();
  item.Frame().Grow();
  item.InputAlias = AddLabel(item, "", TextLook::Heading);
  item.InputAlias->wraps = item.InputAlias->isRich = false;
  item.InputAlias->overflow = TextOverflow::Ellipsis;
  item.InputAlias->Frame().Grow();
  item.InputField = AddField(item);
}

Engine::Label& AddCaption(Parent row) {
  Engine::Label& caption = AddQuietLabel(row);
  caption.wraps = true;
  caption.Frame().Prefer({captionWidth, -1});
  caption.GetComponent<LayoutElement>()->minWidth = captionWidth;
  return caption;
}

// --- Texts

namespace {

Engine::Label& AddText(TextWidget& widget, TextLook look) {
  auto& column = MakeColumn(widget);
  column.padding = {0, 4};
  Engine::Label& label = AddLabel(widget, "", look);
  widget.labelText = label;
  return label;
}

}  // namespace

void Furnish(Label& widget) { AddText(widget, TextLook::Body); }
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

void Furnish(ActionLabel& widget) {
  HorizontalLayout& row = MakeRow(widget);
  row.padding = {0, 6};
  widget.actionLabel = AddLabel(widget, "", TextLook::Heading);
  widget.targetItemLabel = AddQuietLabel(widget);
  widget.targetItemLabel->overflow = TextOverflow::Ellipsis;
  widget.targetItemLabel->Frame().Grow();
  SetHidden(*widget.targetItemLabel);
}

void Furnish(AnimationChooser& widget) { widget.Frame().Prefer({-1, CurrentTheme().controlHeight}); }
void Furnish(StaticContainer& widget) { MakeColumn(widget, CurrentTheme().spacing); }

// --- Buttons

namespace {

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
  Button& button = AddWideButton(widget, ButtonLook::Quiet, Icon::Cube);
  widget.icon = *button.Owner().FindChild("Icon")->GetComponent<Image>();
}

void Furnish(ActionsBarButton& button) {
  button.background = MakeSurface(button.Owner(), CurrentTheme().panel);
  auto& column = MakeColumn(button, 2);
  column.alignment = Anchor::Center;
  column.padding = 4;
  column.expandWidth = false;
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
  widget.checkboxTemplate = AddWidget<Checkbox>(widget, "Checkbox");
  SetHidden(*widget.checkboxTemplate);
}

void Furnish(TabButton& tab) {
  const Theme& theme = CurrentTheme();
  RoundedRect& surface = MakeSurface(tab.Owner(), theme.panel.WithAlpha(0));
  surface.radius = theme.radius - 3;
  tab.Background = surface;
  tab.ActiveColor = theme.panel;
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

void Furnish(SceneNavigationMode& widget) {
  MakeColumn(widget);
  AddLabel(widget, "From scene to scene by", TextLook::Small);
  auto toggles = AddTabs(widget, {"Pictures", "Arrows", "Neither"}).Toggles();
  widget.thumbnailToggle = *toggles[0];
  widget.prevNextToggle = *toggles[1];
  widget.noneToggle = *toggles[2];
}

// --- Values and texts

namespace {

void AddLock(InputRow& widget, Parent row) {
  widget.lockButton = AddIconButton(row, Icon::Unlocked);
  widget.unlockImage = *widget.lockButton->Owner().FindChild("Icon")->GetComponent<Image>();
  widget.lockImage = AddIcon(*widget.lockButton, Icon::Locked);
}

}  // namespace

void Furnish(MultiInputBar& widget) {
  MakeColumn(widget);
  HorizontalLayout& line = AddRow(widget, "Line");
  line.spacing = 8;
  widget.label = AddCaption(line);
  HorizontalLayout& body = AddRow(line, "Body");
  widget.body = body.Frame().Grow();
  HorizontalLayout& items = AddRow(body, "Items");
  body.spacing = items.spacing = 8;
  items.Frame().Grow();
  widget.inputItemTemplate = AddWidget<InlineLabelInputItem>(items, "Item");
  AddLock(widget, body);
}

void Furnish(MultiInputBarObjectPicker& widget) {
  const Theme& theme = CurrentTheme();
  MakeColumn(widget, 8);
  HorizontalLayout& line = AddRow(widget, "Line");
  line.spacing = 8;
  widget.label = AddCaption(line);
  widget.objectListDropdown = AddDropdown(line);
  widget.objectListDropdown->Frame().Grow();

  widget.selectObjectButton = AddButton(widget, "select object", ButtonLook::Quiet, Icon::Target);
  widget.selectObjectButtonBackground = *widget.selectObjectButton->GetComponent<RoundedRect>();
  widget.normalColor = theme.field;
  widget.selectingColor = Lerp(theme.field, theme.accent, 0.35f);
  widget.picker = widget.selectObjectButton->Owner().AddComponent<ObjectTapPicker>();

  HorizontalLayout& body = AddRow(widget, "Body");
  HorizontalLayout& items = AddRow(body, "Items");
  body.spacing = items.spacing = 8;
  items.Frame().Grow();
  widget.inputItemTemplate = AddWidget<ObjectPickerInputItem>(items, "Item");
  AddLock(widget, body);
}

void Furnish(SliderInput& widget) {
  MakeRow(widget);
  widget.label = AddCaption(widget);
  widget.slider = AddSlider(widget);
  widget.slider->Frame().Grow();
  widget.value = AddTextInput(widget);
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
  header.Frame().Prefer({-1, CurrentTheme().controlHeight});
  widget.label = AddLabel(header, "", TextLook::Small);
  widget.label->Frame().Grow();
  widget.EditButton = AddIconButton(header, Icon::Edit);
  widget.InputField = AddTextArea(widget, "", 84);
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

void Furnish(IdentityBar& widget) {
  MakeRow(widget);
  widget.Frame().Prefer({-1, CurrentTheme().controlHeight});
  widget.itemIcon = AddIcon(widget, Icon::Cube);
  widget.itemName = AddLabel(widget, "", TextLook::Heading);
  widget.itemName->Frame().Grow();
  widget.itemName->wraps = widget.itemName->isRich = false;
  widget.itemName->overflow = TextOverflow::Ellipsis;
  widget.inputField = AddTextInput(widget);
  widget.inputField->Frame().Grow();
  widget.editButton = AddIconButton(widget, Icon::Edit);
}

void Furnish(Dropdown& widget) {
  MakeRow(widget);
  widget.label = AddCaption(widget);
  auto& control = AddElement(widget, "Dropdown").Grow().Owner().AddComponent<CustomTextDropdown>();
  Engine::Furnish(control);
  widget.dropdown = control;
}

// --- Pictures

namespace {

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
  picture.preserveAspect = true;
  picture.catchesTouches = false;
  picture.Frame().Fill();
  widget.imagePreview = picture;
  widget.resetButton = AddIconButton(row, Icon::Delete);
}

Image& AddMarker(Parent parent) {
  constexpr float size = 140;
  Image& picture = AddPicture(parent, nullptr, CurrentTheme().radius);
  picture.color = Color::White;
  picture.preserveAspect = true;
  picture.Frame().Prefer({size, size});
  return picture;
}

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
  VerticalLayout& container = AddColumn(widget, "Marker");
  container.spacing = 8;
  widget.customMarkerContainer = container.Frame();
  widget.customMarkerImage = AddMarker(container);
  widget.changeImageButton = AddButton(container, "Change picture", ButtonLook::Quiet, Icon::Picture);
  widget.openImageButton = AddButton(widget, "Choose a picture", ButtonLook::Quiet, Icon::Picture);
  widget.loadingInfoText = AddMessage(widget, Icon::Upload, CurrentTheme().quietText);
  widget.loadingRect = *widget.loadingInfoText->Owner().Parent()->GetComponent<UIRect>();
  widget.errorCreateInfoText = AddMessage(widget, Icon::Warning, CurrentTheme().danger);
  widget.errorCreateCustomMarker = *widget.errorCreateInfoText->Owner().Parent()->GetComponent<UIRect>();
  HorizontalLayout& commands = AddRow(widget, "Commands");
  widget.retryUploadButton = AddButton(commands, "Retry", ButtonLook::Primary);
  widget.downloadButton = AddIconButton(commands, Icon::Download);
  widget.resetImageButton = AddIconButton(commands, Icon::Delete);
}

void Furnish(QRMarkerBar& widget) {
  MakeColumn(widget, 8);
  widget.label = AddLabel(widget, "", TextLook::Small);
  widget.qrImage = AddMarker(widget);
  HorizontalLayout& commands = AddRow(widget, "Commands");
  widget.generateButton = AddButton(commands, "Generate", ButtonLook::Quiet, Icon::QrCode);
  widget.generateButton->Frame().Grow();
  widget.downloadButton = AddIconButton(commands, Icon::Download);
}

}  // namespace Widgets

}  // namespace Mokura::InteractionEditor
