/*
 * Makes a scene's objects and finds active ones by name or path. A new object starts in roots_,
 * where both kinds of search begin, and is then handed to its parent if it has one.
 */
#include "engine/scene/AppScene.h"

#include "engine/scene/App.h"

namespace Engine {
namespace {

// Depth first.
SceneObject* FindActive(LiveView<SceneObject> objects, std::string_view name) {
  for (SceneObject* object : objects) {
    // Passes over everything below an inactive object too.
    if (!object->IsActive()) continue;
    if (object->Name() == name) return object;
    if (SceneObject* found = FindActive(object->Children(), name)) return found;
  }
  return nullptr;
}

}  // namespace

AppScene::AppScene(App& app, std::string name)
    : app_(app), name_(std::move(name)), bindings_(&app.Bindings()) {}

SceneObject& AppScene::CreateObject(std::string name, SceneObject* parent) {
  // Memory comes before construction because ObjectTable needs the address first.
  void* memory = ::operator new(sizeof(SceneObject));
  ObjectTable::ConstructIn(ObjectTable::Reserve(memory));
  auto* object = new (memory) SceneObject(app_, *this, std::move(name));
  object->isTemplate_ = app_.IsTemplateScene(*this);
  roots_.push_back(object);
  if (parent) object->SetParent(parent, false);
  return *object;
}

SceneObject* AppScene::FindObject(std::string_view pathOrName) const {
  auto slash = pathOrName.find('/');
  if (slash == pathOrName.npos) return FindActive(roots_, pathOrName);
  for (SceneObject* root : Roots()) {
    // "Menu/Ok" looks for "Ok" under each root named "Menu" until one gives an active match.
    if (root->Name() != pathOrName.substr(0, slash)) continue;
    SceneObject* found = root->FindChild(pathOrName.substr(slash + 1));
    if (found && found->IsActive()) return found;
  }
  return nullptr;
}

}  // namespace Engine
