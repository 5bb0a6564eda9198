/*
 * Builds the patterns from which the interaction panel makes its triggers and their action rows.
 * AddTemplates fills the library and has Furnish put a trigger together part by part, from the
 * type at the top to the adder of new actions, handing the parts to the TriggerWidget fields that
 * work with them. The action row is built before the trigger, because the trigger refers to it as
 * its own template.
 */
#include "interaction_editor/panel/PanelTemplates.h"

#include "editor/menus/EditorLook.h"
#include "interaction_editor/widgets/ObjectPickerRow.h"

namespace Mokura::InteractionEditor::Widgets {

namespace {

using Editor::AddSurface;

constexpr float gap = 8;

void KeepOutOfLayout(UIRect& element) { element.Owner().AddComponent<LayoutElement>().ignoreLayout = true; }

// A control on a trigger's ground.
void MakeLight(const Component& control) {
  // The control must already have a RoundedRect. It gets the colour of the action rows, which
  // stands out from the field colour that Furnish gives the trigger.
  control.GetComponent<RoundedRect>()->color = CurrentTheme().panel;
}

// Folded, all of the row opens it.
Button& AddEditButton(SceneObject& row) {
  SceneObject& object = AddElement(row, "Edit").Fill().Owner();
  // Otherwise the row's column would stack the button with the fields and commands instead of
  // letting it cover them.
  KeepOutOfLayout(*object.GetComponent<UIRect>());
  AddSurface(object, CurrentTheme().panel.WithAlpha(0), CurrentTheme().radius);
  Image& icon = AddIcon(object, Icon::Edit, 16);
  icon.color = CurrentTheme().quietText;
  icon.Frame().Pin(Anchor::Right, Vec2(16), {-12, 0});
  return object.AddComponent<Button>();
}

ActionButton& AddActionRow(SceneObject& parent, InspectorWidgetLibrary& library) {
  const Theme& theme = CurrentTheme();
  SceneObject& object = AddElement(parent, "ActionRow").Owner();
  AddSurface(object, theme.panel, theme.radius);
  auto& column = object.AddComponent<VerticalLayout>();
  column.padding = {12, 12, 0, 0};
  VerticalLayout& fields = AddColumn(object, "Fields");
  fields.spacing = gap;
  auto& fieldLibrary = fields.Owner().AddComponent<InspectorWidgetLibrary>();
  // The row makes its fields in a library of its own but from the panel's templates, so no second
  // set of patterns is needed.
  fieldLibrary.templates = library;

  HorizontalLayout& commands = AddRow(object, "Commands");
  commands.padding = {0, 0, 12, 12};
  commands.spacing = gap;
  Button& remove = AddButton(commands, "Delete", ButtonLook::Quiet);
  remove.Frame().Grow();
  Button& done = AddButton(commands, "Done");
  done.Frame().Grow();
  Button& edit = AddEditButton(object);
  // This is a pattern and not a row of the panel, so it stays inactive.
  object.SetActive(false);
  return object.AddComponent<ActionButton>([&](ActionButton& row) {
    row.widgetLib = fieldLibrary;
    row.bottomContainer = commands.Frame();
    row.deleteButton = remove;
    row.doneButton = done;
    row.editButton = edit;
  });
}

void AddTypeRow(TriggerWidget& widget) {
  HorizontalLayout& row = AddRow(widget, "Type");
  row.spacing = 0;
  widget.TriggerTypeDropdown = AddDropdown(row);
  widget.TriggerTypeDropdown->Frame().Grow();
  MakeLight(*widget.TriggerTypeDropdown);
  widget.contextButton = AddIconButton(row, Icon::More);
  widget.deleteButton = AddIconButton(row, Icon::Delete);
}

void AddTargetRow(TriggerWidget& widget) {
  VerticalLayout& column = AddColumn(widget, "Object");
  column.spacing = 4;
  // The name, the input and the button share one container, so that they can be hidden together
  // for an object's own script.
  widget.triggerTargetContainer = column.Frame();
  widget.triggeringObjectName = AddLabel(column, "", TextLook::Heading);
  HorizontalLayout& row = AddRow(column);
  row.spacing = gap;
  widget.TriggeringObjectId = AddTextInput(row, "No object yet");
  widget.TriggeringObjectId->Frame().Grow();
  MakeLight(*widget.TriggeringObjectId);
  widget.selectTargetButton = AddButton(row, "Select object", ButtonLook::Quiet);
  MakeLight(*widget.selectTargetButton);
  widget.picker = widget.selectTargetButton->Owner().AddComponent<ObjectTapPicker>();
}

// A plus that unfolds into one button for each kind of action, two in a row.
void AddActionAdder(TriggerWidget& widget, SceneObject& rows) {
  SceneObject& area = AddElement(rows, "AddAction").Owner();
  widget.addActionsContainer = area.GetComponent<UIRect>();
  Button& add = AddButton(area, "Add action", ButtonLook::Plain, Icon::Plus);
  add.Frame().Fill({0, 0, -gap, -gap});  // easier to touch than it is high
  widget.addActionButton = add;

  GridLayout& grid = AddGrid(area, 2, 0, "Kinds");
  // The grid fills the same area as the add button, so the kinds unfold in the button's place.
  grid.Frame().Fill();
  grid.spacing = Vec2(6);
  // Three rows and the two gaps between them come to six times heightOfActionType. Were that 20, a
  // cell would be (120 - 12) / 3 = 36 high, and 3 * 36 + 2 * 6 gives 120 again.
  grid.cellSize.y = (6 * TriggerWidget::heightOfActionType - 2 * grid.spacing.y) / 3;
  widget.addActionButtonsContainer = grid.Frame();
  Button& kind = AddButton(grid, "", ButtonLook::Quiet);
  MakeLight(kind);
  kind.GetComponent<HorizontalLayout>()->padding = {6, 0};
  // Inactive as well: it is the pattern for the buttons of the kinds, and has no text of its own.
  kind.Owner().SetActive(false);
  widget.newActionTypeButtonTemplate = kind;
  widget.closeAddActionButton = AddIconButton(grid, Icon::Close);
}

void Furnish(TriggerWidget& widget, ActionButton& row) {
  const Theme& theme = CurrentTheme();
  AddSurface(widget.Owner(), theme.field, theme.radius + 4);
  auto& column = widget.Owner().AddComponent<VerticalLayout>();
  column.padding = gap;
  column.spacing = gap;
  // The order of these calls is the order of the parts in the column.
  AddTypeRow(widget);
  AddTargetRow(widget);
  VerticalLayout& rows = AddColumn(widget, "Actions");
  rows.spacing = 6;
  widget.actionButtonsContainer = rows.Frame();
  widget.actionButtonTemplate = row;
  // The adder goes into the same column as the action rows, so it moves along with them.
  AddActionAdder(widget, rows.Owner());
}

}  // namespace

void AddTemplates(InspectorWidgetLibrary& library) {
  // The controller asks its library for widgets by type, for instance a Label or an IdentityBar
  // for the header, so a type that it or a row uses needs its template here.
  AddWidget<Label>(library);
  AddWidget<IdentityBar>(library);
  AddWidget<SceneNavigationMode>(library);
  AddWidget<ActionLabel>(library);
  AddWidget<Dropdown>(library);
  AddWidget<MultiInputBar>(library);
  AddWidget<MultiInputBarObjectPicker>(library);
  ActionButton& row = AddActionRow(library.Owner(), library);
  AddElement(library, "Trigger").Owner().AddComponent<TriggerWidget>([&](TriggerWidget& widget) {
    widget.boundary = library.Frame();
    Furnish(widget, row);
  });
}

}  // namespace Mokura::InteractionEditor::Widgets
