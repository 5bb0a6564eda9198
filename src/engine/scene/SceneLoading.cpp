// The app's scenes and templates: loading, building, look-ups.
#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/scene/App.h"
#include "engine/scene/ComponentBelongings.h"
#include "engine/scene/TreeWalk.h"

namespace Engine {
namespace {

void CheckWiring(const Component& component) {
  WiringCheck check(component.Owner().Name() + ", " + component.TypeName());
  component.CheckWiredFields(check);
  component.OnCheckWiring(check);
}

}  // namespace

void App::RegisterScene(std::string name, SceneBuilder builder) {
  sceneBuilders_[std::move(name)] = std::move(builder);
}
bool App::HasScene(std::string_view name) const { return sceneBuilders_.contains(name); }

void App::LoadScene(const std::string& name, LoadMode mode) { LoadSceneAsync(name, mode); }

// Only queues the change; RunSceneChanges does the loading. For an unknown name nothing is queued,
// so no later load sets isDone on the returned object.
std::shared_ptr<SceneLoading> App::LoadSceneAsync(const std::string& name, LoadMode mode) {
  auto loading = std::make_shared<SceneLoading>();
  if (!HasScene(name)) {
    Logger::Error("there is no app scene \"" + name + "\"");
    return loading;
  }
  if (mode == LoadMode::Replace) {  // of several the last one counts
    // If A and then B are asked for with Replace before the queue is run, A is dropped and its
    // isDone is not set. An earlier change whose allowActivation is off stays queued.
    std::erase_if(sceneChanges_, [](const SceneChange& earlier) {
      return earlier.mode == LoadMode::Replace && earlier.loading->allowActivation;
    });
  }
  sceneChanges_.push_back({name, mode, loading});
  return loading;
}

void App::UnloadScene(const std::string& name) { scenesToUnload_.push_back(name); }

// A scene counts as loaded from the start of Load, before its builder has run.
bool App::IsSceneLoaded(std::string_view name) const {
  return std::any_of(scenes_.begin(), scenes_.end(), [&](auto& scene) { return scene->Name() == name; });
}

void App::RunSceneChanges() {
  // The list is swapped out, so an unload that a hook asks for waits for the next call, whereas a
  // load it asks for is still taken up below. As unloads go first, the only scene can't be
  // unloaded even when another is queued.
  for (auto& name : std::exchange(scenesToUnload_, {})) {
    auto found =
        std::find_if(scenes_.begin(), scenes_.end(), [&](auto& scene) { return scene->Name() == name; });
    if (found == scenes_.end() || scenes_.size() == 1) {  // there is always one
      Logger::Error("the app scene \"" + name + "\" can't be unloaded: it is " +
                    (found == scenes_.end() ? "not loaded" : "the only one"));
      continue;
    }
    // The scene leaves the list, and activeScene_ moves off it, before its objects go. The local
    // pointer keeps it alive until Unload is done.
    auto scene = std::move(*found);
    scenes_.erase(found);
    if (activeScene_ == scene.get()) activeScene_ = scenes_.front().get();
    Unload(*scene);
  }
  std::vector<SceneChange> waiting;
  for (auto& change : std::exchange(sceneChanges_, {})) {
    if (change.loading->allowActivation) {
      Load(change);
    } else {
      waiting.push_back(change);
    }
  }
  // Changes held back go before those asked for during loading, which keeps the order of the
  // requests.
  sceneChanges_.insert(sceneChanges_.begin(), waiting.begin(), waiting.end());
}

void App::Unload(AppScene& scene) {
  // Hooks may put new objects into the scene. Some would do so for ever.
  for (int round = 0; round < 10 && !scene.roots_.empty(); ++round) {
    for (SceneObject* root : scene.Roots()) Destroy(*root);
    RunDestruction();
  }
  if (!scene.roots_.empty())
    Logger::Error("objects of \"" + scene.Name() + "\" keep coming back while it ends");
}

// Sets the app's buildTarget_ for as long as the scope lives, then puts the former one back, also
// when a builder throws. Scopes can therefore nest, as when a scene builder calls LoadTemplate.
class App::BuildScope {
 public:
  BuildScope(App& app, AppScene& target) : app_(app), former_(std::exchange(app.buildTarget_, &target)) {}
  ~BuildScope() { app_.buildTarget_ = former_; }

