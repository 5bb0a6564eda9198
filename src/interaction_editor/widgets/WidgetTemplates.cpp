/*
 * Builds the widget templates in code: the Furnish overloads add layouts, labels, fields and
 * buttons below a widget and wire its members to them. The helpers at the top supply the rows,
 * columns and fields they share. Parts stand in a row or column in the order they are added, so
 * moving a call moves the part. Texts that vary start empty and optional parts start hidden, until
 * the widgets' setters fill and show them.
 */
#include "interaction_editor/widgets/WidgetTemplates.h"

#include "interaction_editor/widgets/WidgetParts.h"

namespace Mokura::InteractionEditor {

// --- Parts

HorizontalLayout& MakeRow(Component& widget) {
  auto& row = widget.Owner().AddComponent<HorizontalLayout>();
  row.spacing = 8;
  return row;
}

VerticalLayout& MakeColumn(Component& widget, float spacing) {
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

TextInput& AddField(Parent parent) {
  TextInput& field = AddTextInput(parent);
  // Relies on AddTextInput putting the text label directly into an object with a UIRect, whose
  // insets are set here.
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

// --- Input items

void Furnish(InlineLabelInputItem& item) {
  MakeRow(item).spacing = 6;
  item.canvasGroup = item.Owner().AddComponent<CanvasGroup>();
  item.Frame().Grow();
  item.label = AddQuietLabel(item);
  item.InputField = AddField(item);
  item.unit = AddQuietLabel(item);
  // SetLabelValue and SetUnitValue show these once they get a text; until then the item is just
  // its field.
  SetHidden(*item.label);
  SetHidden(*item.unit);
}

namespace Widgets {

void Furnish(ObjectPickerInputItem& item) {
  MakeRow(item);
  // InputItem::SetEditable fades the item through this group, to an alpha of 0.3 while it follows
  // another one.
  item.canvasGroup = item.Owner().AddComponent<CanvasGroup>();
  item.Frame().Grow();
  item.InputAlias = AddLabel(item, "", TextLook::Heading);
  // With isRich off, a name that happens to contain markup is shown as it is written.
  item.InputAlias->wraps = item.InputAlias->isRich = false;
  item.InputAlias->overflow = TextOverflow::Ellipsis;
  item.InputAlias->Frame().Grow();
  item.InputField = AddField(item);
}

Engine::Label& AddCaption(Parent row) {
  constexpr float captionWidth = 84;
  Engine::Label& caption = AddQuietLabel(row);
  // AddQuietLabel turns wrapping off, but a caption has a fixed width and needs further lines for
  // a long text.
  caption.wraps = true;
  caption.Frame().Prefer({captionWidth, -1});
  // The minimum equals the preferred width, so a wide control beside it can't squeeze the caption,
  // and the controls of rows below each other line up.
  caption.GetComponent<LayoutElement>()->minWidth = captionWidth;
  return caption;
}

// --- Texts

void AddText(TextWidget& widget, TextLook look) {
  MakeColumn(widget).padding = {0, 4};
  widget.labelText = AddLabel(widget, "", look);
}

void Furnish(Label& widget) { AddText(widget, TextLook::Body); }

void Furnish(ActionLabel& widget) {
  HorizontalLayout& row = MakeRow(widget);
  row.padding = {0, 6};
  widget.actionLabel = AddLabel(widget, "", TextLook::Heading);
  widget.targetItemLabel = AddQuietLabel(widget);
  widget.targetItemLabel->overflow = TextOverflow::Ellipsis;
  widget.targetItemLabel->Frame().Grow();
  // SetTargetItemText fills the label but doesn't show it; that takes SetTargetItemLabelVisible.
  SetHidden(*widget.targetItemLabel);
}

// --- Choices

void Furnish(SceneNavigationMode& widget) {
  MakeColumn(widget);
  AddLabel(widget, "From scene to scene by", TextLook::Small);
  // The tabs must keep the order of SceneNavigationMode::Toggles, whose index becomes the mode:
  // "Arrows" is toggles[1], so prevNextToggle, so Mode(1).
  auto toggles = AddTabs(widget, {"Pictures", "Arrows", "Neither"}).Toggles();
  widget.thumbnailToggle = *toggles[0];
  widget.prevNextToggle = *toggles[1];
  widget.noneToggle = *toggles[2];
}

// --- Values and texts

namespace {

void AddLock(InputRow& widget, Parent row) {
  widget.lockButton = AddIconButton(row, Icon::Unlocked);
  // The button's own icon serves as the open lock. It is looked up before the closed one is added
  // beside it, so the two can't be confused; InputRow::SetUniformInput then shows one of them.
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
  // The body holds both the items and the lock, so InputRow::CreateInputItem can move them
  // together. With one item it stands beside the caption; with the second it goes below the line,
  // into the widget's column.
  widget.body = body.Frame().Grow();
  HorizontalLayout& items = AddRow(body, "Items");
  body.spacing = items.spacing = 8;
  items.Frame().Grow();
  // The template lives among the items because CreateInputItem puts its copies under the
  // template's parent.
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
  // About a third of the way to the accent: a channel of 0.2 in the field and 0.8 in the accent
  // gives 0.2 + 0.35 * 0.6 = 0.41.
  widget.selectingColor = Lerp(theme.field, theme.accent, 0.35f);
  // The picker sits on the button's object, so hiding the button disables the picker and cancels a
  // picking.
  widget.picker = widget.selectObjectButton->Owner().AddComponent<ObjectTapPicker>();

  // This body isn't assigned to widget.body, so CreateInputItem moves nothing: the items stand
  // below the button from the first one on.
  HorizontalLayout& body = AddRow(widget, "Body");
  HorizontalLayout& items = AddRow(body, "Items");
  body.spacing = items.spacing = 8;
  items.Frame().Grow();
  widget.inputItemTemplate = AddWidget<ObjectPickerInputItem>(items, "Item");
  AddLock(widget, body);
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
  // The label and the field both grow, and ShowField has just one of them active, so each fills
  // the same room in its turn.
  widget.inputField->Frame().Grow();
  widget.editButton = AddIconButton(widget, Icon::Edit);
}

void Furnish(Dropdown& widget) {
  MakeRow(widget);
  widget.label = AddCaption(widget);
  // Added by hand, since the widget needs a CustomTextDropdown with its signals; Engine::Furnish
  // then gives it the parts of a dropdown.
  auto& control = AddElement(widget, "Dropdown").Grow().Owner().AddComponent<CustomTextDropdown>();
  Engine::Furnish(control);
  widget.dropdown = control;
  widget.note = AddLabel(widget, "", TextLook::Small);
  // The note grows like the dropdown, whose place it takes when SetNote gets a text.
  widget.note->Frame().Grow();
  SetHidden(*widget.note);
}

// --- Pictures

Image& AddMarker(Parent parent) {
  constexpr float size = 140;
  Image& picture = AddPicture(parent, nullptr, CurrentTheme().radius);
  // White leaves the colours of the sprite as they are, and the aspect is kept so that a wider
  // column doesn't stretch the picture.
  picture.color = Color::White;
  picture.preserveAspect = true;
  picture.Frame().Prefer({size, size});
  return picture;
}

void Furnish(QRMarkerBar& widget) {
  MakeColumn(widget, 8);
  widget.label = AddLabel(widget, "", TextLook::Small);
  widget.qrImage = AddMarker(widget);
  HorizontalLayout& commands = AddRow(widget, "Commands");
  widget.generateButton = AddButton(commands, "Generate", ButtonLook::Quiet, Icon::QrCode);
  // Takes the width that the download button leaves.
  widget.generateButton->Frame().Grow();
  widget.downloadButton = AddIconButton(commands, Icon::Download);
}

}  // namespace Widgets

}  // namespace Mokura::InteractionEditor
