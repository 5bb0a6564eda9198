#pragma once
#include "interaction_editor/panel/TriggerWidget.h"
#include "interaction_editor/widgets/WidgetTemplates.h"

// The looks of the panel's own widgets; see WidgetTemplates.h.
namespace Mokura::InteractionEditor::Widgets {

// All widgets that the panel and its rows need, in the library of the panel.
void AddTemplates(InspectorWidgetLibrary& library);

}  // namespace Mokura::InteractionEditor::Widgets
