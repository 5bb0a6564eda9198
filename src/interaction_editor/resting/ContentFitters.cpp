/*
 * Adds up the heights of a list's visible entries and sets the container to the sum. The fitters
 * differ in where the entries come from: the children, or a given array.
 */
#include "interaction_editor/resting/ContentFitters.h"

#include "engine/scene/SceneObject.h"

namespace Mokura::InteractionEditor {

namespace {

void Fit(UIRect& content, const VerticalLayout* group, const std::vector<const UIRect*>& entries) {
  float height = group ? group->padding.top + group->padding.bottom : 0;
  // With padding of 10 and 10, spacing 5 and entries of 30 and 40 the height is 20 + 35 + 45 =
  // 100. Without a group just the entries count.
  for (const UIRect* entry : entries) height += entry->Size().y + (group ? group->spacing : 0);
  content.SetHeight(height);
}

}  // namespace

void ManualContentFitter::UpdateSize() {
  std::vector<const UIRect*> entries;
  for (SceneObject* child : Owner().Children()) {
    // Asks for the child's own flag, so a list under a hidden parent still gets its full height.
    auto* entry = child->IsActiveSelf() ? child->GetComponent<UIRect>() : nullptr;
    if (entry) entries.push_back(entry);
  }
  Fit(*Content, layoutGroup.Get(), entries);
}

void ArrayContentFitter::UpdateSize() {
  std::vector<const UIRect*> entries;
  for (auto& target : targetTransform) {
    // Here hidden parents count too, as the targets may stand anywhere.
    if (target && target->Owner().IsActive()) entries.push_back(target.Get());
  }
  Fit(*Content, layoutGroup.Get(), entries);
}

void ContentSizeAware::UpdateSize() {
  Vec2 size = Frame().Size(), reference = ReferenceContainer->Size();
  // Has to come before the fitter, which reads the sizes of the entries.
  Frame().SetSize({SetWidth ? reference.x : size.x, SetHeight ? reference.y : size.y});
  manualContentFitter->UpdateSize();
}

}  // namespace Mokura::InteractionEditor
