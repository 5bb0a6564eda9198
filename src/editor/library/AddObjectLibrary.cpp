/*
 * Builds the drawer of objects in code: a sheet with a row of category chips, a grid for the
 * cards, hints, a button to clear and a spinner. It then hands these parts to an ObjectLibrary
 * component, which does the work from its first frame on. The catalogue is read here as well,
 * because the library makes its chips from it just once, in that first frame.
 */
#include "core/state/Resources.h"
#include "editor/EditorScene.h"
#include "editor/library/ObjectLibrary.h"
#include "editor/menus/EditorMenu.h"
#include "engine/base/Logger.h"

namespace Mokura::Editor {

namespace {

constexpr float chipHeight = 40, cardHeight = 116, gap = 8, listHeight = 270;

// The row of categories above the list; it scrolls sideways.
HorizontalLayout& AddCategoryRow(const Sheet& sheet) {
  SceneObject& view = AddElement(*sheet.panel, "Categories").Prefer({-1, chipHeight}).Owner();
  view.GetComponent<LayoutElement>()->minHeight = chipHeight;
  view.SetSiblingIndex(1);
  return AddScrollingRow(view, 6);
}

Button& AddChip(Parent parent, const std::string& title, Icon icon) {
  Button& chip = AddButton(parent, title, ButtonLook::Quiet, icon);
  chip.Frame().Prefer({-1, chipHeight});
  // Half the height, 20, makes the ends of the chip fully round.
  chip.GetComponent<RoundedRect>()->radius = chipHeight / 2;
  auto& row = *chip.GetComponent<HorizontalLayout>();
  row.padding = {10, 14, 0, 0};
  row.spacing = 6;
  Label& label = *chip.Owner().GetComponentInChildren<Label>(true);
  label.size = 14;
  label.color = CurrentTheme().text;
  // A chip without a title shows its icon alone, so the label is hidden and both sides get the
  // same padding.
  if (title.empty()) {
    label.Owner().SetActive(false);
    row.padding = {10, 10, 0, 0};
  }
  return chip;
}

UIRect& AddIndicator(Parent row) {
  SceneObject& object = AddElement(row, "Chosen").Owner();
  object.GetComponent<UIRect>()->SetAnchors(Anchor::TopLeft, Anchor::TopLeft);
  // The row would otherwise lay the mark out as one more chip, while MoveIndicator has to place it
  // freely.
  object.AddComponent<LayoutElement>().ignoreLayout = true;
  auto& mark = object.AddComponent<RoundedRect>();
  // The mark lies over the same area as the chosen chip and must not take its taps.
  mark.catchesTouches = false;
  mark.radius = chipHeight / 2;
  mark.color = CurrentTheme().accent.WithAlpha(0.14f);
  return mark.Frame();
}

// In the middle of the list while there is nothing in it.
SceneObject& AddHint(Parent list, Icon icon, const std::string& text) {
  VerticalLayout& column = AddColumn(list, "Hint");
  column.alignment = Anchor::Center;
  column.padding = {24, 44};
  column.spacing = 12;
  AddIcon(column, icon, 36).color = CurrentTheme().quietText;
  Label& label = AddLabel(column, text);
  label.color = CurrentTheme().quietText;
  label.alignment = TextAlignment::Center;
  column.Owner().SetActive(false);
  return column.Owner();
}

}  // namespace

void AddObjectLibrary(SceneObject& safeArea) {
  auto& menu = AddMenu(safeArea, MenuIds::SimpleObjectDrawerMenu);
  Sheet sheet = AddSheet(menu.Owner(), "ObjectLibrary", "");
  menu.panels = {sheet.panel};
  menu.Bind(*sheet.closeButton, Closes(MenuIds::SimpleObjectDrawerMenu));
  HierarchicalScroll& pull = LetPullUp(sheet);
  pull.OnClosed.Subscribe(menu, Closes(MenuIds::SimpleObjectDrawerMenu));
  // Whatever the last pull left behind is reset each time the panel is shown.
  sheet.panel->OnShowDelegate.Subscribe(pull, [&pull] { pull.ResetState(); });

  auto& library = menu.Owner().AddComponent<ObjectLibrary>();
  Result<ObjectCatalogue> catalogue = ObjectCatalogue::Read(Resources::Path("AssetData/catalogue.mokura"));
  // Without a catalogue the drawer is still built, but it gets no category chips, and built-in
  // objects stay out because AddPredefinedButtons skips names that itemData doesn't know.
  if (catalogue) {
    library.categories = catalogue->categories;
    library.itemData = catalogue->items;
  } else {
    Logger::Error("no catalogue of objects: " + catalogue.Error());
  }

  // The sheet was given an empty title since Select writes the name of the chosen category into
  // this label.
  library.categoryLabel = *sheet.title;
  HorizontalLayout& row = AddCategoryRow(sheet);
  library.categoriesParent = row.Owner();
  library.recentObjectButton = AddChip(row, "", Icon::Clock);
  library.recentObjectButton->Owner().SetName("Recent");
  library.categoryTemplate = AddChip(row, "Category", Icon::Cube);
  // The template stays in the row but inactive; PopulateCategories copies it and switches each
  // copy on.
  library.categoryTemplate->Owner().SetActive(false);
  library.selectedCategoryIndicator = AddIndicator(row);

  VerticalLayout& content = *sheet.content;
  content.Frame().Prefer({-1, -1});
  content.GetComponent<LayoutElement>()->minHeight = listHeight;  // so that the sheet stands still
  GridLayout& grid = AddGrid(content, 3, cardHeight, "Objects");
  grid.spacing = Vec2(gap);
  library.populatedObjectParent = grid.Owner();
  library.objectButtonTemplate = AddObjectButton(menu.Owner());
  library.historyEmptyIndicator =
      AddHint(content, Icon::Clock, "Choose a kind above. What you add will be here, too.");
  library.noCustomObjectInstruction =
      AddHint(content, Icon::Cube, "Objects from the projects that you open will be here.");
  library.clearRecentObjectsButton = AddButton(content, "Clear", ButtonLook::Quiet);
  Image& ring = AddProgressRing(content);
  // The library switches the ring's parent, so that what surrounds the ring goes with it.
  library.LoadingSpinner = *ring.Owner().Parent();
}

}  // namespace Mokura::Editor
