#pragma once
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Theme.h"
#include "engine/ui/Toggle.h"

namespace Engine {

// Screens in few lines. Each call adds an element with the theme's look and returns the part that one works
// with; its place is set through Frame():
//
//   auto& panel = AddPanel(canvas, "Rename");
//   panel.Frame().Pin(Anchor::Center, {340, 0}).FitContent(false, true);
//   AddLabel(panel, "Rename project", TextLook::Title);
//   auto& name = AddTextInput(panel, "Name");
//   auto& buttons = AddRow(panel);
//   AddButton(buttons, "Cancel", ButtonLook::Quiet).Frame().Grow();
//   AddButton(buttons, "Rename").Frame().Grow();

// Any object or component can be what an element is added to.
struct Parent {
  Parent(SceneObject& object) : object(object) {}
  Parent(const Component& component) : object(component.Owner()) {}
  SceneObject& object;
};

Canvas& AddCanvas(SceneObject& object, int order = 0);  // an outermost object
UIRect& AddElement(Parent parent, std::string name);    // nothing to see; 100 x 100 in the middle

Image& AddVeil(Parent parent);  // darkens everything behind it and keeps touches from it; add a popup to it

// Containers. What is added to them is arranged.
VerticalLayout& AddPanel(Parent parent, std::string name);  // a raised sheet
VerticalLayout& AddColumn(Parent parent, std::string name = "Column");
HorizontalLayout& AddRow(Parent parent, std::string name = "Row");
GridLayout& AddGrid(Parent parent, int columns, float cellHeight, std::string name = "Grid");
// A column that scrolls: add to its `content`.
ScrollView& AddScrollView(Parent parent, std::string name = "Scroll View");
UIRect& AddSpace(Parent parent);  // takes the free room in a row or column
Image& AddDivider(Parent parent);

enum class TextLook { Body, Title, Heading, Small };
Label& AddLabel(Parent parent, std::string text, TextLook look = TextLook::Body);
Image& AddIcon(Parent parent, Icon icon, float size = 0);  // 0: the theme's
RoundedRect& AddPicture(Parent parent, SpritePtr sprite, float radius = 0);

enum class ButtonLook { Primary, Quiet, Plain, Danger };
Button& AddButton(Parent parent, std::string text, ButtonLook look = ButtonLook::Primary,
                  Icon icon = Icon::None);
Button& AddIconButton(Parent parent, Icon icon, ButtonLook look = ButtonLook::Plain);

Toggle& AddSwitch(Parent parent, std::string text, bool isOn = false);
Toggle& AddCheckbox(Parent parent, std::string text, bool isOn = false);
// One of them is on, the first to begin with. Their toggles are the group's, in order.
ToggleGroup& AddTabs(Parent parent, const std::vector<std::string>& texts);

Slider& AddSlider(Parent parent, float min = 0, float max = 1, float value = 0);
Dropdown& AddDropdown(Parent parent, const std::vector<std::string>& options = {});
void Furnish(Dropdown& dropdown);  // the same parts for a class of one's own, on an element without any
TextInput& AddTextInput(Parent parent, std::string placeholder = "");
TextInput& AddTextArea(Parent parent, std::string placeholder = "", float height = 110);

// Pictures with a `fillAmount`.
Image& AddProgressBar(Parent parent);
Image& AddProgressRing(Parent parent, float size = 36);

}  // namespace Engine
