#pragma once
#include "engine/ui/Widgets.h"
#include "interaction_editor/widgets/TextWidgets.h"

// What the widgets' looks are made of.
namespace Mokura::InteractionEditor {

HorizontalLayout& MakeRow(Component& widget);
VerticalLayout& MakeColumn(Component& widget, float spacing = 4);
RoundedRect& MakeSurface(SceneObject& object, Color color);
// Short numbers stand side by side, so the field leaves them all the room it has.
TextInput& AddField(Parent parent);
Label& AddQuietLabel(Parent parent);
void SetHidden(Component& part);

namespace Widgets {

void AddText(TextWidget& widget, TextLook look);
Image& AddMarker(Parent parent);

}  // namespace Widgets

}  // namespace Mokura::InteractionEditor
