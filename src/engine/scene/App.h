#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/scene/AppScene.h"
#include "engine/scene/Clock.h"
#include "engine/scene/MainThread.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class RoutineScheduler;

// Where engine modules join the frame. Between them the app runs, in this order: Input, Gestures (of the
// touches that no control took), physics steps (the hooks, then Physics, for each step), first frames,
// updates, routines, Tweens, late updates, Layout, Drawing, end-of-frame routines, destruction, change of app
// scene.
enum class Phase { Input, Gestures, Physics, Tweens, Layout, Drawing };

// The running application: its app scenes, its time and its frame loop. One at a time in a process.
// Main thread only.
class App {
 public:
  App();
  ~App();  // quits first
  App(const App&) = delete;
  static App& Current();
  static bool IsRunning();

  // Runs one frame.
  void Step(float seconds);
  void Run(double seconds, float frame = 1.0f / 60);  // many frames; for tests and tools
  const Clock& Time() const { return clock_; }
  void SetTimeScale(float scale) { clock_.SetScale(scale); }

  Subscription On(Phase phase, std::function<void()> action);
  // For work on other threads that hands its results back; may outlive the app.
  const std::shared_ptr<MainThread>& GetMainThread() const { return mainThread_; }

  // An engine module's own state (renderer, physics world, tweens, ...): made with T(App&) when first asked
  // for.
  template <class T>
  T& Service() {
    auto& place = services_[typeid(T)];
    if (!place) {
      auto made = std::make_shared<T>(*this);
      services_[typeid(T)] = made;
      serviceOrder_.push_back(made);
      return *made;
    }
    return *static_cast<T*>(place.get());
  }
  // Puts a ready-made one, for example a scripted one in tests, in place of it; before the first use.
  template <class T>
  void SetService(std::shared_ptr<T> service) {
    assert(!services_[typeid(T)] && "others may hold on to the service that is there");
    services_[typeid(T)] = service;
    serviceOrder_.push_back(service);
  }

  // Bindings for the whole app; each app scene has its own container that falls back to this one.
  Container& Bindings() { return bindings_; }

  // App scenes: the screens of the app. A change happens at the end of the frame.
  using SceneBuilder = std::function<void(AppScene&)>;
  void RegisterScene(std::string name, SceneBuilder builder);
  bool HasScene(std::string_view name) const;
  void LoadScene(const std::string& name, LoadMode mode = LoadMode::Replace);
  std::shared_ptr<SceneLoading> LoadSceneAsync(const std::string& name, LoadMode mode = LoadMode::Replace);
  void UnloadScene(const std::string& name);
  AppScene& ActiveScene() { return *activeScene_; }
  bool IsSceneLoaded(std::string_view name) const;
  const std::vector<std::unique_ptr<AppScene>>& Scenes() const { return scenes_; }
  Signal<AppScene&, LoadMode> SceneLoaded;  // after the created hooks

  // Templates: ready-made object trees, built when first asked for, copied with Instantiate.
  using TemplateBuilder = std::function<void(SceneObject& root)>;
  void RegisterTemplate(std::string path, TemplateBuilder builder);
  SceneObject* LoadTemplate(const std::string& path);  // null, and a line in the log, for an unknown path

  // Makes the object and its children survive changes of the app scene. It must have no parent.
  void KeepAcrossScenes(SceneObject& object);

  // Ends the app: hooks OnAppQuit, then everything is destroyed. The host stops calling Step.
  void RequestQuit() { quitRequested_ = true; }
  bool IsQuitRequested() const { return quitRequested_; }
  Signal<> Quitting;

