#include "engine/scene/AppScene.h"

#include "engine/scene/App.h"

namespace Engine {

AppScene::AppScene(App& app, std::string name)
    : app_(app), name_(std::move(name)), bindings_(&app.Bindings()) {}

SceneObject& AppScene::CreateObject(std::string name, SceneObject* parent) {
  void* memory = ::operator new(sizeof(SceneObject));
  ObjectTable::ConstructIn(ObjectTable::Reserve(memory));
  auto* object = new (memory) SceneObject(app_, *this, std::move(name));
  object->isTemplate_ = app_.IsTemplateScene(*this);
  roots_.push_back(object);
  if (parent) object->SetParent(parent, false);
  return *object;
}

}  // namespace Engine
