#pragma once
#include "interaction_editor/widgets/TextWidgets.h"

namespace Mokura::InteractionEditor::Widgets {

class TriangleLabel final : public TextWidget {};  // the title of what hangs below it
class FieldDescription final : public TextWidget {};
class SectionDescription final : public TextWidget {};

class SectionDivider final : public BaseUI {};
class AnimationChooser final : public BaseUI {};  // a place for one

// Takes in widgets that were made elsewhere.
class StaticContainer final : public BaseUI {
 public:
  void AddUI(BaseUI& widget) { widget.Owner().SetParent(&Owner()); }
};

}  // namespace Mokura::InteractionEditor::Widgets
