#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Binding.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

enum class LoadMode { Replace, Additive };

// A load under way, for whoever shows its progress.
class SceneLoading {
 public:
  float Progress() const { return isDone ? 1.0f : 0.9f; }
  // While false, the scene waits to be built.
  bool allowActivation = true;
  bool isDone = false;
};

// One screen of the app, with its objects and its bindings. A builder function fills it; collaborators are
// injected and hooks run when the builder has returned, so its order of work is free.
class AppScene {
 public:
  AppScene(App& app, std::string name);

  const std::string& Name() const { return name_; }
  App& GetApp() const { return app_; }
  Container& Bindings() { return bindings_; }
  SceneObject& CreateObject(std::string name, SceneObject* parent = nullptr);
  LiveView<SceneObject> Roots() const { return roots_; }
  SceneObject* FindObject(std::string_view pathOrName) const;  // active objects only

 private:
  friend class App;
  friend class SceneObject;

  App& app_;
  std::string name_;
  Container bindings_;
  std::vector<SceneObject*> roots_;
};

}  // namespace Engine
