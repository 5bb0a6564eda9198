#pragma once
#include <string>

#include "engine/ui/Widgets.h"
#include "ui/folding/HierarchicalScroll.h"
#include "ui/panels/UIPanel.h"

namespace Mokura::Editor {

// The forms that all menus of the editor have, in the theme's look. They fit the screen, also after it was
// turned: narrow ones have sheets from below and bars over the whole width, wide ones have panels at the side
// and bars in the middle. Each begins hidden; its menu shows and hides it.

// What is edited beside the picture. On a phone it takes at most half of the height.
struct Sheet {
  Ref<UIPanel> panel;
  Ref<VerticalLayout> content;  // scrolls when it is long
  Ref<Button> closeButton;
  Ref<Label> title;
};
Sheet AddSheet(SceneObject& menu, const std::string& name, const std::string& title, Edge side = Edge::Right);
// One for which the picture doesn't matter: on a phone it is as high as it needs.
void LetCoverPicture(const Sheet& sheet);
// One with a long list: on a phone it can be pulled up over the picture, and down to close it.
HierarchicalScroll& LetPullUp(const Sheet& sheet);

// A row of commands above the scenes' thumbnails, or so far from there; it scrolls sideways where it is too
// long.
struct Bar {
  Ref<UIPanel> panel;
  Ref<HorizontalLayout> row;
};
Bar AddBar(SceneObject& menu, const std::string& name, float distance = 0);
HorizontalLayout& AddScrollingRow(SceneObject& view,
                                  float spacing);  // as high as the view, and cut off at it
Button& AddBarButton(const Bar& bar, Icon icon, const std::string& label);  // the label below the icon
Toggle& AddBarToggle(const Bar& bar, Icon icon, const std::string& label);

// The round button in the lower right corner that adds things, and its place.
Button& AddLargeButton(Parent parent, Icon icon);

// A command in a sheet, as wide as the sheet: the label beside the icon.
Button& AddSheetButton(Parent parent, Icon icon, const std::string& label);

// What lies below the object's contents.
RoundedRect& AddSurface(SceneObject& object, Color color, float radius);

// A question or a short form in the middle of the screen, on a veil that keeps touches from all else.
struct Dialog {
  Ref<UIPanel> veil, panel;  // to be shown and hidden together
  Ref<VerticalLayout> content;
};
Dialog AddDialog(SceneObject& menu, const std::string& name, const std::string& title);

inline constexpr float sidePanelWidth = 340, widestBar = 560, barHeight = 72;
inline constexpr float edge = 16;          // from the controls to the edges of the screen
inline constexpr float stripHeight = 118;  // of the scenes' thumbnails, with the gap above them
inline constexpr float lowBarTop = 4;      // from the upper edge to the bars of a low screen
inline constexpr float topRowHeight = 76;  // of the round buttons at the upper edge, with the gap below them

}  // namespace Mokura::Editor
