/*
 * Keeps a node's pointers to components and children in step with its object. Refresh compares
 * what is there with what it saw last and rebuilds only what differs. It just raises
 * hasNewComponents and hasNewChildren; the layout clears them, so a call between two layouts loses
 * nothing.
 */
#include "engine/ui/UINode.h"

#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"

namespace Engine {

void UINode::Refresh(const SceneObject& object) {
  FindComponents(object);
  FindChildren(object);
}

void UINode::FindComponents(const SceneObject& object) {
  uint64_t signature = 0;
  for (Component* component : object.Components()) {
    bool isUsed = component->IsEnabled() && !component->IsDestroyed();
    // Doubling the id leaves the lowest bit for isUsed, and the factor 31 makes the order count,
    // so switching a component off or moving it changes the signature.
    signature = signature * 31 + component->InstanceId() * 2 + isUsed;
  }
  if (signature == components_) return;
  components_ = signature;
  hasNewComponents = true;

  graphic = nullptr;
  group = nullptr;
  element = nullptr;
  fitter = nullptr;
  aspect = nullptr;
  canvasGroup = nullptr;
  clip = nullptr;
  canvas = nullptr;
  control = nullptr;
  // The first of each type gets the place; a later one falls through to the next types.
  auto take = []<class T>(T*& place, Component* component) {
    return !place && (place = dynamic_cast<T*>(component));
  };
  for (Component* component : object.Components()) {
    if (!component->IsEnabled() || component->IsDestroyed()) continue;
    take(graphic, component) || take(group, component) || take(element, component) ||
        take(fitter, component) || take(aspect, component) || take(canvasGroup, component) ||
        take(clip, component) || take(canvas, component) || take(control, component);
  }
}

void UINode::FindChildren(const SceneObject& object) {
  auto now = object.Children();
  bool isSame = now.size() == known_.size();
  for (size_t i = 0; isSame && i < now.size(); ++i) {
    const Child& child = known_[i];
    // The id tells a new object at the same address from the old one; an empty rect means that its
    // component has gone.
    isSame = now[i] == child.object && now[i]->InstanceId() == child.id &&
             now[i]->IsActiveSelf() == child.isActive && child.rect;
  }
  if (isSame) return;
  hasNewChildren = true;
  known_.clear();
  children.clear();
  for (SceneObject* child : std::vector(now.begin(), now.end())) {
    UIRect* rect = child->GetComponent<UIRect>();
    if (!rect) {  // a plain holder: a point that keeps its place
      rect = &child->AddComponent<UIRect>([](UIRect& made) { made.SetSizeDelta({0, 0}); });
    }
    known_.push_back({child, child->InstanceId(), rect, child->IsActiveSelf()});
    // Inactive children stay in known_ so that their return is noticed.
    if (child->IsActiveSelf()) children.push_back(rect);
  }
}

void UINode::FindArranged() {
  arranged.clear();
  for (UIRect* child : children) {
    const LayoutElement* wishes = Of(*child).element;
    if (!wishes || !wishes->ignoreLayout) arranged.push_back(child);
  }
}

}  // namespace Engine
