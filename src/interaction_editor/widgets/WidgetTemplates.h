#pragma once
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "interaction_editor/widgets/DropdownWidgets.h"
#include "interaction_editor/widgets/IdentityBar.h"
#include "interaction_editor/widgets/InputRows.h"
#include "interaction_editor/widgets/ObjectPickerRow.h"
#include "interaction_editor/widgets/QRMarkerBar.h"
#include "interaction_editor/widgets/SceneNavigationMode.h"
#include "interaction_editor/widgets/TextWidgets.h"

// The inspector's widgets in the theme's look. A panel puts one of each class that it needs into its library:
//   AddWidget<Widgets::MultiInputBar>(library);
namespace Mokura::InteractionEditor {

namespace Widgets {

// Each puts the parts on an element without any.
void Furnish(Label& widget);
void Furnish(ActionLabel& widget);
void Furnish(SceneNavigationMode& widget);

void Furnish(MultiInputBar& widget);
void Furnish(ObjectPickerInputItem& item);
void Furnish(MultiInputBarObjectPicker& widget);
void Furnish(IdentityBar& widget);
void Furnish(Dropdown& widget);

void Furnish(QRMarkerBar& widget);

// For further widgets: captions stand below one another, as wide as all others.
Engine::Label& AddCaption(Parent row);

}  // namespace Widgets

void Furnish(InlineLabelInputItem& item);

template <class T>
T& AddWidget(Parent parent, std::string name = "Widget") {
  return AddElement(parent, std::move(name)).Owner().AddComponent<T>([](T& widget) { Furnish(widget); });
}

}  // namespace Mokura::InteractionEditor