  // Look-ups over all loaded scenes, in the order of the trees.
  template <class T>
  T* FindComponent(bool includeInactive = false) const {
    for (SceneObject* root : AllRoots()) {
      if (T* found = root->GetComponentInChildren<T>(includeInactive)) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> FindComponents(bool includeInactive = false) const {
    std::vector<T*> found;
    for (SceneObject* root : AllRoots()) {
      for (T* match : root->GetComponentsInChildren<T>(includeInactive)) found.push_back(match);
    }
    return found;
  }
  SceneObject* FindObject(std::string_view pathOrName) const;  // active objects only
  SceneObject* FindWithTag(std::string_view tag) const;
  std::vector<SceneObject*> FindAllWithTag(std::string_view tag) const;
  std::vector<SceneObject*> AllRoots() const;

  SceneObject& CreateObject(std::string name, SceneObject* parent = nullptr);
  SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
  void Destroy(SceneObject& object);
  void Destroy(Component& component);

  RoutineScheduler& Routines() { return *routines_; }

 private:
  friend class SceneObject;
  friend class AppScene;
  friend class Component;

  struct SceneChange {
    std::string name;
    LoadMode mode;
    std::shared_ptr<SceneLoading> loading;
  };
  using HookList = std::vector<Component*>;

  class BuildScope;

  void RunPhysicsSteps();
  void RunFirstFrames();
  void RunHooks(HookList& list, void (Component::*method)());
  void RunDestruction();
  void RunSceneChanges();
  void Load(const SceneChange& change);
  void Unload(AppScene& scene);

  std::vector<SceneObject*> CopyObjects(const std::vector<SceneObject*>& originals);
  void LinkCopy(const SceneObject& original, std::vector<SceneObject*>::iterator& next, AppScene& scene,
                SceneObject* parent);

  // A component's way through its life.
  void Wake(SceneObject& object);  // created and enabled hooks of the object and all below it
  void Wake(std::vector<Ref<Component>> components);
  void Sleep(SceneObject& object);  // disabled hooks; routines end
  void Sleep(Component& component);
  void MarkDestroyed(SceneObject& object);
  void EndLife(const std::vector<Component*>& components);
  void Release(SceneObject& object);

  // What a builder makes is checked, injected and woken when it has returned.
  bool IsBuilding() const { return buildTarget_ != nullptr; }
  AppScene& SceneForNewObjects() const { return buildTarget_ ? *buildTarget_ : *activeScene_; }
  bool IsTemplateScene(const AppScene& scene) const { return &scene == templateScene_.get(); }
  void Inject(Component& component);
  void FinishBuilding(AppScene& scene);

  Clock clock_;
  double physicsRest_ = 0;
  Container bindings_;
  std::map<std::type_index, std::shared_ptr<void>> services_;
  std::vector<std::shared_ptr<void>> serviceOrder_;
  std::map<Phase, Signal<>> phases_;
  std::unique_ptr<RoutineScheduler> routines_;

  std::map<std::string, SceneBuilder, std::less<>> sceneBuilders_;
  std::vector<std::unique_ptr<AppScene>> scenes_;
  std::unique_ptr<AppScene> keptScene_;      // what survives changes of the app scene
  std::unique_ptr<AppScene> templateScene_;  // templates; its objects never wake
  AppScene* activeScene_ = nullptr;
  std::vector<SceneChange> sceneChanges_;
  std::vector<std::string> scenesToUnload_;
  std::map<std::string, TemplateBuilder, std::less<>> templateBuilders_;
  std::map<std::string, Ref<SceneObject>, std::less<>> templates_;

  HookList physicsStepList_, updateList_, lateUpdateList_;
  std::vector<Ref<Component>> firstFrameList_;
  std::vector<SceneObject*> destroyedObjects_;
  std::vector<Component*> destroyedComponents_;
  AppScene* buildTarget_ = nullptr;  // while a builder runs
  bool isQuitting_ = false;
  bool quitRequested_ = false;

  std::shared_ptr<MainThread> mainThread_ = std::make_shared<MainThread>();
};

// The everyday calls, on the current app.
inline SceneObject& CreateObject(std::string name, SceneObject* parent = nullptr) {
  return App::Current().CreateObject(std::move(name), parent);
}
// Copies the object with all below it. The copy is named "<name>(Clone)" and comes last among its siblings.
inline SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr) {
  return App::Current().Instantiate(original, parent);
}
template <class T>
T& Instantiate(const T& component, SceneObject* parent = nullptr) requires std::is_base_of_v<Component, T>;
// Out of the tree and out of sight at once; hooks and memory at the end of the frame.
inline void Destroy(SceneObject& object) { object.GetApp().Destroy(object); }
inline void Destroy(Component& component) { component.GetApp().Destroy(component); }

template <class T>
T& Instantiate(const T& component, SceneObject* parent) requires std::is_base_of_v<Component, T> {
  return *Instantiate(component.Owner(), parent).template GetComponent<T>();
}

template <class T>
template <class Implementation>
Container::Binding<T>& Container::Binding<T>::ToNewComponent(std::string objectName) {
  auto made = std::make_shared<Ref<Implementation>>();
  auto entry = std::weak_ptr<Entry>(entry_);
  entry_->make = [made, entry, objectName] {
    auto name = objectName.empty() ? ComponentType::Of<Implementation>().name : objectName;
    auto& component = CreateObject(name).template AddComponent<Implementation>();
    *made = component;
    entry.lock()->isAlive = [made] { return static_cast<bool>(*made); };
    return std::shared_ptr<void>(std::shared_ptr<void>(), static_cast<T*>(&component));
  };
  return *this;
}

}  // namespace Engine
