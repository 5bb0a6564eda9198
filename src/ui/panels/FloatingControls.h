#pragma once
#include "core/Engine.h"
#include "engine/ui/Widgets.h"
#include "ui/panels/UIPanel.h"

namespace Mokura {

// Controls that lie directly over the 3D picture: white, with a soft shadow.
Button& AddRoundButton(SceneObject& parent, Icon icon, float size = 48);
Toggle& AddRoundToggle(SceneObject& parent, Icon icon, Icon iconWhileOn, float size = 48);
Button& AddPillButton(SceneObject& parent, Icon icon, const std::string& text);  // as wide as its text

// White text on a dark ground. It keeps to the size of its text when its frame fits its content.
struct FloatingNote {
  UIRect& frame;
  Label& text;
};
FloatingNote AddFloatingNote(SceneObject& parent, const std::string& text = "",
                             TextLook look = TextLook::Body);

// A sheet from below on phones; on larger screens it lies beside the buttons at the right, or a larger one in
// the middle. It begins hidden.
struct FloatingSheet {
  Ref<UIPanel> panel;
  Ref<Button> closeButton;
  Ref<VerticalLayout> content;
};
FloatingSheet AddFloatingSheet(SceneObject& parent, const char* name, const char* title,
                               bool isInMiddle = false);

}  // namespace Mokura