 private:
  App& app_;
  AppScene* former_;
};

void App::Load(const SceneChange& change) {
  // The old scenes are kept alive here until the new one stands in scenes_ and is active, so code
  // that runs while they unload finds a current scene.
  auto old = change.mode == LoadMode::Replace ? std::exchange(scenes_, {}) : decltype(scenes_){};
  scenes_.push_back(std::make_unique<AppScene>(*this, change.name));
  AppScene& scene = *scenes_.back();
  if (change.mode == LoadMode::Replace) activeScene_ = &scene;
  for (auto& former : old) Unload(*former);
  old.clear();

  {
    // The scope closes before FinishBuilding, so components are injected and woken with the former
    // build target in place.
    BuildScope scope(*this, scene);
    Guarded(change.name, "building the app scene", [&] { sceneBuilders_.find(change.name)->second(scene); });
  }
  FinishBuilding(scene);
  change.loading->isDone = true;
  Guarded(change.name, "scene loaded", [&] { SceneLoaded.Raise(scene, change.mode); });
}

// Everything that was made since the builder began, wherever it stands: it may be kept across scenes.
void App::FinishBuilding(AppScene& scene) {
  // These are Refs because injecting one component may destroy another, whose Ref is then empty
  // and passed over.
  std::vector<Ref<Component>> made;
  for (SceneObject* root : AllRoots()) {
    for (auto& component : ComponentsBelow(*root)) {
      if (!component->wasInjected_) made.push_back(component);
    }
  }
  // Checking, injecting and waking are separate passes, so that a component that wakes can already
  // use others that were made with it and find them injected.
  for (auto& component : made) CheckWiring(*component);
  for (auto& component : made) {
    if (component) Inject(*component);
  }
  scene.Bindings().CreateNonLazy();
  Wake(std::move(made));
}

void App::RegisterTemplate(std::string path, TemplateBuilder builder) {
  templateBuilders_[std::move(path)] = std::move(builder);
}

// Returns the one shared original, not a copy. It is built on the first request, and again when
// the stored Ref has become empty.
SceneObject* App::LoadTemplate(const std::string& path) {
  if (auto found = templates_.find(path); found != templates_.end() && found->second)
    return found->second.Get();
  auto builder = templateBuilders_.find(path);
  if (builder == templateBuilders_.end()) {
    Logger::Error("there is no template \"" + path + "\"");
    return nullptr;
  }
  BuildScope scope(*this, *templateScene_);
  // "Panels/Help/Card" gives "Card". Without a slash rfind returns npos, and npos + 1 is 0, so the
  // whole path becomes the name.
  SceneObject& root = CreateObject(path.substr(path.rfind('/') + 1));
  builder->second(root);
  for (auto& component : ComponentsBelow(root)) {
    CheckWiring(*component);
    bool listens = component->belongings_ && !component->belongings_->subscriptions.empty();
    assert(!listens && "copies of a template listen to nothing: subscribe in OnComponentCreated");
    (void)listens;
  }
  templates_[path] = root;
  return &root;
}

// Moves a root and all below it to keptScene_, which a replacing Load does not unload. scene_ has
// to change in the whole tree, since Siblings and SetParent go by it.
void App::KeepAcrossScenes(SceneObject& object) {
  assert(!object.parent_ && "only an object without parent can be kept");
  if (object.scene_ == keptScene_.get()) return;
  std::erase(object.scene_->roots_, &object);
  keptScene_->roots_.push_back(&object);
  std::vector<SceneObject*> objects;
  CollectObjects(object, objects);
  for (SceneObject* below : objects) below->scene_ = keptScene_.get();
}

// Roots come in the order of scenes_, with the kept ones last. The list is a copy, so adding or
// removing roots doesn't disturb a walk over it.
std::vector<SceneObject*> App::AllRoots() const {
  std::vector<SceneObject*> roots;
  for (auto& scene : scenes_) roots.insert(roots.end(), scene->roots_.begin(), scene->roots_.end());
  roots.insert(roots.end(), keptScene_->roots_.begin(), keptScene_->roots_.end());
  return roots;
}

SceneObject* App::FindObject(std::string_view pathOrName) const {
  for (auto& scene : scenes_) {
    if (SceneObject* found = scene->FindObject(pathOrName)) return found;
  }
  return keptScene_->FindObject(pathOrName);
}

SceneObject* App::FindWithTag(std::string_view tag) const {
  auto all = FindAllWithTag(tag);
  return all.empty() ? nullptr : all.front();
}

// Inactive objects are left out. The result follows AllRoots, so FindWithTag prefers objects of
// scenes that were loaded earlier.
std::vector<SceneObject*> App::FindAllWithTag(std::string_view tag) const {
  std::vector<SceneObject*> objects, found;
  for (SceneObject* root : AllRoots()) CollectObjects(*root, objects);
  std::copy_if(objects.begin(), objects.end(), std::back_inserter(found),
               [&](SceneObject* object) { return object->IsActive() && object->Tag() == tag; });
  return found;
}

}  // namespace Engine
