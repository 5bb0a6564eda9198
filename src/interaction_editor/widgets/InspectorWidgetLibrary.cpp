/*
 * Copies widgets from hidden templates into a panel and passes notifications to them by id. An
 * event for an id without a widget is kept in notifications_, and Create hands it over when a
 * widget with that id is made.
 */
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "engine/scene/App.h"
#include "engine/tween/Tween.h"

namespace Mokura::InteractionEditor {

void BaseUI::Notify(float duration) { Tween::PunchScale(Owner(), Vec3(0.2f), duration); }

void InspectorWidgetLibrary::Initialize() {
  // Copies can stand under the same object as the templates, so a second scan would take them for
  // templates and hide them.
  if (std::exchange(initialized_, true)) return;
  for (SceneObject* child : Owner().Children()) {
    if (auto* model = child->GetComponent<BaseUI>()) widgetModels_.emplace_back(model);
  }
  for (auto& model : widgetModels_) model->Owner().SetActive(false);
}

void InspectorWidgetLibrary::OnFirstFrame() { Listen(*this, &InspectorWidgetLibrary::OnWidgetNotified); }

BaseUI* InspectorWidgetLibrary::Create(bool (*isWanted)(BaseUI& model), const std::string& id) {
  // The templates may belong to another library, but the copy goes below this one's object and
  // into its list.
  InspectorWidgetLibrary& source = templates ? *templates : *this;
  source.Initialize();
  auto& models = source.widgetModels_;
  auto model = std::ranges::find_if(models, [&](auto& each) { return each && isWanted(*each); });
  if (model == models.end()) return nullptr;
  SceneObject& object = Instantiate((*model)->Owner(), &Owner());
  object.SetActive(true);
  auto* widget = object.GetComponent<BaseUI>();
  std::erase_if(*instantiatedWidgets_, [](auto& each) { return !each; });
  instantiatedWidgets_->emplace_back(widget);
  if (!id.empty()) widget->ID = id;
  // Comes after the id is set, since waiting events are found by it.
  EvaluateWidgetNotification(*widget);
  return widget;
}

BaseUI* InspectorWidgetLibrary::GetWidget(const std::string& id) const {
  for (auto& widget : *instantiatedWidgets_) {
    if (widget && !widget->Owner().IsDestroyed() && widget->ID == id) return widget.Get();
  }
  return nullptr;
}

void InspectorWidgetLibrary::ClearWidgets() {
  // The list is emptied first, so GetWidget finds none of these while they are being destroyed.
  for (auto& widget : std::exchange(*instantiatedWidgets_, {})) {
    if (widget) Destroy(widget->Owner());
  }
}

void InspectorWidgetLibrary::OnWidgetNotified(const WidgetEvents::NotifyWidgetEvent& event) {
  if (BaseUI* widget = GetWidget(event.ID)) return widget->Notify(event.Duration);
  notifications_->push_back(event);
}

void InspectorWidgetLibrary::EvaluateWidgetNotification(BaseUI& widget) {
  auto waiting = std::ranges::find(*notifications_, widget.ID, &WidgetEvents::NotifyWidgetEvent::ID);
  if (waiting == notifications_->end()) return;
  widget.Notify(waiting->Duration);
  notifications_->erase(waiting);
}

}  // namespace Mokura::InteractionEditor
