/*
 * Declares the builders of these widgets as overloads of one function, so a call picks the look by
 * the static type of its argument. The parts that a builder adds end up below that widget, and
 * those it needs later in its fields.
 */
#pragma once
#include "interaction_editor/resting/ButtonWidgets.h"
#include "interaction_editor/resting/ChoiceWidgets.h"
#include "interaction_editor/resting/LinkInfo.h"
#include "interaction_editor/resting/PictureWidgets.h"
#include "interaction_editor/resting/SliderInput.h"
#include "interaction_editor/resting/TextFields.h"
#include "interaction_editor/resting/TextWidgets.h"
#include "interaction_editor/resting/TopLabelInputItem.h"
#include "interaction_editor/widgets/WidgetTemplates.h"

// The looks of further widgets; see widgets/WidgetTemplates.h.
namespace Mokura::InteractionEditor {

namespace Widgets {

void Furnish(TriangleLabel& widget);
void Furnish(FieldDescription& widget);
void Furnish(SectionDescription& widget);
void Furnish(SectionDivider& widget);
void Furnish(AnimationChooser& widget);
void Furnish(StaticContainer& widget);

void Furnish(GenericButton& widget);
void Furnish(CustomButton& widget);
void Furnish(IconedButton& widget);
void Furnish(ActionsBarButton& button);
void Furnish(ActionsBar& widget);

void Furnish(Checkbox& widget);
void Furnish(MultiCheckbox& widget);
void Furnish(TabButton& tab);
void Furnish(TabbedPane& widget);

void Furnish(SliderInput& widget);
void Furnish(TextArea& widget);
void Furnish(TextAreaWide& widget);
void Furnish(PasteableTextInput& widget);

void Furnish(ImageFileChooser& widget);
// ImageFileChooserLong derives from ImageFileChooser, so without this overload a call would still
// compile, but give it the square frame.
void Furnish(ImageFileChooserLong& widget);
void Furnish(CustomMarkerBar& widget);

void Furnish(LinkInfo& widget);

}  // namespace Widgets

// Stands outside Widgets, in the namespace of its type, where an unqualified call finds it through
// its argument.
void Furnish(TopLabelInputItem& item);

}  // namespace Mokura::InteractionEditor
