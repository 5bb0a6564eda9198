#include "engine/scene/App.h"

#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/scene/ComponentBelongings.h"
#include "engine/scene/RoutineScheduler.h"

namespace Engine {
namespace {

App* currentApp = nullptr;

void CollectObjects(SceneObject& object, std::vector<SceneObject*>& found) {
  found.push_back(&object);
  for (SceneObject* child : object.Children()) CollectObjects(*child, found);
}

// As references: the hooks that are called for them may destroy some.
std::vector<Ref<Component>> ComponentsBelow(SceneObject& object) {
  std::vector<SceneObject*> objects;
  CollectObjects(object, objects);
  std::vector<Ref<Component>> components;
  for (SceneObject* below : objects) {
    components.insert(components.end(), below->Components().begin(), below->Components().end());
  }
  return components;
}

void CheckWiring(const Component& component) {
  WiringCheck check(component.Owner().Name() + ", " + component.TypeName());
  component.OnCheckWiring(check);
}

// The first active object that the test picks, depth first.
template <class Test>
SceneObject* FindActive(LiveView<SceneObject> objects, const Test& test) {
  for (SceneObject* object : objects) {
    if (!object->IsActive()) continue;
    if (test(*object)) return object;
    if (SceneObject* found = FindActive(object->Children(), test)) return found;
  }
  return nullptr;
}

}  // namespace

App::App() : routines_(std::make_unique<RoutineScheduler>(*this)) {
  assert(!currentApp && "one app at a time");
  currentApp = this;
  keptScene_ = std::make_unique<AppScene>(*this, "Kept");
  templateScene_ = std::make_unique<AppScene>(*this, "Templates");
  scenes_.push_back(std::make_unique<AppScene>(*this, "Start"));
  activeScene_ = scenes_.back().get();
}

App::~App() {
  isQuitting_ = true;
  Guarded("app", "quitting", [&] { Quitting.Raise(); });
  for (SceneObject* root : AllRoots()) {
    for (auto& component : ComponentsBelow(*root)) {
      if (!component || !component->wasCreated_) continue;
      Guarded(component->TypeName(), "quitting", [&] { component->OnAppQuit(); });
    }
  }
  for (auto& scene : scenes_) Unload(*scene);
  Unload(*keptScene_);
  Unload(*templateScene_);
  scenes_.clear();
  bindings_.Clear();
  while (!serviceOrder_.empty()) {
    std::erase_if(services_, [&](auto& entry) { return entry.second == serviceOrder_.back(); });
    serviceOrder_.pop_back();
  }
  routines_.reset();
  currentApp = nullptr;
}

App& App::Current() {
  assert(currentApp && "no app is running");
  return *currentApp;
}
bool App::IsRunning() { return currentApp && !currentApp->isQuitting_; }

Subscription App::On(Phase phase, std::function<void()> action) {
  return phases_[phase].Subscribe([action = std::move(action)] { Guarded("engine", "frame", action); });
}

void App::Step(float seconds) {
  clock_.Advance(seconds);
  auto posted = mainThread_->Take();
  for (auto& action : posted) Guarded("main thread", "posted action", action);

  phases_[Phase::Input].Raise();
  phases_[Phase::Gestures].Raise();
  RunPhysicsSteps();
  RunFirstFrames();
  RunHooks(updateList_, &Component::OnUpdate);
  routines_->RunFrame();
  phases_[Phase::Tweens].Raise();
  RunHooks(lateUpdateList_, &Component::OnLateUpdate);
  phases_[Phase::Layout].Raise();
  phases_[Phase::Drawing].Raise();
  routines_->RunEndOfFrame();
  RunDestruction();
  RunSceneChanges();
}

void App::RunPhysicsSteps() {
  constexpr int mostSteps =
      10;  // after a long stop, making up for all would only make the next frame late too
  constexpr double tolerance = 1e-5;
  double step = clock_.PhysicsStep();
  physicsRest_ = std::min(physicsRest_ + clock_.Delta(), mostSteps * step);
  for (; physicsRest_ >= step - tolerance; physicsRest_ -= step) {
    RunHooks(physicsStepList_, &Component::OnPhysicsStep);
    phases_[Phase::Physics].Raise();
  }
}

void App::Run(double seconds, float frame) {
  for (double rest = seconds; rest > 1e-6 && !quitRequested_; rest -= frame) {
    Step(std::min(frame, static_cast<float>(rest)));
  }
}

void App::RunFirstFrames() {
  // Grows while it runs: what a first frame creates has its own in this frame too.
  for (size_t i = 0; i < firstFrameList_.size(); ++i) {
    Component* component = firstFrameList_[i].Get();
    if (!component || component->hadFirstFrame_ || !component->isRunning_ || component->IsDestroyed())
      continue;
    component->hadFirstFrame_ = true;
    Guarded(component->TypeName(), "first frame", [&] { component->OnFirstFrame(); });
  }
  firstFrameList_.clear();
}

void App::RunHooks(HookList& list, void (Component::*method)()) {
  size_t count = list.size();  // what is added meanwhile has its turn in the next frame
  for (size_t i = 0; i < count; ++i) {
    Component* component = list[i];
    if (!component->isRunning_ || !component->hadFirstFrame_ || component->IsDestroyed()) continue;
    Guarded(component->TypeName(), "frame", [&] { (component->*method)(); });
  }
}

SceneObject& App::CreateObject(std::string name, SceneObject* parent) {
  return (parent ? parent->GetScene() : SceneForNewObjects()).CreateObject(std::move(name), parent);
}

SceneObject& App::Instantiate(const SceneObject& original, SceneObject* parent) {
  std::vector<SceneObject*> originals;
  CollectObjects(const_cast<SceneObject&>(original), originals);

  // All places are reserved before anything is copied, so that references can point to what comes later.
  struct Place {
    const Component* original;
    void* memory;
  };
  std::vector<Place> places;
  std::vector<SceneObject*> copies;
  ObjectTable::BeginCopy();
  for (SceneObject* object : originals) {
    void* memory = ::operator new(sizeof(SceneObject));
    ObjectTable::ReserveCopy(*object, memory);
    copies.push_back(static_cast<SceneObject*>(memory));
    for (Component* component : object->components_) {
      const ComponentType& type = *component->type_;
      assert(type.copy && "a component that can't be copied stands in a template");
      void* place = type.Allocate();
      ObjectTable::ReserveCopy(*component, place);
      places.push_back({component, place});
    }
  }
  auto place = places.begin();
  for (size_t i = 0; i < originals.size(); ++i) {
    ObjectTable::ConstructIn(ObjectTable::CopySlotOf(*originals[i]));
    SceneObject* copy = new (copies[i]) SceneObject(*originals[i]);
    copy->components_.reserve(originals[i]->components_.size());
    for (; place != places.end() && place->original->owner_ == originals[i]; ++place) {
      ObjectTable::ConstructIn(ObjectTable::CopySlotOf(*place->original));
      Component* component = place->original->type_->copy(place->memory, *place->original);
      component->owner_ = copy;
      component->type_ = place->original->type_;
      copy->components_.push_back(component);
    }
  }
  ObjectTable::EndCopy();

  AppScene& scene = parent ? parent->GetScene() : SceneForNewObjects();
  bool parentActive = !parent || parent->isActive_;
  // Parents come before their children in the list, so one pass links the tree.
  size_t next = 1;
  auto link = [&](auto& self, size_t index, bool isParentActive) -> void {
    SceneObject* copy = copies[index];
    copy->scene_ = &scene;
    copy->isTemplate_ = IsTemplateScene(scene);
    copy->isActive_ = isParentActive && copy->isActiveSelf_;
    size_t childCount = originals[index]->children_.size();
    copy->children_.reserve(childCount);
    for (size_t i = 0; i < childCount; ++i) {
      size_t child = next++;
      copies[child]->parent_ = copy;
      copy->children_.push_back(copies[child]);
      self(self, child, copy->isActive_);
    }
  };
  link(link, 0, parentActive);
  SceneObject& copy = *copies[0];
  copy.name_ += "(Clone)";
  copy.parent_ = parent;
  (parent ? parent->children_ : scene.roots_).push_back(&copy);

  if (!copy.isTemplate_ && !IsBuilding()) {
    auto components = ComponentsBelow(copy);
    for (auto& component : components) {
      if (component) Inject(*component);
    }
    Wake(std::move(components));
  }
  if (parent && parent->isDestroyed_) MarkDestroyed(copy);
  return copy;
}

void App::Inject(Component& component) {
  component.type_->inject(component, component.owner_->scene_->Bindings());
  component.wasInjected_ = true;
}

void App::Wake(SceneObject& object) { Wake(ComponentsBelow(object)); }

void App::Wake(std::vector<Ref<Component>> components) {
  auto canRun = [](const Ref<Component>& component) {
    return component && component->wasInjected_ && component->owner_->isActive_ && !component->IsDestroyed();
  };
  for (auto& component : components) {
    if (!canRun(component) || component->wasCreated_) continue;
    component->wasCreated_ = true;
    const ComponentType& type = *component->type_;
    if (type.hasPhysicsStep) physicsStepList_.push_back(component.Get());
    if (type.hasUpdate) updateList_.push_back(component.Get());
    if (type.hasLateUpdate) lateUpdateList_.push_back(component.Get());
    Guarded(component->TypeName(), "creation", [&] { component->OnComponentCreated(); });
  }
  for (auto& component : components) {
    if (!canRun(component) || component->isRunning_ || !component->isEnabled_) continue;
    component->isRunning_ = true;
    if (!component->hadFirstFrame_) firstFrameList_.push_back(component);
    Guarded(component->TypeName(), "enabling", [&] { component->OnComponentEnabled(); });
  }
}

void App::Sleep(SceneObject& object) {
  for (auto& component : ComponentsBelow(object)) {
    if (!component || component->owner_->isActive_) continue;
    component->StopAllRoutines();
    Sleep(*component);
  }
}

void App::Sleep(Component& component) {
  if (!component.isRunning_) return;
  component.isRunning_ = false;
  Guarded(component.TypeName(), "disabling", [&] { component.OnComponentDisabled(); });
}

void App::Destroy(SceneObject& object) {
  if (object.isDestroyed_) return;
  std::erase(object.Siblings(),
             &object);  // it still knows its parent, and so its place, to the end of the frame
  MarkDestroyed(object);
  destroyedObjects_.push_back(&object);
}

void App::MarkDestroyed(SceneObject& object) {
  object.isDestroyed_ = true;
  for (Component* component : object.components_) component->isDestroyed_ = true;
  for (SceneObject* child : object.children_) MarkDestroyed(*child);
}

void App::Destroy(Component& component) {
  if (component.isDestroyed_) return;
  component.isDestroyed_ = true;
  std::erase(component.owner_->components_, &component);
  destroyedComponents_.push_back(&component);
}

void App::RunDestruction() {
  // The hooks may destroy more, and add to what is on its way out.
  while (!destroyedObjects_.empty() || !destroyedComponents_.empty()) {
    auto objects = std::exchange(destroyedObjects_, {});
    auto single = std::exchange(destroyedComponents_, {});
    EndLife(single);
    for (bool isNew = true; isNew;) {
      std::vector<Component*> going;
      for (SceneObject* object : objects) {
        for (auto& component : ComponentsBelow(*object)) {
          if (!component->hasEnded_) going.push_back(component.Get());
        }
      }
      EndLife(going);
      isNew = !going.empty();
    }
    auto hasEnded = [](Component* component) { return component->hasEnded_; };
    for (HookList* list : {&physicsStepList_, &updateList_, &lateUpdateList_}) std::erase_if(*list, hasEnded);
    for (Component* component : single) delete component;
    for (SceneObject* object : objects) Release(*object);
  }
}

void App::EndLife(const std::vector<Component*>& components) {
  for (Component* component : components) {
    component->hasEnded_ = true;
    Sleep(*component);
  }
  for (Component* component : components) {
    if (component->wasCreated_) {
      Guarded(component->TypeName(), "destruction", [&] { component->OnComponentDestroyed(); });
    }
    component->StopAllRoutines();
    // Taken out first: what a subscription's end calls may look at the component.
    if (component->belongings_) auto subscriptions = std::move(component->belongings_->subscriptions);
  }
}

void App::Release(SceneObject& object) {
  for (SceneObject* child : object.children_) Release(*child);
  for (Component* component : object.components_) delete component;
  delete &object;
}

void App::RegisterScene(std::string name, SceneBuilder builder) {
  sceneBuilders_[std::move(name)] = std::move(builder);
}
bool App::HasScene(std::string_view name) const { return sceneBuilders_.contains(name); }

void App::LoadScene(const std::string& name, LoadMode mode) { LoadSceneAsync(name, mode); }

std::shared_ptr<SceneLoading> App::LoadSceneAsync(const std::string& name, LoadMode mode) {
  auto loading = std::make_shared<SceneLoading>();
  if (!HasScene(name)) {
    Logger::Error("there is no app scene \"" + name + "\"");
    return loading;
  }
  sceneChanges_.push_back({name, mode, loading});
  return loading;
}

void App::UnloadScene(const std::string& name) { scenesToUnload_.push_back(name); }

bool App::IsSceneLoaded(std::string_view name) const {
  return std::any_of(scenes_.begin(), scenes_.end(), [&](auto& scene) { return scene->Name() == name; });
}

void App::RunSceneChanges() {
  for (auto& name : std::exchange(scenesToUnload_, {})) {
    auto found =
        std::find_if(scenes_.begin(), scenes_.end(), [&](auto& scene) { return scene->Name() == name; });
    if (found == scenes_.end() || scenes_.size() == 1) {  // there is always one
      Logger::Error("the app scene \"" + name + "\" can't be unloaded: it is " +
                    (found == scenes_.end() ? "not loaded" : "the only one"));
      continue;
    }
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

class App::BuildScope {
 public:
  BuildScope(App& app, AppScene& target) : app_(app), former_(std::exchange(app.buildTarget_, &target)) {}
  ~BuildScope() { app_.buildTarget_ = former_; }

 private:
  App& app_;
  AppScene* former_;
};

void App::Load(const SceneChange& change) {
  auto old = change.mode == LoadMode::Replace ? std::exchange(scenes_, {}) : decltype(scenes_){};
  scenes_.push_back(std::make_unique<AppScene>(*this, change.name));
  AppScene& scene = *scenes_.back();
  if (change.mode == LoadMode::Replace) activeScene_ = &scene;
  for (auto& former : old) Unload(*former);
  old.clear();

  {
    BuildScope scope(*this, scene);
    Guarded(change.name, "building the app scene", [&] { sceneBuilders_.find(change.name)->second(scene); });
  }
  FinishBuilding(scene);
  change.loading->isDone = true;
  Guarded(change.name, "scene loaded", [&] { SceneLoaded.Raise(scene, change.mode); });
}

// Everything that was made since the builder began, wherever it stands: it may be kept across scenes.
void App::FinishBuilding(AppScene& scene) {
  std::vector<Ref<Component>> made;
  for (SceneObject* root : AllRoots()) {
    for (auto& component : ComponentsBelow(*root)) {
      if (!component->wasInjected_) made.push_back(component);
    }
  }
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

SceneObject* App::LoadTemplate(const std::string& path) {
  if (auto found = templates_.find(path); found != templates_.end() && found->second)
    return found->second.Get();
  auto builder = templateBuilders_.find(path);
  if (builder == templateBuilders_.end()) {
    Logger::Error("there is no template \"" + path + "\"");
    return nullptr;
  }
  BuildScope scope(*this, *templateScene_);
  SceneObject& root = CreateObject(path.substr(path.rfind('/') + 1));
  builder->second(root);
  for (auto& component : ComponentsBelow(root)) CheckWiring(*component);
  templates_[path] = root;
  return &root;
}

void App::KeepAcrossScenes(SceneObject& object) {
  assert(!object.parent_ && "only an object without parent can be kept");
  if (object.scene_ == keptScene_.get()) return;
  std::erase(object.scene_->roots_, &object);
  keptScene_->roots_.push_back(&object);
  std::vector<SceneObject*> objects;
  CollectObjects(object, objects);
  for (SceneObject* below : objects) below->scene_ = keptScene_.get();
}

std::vector<SceneObject*> App::AllRoots() const {
  std::vector<SceneObject*> roots;
  for (auto& scene : scenes_) roots.insert(roots.end(), scene->roots_.begin(), scene->roots_.end());
  roots.insert(roots.end(), keptScene_->roots_.begin(), keptScene_->roots_.end());
  return roots;
}

SceneObject* App::FindObject(std::string_view pathOrName) const {
  auto roots = AllRoots();
  auto slash = pathOrName.find('/');
  if (slash == pathOrName.npos) {
    return FindActive(LiveView(roots), [&](SceneObject& object) { return object.Name() == pathOrName; });
  }
  for (SceneObject* root : roots) {
    if (root->Name() != pathOrName.substr(0, slash)) continue;
    SceneObject* found = root->FindChild(pathOrName.substr(slash + 1));
    if (found && found->IsActive()) return found;
  }
  return nullptr;
}

SceneObject* App::FindWithTag(std::string_view tag) const {
  auto all = FindAllWithTag(tag);
  return all.empty() ? nullptr : all.front();
}

std::vector<SceneObject*> App::FindAllWithTag(std::string_view tag) const {
  std::vector<SceneObject*> objects, found;
  for (SceneObject* root : AllRoots()) CollectObjects(*root, objects);
  std::copy_if(objects.begin(), objects.end(), std::back_inserter(found),
               [&](SceneObject* object) { return object->IsActive() && object->Tag() == tag; });
  return found;
}

}  // namespace Engine
