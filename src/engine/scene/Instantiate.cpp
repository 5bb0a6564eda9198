/*
 * Copies a tree of scene objects in two passes: the first reserves a slot and memory for each
 * object and component, the second constructs the copies there, so references within the tree can
 * be turned to copies not yet built. The copies are then linked like their originals, and their
 * components are injected and woken unless the copy is a template or a builder is at work.
 */
#include <stdexcept>

#include "engine/scene/App.h"
#include "engine/scene/TreeWalk.h"

namespace Engine {
namespace {

// While it lives, copied references into the tree point to the copies for which a place was reserved.
struct CopyScope {
  CopyScope() { ObjectTable::BeginCopy(); }
  ~CopyScope() { ObjectTable::EndCopy(); }
};

}  // namespace

SceneObject& App::Instantiate(const SceneObject& original, SceneObject* parent) {
  std::vector<SceneObject*> originals;
  CollectObjects(const_cast<SceneObject&>(original), originals);
  auto copies = CopyObjects(originals);

  SceneObject& copy = *copies[0];
  AppScene& scene = parent ? parent->GetScene() : SceneForNewObjects();
  auto next = copies.begin();
  LinkCopy(original, next, scene, parent);
  copy.name_ += "(Clone)";
  // LinkCopy fills only the lists of children, so the top copy is entered in its own list here.
  copy.Siblings().push_back(&copy);

  if (!copy.isTemplate_ && !IsBuilding()) {
    auto components = ComponentsBelow(copy);
    for (auto& component : components) {
      // All are injected before any is woken. Injection runs the classes' own code, so an entry
      // may be empty by its turn.
      if (component) Inject(*component);
    }
    Wake(std::move(components));
  }
  if (parent && parent->isDestroyed_) MarkDestroyed(copy);
  return copy;
}

std::vector<SceneObject*> App::CopyObjects(const std::vector<SceneObject*>& originals) {
  // Checked before anything is reserved, so this throw leaves no memory or slots behind.
  for (SceneObject* object : originals) {
    for (Component* component : object->components_) {
      if (component->type_->copy) continue;
      throw std::logic_error(object->name_ + ", " + component->TypeName() + ": the class can't be copied");
    }
  }
  // All places are reserved before anything is copied, so that references can point to what comes later.
  CopyScope scope;
  std::vector<SceneObject*> copies;
  std::vector<void*> places;
  for (SceneObject* object : originals) {
    void* memory = ::operator new(sizeof(SceneObject));
    ObjectTable::ReserveCopy(*object, memory);
    copies.push_back(static_cast<SceneObject*>(memory));
    for (Component* component : object->components_) {
      places.push_back(component->type_->Allocate());
      ObjectTable::ReserveCopy(*component, places.back());
    }
  }
  // One flat list, read in the order in which it was filled: if the first object has two
  // components and the second has one, places 0 and 1 belong to the first and 2 to the second.
  auto place = places.begin();
  for (size_t i = 0; i < originals.size(); ++i) {
    // Has to come right before the constructor, which takes the pending slot.
    ObjectTable::ConstructIn(ObjectTable::CopySlotOf(*originals[i]));
    SceneObject* copy = new (copies[i]) SceneObject(*originals[i]);
    copy->components_.reserve(originals[i]->components_.size());
    for (Component* component : originals[i]->components_) {
      ObjectTable::ConstructIn(ObjectTable::CopySlotOf(*component));
      Component* made = component->type_->copy(*place++, *component);
      made->owner_ = copy;
      made->type_ = component->type_;
      copy->components_.push_back(made);
    }
  }
  return copies;
}

// The copies come in the order of their originals, depth first.
void App::LinkCopy(const SceneObject& original, std::vector<SceneObject*>::iterator& next, AppScene& scene,
                   SceneObject* parent) {
  SceneObject* copy = *next++;
  copy->parent_ = parent;
  copy->scene_ = &scene;
  copy->isTemplate_ = IsTemplateScene(scene);
  // Needs the parent's final state, so a parent is linked before its children.
  copy->isActive_ = copy->isActiveSelf_ && (!parent || parent->isActive_);
  copy->children_.reserve(original.children_.size());
  for (SceneObject* child : original.children_) {
    // Only peeks; the call below moves on past the child's whole subtree. For a root with children
    // A and B, where A has a child A1, the order is root, A, A1, B: after A's call, next stands at
    // B.
    copy->children_.push_back(*next);
    LinkCopy(*child, next, scene, copy);
  }
}

}  // namespace Engine
